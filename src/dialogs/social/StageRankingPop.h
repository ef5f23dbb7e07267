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

 protected:
  void Init();
  int server = 0;  // whose board is shown; 0: the player's own, which his score is added to

 private:
  std::vector<std::shared_ptr<UserRankingData>> rankings;
  int curTab = 0;
};

// Looks into the boards of all servers.
class StageRankingPopEditor : public StageRankingPop {
 public:
  static StageRankingPopEditor* ShowPop();
  void OnCliclLeft() { Turn(-1); }
  void OnClickRight() { Turn(1); }

  Ref<Text> serverText;

 private:
  void Turn(int by);
};
