/*
 * Queues notes from any thread and posts them from the one that calls SendNotes.
 */
#include "localserver/Operators.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/net/Http.h"
#include "engine/net/Webhook.h"

namespace localserver {
namespace {

constexpr std::size_t kMostNotes = 100;  // waiting; a game fetches none

std::mutex mutex;
// Keeps the variable's name as a bare pointer, so callers pass literals or other lasting text.
// Beyond kMostNotes new notes are dropped.
std::vector<std::pair<const char*, std::string>> notes;

}  // namespace

void TellOperators(const char* variable, std::string text) {
  std::lock_guard lock(mutex);
  if (notes.size() < kMostNotes) notes.emplace_back(variable, std::move(text));
}

void SendNotes() {
  std::vector<std::pair<const char*, std::string>> waiting;
  {
    std::lock_guard lock(mutex);
    // Emptied under the lock, sent without it.
    waiting.swap(notes);
  }
  for (const auto& [variable, text] : waiting) engine::PostNote(variable, text);
  engine::Http::PollUntilIdle(1);
}

}  // namespace localserver
