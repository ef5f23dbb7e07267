/*
 * Shows the collection as a book with a page for each record, and pays the pieces that new set
 * levels are worth. `index` selects the record that Page() returns; Init redraws the page,
 * UpdateTab its two tabs and UpdateBonusAlarm the row of page buttons. A payment runs from Merge,
 * which draws and saves the rewards, through the ShowMerge routine to ShowGifts, and `gifts` holds
 * what is paid but not yet shown. Changes to automatic collecting are marked in `needSave` and
 * written when the book closes.
 */
#include "dialogs/collection/CollectionPop.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/CollectionData.h"
#include "data/records/SettingData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/collection/CollectionParts.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/Shake.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/company/HeroUI.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// Compared with the set that the pieces come from, not the one that earned them: set 10009 already
// counts as epic here, since its bonus is drawn from 10010.
constexpr int kFirstEpicSet = 10010;

// Draws the pieces that a set's new levels are worth.
RewardList TakeBonus(CollectionData& record) {
  // rCount is the number of levels already paid. At level 5 with rCount 3, two pieces are due.
  const int count = record.Lv() - record.rCount;
  if (count <= 0 || !Data().HasCollectionBonus(record.metaData->set_id)) return {};
  const int next = record.metaData->set_id + 1;
  // Raised in memory as the pieces are drawn, so a second call finds nothing due. The caller has
  // to save it along with the rewards.
  record.rCount += count;
  // The two calls differ in the place of `count` among the arguments, which depends on the set
  // drawn from.
  return next < kFirstEpicSet ? RewardManager::PickEquips(0, 0, 0, count, 0, next, false)
                              : RewardManager::PickEquips(0, 0, 0, 0, count, next, false);
}

}  // namespace

CollectionPop* CollectionPop::ShowPop(int setId) {
  auto* pop = GetInstantiateComponent<CollectionPop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  const auto& records = Data().collections;
  for (size_t i = 0; i < records.size(); ++i) {
    // An id that matches no record leaves `index` as it was.
    if (records[i]->metaData && records[i]->metaData->set_id == setId) pop->index = int(i);
    auto* button =
        pop->pagePrefab.Instantiate<CollectionPageButton>(pop->pagesScroll->content->object);
    auto* tab = button->Get<UETabButton>();
    // The button reports this number on a click, so it has to be the record's place in the
    // collection.
    tab->SetIndex(static_cast<int>(i));
    tab->AddTapClickEvent(Guard(pop, [pop](int page) { pop->OnClickCollection(page); }));
    // The first piece stands for the set; without pieces the button keeps the prefab's icon.
    const auto pieces = PiecesOfSet(records[i]->metaData->set_id);
    if (const auto* images = ImageManager::Instance(); images && !pieces.empty())
      button->iconImage->sprite = images->GetEquipmentIcon(pieces[0]->asset_id);
  }
  // Taking the skill changes the red dot and the state of the tab, which the skill widget can't
  // redraw itself.
  pop->skillUI->onTaken.Add(pop, [pop] { pop->UpdateTab(); });
  if (auto* sounds = SoundManager::Instance()) sounds->PlayBGM(SoundBGM::bgm_collection);
  PlaySound(SoundFX::sfx_popup);
  // Comes after the buttons are made, because UpdateBonusAlarm walks through them.
  pop->Init();
  return pop;
}

// Needs at least one record and an `index` within range; OnClickCollection refuses page numbers
// outside it.
const std::shared_ptr<CollectionData>& CollectionPop::Page() const {
  return Data().collections[static_cast<size_t>(index)];
}

void CollectionPop::OnClickCollection(int page) {
  if (page == index || page < 0 || page >= int(Data().collections.size())) return;
  PlayClick();
  PlaySound(SoundFX::sfx_popup);
  index = page;
  Init();
}

void CollectionPop::Init() {
  const CollectionData& record = *Page();
  // The arrows disappear at the ends: on the first of three pages just the right one shows, on the
  // last just the left.
  leftBtn->SetActive(index > 0);
  rightBtn->SetActive(index + 1 < static_cast<int>(Data().collections.size()));
  LanguageManager::SetText(nameText.get(), record.metaData->GetName());
  LanguageManager::SetText(descText.get(), record.metaData->GetDesc());
  // Level 0 is titled as level 1, to agree with CollectionStats, which then lists what the first
  // level will give.
  LanguageManager::SetText(
      statTitleText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_COLECTION_LV),
                         std::max(1, record.Lv())));
  LanguageManager::SetText(statText.get(), CollectionStats(record));
  dimmedImg->SetActive(record.Lv() == 0);
  LanguageManager::SetText(
      autoCollectionDesc.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_AUTO_COLLECT_EQUIPMENT),
                         record.metaData->GetName()));
  ShowPieces(items, record);
  heroUI->InitWithSetData(record.metaData->set_id);
  UpdateChecks();
  UpdateBonusAlarm();
  // A bool used as a tab number: 0, the effect tab, while a skill is still to come, otherwise 1,
  // the merge tab. UpdateTab has to follow to show it.
  curTab = !HasCollectionSkillLeft(record);
  UpdateTab();
}

