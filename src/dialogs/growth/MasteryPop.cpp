/*
 * Shows one of five mastery trees at a time and spends points on it, singly or for all missing
 * steps at once, or resets it for a refund. BuildTree lays out the current tab and links each row
 * to the one before, which decides what is locked. Each change to levels or preset goes through
 * Apply, which saves, brings the fight up to date and redraws by UpdateMastery. Actions that first
 * ask the player check points or jewels again once the answer comes.
 */
#include "dialogs/growth/MasteryPop.h"

#include <algorithm>

#include "battle/hero/Hero.h"
#include "data/ImageManager.h"
#include "data/records/MasteryData.h"
#include "data/records/SettingData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "ingame/InGameManager.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

// In jewels, for each reset after the tree's free one is used up.
constexpr int kResetPrice = 1000;

// Holds what differs between the trees. The member pointer lets one piece of code read and set the
// right flag in TimeData for whichever tab is open.
struct TreeKind {
  MasteryType type;
  LanguageID name, reset;
  bool TimeData::*resetUsed;  // today's free reset
  unsigned ground;
};
// The position here is the tab number, so the order must match the tab buttons and investPoints.
constexpr TreeKind kTrees[] = {{MasteryType::WARRIOR, LanguageID::COMMON_WARRIOR,
                                LanguageID::COMMON_WARRIOR_RESET, &TimeData::bResetM1, 0xFFE9E2},
                               {MasteryType::KNIGHT, LanguageID::COMMON_KNIGHT,
                                LanguageID::COMMON_KNIGHT_RESET, &TimeData::bResetM2, 0xE6EFFF},
                               {MasteryType::WIZARD, LanguageID::COMMON_WIZARD,
                                LanguageID::COMMON_WIZARD_RESET, &TimeData::bResetM3, 0xF0E6FF},
                               {MasteryType::ROGUE, LanguageID::COMMON_ROGUE,
                                LanguageID::COMMON_ROGUE_RESET, &TimeData::bResetM4, 0xE4F7E6},
                               {MasteryType::COMMANDER, LanguageID::COMMON_COMMANDER,
                                LanguageID::COMMON_COMMANDER_RESET, &TimeData::bResetM5, 0xFFF3CC}};

// The tree grows in rows of one and two: 1, 2 3, 4 5, 6 7, and so again for the next tier.
int RowOf(int id) { return id / 100 * 10 + id % 100 / 2; }

// next_level is the step that opens the following row, and is separate from max_level, where
// raising ends. A step of 0 counts as reached from the start.
bool IsStepReached(const MasteryData& mastery) {
  return mastery.GetLevel() >= mastery.metaData->next_level;
}

}  // namespace

void MasteryItem::SetData(const std::shared_ptr<MasteryData>& mastery, const Row& before) {
  data = mastery;
  required = before;
  if (const auto* images = ImageManager::Instance())
    iconImage->sprite = images->GetMasteryIcon(mastery->id);
  SetSelected(false);
  Refresh();
}

// The first row has an empty list before it, for which all_of is true, so it is open from the
// start.
bool MasteryItem::CanMastery() const {
  return std::all_of(required.begin(), required.end(),
                     [](const auto& item) { return IsStepReached(*item->data); });
}

// Names just the masteries still short of their step, each with the level it needs, parted by
// commas. It is empty when CanMastery is true.
std::string MasteryItem::GetRequiredMasteryText() const {
  std::string names;
  for (const auto& item : required)
    if (!IsStepReached(*item->data))
      names += (names.empty() ? "" : ", ") + item->data->metaData->GetName() + " " +
               LanguageManager::GetLevelText(item->data->metaData->next_level);
  return names;
}

void MasteryItem::Refresh() {
  const int level = data->GetLevel(), max = data->metaData->max_level;
  levelText->text = std::to_string(level) + "/" + std::to_string(max);
  maxObj->SetActive(level >= max);
  lockedObj->SetActive(!CanMastery());
  // Level 2 of a step of 5 gives 0.4, and level 7 stays at a full 1. The inner maximum avoids a
  // division by zero when the step is 0.
  nextSlider->value = std::min(1.0f, float(level) / float(std::max(1, data->metaData->next_level)));
}

