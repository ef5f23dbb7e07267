/*
 * Plays a script against the running game. LoadText turns the text into lines of words; Tick,
 * called once a frame, starts them in turn through Begin. A command either finishes at once or
 * leaves a Task, which Tick calls each frame until it answers true. Failures are thrown as
 * exceptions from the commands and tasks and caught in Tick, which knows the line. Conditions read
 * the game through Driver::Find and Driver::Compare. Progress, registered values and commands live
 * in the one State behind S().
 */
#include "engine/app/Driver.h"

#include <SDL_keyboard.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <random>
#include <sstream>

#include "engine/app/App.h"
#include "engine/app/Log.h"
#include "engine/input/Input.h"
#include "engine/input/Pick.h"
#include "engine/math/BigInteger.h"
#include "engine/math/EditDistance.h"
#include "engine/render/Gpu.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/text/Text.h"

namespace engine {

namespace {

// The number is the line in the script's text, from 1; the copies that a repeat makes keep it, so
// errors point to the source.
struct Line {
  int number;
  Driver::Words words;
};

// A command that takes more than one frame: called before each until it answers true.
using Task = std::function<bool()>;

// lines[next] is the one to start; the one under way is lines[next - 1]. An empty task means that
// no line is waiting. LoadText resets the script but leaves values and commands registered.
struct State {
  std::string name;
  std::vector<Line> lines;
  size_t next = 0;
  bool running = false;
  bool monkey = false;
  bool looksAway = false;
  Task task;
  std::map<std::string, Driver::Value, std::less<>> values;
  std::map<std::string, Driver::Command> commands;
};

// Built at the first call, so values and commands can be added even while other globals are being
// initialised.
State& S() {
  static State state;
  return state;
}

// Goes through the line character by character. A backslash takes the next character as it is,
// quotes keep spaces and # in a word, and `any` tells an empty quoted word from none: `type
// nameInput ""` gives three words, the last one empty.
Driver::Words Split(const std::string& line) {
  Driver::Words words;
  std::string word;
  bool quoted = false, any = false, escaped = false;
  for (char c : line) {
    if (!escaped && c == '\\') {
      escaped = true;
      continue;
    }
    if (std::exchange(escaped, false)) {
      word += c;
      any = true;
    } else if (c == '"') {
      quoted = !quoted;
      any = true;
    } else if (c == '#' && !quoted && word.empty()) {
      break;
    } else if (std::isspace(static_cast<unsigned char>(c)) && !quoted) {
      if (any) words.push_back(std::exchange(word, ""));
      any = false;
    } else {
      word += c;
      any = true;
    }
  }
  if (any) words.push_back(word);
  return words;
}

// Goes by exact spelling: "0.00" and "False" count as true.
bool Truthy(const std::string& text) {
  return !text.empty() && text != "0" && text != "false" && text != "null" && text != "0.0";
}

double Number(const std::string& text) {
  try {
    return std::stod(text);
  } catch (const std::exception&) {
    throw std::runtime_error("'" + text + "' is no number");
  }
}

std::string Word(const Driver::Words& words, size_t index, const char* what) {
  if (index < words.size()) return words[index];
  throw std::runtime_error(std::string("it needs ") + what);
}

// "s", "m", "h", "d", "w" behind a number.
double Duration(std::string text) {
  // Without a letter the number is in seconds; 1.5h is 1.5 * 3600 = 5400.
  double unit = 1;
  if (!text.empty() && std::isalpha(static_cast<unsigned char>(text.back()))) {
    static const std::map<char, double> units{
        {'s', 1}, {'m', 60}, {'h', 3600}, {'d', 86400}, {'w', 604800}};
    auto found = units.find(text.back());
    if (found == units.end()) throw std::runtime_error("units of time are s, m, h, d and w");
    unit = found->second;
    text.pop_back();
  }
  return Number(text) * unit;
}

std::vector<GameObject*> Pressable() {
  std::vector<GameObject*> found;
  for (auto* widget : World::FindAll<Selectable>())
    if (WhyNotPressable(widget->object).empty()) found.push_back(widget->object);
  return found;
}

std::string Nearest(std::string_view path) {
  auto name = path.substr(path.rfind('/') == path.npos ? 0 : path.rfind('/') + 1);
  auto all = Pressable();
  std::stable_sort(all.begin(), all.end(), [&](GameObject* a, GameObject* b) {
    return EditDistance(a->name, name) < EditDistance(b->name, name);
  });
  std::string text;
  for (size_t i = 0; i < all.size() && i < 12; ++i) text += "\n    " + all[i]->Path();
  return all.empty() ? "nothing can be pressed now" : "what can be pressed now:" + text;
}

GameObject* Widget(const std::string& path) {
  if (auto* object = FindByPath(path)) return object;
  throw std::runtime_error("there is no " + path + " on the screen; " + Nearest(path));
}

glm::vec2 Middle(GameObject* object) {
  auto* rect = object->Get<RectTransform>();
  if (!rect) throw std::runtime_error(object->Path() + " has no place on the screen");
  return rect->WorldRect().Center();
}

std::string Got(const std::string& path) {
  auto value = Driver::Find(path);
  return value ? path + " is " + *value : "there is no value " + path;
}

// `first` is where the condition starts. One word asks whether the value is truthy, three compare
// it. A value that leads nowhere makes it false whatever the operator, even !=, so `until` can
// wait for something that doesn't exist yet.
bool Holds(const Driver::Words& words, size_t first) {
  auto value = Driver::Find(Word(words, first, "a value"));
  if (!value) return false;
  if (words.size() == first + 1) return Truthy(*value);
  return Driver::Compare(*value, words[first + 1], Word(words, first + 2, "something to compare"));
}

void Shot(const std::string& file) {
  if (Gpu::Headless()) {
    LogWarning("there is no picture of a headless game: %s is left out", file.c_str());
    return;
  }
  // The script runs before the frame, so without this the picture would show whatever was drawn
  // earlier.
  App::Draw();
  const auto place = std::filesystem::absolute(file);  // from here, not from the data folder
  std::filesystem::create_directories(place.parent_path());
  if (!Gpu::ReadPixels().SavePng(place)) throw std::runtime_error("can't write " + file);
}

// The screen settles in the last second, for what comes next.
void LookAwayUntil(double end) { S().looksAway = Clock::unscaledTime < end - 1; }

// The words are copied because `within` and what follows it are cut off, and because the task
// outlives the call. The condition is tried before the clock, so one that comes true in the last
// frame still counts.
Task Until(const Driver::Words& given) {
  auto words = given;
  double seconds = 60;
  auto within = std::find(words.begin(), words.end(), "within");
  if (within != words.end()) {
    seconds = Duration(Word(words, size_t(within - words.begin()) + 1, "a time"));
    words.erase(within, words.end());
  }
  return [words, end = Clock::unscaledTime + seconds, seconds] {
    if (Holds(words, 1)) return true;
    if (Clock::unscaledTime < end) return false;
    throw std::runtime_error(Got(words[1]) + " after " + std::to_string(int(seconds)) + " s; " +
                             Nearest(""));
  };
}

// Samples the value at 0, step, 2 * step and so on; the first sample only has to exist, each later
// one must be greater than the one before. `rises user.coinN 5m 1h` looks at 0, 300 ... 3600 s, 13
// times. The end is checked only at a sample: with 5m and 12m the last is at 15 minutes.
Task Rises(const Driver::Words& words) {
  const std::string path = Word(words, 1, "a value");
  const double step = Duration(Word(words, 2, "a time")), end = Duration(Word(words, 3, "a time"));
  return
      [path, step, start = Clock::unscaledTime, next = 0.0, end, last = std::string()]() mutable {
        const double now = Clock::unscaledTime - start;
        // Stands before the early return, as Tick clears looksAway in each frame.
        LookAwayUntil(start + end);
        if (now < next) return false;
        const auto value = Driver::Find(path);
        if (!value || (!last.empty() && !Driver::Compare(*value, ">", last)))
          throw std::runtime_error(Got(path) + " after " + std::to_string(int(now)) + " s, as " +
                                   std::to_string(int(step)) + " s before");
        last = *value;
        next += step;
        return now >= end;
      };
}

// Takes eleven calls, one a frame: step 0 presses at the start, steps 1 to 10 move on by a tenth
// each, and step 10 also lets go. `drag listView 0 300` moves 30 units a frame.
Task Drag(const Driver::Words& words) {
  glm::vec2 from = Middle(Widget(Word(words, 1, "a widget")));
  glm::vec2 by(Number(Word(words, 2, "x")), Number(Word(words, 3, "y")));
  return [from, by, step = 0]() mutable {
    constexpr int kSteps = 10;
    if (step == 0) Input::PointerDown(from);
    Input::PointerMove(from + by * (float(step) / kSteps));
    if (step == kSteps) Input::PointerUp(from + by);
    return step++ == kSteps;
  };
}

// Every frame is drawn, as for somebody who looks on; `fps` and `memory` are true only then.
Task Watch(const Driver::Words& words) {
  return [end = Clock::unscaledTime + Duration(Word(words, 1, "a time"))] {
    App::Draw();
    Gpu::Present();
    return Clock::unscaledTime >= end;
  };
}

// A person waits while something still fades or slides in.
Task Tap(const std::string& path) {
  // Tries again each frame for up to 2 seconds. A success only notes the frame, and the task ends
  // once a later frame has come, so the next line sees what the press did.
  return [path, end = Clock::unscaledTime + 2, pressed = int64_t{-1}]() mutable {
    if (pressed >= 0) return Clock::frame > pressed;  // the press has been felt
    auto* object = FindByPath(path);
    std::string why = object ? PressObject(object) : "it isn't there";
    if (!why.empty())  // of several that are called so, the one that is on
      for (auto* other : Pressable())
        if (other->Path().ends_with("/" + path)) {
          why = PressObject(other);
          break;
        }
    if (why.empty())
      pressed = Clock::frame;
    else if (Clock::unscaledTime >= end)
      throw std::runtime_error(path + " can't be pressed: " + why + "; " + Nearest(path));
    return false;
  };
}

Task Hold(const Driver::Words& words) {
  glm::vec2 at = Middle(Widget(Word(words, 1, "a widget")));
  Input::PointerDown(at);
  return [at, end = Clock::unscaledTime + Duration(Word(words, 2, "a time"))] {
    if (Clock::unscaledTime < end) return false;
    Input::PointerUp(at);
    return true;
  };
}

// Mostly presses what can be pressed; now and then a spot at random, a drag or the back key.
Task Monkey(const Driver::Words& words) {
  double end = Clock::unscaledTime + Duration(Word(words, 1, "a time"));
  auto random = std::make_shared<std::mt19937>(words.size() > 2 ? unsigned(Number(words[2])) : 1u);
  return [end, random, next = 0.0, presses = std::map<std::string, int>()]() mutable {
    if (Clock::unscaledTime < next) return false;
    auto chance = [&](int of) { return int((*random)() % unsigned(of)); };
    next = Clock::unscaledTime + 0.1 + 0.1 * chance(15);
    // Of the 20 numbers, 0 is the back key, 1 and 2 are a tap at a random spot, 3 is a drag and
    // the other 16 press a widget.
    int kind = chance(20);
    if (kind == 0) {
      Input::Key(SDLK_ESCAPE);
    } else if (kind < 4) {
      glm::vec2 at(chance(int(Screen::Width())), chance(int(Screen::Height())));
      if (auto all = Pressable(); kind == 3 && !all.empty())  // sliders and lists want to be drawn
        at = Middle(all[size_t(chance(int(all.size())))]);
      Input::PointerDown(at);
      if (kind == 3) Input::PointerMove(at += glm::vec2(chance(800) - 400, chance(800) - 400));
      Input::PointerUp(at);
    } else if (auto all = Pressable(); !all.empty()) {
      // What was pressed least often, or a list of many like cells would hold it for an hour.
      std::string rarest;
      GameObject* object = nullptr;
      // Six draws, which may repeat, and the path pressed least wins; of equals the first drawn
      // stays. Reading a path that isn't in the map yet counts it as 0.
      for (int i = 0; i < 6; ++i) {
        GameObject* drawn = all[size_t(chance(int(all.size())))];
        const std::string path = drawn->Path();
        if (!object || presses[path] < presses[rarest]) object = drawn, rarest = path;
      }
      ++presses[rarest];
      PressObject(object);
      if (chance(4) == 0) PressObject(object);  // a nervous finger
    }
    // Reached only after an action, so a monkey may run over its time by about the last pause, at
    // most 1.5 seconds.
    S().monkey = Clock::unscaledTime < end;
    return !S().monkey;
  };
}

// Starts a line. Commands that are done at once come to the empty Task at the bottom, and Tick
// goes on to the next line in the same frame; the others return a Task. Built-in names are looked
// at first, so a command of the game can't replace one.
Task Begin(const Driver::Words& words) {
  const std::string& command = words[0];
  if (command == "try") return Begin(Driver::Words(words.begin() + 1, words.end()));
  if (command == "until") return Until(words);
  if (command == "rises") return Rises(words);
  if (command == "drag") return Drag(words);
  if (command == "hold") return Hold(words);
  if (command == "watch") return Watch(words);
  if (command == "monkey") return Monkey(words);
  if (command == "wait") {
    double end = Clock::unscaledTime + Duration(Word(words, 1, "a time"));
    return [end] {
      LookAwayUntil(end);
      return Clock::unscaledTime >= end;
    };
  }
  if (command == "speed") {
    App::SetSpeed(float(Number(Word(words, 1, "a number"))));
  } else if (command == "tap") {
    return Tap(Word(words, 1, "a widget"));
  } else if (command == "type") {
    auto* field = Widget(Word(words, 1, "an input field"))->GetInChildren<InputField>();
    if (!field) throw std::runtime_error(words[1] + " is no input field");
    field->Focus();
    field->SelectAll();
    field->TypeText(Word(words, 2, "a text"));
  } else if (command == "key") {
    auto key = Word(words, 1, "a key");
    Input::Key(key == "back" ? int(SDLK_ESCAPE) : SDL_GetKeyFromName(key.c_str()));
    // Waits for the next frame, so that the game has had one with the key before the next line
    // looks.
    return [frame = Clock::frame] { return Clock::frame > frame; };
  } else if (command == "shot") {
    Shot(Word(words, 1, "a file"));
  } else if (command == "print") {
    std::printf("%s\n", Got(Word(words, 1, "a value")).c_str());
    // Output to a pipe or file is buffered; without this it could come late, out of order with the
    // log on stderr.
    std::fflush(stdout);
  } else if (command == "expect") {
    if (!Holds(words, 1)) throw std::runtime_error(Got(words[1]));
  } else if (command == "return") {
    App::onReturn();
  } else if (command == "time") {
    const std::string to = Word(words, 1, "a time");
    double ahead;
    if (const auto colon = to.find(':'); colon != to.npos) {  // 12:00: on to that time of the day
      const double day = Number(to.substr(0, colon)) * 3600 + Number(to.substr(colon + 1)) * 60;
      // Forward by less than a day: at 13:00, `time 12:00` gives 43200 + 86400 - 46800 = 82800 s,
      // which is 23 hours; at 12:00 sharp it gives 0. The added day keeps the difference from
      // being negative.
      ahead = std::fmod(day + 86400 - std::fmod(Clock::Wall(), 86400), 86400);
    } else {
      ahead = Duration(to);
    }
    Clock::wallOffset = Clock::wallOffset + ahead;
  } else if (auto own = S().commands.find(command); own != S().commands.end()) {
    if (auto error = own->second(words); !error.empty()) throw std::runtime_error(error);
  } else {
    throw std::runtime_error("there is no such command");
  }
  return {};
}

}  // namespace

bool Driver::Load(const std::string& file) {
  std::ifstream in(file);
  if (!in || std::filesystem::is_directory(file)) {
    LogError("can't read the script %s", file.c_str());
    return false;
  }
  std::stringstream text;
  text << in.rdbuf();
  LoadText(file, text.str());
  return true;
}

void Driver::LoadText(const std::string& name, const std::string& text) {
  auto& s = S();
  s.name = name;
  s.lines.clear();
  s.next = 0;
  s.task = {};
  s.running = true;
  std::stringstream in(text);
  std::string line;
  size_t block = 0;  // where `repeat 12` began; `end` writes its lines out
  int times = 0;
  for (int number = 1; std::getline(in, line); ++number) {
    auto words = Split(line);
    if (words.empty()) continue;
    if (words[0] == "repeat" && words.size() > 1) {
      block = s.lines.size();
      times = std::atoi(words[1].c_str());
    } else if (words[0] == "end") {
      // Copied first, since inserting into s.lines can move the elements being read. The block
      // already stands there once, so `repeat 3` adds two copies. There is one block and one
      // count, so repeats don't nest.
      const std::vector<Line> lines(s.lines.begin() + ptrdiff_t(block), s.lines.end());
      for (; times > 1; --times) s.lines.insert(s.lines.end(), lines.begin(), lines.end());
    } else {
      s.lines.push_back({number, std::move(words)});
    }
  }
}

bool Driver::Running() { return S().running; }
bool Driver::StaysOn() { return S().monkey; }
bool Driver::LooksAway() { return S().looksAway && !isPlayed; }

void Driver::Tick() {
  auto& s = S();
  s.looksAway = false;
  try {
    while (true) {
      if (s.task) {
        if (!s.task()) return;
        s.task = {};
      }
      if (s.next == s.lines.size()) return App::Quit();
      s.task = Begin(s.lines[s.next++].words);
    }
  } catch (const std::exception& error) {
    // `next` was moved on before Begin ran, so the failing line is the one before it, whether
    // Begin or its task threw.
    const auto& line = s.lines[s.next - 1];
    std::string text;
    for (auto& word : line.words) text += (text.empty() ? "" : " ") + word;
    if (line.words[0] == "try") {  // what may fail
      std::printf("%s: %s\n", text.c_str(), error.what());
      s.task = {};
      // The script goes on with the following line in the next frame.
      return;
    }
    LogError("%s:%d: %s: %s", s.name.c_str(), line.number, text.c_str(), error.what());
    if (!Gpu::Headless()) {
      App::Draw();
      Gpu::ReadPixels().SavePng("failed.png");
    }
    App::Quit(1);
    // Comes last, as `line` refers into s.lines. With nothing left, IsCutShort won't report the
    // same end a second time.
    s.lines.clear();
    s.next = 0;
    s.task = {};
  }
}

bool Driver::IsCutShort() {
  const auto& s = S();
  if (!s.running || (!s.task && s.next == s.lines.size())) return false;
  // Names the line under way, or the first one if none was started yet.
  LogError("%s:%d: the game ended before this did", s.name.c_str(),
           s.lines[std::max<size_t>(s.next, 1) - 1].number);
  return true;
}

void Driver::AddValue(const std::string& name, Value value) { S().values[name] = std::move(value); }
void Driver::AddCommand(const std::string& name, Command command) {
  S().commands[name] = std::move(command);
}

// Looks through the built-in names, then registered values, then widgets, so a value hides a
// widget whose path starts with the same name. `user.items[0]` asks the value `user` for
// `items[0]`; `list[0].x` asks `list` for `[0].x`, with the bracket kept.
std::optional<std::string> Driver::Find(std::string_view path) {
  if (path == "fps") return std::to_string(App::FramesPerSecond());
  if (path == "scene") return World::Scene();
  if (path == "pressable") {
    std::string all;
    for (auto* object : Pressable()) all += "\n    " + object->Path();
    return all;
  }
  auto end = path.find_first_of(".[");
  auto found = S().values.find(path.substr(0, end));
  if (found == S().values.end()) {
    if (constexpr std::string_view kText = ".text"; path.ends_with(kText)) {
      auto* object = FindByPath(path.substr(0, path.size() - kText.size()));
      const auto* label = object ? object->GetInChildren<Text>(true) : nullptr;
      return label ? std::optional(std::string(label->text)) : std::nullopt;
    }
    // A widget's name stands for whether it is shown.
    if (auto* object = FindByPath(path)) return object->Active() ? "true" : "false";
    return std::nullopt;
  }
  auto rest = end == path.npos ? std::string_view() : path.substr(end);
  if (rest.starts_with('.')) rest.remove_prefix(1);
  return found->second(rest);
}

// Whole numbers compare as BigInteger, since a double can't tell 9007199254740993 from
// 9007199254740992; other numbers compare as doubles, so 1e3 equals 1000; anything else compares
// as text, where "10a" comes before "9".
bool Driver::Compare(const std::string& left, const std::string& op, const std::string& right) {
  if (op == "contains") return left.find(right) != left.npos;
  int order;
  auto whole = [](const std::string& text) {
    size_t start = text.starts_with('-') ? 1 : 0;
    return text.size() > start && text.find_first_not_of("0123456789", start) == text.npos;
  };
  char *leftEnd, *rightEnd;
  // An end pointer at the terminator means that the whole text was a number. Empty text leaves it
  // there too, hence the tests for empty below.
  double l = std::strtod(left.c_str(), &leftEnd), r = std::strtod(right.c_str(), &rightEnd);
  if (whole(left) && whole(right)) {
    order = BigInteger(left).compare(BigInteger(right));
  } else if (!left.empty() && !right.empty() && !*leftEnd && !*rightEnd) {
    order = l < r ? -1 : l > r;
  } else {
    order = left.compare(right);
  }
  if (op == "==") return order == 0;
  if (op == "!=") return order != 0;
  if (op == "<") return order < 0;
  if (op == "<=") return order <= 0;
  if (op == ">") return order > 0;
  if (op == ">=") return order >= 0;
  throw std::runtime_error("comparisons are == != < <= > >= and contains");
}

}  // namespace engine
