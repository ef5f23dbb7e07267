/*
 * Shows one number or word that rises from the place of a blow. SetDamage picks the look for the
 * kind of damage, notes the starting point and resets the age. Tick then derives size, colour and
 * place from the age and those stored values, and calls OnFinishAnim once the time is over.
 */
#include "battle/InGameDamage.h"

#include <algorithm>
#include <cmath>

#include "battle/WorldText.h"
#include "foundation/text/StringUtil.h"
#include "rules/DamageData.h"

namespace {

constexpr float kLength = 0.85f;

struct Look {
  uint32_t color;
  float size;
  const char* word = nullptr;  // instead of the number
  const char* mark = "";       // after it
};

Look LookOf(DamageType type) {
  switch (type) {
    case DamageType::NORMAL:
      return {0xFFFFFF, 0.95f};
    case DamageType::CRITICAL:
      return {0xFFD66A, 1.3f};
    case DamageType::SUPER_CRITICAL:
      return {0xFF9A3A, 1.5f, nullptr, "!"};
    case DamageType::ULTRA_CRITICAL:
      return {0xFF6A7A, 1.7f, nullptr, "!"};
    case DamageType::HYPER_CRITICAL:
      return {0xE08BFF, 1.9f, nullptr, "!!"};
    case DamageType::CURSE_DMG:
      return {0xC79BFF, 0.95f};
    case DamageType::POISON_DMG:
      return {0x9CEC8C, 0.95f};
    case DamageType::MISS:
      return {0xCFD6E2, 0.9f, "MISS"};
    case DamageType::BLOCKED:
      return {0x8FC4FF, 0.9f, "BLOCKED"};
    case DamageType::CURSE:
      return {0xC79BFF, 0.9f, "CURSE"};
    case DamageType::POISON:
      return {0x9CEC8C, 0.9f, "POISON"};
    case DamageType::STUN:
      return {0xFFE27A, 0.9f, "STUN"};
    case DamageType::REFLECT:
      return {0x8FC4FF, 0.9f, "REFLECT"};
    default:
      // An empty word rather than null, so that an unlisted kind shows nothing instead of its
      // number.
      return {0xFFFFFF, 0, ""};
  }
}

}  // namespace

void InGameDamage::SetDamage(const std::shared_ptr<DamageData>& damageData) {
  const Look look = LookOf(damageData->damageType);
  age = 0;
  // Read once, because Tick moves the object; it must already stand at the struck place.
  from = object->Position() + glm::vec3(0, 2.2f, 0);
  aside = Random::Range(-0.8f, 0.8f);
  size = look.size;
  // Words keep their own colour even when the damage is marked as a hero's.
  color = Color::Hex(damageData->isHeroDamage && !look.word ? 0xF0575A : look.color);
  if (!text) text = object->GetOrAdd<WorldText>();
  text->text =
      look.word ? look.word : StringUtil::BigIntToShortString(damageData->realDamage) + look.mark;
  text->order = 10 + static_cast<int>(look.size * 10);  // the large ones in front
  Tick();
}

// Springs up at once, hangs, and fades while it rises on.
void InGameDamage::Tick() {
  if (!text) return;
  const float part = age / kLength;
  const float grown = std::min(1.0f, part / 0.12f);
  const float bounce = part < 0.12f ? 0 : std::max(0.0f, 1 - (part - 0.12f) / 0.14f);
  // Starts at 0.5 of the size, jumps to 1.35 when part reaches 0.12 and settles at 1 from 0.26 on.
  text->size = size * (0.5f * grown + 0.5f + 0.35f * bounce * grown);
  // Opaque until part is 0.7, then down to clear at 1.
  text->color = color.WithAlpha(std::min(1.0f, (1 - part) / 0.3f));
  const float rise = 1 - (1 - part) * (1 - part);
  object->SetPosition(from + glm::vec3(aside * rise, 1.9f * rise, 0));
  age += Clock::delta;
  if (age > kLength) OnFinishAnim();
}
