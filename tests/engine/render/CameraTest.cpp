/*
 * Draws one small white sprite in a hidden window and looks for it in the picture at the place
 * Camera::WorldToScreen has computed, in perspective and orthographic view. It then moves the
 * sprite to another layer and expects a black picture.
 */
#include <gtest/gtest.h>

#include "engine/math/Rotation.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/Renderer.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/scene/Layers.h"
#include "engine/scene/World.h"

using namespace engine;

// What is drawn and what is computed agree, x goes to the right, and layers are kept apart.
TEST(CameraTest, PlacesAreWhereTheyAreDrawn) {
  World::Clear();
  ASSERT_TRUE(Gpu::Start({.title = "test", .width = 720, .height = 1280, .hidden = true}));
  auto* eye = GameObject::Create("camera");
  auto* camera = eye->Add<Camera>();
  camera->fieldOfView = 32;
  camera->orthographicSize = 8;
  camera->background = {0, 0, 0, 1};
  eye->SetLocalPosition({2, 20, -18});
  eye->SetLocalRotation(Euler(48, 0, 0));

  auto* mark = GameObject::Create("mark")->Add<SpriteRenderer>();
  mark->texture = std::make_shared<Texture>(Picture(8, 8, {255, 255, 255, 255}));
  mark->pixelsPerUnit = 16;
  mark->billboard = true;
  for (bool flat : {false, true}) {
    camera->orthographic = flat;
    for (glm::vec3 place : {glm::vec3(4, 0, 1), glm::vec3(3, 2, 5)}) {
      mark->object->SetLocalPosition(place);
      glm::vec3 at = camera->WorldToScreen(place);
      // Both places have an x beyond the camera's 2, so they belong right of the middle of 720.
      EXPECT_GT(at.x, 360);
      Renderer::DrawFrame();
      Picture picture = Gpu::ReadPixels();
      // Screen places count y from the bottom, the picture's rows from the top.
      EXPECT_EQ(picture.At(int(at.x), 1279 - int(at.y)).r, 255);
      // The mirrored column must be black, which a flipped x would fail.
      EXPECT_EQ(picture.At(719 - int(at.x), 1279 - int(at.y)).r, 0);
    }
  }
  SetLayer(mark->object, LayerOf("elsewhere"));
  Renderer::DrawFrame();
  Picture picture = Gpu::ReadPixels();
  int lit = 0;
  for (int y = 0; y < 1280; ++y)
    for (int x = 0; x < 720; ++x) lit += picture.At(x, y).r > 0;
  EXPECT_EQ(lit, 0);
  World::Clear();
  Gpu::Stop();
}
