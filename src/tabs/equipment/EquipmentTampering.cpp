/*
 * Rerolls the options of one item for tears, once per press or in a run that repeats until a
 * wanted option turns up or a reroll fails. Show sets the item and must come first, as the rest
 * reads it. A press passes through AskBeforeLoss, which may put a question in between; then Reroll
 * draws and pays, and Finish saves, applies the stats and redraws. A run goes the same way, but as
 * a coroutine that repeats Reroll and calls Finish at its end. isRunning marks it, holds the locks
 * still and decides which buttons show.
 */
#include "tabs/equipment/EquipmentTampering.h"

#include <algorithm>

#include "data/records/EquipmentData.h"
#include "data/records/RewardData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "data/text/StatText.h"
#include "dialogs/growth/RefineSelectPop.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/shop/Packages.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "tabs/equipment/EquipmentItem.h"

namespace {

constexpr int kTopGrade = 6;

NullableList<int>& Options(EquipmentData& item) {
  return item.presetId == 1 ? item.b : item.presetId == 2 ? item.c : item.a;
}
// Each preset has locks of its own, chosen by the same rule as its options. The list holds slot
// numbers, not option ids.
NullableList<int>& Locks(EquipmentData& item) {
  return item.presetId == 1 ? item.ls2 : item.presetId == 2 ? item.ls3 : item.ls;
}
bool IsLocked(const EquipmentData& item, int slot) {
  const auto& locks = Locks(const_cast<EquipmentData&>(item));
  return std::find(locks.begin(), locks.end(), slot) != locks.end();
}
// The row of the option at that slot, or null.
const EquipAdditionalMetaData* OptionAt(EquipmentData& item, int slot) {
  const auto& options = Options(item);
  // Slots count from 1, so slot 3 reads index 2. Slot 0 would wrap round to a huge index and, like
  // a slot past the end, give null.
  const auto at = static_cast<size_t>(slot - 1);
  return at < options.size() ? SpecDataManager::Instance()->GetEquipAdditionalMetaData(options[at])
                             : nullptr;
}
bool HasTopOption(EquipmentData& item) {
  // Locked slots are passed over, as Draw keeps them and nothing in them can be lost.
  for (int slot = 1; slot <= item.metaData->r_slot; ++slot)
    if (const auto* row = OptionAt(item, slot);
        row && row->grade >= kTopGrade && !IsLocked(item, slot))
      return true;
  return false;
}

bool HasGoal(EquipmentData& item, const std::vector<int>& goals) {
  // A wanted option that is already held under a lock doesn't end a run; it has to stand in a slot
  // that is drawn.
  for (int slot = 1; slot <= item.metaData->r_slot; ++slot)
    if (const auto* row = OptionAt(item, slot); row && !IsLocked(item, slot))
      if (std::find(goals.begin(), goals.end(), row->id) != goals.end()) return true;
  return false;
}

}  // namespace

bool EquipmentTampering::HasUnlockSlot(const EquipmentData& item) {
  for (int slot = 1; slot <= item.metaData->r_slot; ++slot)
    if (!IsLocked(item, slot)) return true;
  return false;
}

// One share for the draw and one more for each locked slot: two locks make three times
// TEAR_PER_SLOT.
int EquipmentTampering::PriceOf(const EquipmentData& item) {
  int locked = 0;
  for (int slot = 1; slot <= item.metaData->r_slot; ++slot) locked += IsLocked(item, slot);
  return (1 + locked) * NumberConst::TEAR_PER_SLOT;
}

bool EquipmentTampering::Draw(EquipmentData& item) {
  // The new options are gathered apart and stored in one go, so that a failed pick in a later slot
  // leaves the item as it was. Slots that the item lacks stay 0.
  std::vector<int> drawn(6);
  const auto& old = Options(item);
  for (int slot = 1; slot <= std::min(item.metaData->r_slot, 6); ++slot) {
    const auto at = static_cast<size_t>(slot - 1);
    if (IsLocked(item, slot)) {
      drawn[at] = at < old.size() ? old[at] : 0;
      continue;
    }
    drawn[at] = RewardManager::PickOption(item.metaData->type);
    if (drawn[at] == 0) return false;
  }
  Options(item) = drawn;
  return true;
}

void EquipmentTampering::Awake() {
  for (auto& row : rows) row->onLock.Add(this, [this](int slot) { ToggleLock(slot); });
}

