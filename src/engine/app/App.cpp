/*
 * Starts the engine's parts, runs the main loop and shuts them down again. Start must succeed
 * before Run, and Stop comes after it. Run has two ways to pass time: a simulated game takes fixed
 * steps as fast as it can, without pictures, while a real one follows the clock, splits long
 * frames and sleeps. Both go through Frame, which keeps the order of input, replies, world, layout
 * and drawing. Quit only sets a flag, so a frame under way is finished first.
 */
#include "engine/app/App.h"

#include <SDL.h>

#include <chrono>
#include <csignal>
#include <thread>

#include "engine/app/Driver.h"
#include "engine/app/Log.h"
#include "engine/audio/Audio.h"
#include "engine/input/Input.h"
#include "engine/net/Http.h"
#include "engine/render/Gpu.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "engine/storage/Files.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Screen.h"
#include "engine/ui/draw/Painter.h"
#include "engine/ui/draw/Sprites.h"

namespace engine {

namespace {

using SteadyClock = std::chrono::steady_clock;

constexpr int kUnwatchedLoops = 10;  // a second, each of several frames

App::Options options;
int frameRate = 30;
bool quitting = false;
int exitStatus = 0;
float framesPerSecond = 0;
bool minimised = false;
bool isWatched = true;  // by somebody who expects more than a picture now and then
// A signal handler may do little more than set a flag of this type; Run looks at it on each pass.
volatile std::sig_atomic_t interrupted = 0;

double Seconds(SteadyClock::duration time) { return std::chrono::duration<double>(time).count(); }

void HandleEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    switch (event.type) {
      case SDL_QUIT:
        App::Quit();
        break;
      case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Screen::SetPixels(Gpu::Size());
        // The assignment notes the state and hands it on in one go; the line for sound below reads
        // it.
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) World::Pause(minimised = true);
        if (event.window.event == SDL_WINDOWEVENT_RESTORED) World::Pause(minimised = false);
        Audio::Get().Mute(minimised);
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) App::onLeave();
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) App::onReturn();
        break;
      default:
        Input::Handle(event);
    }
  }
}

bool IsPictureDue(SteadyClock::time_point now) {
  static SteadyClock::time_point last;
  // A finger on the screen makes a picture due on every pass, whatever the interval.
  const bool isDue = Seconds(now - last) >= App::pictureInterval || !Input::Touches().empty();
  if (minimised || !isDue) return false;
  // Only a picture that will be drawn starts the interval anew.
  last = now;
  return true;
}

// A simulated frame may stand for more time than it takes, but a server's answer takes its real
// time: what is under way gets the chance to arrive within the frame that it belongs to.
void WaitForReplies(float delta) {
  if (Http::RunningCount() > 0) Http::PollUntilIdle(delta);
}

}  // namespace

bool App::Start(const Options& given) {
  options = given;
  quitting = false;
  exitStatus = 0;
  std::signal(SIGINT, [](int) { interrupted = 1; });
  std::signal(SIGTERM, [](int) { interrupted = 1; });
  std::signal(SIGHUP, [](int) { interrupted = 1; });  // the terminal was closed
  if (!Gpu::Start({.title = options.title, .headless = options.headless})) return false;
  Screen::SetPixels(Gpu::Size());
  if (const Sprite* icon = options.headless ? nullptr : Sprites::Find(options.icon))
    if (const auto picture = Picture::Decode(Files::ReadResource(icon->file).value_or("")))
      Gpu::SetIcon(*picture);
  if (!options.script.empty() && !Driver::Load(options.script)) return false;
  // A simulated game doesn't open the sound at all, and for a real one its failure is only a
  // warning.
  if (!Simulated() && !Audio::Get().Open())
    LogWarning("it plays without sound: %s", SDL_GetError());
  return true;
}

