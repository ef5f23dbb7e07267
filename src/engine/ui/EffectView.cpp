/*
 * Plays a particle effect on a child object and draws it as part of the interface. Play makes the
 * child once, then loads the recipe and places it anew on each call; Paint hands the painter a
 * callback that draws the particles later with the matrix and alpha of that moment. The system's
 * end is passed on through onStopped.
 */
#include "engine/ui/EffectView.h"

#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/ui/draw/Painter.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(EffectView, Graphic) { BIND_FIELDS(effect, unit, playOnEnable, unscaledTime, onStopped) }

void EffectView::OnEnable() {
  if (playOnEnable) Play();
}

void EffectView::Play() {
  // Made at the first Play and used again after that, so the listener is added once.
  if (!system_) {
    auto* node = GameObject::Create("effect", object);
    auto* system = node->Add<ParticleSystem>();
    system->inWorld = false;
    system->playOnEnable = false;
    system->onStopped.Add(this, [this] { onStopped(); });
    system_ = system;
  }
  // Loaded on every Play: a changed `effect`, `unit` or rectangle counts from the next Play, not
  // during this one.
  system_->recipe = ParticleRecipe::Load(effect);
  system_->unscaledTime = unscaledTime;
  system_->object->SetLocalScale(glm::vec3(unit));
  glm::vec2 middle = Rect()->GetRect().Center();
  system_->object->SetLocalPosition({middle, 0});
  Rect()->ToScreen(middle);  // settles the place, which may be new
  system_->Play();
}

void EffectView::Stop() {
  if (system_) system_->Stop();
}

bool EffectView::Playing() const { return system_ && system_->Playing(); }

void EffectView::Paint(Painter& painter) {
  if (!Playing()) return;
  // The callback can outlive this call, so it takes copies. `system` is a Ref and is tested again
  // inside, in case the particles have gone.
  painter.Custom([system = system_, world = object->WorldMatrix(), color = color](
                     const glm::mat4& matrix, float alpha) {
    if (!system) return;
    system->tint = color.WithAlpha(color.a * alpha);
    // The child's place already contains `world`. Its inverse takes that out, so `matrix` doesn't
    // place the effect a second time.
    Renderer::DrawParticles(*system, matrix * glm::inverse(world));
  });
}

}  // namespace engine