void EquipmentTampering::Show(const std::shared_ptr<EquipmentData>& shown) {
  attr = StatCalculator::GetAttr();
  data = shown;
  ShowHide(true);
  ChangeScrolls();
  UpdateData();
}

// Locks need no scrolls any more: who still has some gets jewels for them.
void EquipmentTampering::ChangeScrolls() {
  constexpr int64_t kJewelsPerScroll = 2000;
  // Three scrolls make 6000 jewels. The amount is read before the scrolls are used up, since the
  // message needs it afterwards.
  const int64_t scrolls = Data().Scroll(), jewels = scrolls * kJewelsPerScroll;
  if (scrolls < 1) return;
  // Both sides of the exchange are made and saved before the message opens, so they don't hang on
  // its being confirmed.
  Data().UseScroll(scrolls);
  Data().AddJewel(jewels, CurrencyLocation::NONE);
  Data().SaveData(DataType::User);
  MessagePop::ShowPop(
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_REWARD_REFINE_LOCKSTONE), scrolls,
                         StringUtil::Grouped(jewels)),
      LanguageManager::GetText(LanguageID::COMMON_CONFIRM), [jewels] {
        RewardsPop::ShowPop({std::make_shared<RewardData>(RewardType::JEWEL, 0, jewels)}, nullptr);
      });
  GameManager::RefreshUI();
}

void EquipmentTampering::OnClickBuyItem() {
  PlayClick();
  ScrollPackagePop::ShowPop(Guard(this, [this](bool) { UpdateData(); }));
}

void EquipmentTampering::Refresh() {
  // data is null until the first Show, and UpdateData reads it without asking.
  if (object->ActiveSelf()) UpdateData();
}

void EquipmentTampering::UpdateData() {
  item->SetData(data);
  havingText->text = StringUtil::Grouped(Data().Tear());
  const bool canReroll = HasUnlockSlot(*data);
  priceText->text = canReroll ? std::to_string(PriceOf(*data)) : "-";
  for (auto& row : rows) {
    row->object->SetActive(row->slot <= data->metaData->r_slot);
    const auto* option = OptionAt(*data, row->slot);
    LanguageManager::SetText(row->optionText.get(),
                             option ? StringUtil::EquipmentAdditionOptionToText(*option) : "-");
    const bool isLocked = IsLocked(*data, row->slot);
    row->lockedObj->SetActive(isLocked);
    row->unLockedObj->SetActive(!isLocked);
    // Grade 6 lights the first mark, grade 7 the second, and an empty slot neither.
    row->maxGradeObj->SetActive(option && option->grade == kTopGrade);
    row->specialObj->SetActive(option && option->grade > kTopGrade);
  }
  btnRoot->SetActive(!isRunning && canReroll);
  stopBtnRoot->SetActive(isRunning);
  const auto* missions = MissionManager::Instance();
  tamperingGuideBtn->SetActive(missions &&
                               missions->CurGuideMission == GuideMissionType::TAMPERING_EQUIP);
}

void EquipmentTampering::ToggleLock(int slot) {
  PlayClick();
  // PriceOf and Draw read the locks anew at each reroll, so a change in mid-run would alter both
  // price and result.
  if (isRunning) return;
  auto& locks = Locks(*data);
  // erase tells how many it removed; 0 means that the slot was free and is now to be locked. With
  // locks 1 and 2, pressing 2 leaves 1, and pressing it again brings 2 back.
  if (std::erase(locks, slot) == 0) locks.push_back(slot);
  Data().SaveData(DataType::Equipment);
  UpdateData();
}

void EquipmentTampering::AskBeforeLoss(std::function<void()> reroll) {
  if (!HasUnlockSlot(*data)) return ToastPop::ShowPop(LanguageID::MSG_UNLOCK_ALL_REFINE);
  // The reroll runs at once when no unlocked slot holds grade 6 or above. Otherwise it waits for a
  // yes, so what it relies on may have changed by then.
  if (!HasTopOption(*data)) return reroll();
  MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_ASK_REROLL_BEST_OPTION),
                      LanguageManager::GetText(LanguageID::COMMON_CANCEL), {},
                      LanguageManager::GetText(LanguageID::COMMON_YES),
                      Guard(this, std::move(reroll)));
}

