#pragma once

#include <vector>

#include "tabs/TabContent.h"

namespace engine {
class Text;
}
class PartyTabFriendship;
class PartyTabHeroes;
class UETabButton;

// The companions: who comes along, and what their friendships give.
class PartyTabContent : public TabContent {
 public:
  static inline int defaultSelectedHeroId = 0;  // looked at when the tab is next drawn

  // With the screens that deal with them: the company is as chosen, and an offer may follow.
  static void LeaveCompanions();

  void Init() override;
  void Refresh() override;
  void OnShow() override;
  void OnHide() override;
  void Start() override;
  void OnChangedElixir();
  void OnClickTab(int index);  // 1: the friendships
  void OnClickHeroesMimic();

  Ref<UETabButton> heroesTabBtn, friendshipTabBtn;
  Ref<PartyTabHeroes> heroesContent;
  Ref<PartyTabFriendship> friendshipContent;
  Ref<Text> elixirGrayText, elixirBlueText, elixirPurpleText, elixirYellowText;

 private:
  void UpdateData();
  int curTab = 0;
};
