/*
 * Puts together the text of a message and passes it to the engine's log as information, a warning
 * or an error. The formatted and coloured variants go through Log or LogError without an object,
 * so their lines carry no place. The place is the object's path in brackets, added at the end of
 * the message.
 */
#pragma once

#include <exception>
#include <stdexcept>
#include <string>

#include "engine/app/Log.h"
#include "engine/scene/GameObject.h"
#include "foundation/text/StringUtil.h"

// The game's messages to the log; never shown to the player. With an object they tell its place.
struct Debug {
#ifdef NDEBUG
  static constexpr bool isDebugBuild = false;
#else
  static constexpr bool isDebugBuild = true;
#endif

  static void Log(const std::string& message, const engine::GameObject* context = nullptr) {
    engine::LogInfo(message + PlaceOf(context));
  }
  static void LogWarning(const std::string& message, const engine::GameObject* context = nullptr) {
    engine::LogWarning(message + PlaceOf(context));
  }
  static void LogError(const std::string& message, const engine::GameObject* context = nullptr) {
    engine::LogError(message + PlaceOf(context));
  }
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
  // Throws in every build, whatever isDebugBuild says, so the condition is also evaluated in a
  // release.
  static void Assert(bool condition) {
    if (!condition) throw std::runtime_error("assertion failed");
  }

 private:
  // Null is allowed and adds nothing to the message.
  static std::string PlaceOf(const engine::GameObject* context) {
    return context ? " (" + context->Path() + ")" : "";
  }
};
