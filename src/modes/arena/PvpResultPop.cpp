/*
 * Reports a finished duel to the server and fills a result dialog from the answer. PvpWinPop and
 * PvpLosePop both go through Open, with opposite flags; it posts the score and keeps the two sides
 * hidden until their ranks and scores from before and after the duel have come. Closing takes two
 * steps: Hide notes whether the lobby is to follow, and OnCompleteHide opens it.
 */
#include "modes/arena/PvpResultPop.h"

#include <cstdlib>

#include "data/records/RemoteHeroData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/StringConst.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "hud/company/HeroUI.h"
#include "modes/arena/PvpRankingPop.h"
#include "network/NetworkManager.h"
#include "network/records/RankingRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

namespace {

// The lower a rank, the better; the higher a score.
void ShowChange(const Ref<Text>& text, int64_t gain) {
  // The sign is set by hand and the number printed without its own, so a loss of 15 reads "-15"
  // and a gain of 3 "+3". No change is a bare "0", in the green of a gain.
  text->text = (gain > 0 ? "+" : gain < 0 ? "-" : "") + std::to_string(std::abs(gain));
  text->color = gain < 0 ? Color(0.94f, 0.34f, 0.35f) : Color(0.2f, 0.59f, 0.25f);
}

}  // namespace

void PvpSideUI::SetData(const RemoteHeroData& data, const PvpScoreData& score, AnimState state) {
  nameText->text = data.nick;
  lvText->text = LanguageManager::GetLevelText(data.lv);
  attrText->text = StringUtil::BigIntToShortString(data.attr);
  rankText->text = std::to_string(score.after_rank);
  scoreText->text = StringUtil::Grouped(score.after_score);
  // Turned round against the score below: a climb from 12th to 9th gives 12 - 9 = 3, a gain.
  ShowChange(rankDiffText, score.before_rank - score.after_rank);
  ShowChange(scoreDiffText, score.after_score - score.before_score);
  ShowPlayer(heroUI, skinUI, data, state);
}

void PvpResultPop::Open(std::shared_ptr<RemoteHeroData> data, bool hasWon) {
  PlaySound(SoundFX::sfx_popup);
  if (auto* sounds = SoundManager::Instance()) sounds->PlayBGM(SoundBGM::bgm_pvp_end);
  Show(DEFAULT_TWEEN_DURATION, true);
  if (Preference::LoadPreference(Pref::VIBRATE_PVP, true)) GameManager::Vibrate();
  mine->object->SetActive(false);
  other->object->SetActive(false);
  LoadingPop::ShowPop();
  NetworkManager::Instance()->SetPvpScore(
      StringConst::PVP_RANKING, hasWon, NumberConst::PVP_SCORE, data->uid, Data().GetRankInfo(),
      [pop = Ref<PvpResultPop>(this), data, hasWon](NetworkState state, const auto& result) {
        // Comes before any return, so the loading notice goes away even when the dialog no longer
        // exists.
        LoadingPop::HidePop();
        if (!pop) return;
        if (state != NetworkState::NORMAL || !result || !result->pvp_info ||
            !result->pvp_target_info) {
          ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          // Hide leads on to OnCompleteHide, so a failed post still takes the player back to the
          // lobby.
          return pop->Hide();
        }
        pop->mine->object->SetActive(true);
        pop->other->object->SetActive(true);
        pop->mine->SetData(RemoteHeroData().Copy(), *result->pvp_info,
                           hasWon ? AnimState::WIN : AnimState::LOSE);
        pop->other->SetData(*data, *result->pvp_target_info,
                            hasWon ? AnimState::LOSE : AnimState::WIN);
      });
}

void PvpResultPop::Hide(float tweenDuration, bool usingScaleAnim) {
  // Noted as the closing starts, for OnCompleteHide to read at its end. When all dialogs are being
  // hidden together, the lobby must not open on top of that.
  opensLobby = !HidingAll();
  if (auto* sounds = SoundManager::Instance()) sounds->PlayBGM(SoundBGM::bgm_01);
  UEPopup::Hide(tweenDuration, usingScaleAnim);
}

void PvpResultPop::OnCompleteHide() {
  UEPopup::OnCompleteHide();
  if (opensLobby && GameManager::CanPlayWeeklyRankingContents()) PvpRankingPop::ShowPop();
}

PvpWinPop* PvpWinPop::ShowPop(std::shared_ptr<RemoteHeroData> data) {
  auto* pop = GetInstantiateComponent<PvpWinPop>();
  if (pop) pop->Open(std::move(data), true);
  return pop;
}

PvpLosePop* PvpLosePop::ShowPop(std::shared_ptr<RemoteHeroData> data) {
  auto* pop = GetInstantiateComponent<PvpLosePop>();
  if (pop) pop->Open(std::move(data), false);
  return pop;
}

UI_CLASS(PvpSideUI, Component) {
  BIND_FIELDS(nameText, lvText, attrText, rankText, rankDiffText, scoreText, scoreDiffText, heroUI,
              skinUI)
}
UI_CLASS(PvpResultPop, UEPopup) { BIND_FIELDS(mine, other) }
UI_CLASS(PvpWinPop, PvpResultPop) {}
UI_CLASS(PvpLosePop, PvpResultPop) {}
