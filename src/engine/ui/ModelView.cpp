/*
 * Renders models into a texture that is then painted like any raw image. Stage builds the stage
 * and its camera on first use; LateTick decides whether the camera runs this frame and fits its
 * target to the screen; Paint records that the view was seen and starts the wait for the next
 * picture. The two depend on each other through painted_ and next_.
 */
#include "engine/ui/ModelView.h"

#include "engine/math/Rotation.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Screen.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(ModelView, RawImage) { BIND_FIELDS(viewHeight, lift, tilt, interval) }

GameObject* ModelView::Stage() {
  if (stage_) return stage_.get();
  static int count = 0;
  auto* root = GameObject::Create("stage of " + object->name);
  root->persistent = true;
  root->layer = LayerOf("Stage");
  // Stages stand 60 apart in rows of 50: number 53 gets x = 2000 + 3 * 60 = 2180 and z = -2000 -
  // 60 = -2060.
  root->SetLocalPosition({2000 + count % 50 * 60, 0, -2000 - count / 50 % 50 * 60});
  ++count;
  root_ = root;
  auto* stage = GameObject::Create("stage", root);
  stage->layer = root->layer;
  stage->SetLocalRotation(Euler(0, 180, 0));
  stage_ = stage;
  auto* eye = GameObject::Create("camera", root);
  auto* camera = eye->Add<Camera>();
  camera->fieldOfView = 20;
  camera->layers = ~0u;  // the distance alone keeps others out
  camera->background = {0, 0, 0, 0};
  camera->depth = -100;
  camera->nearPlane = 1;
  camera->farPlane = 60;
  // Off until LateTick finds a picture due.
  camera->SetEnabled(false);
  camera_ = camera;
  root->SetActive(Running());
  premultiplied = true;
  return stage;
}

void ModelView::Clear() {
  if (!stage_) return;
  for (auto* child : stage_->Children()) Destroy(child);
}

void ModelView::Turn(float degrees) {
  auto* stage = Stage();
  stage->SetLocalRotation(Euler(0, degrees, 0) * stage->LocalRotation());
}

void ModelView::OnEnable() {
  // Counts as not yet seen, so a view shown again gets a picture without having been painted just
  // before.
  painted_ = -1;
  if (root_) root_->SetActive(true);
}

void ModelView::OnDisable() {
  if (root_) root_->SetActive(false);
}

void ModelView::OnDestroy() {
  if (root_) Destroy(root_.get());
}

void ModelView::LateTick() {
  if (!camera_ || Gpu::Headless()) return;
  // It was seen in the last picture, or has yet to be seen for the first time.
  bool seen = painted_ < 0 || painted_ == Renderer::pictures;
  bool due = seen && Clock::unscaledTime >= next_;
  camera_->SetEnabled(due);
  if (!due) return;
  glm::ivec2 size(glm::clamp(Rect()->Size() * Screen::Scale(), 8.0f, 2048.0f));
  // A new target is made only when the size in pixels changes, and the texture must follow it.
  if (!camera_->target || size != glm::ivec2(texture->Width(), texture->Height())) {
    camera_->target = std::make_shared<RenderTarget>(size.x, size.y);
    texture = camera_->target->GetTexture();
  }
  Aim(*camera_);
}

void ModelView::Aim(Camera& camera) {
  // The distance at which viewHeight fills the camera's angle: 4.4 units at 20 degrees give 2.2 /
  // tan(10°), about 12.5.
  float away = viewHeight * 0.5f / std::tan(glm::radians(camera.fieldOfView * 0.5f));
  glm::quat turn = Euler(tilt, 0, 0);
  glm::vec3 middle(0, viewHeight * 0.44f + lift, 0);
  camera.object->SetLocalRotation(turn);
  camera.object->SetLocalPosition(middle - turn * glm::vec3(0, 0, away));
}

void ModelView::Paint(Painter& painter) {
  if (!Rect()->WorldRect().Overlaps(Mask::ClipOf(object))) {  // scrolled out of sight
    painted_ = 0;
    return;
  }
  painted_ = Renderer::pictures;
  // Counted from here, since not every frame is drawn.
  if (camera_ && camera_->Enabled()) next_ = Clock::unscaledTime + interval;
  if (texture) RawImage::Paint(painter);
}

}  // namespace engine
