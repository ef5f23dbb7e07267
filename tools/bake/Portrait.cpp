// Draws one baked figure as a picture for the icons: without a graphics card, and with soft edges.
#include <tiny_gltf.h>

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include <map>

#include "Bake.h"
#include "Figure.h"

namespace fs = std::filesystem;
using glm::mat4;
using glm::vec3;
using glm::vec4;

namespace {

// Cells along each side of a finished pixel: the canvas is drawn twice as wide and high, and
// Cutout makes one pixel of four cells.
constexpr int Fine = 2;

// Owns the parsed file. Pointers from Data lead into its buffers and end with it.
struct Loaded {
  tinygltf::Model model;

  explicit Loaded(const fs::path& file) {
    tinygltf::TinyGLTF loader;
    std::string error, warning;
    if (!loader.LoadBinaryFromFile(&model, &error, &warning, file.string()))
      throw std::runtime_error(file.string() + ": " + error);
  }

  // Neither type nor stride is checked: T must match the accessor, and the elements must lie
  // tightly packed, as Glb writes them.
  template <typename T>
  const T* Data(int accessor) const {
    const auto& a = model.accessors[accessor];
    const auto& view = model.bufferViews[a.bufferView];
    return reinterpret_cast<const T*>(
        &model.buffers[view.buffer].data[view.byteOffset + a.byteOffset]);
  }
  // The first node of that name, or -1.
  int Find(const std::string& name) const {
    for (size_t i = 0; i < model.nodes.size(); ++i)
      if (model.nodes[i].name == name) return static_cast<int>(i);
    return -1;
  }
};

using Pose = std::map<std::string, mat4>;

// Puts each node's scale, turn and move, in this order, under its parent's matrix and goes on to
// the children. The result is kept by name, so of two nodes with one name the later wins.
void Walk(const Loaded& figure, int id, const mat4& above, Pose& pose) {
  const auto& node = figure.model.nodes[id];
  vec3 move(0), size(1);
  glm::quat turn(1, 0, 0, 0);
  if (node.translation.size())
    move = {node.translation[0], node.translation[1], node.translation[2]};
  if (node.scale.size()) size = {node.scale[0], node.scale[1], node.scale[2]};
  if (node.rotation.size())
    turn = glm::quat(node.rotation[3], node.rotation[0], node.rotation[1], node.rotation[2]);
  const mat4 here = glm::scale(glm::translate(above, move) * glm::mat4_cast(turn), size);
  pose[node.name] = here;
  for (const int child : node.children) Walk(figure, child, here, pose);
}

struct Corner {
  vec3 at, normal;
  vec4 colour;
};

// Appends the triangles of one level of detail, three corners each, already moved into the pose.
// Meshes with a skin follow their bones; the others are placed by rigid as a whole.
void Collect(const Loaded& figure, const std::string& lod, const Pose& pose, const mat4& rigid,
             std::vector<Corner>& out) {
  for (const auto& node : figure.model.nodes) {
    if (node.mesh < 0 || (node.name != lod && node.name.find('.') == std::string::npos)) continue;
    // With "lod0" only the nodes "lod0" and "scroll.lod0" get past here.
    if (node.name != lod && node.name != "scroll." + lod) continue;
    const auto& primitive = figure.model.meshes[node.mesh].primitives[0];
    auto attribute = [&](const char* name) { return primitive.attributes.at(name); };
    const vec3* at = figure.Data<vec3>(attribute("POSITION"));
    const vec3* normal = figure.Data<vec3>(attribute("NORMAL"));
    const auto* colour = figure.Data<std::uint16_t>(attribute("COLOR_0"));
    const size_t count = figure.model.accessors[attribute("POSITION")].count;
    std::vector<Corner> corners(count);
    std::vector<mat4> bones;
    if (node.skin >= 0) {
      const auto& skin = figure.model.skins[node.skin];
      const mat4* inverse = figure.Data<mat4>(skin.inverseBindMatrices);
      for (size_t i = 0; i < skin.joints.size(); ++i) {
        // Bones are matched by name and not by index, so a piece from another file can follow the
        // body's pose. A bone that the pose lacks counts as unmoved at the origin.
        const auto bone = pose.find(figure.model.nodes[skin.joints[i]].name);
        bones.push_back((bone == pose.end() ? mat4(1) : bone->second) * inverse[i]);
      }
    }
    for (size_t i = 0; i < count; ++i) {
      mat4 m = rigid;
      if (!bones.empty()) {
        // Must start from zero, as the weighted bone matrices are added up; the weights are
        // expected to sum to one.
        m = mat4(0);
        const auto* joints = figure.Data<std::uint8_t>(attribute("JOINTS_0"));
        const auto* weights = figure.Data<float>(attribute("WEIGHTS_0"));
        for (int k = 0; k < 4; ++k) m += bones[joints[i * 4 + k]] * weights[i * 4 + k];
      }
      corners[i].at = vec3(m * vec4(at[i], 1));
      // The weighted matrix may stretch, so the length is set right again.
      corners[i].normal = glm::normalize(glm::mat3(m) * normal[i]);
      for (int c = 0; c < 4; ++c) corners[i].colour[c] = colour[i * 4 + c] / 65535.0f;
    }
    // Indices are read as 16 bits, the width Glb picks for fewer than 65536 vertices.
    const size_t indices = figure.model.accessors[primitive.indices].count;
    for (size_t i = 0; i < indices; ++i)
      out.push_back(corners[figure.Data<std::uint16_t>(primitive.indices)[i]]);
  }
}

// A picture with a depth for each cell. Triangles may come in any order, because the nearest one
// wins.
class Canvas {
 public:
  Canvas(int width, int height) : width(width), height(height) {
    colour.assign(static_cast<size_t>(width) * height, vec3(0.36f, 0.47f, 0.28f));
    // This depth also marks a cell as undrawn, which Cutout relies on.
    depth.assign(colour.size(), 1e9f);
  }