void CollectionPop::UpdateBonusAlarm() {
  // Laid out first, so that the buttons have their positions when Reveal measures one.
  LayoutGroup::Rebuild(pagesScroll->content->object);
  size_t page = 0;
  for (auto* child : pagesScroll->content->object->Children()) {
    auto* button = child->Get<CollectionPageButton>();
    // Children that aren't page buttons are skipped without counting, which keeps `page` in step
    // with the records.
    if (!button || page >= Data().collections.size()) continue;
    const CollectionData& record = *Data().collections[page];
    button->Get<UETabButton>()->SetSelected(static_cast<int>(page) == index);
    // Before it stands in its full size nothing can be measured.
    if (static_cast<int>(page) == index && completeShow)
      pagesScroll->Reveal(RectTransform::Of(child));
    button->bonusAlarmObj->SetActive(Data().HasCollectionBonus(record.metaData->set_id));
    // Levels reached less levels paid, the same difference that TakeBonus pays out.
    button->bonusAlarmText->text = std::to_string(record.Lv() - record.rCount);
    ++page;
  }
  // Called without a set id, it asks about the collection as a whole, for the button that takes
  // everything at once.
  allMergeBtnObj->SetActive(Data().HasCollectionBonus());
}

void CollectionPop::OnClickTab(int tab) {
  PlayClick();
  curTab = tab;
  UpdateTab();
}

void CollectionPop::UpdateTab() {
  const CollectionData& record = *Page();
  const int setId = record.metaData->set_id;
  const bool hasBonus = Data().HasCollectionBonus(setId);
  for (auto& button : tabBtns) button->SetSelected(button->Index() == curTab);
  effectContentObj->SetActive(curTab == 0);
  mergeContentObj->SetActive(curTab == 1);
  redDotEffect->SetActive(CanTakeCollectionSkill(record));
  redDotMerge->SetActive(hasBonus);
  skillUI->SetData(Page());

  // A bonus comes from the following set, and the last one in the table has none, so its page
  // shows the blind in place of the bonus.
  const bool isLast = SpecDataManager::Instance()->EquipmentSets().back().set_id == setId;
  topObj->SetActive(!isLast);
  blindObj->SetActive(isLast);
  getBtnObj->SetActive(hasBonus);
  LanguageManager::SetText(bonusTitleText.get(),
                           LanguageManager::GetText(record.metaData->bonus_name_key));
  LanguageManager::SetText(bonusBtnText.get(),
                           StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_GAIN_X),
                                              record.Lv() - record.rCount));
  // The same set that TakeBonus draws from, so the icons show what may come out.
  const auto pieces = PiecesOfSet(setId + 1);
  const auto* images = ImageManager::Instance();
  for (size_t i = 0; images && i < iconImages.size(); ++i) {
    iconImages[i]->object->SetActive(i < pieces.size());
    if (i < pieces.size()) iconImages[i]->sprite = images->GetEquipmentIcon(pieces[i]->asset_id);
  }
  // If the following set has no pieces, the frame keeps its former background.
  if (images && !pieces.empty()) frameIcon->sprite = images->GetGradeBackground(pieces[0]->grade);
}

void CollectionPop::OnClickMerge() { Merge(false); }

void CollectionPop::OnClickCollectionReward() {
  PlayClick();
  // Nothing is paid until the player confirms; the empty callback belongs to the no button.
  MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_ASK_GAIN_ALL),
                      LanguageManager::GetText(LanguageID::COMMON_NO), {},
                      LanguageManager::GetText(LanguageID::COMMON_CONFIRM),
                      Guard(this, [this] { Merge(true); }));
}

void CollectionPop::Merge(bool allSets) {
  RewardList pieces;
  if (allSets)
    for (const auto& record : Data().collections) Append(pieces, TakeBonus(*record));
  else
    pieces = TakeBonus(*Page());
  // Without anything due there is no save, no sound and no routine.
  if (pieces.empty()) return;
  // The raised rCount and the rewards go into one save, so neither is written without the other.
  Data().SaveData(DataType::Collection |
                  RewardManager::SaveRewards(pieces, CurrencyLocation::COLLECTION));
  // Appended, not assigned: an earlier merge may still be shaking with its gifts not yet shown.
  Append(gifts, pieces);
  StartRoutine(ShowMerge());
}

