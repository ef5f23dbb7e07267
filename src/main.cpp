/*
 * Turns the command line into settings, locks the data folder, and then becomes either a bare
 * server or the game. Parse fills Arguments, and main picks the data folder before it asks for a
 * path or a lock. A game without a given server address starts one in its own process and hands
 * that Url on, so that Game::Start sees no difference between the two. When the start fails, a
 * window still opens to tell the player, unless the run is headless or scripted.
 */
#include <malloc.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <string>
#include <string_view>

#include "engine/app/App.h"
#include "engine/app/Device.h"
#include "engine/app/Log.h"
#include "engine/math/Random.h"
#include "engine/storage/Files.h"
#include "game/Game.h"
#include "game/SplashUI.h"
#include "localserver/LocalServer.h"
#include "network/Device.h"

namespace {

constexpr const char* kHelp =
    R"(gravenmire: an idle role-playing game.

  --script FILE    plays the commands of FILE (the README tells where they are listed)
  --headless       without a window, as fast as it can
  --speed N        how fast game time runs
  --data DIR       keeps all that the player has in DIR
  --seed N         fixes every random draw
  --server URL     plays on that server in place of the built-in one
  --serve PORT     is only the server, for this machine; ADDRESS:PORT lets others in (0.0.0.0: all)
  --notch TOP,BOTTOM  keeps the screen's upper and lower TOP and BOTTOM percent free
)";

struct Arguments {
  engine::App::Options app{.title = "Gravenmire", .icon = "app"};
  std::string data, server, serveAddress = "127.0.0.1";
  // Below 0 means that no server was asked for; 0 itself still counts as --serve.
  int servePort = -1;
  bool help = false;
};

// Takes digits only, so a sign, a point or an exponent is refused. The comparison is made in
// double, where a very long number just becomes huge: 70000 fails against 65535, and so do a
// hundred nines.
bool IsNumber(const char* text, double most) {
  const std::string_view digits = text;
  return !digits.empty() && digits.find_first_not_of("0123456789") == digits.npos &&
         std::strtod(text, nullptr) <= most;
}

// The result is false each time, so that Parse can report and fail in one statement.
bool Refuse(const char* fault, const std::string& word) {
  std::fprintf(stderr, "%s: %s\n\n", fault, word.c_str());
  return false;
}

// False when the arguments make no sense.
bool Parse(int count, char** values, Arguments& into) {
  for (int i = 1; i < count; ++i) {
    const std::string name = values[i];
    if (name == "--headless") {
      into.app.headless = true;
      continue;
    }
    if (name == "--help" || name == "-h") {
      into.help = true;
      continue;
    }
    // Names are checked before the value is fetched, so an unknown last word is called unknown and
    // not short of a value. The last else below stands for --notch: a name added here needs a
    // branch of its own before it.
    constexpr std::string_view withValue[] = {"--script", "--speed", "--data", "--seed",
                                              "--server", "--serve", "--notch"};
    if (std::ranges::find(withValue, name) == std::end(withValue))
      return Refuse("unknown option", name);
    if (i + 1 == count) return Refuse("this needs a value", name);
    const char* value = values[++i];
    if (name == "--script")
      into.app.script = value;
    else if (name == "--speed") {
      // Text without a number reads as 0 and fails the same test as a plain 0; infinity and NaN
      // fail the first half.
      into.app.speed = std::strtof(value, nullptr);
      if (!std::isfinite(into.app.speed) || into.app.speed <= 0)
        return Refuse("no speed above 0", value);
    } else if (name == "--data")
      into.data = value;
    else if (name == "--seed") {
      // 1e19 lies below the largest 64-bit number, about 1.8e19, so the conversion can't overflow.
      if (!IsNumber(value, 1e19)) return Refuse("no whole number", value);
      engine::Random::Seed(std::strtoull(value, nullptr, 10));
    } else if (name == "--server")
      into.server = value;
    else if (name == "--serve") {
      // The last colon parts address and port, since IPv6 has colons of its own: [::1]:8080 gives
      // [::1] and 8080, while 8080 alone keeps the default address.
      const char* colon = std::strrchr(value, ':');
      const char* port = colon ? colon + 1 : value;
      if (!IsNumber(port, 65535)) return Refuse("no port", value);
      if (colon) {
        std::string address(value, colon);
        const bool isIPv6 = address.starts_with('[') && address.ends_with(']');
        if (isIPv6) address = address.substr(1, address.size() - 2);
        if (address.empty() || (!isIPv6 && address.find(':') != address.npos))
          return Refuse("no address (IPv6 stands in brackets, [::]:PORT)", value);
        into.serveAddress = address;
      }
      into.servePort = std::atoi(port);
    } else {
      float top = 0, bottom = 0;
      // One number is enough: "5" leaves bottom at 0. The test is written as a negation so that
      // NaN is refused too.
      const bool isRead = std::sscanf(value, "%f,%f", &top, &bottom) > 0;
      if (!isRead || !(top >= 0 && bottom >= 0 && top + bottom < 100))
        return Refuse("no percentages of one screen", value);
      // Fractions of the height, counted from below: "10,5" keeps 0.05 to 0.9.
      engine::SetSafeArea({{0, bottom / 100}, {1, 1 - top / 100}});
    }
  }
  return true;
}

}  // namespace

