#pragma once

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct JointPose {
  glm::vec3 position{0};
  glm::quat rotation{1, 0, 0, 0};
  glm::vec3 scale{1};
};

struct ClipEvent {
  float time = 0;
  std::string call;
};

// The movement of one joint, in even steps over the clip's length. Empty lists leave it at rest.
struct JointTrack {
  int joint = 0;  // in ClipSet::joints
  std::vector<glm::quat> rotations;
  std::vector<glm::vec3> positions, scales;
};

struct Clip {
  std::string name;
  std::string state;  // the state that plays it, "ATK1" for "Base Layer.ATK1"
  std::string tag;
  float length = 1;
  bool loop = false;
  std::vector<ClipEvent> events;  // in order of time
  std::vector<JointTrack> tracks;
};

// All that one kind of figure can do: <path>.json tells lengths, loops and events, <path>.glb the
// movement, which a headless game doesn't load.
//   {"clips": {"ATK1": {"length": 0.6, "loop": false, "events": [{"time": 0.25, "call":
//   "OnHit"}]}}}
// "state" and "tag" may be given too; both are the clip's name otherwise.
class ClipSet {
 public:
  std::vector<Clip> clips;
  std::vector<std::string> joints;

  const Clip* Find(std::string_view clipOrState) const;

  // Kept for as long as the program runs; null (and a warning) when missing or damaged.
  static std::shared_ptr<const ClipSet> Load(const std::string& path);
  static std::shared_ptr<ClipSet> Parse(std::string_view json);
};

}  // namespace engine
