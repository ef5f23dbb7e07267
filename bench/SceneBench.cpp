/*
 * Measures what a frame of the scene costs with many ticking components and with many sleeping
 * routines, without drawing. PlainVirtualCalls makes as many bare virtual calls for comparison.
 * The world is shared by the whole program, so the benchmarks that use it clear it before and
 * after.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

constexpr int kCount = 10000;

// Two kinds, as a single one would be found out by the compiler and inlined.
struct Plain {
  virtual ~Plain() = default;
  virtual void Tick() = 0;
  int count = 0;
};
struct One : Plain {
  void Tick() override { benchmark::DoNotOptimize(++count); }
};
struct Two : Plain {
  void Tick() override { benchmark::DoNotOptimize(count += 2); }
};

class Ticking : public Component {
 public:
  void Tick() override { benchmark::DoNotOptimize(++count); }
  int count = 0;
};

class Host : public Component {};

void Frame() {
  World::Step(1.0f / 30);
  World::EndFrame();
}

// The floor that ticking components are measured against.
void PlainVirtualCalls(benchmark::State& state) {
  std::vector<std::unique_ptr<Plain>> all;
  // A single Two among 9999 Ones is enough to give the calls below two possible targets.
  for (int i = 0; i < kCount; ++i)
    all.push_back(i ? std::unique_ptr<Plain>(new One) : std::make_unique<Two>());
  for (auto _ : state)
    for (auto& one : all) one->Tick();
}
BENCHMARK(PlainVirtualCalls);

void TickingComponents(benchmark::State& state) {
  World::Clear();
  for (int i = 0; i < kCount; ++i) GameObject::Create("one")->Add<Ticking>();
  // One frame untimed, so that work done only in the first one stays out of the figure.
  Frame();
  for (auto _ : state) Frame();
  World::Clear();
}
BENCHMARK(TickingComponents);

// At 1/30 s a frame this wait would take 3e10 frames, so sleeping routines are measured and not
// resumed ones.
Routine WaitsForEver() {
  while (true) co_await WaitSeconds{1e9};
}

void WaitingRoutines(benchmark::State& state) {
  World::Clear();
  auto* host = GameObject::Create("host")->Add<Host>();
  for (int i = 0; i < 1000; ++i) host->StartRoutine(WaitsForEver());
  for (auto _ : state) Frame();
  World::Clear();
}
BENCHMARK(WaitingRoutines);

}  // namespace
