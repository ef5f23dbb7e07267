/*
 * Lowers and turns the figures of an effect, and shows or hides an effect's parts whenever the
 * game's effect switch changes.
 */
#include "skills/EffectFigure.h"

#include "engine/render/LightBeam.h"
#include "engine/render/ParticleSystem.h"
#include "rules/GameManager.h"

void EffectFigure::Tick() {
  time_ += Clock::delta;
  // The share of the fall that is left: with seconds 2 and height 4, after 0.5 seconds it is 0.75,
  // so the figure hangs 3 above its place. With seconds 0 it is there at once, without a division.
  const float left = time_ < seconds ? 1 - time_ / seconds : 0;
  object->SetLocalPosition(place + glm::vec3(0, height * left, 0));
  if (spin != 0)
    object->SetLocalRotation(glm::angleAxis(glm::radians(spin * time_), glm::vec3(0, 1, 0)));
  if (stay > 0 && time_ > stay) object->SetActive(false);
}

void EffectSwitch::Awake() {
  auto* game = GameManager::Instance();
  if (!game) return;
  game->EffectOnOffDelegate.Add(this, [this](bool on) { Show(on); });
  // The delegate reports only later changes, so the present state is applied here.
  Show(game->ShowEffect());
}

void EffectSwitch::Show(bool on) {
  if (auto* particles = Get<ParticleSystem>()) particles->tint.a = on ? 1 : 0;
  if (auto* beam = Get<LightBeam>()) beam->color.a = on ? 1 : 0;
  for (auto* part : object->Children())
    if (part->Get<EffectFigure>()) part->SetActive(on);
}
