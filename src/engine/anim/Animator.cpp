/*
 * Runs one clip at a time: it keeps the clip's clock, calls its events and writes its pose into a
 * rig. Start is the one way into a clip, whether from OnEnable, Play or SetTrigger; it sets the
 * clock and finds the first event still to come. Advance then moves the clock and calls what has
 * become due, while Pose only reads the clock and blends out of the pose before. Since an event
 * may start another clip or disable the component, run_ tells Advance whether its clip is still
 * the one it began with.
 */
#include "engine/anim/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Rig.h"
#include "engine/scene/Clock.h"
#include "engine/scene/GameObject.h"

namespace engine {

constexpr std::string_view kLayer = "Base Layer.";

bool Animator::State::IsName(std::string_view name) const {
  if (name.starts_with(kLayer)) name.remove_prefix(kLayer.size());
  return clip && clip->state == name;
}

void Animator::OnEnable() {
  if (clip_ || !clips || clips->clips.empty()) return;
  const Clip* first = clips->Find(defaultState);
  Start(first ? first : &clips->clips[0], 0);
}

void Animator::OnDisable() {
  // Whoever comes back from a pool starts afresh.
  clip_ = nullptr;
  posed_ = false;
}

void Animator::Start(const Clip* clip, double time) {
  // The fade begins at the pose last written, which may itself be a blend, so a start in the
  // middle of a fade doesn't jump. Without a pose since the last OnDisable there is nothing to
  // fade from.
  if (posed_ && fade > 0) {
    from_ = last_;
    fadeLeft_ = fade;
  }
  clip_ = clip;
  time_ = time;
  ++run_;
  // Starting a looping clip of 1 s at 1.5 s gives loop_ 1 and 0.5 within the round. Events before
  // 0.5 are passed over; one at exactly 0.5 is still to come.
  loop_ = clip->loop ? int64_t(time / std::max(clip->length, 1e-4f)) : 0;
  double within = time - double(loop_) * clip->length;
  event_ = 0;
  while (event_ < clip->events.size() && clip->events[event_].time < within) ++event_;
  if (clip->loop && event_ > 0 && event_ == clip->events.size()) {  // they come again next round
    event_ = 0;
    ++loop_;
  }
}

void Animator::Play(std::string_view state, float normalizedTime) {
  if (state.starts_with(kLayer)) state.remove_prefix(kLayer.size());
  const Clip* clip = clips ? clips->Find(state) : nullptr;
  if (clip) Start(clip, normalizedTime * clip->length);
}

void Animator::SetTrigger(std::string_view name) {
  const Clip* clip = clips ? clips->Find(name) : nullptr;
  if (clip && !(clip == clip_ && clip->loop)) Start(clip, 0);
}

Animator::State Animator::Current() const {
  if (!clip_) return {};
  return {clip_, clip_->length > 0 ? time_ / clip_->length : 1};
}

std::vector<const Clip*> Animator::CurrentClips() const {
  if (!clip_) return {};
  return {clip_};
}

void Animator::Call(const std::string& name) {
  // The name is a reference into the clip set, and a listener may put another set in its place.
  auto keep = clips;                       // that hold the name
  auto components = object->Components();  // a listener may add or remove some
  for (auto* component : components) {
    auto* listener = dynamic_cast<ClipListener*>(component);
    // The first listener that answers true ends the search.
    if (listener && listener->OnClipEvent(name)) break;
  }
}

void Animator::Advance(float seconds) {
  if (!clip_) OnEnable();  // the clips came after the component was enabled
  if (!clip_) return;
  // The fade runs in the time handed in, not multiplied by speed as the clip is.
  fadeLeft_ -= seconds;
  time_ += double(seconds) * speed;
  const Clip* clip = clip_;
  if (clip->events.empty()) return;
  Ref<Animator> self(this);
  const int run = run_;
  while (event_ < clip->events.size()) {
    const ClipEvent& event = clip->events[event_];
    // With a length of 0.6 and loop_ at 2, an event at 0.25 is due at 1.45. One set later than the
    // clip's end is due at the end.
    double at = double(loop_) * clip->length + std::min(event.time, clip->length);
    if (at > time_) break;
    // The place moves on before the call, because the call may start another clip, which sets
    // event_ and loop_ anew. A loop of length 0 doesn't wrap, or its events would be due again
    // without end.
    if (++event_ == clip->events.size() && clip->loop && clip->length > 0) {
      event_ = 0;
      ++loop_;
    }
    Call(event.call);
    // Touch no member before asking self: the listener may have destroyed this component. A
    // changed run_ means that another start has taken over, and no clip_ that it was disabled.
    if (!self || run != run_ || !clip_) return;
  }
}

void Animator::Tick() { Advance(unscaledTime ? Clock::unscaledDelta : Clock::delta); }

template <class T, class F>
static T Sample(const std::vector<T>& keys, float place, F mix) {
  // A place from 0 to 1 becomes a position among even steps: with 5 keys, 0.625 gives 2.5, halfway
  // between keys 2 and 3.
  float at = place * float(keys.size() - 1);
  size_t i = std::min(size_t(at), keys.size() - 1);
  if (i + 1 >= keys.size()) return keys[i];
  return mix(keys[i], keys[i + 1], at - float(i));
}

// Cheaper than a slerp, and as good for steps of a thirtieth of a second.
static glm::quat Blend(const glm::quat& a, const glm::quat& b, float t) {
  // A quaternion and its negative are the same rotation; turning the sign when the dot product is
  // negative takes the shorter way.
  return glm::normalize(a * (1 - t) + b * (glm::dot(a, b) < 0 ? -t : t));
}

void Animator::Pose(const Rig& rig, std::vector<JointPose>& pose) {
  if (!clip_) return;
  // Looking up joints by name is done once for a clip set, not for each pose.
  if (jointsOf_ != clips.get() || joints_.empty()) {
    joints_.clear();
    for (auto& name : clips->joints) joints_.push_back(rig.FindJoint(name));
    jointsOf_ = clips.get();
  }
  float place = 1;
  if (clip_->length > 0) {
    double runs = std::max(0.0, time_ / clip_->length);
    // After 2.25 runs a loop stands at 0.25, while after 1.3 runs any other clip stays at 1.
    place = float(clip_->loop ? runs - std::floor(runs) : std::min(runs, 1.0));
  }
  auto mix = [](const glm::vec3& a, const glm::vec3& b, float t) { return glm::mix(a, b, t); };
  for (auto& track : clip_->tracks) {
    int joint = joints_[track.joint];
    // This rig has no such joint.
    if (joint < 0) continue;
    JointPose& to = pose[joint];
    if (!track.rotations.empty()) to.rotation = Sample(track.rotations, place, Blend);
    if (!track.positions.empty()) to.position = Sample(track.positions, place, mix);
    if (!track.scales.empty()) to.scale = Sample(track.scales, place, mix);
  }
  if (fadeLeft_ > 0 && from_.size() == pose.size()) {
    float t = 1 - float(fadeLeft_) / fade;
    // Eases in and out: three quarters through the fade, t goes from 0.75 to about 0.84.
    t = t * t * (3 - 2 * t);
    for (size_t i = 0; i < pose.size(); ++i) {
      pose[i].position = glm::mix(from_[i].position, pose[i].position, t);
      pose[i].rotation = Blend(from_[i].rotation, pose[i].rotation, t);
      pose[i].scale = glm::mix(from_[i].scale, pose[i].scale, t);
    }
  }
  last_ = pose;
  posed_ = true;
}

}  // namespace engine