void MasteryItem::SetSelected(bool isSelected) { selectedObj->SetActive(isSelected); }

MasteryPop* MasteryPop::ShowPop() {
  auto* pop = GetInstantiateComponent<MasteryPop>();
  if (!pop) return nullptr;
  instance = pop;
  // Taken before anything can change, so that Apply has the earlier value to hand to CheckAttr.
  pop->attr = StatCalculator::GetAttr();
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->BuildTree();
  return pop;
}

// The list is new on each call but shares the records, so raising a level through it changes the
// player's data. Ascending ids matter to BuildTree, which finds rows by a change of row number.
// The tab must be a valid index into kTrees.
std::vector<std::shared_ptr<MasteryData>> MasteryPop::Tree(int tab) const {
  std::vector<std::shared_ptr<MasteryData>> tree;
  for (const auto& mastery : Data().masteries)
    if (mastery->metaData->type == kTrees[tab].type) tree.push_back(mastery);
  std::sort(tree.begin(), tree.end(), [](const auto& a, const auto& b) { return a->id < b->id; });
  return tree;
}

void MasteryPop::BuildTree() {
  GameObject* content = treeScroll->content->object;
  // Goes through a copy of the child list, so destroying children can't upset the loop.
  for (auto* old : std::vector(content->Children())) Destroy(old);
  items.clear();
  MasteryItem::Row before, row;
  GameObject* rowObject = nullptr;
  int rowNumber = -1;
  for (const auto& mastery : Tree(curTab)) {
    // Ids 101, 102, 103 and 104 give rows 10, 11, 11 and 12, so 102 and 103 share a row object.
    // When the number changes, the finished row becomes the requirement of the next and row starts
    // empty. The first row of a new tier thus depends on the last row of the tier below.
    if (RowOf(mastery->id) != rowNumber) {
      rowNumber = RowOf(mastery->id);
      rowObject = rowPrefab.Instantiate(content);
      before = std::exchange(row, {});
    }
    auto* item = itemPrefab.Instantiate<MasteryItem>(rowObject);
    item->SetData(mastery, before);
    item->onSelect.Add(this, [this, item] {
      PlayClick();
      Select(item);
    });
    row.push_back(item);
    items.push_back(item);
  }
  for (auto& button : tabBtns) button->SetSelected(button->Index() == curTab);
  treeGround->color = Color::Hex(kTrees[curTab].ground);
  LanguageManager::SetText(resetText.get(), kTrees[curTab].reset);
  treeScroll->SetVerticalNormalizedPosition(1);
  // The old selection belonged to the tree just removed. The first mastery takes its place before
  // UpdateMastery, which ends by selecting it and filling in the details.
  selectedItem = items.empty() ? nullptr : items.front().get();
  UpdateMastery();
}

// Levels beyond a step don't make up for others: with steps of 5 and levels 3, 7 and 0 the answer
// is 2 + 0 + 5 = 7.
int MasteryPop::MissingPoints() const {
  int missing = 0;
  for (const auto& mastery : Tree(curTab))
    missing += std::max(0, mastery->metaData->next_level - mastery->GetLevel());
  return missing;
}

void MasteryPop::UpdateMastery() {
  const int points = Data().MasteryPoint();
  pointText->text = std::to_string(points);
  for (auto& item : items) item->Refresh();
  // Counts all trees, not only the open one, since each tab shows its own sum. A tree without
  // levels gets an empty text instead of 0.
  for (size_t tab = 0; tab < investPoints.size(); ++tab) {
    int invested = 0;
    for (const auto& mastery : Tree(int(tab))) invested += mastery->GetLevel();
    investPoints[tab]->text = invested > 0 ? std::to_string(invested) : "";
  }
  for (auto& button : presetButtons) button->SetSelected(button->Index() == MasteryData::presetId);
  upgradeBtn->SetActive(points > 0);
  upgradeDimmedBtn->SetActive(points < 1);
  const int missing = MissingPoints();
  allPriceText->text = std::to_string(missing);
  // Raising everything is all or nothing, so the button needs enough points for the full sum and
  // at least one step still missing.
  allBtn->SetActive(missing > 0 && points >= missing);
  const bool isResetPaid = (*Data().time).*kTrees[curTab].resetUsed;
  resetJewelObj->SetActive(isResetPaid);
  if (isResetPaid)
    resetPriceText->text = StringUtil::Grouped(kResetPrice);
  else
    LanguageManager::SetText(resetPriceText.get(), LanguageID::COMMON_FREE);
  const auto* missions = MissionManager::Instance();
  guideObj->SetActive(missions && missions->CurGuideMission == GuideMissionType::UPGRADE_MASTERY);
  Select(selectedItem.get());
}

