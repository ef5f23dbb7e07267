#pragma once

#include <exception>
#include <stdexcept>
#include <string>

#include "engine/app/Log.h"
#include "foundation/text/StringUtil.h"

// The game's messages to the log; never shown to the player.
struct Debug {
  static void Log(const std::string& message) { engine::LogInfo(message); }
  static void LogWarning(const std::string& message) { engine::LogWarning(message); }
  static void LogError(const std::string& message) { engine::LogError(message); }
  static void LogException(const std::exception& error) {
    engine::LogError(std::string(error.what()));
  }

  template <class... Args>
  static void LogFormat(std::string_view pattern, const Args&... args) {
    Log(StringUtil::Format(pattern, args...));
  }
  template <class... Args>
  static void LogErrorFormat(std::string_view pattern, const Args&... args) {
    LogError(StringUtil::Format(pattern, args...));
  }
  static void LogColor(const std::string& message, const std::string& color) {
    Log("<color='" + color + "'>" + message + "</color>");
  }
  static void Assert(bool condition) {
    if (!condition) throw std::runtime_error("assertion failed");
  }
};
