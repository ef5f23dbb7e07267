/*
 * Finds opponents and starts the duel against the one chosen. LoadData asks for the matches and
 * then for their heroes, and ShowOpponents fills a cell for each hero that came back. A press on a
 * cell goes through the choice of presets to StartPvp, which starts the duel and closes both this
 * dialog and the ranking behind it. The refresh button waits on a time kept in GameManager, so
 * closing the dialog doesn't reset it.
 */
#include "modes/arena/PvpPop.h"

#include <algorithm>

#include "data/records/RemoteHeroData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/StringConst.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Pref.h"
#include "foundation/text/StringUtil.h"
#include "hud/company/HeroUI.h"
#include "hud/company/PartyUI.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "modes/SkillRuneSelectPop.h"
#include "modes/arena/PvpRankingPop.h"
#include "network/NetworkManager.h"
#include "network/records/FriendRecords.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/Loadout.h"
#include "tabs/TabUI.h"

namespace {

constexpr int kRefreshSeconds = 10;

int64_t Now() { return static_cast<int64_t>(NetworkManager::NowSeconds()); }
}  // namespace

void PvpPopUserItem::SetData(PvpPop* matching, const UserRankingData& rankingData,
                             std::shared_ptr<RemoteHeroData> hero) {
  parent = matching;
  data = std::move(hero);
  object->SetActive(true);
  bpText->text = StringUtil::Grouped(rankingData.score);
  nameText->text = data->nick;
  LanguageManager::SetText(
      rankingText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_RANKED), rankingData.rank));
  levelText->text = LanguageManager::GetLevelText(data->lv);
  attrText->text = StringUtil::BigIntToShortString(data->attr);
  ShowPlayer(heroUI, skinUI, *data, AnimState::IDLE);
  // Cells beyond the opponent's companions get null, so that none stays from the opponent shown
  // before.
  for (size_t i = 0; i < heroesUIs.size(); ++i)
    heroesUIs[i]->SetData(i < data->heroesList.size() ? data->heroesList[i] : nullptr);
}

void PvpPopUserItem::OnClickBattle() {
  static constexpr Loadout loadout{Pref::PVP_SKLL, Pref::PVP_RUNE, Pref::PVP_HEROES};
  PlayClick();
  // Guarded, since the preset dialog may call it after this cell is gone.
  auto start = Guard(this, [this] {
    if (parent) parent->StartPvp(data);
  });
  // As long as the tabs can't show runes there is no choice of presets, and the duel starts at
  // once.
  if (const auto* tabs = TabUI::Instance(); tabs && !tabs->CanShowRune()) return start();
  SkillRuneSelectPop::ShowPop(LanguageManager::GetText(LanguageID::COMMON_PVP), loadout, start);
}

PvpPop* PvpPop::ShowPop(PvpRankingPop* parent) {
  auto* pop = GetInstantiateComponent<PvpPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->parent = parent;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->LoadData();
  pop->RefreshBtn();
  return pop;
}

void PvpPop::LoadData() {
  AppEventManager::Instance()->LogCommonEvent(CommonEvent::PVP_REFRESH);
  // Hidden until their own answer comes; a cell that gets none stays hidden.
  for (auto& item : pvpUserItems) item->object->SetActive(false);
  LoadingPop::ShowPop();
  const Ref<PvpPop> pop = this;
  auto* network = NetworkManager::Instance();
  network->GetPvpMatch(
      StringConst::PVP_RANKING, [pop, network](NetworkState state, const auto& match) {
        // The loading notice goes even if the dialog is gone by now, or it would stay on the
        // screen.
        if (!pop || state != NetworkState::NORMAL || !match) {
          LoadingPop::HidePop();
          if (!pop) return;
          ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          return pop->Hide();
        }
        pop->pvpRankinData.clear();
        std::vector<int> uids;
        // A match may be missing. The remaining ones close up, so the list can be shorter than
        // three.
        for (const auto& entry : {match->match1, match->match2, match->match3}) {
          if (!entry) continue;
          pop->pvpRankinData.push_back(entry);
          uids.push_back(entry->uid);
        }
        // The loading notice stays up across both requests. A failure here leaves the dialog open,
        // whereas a failure of the first one closes it.
        network->LoadRemoteHeroDataList(uids, [pop](NetworkState answer, const auto& reply) {
          LoadingPop::HidePop();
          if (answer != NetworkState::NORMAL || !reply)
            return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          if (pop) pop->ShowOpponents(*reply);
        });
      });
}

void PvpPop::ShowOpponents(const RemoteHeroDataListResponse& reply) {
  // Heroes are matched by uid, so the order of the reply doesn't matter. The cell's number is the
  // place in pvpRankinData.
  for (size_t i = 0; i < std::min(pvpRankinData.size(), pvpUserItems.size()); ++i)
    for (const auto& entry : reply.data)
      if (entry && entry->data && entry->data->uid == pvpRankinData[i]->uid)
        pvpUserItems[i]->SetData(this, *pvpRankinData[i], entry->data);
}

void PvpPop::RefreshBtn() {
  const int64_t left = GameManager::Instance()->nextPvpRefreshTime - Now();
  // One of the two is shown at a time, and at exactly 0 seconds left it is the button.
  refreshBtnObj->SetActive(left <= 0);
  waitObj->SetActive(left > 0);
  if (left > 0) waitText->text = LanguageManager::GetLeftTimeString(left, false);
}

void PvpPop::Tick() {
  UEPopup::Tick();
  RefreshBtn();
}

void PvpPop::OnClickRefresh() {
  PlayClick();
  // Set before the request, so RefreshBtn hides the button at once: pressed at second 100, it is
  // back at 110. Opening the dialog loads without starting this wait.
  GameManager::Instance()->nextPvpRefreshTime = Now() + kRefreshSeconds;
  LoadData();
  RefreshBtn();
}

void PvpPop::StartPvp(std::shared_ptr<RemoteHeroData> data) {
  // Once the dialog is closing, a second press must not start a second duel.
  if (!showing) return;
  if (!GameManager::CanPlayWeeklyRankingContents())
    return ToastPop::ShowPop(LanguageID::COMMON_CHECKING_DATE);
  GameManager::PlayPvp(std::move(data));
  if (parent) parent->Hide();
  Hide();
}

UI_CLASS(PvpPopUserItem, Component) {
  BIND_FIELDS(levelText, nameText, rankingText, bpText, attrText, heroUI, skinUI, heroesUIs)
  BIND_HANDLERS(OnClickBattle)
}
UI_CLASS(PvpPop, UEPopup) {
  BIND_FIELDS(pvpUserItems, refreshBtnObj, waitObj, waitText)
  BIND_HANDLERS(OnClickRefresh)
}
