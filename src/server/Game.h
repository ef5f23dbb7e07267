#pragma once

#include <string>

// The game's scenes, and what the play driver may ask of it.
class Game {
 public:
  // Opens the first scene; `serverUrl` is where the game server answers.
  static void Start(const std::string& serverUrl);
};
