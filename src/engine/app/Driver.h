#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Plays the game from a script, one command a line, `#` starts a comment, \" is a quote in a word:
//
//   until data.isDataLoaded within 30   waits (at most 60 game seconds unless told)
//   until user.currentStage >= 5
//   wait 30                             game seconds
//   rises user.coinN 5m 1h              for an hour it is more every five minutes
//   watch 5                             the same, drawing every frame: for fps and memory
//   speed 100                           how fast game time runs when somebody looks on
//   tap upgradeTab/items[0]/coinUpBtn   presses a widget as a finger would
//   hold upgradeTab/items[0]/coinUpBtn 3
//   drag listView 0 300                 from its middle by x and y units, upwards is plus
//   type nameInput "Ann"
//   key back
//   shot pictures/upgrade.png           what the screen shows now; `wait 2` lets the fade go
//   print user.currentStage
//   expect user.coinN > 1000            == != < <= > >= contains
//   expect titleText.text == Shop       what a widget says
//   return                              looks at the window again, back from a browser's page
//   time +1d                            moves the clock: s, m, h, d, w
//   monkey 600 7                        taps at random for 600 game seconds; 7 is the seed
//
// The game adds values and commands of its own. A line that fails ends the program with status 1
// and says what is there instead.
class Driver {
 public:
  using Words = std::vector<std::string>;
  // The text of the value at the rest of the path; nothing when it leads nowhere.
  using Value = std::function<std::optional<std::string>(std::string_view rest)>;
  // Answers what went wrong, or nothing.
  using Command = std::function<std::string(const Words& words)>;

  static bool Load(const std::string& file);
  static void LoadText(const std::string& name, const std::string& text);
  static bool Running();
  static void Tick();  // before each frame
  // The game ended before the last line did, which is logged.
  static bool IsCutShort();
  // A monkey plays: it finds the way out, and isn't let go.
  static bool StaysOn();
  // Only time passes, in a long `wait` or `rises`: the screen needn't be in order.
  static bool LooksAway();
  static inline bool isPlayed = false;  // something taps meanwhile, and needs the screen in order

  static void AddValue(const std::string& name, Value value);
  static void AddCommand(const std::string& name, Command command);

  static std::optional<std::string> Find(std::string_view path);
  static bool Compare(const std::string& left, const std::string& op, const std::string& right);
};

}  // namespace engine
