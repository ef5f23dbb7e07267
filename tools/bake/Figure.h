#pragma once

// What the figure bake leaves under the out folder, for whoever loads it.
//
// Space: y up, a figure faces +z, its left hand is at +x. Shapes are written in figure units (the
// hero is 1.3 high); the node "figure" carries the scale to the world's units (3 per figure unit
// and the figure's own size), so that a loaded figure stands right without further scaling.
//
// figures/<name>.glb      node "figure" > "Root" > the joints by bone name. All joints have no
//                         rotation at rest. Anchors are plain nodes under their bone:
//                         headTransform, leftHandTransform, rightHandTransform, backTransform,
//                         muzzle, hpBar, following (where the camera looks).
//                         Mesh nodes "lod0" (about 2,500 vertices) and "lod1" (about 600), with
//                         POSITION, NORMAL, COLOR_0 (linear; alpha 1 = lit, lower = glows by
//                         1 - alpha), JOINTS_0, WEIGHTS_0. Winding is counter-clockwise.
//                         Optional parts are nodes of their own with the same two meshes:
//                         "<part>.lod0", "<part>.lod1" (the hero's hidden "goldWing").
// A rigid piece (head, weapon, sub-weapon, back) has no skin and no joints: its meshes hang under
// "figure" (scale 1), with the origin where the anchor is. A skinned piece (body, gloves, shoes)
// has the joints of its skeleton, to be re-bound by name.
//
// figures/<name>.json     {"skeleton": "humanoid", "height": 3.9, "attackRange": ..,
//                         "characterRange": .., "modelDiameter": .., "melee": true, ...} in world
//                         units, for who needs no picture.
// skeletons/<kind>.glb    the same joints and the animations by name ("ATK1", "IDLE", ...). Joints
//                         are animated by rotation and scale, only "Root" also by translation (in
//                         figure units), so that a clip fits figures of any build. 30 keys a
//                         second, linear.
// skeletons/<kind>.json   {"clips": {"ATK1": {"length": 0.6, "loop": false,
//                         "events": [{"time": 0.25, "call": "OnAttack1Trigger"}]}}}: a headless
//                         fight needs no more than this.
// maps/<name>.glb         mesh nodes "ground" (TEXCOORD_0 into the picture), "props" (COLOR_0, no
//                         outline pass) and for the stages "mood1".."mood5", the extra scenery by
//                         difficulty. World units.
// maps/<name>.jpg         the ground's picture.
// maps/<name>.json        light, fog, spawn box and places; the fields are told in BakeMaps.cpp.

#include <array>
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
#include <map>
#include <memory>
#include <string>
#include <vector>

constexpr float WorldScale = 3.0f;

struct Bone {
  std::string name;
  int parent = -1;
  glm::vec3 at{};    // in figure space, at rest
  glm::vec3 turn{};  // anchors only, degrees
  bool anchor = false;
};

struct ClipEvent {
  float time;
  std::string call;
};

struct ClipKey {
  float time;
  glm::vec3 value;
};

struct ClipTrack {
  std::string bone;
  char what;  // 't'urn in degrees, 'm'ove, 's'ize
  std::vector<ClipKey> keys;
};

struct Clip {
  std::string name;
  float length = 1;
  bool loop = false;
  std::vector<ClipEvent> events;
  std::vector<ClipTrack> tracks;
};

struct Skeleton {
  std::string name;
  std::vector<Bone> bones;
  std::vector<Clip> clips;

  int Find(const std::string& bone) const;
};

enum class ShapeKind { Ball, Tube, Box, Ring, Cone, Gem, Star };

// One shape of a figure: a distance function with a colour and a bone.
struct Shape {
  ShapeKind kind = ShapeKind::Ball;
  std::string colourName, boneName, group;
  glm::vec3 at{};
  glm::vec3 size{};  // by kind: radii; half sizes; radius and thickness; height and two radii
  glm::vec3 stretch{1};
  glm::quat turn{1, 0, 0, 0};
  float round = 0, blend = 0.04f, glow = 0;
  bool paint = false;  // only colours what it covers
  bool cut = false;    // takes away
  std::string own;     // shapes of one name are meshed apart from the rest, as finely as they need
  std::string node;    // an optional part of the figure

  glm::vec3 colour{1};
  int bone = 0;

  float Distance(glm::vec3 p) const;
  float Reach() const;  // radius of a ball around `at` that holds it
};

struct Figure {
  std::string name, skeleton = "humanoid";
  std::string anchor;  // a rigid piece: the anchor it hangs on
  bool piece = false;  // a skinned or rigid piece of an outfit, not a fighter
  float size = 1;
  int vertices = 2500;
  std::map<std::string, std::string> colourTexts;
  std::map<std::string, glm::vec3> bones;  // where this figure's build differs from its skeleton's
  std::map<std::string, std::string> values;
  std::vector<Shape> shapes;
};

struct FigureSet {
  std::map<std::string, Skeleton> skeletons;
  std::vector<Figure> figures;
};

FigureSet ReadFigures(const std::string& folder);

struct Vertex {
  glm::vec3 at, normal;
  glm::vec4 colour;
  glm::u8vec4 joints{};
  glm::vec4 weights{1, 0, 0, 0};
  glm::vec2 uv{};
};

struct Mesh {
  std::vector<Vertex> vertices;
  std::vector<unsigned> indices;

  void Add(const Mesh& other);
};

// A mesh of the smooth union of the shapes, coloured, shaded by closeness and bound to the bones.
Mesh MeshShapes(const std::vector<Shape>& shapes, float cell = 0.02f);
// At most about so many vertices, and fewer where that changes nothing one sees.
Mesh Simplify(const Mesh& mesh, int vertices, float error);

struct Details {
  Mesh fine, coarse;
};
// The figure, or one of its optional parts.
Details MeshFigure(const Figure& figure, const std::string& part = {});
