/*
 * Settles a finished season run and, where wanted, leads into the next one. ShowPop works out the
 * bonuses, pays and saves the reward, then fills the popup from the same numbers. With auto-play
 * on and runs left it arms a countdown that Tick runs down; at zero one run is taken off the count
 * and the next one starts. Cancelling or closing sets the countdown to zero, which Tick takes as
 * none running. Closing hands the list kept from the payment to the rewards popup.
 */
#include "modes/seasons/SeasonResultPop.h"

#include "data/records/progress/PassEventData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/math/Rounding.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "ingame/InGameManager.h"
#include "modes/RankingRow.h"
#include "modes/WithBundle.h"
#include "modes/seasons/SeasonPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardKinds.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kAutoPlaySeconds = 3;

}  // namespace

// The pass works on the reward with the level's share already in it, so the two bonuses compound.
// A reward of 200 with levelRate 0.1 and passMultiple 0.5 gives ofLevel 20 and ofPass 0.5 * 220 =
// 110, so 330 is paid in all.
SeasonResultPop::Bonus SeasonResultPop::BonusOf(int reward, float levelRate, float passMultiple) {
  const int ofLevel = RoundToInt(levelRate * static_cast<float>(reward));
  return {ofLevel, RoundToInt(passMultiple * static_cast<float>(reward + ofLevel))};
}

SeasonResultPop* SeasonResultPop::ShowPop(const SeasonMode& season, int wave, int part, int reward,
                                          bool isNewRecord, int ranking,
                                          std::function<void()> onFinish) {
  auto* made = GetInstantiateComponent<SeasonResultPop>();
  instance = made;
  // The levels count only while their mode runs.
  const float levelRate = season.spiritBonus();
  const auto pass = (Data().*season.runningPass)();
  // Without a running pass the multiple is 0, which makes ofPass 0 and hides its row below.
  const float multiple = pass ? pass->passSpiritMultiple() : 0;
  const Bonus bonus = BonusOf(reward, levelRate, multiple);
  // Paid before `made` is tested: a popup that can't be made must not cost the player the reward.
  RewardList paid = Pay(season, reward + bonus.ofLevel + bonus.ofPass);
  // No popup means no auto-play to wait for, so the gain is reported at once. onFinish runs on
  // this path too, so the caller can rely on it.
  if (!made) return season.ReportGain(), onFinish(), nullptr;
  auto& pop = *made;
  pop.mode = &season;
  pop.list = std::move(paid);
  const auto amount = [](int count) { return "X " + StringUtil::Grouped(count); };
  pop.spiritImage->sprite = RewardKind::Icon({season.spirit, 0, 1});
  pop.rewardText->text = amount(reward);
  pop.bonusObj->SetActive(bonus.ofLevel != 0);
  pop.bonusRewardText->text = amount(bonus.ofLevel);
  LanguageManager::SetText(pop.bonusNameText.get(), RewardKind::Name(season.spirit));
  pop.bonusRewardPercent->text = "+" + StringUtil::Percent(levelRate * 100, "0.#");
  pop.upgradeLvText->text = LanguageManager::GetLevelText((*Data().hero).*season.spiritLevel);
  pop.vipBonusObj->SetActive(bonus.ofPass != 0);
  pop.vipBonusText->text = amount(bonus.ofPass);
  pop.vipPassRate->text = "+" + StringUtil::Percent(multiple * 100);
  pop.newRecordObj->SetActive(isNewRecord);
  const auto fill = [](const Ref<Text>& text, LanguageID id, int value) {
    LanguageManager::SetText(text.get(), StringUtil::Format(LanguageManager::GetText(id), value));
  };
  fill(pop.recordText,
       season.type == GameType::Spring ? LanguageID::COMMON_SPRING_OBJECT_CLEARED
                                       : LanguageID::COMMON_FOREST_WAVE_CLEARED,
       wave);
  fill(pop.rankText, LanguageID::COMMON_RANKING_NUM, ranking);
  ShowMedal(pop.medal, ranking);
  // A `part` of 4250 becomes 42.5 percent; dividing by a double keeps the fraction.
  pop.timeRecordText->text = StringUtil::Percent(part / 100.0);
  LanguageManager::SetText(pop.titleText.get(), season.title);
  PlaySound(SoundFX::sfx_popup);
  pop.Show(DEFAULT_TWEEN_DURATION, true);
  onFinish();
  if (Preference::LoadPreference(Pref::VIBRATE_CHALLENGE, true)) GameManager::Vibrate();
  // The gain of a run that used up the count is told with the next one.
  if (pop.ArmAutoPlay()) season.ReportGain();
  // As high as what it has to say.
  constexpr float kLeast = 486, kRow = 76, kAuto = 92;
  // Reads the state that ArmAutoPlay has just set, so it must come after it. Both bonus rows and
  // the auto-play row give 486 + 2 * 76 + 92 = 730.
  pop.popBody->SetHeight(kLeast + kRow * float((bonus.ofLevel != 0) + (bonus.ofPass != 0)) +
                         kAuto * float(pop.autoPlayObj->ActiveSelf()));
  return &pop;
}

