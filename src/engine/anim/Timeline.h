#pragma once

#include <functional>
#include <glm/glm.hpp>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/json/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace engine {

class GameObject;

struct TimelineKey {
  float time = 0;
  std::vector<float> value;  // numbers for the moving kinds
  std::string name;          // of a signal or an animation state
  bool on = true;            // for "active"
  bool step = false;         // jumps here from the key before, rather than gliding
  FIELDS(TimelineKey, time, value, name, on, step)
};

// `what`: "move", "turn" (degrees) and "scale" glide between their keys, in the parent's space;
// "active" switches the object, "play" starts a state of its Animator, "effect" its particles,
// "signal" tells the listeners. Any other name goes to the setter given for it.
struct TimelineTrack {
  std::string object;  // a name or path below the timeline's object; empty: that object itself
  std::string what;
  std::vector<TimelineKey> keys;
  FIELDS(TimelineTrack, object, what, keys)
};

struct TimelineData {
  float duration = 0;  // 0: up to the last key
  bool loop = false;
  std::vector<TimelineTrack> tracks;
  FIELDS(TimelineData, duration, loop, tracks)

  static std::shared_ptr<const TimelineData> Load(const std::string& path);  // without ".json"
  float Length() const;
};

// Plays a cut-scene. Nothing with a moment of its own is left out or done twice, however far a
// frame jumps.
class Timeline : public Component {
 public:
  std::shared_ptr<const TimelineData> data;
  bool playOnEnable = false;
  bool unscaledTime = false;
  float speed = 1;
  Event<const std::string&> onSignal;
  Event<> onStopped;  // it came to its end, or was stopped

  void Play();  // from the start
  void Stop();
  bool Playing() const { return playing_; }
  float Time() const { return time_; }
  float Duration() const { return data ? data->Length() : 0; }

  // Another object in the place of the one that a track names, such as a model made at run time.
  void Bind(const std::string& trackObject, GameObject* object);

  void Advance(float seconds);
  void OnEnable() override;
  void Tick() override;

 private:
  void Fire(float from, float to, int run);
  void Apply();
  GameObject* Target(const TimelineTrack& track) const;

  std::map<std::string, Ref<GameObject>> bound_;
  bool playing_ = false;
  float time_ = 0;
  int run_ = 0;
};

}  // namespace engine