// Also used to redraw the details of the item already selected, as its level may have changed.
// Null clears the selection and leaves the texts as they are.
void MasteryPop::Select(MasteryItem* item) {
  if (selectedItem) selectedItem->SetSelected(false);
  selectedItem = item;
  if (!item) return;
  item->SetSelected(true);
  const MasteryData& mastery = *item->Data();
  if (const auto* images = ImageManager::Instance())
    selectedIcon->sprite = images->GetMasteryIcon(mastery.id);
  LanguageManager::SetText(titleNameText.get(), mastery.metaData->GetName());
  LanguageManager::SetText(descText.get(), mastery.GetMasteryDescData());
  // Raises a copy by one level to get the description of what the next point would bring.
  MasteryData next(mastery);
  next.AddLevel(1);
  LanguageManager::SetText(nextText.get(), next.GetMasteryDescData());
}

// After a change: the hero and the companions take it over.
void MasteryPop::Apply(DataType changed) {
  Data().SaveData(changed);
  Data().RefreshStatusData();
  if (auto* game = InGameManager::Instance()) {
    game->UpdateHeroData();
    // Only the commander tree calls for the companions to be set up again here; the other trees
    // stop at the hero's data.
    if (game->hero && kTrees[curTab].type == MasteryType::COMMANDER) {
      game->hero->ChangeHeroes();
      game->hero->RefreshHeroesStat();
    }
  }
  GameManager::CheckAttr(attr);
  GameManager::RefreshUI();
  UpdateMastery();
}

// The checks run from the mastery itself to the purse: highest level, then the row before, then
// points. The first two tell the reason in a toast, while missing points only sound a cancel.
void MasteryPop::OnClickMasteryUpgrade() {
  if (!selectedItem) return;
  MasteryData& mastery = *selectedItem->Data();
  if (mastery.GetLevel() >= mastery.metaData->max_level)
    return ToastPop::ShowPop(LanguageID::MSG_MASTERY_LEVEL_MAX);
  if (!selectedItem->CanMastery())
    return ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_UPGRADE_MASTERY_FIRST),
                           selectedItem->GetRequiredMasteryText()));
  if (Data().MasteryPoint() <= 0) return PlaySound(SoundFX::sfx_cancel);
  Data().UseMasteryPoint(1);
  mastery.AddLevel(1);
  selectedItem->levelUpFx->Play();
  PlaySound(SoundFX::sfx_skill_levelup);
  MissionManager::ReportMission(GuideMissionType::UPGRADE_MASTERY, 1);
  Apply(DataType::User | DataType::Mastery);
}

void MasteryPop::OnClickMasteryPointAll() {
  PlayClick();
  MessagePop::Ask(StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_ASK_MASTERY_UP_ALL),
                                     LanguageManager::GetText(kTrees[curTab].name)),
                  Guard(this, [this] { RaiseAll(); }));
}

void MasteryPop::RaiseAll() {
  const int price = MissingPoints();
  // Points and levels may have changed while the question was open, so both are looked at anew.
  if (price == 0 || Data().MasteryPoint() < price) return;
  // Sets each level straight to its step without asking CanMastery, since afterwards every row has
  // reached it. The price had to be summed before this loop, because MissingPoints would now give
  // 0.
  for (const auto& mastery : Tree(curTab))
    if (!IsStepReached(*mastery)) mastery->SetLevel(mastery->metaData->next_level);
  Data().UseMasteryPoint(price);
  PlaySound(SoundFX::sfx_skill_levelup);
  Apply(DataType::User | DataType::Mastery);
}

