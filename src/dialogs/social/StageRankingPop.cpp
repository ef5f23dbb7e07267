/*
 * Shows the weekly stage ranking by server, country or world, and lets a second popup page through
 * the servers. Init is the centre: it sets the tabs, builds the board's key with KeyOf, asks the
 * network and fills the list when the reply comes. Changing the tab or the server changes curTab
 * or server and runs Init again. As replies arrive later, they are matched against the tab that is
 * open by then.
 */
#include "dialogs/social/StageRankingPop.h"

#include <algorithm>

#include "data/records/UserData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "data/spec/StringConst.h"
#include "dialogs/social/CountrySelectPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/ui/UESwitchButton.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

namespace {

enum Tab { kServer, kCountry, kWorld };
constexpr int kCountryOpens = 600;

// Builds the name of the board. Server 3 gives the suffix _S3, the country KR gives _KR, and the
// world board has the bare key; server 0 is replaced by the number of the server the player is
// connected to.
std::string KeyOf(int tab, int server) {
  const std::string key = StringConst::WEEKLY_STAGE_RANKING;
  if (tab == kServer)
    return key + "_S" + std::to_string(server ? server : NetworkManager::Instance()->server);
  if (tab == kCountry) return key + "_" + Data().user->country;
  return key;
}

}  // namespace

void StageRankingPopItem::SetData(const std::shared_ptr<UserRankingData>& entry) {
  RankingRow::SetData(entry);
  // Without a record the score and server texts are left untouched.
  if (!entry || !entry->data) return;
  scoreText->text = Data().GetStageText(static_cast<int>(entry->score), true);
  // Cleared first, because cells are filled again for other entries and a server that isn't in the
  // table would otherwise keep the former name.
  serverText->text.clear();
  for (const auto& row : SpecDataManager::Instance()->Servers())
    if (row.index == entry->data->server) LanguageManager::SetText(serverText.get(), row.GetName());
}

void StageRankingPop::ShowPopOrCountry() {
  // A reference into the user record: assigning the guess below changes the record itself, which
  // SaveData then stores.
  auto& country = Data().user->country;
  if (country.empty()) {
    // A language that is spoken in one country alone tells it.
    const std::string guess = Quarnel::Utils::GetCountryCode();
    constexpr std::string_view kSure[] = {"KR", "TW", "CN", "JP", "RU", "TH", "VN"};
    if (std::find(std::begin(kSure), std::end(kSure), guess) == std::end(kSure)) {
      CountrySelectPop::ShowPop();
      return;
    }
    country = guess;
    Data().SaveData(DataType::User);
  }
  ShowPop();
  if (auto* events = AppEventManager::Instance())
    events->LogCommonEvent(CommonEvent::SHOW_STAGE_RANKING_POP);
}

StageRankingPop* StageRankingPop::ShowPop() {
  auto* pop = GetInstantiateComponent<StageRankingPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->Init();
  return pop;
}

void StageRankingPop::OnClickTab(int tab) {
  PlayClick();
  // A click on the open tab ends here, so it doesn't ask the network again.
  if (!showing || tab == curTab) return;
  curTab = tab;
  Init();
}

void StageRankingPop::Init() {
  for (auto& button : tabBtns) button->SetSelected(button->Index() == curTab);
  countryTabObj->SetActive(Data().user->GetCheckBestStage() >= kCountryOpens);
  const auto country = EnumParse<CountryCode>(Data().user->country);
  LanguageManager::SetText(countryText.get(),
                           Quarnel::Utils::GetCountryName(country.value_or(CountryCode::NONE)));
  // The own row stays hidden during the request, so that it doesn't show the rank of the board
  // that was open before.
  myRankingItem->object->SetActive(false);
  LoadingPop::ShowPop();
  // The callback holds a Ref and the tab it was asked for, since the popup may be closed or turned
  // to another tab before the reply is there.
  NetworkManager::Instance()->UpdateWeeklyRanking(
      KeyOf(curTab, server), Data().user->GetCheckBestStage(), server == 0, Data().GetRankInfo(),
      [pop = Ref<StageRankingPop>(this), tab = curTab](
          NetworkState state, const std::shared_ptr<WeeklyRankingInfo>& info) {
        LoadingPop::HidePop();
        if (state != NetworkState::NORMAL || !info)
          return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
        if (info->myInfo) {
          // The player's own row is drawn from the local record, not from what the reply carried.
          info->myInfo->data = Data().GetRankInfo();
          if (tab == kServer) Data().SetMyRank(info->myInfo);
        }
        // Comes after the loading sign is hidden and the rank is stored: both have to happen even
        // if the reply is too late to be shown.
        if (!pop || pop->curTab != tab) return;
        pop->myRankingItem->SetData(info->myInfo);
        // The cells read rankings by index when they are filled, so the list has to be stored
        // before the container is set up with its size.
        pop->rankings = info->rankings;
        pop->listContainer->InitListData(
            pop->itemPrefab, static_cast<int>(pop->rankings.size()), 1, 20, pop->rankingRect.get(),
            [open = pop.get()](int index, UEListComponent* cell) {
              static_cast<StageRankingPopItem*>(cell)->SetData(open->rankings[size_t(index)]);
            });
      });
}

StageRankingPopEditor* StageRankingPopEditor::ShowPop() {
  auto* pop = GetInstantiateComponent<StageRankingPopEditor>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  // Starts from server 0, so this moves to server 1 and runs Init, which is why Init isn't called
  // here.
  pop->Turn(1);
  return pop;
}

void StageRankingPopEditor::Turn(int by) {
  // Starting at 1 keeps the clamp's range valid even when the table has no servers. With 5 as the
  // highest index, turning on from 5 stays at 5, and turning back from 1 stays at 1.
  int last = 1;
  for (const auto& row : SpecDataManager::Instance()->Servers()) last = std::max(last, row.index);
  server = std::clamp(server + by, 1, last);
  serverText->text = std::to_string(server);
  Init();
}

UI_CLASS(StageRankingPopEditor, StageRankingPop) {
  BIND_FIELDS(serverText)
  BIND_HANDLERS(OnCliclLeft, OnClickRight)
}
UI_CLASS(StageRankingPopItem, RankingRow) { BIND_FIELDS(serverText) }
UI_CLASS(StageRankingPop, UEPopup) {
  BIND_FIELDS(tabBtns, countryTabObj, countryText, myRankingItem, rankingRect, listContainer,
              itemPrefab)
  BIND_HANDLERS(OnClickTab)
}
