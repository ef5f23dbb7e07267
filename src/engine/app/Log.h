#pragma once

#include <functional>
#include <string>

namespace engine {

enum class LogLevel { Info, Warning, Error };

// One line to stderr each; the text is written as for printf. May be called from any thread.
[[gnu::format(printf, 1, 2)]] void LogInfo(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void LogWarning(const char* format, ...);
[[gnu::format(printf, 1, 2)]] void LogError(const char* format, ...);
void LogInfo(const std::string& text);
void LogWarning(const std::string& text);
void LogError(const std::string& text);

// Takes every line in place of stderr; an empty hook gives them back. For tests.
using LogHook = std::function<void(LogLevel, const std::string&)>;
void SetLogHook(LogHook hook);

}  // namespace engine