RewardList SeasonResultPop::Pay(const SeasonMode& season, int reward) {
  if (season.quest) QuestManager::ReportQuest(*season.quest, reward, true, true);
  RewardList list{std::make_shared<RewardData>(season.spirit, 0, reward)};
  Data().SaveData(RewardManager::SaveRewards(list, season.location) | DataType::Hero);
  return list;
}

// False comes back in one case: the switch was on but no runs are left. The switch is then saved
// as off, so the next result finds it off and gets true again.
bool SeasonResultPop::ArmAutoPlay() {
  const bool wasOn = Preference::LoadPreference(mode->autoPlay, false);
  const bool isOn = wasOn && (*Data().time).*mode->autoLeft > 0;
  if (wasOn && !isOn) Preference::SavePreference(mode->autoPlay, false);
  autoPlayObj->SetActive(isOn);
  autoPlayGageImage->value = 1;
  if (isOn) autoPlayTime = kAutoPlaySeconds;
  return isOn == wasOn;
}

void SeasonResultPop::Tick() {
  UEPopup::Tick();
  if (!showing || autoPlayTime <= 0) return;
  // The step that reaches zero starts the run once, as later ticks return above. The gauge is
  // clamped because that step may go below zero.
  autoPlayTime -= Clock::smoothDelta;
  autoPlayGageImage->value = std::max(0.0f, autoPlayTime / kAutoPlaySeconds);
  if (autoPlayTime <= 0) StartAutoPlay();
}

void SeasonResultPop::StartAutoPlay() {
  // The season may have closed, or its week ended, while the popup stood open. In that case no run
  // is taken off the count.
  if (!mode->IsOpen() || mode->IsWeekOver()) {
    ToastPop::ShowPop(LanguageID::COMMON_CHECKING_DATE);
    Preference::SavePreference(mode->autoPlay, false);
    autoPlayObj->SetActive(false);
    return;
  }
  // The callback may come after the popup is gone, so it checks its own Ref and carries its own
  // copy of the mode pointer.
  WithBundle(mode->bundle, [self = Ref<SeasonResultPop>(this), mode = mode] {
    if (!self || !self->showing) return;  // closed meanwhile: no run
    const auto presets = mode->loadout.PutOn();
    // Counted and saved before the run begins, so a run that is broken off has still used one up.
    --((*Data().time).*mode->autoLeft);
    Data().SaveData(DataType::Time);
    InGameManager::Instance()->PlaySeason(mode->type, 1);
    self->Hide();
  });
}

// Zero stops Tick, and saving the switch as off keeps the next result from arming the countdown
// again.
void SeasonResultPop::OnClickCancelAuto() {
  PlayClick();
  autoPlayTime = 0;
  autoPlayObj->SetActive(false);
  Preference::SavePreference(mode->autoPlay, false);
}

void SeasonResultPop::OnClickClose() {
  if (!showing) return;
  // Stops the countdown first, so that no run starts while the popup closes.
  autoPlayTime = 0;
  auto* rewards = RewardsPop::ShowPop(list, nullptr);
  // Copied out because the callback below runs later and must not reach back into this popup.
  const GameType type = mode->type;
  if (rewards)
    rewards->SetOnCompleteHide([type] {
      if (!SeasonPop::Instance()) SeasonPop::ShowPop(type);
    });
  GameManager::RefreshUI();
  UEPopup::OnClickClose();
}

UI_CLASS(SeasonResultPop, UEPopup) {
  BIND_FIELDS(recordText, timeRecordText, rankText, rewardText, bonusRewardText, bonusRewardPercent,
              bonusNameText, upgradeLvText, vipBonusText, vipPassRate, newRecordObj, bonusObj,
              vipBonusObj, autoPlayObj, spiritImage, medal, autoPlayGageImage)
  BIND_HANDLERS(OnClickCancelAuto)
}
