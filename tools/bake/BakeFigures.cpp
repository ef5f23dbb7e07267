/*
 * Turns the figures and skeletons of the content folder into GLB models with JSON files beside
 * them. BakeFigures reads the whole set, writes the skeletons, then lets worker threads take
 * figures from a shared counter. For each figure WriteFigure has MeshFigure build a fine and a
 * coarse mesh per node, binds them to the bones or leaves them rigid, and measures the body. One
 * stamp covers the whole step; smaller ones per figure spare unchanged figures, but count only
 * while the code that makes them is unchanged too.
 */
#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <exception>
#include <mutex>
#include <thread>

#include "Bake.h"
#include "Figure.h"
#include "Glb.h"

namespace fs = std::filesystem;
using glm::vec3;

namespace {

// Interpolates with a cubic Hermite curve between the keys b and c around the time, taking the
// slopes from the keys on either side. It expects at least one key, in order of time.
vec3 Sample(const ClipTrack& track, const Clip& clip, float time) {
  const auto& keys = track.keys;
  const int n = static_cast<int>(keys.size());
  if (n == 1) return keys[0].value;
  // A looping clip goes on from its last key to its first; others hold their ends.
  const auto key = [&](int i) {
    if (!clip.loop) return keys[std::clamp(i, 0, n - 1)];
    // The last key of a closed loop repeats the first.
    const bool closed = keys.back().time - keys.front().time > clip.length * 0.999f;
    // Leaving out the repeated key avoids a segment of no length where the loop joins.
    const int count = closed ? n - 1 : n;
    // Rounds down for negative numbers too: with 4 keys, i = -1 gives turn -1 and key 3, one clip
    // length earlier.
    const int turn = static_cast<int>(std::floor(static_cast<float>(i) / count));
    ClipKey k = keys[i - turn * count];
    k.time += turn * clip.length;
    return k;
  };
  int i = 0;
  if (clip.loop) {
    // Starting at the last key of the previous turn covers times before the first key. The search
    // ends because every turn adds the clip's length, which must be above zero.
    i = -1;
    while (key(i + 1).time <= time) ++i;
  } else {
    if (time <= keys.front().time) return keys.front().value;
    if (time >= keys.back().time) return keys.back().value;
    while (i + 2 < n && keys[i + 1].time <= time) ++i;
  }
  const ClipKey a = key(i - 1), b = key(i), c = key(i + 1), d = key(i + 2);
  // The lower bound keeps two keys at the same time from dividing by zero.
  const float span = std::max(c.time - b.time, 1e-5f), t = (time - b.time) / span;
  // The change in value per second between two keys, scaled to the span of this segment, as the
  // curve below runs over t from 0 to 1.
  const auto slope = [&](const ClipKey& from, const ClipKey& to) {
    return to.time - from.time < 1e-5f ? vec3(0)
                                       : (to.value - from.value) * (span / (to.time - from.time));
  };
  // A clip that doesn't loop has no neighbour beyond its ends, so it starts and stops there with
  // no slope.
  const bool first = !clip.loop && i == 0, last = !clip.loop && i + 2 >= n;
  const vec3 in = first ? vec3(0) : slope(a, c), out = last ? vec3(0) : slope(b, d);
  const float t2 = t * t, t3 = t2 * t;
  return b.value * (2 * t3 - 3 * t2 + 1) + in * (t3 - 2 * t2 + t) + c.value * (3 * t2 - 2 * t3) +
         out * (t3 - t2);
}

// The rightmost factor acts first: about z, then x, then y.
glm::quat Turn(vec3 degrees) {
  const vec3 r = glm::radians(degrees);
  return glm::angleAxis(r.y, vec3(0, 1, 0)) * glm::angleAxis(r.x, vec3(1, 0, 0)) *
         glm::angleAxis(r.z, vec3(0, 0, 1));
}

vec3 RestOf(const Skeleton& skeleton, const Figure* figure, int bone) {
  const Bone& b = skeleton.bones[bone];
  if (figure) {
    if (const auto own = figure->bones.find(b.name); own != figure->bones.end()) return own->second;
    // What isn't moved itself goes along with its parent.
    if (b.parent >= 0)
      return b.at + RestOf(skeleton, figure, b.parent) - skeleton.bones[b.parent].at;
  }
  return b.at;
}

// Adds the joints and anchors, and answers the nodes by bone.
std::vector<int> AddBones(Glb& glb, const Skeleton& skeleton, const Figure* figure, int top) {
  std::vector<int> nodes;
  for (size_t i = 0; i < skeleton.bones.size(); ++i) {
    const Bone& bone = skeleton.bones[i];
    const vec3 at = RestOf(skeleton, figure, static_cast<int>(i));
    const vec3 from = bone.parent < 0 ? vec3(0) : RestOf(skeleton, figure, bone.parent);
    // Nodes are placed relative to their parents, whose nodes must exist already, so a skeleton
    // has to list parents before children.
    nodes.push_back(glb.AddNode(bone.name, bone.parent < 0 ? top : nodes[bone.parent], at - from,
                                Turn(bone.turn)));
  }
  return nodes;
}

void WriteSkeleton(const BakeOptions& options, const Skeleton& skeleton) {
  constexpr float rate = 1 / 30.0f;
  Glb glb;
  const std::vector<int> nodes =
      AddBones(glb, skeleton, nullptr, glb.AddNode("figure", -1, {}, {1, 0, 0, 0}, WorldScale));
  std::string json = "{\"clips\":{";
  for (const Clip& clip : skeleton.clips) {
    // Resamples at about 30 keys a second, with at least two so that the step can be divided out.
    // A clip of 1.01 seconds gets 31 keys, and the step is stretched to 1.01 / 30 so that the last
    // key falls on its end.
    const int keys = std::max(2, static_cast<int>(std::lround(clip.length / rate)) + 1);
    const float step = clip.length / (keys - 1);
    std::vector<Glb::Channel> channels;
    for (const ClipTrack& track : clip.tracks) {
      // Rotation is the default, with four numbers per key; moves and scales replace the path and
      // take three. The width must match what the loop below appends.
      Glb::Channel channel{nodes[skeleton.Find(track.bone)], "rotation", 4, {}};
      if (track.what == 'm') channel.path = "translation", channel.width = 3;
      if (track.what == 's') channel.path = "scale", channel.width = 3;
      for (int i = 0; i < keys; ++i) {
        const vec3 value = Sample(track, clip, i * step);
        if (track.what == 't') {
          const glm::quat q = Turn(value);
          channel.values.insert(channel.values.end(), {q.x, q.y, q.z, q.w});
        } else {
          channel.values.insert(channel.values.end(), {value.x, value.y, value.z});
        }
      }
      channels.push_back(std::move(channel));
    }
    glb.AddClip(clip.name, step, keys, channels);
    if (&clip != &skeleton.clips[0]) json += ",";
    json += "\n" + Json(clip.name) + ":{\"length\":" + Json(clip.length) +
            (clip.name == "SPECIAL_ATK" ? ",\"state\":\"attack_Special\"" : "") +
            ",\"loop\":" + (clip.loop ? "true" : "false") + ",\"events\":[";
    for (size_t i = 0; i < clip.events.size(); ++i)
      json += std::string(i ? "," : "") + "{\"time\":" + Json(clip.events[i].time) +
              ",\"call\":" + Json(clip.events[i].call) + "}";
    json += "]}";
  }
  glb.Save(options.out / "skeletons" / (skeleton.name + ".glb"));
  WriteText(options.out / "skeletons" / (skeleton.name + ".json"), json + "\n}}\n");
}

// Hollows and the ground's side get less light.
void Shade(const std::vector<Shape>& all, Mesh& mesh, bool grounded) {
  for (Vertex& v : mesh.vertices) {
    float closed = 0;
    for (const float away : {0.03f, 0.08f, 0.16f}) {
      float d = away;
      const vec3 p = v.at + v.normal * away;
      for (const Shape& s : all)
        if (!s.paint && !s.cut) d = std::min(d, s.Distance(p));
      // Open space adds 0 and a touching surface 1: a probe 0.08 out that finds a shape at 0.02
      // adds 0.75. Inside a shape the distance is negative and adds more than 1.
      closed += std::max(0.0f, away - d) / away;
    }
    const float light = std::max(0.0f, 1 - 0.16f * closed);  // deep inside another shape
    // Light rises from 0.86 at the ground to full at a height of 0.5; ungrounded meshes skip this.
    const float height = grounded ? glm::clamp(v.at.y / 0.5f, 0.0f, 1.0f) : 1.0f;
    const float under = 0.86f + 0.14f * height;
    // Shadows of clay are warmer than its lights.
    const vec3 tone(std::pow(light * under, 0.85f), light * under, light * under);
    // Alpha says how far shading applies: at 1 the colour takes the full tone, at 0 it stays as it
    // is.
    v.colour = glm::vec4(vec3(v.colour) * glm::mix(tone, vec3(1), 1 - v.colour.a), v.colour.a);
  }
}

void WriteFigure(const BakeOptions& options, const Skeleton& skeleton, const Figure& source) {
  // A copy, since the shapes may be shifted below while other threads read the same set.
  Figure figure = source;
  // A figure with an anchor gets no bones; its joints and rest stay empty, and its meshes hang
  // from the top node alone.
  const bool rigid = !figure.anchor.empty();
  Glb glb;
  const int top =
      glb.AddNode("figure", -1, {}, {1, 0, 0, 0}, figure.piece ? 1.0f : WorldScale * figure.size);
  std::vector<int> nodes;
  std::vector<int> joints;
  std::vector<vec3> rest;
  if (rigid) {
    // Written where it is worn, kept where its anchor is. Hands hold pieces that are written
    // upright with the grip at the origin.
    const int anchor = skeleton.Find(figure.anchor);
    if (anchor < 0) throw std::runtime_error(figure.name + ": no anchor " + figure.anchor);
    if (figure.anchor.find("Hand") == std::string::npos)
      for (Shape& s : figure.shapes) s.at -= skeleton.bones[anchor].at;
  } else {
    nodes = AddBones(glb, skeleton, &figure, top);
    for (size_t i = 0; i < nodes.size(); ++i) {
      // Joints and rest places run in the order of the skeleton's bones, so both lists must grow
      // together.
      joints.push_back(nodes[i]);
      rest.push_back(RestOf(skeleton, &figure, static_cast<int>(i)));
    }
  }
  std::vector<std::string> names;
  for (const Shape& s : figure.shapes)
    if (std::find(names.begin(), names.end(), s.node) == names.end()) names.push_back(s.node);
  // Sorting keeps the output independent of the order of the shapes.
  std::sort(names.begin(), names.end());
  float height = 0, radius = 0;
  for (const std::string& name : names) {
    const Details parts = MeshFigure(figure, name);
    const std::string prefix = name.empty() ? "" : name + ".";
    glb.AddMesh(prefix + "lod0", top, parts.fine, joints, rest);
    glb.AddMesh(prefix + "lod1", top, parts.coarse, joints, rest);
    // Only the unnamed node goes on to be measured for height and radius.
    if (!name.empty()) continue;
    std::vector<float> out;
    for (const Vertex& v : parts.fine.vertices) {
      height = std::max(height, v.at.y);
      out.push_back(std::hypot(v.at.x, v.at.z));
    }
    if (out.empty()) continue;
    // How broad the body is; wings, tails and weapons don't count.
    const auto middle = out.begin() + static_cast<long>(out.size() / 2);
    std::nth_element(out.begin(), middle, out.end());
    // The median distance from the vertical axis, widened: a median of 0.2 gives a radius of 0.27.
    // Using the median keeps a few far vertices from deciding it.
    radius = 1.35f * *middle;
  }
  // The same scale as the top node's, so that the measures fit the model as it is placed.
  const float world = figure.piece ? 1.0f : WorldScale * figure.size;
  std::map<std::string, std::string> values = {
      {"height", Json(height * world)},
      {"modelDiameter", Json(2 * radius * world)},
  };
  if (!figure.piece) {
    values["characterRange"] = Json(radius * world);
    values["attackRange"] = Json(0.5f * WorldScale + radius * world * 0.5f);
    values["melee"] = "true";
  }
  for (const auto& [key, value] : figure.values) {
    char* end = nullptr;
    std::strtod(value.c_str(), &end);
    // Values from the description replace the measured ones. A text that reads as a number to its
    // end stays bare, as do true and false; "1.5" is written as a number, "1.5m" as a string.
    values[key] = !*end || value == "true" || value == "false" ? value : Json(value);
  }
  std::string json = "{\"skeleton\":" + Json(rigid ? std::string() : figure.skeleton);
  if (rigid) json += ",\"anchor\":" + Json(figure.anchor);
  for (const auto& [key, value] : values) json += "," + Json(key) + ":" + value;
  glb.Save(options.out / "figures" / (figure.name + ".glb"));
  WriteText(options.out / "figures" / (figure.name + ".json"), json + "}\n");
}

// All that a figure's output follows from.
std::string Describe(const Skeleton& skeleton, const Figure& figure) {
  // The hash of this text decides whether a figure is made again, so a new field that changes the
  // mesh or the JSON has to be added here, or old files would be kept.
  std::string text = figure.skeleton + figure.anchor + std::to_string(figure.piece) +
                     Json(figure.size) + " " + std::to_string(figure.vertices);
  auto add = [&](const vec3& v) { text += " " + Json(v.x) + " " + Json(v.y) + " " + Json(v.z); };
  for (const Bone& bone : skeleton.bones) text += bone.name, add(bone.at), add(bone.turn);
  for (const auto& [name, at] : figure.bones) text += name, add(at);
  for (const auto& [key, value] : figure.values) text += key + "=" + value + " ";
  for (const Shape& s : figure.shapes) {
    add(s.at), add(s.size), add(s.stretch), add(s.colour), add({s.round, s.blend, s.glow});
    add({s.turn.x, s.turn.y, s.turn.z});
    text += " " + std::to_string(static_cast<int>(s.kind)) + std::to_string(s.bone) + " " +
            std::to_string(s.paint) + std::to_string(s.cut) + s.own + "|" + s.node;
  }
  return text;
}

}  // namespace

