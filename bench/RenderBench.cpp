#include <benchmark/benchmark.h>

#include "engine/math/Rotation.h"
#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/Model.h"
#include "engine/render/Renderer.h"
#include "engine/scene/GameObject.h"
#include "engine/scene/World.h"
#include "engine/storage/Files.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Painter.h"

using namespace engine;

// A crowded fight on a map under a full interface, drawn offscreen. Needs the baked figures.
static void DrawFight(benchmark::State& state) {
  Files::Mount(Files::FindAboveProgram("build/baked"));
  Gpu::Start({.title = "benchmark", .hidden = true});
  auto* eye = GameObject::Create("camera");
  eye->Add<Camera>()->fieldOfView = 32;
  eye->SetLocalPosition({-8, 33, -25});
  eye->SetLocalRotation(Euler(48, 18, 0));
  if (!Instantiate("maps/Stage_1")) {
    state.SkipWithError("run `bake figures maps` first");
    return;
  }
  const char* kinds[] = {"Hero_pvp", "Mon_10001", "Mon_10102", "HERO_30005", "HERO_20007"};
  for (int i = 0; i < state.range(0); ++i) {
    auto* figure = Instantiate(std::string("figures/") + kinds[i % 5]);
    figure->SetLocalPosition({(i % 5 - 2) * 2.2f, 0, i / 5 * 3.2f - 7});
    figure->SetLocalRotation(Euler(0, i * 40.0f, 0));
  }
  auto* canvas = Canvas::Create("interface", 0);
  auto tile = std::make_shared<Texture>(Picture(32, 32, {43, 33, 64, 180}));
  for (int i = 0; i < 300; ++i) {
    auto* rect = RectTransform::Create("part", canvas->object);
    rect->SetAnchors({0, 0}, {0, 0});
    rect->anchoredPosition = {30.0f + i % 20 * 34, 30.0f + i / 20 * 34};
    rect->SetSize({30, 30});
    rect->object->Add<Image>()->picture = tile;
  }
  auto frame = [] {
    World::Step(1 / 30.0f);
    LayoutGroup::Pass();
    Renderer::DrawFrame();
    Painter::DrawCanvases();
    World::EndFrame();
    Gpu::Present();
  };
  for (int i = 0; i < 40; ++i) frame();  // until the detail has settled
  for (auto _ : state) frame();
  state.counters["quads"] = Painter::LastFrame().quads;
  state.counters["vertices"] = Renderer::LastFrame().vertices;
  state.counters["triangles"] = Renderer::LastFrame().triangles;
  World::Clear();
  Gpu::Stop();
}
BENCHMARK(DrawFight)->Arg(0)->Arg(10)->Arg(30)->Unit(benchmark::kMillisecond)->UseRealTime();
