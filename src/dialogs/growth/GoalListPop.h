#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/records/DataType.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
class Slider;
class Text;
}  // namespace engine
class RewardUI;
class UETabButton;
struct RewardData;

// Something to be reached for a reward, as the lists of quests and achievements show it.
struct Goal {
  enum State { Running, Claimable, Bonus, Finished, Locked };
  using Rewards = std::vector<std::shared_ptr<RewardData>>;

  std::shared_ptr<RewardData> reward;
  std::string title, desc;
  int64_t current = 0, target = 0;
  State state = Running;
  bool isPinned = false;  // it has its place above the list
  // Pays it, adds what has to be saved, and answers what it was.
  std::function<Rewards(DataType& changed)> claim;
  std::function<void()> watch;  // for the reward once more
};

class GoalItem : public UEListComponent {
 public:
  void SetData(const Goal& goal, bool isHinted);
  void OnClickGetReward() { onGet(); }
  void OnClickGetReawrdAd() { onWatch(); }

  std::function<void()> onGet, onWatch;
  Ref<RewardUI> rewardUI;
  Ref<Text> titleText, descText, progressText;
  Ref<Slider> progressSlider;
  Ref<Image> adImage;
  Ref<GameObject> getBtnObj, getAdBtnObj, getBtnDisObj, doneObj, guideObj, lockedObj;
};

// Goals in tabs.
class GoalListPop : public UEPopup {
 public:
  virtual void Refresh();
  void OnClickTab(int tab);
  void OnClickReceiveAll();
  void Tick() override;

  std::vector<Ref<UETabButton>> tabBtns;
  std::vector<Ref<GameObject>> redDots;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  std::vector<Ref<GoalItem>> pinnedItems;
  Ref<GameObject> receiveAllBtn;

 protected:
  void Open(bool usingScaleAnim = false);  // with its sound, on the first tab
  virtual std::vector<Goal> GoalsOf(int tab) const = 0;
  virtual bool IsHinted() const = 0;  // the guide points at a claim

  // Else the claimable ones stand on top.
  virtual bool KeepsOrder() const { return false; }
  virtual bool IsTold() const { return false; }  // each claim, in a window
  // Else it flies from where it lay.
  void Tell(const Goal::Rewards& rewards, const RewardUI& from, bool inWindow);

  int curTab = 0;
  float footRoom = 96;  // the list has it while nothing can be claimed

 private:
  void Claim(size_t index);
  void Fill(GoalItem& item, size_t index);
  std::vector<Goal> goals;  // the pinned ones last
  size_t listed = 0;
  float sinceRefresh = 0, usedFoot = 0;
};
