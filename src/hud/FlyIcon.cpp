/*
 * Flies pooled icons to a target and sets off a burst, a sound and sometimes extra time on
 * arrival. The calls must come in order: SetKind, Init, then Collect once the icon stands at its
 * start. Tick grows and moves the icon until the tweener ends in Finish, which hands it back
 * through ReturnObject.
 */
#include "hud/FlyIcon.h"

#include <algorithm>
#include <cmath>

#include "data/spec/NumberConst.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/Image.h"
#include "engine/ui/template/UiClass.h"
#include "foundation/core/SoundManager.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"

namespace {

using enum UIPoolObjectType;
// The rows live as long as the program, so an icon may keep a plain pointer to its kind.
constexpr FlyKind kKinds[] = {
    {ui_coin_fx, ui_coin_get, "reward_COIN", 0.7f, 0.9f, 90, 0.5f, SoundFX::NONE,
     SoundFX::sfx_get_gold},
    {ui_stone_fx, ui_stone_get, "reward_STONE", 0.7f, 0.9f, 90, 0.5f, SoundFX::NONE, SoundFX::NONE},
    {ui_time_fx, ui_time_get, "glyph_hourglass", 0.7f, 0.9f, 90, 0.5f, SoundFX::NONE,
     SoundFX::sfx_get_gold},
    {ui_jewel_fx, ui_jewel_get, "reward_JEWEL", 0.5f, 0.5f, 0, 0.2f, SoundFX::NONE,
     SoundFX::sfx_get_jewel},
    {ui_equip_fx, ui_equip_get, "reward_EQUIP", 0.4f, 0.6f, 70, 0.5f, SoundFX::sfx_item_fly,
     SoundFX::sfx_reward},
    {ui_forest_fx, ui_forest_get, "reward_SPIRIT", 0.4f, 0.6f, 70, 0.5f, SoundFX::sfx_item_fly,
     SoundFX::sfx_reward},
    {ui_frozen_fx, ui_frozen_get, "reward_FROZEN_SPIRIT", 0.4f, 0.6f, 70, 0.5f,
     SoundFX::sfx_item_fly, SoundFX::sfx_reward},
    {ui_spring_fx, ui_spring_get, "reward_SPRING_SPIRIT", 0.4f, 0.6f, 70, 0.5f,
     SoundFX::sfx_item_fly, SoundFX::sfx_reward},
};

void Play(SoundFX sound) {
  if (auto* sounds = SoundManager::Instance(); sounds && sound != SoundFX::NONE)
    sounds->PlaySFX(sound);
}

// To the side and back on the way.
float Sway(float t) { return std::sin(std::clamp(t, 0.0f, 1.0f) * 3.14159265f); }

GameObject* FlyLayer() {
  auto* screen = GameUI::Instance();
  return screen ? screen->flyLayer.get() : nullptr;
}

}  // namespace

std::span<const FlyKind> FlyKind::All() { return kKinds; }

void FlyIcon::SetKind(const FlyKind& newKind) { kind = &newKind; }

// Reads the kind, so SetKind has to come first. It also clears what an earlier flight left in a
// reused icon.
void FlyIcon::Init(int grade) {
  image->sprite = kind->sprite;
  scale = 0;
  object->SetLocalScale(glm::vec3(0));
  targetScale = kind->swing > 0 ? Random::Range(0.8f, 1.2f) : 1;
  sway = Random::Range(-1.0f, 1.0f) * kind->swing;
  flying = false;
  // Grade 3 gives "tile_3"; a grade outside 1 to 5 clears the tile of the previous use.
  if (tile) tile->sprite = grade >= 1 && grade <= 5 ? "tile_" + std::to_string(grade) : "";
}

void FlyIcon::Collect(const glm::vec3& to, bool withBurst) {
  target = to;
  isFx = withBurst;
  flying = true;
  Play(kind->start);
  tweener.Reset(Random::Range(kind->shortest, kind->longest), EasingObject::QuadEasingIn,
                [this] { Finish(); });
  // The start is fixed here, so moving the icon after Collect does not change its path.
  way = tweener.CreateTween(object->Position(), target);
}

void FlyIcon::Tick() {
  if (scale < targetScale) {
    // The step scales with the target, so growing takes growTime at any size: with target 1.2 and
    // 0.5 seconds, the scale is 0.6 after 0.25 seconds.
    scale = std::min(scale + targetScale * Clock::smoothDelta / kind->growTime, targetScale);
    object->SetLocalScale(glm::vec3(scale));
  }
  if (!flying || tweener.Completed()) return;
  tweener.Update(Clock::delta);
  glm::vec3 place = way.Value();
  // The sway is added to the fresh path value each frame and never accumulates; it is zero at both
  // ends, so the icon still lands on its target.
  place.x += sway * Sway(tweener.Normalized());
  object->SetPosition(place);
}

void FlyIcon::Finish() {
  flying = false;
  if (auto* pools = ObjectPoolManager::Instance(); pools && isFx)
    pools->GetObjectFromPool(kind->burst, target);
  Play(kind->arrival);
  auto* game = InGameManager::Instance();
  // The extra time is credited on landing, not at the start of the flight.
  if (kind->icon == ui_time_fx && game && game->mapManager)
    game->mapManager->AddTime(NumberConst::CHALLENGE_TREASURE_ADD_TIME);
  ReturnObject();
}

void FlyIcon::ReturnObject(GameObject* parent) {
  PoolObject::ReturnObject(parent ? parent : FlyLayer());
}

void FlyBurst::OnEnable() {
  if (effect) effect->Play();
}

void FlyBurst::ReturnObject(GameObject* parent) {
  PoolObject::ReturnObject(parent ? parent : FlyLayer());
}

UI_CLASS(FlyIcon, Component) { BIND_FIELDS(tile, image) }
UI_CLASS(FlyBurst, Component) {
  BIND_FIELDS(effect)
  BIND_HANDLERS(OnBurnt)
}
