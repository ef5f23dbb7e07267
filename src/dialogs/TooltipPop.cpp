/*
 * Places small popups at a point on the screen and keeps them within its edges. The derived
 * tooltips fill in their texts and then call ShowAt, which shows the popup, moves the body to the
 * point and clamps it; OnCompleteShow clamps it once more. RateLine gives the critical tooltips
 * their common line format, and TooltipItemPop lists the abilities of a piece of equipment.
 */
#include "dialogs/TooltipPop.h"

#include <algorithm>

#include "data/records/EquipmentData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"

using Quarnel::Utils::RoundDouble;
using Quarnel::Utils::RoundFloat;

void Tooltip::ShowAt(const glm::vec3& position) {
  Show(DEFAULT_TWEEN_DURATION, true);
  auto* canvas = RectTransform::Of(object);
  // KeepInside compares the anchored position with canvas coordinates, so the anchors must sit at
  // the canvas's pivot.
  popBody->SetAnchors(canvas->pivot, canvas->pivot);
  popBody->anchoredPosition = canvas->ToLocal(glm::vec2(position));
  // The size of the body depends on its texts, so the layout has to be current before the
  // clamping.
  LayoutGroup::Rebuild(object);
  KeepInside();
}

// The body has its full size only now, when its texts are laid out.
void Tooltip::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  KeepInside();
}

void Tooltip::KeepInside() {
  constexpr float kMargin = 5;
  auto* canvas = RectTransform::Of(object);
  // The background's rect is compared directly with a position on the canvas, so both need the
  // same origin.
  Rect room = background ? background->GetRect() : canvas->GetRect();
  glm::vec2 size = popBody->Size();
  // The pivot's lowest and highest place on each axis. With a room from 0 to 1000, a size of 200
  // and a pivot of 0.5 that is 0 + 5 + 100 = 105 and 1000 - 5 - 100 = 895.
  glm::vec2 least = room.min + kMargin + size * popBody->pivot;
  glm::vec2 most = room.max - kMargin - size * (1.0f - popBody->pivot);
  // The lower bound is applied last, so a body too large for the room keeps its minimum edge
  // inside and runs over at the other.
  popBody->anchoredPosition = glm::max(glm::min(popBody->anchoredPosition, most), least);
}

std::string Tooltip::RateLine(const std::string& label, double rate) {
  return StringUtil::Format("{0} : <color=#BBFF00>{1}</color>", label,
                            StringUtil::Percent(rate, "#,##0"));
}

std::string Tooltip::RateLine(const std::string& label, double rate, double overflow) {
  // A rate of 30 with an overflow of 15 ends in 30% (+15%), with only the 30% coloured.
  return RateLine(label, rate) + " (+" + StringUtil::Percent(overflow, "#,##0") + ")";
}

TooltipPop* TooltipPop::ShowPopup(const std::string& title, const std::string& desc,
                                  const glm::vec3& position) {
  auto* pop = GetInstantiateComponent<TooltipPop>();
  if (!pop) return nullptr;
  LanguageManager::SetText(pop->nameText.get(), title);
  LanguageManager::SetText(pop->descText.get(), desc);
  pop->ShowAt(position);
  return pop;
}

TooltipItemPop* TooltipItemPop::ShowPopup(int equipmentID, const glm::vec3& position) {
  auto* spec = SpecDataManager::Instance();
  const auto* row = spec ? spec->GetEquipmentMetaData(equipmentID) : nullptr;
  // An unknown id ends before anything is created.
  auto* pop = row ? GetInstantiateComponent<TooltipItemPop>() : nullptr;
  if (!pop) return nullptr;
  LanguageManager::SetText(pop->nameText.get(), row->GetName());
  LanguageManager::SetText(pop->descText.get(), row->GetDesc());
  // An empty description is switched off rather than left as a blank line.
  pop->descText->object->SetActive(!pop->descText->text.empty());

  EquipmentData item(row);
  // Both helpers scale a fraction to percent with two decimals, 0.1534 to 15.34; this one also
  // shortens large numbers.
  auto big = [](double value) {
    return StringUtil::DoubleToShortString(RoundDouble(value * 100, 2));
  };
  auto percent = [](float value) { return StringUtil::Number(RoundFloat(value * 100, 2)); };
  // The order here is the order on screen. Mana and its rate are shown as they are, not scaled to
  // percent.
  const struct {
    bool has;
    LanguageID id;
    std::string value;
  } lines[] = {
      {item.Atk() > 0, LanguageID::EQUIP_ABILITY_ATK_RATE, big(item.Atk())},
      {item.AtkSpeed() > 0, LanguageID::EQUIP_ABILITY_ATK_SPEED, percent(item.AtkSpeed())},
      {item.CriRate() > 0, LanguageID::EQUIP_ABILITY_CRI_RATE, percent(item.CriRate())},
      {item.CriPower() > 0, LanguageID::EQUIP_ABILITY_CRI_POWER, percent(item.CriPower())},
      {item.Hp() > 0, LanguageID::EQUIP_ABILITY_HP_RATE, big(item.Hp())},
      {item.HpHeal() > 0, LanguageID::EQUIP_ABILITY_HP_HEAL_RATE, big(item.HpHeal())},
      {item.Mana() > 0, LanguageID::EQUIP_ABILITY_MANA, std::to_string(item.Mana())},
      {item.ManaRate() > 0, LanguageID::EQUIP_ABILITY_MANA_HEAL,
       StringUtil::Number(RoundFloat(item.ManaRate(), 1))},
      {item.Defese() > 0, LanguageID::EQUIP_ABILITY_DEFENSE_RATE, big(item.Defese())},
      {item.DamageReduce() > 0, LanguageID::EQUIP_ABILITY_DAMAGE_RED,
       StringUtil::Number(RoundDouble(item.DamageReduce() * 100, 2))},
  };
  // All slots start hidden, so those that get no ability stay out of sight.
  for (auto& text : pop->abilityTexts) text->object->SetActive(false);
  size_t next = 0;
  for (auto& line : lines) {
    // next moves on only for abilities the item has, which leaves no gaps; those beyond the last
    // slot are dropped.
    if (!line.has || next >= pop->abilityTexts.size()) continue;
    Text* text = pop->abilityTexts[next++].get();
    text->object->SetActive(true);
    LanguageManager::SetText(text,
                             StringUtil::Format(LanguageManager::GetText(line.id), line.value));
  }
  pop->ShowAt(position);
  return pop;
}

UI_CLASS(Tooltip, UEPopup) { BIND_FIELDS(background) }
UI_CLASS(TooltipPop, Tooltip) { BIND_FIELDS(nameText, descText) }
UI_CLASS(TooltipItemPop, Tooltip) { BIND_FIELDS(nameText, descText, abilityTexts) }