void App::Stop() {
  // Listeners may still send requests here, which then get up to 5 seconds to finish. The world is
  // cleared while sound and renderer are still there.
  onQuit();
  Http::PollUntilIdle(5);  // a last save
  World::Clear();
  Audio::Get().Close();
  Renderer::Stop();
  Gpu::Stop();
}

void App::Quit(int status) {
  // A driver that stays on holds back an ordinary quit, but not a failure or a signal.
  if (Driver::StaysOn() && !status && !interrupted) return;
  quitting = true;
  // A later quit with status 0 doesn't wipe out a failure noted before.
  if (status) exitStatus = status;
}
bool App::Quitting() { return quitting; }

// Run divides by the rate, so it is kept at 1 or more.
void App::SetFrameRate(int rate) { frameRate = std::max(rate, 1); }
void App::SetSpeed(float speed) { options.speed = speed; }
float App::FramesPerSecond() { return framesPerSecond; }

bool App::Simulated() {
  if (options.headless) return true;
  // SDL gives null here as long as no video driver is initialised, which counts as not simulated.
  const char* driver = SDL_GetCurrentVideoDriver();
  return Driver::Running() && driver && std::string(driver) == "offscreen";
}

void App::Draw() {
  Renderer::DrawFrame();
  Painter::DrawCanvases();
}

void App::Frame(float delta, bool draw) {
  Input::Update();
  Http::Poll();
  World::Step(delta);
  // Somebody who watches gets a layout in each frame, even in those that aren't drawn.
  if (draw || isWatched) LayoutGroup::Pass();
  if (draw) Draw();
  World::EndFrame();
  Audio::Get().Tick(delta);
}

int App::Run() {
  auto last = SteadyClock::now();
  while (!quitting) {
    if (interrupted) Quit();
    if (!options.headless) HandleEvents();
    if (Driver::Running()) Driver::Tick();
    const auto start = SteadyClock::now();
    const double passed = Seconds(start - last);
    last = start;
    // A running average that takes a tenth of the difference: from 30, a pass of 25 ms, or 40 a
    // second, leads to 31. A pass of no length is left out, as it would divide by zero.
    if (passed > 0) framesPerSecond += (float(1 / passed) - framesPerSecond) * 0.1f;
    if (Simulated()) {
      const float delta = 1.0f / float(frameRate);
      isWatched = !Driver::LooksAway();
      Frame(delta, false);
      WaitForReplies(delta);
      // Adds the simulated time less the real time spent: a step of 33 ms that took 5 ms moves the
      // offset on by 28 ms.
      Clock::wallOffset = Clock::wallOffset + delta - Seconds(SteadyClock::now() - start);
      continue;
    }
    // After a long stop the game goes on where it was.
    float delta = float(std::min(passed, 0.25)) * options.speed;
    const float step = 1.0f / float(frameRate);
    // At 30 frames a second, a delta of 0.25 s becomes six undrawn steps of a thirtieth and a last
    // frame of 0.05 s. The world thus isn't stepped by more than two steps at once, unless
    // quitting cuts the loop short.
    for (; delta > 2 * step && !quitting; delta -= step) Frame(step, false);
    const bool draw = IsPictureDue(start);
    Frame(delta, draw);
    if (draw) Gpu::Present();
    // Settled after the frame, so it counts for the frames of the next pass.
    isWatched = !minimised && (pictureInterval == 0 || !Input::Touches().empty());
    const int loops = isWatched ? frameRate : kUnwatchedLoops;
    // Counted from the start of the pass, so the work done is part of the wait. When it took
    // longer, the sleep returns at once.
    const auto due = start + std::chrono::duration_cast<SteadyClock::duration>(
                                 std::chrono::duration<double>(1.0 / loops));
    std::this_thread::sleep_until(due);
  }
  // A run that the driver reports as cut short must not look like a success, but a status already
  // set is kept.
  if (!exitStatus && Driver::IsCutShort()) exitStatus = 1;
  return exitStatus;
}

}  // namespace engine
