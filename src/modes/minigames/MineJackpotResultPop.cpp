/*
 * Draws a five-digit number for a shared pot, asks the server whether it won, and rolls the digits
 * on screen until they stop on the result. ShowPop pays the run's chests first and sends the
 * request. The answer goes to Init, which settles rank and prize and starts RollingNumber. Hide
 * then books the receipt and opens the boss's result with all that was gathered. The digits on the
 * player's side are made up to fit the rank, not the other way round.
 */
#include "modes/minigames/MineJackpotResultPop.h"

#include <algorithm>
#include <numeric>

#include "data/ImageManager.h"
#include "data/records/RewardData.h"
#include "data/records/progress/RankInfo.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/math/Rounding.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "integrations/PhotonChatManager.h"
#include "modes/challenge/ChallengeResultPop.h"
#include "network/NetworkManager.h"
#include "network/records/RaidRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

using namespace MineJackpot;

namespace {

constexpr const char* kKey = "MINE";
// Must differ from the rank of every prize row, or Init would find a prize for a miss.
constexpr int kNothing = 10;  // the rank of a miss
// Wheel i stops at step 10 * (i + 1), so at 10, 20, 30, 40 and 50; with 0.05 seconds a step the
// last one stops after about 2.5 seconds.
constexpr int kStepsASign = 10;

// How many different signs there are, counted from 0. At least 2, because Shape shifts a sign by 1
// up to kinds - 1, and with a single kind no other sign would exist.
int Kinds() {
  const auto prizes = Prizes();
  return prizes.empty() ? 10 : std::max(2, prizes.front()->max);
}
std::shared_ptr<RewardData> PrizeOf(const JackPotMetaData& row, int64_t amount) {
  return std::make_shared<RewardData>(row.reward_type, row.reward_key, amount);
}

}  // namespace

std::vector<const JackPotMetaData*> MineJackpot::Prizes() {
  std::vector<const JackPotMetaData*> rows;
  // These are pointers to the table's rows, not copies, so they hold only as long as the table
  // stays in place.
  for (const auto& row : SpecDataManager::Instance()->Jackpots())
    if (row.key == kKey) rows.push_back(&row);
  std::sort(rows.begin(), rows.end(), [](auto* a, auto* b) { return a->rank < b->rank; });
  return rows;
}

int64_t MineJackpot::Pot(const JackpotInfoData& info) {
  // Twice the fixed first prize is the floor: with a prize of 500 and 300 gathered it shows 1000.
  // The int64_t{2} makes the product 64 bits wide.
  const auto prizes = Prizes();
  return std::max<int64_t>(info.accumulate,
                           prizes.empty() ? 0 : int64_t{2} * prizes.front()->reward_count);
}

Signs MineJackpot::Split(int number) {
  Signs signs{};
  // Filled from the right, so short numbers get leading zeros: 4207 becomes 0, 4, 2, 0, 7. Digits
  // beyond the fifth are dropped.
  for (auto sign = signs.rbegin(); sign != signs.rend(); ++sign, number /= 10) *sign = number % 10;
  return signs;
}

std::string MineJackpot::SignSprite(int sign) {
  return ImageManager::Instance()->GetMinajackpotNumber(sign);
}

Signs MineJackpot::Shape(const Signs& winning, int rank, int kinds) {
  // Ranks 1, 2 and 3 have 0, 1 and 2 wrong signs. A miss has 5, 4 or 3 wrong, so it can't look
  // like a prize.
  const int wrong = rank >= 1 && rank <= 3 ? rank - 1 : kSigns - Random::Range(0, 3);
  std::vector<size_t> places(kSigns);
  std::iota(places.begin(), places.end(), 0);
  // The first places of a shuffled list are distinct, so no sign is changed twice and the number
  // of wrong ones is exact.
  ListUtil::Shuffle(places);
  Signs mine = winning;
  for (int i = 0; i < wrong; ++i) {
    int& sign = mine[places[size_t(i)]];
    // The shift is never a full turn, so the sign always changes: with 8 kinds, 6 shifted by 5
    // gives 11 % 8 = 3.
    sign = (sign + Random::Range(1, kinds)) % kinds;
  }
  return mine;
}

void MineJackPotItem::SetData(const JackpotInfoData& info) {
  jackpotData = std::make_shared<JackpotInfoData>(info);
  grindStonecount->text = StringUtil::Grouped(Pot(info));
}

