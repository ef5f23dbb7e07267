/*
 * Drives three popups around the collection book: one registers an item, one asks whether its
 * twins shall follow, and one presents a set. A click on collect registers the item, tells the
 * caller and, after a pause, looks for twins; a yes in the second popup leads back into the same
 * Register. The records in Data() are the shared state, so UpdateItem fetches the set's record
 * afresh after a registration instead of keeping one.
 */
#include "dialogs/collection/CollectionEntryPop.h"

#include <algorithm>

#include "data/records/CollectionData.h"
#include "data/records/EquipmentData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/collection/CollectionParts.h"
#include "dialogs/collection/CollectionPop.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/StringUtil.h"
#include "hud/GameUI.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/equipment/EquipmentItem.h"

namespace {

// Closes the open tabs and popups, the calling one among them, before the book opens. The set id
// comes by value, so it doesn't depend on the popup being hidden.
void OpenBook(int setId) {
  PlayClick();
  if (auto* screen = GameUI::Instance()) screen->CloseAllTab();
  UEPopup::HideAll();
  CollectionPop::ShowPop(setId);
}

}  // namespace

CollectionEntryPop* CollectionEntryPop::ShowPop(const std::shared_ptr<EquipmentData>& item,
                                                std::function<void(bool)> callback) {
  // A set without a record gives no popup. UpdateItem relies on this and uses the record without a
  // test. `item` and its metaData must not be null.
  auto* pop = CollectionOf(item->metaData->set_id) ? GetInstantiateComponent<CollectionEntryPop>()
                                                   : nullptr;
  if (!pop) return nullptr;
  pop->data = item;
  pop->onComplete = std::move(callback);
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  LanguageManager::SetText(
      pop->warningText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_EQUIP_COLLECT_WILL),
                         item->metaData->GetName()));
  LanguageManager::SetText(pop->nameText.get(), item->metaData->GetName());
  LanguageManager::SetText(pop->descText.get(), item->metaData->GetDesc());
  pop->selectedItem->SetData(item);
  // The two buttons take turns: collect until the item is registered, move from then on.
  pop->collectionBtn->SetActive(true);
  pop->moveBtn->SetActive(false);
  // Needs `data`, which is set above.
  pop->UpdateItem();
  return pop;
}

void CollectionEntryPop::UpdateItem() {
  const auto record = CollectionOf(data->metaData->set_id);
  ShowPieces(items, *record);
  LanguageManager::SetText(setTitleText.get(), CollectionTitle(*record));
  LanguageManager::SetText(statText.get(), CollectionStats(*record));
  dimmedImg->SetActive(record->Lv() == 0);
  skillUI->SetData(record);
}

// Serves the single item and the twins alike. The data changes first, so that UpdateItem draws the
// new counts and level.
void CollectionEntryPop::Register(const std::vector<std::shared_ptr<EquipmentData>>& registered) {
  Data().Register(registered);
  collectFx->Play();
  UpdateItem();
}

void CollectionEntryPop::OnClickCollect() {
  // The button's own state is the lock: once it is hidden, a second click ends here and the item
  // isn't registered twice.
  if (!collectionBtn->ActiveSelf()) return;
  collectionBtn->SetActive(false);
  moveBtn->SetActive(true);
  // The list copies the references, yet what is cleared is the text of the widgets they point to.
  for (auto& text : {nameText, descText, warningText}) text->text.clear();
  selectedItem->object->GetOrAdd<CanvasGroup>()->alpha = 0.45f;
  PlaySound(SoundFX::sfx_collection_registered);
  Register({data});
  // Taken out of the member before the call, so it can't be told a second time.
  if (auto told = std::exchange(onComplete, {})) told(true);
  GameManager::RefreshUI();
  // The player may close the popup within these 0.4 seconds; `showing` is tested when the time is
  // up, so that no question follows a closed popup.
  Run::After(0.4f, Guard(this, [this] {
               if (showing) OfferTwins();
             }));
}

void CollectionEntryPop::OfferTwins() {
  // Twins share the item's id, are untouched and aren't worn. Of three others with the same id,
  // one equipped and one no longer untouched, a single one is offered.
  std::vector<std::shared_ptr<EquipmentData>> twins;
  for (const auto& item : Data().equipments)
    if (item->id == data->id && item->IsUntouched() && !Data().IsEquipped(item->eId))
      twins.push_back(item);
  if (twins.empty()) return;
  CollectionBatchRegPop::ShowPop(twins[0], static_cast<int>(twins.size()),
                                 Guard(this, [this, twins](bool isYes) {
                                   if (!isYes) return;
                                   Register(twins);
                                   GameManager::RefreshUI();
                                 }));
}

void CollectionEntryPop::OnClickMove() { OpenBook(data->metaData->set_id); }

CollectionBatchRegPop* CollectionBatchRegPop::ShowPop(const std::shared_ptr<EquipmentData>& data,
                                                      int count,
                                                      std::function<void(bool)> callback) {
  auto* pop = GetInstantiateComponent<CollectionBatchRegPop>();
  if (!pop) return nullptr;
  // Kept until OnCompleteHide, which gives the answer.
  pop->onComplete = std::move(callback);
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  const std::string name = data->metaData->GetName();
  pop->item->SetData(data);
  pop->item->SetCount(count);
  LanguageManager::SetText(pop->nameText.get(), name);
  LanguageManager::SetText(pop->descText.get(), data->metaData->GetDesc());
  LanguageManager::SetText(
      pop->warningText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_ASK_COLLECT_BATH), name, count));
  return pop;
}

// Just notes the yes and closes. Leaving the popup in another way keeps `result` false, which
// answers no.
void CollectionBatchRegPop::OnClickCollect() {
  result = true;
  OnClickClose();
}

void CollectionBatchRegPop::OnCompleteHide() {
  // Callback and answer are moved to locals before the base class runs, so nothing of this object
  // is read afterwards. The call comes last, when the popup has finished hiding.
  const auto answer = std::exchange(onComplete, {});
  const bool isYes = result;
  UEPopup::OnCompleteHide();
  if (answer) answer(isYes);
}

CollectionCompPop* CollectionCompPop::ShowPop(const std::shared_ptr<CollectionData>& data) {
  auto* pop = GetInstantiateComponent<CollectionCompPop>();
  if (!pop) return nullptr;
  // Kept for OnClickMove, which needs the set id; the texts and pieces are filled once, here.
  pop->collectionData = data;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  LanguageManager::SetText(pop->setTitleText.get(), CollectionTitle(*data));
  LanguageManager::SetText(pop->statText.get(), CollectionStats(*data));
  ShowPieces(pop->items, *data);
  return pop;
}

void CollectionCompPop::OnClickMove() { OpenBook(collectionData->metaData->set_id); }

UI_CLASS(CollectionEntryPop, UEPopup) {
  BIND_FIELDS(selectedItem, items, setTitleText, nameText, descText, warningText, statText,
              dimmedImg, collectionBtn, moveBtn, skillUI, collectFx)
  BIND_HANDLERS(OnClickCollect, OnClickMove)
}
UI_CLASS(CollectionBatchRegPop, UEPopup) {
  BIND_FIELDS(item, nameText, descText, warningText)
  BIND_HANDLERS(OnClickCollect)
}
UI_CLASS(CollectionCompPop, UEPopup) {
  BIND_FIELDS(items, setTitleText, statText)
  BIND_HANDLERS(OnClickMove)
}
