/*
 * Shows the offers that are still running as rows, each with a name, a picture and a countdown.
 * ShowPop makes the window, stores it as the current instance and has InitList fill it from the
 * time record. Each row shares its offer's record, so Tick reads the end anew and a click opens
 * that same offer through TimePackagePop. InitList clears the old rows first, so it can run again
 * on an open window, as it does after a purchase.
 */
#include "dialogs/shop/PackageListPop.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/shop/Packages.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "rules/OfferQueue.h"
#include "rules/store/DataManager.h"

namespace {

int64_t SecondsLeft(const TimePackage& offer) {
  return offer.end - static_cast<int64_t>(ServerTime::NowSeconds());
}

}  // namespace

void PackageListPopItem::SetData(const std::shared_ptr<TimePackage>& offer) {
  // Kept before the lookups, so the countdown and the click work even if the item's row is
  // missing.
  packageData = offer;
  const auto& spec = *SpecDataManager::Instance();
  const auto* images = ImageManager::Instance();
  const auto kind = static_cast<QueuedOffer>(offer->seq);
  if (kind == QueuedOffer::Equipment || kind == QueuedOffer::Equipment2) {
    const auto* item = spec.GetEquipmentMetaData(offer->id);
    if (!item) return;
    LanguageManager::SetText(nameText.get(),
                             item->GetName() + (kind == QueuedOffer::Equipment2 ? " 2" : ""));
    frameImage->sprite = images->GetGradeBackground(item->grade);
    iconImage->sprite = images->GetEquipmentIcon(item->asset_id);
    return;
  }
  for (const auto& row : spec.Shops()) {
    if (row.pid != static_cast<const std::string&>(offer->pid)) continue;
    LanguageManager::SetText(nameText.get(), TimePackagePop::NameOf(offer));
    frameImage->sprite = "tile_4";
    iconImage->sprite = images->PurchaseIcon(row.icon_name);
  }
}

void PackageListPopItem::Tick() {
  if (packageData)
    LanguageManager::SetText(timeText.get(), LanguageManager::GetLeftTimeString(
                                                 std::max<int64_t>(0, SecondsLeft(*packageData))));
}

void PackageListPopItem::OnClickItem() {
  PlayClick();
  if (packageData) TimePackagePop::ShowPop(packageData, false);
}

PackageListPop* PackageListPop::ShowPop() {
  auto* pop = GetInstantiateComponent<PackageListPop>();
  if (!pop) return nullptr;
  instance = pop;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->InitList();
  return pop;
}

void PackageListPop::InitList() {
  GameObject* content = listScrollRect->content->object;
  // The children are copied, so the loop doesn't walk a list that Destroy may change.
  for (auto* old : std::vector(content->Children())) Destroy(old);
  std::vector<std::shared_ptr<TimePackage>> offers;
  // A bought offer has its end set to 0, so it drops out here like one that ran out.
  for (const auto& offer : Data().time->tp)
    if (SecondsLeft(*offer) > 0 && offer->seq <= static_cast<int>(QueuedOffer::FullSet))
      offers.push_back(offer);
  // Highest seq first, then highest id: (2, 5) stands before (2, 3), and that before (1, 9).
  std::sort(offers.begin(), offers.end(), [](const auto& a, const auto& b) {
    return std::pair(a->seq, a->id) > std::pair(b->seq, b->id);
  });
  for (const auto& offer : offers)
    itemPrefab.Instantiate<PackageListPopItem>(content)->SetData(offer);
  emptyObj->SetActive(offers.empty());
  FitBody(*listScrollRect, offers.empty() ? 240 : 0);
}

UI_CLASS(PackageListPopItem, Component) {
  BIND_FIELDS(frameImage, iconImage, nameText, timeText)
  BIND_HANDLERS(OnClickItem)
}
UI_CLASS(PackageListPop, UEPopup) { BIND_FIELDS(listScrollRect, itemPrefab, emptyObj) }