void MasteryPop::OnClickResetMastery() {
  PlayClick();
  const auto tree = Tree(curTab);
  // A tree without levels has nothing to give back, so this returns before the free reset or
  // jewels could be spent on it.
  if (std::all_of(tree.begin(), tree.end(), [](const auto& m) { return m->GetLevel() == 0; }))
    return;
  // The free reset runs at once without a question; only the paid one asks.
  if (!((*Data().time).*kTrees[curTab].resetUsed)) return Reset(true);
  if (Data().Jewel() < kResetPrice) {
    NeedMoreJewelPop::ShowPop();
    return;
  }
  MessagePop::AskToSpend(kResetPrice, Guard(this, [this] { Reset(false); }));
}

void MasteryPop::Reset(bool isFree) {
  if (!isFree && Data().Jewel() < kResetPrice) return;
  int refund = 0;
  // ResetLevel answers the points to give back for each mastery, and their sum is credited in one
  // go.
  for (const auto& mastery : Tree(curTab)) refund += mastery->ResetLevel();
  Data().AddMasteryPoint(refund, false);
  if (isFree)
    (*Data().time).*kTrees[curTab].resetUsed = true;
  else
    Data().UseJewel(kResetPrice, CurrencyLocation::RESET_MASTERY);
  Apply(DataType::User | DataType::Time | DataType::Mastery);
}

void MasteryPop::OnClickTab(int tab) {
  // The commander tree opens ten stages after the party content. Until then the toast names the
  // stage needed and the current tab stays.
  if (kTrees[tab].type == MasteryType::COMMANDER &&
      Data().user->GetCheckBestStage() < NumberConst::PARTY_CONTENT_UNLOCK_STAGE + 10)
    return ToastPop::ShowPop(StringUtil::Format(
        LanguageManager::GetText(LanguageID::MSG_AVAILABLE_DIFFICULTY_10),
        Data().GetStageText(NumberConst::PARTY_CONTENT_UNLOCK_STAGE + 10, true)));
  PlayClick();
  if (tab == curTab) return;
  curTab = tab;
  BuildTree();
}

void MasteryPop::OnClickTabPreset(int preset) {
  PlayClick();
  if (preset == MasteryData::presetId) return;
  // Without a configured limit the fallback is 0, which allows no change. With a limit of 5 and 2
  // used, picking preset 1 asks about preset 2 with 3 of 5 changes left.
  const int limit = Data().GetIntGameConfig(ConfigType::mastery_reset_max, 0);
  const int used = Data().time->masteryResetCnt;
  if (used >= limit) return ToastPop::ShowPop(LanguageID::MSG_MASTERY_CHANGE_OVER);
  MessagePop::Ask(StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_MASTERY_CHANGE_LIMIT),
                                     preset + 1, limit - used, limit),
                  Guard(this, [this, preset] { UsePreset(preset); }));
}

void MasteryPop::UsePreset(int preset) {
  Data().settingData->masteryPresetId = preset;
  // The setting keeps the choice for later, and the static id is what this dialog compares
  // against. Both are set before the validation and Apply, which should work on the new preset.
  MasteryData::presetId = preset;
  Data().ValidationMasteryCommanderPoint();
  ++Data().time->masteryResetCnt;
  Apply(DataType::Setting | DataType::Time | DataType::User | DataType::Mastery);
  // Apply sets up the companions only when the commander tab is open, but a preset can be switched
  // from any tab.
  if (auto* game = InGameManager::Instance(); game && game->hero) game->hero->ChangeHeroes();
}

UI_CLASS(MasteryItem, Component) {
  BIND_FIELDS(iconImage, nextSlider, levelText, lockedObj, maxObj, selectedObj, levelUpFx)
  BIND_HANDLERS(OnClickMasteryItem)
}
UI_CLASS(MasteryPop, UEPopup) {
  BIND_FIELDS(tabBtns, investPoints, presetButtons, treeScroll, rowPrefab, itemPrefab, selectedIcon,
              treeGround, resetText, titleNameText, descText, nextText, pointText, resetPriceText,
              allPriceText, upgradeBtn, upgradeDimmedBtn, allBtn, guideObj, resetJewelObj)
  BIND_HANDLERS(OnClickTab, OnClickTabPreset, OnClickMasteryUpgrade, OnClickMasteryPointAll,
                OnClickResetMastery)
}
