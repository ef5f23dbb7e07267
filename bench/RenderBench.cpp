#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <vector>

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
#include "engine/ui/draw/Painter.h"
#include "engine/ui/template/Recipe.h"
#include "engine/ui/template/Template.h"

using namespace engine;

static void Frame() {
  World::Step(1 / 30.0f);
  LayoutGroup::Pass();
  Renderer::DrawFrame();
  Painter::DrawCanvases();
  World::EndFrame();
  Gpu::Present();
}

static double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

// What no picture of that size can do without: it is cleared, and covered once.
static void DrawOnePicture(benchmark::State& state) {
  Gpu::Start({.title = "benchmark", .hidden = true});
  GameObject::Create("camera")->Add<Camera>();
  auto* canvas = Canvas::Create("interface", 0);
  RectTransform::Create("all", canvas->object)->object->Add<Image>()->picture =
      std::make_shared<Texture>(Picture(720, 1280, {43, 33, 64, 255}));
  for (auto _ : state) Frame();
  World::Clear();
  Gpu::Stop();
}
BENCHMARK(DrawOnePicture)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime()->UseRealTime();

static void AddFighters(int count) {
  const char* kinds[] = {"Hero_pvp", "Mon_10001", "Mon_10102", "HERO_30005", "HERO_20007"};
  for (int i = 0; i < count; ++i) {
    auto* figure = Instantiate(std::string("figures/") + kinds[i % 5]);
    figure->SetLocalPosition({(i % 5 - 2) * 2.2f, 0, i / 5 * 3.2f - 7});
    figure->SetLocalRotation(Euler(0, i * 40.0f, 0));
  }
}

// The game's view of the road, drawn offscreen.
static void StartPicture() {
  Files::Mount(Files::FindAboveProgram("build/baked"));
  Gpu::Start({.title = "benchmark", .hidden = true});
  auto* eye = GameObject::Create("camera");
  eye->Add<Camera>()->fieldOfView = 32;
  eye->SetLocalPosition({-8, 33, -25});
  eye->SetLocalRotation(Euler(48, 18, 0));
}

// A crowded fight on a map under the whole main screen, drawn offscreen. Needs the baked figures.
static void DrawFight(benchmark::State& state) {
  StartPicture();
  if (!Instantiate("maps/Stage_1")) {
    state.SkipWithError("run `bake figures maps` first");
    return;
  }
  AddFighters(int(state.range(0)));
  auto* canvas = Canvas::Create("interface", 0);
  RecipeRun::onlyWidgets = true;
  for (const char* screen : {"GameUI", "UpgradeTabContent"})
    if (!Template::Instantiate(screen, canvas->object)) return state.SkipWithError(screen);
  for (int i = 0; i < 80; ++i) Frame();  // until the detail has settled
  const double before = ThreadSeconds();
  int frames = 0;
  for (auto _ : state) Frame(), ++frames;
  // On a machine with nothing else to do a frame takes about this and an equal share of the rest
  // for each core.
  state.counters["mainThreadMs"] = (ThreadSeconds() - before) * 1000 / frames;
  state.counters["quads"] = Painter::LastFrame().quads;
  state.counters["vertices"] = Renderer::LastFrame().vertices;
  state.counters["triangles"] = Renderer::LastFrame().triangles;
  World::Clear();
  Gpu::Stop();
}
BENCHMARK(DrawFight)
    ->Arg(0)
    ->Arg(10)
    ->Arg(30)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

// Ten changes of stages under the running picture. What the player notices is the longest frame
// against the usual one. Needs the baked maps.
static void NextStage(benchmark::State& state) {
  StartPicture();
  auto* canvas = Canvas::Create("interface", 0);
  RecipeRun::onlyWidgets = true;
  Template::Instantiate("GameUI", canvas->object);
  GameObject* map = Instantiate("maps/Stage_6");
  if (!map) return state.SkipWithError("run `bake figures maps` first");
  AddFighters(15);
  for (int i = 0; i < 80; ++i) Frame();  // until the detail has settled
  std::vector<double> frames;
  double work = 0;  // of the main thread: what a busy machine leaves alone
  for (auto _ : state)
    for (int i = 0; i < 300; ++i) {
      const auto start = std::chrono::steady_clock::now();
      const double before = ThreadSeconds();
      // As the fight does it: the old one goes a frame before the new one comes. Every second one
      // is in another world.
      const std::string next = "maps/Stage_" + std::to_string(6 + i / 60 % 2);
      if (i % 30 == 1) Texture::Expect(next + ".jpg");
      if (i % 30 == 10) Destroy(map);
      if (i % 30 == 11) map = Instantiate(next);
      Frame();
      work = std::max(work, (ThreadSeconds() - before) * 1000);
      frames.push_back(
          std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start)
              .count());
    }
  std::sort(frames.begin(), frames.end());
  state.counters["medianMs"] = frames[frames.size() / 2];
  state.counters["longestMs"] = frames.back();
  state.counters["longestMainThreadMs"] = work;
  state.counters["longestByMedian"] = frames.back() / frames[frames.size() / 2];
  World::Clear();
  Gpu::Stop();
}
BENCHMARK(NextStage)->Unit(benchmark::kMillisecond)->UseRealTime()->Iterations(1);
