/*
 * Fills a scrolling list with one item per info row and shows the text of the chosen one. Init
 * creates the items in display order and selects the one asked for; later clicks go from the item
 * to its book's ChangeInfo, which moves the highlight, sets both texts and scrolls to the item.
 * The items keep pointers to the spec's rows, so those must outlive the popup.
 */
#include "dialogs/InfoPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"

void InfoPopItem::SetData(InfoPop* book, const InfoMetaData* row) {
  parent = book;
  metaData = row;
  if (!row) return;
  nameText->object->SetActive(row->is_category);
  categoryText->object->SetActive(!row->is_category);
  // A category can be clicked even without a description, other rows only with one.
  object->Get<Button>()->interactable = row->is_category || row->desc_key > 0;
  if (row->is_category)
    LanguageManager::SetText(nameText.get(), row->GetName());
  else
    LanguageManager::SetText(categoryText.get(), row->GetName());
}

void InfoPopItem::SetSelectedItem(bool isOn) { selectedObj->SetActive(isOn); }

void InfoPopItem::OnClickChangeInfo() {
  // A click on the line already chosen does nothing.
  if (!selectedObj->ActiveSelf() && parent) parent->ChangeInfo(this);
}

InfoPop* InfoPop::ShowPop(int id) {
  auto* pop = GetInstantiateComponent<InfoPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->Init(id);
  return pop;
}

void InfoPop::Init(int id) {
  auto* spec = SpecDataManager::Instance();
  if (!spec) return;
  std::vector<const InfoMetaData*> rows;
  for (auto& row : spec->Infos()) rows.push_back(&row);
  // Only the pointers are sorted, so the spec keeps its order; rows with the same display value
  // stay as they come there.
  std::stable_sort(rows.begin(), rows.end(),
                   [](auto* a, auto* b) { return a->display < b->display; });
  GameObject* contents = scrollRect->content->object;
  InfoPopItem* chosen = nullptr;
  for (auto* row : rows) {
    auto* item = contentsObj.Instantiate<InfoPopItem>(contents);
    item->SetData(this, row);
    item->SetSelectedItem(false);
    if (row->id == id) chosen = item;
  }
  // Laid out before the choice, since ChangeInfo scrolls to the item's place. An unknown id
  // chooses nothing.
  LayoutGroup::Rebuild(contents);
  if (chosen) ChangeInfo(chosen);
}

void InfoPop::ChangeInfo(InfoPopItem* item) {
  // Nothing is selected before the first choice.
  if (selectedItem) selectedItem->SetSelectedItem(false);
  selectedItem = item;
  item->SetSelectedItem(true);
  LanguageManager::SetText(nameText.get(), item->MetaData()->GetName());
  LanguageManager::SetText(infoText.get(), item->MetaData()->GetDesc());
  scrollRect->Reveal(item->Rect());
}

UI_CLASS(InfoPopItem, UEListComponent) {
  BIND_FIELDS(selectedObj, nameText, categoryText)
  BIND_HANDLERS(OnClickChangeInfo)
}
UI_CLASS(InfoPop, UEPopup) { BIND_FIELDS(nameText, infoText, contentsObj, scrollRect) }