  // Paint gets the weights of the three corners, which sum to one, and is called only for cells
  // where the triangle is nearest so far.
  template <typename Paint>
  void Triangle(const vec3 p[3], const Paint& paint) {
    // Twice the area, with a sign. As y runs downward here, corners that go round counterclockwise
    // on the screen give a negative value and are drawn. Zero goes too, which keeps the divisions
    // below possible.
    const float area =
        (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
    if (area >= 0) return;  // seen from behind
    const auto low = glm::min(glm::min(p[0], p[1]), p[2]),
               high = glm::max(glm::max(p[0], p[1]), p[2]);
    for (int y = std::max(0, int(low.y)); y <= std::min(height - 1, int(high.y)); ++y)
      for (int x = std::max(0, int(low.x)); x <= std::min(width - 1, int(high.x)); ++x) {
        const float px = x + 0.5f, py = y + 0.5f;
        // The part of the area opposite the first corner. It has the same sign as the whole inside
        // the triangle, so the quotient is negative only outside.
        const float a = ((p[1].x - px) * (p[2].y - py) - (p[2].x - px) * (p[1].y - py)) / area;
        const float b = ((p[2].x - px) * (p[0].y - py) - (p[0].x - px) * (p[2].y - py)) / area;
        const float c = 1 - a - b;
        if (a < 0 || b < 0 || c < 0) continue;
        const float z = a * p[0].z + b * p[1].z + c * p[2].z;
        float& known = depth[static_cast<size_t>(y) * width + x];
        // Smaller is nearer; at equal depth the earlier triangle stays.
        if (z >= known) continue;
        known = z;
        colour[static_cast<size_t>(y) * width + x] = paint(a, b, c);
      }
  }

  // With transparency where nothing was drawn.
  std::vector<std::uint8_t> Cutout() const {
    const int w = width / Fine, h = height / Fine;
    std::vector<std::uint8_t> bytes(static_cast<size_t>(w) * h * 4);
    for (size_t at = 0; at < bytes.size() / 4; ++at) {
      vec3 sum(0);
      int drawn = 0;
      for (int i = 0; i < Fine * Fine; ++i) {
        // Row and column of the pixel, then of the cell in it: with w 10 and width 20, pixel 23
        // and i 3 give row 5, column 7, so cell 107.
        const size_t cell = (at / w * Fine + i / Fine) * width + at % w * Fine + i % Fine;
        // Only drawn cells count, so the background's colour doesn't bleed into the edges.
        if (depth[cell] < 1e9f) sum += colour[cell], ++drawn;
      }
      if (!drawn) continue;
      sum /= float(drawn);
      // A film curve holds back bright light before the gamma: a sum of 1 becomes about 0.80 and
      // ends as 230 of 255.
      const vec3 film = (sum * (2.51f * sum + 0.03f)) / (sum * (2.43f * sum + 0.59f) + 0.14f);
      const vec3 shown = glm::pow(glm::clamp(film, 0.0f, 1.0f), vec3(1 / 2.2f)) * 255.0f;
      for (int c = 0; c < 3; ++c) bytes[at * 4 + c] = std::uint8_t(shown[c]);
      // Coverage becomes alpha: three drawn cells of four give 191.
      bytes[at * 4 + 3] = std::uint8_t(255 * drawn / (Fine * Fine));
    }
    return bytes;
  }

 private:
  int width, height;
  std::vector<vec3> colour;
  std::vector<float> depth;
};

// Works in linear light and may go above one, which Cutout's curve brings down.
vec3 Light(const Corner& c) {
  const vec3 n = glm::normalize(c.normal), sun = glm::normalize(vec3(-0.45f, 0.8f, 0.6f));
  const vec3 eye = glm::normalize(vec3(0, 0.5f, 1));
  // The light comes in two soft steps instead of an even fall: at d = 0.25 the first is full and
  // the second hasn't begun, so key is 0.55.
  const float d = glm::dot(n, sun);
  const float key =
      0.55f * glm::smoothstep(-0.1f, 0.15f, d) + 0.45f * glm::smoothstep(0.35f, 0.75f, d);
  const vec3 ambient =
      glm::mix(vec3(0.26f, 0.25f, 0.3f), vec3(0.42f, 0.48f, 0.58f), n.y * 0.5f + 0.5f);
  // The highlight sits where the normal lies halfway between sun and eye; the high power keeps it
  // small.
  const float shine = std::pow(std::max(glm::dot(n, glm::normalize(sun + eye)), 0.0f), 50.0f);
  const vec3 base(c.colour);
  // Alpha isn't transparency here: the further it is below one, the more of the colour is added
  // regardless of light.
  return base * (ambient + vec3(0.98f, 0.9f, 0.78f) * key) * 0.8f + shine * 0.2f +
         base * (1 - c.colour.a);
}

}  // namespace

// Poses the figure, collects its triangles, turns and frames them, and then draws each one along
// with its outline. The file must have a node called "figure".
std::vector<std::uint8_t> DrawPortrait(const BakeOptions& options, const std::string& name,
                                       int size, const PortraitView& view) {
  const Loaded figure(options.out / "figures" / (name + ".glb"));
  Pose pose;
  Walk(figure, figure.Find("figure"), mat4(1), pose);
  std::vector<Corner> corners;
  Collect(figure, "lod0", pose, pose["figure"], corners);
  // Parts of these pieces without a skin hang on the head's matrix.
  if (view.dressed)
    for (const char* piece : {"EQ_H_19301", "EQ_B_19201", "EQ_G_19401"})
      Collect(Loaded(options.out / "figures" / (std::string(piece) + ".glb")), "lod0", pose,
              pose["headTransform"], corners);
  if (view.leftOnly) {
    size_t kept = 0;
    // The first corner decides for the whole triangle, in the figure's own space before it is
    // turned. Kept ones move to the front of the same vector.
    for (size_t k = 0; k + 2 < corners.size(); k += 3)
      if (corners[k].at.x > 0) std::copy_n(&corners[k], 3, &corners[kept]), kept += 3;
    corners.resize(kept);
  }

  // Read from the right: first the turn, then the pitch, then the roll, all in degrees.
  const mat4 turned = glm::rotate(mat4(1), glm::radians(view.roll), vec3(0, 0, 1)) *
                      glm::rotate(mat4(1), glm::radians(view.pitch), vec3(1, 0, 0)) *
                      glm::rotate(mat4(1), glm::radians(view.turn), vec3(0, 1, 0));
  vec3 low(1e9f), high(-1e9f);
  for (Corner& c : corners) {
    c.at = vec3(turned * vec4(c.at, 1));
    low = glm::min(low, c.at);
    high = glm::max(high, c.at);
  }
  // The shown part is the upper one, as wide as it is high.
  const vec3 extent = high - low;
  // A figure 2 high with part 0.4 gives a square of side 0.8 from the top; from part 1 on, all of
  // it fits.
  const float side = view.part < 1 ? extent.y * view.part : std::max(extent.x, extent.y);
  // In proportion to the framed side, so outlines look equally thick on small and large figures.
  const float line = side * view.line;
  vec3 middle = (low + high) * 0.5f;
  if (view.part < 1) {
    middle.y = high.y - side * 0.5f;
    // Centres on the head, as a weapon or tail held to one side would shift the middle of the
    // bounds.
    if (const auto head = pose.find("headTransform"); head != pose.end())
      middle.x = vec3(turned * head->second[3]).x;
  }
  const float scale = size * Fine / (side + 2.2f * line), half = size * Fine * 0.5f;
  // Flat projection without perspective. Rows run downward, so y is flipped, and z is negated so
  // that nearer means smaller.
  const auto project = [&](vec3 at) {
    at = (at - middle) * scale;
    return vec3(half + at.x, half - at.y, -at.z);
  };
  Canvas canvas(size * Fine, size * Fine);
  const glm::mat3 turnedNormals(turned);
  for (size_t k = 0; k + 2 < corners.size(); k += 3) {
    const Corner* c = &corners[k];
    const vec3 p[3] = {project(c[0].at), project(c[1].at), project(c[2].at)};
    canvas.Triangle(p, [&](float a, float b, float d) {
      return Light({{},
                    turnedNormals * (c[0].normal * a + c[1].normal * b + c[2].normal * d),
                    c[0].colour * a + c[1].colour * b + c[2].colour * d});
    });
    // Normals were left unturned when the positions were turned, so they are turned here.
    const auto grown = [&](const Corner& corner) {
      return project(corner.at + turnedNormals * corner.normal * line);
    };
    // The reversed order turns the swollen copy inside out: only its far walls are drawn, and they
    // show just where they stick out behind the figure.
    const vec3 hull[3] = {grown(c[2]), grown(c[1]), grown(c[0])};
    canvas.Triangle(hull, [](float, float, float) { return vec3(0.012f, 0.008f, 0.028f); });
  }
  return canvas.Cutout();
}
