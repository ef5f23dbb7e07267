/*
 * Shows the raids lobby and keeps it in step with the server. Init works out the season and the
 * egg counts, then LoadList fetches the raids and hands them to Install, which takes the player's
 * own out of the lists before UpdateRaidList draws the rest. Changes such as sharing, giving up or
 * claiming don't patch the shown data: they lead to a new load. Entering a raid reloads too, so
 * that the fight starts from fresh data.
 */
#include "modes/raid/RaidPop.h"

#include <algorithm>

#include "data/records/UserData.h"
#include "data/records/progress/PassEventData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/LocalTime.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UEListContainer.h"
#include "hud/ButtonUI.h"
#include "integrations/AppEventManager.h"
#include "modes/raid/RaidEggPop.h"
#include "modes/raid/RaidPassPop.h"
#include "modes/raid/RaidPopItem.h"
#include "modes/raid/RaidShopPop.h"
#include "network/NetworkManager.h"
#include "network/records/RaidRecords.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/RaidRules.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kLeastList = 330;  // room to say why it is empty

// Takes the player's own out of a list.
template <class T>
std::shared_ptr<T> TakeOwn(std::vector<std::shared_ptr<T>>& list) {
  // Takes out the first match only, and gives null if there is none. The pointer is copied before
  // the erase, which destroys the one in the list.
  const int uid = Data().user->uid;
  const auto own =
      std::find_if(list.begin(), list.end(), [uid](const auto& e) { return e->uid == uid; });
  if (own == list.end()) return nullptr;
  auto found = *own;
  list.erase(own);
  return found;
}

}  // namespace

RaidPop* RaidPop::ShowPop() {
  auto* pop = GetInstantiateComponent<RaidPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  // The egg panel and the empty text stay hidden until the list has arrived and UpdateRaidList
  // decides on them.
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->eggOpenObj->SetActive(false);
  pop->emptyTextObject->SetActive(false);
  pop->Init();
  return pop;
}

void RaidPop::Init() {
  constexpr int kFirstLevel = 2;
  UserData& user = *Data().user;
  // A level of 0 or 1 is raised to 2 and saved, so StartRaid lets the player into own raids up to
  // level 3.
  if (user.raidLv < kFirstLevel) {
    user.raidLv = kFirstLevel;
    Data().SaveData(DataType::User);
  }
  const auto* season = SpecDataManager::Instance()->GetSeasonMetaData(ContentType::RAID_S2);
  seasonDate = season && season->enable == 1 ? DateTime::Parse(season->period) : std::nullopt;
  // The pass ends before a season that has no end in sight.
  if (!Data().RaidPassData()) Data().ResetRaidPassEvent();
  // IsSeason is asked first, as it also guarantees that seasonDate has a value. If the season ends
  // on the 30th and the pass on the 20th, the 20th is kept. A pass that has already ended
  // therefore closes the season, which is why IsSeason is asked anew below.
  if (const auto pass = Data().RaidPassData(); pass && IsSeason())
    seasonDate = std::min(*seasonDate, pass->metaData->end);
  seasonPeriodMsg->object->SetActive(IsSeason());
  // Needs a known end that has passed. Without a season date neither this nor the period is shown.
  seasonOffObject->SetActive(seasonDate && !IsSeason());
  if (IsSeason())
    LanguageManager::SetText(
        seasonPeriodMsg.get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_RAID_BE_SEASON_OFF),
                           LocalTime(*seasonDate)));
  // The order has to match lockEggs and countTexts, which need an element for each of the four
  // colours.
  const int eggs[] = {user.eRed, user.eGreen, user.eBlue, user.eGold};
  for (size_t i = 0; i < std::size(eggs); ++i) {
    lockEggs[i]->SetActive(eggs[i] < 1);
    countTexts[i]->text = "x" + std::to_string(eggs[i]);
  }
  LoadList();
}

// False without a date, so code that runs when this is true may read seasonDate.
bool RaidPop::IsSeason() const { return seasonDate && *seasonDate > NetworkManager::UtcNow(); }

void RaidPop::OnClickEgg(int type) {
  if (!IsSeason()) return;
  const auto colour = static_cast<RaidType>(type);
  if (RaidEggPop::EggsOf(colour) < 1) {
    NeedMoreEgg::ShowPop();
    return;
  }
  PlaySound(SoundFX::sfx_popup);
  // The whole dialog is set up again after the egg dialog reports back, whatever it reports, so
  // counts and list are both renewed.
  RaidEggPop::ShowPop(colour, Guard(this, [this](bool) { Init(); }));
}

void RaidPop::OnClickRaidShop() {
  PlayClick();
  RaidShopPop::ShowPop();
}

void RaidPop::OnClickPass() {
  PlayClick();
  if (!Data().RaidPassData()) Data().ResetRaidPassEvent();
  RaidPassPop::ShowPop(Data().RaidPassData());
}