// What it gives is paid already.
Routine CollectionPop::ShowMerge() {
  PlaySound(SoundFX::sfx_item_fusion);
  UpdateBonusAlarm();
  // Hidden during the shake; Init at the end brings it back if the page still has a bonus.
  getBtnObj->SetActive(false);
  co_await Shake(frameIcon->object, 1.1f, 0.05f);
  GameManager::RefreshUI();
  // If the book has finished closing meanwhile, OnCompleteHide has shown the gifts already and
  // this finds none.
  ShowGifts();
  Init();  // some may have gone straight into the book
}

void CollectionPop::ShowGifts() {
  constexpr size_t kMostInWindow = 42;
  if (gifts.empty()) return;
  RewardList shown;
  // The member is emptied before a window opens, so no gift is shown twice. The limit below is
  // held against the entries after AddAlike, not the raw number of gifts: 42 entries still go to
  // the plain window, 43 to the other.
  AddAlike(shown, std::exchange(gifts, {}));
  if (shown.size() > kMostInWindow)
    RewardsCollectionBonusPop::ShowPop(std::move(shown), nullptr);
  else
    RewardsPop::ShowPop(std::move(shown), nullptr);
}

// A set that isn't collected by itself has no pieces to choose.
void CollectionPop::UpdateChecks() {
  const auto& settings = *Data().settingData;
  const int setId = Page()->metaData->set_id;
  const bool isOn = settings.IsAutoCollectEquipmentSet(setId);
  autoCollectAllow->isOn = isOn;
  const auto pieces = PiecesOfSet(setId);
  // Ends at the shorter of the two lists; checks beyond the last piece are left as they are.
  for (size_t i = 0; i < checks.size() && i < pieces.size(); ++i) {
    checks[i]->isOn = isOn && settings.IsAutoCollectEquipmentItem(pieces[i]->id);
    checks[i]->interactable = isOn;
  }
}

void CollectionPop::OnToggleAutoCollect(bool isOn) {
  PlayClick();
  auto& settings = *Data().settingData;
  const int setId = Page()->metaData->set_id;
  // The choice for the set overwrites those for its pieces: switch one piece off, then the set off
  // and on, and that piece is on again.
  settings.SetAutoCollectEquipmentSet(setId, isOn);
  for (const auto* piece : PiecesOfSet(setId))
    settings.SetAutoCollectEquipmentItem(piece->id, isOn);
  needSave = true;
  // Brings the piece checks in line, both their marks and whether they can be pressed.
  UpdateChecks();
  if (isOn)
    MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_LEGENDARY_COLLECTION_WARNING),
                        LanguageManager::GetText(LanguageID::COMMON_CONFIRM), {});
}

void CollectionPop::OnToggleItem(int piece, bool isOn) {
  PlayClick();
  const auto pieces = PiecesOfSet(Page()->metaData->set_id);
  // A check with no piece behind it changes nothing.
  if (piece >= static_cast<int>(pieces.size())) return;
  Data().settingData->SetAutoCollectEquipmentItem(pieces[static_cast<size_t>(piece)]->id, isOn);
  needSave = true;
}

// The arguments are ignored: the book closes with the default duration and `true`, whatever the
// caller asks. A second call while it closes ends at the `showing` test, so the music is ended
// once.
void CollectionPop::Hide(float, bool) {
  if (!showing) return;
  UEPopup::Hide(DEFAULT_TWEEN_DURATION, true);
  if (auto* sounds = SoundManager::Instance()) sounds->EndPopUpBGM();
  // However many switches were flipped, the settings are written once, and not at all if none was.
  if (std::exchange(needSave, false)) Data().SaveData(DataType::Setting);
}

void CollectionPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  // Repeated because the selected page button can't be scrolled into view until the popup stands
  // in full size.
  UpdateBonusAlarm();
}

void CollectionPop::OnCompleteHide() {
  UEPopup::OnCompleteHide();
  ShowGifts();  // who closes the book early is told too
  // The mission counts when the book has closed, not when it opens.
  MissionManager::ReportMission(GuideMissionType::CHECK_COLLECTION, 1);
}

UI_CLASS(CollectionPageButton, Component) { BIND_FIELDS(iconImage, bonusAlarmText, bonusAlarmObj) }
UI_CLASS(CollectionPop, UEPopup) {
  BIND_FIELDS(pagesScroll, pagePrefab, leftBtn, rightBtn, dimmedImg, redDotEffect, redDotMerge,
              effectContentObj, mergeContentObj, topObj, blindObj, getBtnObj, allMergeBtnObj,
              nameText, descText, statTitleText, statText, autoCollectionDesc, bonusTitleText,
              bonusBtnText, items, checks, autoCollectAllow, tabBtns, heroUI, skillUI, iconImages,
              frameIcon)
  BIND_HANDLERS(OnClickCollection, OnClickLeft, OnCLickRight, OnClickTab, OnClickMerge,
                OnClickCollectionReward, OnToggleAutoCollect, OnToggleItem)
}
