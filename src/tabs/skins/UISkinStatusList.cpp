/*
 * Adds up skin bonuses by stat and shows one line for each. AddData can be called several times to
 * build a total, so ClearData has to come first when a new one begins. Line objects are hidden and
 * used again, not destroyed.
 */
#include "tabs/skins/UISkinStatusList.h"

#include <cmath>

#include "data/ImageManager.h"
#include "data/spec/GrowthRows.h"
#include "data/spec/LanguageManager.h"
#include "data/text/StatText.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"

// The short form leaves out the stat's name: a percent value of 0.125 is passed on as 12.5, a flat
// one is rounded and gets a plus sign.
void UISkinStatusItem::SetData(StatKey stat, ValueType type, float value, bool shortDesc) {
  if (const auto* images = ImageManager::Instance()) icon->sprite = images->GetStatusIcon(stat);
  LanguageManager::SetText(desc.get(),
                           !shortDesc ? StringUtil::StatKeyToText(stat, type, value)
                           : type == ValueType::PERCENT
                               ? StringUtil::Percent(value * 100, "0.#")
                               : "+" + StringUtil::Number(std::nearbyint(double(value))));
}

void UISkinStatusList::ClearData() {
  sums.clear();
  for (auto& item : items) item->object->SetActive(false);
}

void UISkinStatusList::AddData(int level, const SkinMetaData& row, bool shortDesc) {
  for (size_t i = 0; i < row.optionList.size(); ++i) {
    if (row.optionList[i] == StatKey::none) continue;
    // The first skin with a stat sets its value type, later ones only add. A value of 5 with an
    // increase of 2 gives 5 + 2 * 2 = 9 at level 3.
    sums.try_emplace(row.optionList[i], Sum{row.valueTypeList[i]}).first->second.value +=
        row.valueList[i] + static_cast<float>(level - 1) * row.valueIncList[i];
  }
  Redraw(shortDesc);
}

void UISkinStatusList::Redraw(bool shortDesc) {
  size_t shown = 0;
  for (const auto& [stat, sum] : sums) {
    if (shown == items.size()) items.push_back(itemPrefab.Instantiate<UISkinStatusItem>(object));
    auto& item = items[shown++];
    item->object->SetActive(true);
    item->SetData(stat, sum.type, sum.value, shortDesc);
  }
  // Lines left over from a longer list are hidden.
  for (; shown < items.size(); ++shown) items[shown]->object->SetActive(false);
}

UI_CLASS(UISkinStatusItem, Component) { BIND_FIELDS(icon, desc) }
UI_CLASS(UISkinStatusList, Component) { BIND_FIELDS(itemPrefab) }
