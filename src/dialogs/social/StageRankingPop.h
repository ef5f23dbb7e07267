#pragma once

#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"
#include "modes/RankingRow.h"

namespace engine {
class ScrollRect;
}
class UETabButton;
struct WeeklyRankingInfo;

class StageRankingPopItem : public RankingRow {
 public:
  void SetData(const std::shared_ptr<UserRankingData>& entry) override;

  Ref<Text> serverText;
};

// Who came how far: on the player's server, in the country, in the world.
class StageRankingPop : public UEPopup {
 public:
  static StageRankingPop* ShowPop();
  // What the main screen's button does: the country has to be known first.
  static void ShowPopOrCountry();
  void OnClickTab(int tab);

  std::vector<Ref<UETabButton>> tabBtns;
  Ref<GameObject> countryTabObj;
  Ref<Text> countryText;
  Ref<StageRankingPopItem> myRankingItem;
  Ref<ScrollRect> rankingRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;

 private:
  void Init();

  std::vector<std::shared_ptr<UserRankingData>> rankings;
  int curTab = 0;
};
