/*
 * Reads what a figure's clips are from JSON and, unless the game is headless, how its joints move
 * from a glTF file. Load calls Parse first, since ReadTracks fills only clips that the JSON has
 * named and takes their lengths from there. Tracks are resampled to even steps and refer to joints
 * by their place in the set's shared list of names.
 */
#include "engine/anim/ClipSet.h"

#include <algorithm>
#include <unordered_map>

#include "engine/app/Log.h"
#include "engine/json/Json.h"
#include "engine/render/Gltf.h"
#include "engine/render/Gpu.h"
#include "engine/storage/Files.h"

namespace engine {

// The first clip that fits by either name wins. The pointer leads into the vector, so it holds
// only while clips isn't changed.
const Clip* ClipSet::Find(std::string_view name) const {
  for (auto& clip : clips)
    if (clip.name == name || clip.state == name) return &clip;
  return nullptr;
}

std::shared_ptr<ClipSet> ClipSet::Parse(std::string_view json) {
  JsonError error;
  JsonValue all = JsonValue::Parse(json, &error);
  if (error) {
    LogWarning("clips: %s", error.Text().c_str());
    return nullptr;
  }
  auto set = std::make_shared<ClipSet>();
  for (auto& [name, value] : all["clips"].Members()) {
    Clip clip;
    clip.name = name;
    clip.state = value["state"].Text(name);
    clip.tag = value["tag"].Text(name);
    clip.length = float(value["length"].Double(1));
    clip.loop = value["loop"].Bool();
    for (auto& event : value["events"].Items())
      clip.events.push_back({float(event["time"].Double()), event["call"].Text()});
    // Whoever plays the clip walks through the events by index and needs them in order. Events at
    // the same time keep the order of the file.
    std::stable_sort(clip.events.begin(), clip.events.end(),
                     [](auto& a, auto& b) { return a.time < b.time; });
    set->clips.push_back(std::move(clip));
  }
  return set;
}

// Adds a name it hasn't met at the end, so that places already given to tracks stay right.
static int JointOf(ClipSet& set, const std::string& name) {
  auto found = std::find(set.joints.begin(), set.joints.end(), name);
  if (found == set.joints.end()) found = set.joints.insert(found, name);
  return int(found - set.joints.begin());
}

// Even steps, whatever keys the file has: finding the place of a moment then costs nothing.
static void ReadTracks(ClipSet& set, const tinygltf::Model& gltf) {
  constexpr float kRate = 30;
  for (auto& animation : gltf.animations) {
    auto clip = std::find_if(set.clips.begin(), set.clips.end(),
                             [&](const Clip& c) { return c.name == animation.name; });
    // Movement without an entry in the JSON is left out.
    if (clip == set.clips.end()) continue;
    // A clip of 0.6 s gets 18 steps and so 19 samples. There are at least two, even for a length
    // of 0, which keeps the division by steps - 1 sound.
    size_t steps = size_t(std::max(1.0f, std::round(clip->length * kRate))) + 1;
    for (auto& channel : animation.channels) {
      auto& sampler = animation.samplers[channel.sampler];
      GltfNumbers times(gltf, sampler.input), values(gltf, sampler.output);
      if (!times.count || channel.target_node < 0) continue;
      int joint = JointOf(set, gltf.nodes[channel.target_node].name);
      // Rotation, position and scale come in channels of their own; those of one joint share a
      // track.
      auto track = std::find_if(clip->tracks.begin(), clip->tracks.end(),
                                [&](const JointTrack& t) { return t.joint == joint; });
      if (track == clip->tracks.end()) track = clip->tracks.insert(track, JointTrack{joint});
      // Time only rises from sample to sample, so key never goes back and one walk through the
      // file's keys serves the whole channel.
      size_t key = 0;
      for (size_t i = 0; i < steps; ++i) {
        float time = clip->length * float(i) / float(steps - 1);
        while (key + 2 < times.count && times.Get(key + 1, 0) <= time) ++key;
        // With a single key, next is the same key and the span is 0, which holds its value
        // throughout.
        size_t next = std::min(key + 1, times.count - 1);
        float from = times.Get(key, 0), span = times.Get(next, 0) - from;
        // The clamp holds the first value before the first key and the last value after the last,
        // when the clip is longer than its keys.
        float t = span > 0 ? glm::clamp((time - from) / span, 0.0f, 1.0f) : 0;
        glm::vec4 a = values.Vec4(key, 0), b = values.Vec4(next, 0);
        // x is turned round, as in the models.
        if (channel.target_path == "rotation") {
          // The negative is the same rotation, but mixing towards it goes the shorter way.
          if (glm::dot(a, b) < 0) b = -b;
          glm::vec4 q = glm::normalize(glm::mix(a, b, t));
          // Mirroring along x turns the signs of y and z in a quaternion. The file has w last,
          // while glm's constructor takes it first.
          track->rotations.push_back(glm::quat(q.w, q.x, -q.y, -q.z));
        } else {
          glm::vec3 v(glm::mix(a, b, t));
          if (channel.target_path == "translation")
            track->positions.push_back({-v.x, v.y, v.z});
          else if (channel.target_path == "scale")
            track->scales.push_back(v);
        }
      }
    }
  }
}

std::shared_ptr<const ClipSet> ClipSet::Load(const std::string& path) {
  // Only sets that loaded are kept. A missing one is looked for, and warned about, each time it is
  // asked for.
  static std::unordered_map<std::string, std::shared_ptr<const ClipSet>> loaded;
  if (auto found = loaded.find(path); found != loaded.end()) return found->second;
  auto json = Files::ReadResource(path + ".json");
  auto set = json ? Parse(*json) : nullptr;
  if (!set) {
    LogWarning("no clips %s", path.c_str());
    return nullptr;
  }
  if (!Gpu::Headless()) {
    tinygltf::Model gltf;
    auto glb = Files::ReadResource(path + ".glb");
    // Without a readable model the set still counts: lengths, loops and events work, only the
    // tracks stay empty.
    if (glb && ReadGltf(*glb, gltf)) ReadTracks(*set, gltf);
  }
  return loaded[path] = set;
}

}  // namespace engine
