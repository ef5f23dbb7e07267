#include "battle/effects/InGameDamage.h"

#include <algorithm>
#include <cmath>

#include "battle/Battle.h"
#include "battle/Character.h"
#include "battle/effects/WorldText.h"
#include "battle/hero/Hero.h"
#include "data/spec/LanguageManager.h"
#include "foundation/text/StringUtil.h"
#include "rules/DamageData.h"

namespace {

constexpr float kLength = 0.85f;
constexpr size_t kMost = 4;      // at once
constexpr size_t kMany = 2;      // more than these are small
constexpr float kFresh = 0.25f;  // so long a number stands whatever follows

struct Look {
  uint32_t color;
  float size;
  LanguageID word{};  // instead of the number
  int marks = 0;      // after it
};

Look LookOf(DamageType type) {
  switch (type) {
    case DamageType::NORMAL:
      return {0xFFFFFF, 0.95f};
    case DamageType::CRITICAL:
      return {0xFFD66A, 1.3f};
    case DamageType::SUPER_CRITICAL:
      return {0xFF9A3A, 1.5f, {}, 1};
    case DamageType::ULTRA_CRITICAL:
      return {0xFF6A7A, 1.7f, {}, 1};
    case DamageType::HYPER_CRITICAL:
      return {0xE08BFF, 1.9f, {}, 2};
    case DamageType::CURSE_DMG:
      return {0xC79BFF, 0.95f};
    case DamageType::POISON_DMG:
      return {0x9CEC8C, 0.95f};
    case DamageType::MISS:
      return {0xCFD6E2, 0.9f, LanguageID::DAMAGE_MISS};
    case DamageType::BLOCKED:
      return {0x8FC4FF, 0.9f, LanguageID::DAMAGE_BLOCKED};
    case DamageType::CURSE:
      return {0xC79BFF, 0.9f, LanguageID::DAMAGE_CURSE};
    case DamageType::POISON:
      return {0x9CEC8C, 0.9f, LanguageID::DAMAGE_POISON};
    case DamageType::STUN:
      return {0xFFE27A, 0.9f, LanguageID::DAMAGE_STUN};
    case DamageType::REFLECT:
      return {0x8FC4FF, 0.9f, LanguageID::DAMAGE_REFLECT};
    default:
      return {0xFFFFFF, 0};
  }
}

}  // namespace

void InGameDamage::SetDamage(const std::shared_ptr<DamageData>& damageData, Character* on) {
  const Look look = LookOf(damageData->damageType);
  isWord = look.word != LanguageID{};
  const bool isHurt = damageData->isHeroDamage && !isWord;
  const auto& by = damageData->attacker;
  const CharacterType kind = by ? by->GetCharacterType() : CharacterType::HERO;
  const bool isCompanys = kind == CharacterType::HEROES || kind == CharacterType::OTHER_HEROES;
  size = look.size * (isWord ? style.word : isHurt ? 0.55f : isCompanys ? 0.45f : 0.75f);
  of = on;
  age = 0;
  crowd = shown.size() >= kMany ? 0.67f : 1;
  std::string words = isWord ? LanguageManager::GetText(look.word)
                             : StringUtil::BigIntToShortString(damageData->realDamage);
  for (int i = 0; i < look.marks; ++i) words += style.mark;
  // What strikes many at once says so once, and a company's small change is left out of a crowd.
  const bool isSaid = std::any_of(shown.begin(), shown.end(), [&](auto* other) {
    return other->age < kFresh && other->of != on && other->text->text == words;
  });
  if (isSaid || (isCompanys && shown.size() > kMany)) return ReturnObject();
  // One number and one word for each fighter: the last one, or the larger one.
  const auto same = std::find_if(shown.begin(), shown.end(), [&](auto* other) {
    return on && other->of == on && other->isWord == isWord;
  });
  if (same != shown.end()) {
    if ((*same)->age < kFresh && (*same)->size >= size) return ReturnObject();
    (*same)->OnFinishAnim();
  }
  from = object->Position() + glm::vec3(0, 2.2f, 0);
  aside = Random::Range(-0.8f, 0.8f);
  rise = 1.9f;
  if (isHurt) {  // falls off to one side, past his face and his bar
    const float side = aside < 0 ? -1 : 1;
    from += glm::vec3(1.4f * side, -0.6f, 0);
    aside = 1.2f * side;
    rise = -1.2f;
  }
  // Beside the hero, not on him.
  const Hero* hero = Battle::PlayersHero();
  if (const float off = hero ? from.x - hero->Position().x : 9; !isHurt && std::abs(off) < 2) {
    const float side = off < 0 ? -1 : 1;
    from.x += side * 2 - off;
    aside = std::abs(aside) * side;
  }
  for (const auto* other : shown) {  // not on the last one
    const glm::vec3 way = from - other->text->object->Position();
    if (std::abs(way.x) < 2.5f * size && std::abs(way.y) < size) from.y += size;
  }
  color = Color::Hex(isHurt ? 0xF0575A : look.color);
  if (!text) text = object->GetOrAdd<WorldText>();
  text->text = std::move(words);
  text->order = 10 + static_cast<int>(size * 10);  // the large ones in front
  Tick();
  shown.push_back(this);
  if (shown.size() <= kMost) return;
  // The least one makes room.
  (*std::min_element(shown.begin(), shown.end(), [](auto* a, auto* b) {
    return a->size < b->size;
  }))->OnFinishAnim();
}

void InGameDamage::OnDisable() { std::erase(shown, this); }

// Springs up at once, hangs, and fades while it rises on.
void InGameDamage::Tick() {
  if (!text) return;
  const float part = age / kLength;
  const float grown = std::min(1.0f, part / 0.12f);
  const float bounce = part < 0.12f ? 0 : std::max(0.0f, 1 - (part - 0.12f) / 0.14f);
  crowd += ((shown.size() > kMany ? 0.67f : 1) - crowd) * std::min(1.0f, 12 * Clock::delta);
  text->size = size * crowd * (0.5f * grown + 0.5f + 0.35f * bounce * grown);
  text->color = color.WithAlpha(std::min(1.0f, (1 - part) / 0.3f));
  const float way = 1 - (1 - part) * (1 - part);
  object->SetPosition(from + glm::vec3(aside * way, rise * way, 0));
  age += Clock::delta;
  if (age > kLength) OnFinishAnim();
}
