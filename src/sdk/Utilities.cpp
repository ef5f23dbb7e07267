/*
 * Holds two separate helpers: a scale factor that fits an interface to a screen, and a table of
 * named time spans. A span is found by its id; starting it writes its record, ending it fills in
 * the end, and an end time of 0 marks a span that hasn't ended. Times come from a steady clock, so
 * setting the system clock doesn't disturb them. Lists are printed in the order of their start.
 */
#include "sdk/Utilities.h"

#include <algorithm>
#include <chrono>

#include "engine/app/Log.h"
#include "foundation/text/StringUtil.h"

namespace Orvelle::Util {
namespace {

int Tick() {
  using namespace std::chrono;
  const auto now = duration_cast<milliseconds>(steady_clock::now().time_since_epoch());
  // The mask keeps the low 31 bits, so the int is never negative; it starts again at 0 after 2^31
  // ms, almost 25 days.
  return int(now.count() & 0x7fffffff);
}

}  // namespace

float CanvasUtils::GetScaleFactor(int width, int height, glm::vec2 referenceResolution, float match,
                                  ScreenMatchMode mode) {
  const glm::vec2 scale = glm::vec2(width, height) / referenceResolution;
  switch (mode) {
    case ScreenMatchMode::MatchWidthOrHeight:
      // A weighted geometric mean. A 1080x2400 screen with a 1080x1920 reference has the scales 1
      // and 1.25, so a match of 0.5 gives about 1.12, where Expand gives 1 and Shrink 1.25.
      return std::pow(scale.x, 1 - match) * std::pow(scale.y, match);
    case ScreenMatchMode::Expand:
      return std::min(scale.x, scale.y);
    case ScreenMatchMode::Shrink:
      return std::max(scale.x, scale.y);
  }
  throw std::invalid_argument("a screen match mode that isn't supported");
}

TimelineManager::TimelineManager() : startTime_(Tick()) {}

int TimelineManager::Now() const { return Tick() - startTime_; }

const TimelineManager::Timeline* TimelineManager::Find(const std::string& id) const {
  const auto found = std::find_if(timelineTable_.begin(), timelineTable_.end(),
                                  [&](const Timeline& one) { return one.Id == id; });
  return found == timelineTable_.end() ? nullptr : &*found;
}

void TimelineManager::StartTimeline(const std::string& id, std::vector<std::string> tags) {
  if (disable_) return;
  auto* timeline = const_cast<Timeline*>(Find(id));
  // A known id keeps its place in the table, but its times and tags are replaced.
  if (!timeline) timeline = &timelineTable_.emplace_back();
  *timeline = {id, Now(), 0, std::move(tags)};
}

void TimelineManager::EndTimeline(const std::string& id) {
  auto* timeline = const_cast<Timeline*>(Find(id));
  // The first end counts: a later call finds EndTime set and leaves it.
  if (!disable_ && timeline && timeline->EndTime < 1) timeline->EndTime = Now();
}

bool TimelineManager::IsRunning(const std::string& id) const {
  const Timeline* timeline = Find(id);
  return timeline && timeline->StartTime > 0 && timeline->EndTime < 1;
}
int TimelineManager::GetStartTime(const std::string& id) const {
  const Timeline* timeline = Find(id);
  return timeline ? timeline->StartTime : -1;
}
int TimelineManager::GetEndTime(const std::string& id) const {
  const Timeline* timeline = Find(id);
  return timeline ? timeline->EndTime : -1;
}
int TimelineManager::GetElapsedTime(const std::string& id) const {
  const Timeline* timeline = Find(id);
  // Meant for a span that has ended: from 200 to 950 gives 750.
  return timeline ? timeline->EndTime - timeline->StartTime : -1;
}

std::string TimelineManager::Timeline::Text() const {
  return StringUtil::Format("[{0}]\nElapsedTime: {1} secs\nStartTime: {2}\nEndTime: {3}", Id,
                            float(EndTime - StartTime) / 1000, StartTime, EndTime);
}

// The pointers lead into the table, so they must not be kept past Clear. Spans with the same start
// stay in table order.
std::vector<const TimelineManager::Timeline*> TimelineManager::Sorted() const {
  std::vector<const Timeline*> all;
  for (const Timeline& timeline : timelineTable_) all.push_back(&timeline);
  std::ranges::stable_sort(all, {}, [](const Timeline* one) { return one->StartTime; });
  return all;
}

void TimelineManager::PrintTimeline(const std::string& id) {
  // Ended first, so that the text has an end to reckon the elapsed time from.
  if (IsRunning(id)) EndTimeline(id);
  if (const Timeline* timeline = Find(id)) engine::LogInfo(timeline->Text());
}

void TimelineManager::PrintTimelineByTags(const std::vector<std::string>& tags) const {
  std::string text;
  for (const Timeline* timeline : Sorted()) {
    // An empty list of tags matches every span.
    const bool matches = std::ranges::all_of(tags, [&](const std::string& tag) {
      return std::ranges::find(timeline->Tags, tag) != timeline->Tags.end();
    });
    if (matches) text += timeline->Text() + "\n\n";
  }
  if (text.empty()) return engine::LogError("Couldn't get proper timelines with the tags.");
  engine::LogInfo(text);
}

void TimelineManager::PrintAllTimeline() const {
  std::string text;
  for (const Timeline* timeline : Sorted()) text += timeline->Text() + "\n";
  engine::LogInfo(text);
}

}  // namespace Orvelle::Util
