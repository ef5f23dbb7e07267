/*
 * Switches the party tab between its companions and friendship contents and keeps the four elixir
 * counts current. Showing the tab starts at the companions; leaving it passes the changes to the
 * hero in play and may reserve a legend package offer. UpdateData is the one place that applies
 * curTab to buttons and contents.
 */
#include "tabs/party/PartyTabContent.h"

#include "battle/hero/Hero.h"
#include "dialogs/draw/ChestPop.h"
#include "dialogs/shop/HeroLegendPackagePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "ingame/InGameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"
#include "tabs/party/PartyTabFriendship.h"
#include "tabs/party/PartyTabHeroes.h"

namespace {

// Right after legendary pieces were drawn, once a day.
void OfferLegend() {
  auto& drawn = Data().heropackTrackingData;
  // All three must hold: the server clock isn't past lastGachaTime, a piece set is incomplete, and
  // nothing was offered today.
  if (ServerTime::NowSeconds() <= double(drawn.lastGachaTime) && drawn.HasInCompletePeice() &&
      !drawn.HasShownToday()) {
    drawn.SetShownToday();
    HeroLegendPackagePop::ReservePopup();
  }
  // Cleared even when no offer was made, so old draws don't count at the next leave.
  drawn.ResetHistory();
}

}  // namespace

void PartyTabContent::LeaveCompanions() {
  if (auto* game = InGameManager::Instance(); game && game->hero) game->hero->ChangeHeroes();
  OfferLegend();
}

void PartyTabContent::Init() {
  heroesContent->Init();
  friendshipContent->Init();
}

// The listener reports later changes, so the counts are filled once by hand.
void PartyTabContent::Start() {
  Data().ElixirValueChanged.Add(this, [this] { OnChangedElixir(); });
  OnChangedElixir();
}

void PartyTabContent::OnChangedElixir() {
  elixirGrayText->text = "x" + StringUtil::Grouped(Data().ElixirGray());
  elixirBlueText->text = "x" + StringUtil::Grouped(Data().ElixirBlue());
  elixirPurpleText->text = "x" + StringUtil::Grouped(Data().ElixirPurple());
  elixirYellowText->text = "x" + StringUtil::Grouped(Data().ElixirYellow());
}

void PartyTabContent::OnShow() {
  curTab = 0;
  UpdateData();
}
void PartyTabContent::OnHide() { LeaveCompanions(); }

void PartyTabContent::Refresh() {
  // A hidden tab skips the work, since OnShow updates it anyway.
  if (object->ActiveSelf()) UpdateData();
}

void PartyTabContent::UpdateData() {
  heroesTabBtn->SetSelected(curTab == 0);
  friendshipTabBtn->SetSelected(curTab == 1);
  // Visibility is set before the refreshes, so a content that checks whether it is active sees the
  // new state. Both are refreshed, the hidden one too.
  heroesContent->object->SetActive(curTab == 0);
  friendshipContent->object->SetActive(curTab == 1);
  heroesContent->Refresh();
  friendshipContent->Refresh();
}

void PartyTabContent::OnClickTab(int index) {
  PlayClick();
  // Pressing the open tab again only makes the click sound.
  if (curTab == index) return;
  curTab = index;
  UpdateData();
}

void PartyTabContent::OnClickHeroesMimic() {
  PlayClick();
  if (auto* tabs = TabUI::Instance()) tabs->ResetTab();
  ChestPop::ShowPop(true);
}

UI_CLASS(PartyTabContent, TabContent) {
  BIND_FIELDS(heroesTabBtn, friendshipTabBtn, heroesContent, friendshipContent, elixirGrayText,
              elixirBlueText, elixirPurpleText, elixirYellowText)
  BIND_HANDLERS(OnClickTab, OnClickHeroesMimic)
}
