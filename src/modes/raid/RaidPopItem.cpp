/*
 * Draws one row of the raids lobby and carries its buttons through to the fight. A row holds
 * either infoData or resultData, never both, and the handlers check which one is set. Joining goes
 * through the dialog's reload to StartRaid, which checks the limits; ChooseLoadout then lets the
 * player pick presets, and RequestJoinRaid asks the server. Only when the server agrees is the
 * entry paid for and the map started. Buying an entry skips StartRaid and goes to ChooseLoadout
 * directly.
 */
#include "modes/raid/RaidPopItem.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/social/UserInfoPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Pref.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "modes/SkillRuneSelectPop.h"
#include "modes/WithBundle.h"
#include "modes/raid/RaidPop.h"
#include "modes/raid/RaidRewardPop.h"
#include "network/NetworkManager.h"
#include "network/records/RaidRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/Loadout.h"
#include "rules/QuestManager.h"
#include "rules/RaidRules.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {

// The last of the possible entries isn't free: SetData offers it for jewels.
constexpr int kMostEntries = NumberConst::RAID_LIMIT_Entrance, kFreeEntries = kMostEntries - 1;
enum Refusal { kGone = 90000, kClosed = 90001, kNoEntryLeft = 90008 };

std::string ShortHp(int raidIndex, float percent) {
  return StringUtil::BigIntToShortString(RaidRules::HpLeft(raidIndex, percent));
}

using Raid = std::shared_ptr<RaidInfoData>;

// What the entry costs is taken once the server has let the player in.
void RequestJoinRaid(const Raid& raid, const Ref<RaidPop>& dialog, bool isBought) {
  LoadingPop::ShowPop(false);
  // The presets are taken when the request goes out, and the callback holds them until the answer
  // is handled.
  NetworkManager::Instance()->JoinRaid(
      Data().user->uid, raid->uid,
      [=, presets = BorrowedPresets::Current()](NetworkState state,
                                                const std::shared_ptr<ResponseBase>& reply) {
        LoadingPop::HidePop();
        if (state != NetworkState::NORMAL) {
          // A failure without a reply counts as code 0 and asks to try later. The lobby is
          // reloaded in all these cases, as its list may be out of date.
          const int code = reply ? reply->code : 0;
          ToastPop::ShowPop(code == kGone ? LanguageID::MSG_RAID_NO_LIST
                            : code == kClosed || code == kNoEntryLeft
                                ? LanguageID::MSG_RAID_ALREADY_FINISHED
                                : LanguageID::MSG_TRY_AGAIN_LATER);
          if (dialog) dialog->RefreshSoon();
          return;
        }
        // A bought entry costs jewels and leaves the daily count alone. An entry that isn't bought
        // counts towards the day only in a friend's raid, so one into the player's own raid costs
        // neither.
        if (isBought) Data().UseJewel(NumberConst::RAID_TICKET_JEWEL, CurrencyLocation::CHALLENGE);
        if (!isBought && raid->uid != Data().user->uid) ++Data().user->drc;
        QuestManager::ReportQuest(QuestID::TRY_RAID, 1, false, true);
        Data().SaveData(DataType::User | DataType::Quest);
        // The dialogs go before the map starts. The raid lives on in the callback's own pointer,
        // not in the row it came from.
        UEPopup::HideAll();
        InGameManager::Instance()->PlayRaid(raid, RaidRules::Row(raid->raid_index).raid_type);
        RaidRules::LogStart(*raid);
        GameManager::RefreshUI();
      });
}

void ChooseLoadout(const Raid& raid, RaidPop* dialog, bool isBought) {
  static constexpr Loadout loadout{Pref::RAID_SKLL, Pref::RAID_RUNE, Pref::RAID_HEROES};
  // Runs later, perhaps after the lobby has closed, so it keeps the raid itself and a checked
  // reference to the dialog. The bundle comes before the request, so an entry isn't paid for while
  // the pictures are still missing.
  const auto join = [raid, isBought, open = Ref<RaidPop>(dialog)] {
    WithBundle(AssetBundleType::RAID, [=] { RequestJoinRaid(raid, open, isBought); });
  };
  // While the tabs can't show runes yet, the choice of presets is skipped and the player joins at
  // once.
  if (const auto* tabs = TabUI::Instance(); tabs && !tabs->CanShowRune()) return join();
  SkillRuneSelectPop::ShowPop(LanguageManager::GetText(LanguageID::COMMON_RAID), loadout, join);
}

}  // namespace

void RaidPopItem::ShowRaid(int raidIndex, float bossHp) {
  const RaidMetaData& row = RaidRules::Row(raidIndex);
  raidImg->sprite = ImageManager::Instance()->GetEggSprite(ToInt(row.raid_type));
  const std::string tile = RaidRules::Word(row.raid_type);
  bgImage->sprite = tile.empty() ? "tile_0" : "tile_" + tile;
  raidLv->text = LanguageManager::GetLevelText(row.lv);
  // Hit points are given in percent of the row's maximum, so 100 yields the full amount.
  hp->text = ShortHp(raidIndex, bossHp) + " / " + ShortHp(raidIndex, 100);
}