// Hides the overlay that callers may have shown, before it checks whether the dialog still exists.
// A failed load closes the dialog. The next step runs only after Install, and only while the
// dialog is there, so it may use this dialog freely.
void RaidPop::LoadList(std::function<void()> next) {
  NetworkManager::Instance()->GetRaidList(
      [pop = Ref<RaidPop>(this), next = std::move(next)](NetworkState state, List list) {
        LoadingPop::HidePop();
        if (!pop) return;
        if (state != NetworkState::NORMAL || !list) {
          ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          return pop->Hide();
        }
        pop->Install(std::move(list));
        if (next) next();
      });
}

void RaidPop::Install(List list) {
  // The buttons get the full list, so this has to come before TakeOwn removes the player's
  // entries.
  if (auto* buttons = ButtonUI::Instance()) buttons->UpdateCompany(*list);
  raidInfoData = std::move(list);
  myInfoData = TakeOwn(raidInfoData->raid_list);
  const auto result = TakeOwn(raidInfoData->result_list);
  isEggOpen = myInfoData || result;
  if (result) {  // claimed before the next dragon is looked after
    // With this null, both the share button and the shared mark stay hidden while a reward waits.
    myInfoData = nullptr;
    myRaidItem->SetData(result, this);
  } else if (myInfoData) {
    myRaidItem->SetData(myInfoData, this);
  }
  UpdateRaidList();
}

void RaidPop::UpdateRaidList() {
  eggOpenObj->SetActive(isEggOpen);
  eggCloseObj->SetActive(!isEggOpen);
  sharedObj->SetActive(myInfoData && myInfoData->raid_permit != 0);
  shareBtn->SetActive(myInfoData && myInfoData->raid_permit == 0);
  const int limit = RaidRules::FriendsADay();
  canRaidCountText->text = std::to_string(limit - Data().user->drc) + "/" + std::to_string(limit);
  // The rows show running raids first, then ended ones. With 3 raids and 2 results, rows 0 to 2
  // are raids, and row 3 shows result 0. The cast needs itemPrefab to be a RaidPopItem.
  const int raids = static_cast<int>(raidInfoData->raid_list.size());
  const int all = raids + static_cast<int>(raidInfoData->result_list.size());
  emptyTextObject->SetActive(all == 0 && !myInfoData);
  // A list is never shorter than its room: it begins with the least.
  listContainer->ClearList();
  FitBody(*rankingRect, kLeastList);
  listContainer->InitListData(
      itemPrefab, all, 1, 20, rankingRect.get(), [this, raids](int index, UEListComponent* cell) {
        auto* row = static_cast<RaidPopItem*>(cell);
        if (index < raids)
          row->SetData(raidInfoData->raid_list[size_t(index)], this);
        else
          row->SetData(raidInfoData->result_list[size_t(index - raids)], this);
      });
  FitBody(*rankingRect, kLeastList);
  listContainer->RefreshAll(all);
}

void RaidPop::OnClickOpen() {
  // The answer to the request only says whether it worked; the new state of sharing comes with the
  // reload.
  MessagePop::Ask(
      LanguageID::MSG_RAID_RAID_OPEN_ANSWER, Guard(this, [this] {
        NetworkManager::Instance()->GetModifyRaid(
            Data().user->uid, 1,
            Guard(this, [this](NetworkState state, const std::shared_ptr<ResponseBase>& reply) {
              if (state != NetworkState::NORMAL || !reply)
                return ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
              if (myInfoData) RaidRules::LogChange("open", *myInfoData);
              LoadList();
            }));
      }));
}

void RaidPop::RefreshSoon() {
  // Rows whose time is up ask for this on every tick. The flag turns those calls into one load a
  // second later, and is cleared just before that load so that a later call can ask again.
  if (std::exchange(willRefresh, true)) return;
  LoadingPop::ShowPop(false);
  // The dialog may have gone by then; the overlay has to go all the same.
  Run::AfterRealtime(1, [pop = Ref<RaidPop>(this)] {
    if (!pop) return LoadingPop::HidePop();
    pop->willRefresh = false;
    pop->LoadList();
  });
}

void RaidPop::UpdateAndStartRaid(RaidPopItem* row) {
  // The raid is held here because the reload may give the row other data. A row with an ended raid
  // has no Info, so nothing happens.
  auto raid = row->Info();
  if (!raid) return;
  LoadingPop::ShowPop(false);
  LoadList([this, raid] {
    // The same raid as it is now; the server tells when it is over.
    auto now = myInfoData && myInfoData->uid == raid->uid ? myInfoData : raid;
    // Raids are matched by their owner's uid. If the new list no longer holds the raid, the old
    // record is used.
    for (const auto& entry : raidInfoData->raid_list)
      if (entry->uid == raid->uid) now = entry;
    RaidPopItem::StartRaid(now, this);
  });
}

UI_CLASS(RaidPop, UEPopup) {
  BIND_FIELDS(rankingRect, listContainer, itemPrefab, myRaidItem, lockEggs, countTexts, eggOpenObj,
              eggCloseObj, sharedObj, shareBtn, emptyTextObject, seasonOffObject, canRaidCountText,
              seasonPeriodMsg)
  BIND_HANDLERS(OnClickEgg, OnClickOpen, OnClickRaidShop, OnClickPass)
}
