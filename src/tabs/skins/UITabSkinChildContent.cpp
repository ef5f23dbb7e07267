/*
 * Lists the skins with their figures, lets the player wear and level them, and adds up what the
 * owned ones give. The tab fills one cell for each row of the skin table, and a cell's info event
 * opens the panel for that row. Cells and panel share the helpers below, so the rules for pieces,
 * levelling and wearing are the same in both. The tab and the panel listen to ChangedSkinDelegate
 * and redraw from the stored records when it fires.
 */
#include "tabs/skins/UITabSkinChildContent.h"

#include <algorithm>

#include "battle/AnimState.h"
#include "battle/CharacterPartsController.h"
#include "data/records/SkinData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/company/HeroUI.h"
#include "ingame/InGameManager.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/skins/UISkinStatusList.h"

namespace {

constexpr int kNoSkin = 10001;  // the hero himself

// Null when the player has no record of the skin. A record alone does not mean that the skin is
// owned; HasSkin decides that.
const SkinData* RecordOf(int id) {
  const auto found =
      std::ranges::find(Data().skins, id, [](const auto& record) { return record->id; });
  return found == Data().skins.end() ? nullptr : found->get();
}

// Pieces for the next level. Below level 5 the price is flat, then it grows by cnt_inc a level:
// with cnt_inc 10 it is 10 at level 5 and 30 at level 7.
int PiecesFor(const SkinMetaData& row, int level) {
  return level < 5 ? row.completeCount : (level - 4) * row.cnt_inc;
}

// The record is tested before its count is read, so a skin without one is simply not ready.
bool CanLevel(const SkinMetaData& row, const SkinData* record) {
  const int lv = record ? record->level : 0;
  return record && lv < row.max_level && record->count >= PiecesFor(row, lv);
}

void ShowSkin(SkinUI& view, int skinId) {
  view.InitWithId(skinId, AnimState::IDLE);
  if (skinId == kNoSkin && view.body)  // he wears what he has
    view.body->GetOrAdd<CharacterPartsController>()->UpdateAllParts();
}

// If LevelUpSkin refuses, nothing is saved, played or redrawn.
void RaiseSkin(int skinId) {
  PlayClick();
  if (!Data().LevelUpSkin(skinId)) return;
  Data().SaveData(DataType::Skins);
  PlaySound(SoundFX::sfx_upgrade);
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  GameManager::RefreshUI();
}

// The fight begins anew with the new look, so the player is asked first.
void AskToWear(int skinId) {
  PlayClick();
  // The id is captured by value because the answer comes after this call has returned. Nothing
  // changes until then.
  MessagePop::Ask(LanguageID::MSG_SKIN_CHANGE_NOTICE, [skinId] {
    if (!Data().SetCurrentSkin(skinId)) return;
    Data().SaveData(DataType::Hero);
    if (auto* game = InGameManager::Instance()) game->SwitchHero(skinId);
    GameManager::RefreshUI();
  });
}

}  // namespace

void UISkinItem::SetData(const SkinMetaData* skin) {
  skinMetaData = skin;
  UpdateUI();
}

void UISkinItem::UpdateUI() {
  const SkinMetaData& row = *skinMetaData;
  const SkinData* record = RecordOf(row.id);
  // The level is read from the record without a check when the skin is owned, so HasSkin may be
  // true only for ids that have a record.
  const bool isOwned = Data().HasSkin(row.id),
             isWorn = isOwned && Data().GetCurrentSkin() == row.id;
  const int lv = isOwned ? record->level : 0, pieces = record ? record->count : 0;
  const int need = PiecesFor(row, lv);
  const bool isMax = isOwned && lv >= row.max_level;

  ShowSkin(*skinUI, row.id);
  LanguageManager::SetText(skinName.get(), row.GetName());
  LanguageManager::SetText(level.get(),
                           isOwned ? LanguageManager::GetLevelText(lv)
                                   : LanguageManager::GetText(LanguageID::COMMON_HAVE_NOT));
  // Pieces can exceed the need: 30 of 20 fills the gauge to 1 while the text still says 30/20.
  expGauge->value = std::min(static_cast<float>(pieces) / static_cast<float>(need), 1.0f);
  LanguageManager::SetText(expText.get(),
                           isMax ? LanguageManager::GetText(LanguageID::COMMON_MAX_LEVEL)
                                 : std::to_string(pieces) + "/" + std::to_string(need));
  // The cover goes as soon as the first piece is there, even though the skin is not owned yet.
  haveNotBg->SetActive(!isOwned && pieces < 1);
  equipedObj->SetActive(isWorn);
  unequipBtn->SetActive(isWorn && row.id != kNoSkin);
  equipBtn->SetActive(isOwned && !isWorn);
  equipDimBtn->SetActive(!isOwned);
  const bool canLevel = CanLevel(row, record);
  levelupBtn->SetActive(canLevel);
  levelupDimBtn->SetActive(!canLevel);
  // Grades count from 1 and the list from 0, so grade 3 lights entry 2 and puts out the others.
  for (size_t i = 0; i < gradeList.size(); ++i)
    gradeList[i]->SetActive(static_cast<int>(i) == row.grade - 1);
  statList->ClearData();
  // A skin that is not owned shows what it would give at level 1.
  statList->AddData(std::max(lv, 1), row, true);
}

