/*
 * Ends a challenge run: tells the record and rank, pays the chests and later shows what was in
 * them. Treasure and tower open and save their chests inside ShowPop; the boss does so earlier in
 * PayChests and hands the contents to ShowPop. All three end in the shared Open, which keeps the
 * contents in list until Hide passes them to RewardsPop. Since saving comes before Open, closing
 * the popup only displays rewards and grants nothing.
 */
#include "modes/challenge/ChallengeResultPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/progress/ChallengeData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "modes/RankingRow.h"
#include "modes/challenge/ChallengePop.h"
#include "rules/GameManager.h"
#include "rules/RewardKinds.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kBestToday = 9423;  // text

template <class... Args>
void Say(const Ref<Text>& text, LanguageID id, const Args&... args) {
  LanguageManager::SetText(text.get(), StringUtil::Format(LanguageManager::GetText(id), args...));
}

// What was reached leads; the score that ranks it follows small.
void ShowRecord(const Ref<Text>& text, const std::string& reached, int64_t score) {
  LanguageManager::SetText(
      text.get(), reached + "  <size=24>" +
                      StringUtil::Format(LanguageManager::GetText(LanguageID::CHALLENGE_TOWER_TEXT),
                                         StringUtil::Grouped(score)) +
                      "</size>");
}

// Its number stands beside it.
void ShowChest(const Ref<RewardUI>& cell, int id) {
  cell->SetData(std::make_shared<RewardData>(RewardType::CHEST, id, 1));
  cell->valueText->text.clear();
}

}  // namespace

void ChallengeResultPop::TellRecord(ChallengeType challenge, int64_t score, bool isBestToday) {
  newRecordObj->SetActive(isBestToday);
  // A score of 80 that is today's best, with a best ever of 100, gets the text for today. A score
  // equal to the best ever keeps the label's own text.
  if (score < Data().GetChallengeDataByType(challenge)->bestRecord)
    LanguageManager::SetText(newRecordObj->GetInChildren<Text>(true),
                             LanguageManager::GetText(kBestToday));
}

void ChallengeResultPop::Pay(const std::vector<std::shared_ptr<RewardData>>& won) {
  // SaveRewards returns which data the rewards touched. Quest and Challenge are added to it so
  // that both are written in the same save.
  const DataType changed = RewardManager::SaveRewards(won, CurrencyLocation::CHALLENGE);
  Data().SaveData(changed | DataType::Quest | DataType::Challenge);
}

void ChallengeResultPop::Open(ChallengeType challenge, int chest, int count, int ranking,
                              std::vector<std::shared_ptr<RewardData>> won,
                              const OnFinish& onFinish) {
  // Both are kept for Hide, which needs the contents to show and the challenge to go back to.
  type = challenge;
  list = std::move(won);
  PlaySound(SoundFX::sfx_popup);
  ShowChest(chestItem, chest);
  rewardText->text = "X " + std::to_string(count);
  Show(DEFAULT_TWEEN_DURATION, true);
  // A ranking of 0 means that no rank is known yet. The callers have already written it into
  // rankText, so the text is cleared here, after them.
  ShowMedal(medal, ranking);
  // While the scores are counted there is none.
  if (ranking == 0) rankText->text.clear();
  if (onFinish) onFinish(true);
  if (Preference::LoadPreference(Pref::VIBRATE_CHALLENGE, true)) GameManager::Vibrate();
}

void ChallengeResultPop::Hide(float, bool) {
  // A second call while the popup is closing stops here, so the rewards aren't shown twice.
  if (!showing) return;
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, true);
  GameManager::RefreshUI();
  // When all popups are being closed together, no new one may open. The rewards are already saved,
  // so only their display is skipped.
  if (HidingAll()) return;
  RewardList shown;
  AddAlike(shown, list);
  // The type is copied into the callback, which runs after this popup has closed. The lobby is
  // opened again only if none exists.
  if (auto* rewards = RewardsPop::ShowPop(std::move(shown), nullptr))
    rewards->SetOnCompleteHide([type = type] {
      if (!ChallengePop::Instance) ChallengePop::ShowPop(type);
    });
}

void ChallengeTreasureResultPop::ShowPop(int64_t killCount, int reward, bool isNewRecord,
                                         int ranking, const OnFinish& onFinish) {
  auto* pop = GetInstantiateComponent<ChallengeTreasureResultPop>();
  if (!pop) return;
  pop->TellRecord(ChallengeType::TREASURE, killCount, isNewRecord);
  Say(pop->recordText, LanguageID::COMMON_MONSTER_COUNT, StringUtil::Grouped(killCount));
  Say(pop->rankText, LanguageID::COMMON_RANKING_NUM, ranking);
  auto won = RewardManager::OpenChest(80101, reward, false, false, 0, false);
  Pay(won);
  pop->Open(ChallengeType::TREASURE, 80101, reward, ranking, std::move(won), onFinish);
}