// Meshes the shapes of one node. Shapes with the same own are meshed together, apart from the
// other groups; then all groups share the figure's vertex budget, once for the fine mesh and once
// for the coarse.
Details MeshFigure(const Figure& figure, const std::string& node) {
  std::map<std::string, std::vector<Shape>> groups;
  std::vector<Shape> all;
  for (const Shape& s : figure.shapes) {
    if (s.node != node) continue;
    groups[s.own].push_back(s);
    all.push_back(s);
  }
  struct Group {
    Mesh mesh;
    float share;
  };
  std::vector<Group> meshes;
  float sum = 0;
  for (auto& [own, shapes] : groups) {
    float cell = 0.02f, extent = 0;
    if (!own.empty() || figure.piece) {
      // Pieces and groups of their own get cells fitted to their thinnest shape: a least size of
      // 0.022 in a small group gives cells of 0.01. Paint and cuts don't count.
      float thin = 1;
      for (const Shape& s : shapes) {
        if (s.paint || s.cut) continue;
        const vec3 size = s.size * s.stretch;
        float least = std::min({size.x, size.y, size.z});
        if (s.kind == ShapeKind::Tube)
          least = std::max(s.size.y, s.size.z) * std::min(s.stretch.x, s.stretch.z);
        if (s.kind == ShapeKind::Ring || s.kind == ShapeKind::Star) least = size.y;
        if (s.kind == ShapeKind::Cone)
          least = std::min(s.size.x / 2, std::max(s.size.y, s.size.z)) *
                  std::min(s.stretch.z, s.stretch.x);
        thin = std::min(thin, least);
        extent = std::max(extent, s.Reach());
      }
      cell = std::clamp(thin / 2.2f, std::max(0.005f, extent / 60), 0.02f);
    }
    Group group{MeshShapes(shapes, cell), 0};
    float area = 0;
    for (size_t i = 0; i < group.mesh.indices.size(); i += 3) {
      const auto at = [&](int k) { return group.mesh.vertices[group.mesh.indices[i + k]].at; };
      area += glm::length(glm::cross(at(1) - at(0), at(2) - at(0))) / 2;
    }
    // The square root keeps large groups from taking nearly everything: areas 4 and 1 get shares
    // 2.05 and 1.05, about two thirds and one third. The constant leaves a tiny group something.
    group.share = std::sqrt(area) + 0.05f;
    sum += group.share;
    meshes.push_back(std::move(group));
  }
  // Borders of colours cost vertices that nobody can tell beforehand, so it takes a few tries.
  const auto reduce = [&](float budget, float error) {
    float aim = budget;
    for (int i = 0;; ++i) {
      Mesh mesh;
      for (const Group& group : meshes)
        mesh.Add(Simplify(group.mesh, static_cast<int>(aim * group.share / sum) + 6, error));
      const float size = static_cast<float>(mesh.vertices.size());
      // Accepts up to 15 percent over the budget, and the tenth try whatever its size. With a
      // budget of 1000 and 1300 vertices, the next aim is 1000 / 1.3, about 769, with a larger
      // error allowed.
      if (size < budget * 1.15f || i == 9) return mesh;
      aim *= budget / size;
      error *= 1.45f;
    }
  };
  Details parts;
  parts.fine = reduce(figure.vertices, 0.002f);
  // Reduced from the full meshes again, not from the fine one, so the errors don't add up.
  parts.coarse = reduce(figure.vertices * 0.24f, 0.008f);
  // Shading comes after the reduction, so it is worked out only for vertices that remain. It is
  // given the shapes of all groups, so that separate parts darken each other.
  Shade(all, parts.fine, !figure.piece);
  Shade(all, parts.coarse, !figure.piece);
  return parts;
}