void UISkinItem::OnClickLevelUp() { RaiseSkin(skinMetaData->id); }
void UISkinItem::OnClickEquip() { AskToWear(skinMetaData->id); }
// Taking a skin off is wearing kNoSkin, with the same question first.
void UISkinItem::OnClickUnequip() { AskToWear(kNoSkin); }
void UISkinItem::OnClickInfo() {
  PlayClick();
  onInfo(*skinMetaData);
}

void UISkinInfo::Start() {
  Data().ChangedSkinDelegate.Add(this, [this] { OnChangedSkin(); });
}

void UISkinInfo::Show(const SkinMetaData& row) {
  ShowHide(true);
  // Keeps a pointer, not a copy, so the row has to outlive the panel's use of it.
  skinMetaData = &row;
  UpdateUI();
}

void UISkinInfo::UpdateUI() {
  const SkinMetaData& row = *skinMetaData;
  const SkinData* record = RecordOf(row.id);
  const bool isOwned = Data().HasSkin(row.id), isWorn = Data().GetCurrentSkin() == row.id;
  const int lv = isOwned ? record->level : 0;
  ShowSkin(*skinUI, row.id);
  LanguageManager::SetText(skinName.get(), row.GetName());
  LanguageManager::SetText(desc.get(), row.GetDesc());
  // Level 0 is written for a skin that is not owned, but the text is hidden then.
  level->object->SetActive(isOwned);
  level->text = LanguageManager::GetLevelText(lv);
  equipBtn->SetActive(isOwned && !isWorn);
  unquipBtn->SetActive(isWorn && row.id != kNoSkin);
  levelupBtn->SetActive(CanLevel(row, record));
  skinList->ClearData();
  skinList->AddData(std::max(lv, 1), row, false);
}

void UISkinInfo::OnChangedSkin() {
  // While closed there is nothing to redraw, since Show fills the panel anew.
  if (object->Active()) UpdateUI();
}
void UISkinInfo::OnClickLevelUp() { RaiseSkin(skinMetaData->id); }
void UISkinInfo::OnClickEquip() { AskToWear(skinMetaData->id); }
void UISkinInfo::OnClickUnequip() { AskToWear(kNoSkin); }
void UISkinInfo::OnClickClose() {
  PlayClick();
  ShowHide(false);
}

void UITabSkinChildContent::Start() {
  Data().ChangedSkinDelegate.Add(this, [this] { OnChangedSkin(); });
}

// Figures are dressed only once everything around them is awake.
Routine UITabSkinChildContent::Open() {
  skinInfo->ShowHide(false);
  co_await NextFrame();
  // Runs on each enabling, so the list is up to date whenever the tab is opened.
  OnChangedSkin();
}

void UITabSkinChildContent::OnChangedSkin() {
  // Before the data is loaded there are no records to draw from.
  if (!Data().IsDataLoaded()) return;
  UpdateSkinItemList();
  UpdateSkinTotalStatInfo();
}

void UITabSkinChildContent::UpdateSkinItemList() {
  const auto& rows = SpecDataManager::Instance()->Skins();
  for (size_t i = 0; i < rows.size(); ++i) {
    // Cells are made only for rows that have none yet, and the info handler is added just then, so
    // that repeated updates do not add it twice.
    if (i == skinItemList.size()) {
      auto* cell = itemPrefab.Instantiate<UISkinItem>(scrollContent.get());
      cell->onInfo.Add(this, [this](const SkinMetaData& row) { skinInfo->Show(row); });
      skinItemList.emplace_back(cell);
    }
    // The cell holds on to this address, so the skin table must not move or be rebuilt under it.
    skinItemList[i]->SetData(&rows[i]);
  }
}

void UITabSkinChildContent::UpdateSkinTotalStatInfo() {
  statList->ClearData();
  bool hasAny = false;
  for (const auto& row : SpecDataManager::Instance()->Skins()) {
    // Owned skins count whether worn or not. The hero's own look is left out, so having just that
    // one still brings up the message that there is no bonus.
    if (row.id == kNoSkin || !Data().HasSkin(row.id)) continue;
    statList->AddData(RecordOf(row.id)->level, row, false);
    hasAny = true;
  }
  noSkinBonusMsg->SetActive(!hasAny);
}

UI_CLASS(UISkinItem, Component) {
  BIND_FIELDS(skinUI, skinName, level, expText, expGauge, haveNotBg, equipedObj, levelupBtn,
              levelupDimBtn, equipBtn, unequipBtn, equipDimBtn, statList, gradeList)
  BIND_HANDLERS(OnClickLevelUp, OnClickEquip, OnClickUnequip, OnClickInfo)
}
UI_CLASS(UISkinInfo, TabContent) {
  BIND_FIELDS(skinUI, skinName, level, desc, skinList, levelupBtn, equipBtn, unquipBtn)
  BIND_HANDLERS(OnClickLevelUp, OnClickEquip, OnClickUnequip)
}
UI_CLASS(UITabSkinChildContent, Component) {
  BIND_FIELDS(scrollContent, noSkinBonusMsg, itemPrefab, statList, skinInfo)
}