void MineJackPotItem::OnClickDetail() {
  PlayClick();
  if (jackpotData) MineJackpotInfoPop::ShowPop(*jackpotData);
}

MineJackpotInfoPop* MineJackpotInfoPop::ShowPop(const JackpotInfoData& info) {
  auto* pop = GetInstantiateComponent<MineJackpotInfoPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  const auto prizes = Prizes();
  for (size_t i = 0; i < std::min(prizes.size(), pop->rewardUIs.size()); ++i) {
    const int64_t fixed = prizes[i]->reward_count;
    // The first prize is half of what was gathered, if that beats the fixed amount: 3000 gathered
    // against 1000 fixed shows 1500. This stays half of what Pot returns.
    const int64_t half = i == 0 ? info.accumulate / 2 : 0;
    pop->rewardUIs[i]->SetData(PrizeOf(*prizes[i], std::max(fixed, half)));
  }
  pop->jackpotAmount->text = StringUtil::Grouped(Pot(info));
  const Signs winning = Split(info.number);
  for (size_t i = 0; i < pop->winningNums.size(); ++i)
    pop->winningNums[i]->sprite = SignSprite(winning[i]);
  return pop;
}

int MineJackpotResultPop::ShareOf(int rewardCount) {
  const float saving = Data().GetFloatGameConfig(ConfigType::mine_jackpot_saving, 0.01f);
  // At the default of 0.01 a reward of 300 gives 3, and one of 20 gives 0.2, which is raised to 1.
  return std::max(1, RoundToInt(saving * static_cast<float>(rewardCount)));
}

void MineJackpotResultPop::ShowPop(int ranking, int rewardCount,
                                   std::function<void(bool)> onFinish) {
  // Paid before the dialog exists, so the chests don't depend on it. If it can't be created, the
  // boss's result opens at once without a jackpot prize.
  auto chests = ChallengeBossResultPop::PayChests(rewardCount);
  auto* pop = GetInstantiateComponent<MineJackpotResultPop>();
  if (!pop)
    return ChallengeBossResultPop::ShowPop(ranking, rewardCount, std::move(chests), nullptr,
                                           onFinish);
  pop->chests = std::move(chests);
  PlaySound(SoundFX::sfx_popup);
  pop->mineRank = ranking;
  pop->mineGrindStoneRewardAmount = rewardCount;
  pop->finishCallback = std::move(onFinish);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  for (auto* part : {&pop->successRoot, &pop->failRoot, &pop->confirmBtn, &pop->checkNowBtn})
    (*part)->SetActive(false);
  int code = 0;
  // Signs are appended as decimal digits: 3, 0, 7, 1, 4 become 30714.
  for (int i = 0; i < kSigns; ++i) code = code * 10 + Random::Range(0, Kinds());
  LoadingPop::ShowPop();
  NetworkManager::Instance()->GetJackpotResult(
      kKey, code, Data().GetRankInfo(),
      [pop = Ref<MineJackpotResultPop>(pop)](NetworkState state, const auto& answer) {
        LoadingPop::HidePop();
        // The dialog may be gone when the answer comes. A failed request goes through Hide as
        // well, so the boss's result still follows, with no receipt and no prize.
        if (!pop) return;
        if (state == NetworkState::NORMAL && answer && answer->data)
          return pop->Init(*answer->data);
        ToastPop::ShowPop(LanguageID::MSG_CHECK_NETWORK);
        pop->Hide();
      });
}

// The server decides only about the first prize; the second and third are rolled here in turn. The
// third gets its roll only after the second has missed: odds of 0.1 and 0.2 give it 0.9 * 0.2 =
// 0.18.
int MineJackpotResultPop::GetRank(bool isSuccess) {
  if (isSuccess) return 1;
  const auto prizes = Prizes();
  for (size_t i = 1; i < std::min<size_t>(prizes.size(), 3); ++i)
    if (Random::Value() <= prizes[i]->odds) return static_cast<int>(i) + 1;
  return kNothing;
}

