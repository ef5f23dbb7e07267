#pragma once

#include <cmath>
#include <deque>
#include <glm/glm.hpp>
#include <string>
#include <vector>

namespace Orvelle::Util {

struct CanvasUtils {
  enum class ScreenMatchMode { MatchWidthOrHeight, Expand, Shrink };
  // How much larger an interface made for the reference is drawn. `match`: 0 keeps its width, 1 its
  // height.
  static float GetScaleFactor(int width, int height, glm::vec2 referenceResolution, float match,
                              ScreenMatchMode mode = ScreenMatchMode::MatchWidthOrHeight);
};

// A stopwatch of named spans, for finding out where the time goes. All times are milliseconds since
// it was made; -1 for a name that it doesn't know.
class TimelineManager {
 public:
  TimelineManager();
  void DisableTimeline() { disable_ = true; }  // for good
  bool IsDisabled() const { return disable_; }
  void StartTimeline(const std::string& id, std::vector<std::string> tags);
  void EndTimeline(const std::string& id);
  bool DoesExist(const std::string& id) const { return Find(id); }
  bool IsRunning(const std::string& id) const;
  int GetStartTime(const std::string& id) const;
  int GetEndTime(const std::string& id) const;
  int GetElapsedTime(const std::string& id) const;
  void PrintTimeline(const std::string& id);                             // and ends it
  void PrintTimelineByTags(const std::vector<std::string>& tags) const;  // those with all of them
  void PrintAllTimeline() const;
  void Clear() { timelineTable_.clear(); }

 private:
  struct Timeline {
    std::string Id;
    int StartTime = 0, EndTime = 0;
    std::vector<std::string> Tags;
    std::string Text() const;
  };
  int Now() const;
  const Timeline* Find(const std::string& id) const;
  std::vector<const Timeline*> Sorted() const;

  std::deque<Timeline> timelineTable_;
  int startTime_;
  bool disable_ = false;
};

}  // namespace Orvelle::Util
