#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/math/DateTime.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class RaidPopItem;
class UEListContainer;
struct RaidInfoData;
struct RaidListData;

// The lobby of the raids: the player's eggs and own dragon, those of friends, and the rewards that
// wait.
class RaidPop : public UEPopup {
 public:
  static RaidPop* ShowPop();
  void OnClickEgg(int type);  // a RaidType
  void OnClickOpen();         // to friends
  void OnClickRaidShop();
  void OnClickPass();
  void Init();
  void RefreshSoon();  // the server may need a moment; asked for at once at most
  void UpdateAndStartRaid(RaidPopItem* row);  // with what the raid has become meanwhile

  Ref<ScrollRect> rankingRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<RaidPopItem> myRaidItem;
  std::vector<Ref<GameObject>> lockEggs;  // by colour, as the next
  std::vector<Ref<Text>> countTexts;
  Ref<GameObject> eggOpenObj, eggCloseObj;  // with an own raid, and without
  Ref<GameObject> sharedObj, shareBtn;      // it is open to friends, or not
  Ref<GameObject> emptyTextObject, seasonOffObject;
  Ref<Text> canRaidCountText, seasonPeriodMsg;

 private:
  using List = std::shared_ptr<RaidListData>;
  void LoadList(std::function<void()> next = {});
  void Install(List list);
  void UpdateRaidList();
  bool IsSeason() const;

  std::optional<DateTime> seasonDate;  // its end
  List raidInfoData;                   // without the player's own
  std::shared_ptr<RaidInfoData> myInfoData;
  bool isEggOpen = false;
  bool willRefresh = false;
};