void MineJackpotResultPop::Init(const JackpotResultData& result) {
  receipt = result.receipt;
  const int rank = GetRank(result.is_success);
  // A miss matches no row, so jackpotReward stays null, which RollingNumber takes as the sign of
  // failure. Only rank 1 can pay more than its fixed amount.
  for (const auto* row : Prizes())
    if (row->rank == rank)
      jackpotReward =
          PrizeOf(*row, std::max<int64_t>(row->reward_count, rank == 1 ? result.give : 0));
  const int number = result.is_success ? result.prev : result.value ? result.value->number : 0;
  const Signs winning = Split(number);
  for (size_t i = 0; i < winningNums.size(); ++i) winningNums[i]->sprite = SignSprite(winning[i]);
  StartRoutine(RollingNumber(winning, Shape(winning, rank, Kinds()), rank));
}

Routine MineJackpotResultPop::RollingNumber(Signs winning, Signs mine, int rank) {
  checkNowBtn->SetActive(true);
  std::vector wheels(kSigns, std::vector<int>(10));
  for (auto& wheel : wheels) {
    std::iota(wheel.begin(), wheel.end(), 0);
    ListUtil::Shuffle(wheel);
  }
  // The bound is inclusive because the last wheel stops exactly at step 50.
  for (int step = 0; step <= kStepsASign * kSigns; ++step) {
    for (int i = 0; i < kSigns; ++i) {
      const auto at = static_cast<size_t>(i);
      const int end = kStepsASign * (i + 1);
      if (step > end) continue;
      // Once checkNow is set, each wheel still turning lands in this same pass, and the loop ends
      // after it. Wheels that stopped earlier were skipped above, so they don't sound again.
      if (step < end && !checkNow) {
        myNums[at]->sprite = SignSprite(wheels[at][size_t(step % 10)]);
        continue;
      }
      myNums[at]->sprite = SignSprite(mine[at]);
      PlaySound(SoundFX::sfx_item_get);
      if (mine[at] != winning[at]) continue;
      correctNumCheck[at]->SetActive(true);
      correctLightFx->Play();
    }
    if (checkNow) break;
    PlaySound(SoundFX::sfx_get_gold);
    co_await WaitSeconds{0.05};
  }
  co_await WaitSeconds{0.75};
  boxRoot->SetActive(false);
  successRoot->SetActive(jackpotReward != nullptr);
  failRoot->SetActive(!jackpotReward);
  if (jackpotReward) {
    constexpr LanguageID kTexts[] = {LanguageID::MGS_CONGRAT_WINNING_1ST_PRIZE,
                                     LanguageID::MGS_CONGRAT_WINNING_2ND_PRIZE,
                                     LanguageID::MGS_CONGRAT_WINNING_3RD_PRIZE};
    rewardUI->SetData(jackpotReward);
    // A prize is set only for ranks 1 to 3, which keeps the index inside the table.
    LanguageManager::SetText(successText.get(), kTexts[rank - 1]);
    PlaySound(SoundFX::sfx_jackpot);
    if (rank == 1) {
      winnerFx->Play();
      if (auto* chat = PhotonChatManager::Instance())
        chat->SendSystemMineJackpotMessage(jackpotReward);
    }
  }
  confirmBtn->SetActive(true);
  checkNowBtn->SetActive(false);
  co_await WaitSeconds{10};
  Hide();  // the road waits behind it
}

void MineJackpotResultPop::Hide(float, bool) {
  // The confirm button, the ten-second timer and a failed request all end here; a call on a dialog
  // already closed must not open the boss's result again.
  if (!showing) return;
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, true);
  Data().SaveTogether([&] {
    // A receipt of 0 means there is none to book. The callback is moved out below, so this dialog
    // keeps no copy to call.
    if (receipt) Data().AddReceipt(receipt);
    ChallengeBossResultPop::ShowPop(mineRank, mineGrindStoneRewardAmount, std::move(chests),
                                    jackpotReward, std::exchange(finishCallback, {}));
  });
}

UI_CLASS(MineJackPotItem, Component) {
  BIND_FIELDS(grindStonecount)
  BIND_HANDLERS(OnClickDetail)
}
UI_CLASS(MineJackpotInfoPop, UEPopup) { BIND_FIELDS(winningNums, rewardUIs, jackpotAmount) }
UI_CLASS(MineJackpotResultPop, UEPopup) {
  BIND_FIELDS(winningNums, myNums, correctNumCheck, correctLightFx, winnerFx, rewardUI, successRoot,
              failRoot, boxRoot, confirmBtn, checkNowBtn, successText)
  BIND_HANDLERS(OnClickCheckNow, OnClickConfirm)
}