void ChallengeTowerResultPop::ShowPop(int64_t score, int reward, bool isNewRecord, int ranking,
                                      const OnFinish& onFinish) {
  auto* pop = GetInstantiateComponent<ChallengeTowerResultPop>();
  if (!pop) return;
  pop->TellRecord(ChallengeType::TOWER, score, isNewRecord);
  ShowRecord(pop->recordText, ReachedText(ChallengeType::TOWER, score), score);
  Say(pop->rankText, LanguageID::COMMON_RANKING_NUM, ranking);
  // At least one chest is opened, even for a reward of 0.
  auto won = RewardManager::OpenChest(80102, std::max(1, reward), false, true, 0, false);
  // Runs before Pay and Open, so that the saved and the shown rewards are both the list as this
  // call leaves it.
  RewardManager::EquipmentRewardToExtract(won);
  Pay(won);
  pop->Open(ChallengeType::TOWER, 80102, reward, ranking, std::move(won), onFinish);
}

std::vector<std::shared_ptr<RewardData>> ChallengeBossResultPop::PayChests(int rewardCount) {
  // The skin bonus is paid together with the run's own chests: 3 won and a bonus of 2 open 5. With
  // neither, one chest is still opened.
  const int count = std::max(1, rewardCount + StatCalculator::GetSkinBonusGrindValue());
  auto won = RewardManager::OpenChest(80103, count, false, false, 0, false);
  Pay(won);
  return won;
}

void ChallengeBossResultPop::ShowPop(int ranking, int rewardCount,
                                     std::vector<std::shared_ptr<RewardData>> won,
                                     const std::shared_ptr<RewardData>& prize,
                                     const OnFinish& onFinish) {
  auto* pop = GetInstantiateComponent<ChallengeBossResultPop>();
  if (!pop) return;
  const auto data = Data().GetChallengeDataByType(ChallengeType::BOSS);
  // One line for each try made today: with two records, the first two lines are filled, numbered
  // from 1, and the rest are hidden.
  for (size_t i = 0; i < pop->tryTextList.size(); ++i) {
    const bool isPlayed = !data->cRecords.IsNull() && i < data->cRecords.size();
    pop->tryTextList[i]->object->SetActive(isPlayed);
    if (isPlayed)
      Say(pop->tryTextList[i], LanguageID::CHALLENGE_TRY_TEXT, i + 1,
          ReachedText(ChallengeType::BOSS, data->cRecords[i]));
  }
  ShowRecord(pop->recordText, ReachedToday(), data->GetRecord());
  Say(pop->rankText, LanguageID::COMMON_RANKING_NUM, ranking);

  // PayChests has already included this bonus. Here it is only shown, beside rewardCount and not
  // added to it.
  const int bonus = StatCalculator::GetSkinBonusGrindValue();
  pop->bonusRoot->SetActive(bonus > 0);
  ShowChest(pop->bonusChestItem, 80103);
  pop->bonusRewardText->text = "X " + std::to_string(bonus);
  pop->goblinBonusRoot->SetActive(prize != nullptr);
  // Without a prize its section is hidden, and the body is made shorter by that much.
  if (!prize) pop->popBody->sizeDelta.y -= 140;
  if (prize) {
    // Only the prize is paid here, because won was saved by PayChests and would otherwise be
    // granted twice. The prize then joins won so that it's shown with the rest on closing.
    Pay({prize});
    won.push_back(prize);
    pop->goblinBonusItem->SetData(prize);
    LanguageManager::SetText(pop->goblinBonusName.get(), RewardKind::Name(prize->reward_type));
  }
  pop->Open(ChallengeType::BOSS, 80103, rewardCount, ranking, std::move(won), onFinish);
}

UI_CLASS(ChallengeResultPop, UEPopup) {
  BIND_FIELDS(newRecordObj, recordText, rankText, rewardText, medal, chestItem)
}
UI_CLASS(ChallengeTreasureResultPop, ChallengeResultPop) {}
UI_CLASS(ChallengeTowerResultPop, ChallengeResultPop) {}
UI_CLASS(ChallengeBossResultPop, ChallengeResultPop) {
  BIND_FIELDS(tryTextList, bonusChestItem, goblinBonusItem, bonusRewardText, goblinBonusName,
              bonusRoot, goblinBonusRoot)
}