// Exactly one of the play, jewel and dimmed buttons is shown. Were kMostEntries 3, a player
// without an entry would have 2 free ones and see "2/2". With both used, 2 is still under 3 and
// the jewel button appears; after 3 the dimmed one does. Giving up is offered only for the
// player's own raid, and only before it is shared.
void RaidPopItem::SetData(Raid data, RaidPop* dialog) {
  parent = dialog;
  infoData = std::move(data);
  resultData = nullptr;
  ShowRaid(infoData->raid_index, infoData->boss_hp);
  maker->text = infoData->nickname;
  playerCount->text = std::to_string(infoData->join_member.size());
  const auto entry = RaidRules::OwnEntry(*infoData);
  const int used = entry ? entry->join_count : 0, most = entry ? entry->max_count : kFreeEntries;
  tryCount->text = std::to_string(most - used) + "/" + std::to_string(most);
  dimmedText->text = "0/" + std::to_string(most);
  const bool canPlay = used < std::min(most, kMostEntries);
  const bool canBuy = !canPlay && used < kMostEntries;
  SetShown(playBtn, canPlay);
  SetShown(jewelBtn, canBuy);
  SetShown(dimmedBtn, !canPlay && !canBuy);
  SetShown(rewardBtn, false);
  SetShown(giveupBtn, infoData->uid == Data().user->uid && infoData->raid_permit == 0);
}

void RaidPopItem::SetData(std::shared_ptr<RaidResultData> data, RaidPop* dialog) {
  parent = dialog;
  infoData = nullptr;
  // Clearing infoData above also stops Tick, which would otherwise write over the end text set
  // here.
  resultData = std::move(data);
  ShowRaid(resultData->raid_index, resultData->boss_hp);
  maker->text = resultData->nickname;
  playerCount->text = std::to_string(resultData->join_count);
  LanguageManager::SetText(time.get(), LanguageID::COMMON_RAID_TIME_END);
  tryCount->text.clear();
  for (auto* button : {&playBtn, &jewelBtn, &dimmedBtn, &giveupBtn}) SetShown(*button, false);
  SetShown(rewardBtn, true);
}

void RaidPopItem::Tick() {
  if (!infoData) return;
  const int64_t left = RaidRules::SecondsLeft(*infoData);
  time->text = LanguageManager::GetLeftTimeString(std::max<int64_t>(0, left));
  // Asks for a reload once the end has passed, and again on each tick until new data comes;
  // RefreshSoon merges the repeats.
  if (left < 0 && parent) parent->RefreshSoon();
}

void RaidPopItem::OnClickJoin() {
  PlayClick();
  if (parent) parent->UpdateAndStartRaid(this);
}

void RaidPopItem::StartRaid(Raid raid, RaidPop* parent) {
  const UserData& user = *Data().user;
  const int lv = RaidRules::Row(raid->raid_index).lv;
  // A friend's raid is held to the daily count, the player's own to the level. With raidLv 5 an
  // own raid of level 6 may start, while level 7 is refused and the message names 6.
  if (raid->uid != user.uid) {
    if (user.drc >= RaidRules::FriendsADay())
      return ToastPop::ShowPop(LanguageID::MSG_USE_UP_ALL_RAID_TRY);
  } else if (user.raidLv + 1 < lv) {
    return ToastPop::ShowPop(StringUtil::Format(
        LanguageManager::GetText(LanguageID::MSG_RAID_ENTER_LEVEL_LIMIT), user.raidLv + 1));
  }
  ChooseLoadout(raid, parent, false);
}

void RaidPopItem::OnClickBuy() {
  PlayClick();
  if (!infoData) return;
  if (Data().Jewel() < NumberConst::RAID_TICKET_JEWEL) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  // The jewels are only checked here and are spent once the server has let the player in. The raid
  // is captured now, since the row may show another one by the time the player answers.
  MessagePop::AskToSpend(NumberConst::RAID_TICKET_JEWEL, Guard(this, [this, raid = infoData] {
                           ChooseLoadout(raid, parent.get(), true);
                         }));
}

void RaidPopItem::OnClickGiveup() {
  PlayClick();
  // Captures the raid and the dialog rather than the row, so the answer applies to the raid that
  // was clicked. A row with an ended raid has none, and nothing is sent.
  MessagePop::Ask(LanguageID::MSG_ASK_GIVEUP_RAID, [raid = infoData, dialog = parent] {
    if (!raid) return;
    NetworkManager::Instance()->GetGiveupRaid(
        Data().user->uid, [=](NetworkState state, const auto&) {
          if (state != NetworkState::NORMAL)
            return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          if (dialog) dialog->RefreshSoon();
          RaidRules::LogChange("giveup", *raid);
        });
  });
}

void RaidPopItem::OnClickReward() {
  PlayClick();
  if (!resultData) return;
  // Closing the rewards without claiming them leaves the list as it is.
  RaidRewardPop::ShowPop(resultData, [dialog = parent](bool claimed) {
    if (claimed && dialog) dialog->RefreshSoon();
  });
}

void RaidPopItem::OnClickName() {
  PlayClick();
  if (infoData) UserInfoPop::ShowPopOf(infoData->uid);
}

void RaidPopItem::OnClickDimmedBtn() { ToastPop::ShowPop(LanguageID::MSG_RAID_USED_UP_TICKETS); }

UI_CLASS(RaidPopItem, UEListComponent) {
  BIND_FIELDS(raidImg, bgImage, raidLv, hp, time, maker, playerCount, tryCount, dimmedText, playBtn,
              jewelBtn, rewardBtn, dimmedBtn, giveupBtn)
  BIND_HANDLERS(OnClickJoin, OnClickBuy, OnClickGiveup, OnClickReward, OnClickName,
                OnClickDimmedBtn)
}
