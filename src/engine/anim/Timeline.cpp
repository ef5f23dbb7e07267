/*
 * Plays a list of tracks against one clock. Tracks are of two sorts, which IsMoment tells apart:
 * moments such as signals happen once when the clock passes them, and Fire calls them; moving
 * values are worked out afresh from the clock by Apply. Advance cuts a frame at the end of each
 * round and lets Fire go before Apply. Listeners may stop, restart or destroy the timeline, so
 * Play and Stop raise run_, and the loops give up when it has changed.
 */
#include "engine/anim/Timeline.h"

#include <algorithm>
#include <unordered_map>

#include "engine/anim/Animator.h"
#include "engine/app/Log.h"
#include "engine/json/Json.h"
#include "engine/math/Rotation.h"
#include "engine/render/ParticleSystem.h"
#include "engine/scene/Clock.h"
#include "engine/scene/GameObject.h"
#include "engine/storage/Files.h"

namespace engine {

std::shared_ptr<const TimelineData> TimelineData::Load(const std::string& path) {
  static std::unordered_map<std::string, std::shared_ptr<const TimelineData>> loaded;
  // Only data that was read without error gets in here, so a failed path is read again at the next
  // call.
  if (auto found = loaded.find(path); found != loaded.end()) return found->second;
  auto text = Files::ReadResource(path + ".json");
  auto data = std::make_shared<TimelineData>();
  if (!text) {
    LogWarning("no timeline %s", path.c_str());
    return nullptr;
  }
  if (auto error = FromJson(*text, *data)) {
    LogWarning("timeline %s: %s", path.c_str(), error.Text().c_str());
    return nullptr;
  }
  return loaded[path] = data;
}

float TimelineData::Length() const {
  // A duration above 0 wins over the keys. Otherwise the latest key of any track counts, in
  // whatever order they are.
  if (duration > 0) return duration;
  float last = 0;
  for (auto& track : tracks)
    for (auto& key : track.keys) last = std::max(last, key.time);
  return last;
}

void Timeline::OnEnable() {
  if (playOnEnable) Play();
}

void Timeline::Bind(const std::string& trackObject, GameObject* object) {
  bound_[trackObject] = object;
}

GameObject* Timeline::Target(const TimelineTrack& track) const {
  // A binding goes before the search by name, and what it holds is returned as it is, without
  // falling back to that search.
  if (auto found = bound_.find(track.object); found != bound_.end()) return found->second.get();
  return track.object.empty() ? object : object->Find(track.object);
}

void Timeline::Play() {
  if (!data) return;
  playing_ = true;
  time_ = 0;
  ++run_;
  // Shows the values of the start at once. Moments at time 0 wait for the first Advance, whose
  // range includes them.
  Apply();
}

void Timeline::Stop() {
  if (!playing_) return;
  // All is settled before the listeners hear of it, so one of them may call Play again, and
  // another Stop does nothing.
  playing_ = false;
  ++run_;
  onStopped();
}

static bool IsMoment(const std::string& what) {
  return what == "signal" || what == "active" || what == "play" || what == "effect";
}

// What happens from `from` (included) up to `to`, in order of time whatever the track.
void Timeline::Fire(float from, float to, int run) {
  struct Moment {
    const TimelineTrack* track;
    const TimelineKey* key;
  };
  // Collected first and sorted after, because a later track may hold an earlier key. Moments at
  // the same time keep the order of the tracks.
  std::vector<Moment> due;
  for (auto& track : data->tracks)
    if (IsMoment(track.what))
      for (auto& key : track.keys)
        if (key.time >= from && key.time < to) due.push_back({&track, &key});
  if (due.empty()) return;
  std::stable_sort(due.begin(), due.end(),
                   [](auto& a, auto& b) { return a.key->time < b.key->time; });
  // The collected pointers lead into the data, which a listener may replace.
  auto keep = data;
  Ref<Timeline> self(this);
  for (auto& [track, key] : due) {
    // Asked before each moment, since the one before may have destroyed, stopped or restarted the
    // timeline.
    if (!self || run != run_) return;
    if (track->what == "signal") {
      onSignal(key->name);
      continue;
    }
    GameObject* target = Target(*track);
    if (!target) continue;
    if (track->what == "active") target->SetActive(key->on);
    if (track->what == "effect") ParticleSystem::PlayAll(target);
    if (track->what == "play")
      if (auto* animator = target->GetInChildren<Animator>()) animator->Play(key->name);
  }
}

void Timeline::Apply() {
  for (auto& track : data->tracks) {
    if (IsMoment(track.what) || track.keys.empty()) continue;
    GameObject* target = Target(track);
    if (!target) continue;
    auto value = [](const TimelineKey& key) {
      // Fewer than three numbers: the first goes to all axes, so a scale of [2] means 2, 2, 2. No
      // number means 0.
      glm::vec3 v(key.value.empty() ? 0 : key.value[0]);
      if (key.value.size() >= 3) v = {key.value[0], key.value[1], key.value[2]};
      return v;
    };
    // Ends at the first key after the clock. Before the first key its value holds already, and
    // after the last key that one's stays.
    size_t next = 0;
    while (next < track.keys.size() && track.keys[next].time <= time_) ++next;
    glm::vec3 now = value(track.keys[next ? next - 1 : 0]);
    if (next && next < track.keys.size() && !track.keys[next].step) {
      auto &a = track.keys[next - 1], &b = track.keys[next];
      // Never divides by zero: a is at or before the clock, b after it. With keys at 1 and 3 and
      // the clock at 1.5, t is 0.25, which the easing below makes about 0.16.
      float t = (time_ - a.time) / (b.time - a.time);
      now = glm::mix(now, value(b), t * t * (3 - 2 * t));
    }
    if (track.what == "move")
      target->SetLocalPosition(now);
    else if (track.what == "turn")
      target->SetLocalRotation(Euler(now));
    else if (track.what == "scale")
      target->SetLocalScale(now);
  }
}

void Timeline::Advance(float seconds) {
  if (!playing_ || seconds <= 0) return;
  Ref<Timeline> self(this);
  const int run = run_;
  const float length = data->Length();
  float left = seconds * speed;
  while (true) {
    // With a length of 2, a looping timeline at 1.5 that gets 1 s fires from 1.5 to the end, then
    // goes round with 0.5 left and fires from 0 to 0.5.
    float from = time_;
    time_ = std::min(from + left, length);
    left -= time_ - from;
    bool end = time_ >= length;
    // Fire leaves out its upper bound, so at the end the bound must lie beyond the length for a
    // key there to be called.
    Fire(from, end ? length + 1 : time_, run);  // the last moment belongs to it
    if (!self || run != run_) return;
    if (!end) break;
    // A length of 0 ends here even when it loops, as going round would use up no time.
    if (!data->loop || length <= 0) {
      // The final values are in place before onStopped is called. Nothing may touch the object
      // after Stop, whose listeners may destroy it.
      Apply();
      Stop();
      return;
    }
    time_ = 0;
  }
  Apply();
}

void Timeline::Tick() { Advance(unscaledTime ? Clock::unscaledDelta : Clock::delta); }

}  // namespace engine
