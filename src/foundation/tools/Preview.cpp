/*
 * Holds small preview tools: a grid of buttons that play animation clips, a camera that swings and
 * zooms by pointer, and an element that follows a drag. CameraRotate gathers touch movement into a
 * velocity that fades from frame to frame, so the swing runs on after release.
 */
#include "foundation/tools/Preview.h"

#include <SDL_mouse.h>

#include <algorithm>
#include <cmath>

#include "engine/anim/Animator.h"
#include "engine/input/Input.h"
#include "engine/math/Rotation.h"
#include "engine/render/Camera.h"
#include "engine/ui/ui.h"

void HeroPreviewUI::Start() {
  const std::vector<std::string>* lines[] = {&line1_anims, &line2_anims, &line3_anims};
  for (int column = 0; column < 3; ++column)
    for (size_t row = 0; row < lines[column]->size(); ++row) {
      const std::string& clip = (*lines[column])[row];
      auto* made = prefabButton.Instantiate(object);
      if (!made) return;
      // Offsets start at the prefab's own place, 160 to the right per list and 30 down per clip.
      RectTransform::Of(made)->anchoredPosition += glm::vec2(160 * column, -30 * int(row));
      std::string label = clip;
      // Removes every occurrence; an empty replaceName would be found for ever, hence the check.
      for (size_t at; !replaceName.empty() && (at = label.find(replaceName)) != label.npos;)
        label.erase(at, replaceName.size());
      if (auto* text = made->GetInChildren<Text>(true)) text->text = label;
      if (auto* button = made->Get<Button>())
        button->onClick.Add(this, [this, clip] {
          if (previewAnim) previewAnim->Play(clip);
        });
      made->SetActive(true);
    }
}

void CameraRotate::Start() {
  if (!cam) cam = object;
}

void CameraRotate::Tick() {
  if (!cam) return;
  for (const auto& touch : Input::Touches()) {
    if (clickingButton || touch.overUi) continue;
    // The power needs a positive base, so the sign is put back afterwards: 4 gives 8, -4 gives -8.
    rotationVelocity.x += std::copysign(std::pow(std::abs(touch.delta.x), 1.5f), touch.delta.x);
    rotationVelocity.y += touch.delta.y * -0.04f;
  }
  const bool pressed = SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_RMASK;
  // Switches once per press, not in each frame while the button is held.
  if (pressed && !wasPressed) isZoomed = !isZoomed;
  wasPressed = pressed;
  // The clamp lets a frame of 0.1 seconds or longer stop the swing instead of reversing it.
  rotationVelocity *= 1 - std::clamp(Clock::delta * 10, 0.0f, 1.0f);
  const glm::quat turn = Euler({0, rotationVelocity.x, 0});
  // Turns the position about the vertical axis through the world's origin; pivot decides just
  // where the camera looks.
  const glm::vec3 place = turn * cam->Position();
  cam->SetPosition(place);
  if (glm::length(pivot - place) > 0)
    cam->SetRotation(glm::quatLookAtLH(glm::normalize(pivot - place), {0, 1, 0}));
  // Closes a share of the gap per frame: 0.02 seconds with smooth at 5 covers a tenth.
  if (auto* camera = cam->Get<Camera>())
    camera->fieldOfView += (float(isZoomed ? zoom : normal) - camera->fieldOfView) *
                           std::clamp(Clock::delta * smooth, 0.0f, 1.0f);
}

// The interface is measured in its own units, whatever the window's size.
void Drag::OnDrag(const PointerEvent& event) {
  if (canvas && targetTransform) targetTransform->anchoredPosition += event.delta;
}

UI_CLASS(HeroPreviewUI, Component) {
  BIND_FIELDS(previewAnim, prefabButton, replaceName, line1_anims, line2_anims, line3_anims)
}
UI_CLASS(CameraRotate, Component) {
  BIND_FIELDS(cam, zoom, normal, smooth, pivot, clickingButton, isZoomed)
}
UI_CLASS(Drag, Component) { BIND_FIELDS(targetTransform, canvas) }
UI_CLASS(DragBone, Drag) { BIND_FIELDS(isCollision) }