int main(int count, char** values) {
  // Large blocks that served for a moment, such as pictures on their way to the screen, go back to
  // the system at once, and the drawing threads share their heaps. What each frame takes and gives
  // back stays.
  mallopt(M_MMAP_THRESHOLD, 4 << 20);
  mallopt(M_TRIM_THRESHOLD, 16 << 20);
  mallopt(M_ARENA_MAX, 2);
  Arguments arguments;
  if (!Parse(count, values, arguments)) {
    std::fputs(kHelp, stderr);
    return 2;
  }
  if (arguments.help) {
    std::fputs(kHelp, stdout);
    return 0;
  }
  const bool isSeen = std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY");
  if (!isSeen && !std::getenv("SDL_VIDEODRIVER") && !arguments.app.headless &&
      arguments.app.script.empty() && arguments.servePort < 0) {
    std::fputs("There is no display. Give --script FILE to play offscreen.\n", stderr);
    return 1;
  }
  // Has to come before DataPath and the locks, or they would use another folder.
  if (!arguments.data.empty()) engine::Files::SetDataFolder(arguments.data);
  const std::string baked = engine::Files::FindAboveProgram("build/baked");
  const std::string serverData = engine::Files::DataPath("server");
  const std::string running =
      "can't start: the game or its server is already running on this data folder";
  // Two servers would undo each other's work. A game that plays elsewhere may be beside one.
  const bool isServer = arguments.servePort >= 0;
  // The order matters: a game that plays on another server never reaches the Lock call, and so
  // leaves that lock to a server beside it.
  const bool mayServe =
      (!isServer && !arguments.server.empty()) || engine::Files::Lock("server/lock");
  if (isServer) {
    if (mayServe)
      return ServeForever(arguments.servePort, serverData, baked, arguments.serveAddress);
    engine::LogError(running);
    return 1;
  }

  // Lives until main returns, so it outlasts App::Stop.
  LocalServer server;
  std::string refusal;
  // A second lock, for the game itself; it is tried only when the first question is settled.
  const bool isAlone = mayServe && engine::Files::Lock("lock");
  try {
    // The result is dropped. An exception from here becomes a refusal, as one from the server
    // does.
    if (isAlone) DeviceId();
    if (isAlone && arguments.server.empty()) {
      server.Start({.dataFolder = serverData, .bakedFolder = baked});
      arguments.server = server.Url();
      SplashUI::copyUsed = server.CopyUsed();
    }
  } catch (const std::exception& error) {
    refusal = error.what() + engine::Files::WhyNotWritable();
  }
  const bool canPlay = isAlone && refusal.empty();
  if (!canPlay) {
    engine::LogError(isAlone ? "can't start: " + refusal : running);
    // A run without a person ends here with status 1 in place of a window that tells why.
    if (arguments.app.headless || !arguments.app.script.empty()) return 1;
  }
  if (!engine::App::Start(arguments.app)) return 1;
  if (canPlay)
    Game::Start(arguments.server);
  else
    Game::Refuse(refusal);
  const int status = engine::App::Run();
  engine::App::Stop();
  return status;
}
