/*
 * Shows the rewards of an ended raid and pays them out once the server agrees. ShowPop fills a box
 * for each title and one for the common loot, with amounts worked out from the raid's row and the
 * share of hit points left. OnClickReward sends the claim, and Pay then works out the player's own
 * rewards from the same table, saves them and may raise the raid level. The lobby learns of a paid
 * claim through onRefresh and reloads its list.
 */
#include "modes/raid/RaidRewardPop.h"

#include <algorithm>

#include "data/records/RewardData.h"
#include "data/records/UserData.h"
#include "data/records/progress/RaidRewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "hud/Shown.h"
#include "integrations/AppEventManager.h"
#include "network/NetworkManager.h"
#include "network/records/RaidRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/QuestManager.h"
#include "rules/RaidRules.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kKilled = 3;

// Gives the first entry with the title, or null. The pointer belongs to the raid and is good only
// as long as that record lives.
const RaidResult* HolderOf(const RaidResultData& raid, RaidRewardType title) {
  for (const auto& entry : raid.result)
    if (entry->type == ToInt(title)) return entry.get();
  return nullptr;
}
bool IsMine(const RaidResultData& raid, RaidRewardType title) {
  // Looks through all entries rather than at the first holder, so a title with several entries
  // still finds the player's.
  return std::any_of(raid.result.begin(), raid.result.end(), [&](const auto& entry) {
    return entry->type == ToInt(title) && entry->uid == Data().user->uid;
  });
}

float HpShare(const RaidResultData& raid) {
  const BigInteger whole = RaidRules::Row(raid.raid_index).maxHp;
  // Keeps the division from a maximum of 0. The result is a share from 0 to 1, not a percentage.
  if (whole <= 0) return 0;
  return NumberUtil::BigIntDivideByFloat(RaidRules::HpLeft(raid.raid_index, raid.boss_hp), whole);
}

// A won raid at the highest open level opens the next three. Level 30 stays a legend.
void RaiseLevel(const RaidResultData& raid) {
  constexpr int kMost = NumberConst::RAID_MAX_LV - 2;
  UserData& user = *Data().user;
  const int lv = RaidRules::Row(raid.raid_index).lv;
  // Only the player's own, killed raid at raidLv + 1 counts. With raidLv 5 a won level 6 sets 8,
  // which opens levels 7 to 9. If RAID_MAX_LV is 30, kMost is 28, so level 29 is the highest that
  // opens and winning it changes nothing.
  if (raid.uid != user.uid || raid.raid_state != kKilled || lv != user.raidLv + 1 ||
      user.raidLv > kMost)
    return;
  user.raidLv = std::min(lv + 2, kMost);
}

}  // namespace

void RaidRewardItem::SetData(const RaidResult* holder, int raidIndex, RaidRewardType title,
                             float hpLeft) {
  using enum RaidRewardType;
  LanguageManager::SetText(titleText.get(), title == OPEN ? LanguageID::COMMON_RAID_FIRST_MOVER
                                            : title == MAXDMG
                                                ? LanguageID::COMMON_RAID_HIGHEST_DAMAGE
                                            : title == LASTHIT ? LanguageID::COMMON_RAID_LAST_HIT
                                                               : LanguageID::COMMON_RAID_LOOT);
  iconImage->sprite = title == NORMAL ? "reward_EXTRACT" : "currency_RaidToken";
  if (nickname) nickname->text = holder ? holder->nickname : "";
  SetShown(ownItemObj, holder && holder->uid == Data().user->uid);
  int64_t amount = 0;
  // A title nobody holds shows x0, while the common loot is counted even without a holder. Amounts
  // of several rewards are added into one number.
  if (holder || title == NORMAL)
    for (const auto& reward : RaidRewardData(raidIndex).OpenChestRaidRewards(title, hpLeft))
      amount += reward->reward_amount;
  rewardCount->text = "x" + std::to_string(amount);
}

