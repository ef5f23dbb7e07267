#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/anim/ClipSet.h"
#include "engine/scene/Component.h"

namespace engine {

class Rig;

// A component that clips call at their moments. Answer false for a name you don't know.
class ClipListener {
 public:
  virtual ~ClipListener() = default;
  virtual bool OnClipEvent(std::string_view call) = 0;
};

// Plays clips. Every clip is a state; firing the trigger of its name starts it. A looping state
// goes on, others stand at their end until the next trigger. Each event of a clip is called once
// for each time the clip runs past it, however far a frame jumps, on all ClipListeners of this
// object.
class Animator : public Component {
 public:
  std::shared_ptr<const ClipSet> clips;
  float speed = 1;
  bool unscaledTime = false;
  float fade = 0.1f;                  // seconds from one pose to the next
  std::string defaultState = "IDLE";  // after being enabled; the first clip when it isn't there

  // A state that runs in a loop isn't started again by its own trigger. Names without a state do
  // nothing.
  void SetTrigger(std::string_view name);
  void Play(std::string_view state, float normalizedTime = 0);

  struct State {
    const Clip* clip = nullptr;
    double normalizedTime = 0;  // 1 after one run; loops count on
    std::string Path() const { return clip ? "Base Layer." + clip->state : ""; }
    bool IsName(std::string_view name) const;  // with or without "Base Layer."
    bool IsTag(std::string_view tag) const { return clip && clip->tag == tag; }
  };
  State Current() const;
  // The clips that play now: one or none.
  std::vector<const Clip*> CurrentClips() const;

  void Advance(float seconds);  // what Tick does with the frame's time

  // Writes the pose of this moment over the rest pose of a rig.
  void Pose(const Rig& rig, std::vector<JointPose>& pose);

  void OnEnable() override;
  void OnDisable() override;
  void Tick() override;

 private:
  void Start(const Clip* clip, double time);
  void Call(const std::string& name);

  const Clip* clip_ = nullptr;
  double time_ = 0;   // since the start of the clip, loops included
  int64_t loop_ = 0;  // where the next event is
  size_t event_ = 0;
  int run_ = 0;  // counts the starts: an event may start another clip

  double fadeLeft_ = 0;
  bool posed_ = false;
  std::vector<JointPose> from_, last_;
  std::vector<int> joints_;  // of the clips, as places in the rig
  const void* jointsOf_ = nullptr;
};

}  // namespace engine
