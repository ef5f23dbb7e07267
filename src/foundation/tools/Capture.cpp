/*
 * Draws the main camera's view over black and over white, works out each pixel's opacity from the
 * difference, and writes the result as PNG. Two components start this by key: their routines show
 * the children of their object one by one and wait for the end of a frame before each picture.
 */
#include "foundation/tools/Capture.h"

#include <SDL_keycode.h>

#include <algorithm>
#include <cmath>

#include "engine/input/Input.h"
#include "engine/math/Rotation.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/Picture.h"
#include "engine/render/Renderer.h"
#include "engine/storage/Files.h"
#include "engine/ui/template/UiClass.h"

namespace {

// Leaves the background changed; captureScreenshot puts it back.
Picture Render(Camera* camera, const glm::vec4& background) {
  camera->background = background;
  Renderer::Draw(camera);
  return camera->target->ReadPixels();
}

// With null as the shown child, all of them are hidden.
void ShowOnly(const GameObject* parent, const GameObject* shown) {
  for (auto* child : parent->Children()) child->SetActive(child == shown);
}

std::string Beside(const std::string& name) { return Files::DataFolder() + "/../" + name; }

}  // namespace

// Black shows through as nothing and white as 255 minus alpha, so the first channel of both gives
// alpha: 100 and 227 make 255 + 100 - 227 = 128. The colour over black was dimmed by alpha and is
// scaled back, 100 * 255 / 128 = 199. Both pictures must have the same size.
Picture TransparencyCapture::Combine(const Picture& black, const Picture& white) {
  Picture result = white;
  for (size_t i = 0; i + 3 < result.pixels.size(); i += 4) {
    const int alpha = std::clamp(255 + black.pixels[i] - white.pixels[i], 0, 255);
    for (size_t channel = 0; channel < 3; ++channel)
      result.pixels[i + channel] =
          alpha == 0 ? 0 : uint8_t(std::min(255, black.pixels[i + channel] * 255 / alpha));
    result.pixels[i + 3] = uint8_t(alpha);
  }
  return result;
}

void TransparencyCapture::captureScreenshot(const std::string& path) {
  Camera* camera = Camera::Main();
  if (!camera) return;
  const auto target = camera->target;
  const glm::vec4 background = camera->background;
  // The target must be cleared for each drawing, or the second would keep the first one's
  // background.
  const bool clear = std::exchange(camera->clear, true);
  camera->target = std::make_shared<RenderTarget>(Gpu::Size().x, Gpu::Size().y);
  const Picture black = Render(camera, {0, 0, 0, 1}), white = Render(camera, {1, 1, 1, 1});
  // The camera gets its own settings back before the file is encoded and written.
  camera->target = target;
  camera->background = background;
  camera->clear = clear;
  Files::Write(path, Combine(black, white).EncodePng());
}

void ScreenShot::LookAt(const GameObject* tf) {
  Camera* camera = Camera::Main();
  if (!camera || !tf) return;
  const glm::vec3 way = tf->Position() - camera->object->Position();
  // A zero vector has no direction to normalize.
  if (glm::length(way) > 0)
    camera->object->SetRotation(glm::quatLookAtLH(glm::normalize(way), {0, 1, 0}));
}

void ScreenShot::Tick() {
  if (Input::KeyPressed(SDLK_c)) StartRoutine(CaptureChildren());
  if (Input::KeyPressed(SDLK_s)) StartRoutine(CaptureAll());
}

Routine ScreenShot::CaptureChildren() {
  ShowOnly(object, nullptr);
  // Goes through a copy, since the list of children may change while the routine waits between
  // frames. Afterwards all these children stay hidden.
  for (auto* child : std::vector(object->Children())) {
    child->SetActive(true);
    co_await WaitEndOfFrame();
    TransparencyCapture::captureScreenshot(Beside("capture/" + child->name + ".png"));
    co_await WaitEndOfFrame();
    child->SetActive(false);
  }
}

Routine ScreenShot::CaptureAll() {
  co_await WaitEndOfFrame();
  TransparencyCapture::captureScreenshot(
      Beside("capture/" + std::to_string(Clock::unscaledTime) + ".png"));
}

void CaptureBuildingToFile::Tick() {
  if (Input::KeyPressed(SDLK_c)) StartRoutine(Capture());
}

Routine CaptureBuildingToFile::Capture() {
  co_await WaitEndOfFrame();
  ShowOnly(object, nullptr);
  for (const int angle : {45, 135, 225, 315}) {
    // The object turns, not the camera, and remains at 315 degrees at the end.
    object->SetRotation(Euler({0, float(angle), 0}));
    for (auto* child : std::vector(object->Children())) {
      child->SetActive(true);
      co_await WaitEndOfFrame();
      TransparencyCapture::captureScreenshot(
          Beside(child->name + "_" + std::to_string(angle) + ".png"));
      child->SetActive(false);
    }
  }
}

UI_CLASS(ScreenShot, Component) {}
UI_CLASS(CaptureBuildingToFile, Component) {}