RaidRewardPop* RaidRewardPop::ShowPop(std::shared_ptr<RaidResultData> data,
                                      std::function<void(bool)> onRefresh) {
  auto* pop = GetInstantiateComponent<RaidRewardPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->data = std::move(data);
  pop->onRefresh = std::move(onRefresh);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  const RaidResultData& raid = *pop->data;
  const float hpLeft = HpShare(raid);
  // The share of a last scratch is cut to nothing.
  const bool isBeaten = RaidRules::HpLeft(raid.raid_index, raid.boss_hp) <= 0;
  pop->clearObj->SetActive(isBeaten);
  pop->failObj->SetActive(!isBeaten);
  using enum RaidRewardType;
  // Ties each box to its title; the loop below finds the holder and fills the box.
  const std::pair<const Ref<RaidRewardItem>*, RaidRewardType> boxes[] = {
      {&pop->rewardFirst, OPEN},
      {&pop->rewardDamage, MAXDMG},
      {&pop->rewardLastAttack, LASTHIT},
      {&pop->rewardAll, NORMAL}};
  for (const auto& [box, title] : boxes)
    (*box)->SetData(HolderOf(raid, title), raid.raid_index, title, hpLeft);
  return pop;
}

void RaidRewardPop::OnClickReward() {
  // A second click while the claim is under way, or one on a closing dialog, does nothing. The
  // flag is released only on failure, so a paid claim can't be sent again from here.
  if (!showing || std::exchange(isClaiming, true)) return;
  PlayClick();
  LoadingPop::ShowPop();
  NetworkManager::Instance()->GetRewardrRaid(
      Data().user->uid, data->id,
      [pop = Ref<RaidRewardPop>(this), raid = data, refresh = onRefresh](NetworkState state,
                                                                         const auto& reply) {
        LoadingPop::HidePop();
        if (state != NetworkState::NORMAL || !reply) {
          ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          if (pop) pop->isClaiming = false;
          return;
        }
        Pay(*raid);
        if (refresh) refresh(true);
        if (pop) pop->Hide();
      });
}

void RaidRewardPop::Pay(const RaidResultData& raid) {
  using enum RaidRewardType;
  const RaidRewardData table(raid.raid_index);
  const float hpLeft = HpShare(raid);
  RewardList rewards;
  // The common loot needs an entry of that type in the result, whoever it belongs to, whereas the
  // titles below have to be the player's.
  if (HolderOf(raid, NORMAL)) rewards = table.OpenChestRaidRewards(NORMAL, hpLeft);
  std::string titles;
  // Builds a mark for each title in this order for the log: a player who opened the raid and
  // struck last, but didn't deal the most, gets "101".
  for (const auto title : {OPEN, MAXDMG, LASTHIT}) {
    const bool isMine = IsMine(raid, title);
    titles += isMine ? "1" : "0";
    if (isMine) Append(rewards, table.OpenChestRaidRewards(title, hpLeft));
  }
  const DataType changed = RewardManager::SaveRewards(rewards, CurrencyLocation::Raid);
  QuestManager::ReportQuest(QuestID::GET_RAID_REWARD, 1, false, true);
  // Comes before the save, so that a raised level is stored along with the rewards and the quest.
  RaiseLevel(raid);
  Data().SaveData(changed | DataType::Quest | DataType::User);
  // The dialog gets a list of its own, made from the rewards already saved, and doesn't open if
  // there are none.
  RewardList shown;
  AddAlike(shown, rewards);
  if (!shown.empty()) RewardsPop::ShowPop(std::move(shown), nullptr);

  const RaidMetaData& row = RaidRules::Row(raid.raid_index);
  // The seconds that were left when the rewards were claimed; a raid past its end is logged as 0.
  const auto left = raid.raid_end - NetworkManager::ServerNowSeconds();
  if (auto* events = AppEventManager::Instance())
    events->LogRaidCompleteData(raid.raid_state == kKilled ? "succed " : "failed",
                                RaidRules::Word(row.raid_type), std::to_string(row.lv),
                                std::to_string(raid.uid),
                                std::to_string(std::max<std::int64_t>(0, left)), titles);
}

UI_CLASS(RaidRewardItem, Component) {
  BIND_FIELDS(iconImage, titleText, nickname, rewardCount, ownItemObj)
}
UI_CLASS(RaidRewardPop, UEPopup) {
  BIND_FIELDS(clearObj, failObj, rewardFirst, rewardDamage, rewardLastAttack, rewardAll)
  BIND_HANDLERS(OnClickReward)
}
