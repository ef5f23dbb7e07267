#pragma once

#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "foundation/ui/UEListContainer.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class RaidPop;
struct RaidInfoData;
struct RaidResultData;

// A raid in the list: one that runs, or an ended one whose rewards wait.
class RaidPopItem : public UEListComponent {
 public:
  void SetData(std::shared_ptr<RaidInfoData> data, RaidPop* parent);
  void SetData(std::shared_ptr<RaidResultData> data, RaidPop* parent);
  const std::shared_ptr<RaidInfoData>& Info() const { return infoData; }
  void Tick() override;

  // The way into a raid: the day's limit, the presets, the server's leave.
  static void StartRaid(std::shared_ptr<RaidInfoData> raid, RaidPop* parent);

  void OnClickJoin();
  void OnClickBuy();  // one more entry
  void OnClickGiveup();
  void OnClickReward();
  void OnClickName();
  void OnClickDimmedBtn();

  Ref<Image> raidImg, bgImage;
  Ref<Text> raidLv, hp, time, maker, playerCount, tryCount, dimmedText;
  Ref<GameObject> playBtn, jewelBtn, rewardBtn, dimmedBtn, giveupBtn;

 private:
  void ShowRaid(int raidIndex, float bossHp);

  Ref<RaidPop> parent;
  std::shared_ptr<RaidInfoData> infoData;
  std::shared_ptr<RaidResultData> resultData;
};
