#pragma once

#include <string>

// The game's scenes.
class Game {
 public:
  // Opens the first scene; `serverUrl` is where the game server answers.
  static void Start(const std::string& serverUrl);
  // In its place when the player's data can't be opened: says why, and ends. Without a reason
  // another game is playing with them.
  static void Refuse(const std::string& reason);
};

// Fills the scene in which the game is played.
void BuildMainScene();