bool EquipmentTampering::Reroll() {
  const int price = PriceOf(*data);
  // Tears are checked before the draw and paid after it, so a false leaves item and tears
  // untouched. Nothing is saved here; the callers do that through Finish.
  if (Data().Tear() < price || !Draw(*data)) return false;
  Data().UseTear(price, CurrencyLocation::EQUIP_TAMPER);
  QuestManager::ReportQuest(QuestID::TEMPER_EQUIPMENT, 1, false, true);
  MissionManager::ReportMission(GuideMissionType::TAMPERING_EQUIP, 1);
  if (auto* events = AppEventManager::Instance()) events->LogTamperingEvent();
  return true;
}

void EquipmentTampering::OnClickTampering() {
  PlayClick();
  AskBeforeLoss([this] { Tampering(); });
}

void EquipmentTampering::Tampering() {
  if (!Reroll()) {
    NeedMoreGridingStonePop::ShowPop();
    return;
  }
  fx->Play();
  PlaySound(SoundFX::sfx_item_upgrade_normal);
  Finish();
}

void EquipmentTampering::OnClickContinueTampering() {
  PlayClick();
  if (!HasUnlockSlot(*data)) return ToastPop::ShowPop(LanguageID::MSG_UNLOCK_ALL_REFINE);
  RefineSelectPop::ShowPop(data->metaData->type,
                           Guard(this, [this](bool started, const std::vector<int>& goals) {
                             // The popup answers later, and by then the panel may be closed.
                             if (!started || goals.empty() || !object->ActiveSelf()) return;
                             AskBeforeLoss([this, goals] {
                               // Checked once more, as a second run would overwrite the handle
                               // that the stop button needs.
                               if (!isRunning) running = StartRoutine(ContinueTampering(goals));
                             });
                           }));
}

// The goals come by value, since the coroutine outlives the callback that starts it and reads them
// after its waits.
Routine EquipmentTampering::ContinueTampering(std::vector<int> goals) {
  isRunning = true;
  std::string wanted;
  for (int id : goals)
    if (const auto* row = SpecDataManager::Instance()->GetEquipAdditionalMetaData(id))
      wanted += (wanted.empty() ? "" : "\n") + StringUtil::EquipmentAdditionOptionToText(*row);
  LanguageManager::SetText(goalText.get(), wanted);
  co_await NextFrame();  // a question that was answered makes room for a message
  for (int count = 0;; ++count) {
    if (!Reroll()) {
      MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_NO_GRIND_STONE),
                          LanguageManager::GetText(LanguageID::COMMON_CONFIRM), {});
      break;
    }
    // Draws follow each other about every 25 milliseconds, so effect and sound come with draws 0,
    // 10, 20 and so on, roughly four times a second.
    if (count % 10 == 0) {
      fx->Play();
      PlaySound(SoundFX::sfx_get_jewel);
    }
    UpdateData();
    // Tested after the draw and before the wait: a run makes at least one attempt and halts on the
    // very draw that brought a goal.
    if (HasGoal(*data, goals)) break;
    co_await WaitSeconds{0.025};
  }
  Finish();
}

void EquipmentTampering::OnClickStopContinueTampering() {
  PlayClick();
  // The stopped coroutine doesn't reach its own Finish, so it is called here; otherwise the draws
  // of the run would stay unsaved.
  StopRoutine(running);
  Finish();
}

// Saves and applies whatever was drawn.
void EquipmentTampering::Finish() {
  // Cleared first, because UpdateData below picks the buttons by it.
  isRunning = false;
  Data().SaveData(DataType::User | DataType::Equipment | DataType::Quest);
  Data().RefreshStatusData();
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  GameManager::CheckAttr(attr);
  GameManager::RefreshUI();
  UpdateData();
}

// However the panel is left, a run ends properly.
void EquipmentTampering::OnHide() {
  // A finished or stopped run has cleared the flag already, so Finish isn't repeated on closing.
  if (!isRunning) return;
  StopRoutine(running);
  Finish();
}

void EquipmentTampering::OnClickClose() {
  PlayClick();
  ShowHide(false);
}

UI_CLASS(OptionRow, Component) {
  BIND_FIELDS(slot, optionText, lockedObj, unLockedObj, maxGradeObj, specialObj)
  BIND_HANDLERS(OnClickLock)
}
UI_CLASS(EquipmentTampering, TabContent) {
  BIND_FIELDS(rows, item, havingText, priceText, goalText, fx, tamperingGuideBtn, btnRoot,
              stopBtnRoot)
  BIND_HANDLERS(OnClickTampering, OnClickContinueTampering, OnClickStopContinueTampering,
                OnClickBuyItem)
}