int BakeFigures(const BakeOptions& options) {
  const fs::path code = fs::path("tools") / "bake";
  // FigureText.cpp is in the step's stamp but not here: after a change to it alone, only figures
  // whose description comes out differently are made again.
  const std::vector<fs::path> makers = {code / "BakeFigures.cpp", code / "FigureMesh.cpp",
                                        code / "Glb.cpp", code / "Figure.h"};
  Stamp stamp(options, "figures",
              {options.content / "figures", code / "BakeFigures.cpp", code / "FigureText.cpp",
               code / "FigureMesh.cpp", code / "Glb.cpp", code / "Figure.h"});
  if (stamp.Fresh()) return 0;
  const Stamp maker(options, "figure-makers", makers);
  const bool sameMakers = maker.Fresh();

  const FigureSet set = ReadFigures((options.content / "figures").string());
  for (const auto& [name, skeleton] : set.skeletons) WriteSkeleton(options, skeleton);

  std::atomic<size_t> next = 0, made = 0;
  std::mutex lock;
  std::string fault;
  auto work = [&] {
    // The atomic increment gives each figure to exactly one worker.
    for (size_t i; (i = next++) < set.figures.size();) {
      const Figure& figure = set.figures[i];
      const Skeleton& skeleton = set.skeletons.at(figure.skeleton);
      const fs::path known = options.out / "stamps" / "figure" / figure.name;
      const std::string now = std::to_string(std::hash<std::string>()(Describe(skeleton, figure)));
      if (sameMakers && fs::exists(known) && ReadText(known) == now &&
          fs::exists(options.out / "figures" / (figure.name + ".glb")))
        continue;
      try {
        WriteFigure(options, skeleton, figure);
        // Written after the figure's files, so a figure that failed halfway isn't taken for known.
        WriteText(known, now);
        ++made;
      } catch (const std::exception& error) {
        // An exception leaving a thread would end the program, so it is kept as text. The others
        // go on, and the last fault is the one reported.
        const std::lock_guard guard(lock);
        fault = figure.name + ": " + error.what();
      }
    }
  };
  std::vector<std::thread> threads;
  // Even with jobs at 0 or below, one worker runs.
  for (int i = 0; i < std::max(1, options.jobs); ++i) threads.emplace_back(work);
  for (std::thread& thread : threads) thread.join();
  if (!fault.empty()) {
    std::fprintf(stderr, "bake figures: %s\n", fault.c_str());
    // Leaves before both stamps are done, so the next run tries again.
    return 1;
  }
  // What is no longer written goes.
  std::vector<std::string> gone;
  for (const auto& entry : fs::directory_iterator(options.out / "stamps" / "figure")) {
    const std::string name = entry.path().filename().string();
    if (std::none_of(set.figures.begin(), set.figures.end(),
                     [&](const Figure& f) { return f.name == name; }))
      gone.push_back(name);
  }
  // Names are gathered first and removed here, so the folder doesn't change while it is being
  // listed.
  for (const std::string& name : gone) {
    fs::remove(options.out / "figures" / (name + ".glb"));
    fs::remove(options.out / "figures" / (name + ".json"));
    fs::remove(options.out / "stamps" / "figure" / name);
  }
  std::printf("figures: %zu of %zu made anew\n", made.load(), set.figures.size());
  // Only now has every figure been made by the present code. Marking the makers earlier would let
  // figures from older code pass as known after a broken run.
  maker.Done();
  stamp.Done();
  return 0;
}
