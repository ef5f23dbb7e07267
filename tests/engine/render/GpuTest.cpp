/*
 * Draws a triangle over half of the picture and reads pixels back, from the screen and from a
 * RenderTarget, then makes similar calls headless, where it checks that sizes are still right.
 */
#include <gtest/gtest.h>

#include "engine/render/Gpu.h"

using namespace engine;

namespace {

// A triangle over the lower left half of what is drawn to.
void DrawHalf(const glm::vec3& colour) {
  Shader shader("half",
                "layout(location=0) in vec2 at; void main() { gl_Position = vec4(at, 0, 1); }",
                "uniform vec3 colour; out vec4 result; void main() { result = vec4(colour, 1); }");
  // Two floats make a vertex, hence a stride of 8 bytes.
  VertexBuffer triangle(8, {{0, 2, VertexBuffer::Kind::Float, 0}});
  const float corners[] = {-1, -1, 1, -1, -1, 1};
  triangle.SetVertices(corners, 3);
  shader.Use();
  shader.Set("colour", colour);
  triangle.Draw();
}

}  // namespace

TEST(GpuTest, DrawsOffscreenAndReadsTopRowFirst) {
  ASSERT_TRUE(Gpu::Start({.title = "test", .width = 64, .height = 32, .hidden = true}));
  DrawHalf({1, 0, 0});
  Picture screen = Gpu::ReadPixels();
  ASSERT_EQ(screen.width, 64);
  // Row 29 of 32 lies near the bottom, so this is the lower left corner and (61, 2) the upper
  // right one.
  EXPECT_EQ(screen.At(2, 29), glm::u8vec4(255, 0, 0, 255));
  EXPECT_EQ(screen.At(61, 2).r, 0);

  // A picture survives PNG, the texture and the target.
  auto texture = Texture::FromMemory(screen.EncodePng());
  ASSERT_TRUE(texture);
  EXPECT_EQ(texture->Height(), 32);
  RenderTarget target(16, 16);
  target.Bind();
  DrawHalf({0, 1, 0});
  EXPECT_EQ(target.ReadPixels().At(1, 14), glm::u8vec4(0, 255, 0, 255));
  // The screen is still red, so drawing to the target left it alone, and it can be read after the
  // target was bound.
  EXPECT_EQ(Gpu::ReadPixels().At(2, 29), glm::u8vec4(255, 0, 0, 255));
  Gpu::Stop();
}

TEST(GpuTest, HeadlessKeepsSizes) {
  ASSERT_TRUE(Gpu::Start({.width = 100, .height = 200, .headless = true}));
  auto texture = Texture::FromMemory(Picture(30, 20, {1, 2, 3, 255}).EncodePng());
  ASSERT_TRUE(texture);
  EXPECT_EQ(glm::ivec2(texture->Width(), texture->Height()), glm::ivec2(30, 20));
  EXPECT_EQ(RenderTarget(8, 9).ReadPixels().height, 9);
  DrawHalf({1, 1, 1});
  EXPECT_EQ(Gpu::Size(), glm::ivec2(100, 200));
  EXPECT_FALSE(Texture::FromMemory("no picture"));
}
