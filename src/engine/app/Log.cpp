/*
 * Brings printf-style and plain calls to Write, which hands the text to the hook or, without one,
 * prints it to stderr.
 */
#include "engine/app/Log.h"

#include <cstdarg>
#include <cstdio>
#include <mutex>

namespace engine {
namespace {

std::mutex mutex;
LogHook logHook;

void Write(LogLevel level, const std::string& text) {
  LogHook hook;
  {
    std::lock_guard lock(mutex);
    // Copied under the lock and called outside it, so a hook may itself log or set another hook
    // without a deadlock.
    hook = logHook;
  }
  if (hook) return hook(level, text);
  static constexpr const char* marks[] = {"", "warning: ", "error: "};
  const std::string line = marks[int(level)] + text + "\n";
  // One call for the whole line, so that lines from several threads don't mix.
  std::fwrite(line.data(), 1, line.size(), stderr);
}

void WriteFormatted(LogLevel level, const char* format, va_list args) {
  va_list again;
  // The first vsnprintf only measures and uses up its list, so it gets a copy; the second needs
  // `args` fresh.
  va_copy(again, args);
  const int size = std::vsnprintf(nullptr, 0, format, again);
  va_end(again);
  std::string text(size > 0 ? std::size_t(size) : 0, '\0');
  if (size > 0) std::vsnprintf(text.data(), text.size() + 1, format, args);
  Write(level, text);
}

}  // namespace

void LogInfo(const char* format, ...) {
  va_list args;
  va_start(args, format);
  WriteFormatted(LogLevel::Info, format, args);
  va_end(args);
}
void LogWarning(const char* format, ...) {
  va_list args;
  va_start(args, format);
  WriteFormatted(LogLevel::Warning, format, args);
  va_end(args);
}
void LogError(const char* format, ...) {
  va_list args;
  va_start(args, format);
  WriteFormatted(LogLevel::Error, format, args);
  va_end(args);
}
void LogInfo(const std::string& text) { Write(LogLevel::Info, text); }
void LogWarning(const std::string& text) { Write(LogLevel::Warning, text); }
void LogError(const std::string& text) { Write(LogLevel::Error, text); }

void SetLogHook(LogHook hook) {
  std::lock_guard lock(mutex);
  logHook = std::move(hook);
}

}  // namespace engine
