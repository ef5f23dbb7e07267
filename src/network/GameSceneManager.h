#pragma once

#include <string>

#include "engine/json/Enum.h"

ENUM(Scene, int, Logo, Splash, Main, Lobby, InGame)

// Changes of scene, and the two ways back to the start: all managers end and begin anew.
class GameSceneManager {
 public:
  static inline Scene CurrentScene = Scene::Logo;
  static std::string CurrentScene_String();

  static void MoveScene(Scene scene, bool useTransition);
  static void MoveScene(const std::string& sceneName, bool useTransition);
  static void Restart();
  static void RestartAtLogo();  // at once, without a fade
};
