// Draws baked figures side by side into a picture, to be looked at while writing them.
//   bake sheet OUT.png --map MAP... FIGURE...   fighters in their place
//   bake sheet OUT.png [--clip NAME PERCENT] [--turn DEGREES] [--columns N] [--size PIXELS] [--lod N] FIGURE...
// FIGURE is a name, a beginning of names ending in *, or a figure with the pieces it wears:
// Skin_10001+EQ_H_19301+EQ_B_19201. NAME@CLIP:PERCENT shows it in a moment of a clip.
#include <SDL_image.h>
#include <tiny_gltf.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <set>
#include <sstream>

#include <glm/gtc/matrix_transform.hpp>

#include "Bake.h"
#include "Figure.h"
#include "engine/json/JsonValue.h"

namespace fs = std::filesystem;
using glm::mat4;
using glm::vec3;
using glm::vec4;

namespace {

constexpr int Fine = 2;

struct Loaded {
  tinygltf::Model model;

  explicit Loaded(const fs::path& file) {
    tinygltf::TinyGLTF loader;
    std::string error, warning;
    if (!loader.LoadBinaryFromFile(&model, &error, &warning, file.string()))
      throw std::runtime_error(file.string() + ": " + error);
  }

  template <typename T>
  const T* Data(int accessor) const {
    const auto& a = model.accessors[accessor];
    const auto& view = model.bufferViews[a.bufferView];
    return reinterpret_cast<const T*>(&model.buffers[view.buffer].data[view.byteOffset + a.byteOffset]);
  }
  int Find(const std::string& name) const {
    for (size_t i = 0; i < model.nodes.size(); ++i)
      if (model.nodes[i].name == name) return static_cast<int>(i);
    return -1;
  }
};

using Pose = std::map<std::string, mat4>;

void Walk(const Loaded& figure, int id, const mat4& above, const Loaded* clips, int clip, float at,
          Pose& pose) {
  const auto& node = figure.model.nodes[id];
  vec3 move(0), size(1);
  glm::quat turn(1, 0, 0, 0);
  if (node.translation.size()) move = {node.translation[0], node.translation[1], node.translation[2]};
  if (node.scale.size()) size = {node.scale[0], node.scale[1], node.scale[2]};
  if (node.rotation.size())
    turn = glm::quat(node.rotation[3], node.rotation[0], node.rotation[1], node.rotation[2]);
  if (clips && clip >= 0) {
    const int other = clips->Find(node.name);
    const auto& animation = clips->model.animations[clip];
    for (const auto& channel : animation.channels) {
      if (channel.target_node != other) continue;
      const auto& sampler = animation.samplers[channel.sampler];
      const size_t keys = clips->model.accessors[sampler.input].count;
      const size_t key = std::min<size_t>(keys - 1, static_cast<size_t>(at * (keys - 1) + 0.5f));
      const float* v = clips->Data<float>(sampler.output);
      if (channel.target_path == "rotation")
        turn = glm::quat(v[key * 4 + 3], v[key * 4], v[key * 4 + 1], v[key * 4 + 2]);
      else
        (channel.target_path == "scale" ? size : move) = {v[key * 3], v[key * 3 + 1], v[key * 3 + 2]};
    }
  }
  const mat4 here = glm::scale(glm::translate(above, move) * glm::mat4_cast(turn), size);
  pose[node.name] = here;
  for (const int child : node.children) Walk(figure, child, here, clips, clip, at, pose);
}

struct Corner {
  vec3 at, normal;
  vec4 colour;
};

void Collect(const Loaded& figure, const std::string& lod, const Pose& pose, const mat4& rigid,
             std::vector<Corner>& out) {
  for (const auto& node : figure.model.nodes) {
    if (node.mesh < 0 || (node.name != lod && node.name.find('.') == std::string::npos)) continue;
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
        const auto bone = pose.find(figure.model.nodes[skin.joints[i]].name);
        bones.push_back((bone == pose.end() ? mat4(1) : bone->second) * inverse[i]);
      }
    }
    for (size_t i = 0; i < count; ++i) {
      mat4 m = rigid;
      if (!bones.empty()) {
        m = mat4(0);
        const auto* joints = figure.Data<std::uint8_t>(attribute("JOINTS_0"));
        const auto* weights = figure.Data<float>(attribute("WEIGHTS_0"));
        for (int k = 0; k < 4; ++k) m += bones[joints[i * 4 + k]] * weights[i * 4 + k];
      }
      corners[i].at = vec3(m * vec4(at[i], 1));
      corners[i].normal = glm::normalize(glm::mat3(m) * normal[i]);
      for (int c = 0; c < 4; ++c) corners[i].colour[c] = colour[i * 4 + c] / 65535.0f;
    }
    const size_t indices = figure.model.accessors[primitive.indices].count;
    for (size_t i = 0; i < indices; ++i)
      out.push_back(corners[figure.Data<std::uint16_t>(primitive.indices)[i]]);
  }
}

class Canvas {
 public:
  Canvas(int width, int height) : width(width), height(height) {
    colour.assign(static_cast<size_t>(width) * height, vec3(0.36f, 0.47f, 0.28f));
    depth.assign(colour.size(), 1e9f);
  }

  void Fill(int left, int across, int down, vec3 with) {
    for (int y = 0; y < down; ++y)
      std::fill_n(colour.begin() + static_cast<size_t>(y) * width + left, across, with);
  }

  template <typename Paint>
  void Triangle(const vec3 p[3], const Paint& paint, int from = 0, int to = 1 << 20) {
    const float area = (p[1].x - p[0].x) * (p[2].y - p[0].y) - (p[2].x - p[0].x) * (p[1].y - p[0].y);
    if (area >= 0) return;  // seen from behind
    const auto low = glm::min(glm::min(p[0], p[1]), p[2]), high = glm::max(glm::max(p[0], p[1]), p[2]);
    for (int y = std::max(0, int(low.y)); y <= std::min(height - 1, int(high.y)); ++y)
      for (int x = std::max(from, int(low.x)); x <= std::min({width, to, int(high.x) + 1}) - 1; ++x) {
        const float px = x + 0.5f, py = y + 0.5f;
        const float a = ((p[1].x - px) * (p[2].y - py) - (p[2].x - px) * (p[1].y - py)) / area;
        const float b = ((p[2].x - px) * (p[0].y - py) - (p[0].x - px) * (p[2].y - py)) / area;
        const float c = 1 - a - b;
        if (a < 0 || b < 0 || c < 0) continue;
        const float z = a * p[0].z + b * p[1].z + c * p[2].z;
        float& known = depth[static_cast<size_t>(y) * width + x];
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
        const size_t cell = (at / w * Fine + i / Fine) * width + at % w * Fine + i % Fine;
        if (depth[cell] < 1e9f) sum += colour[cell], ++drawn;
      }
      if (!drawn) continue;
      sum /= float(drawn);
      const vec3 film = (sum * (2.51f * sum + 0.03f)) / (sum * (2.43f * sum + 0.59f) + 0.14f);
      const vec3 shown = glm::pow(glm::clamp(film, 0.0f, 1.0f), vec3(1 / 2.2f)) * 255.0f;
      for (int c = 0; c < 3; ++c) bytes[at * 4 + c] = std::uint8_t(shown[c]);
      bytes[at * 4 + 3] = std::uint8_t(255 * drawn / (Fine * Fine));
    }
    return bytes;
  }

  void Save(const std::string& file) const {
    const int w = width / Fine, h = height / Fine;
    std::vector<std::uint8_t> bytes(static_cast<size_t>(w) * h * 3);
    for (int y = 0; y < h; ++y)
      for (int x = 0; x < w; ++x) {
        vec3 sum(0);
        for (int i = 0; i < Fine * Fine; ++i)
          sum += colour[static_cast<size_t>(y * Fine + i / Fine) * width + x * Fine + i % Fine];
        sum /= float(Fine * Fine);
        const vec3 film = (sum * (2.51f * sum + 0.03f)) / (sum * (2.43f * sum + 0.59f) + 0.14f);
        const vec3 shown = glm::pow(glm::clamp(film, 0.0f, 1.0f), vec3(1 / 2.2f)) * 255.0f;
        for (int c = 0; c < 3; ++c) bytes[(static_cast<size_t>(y) * w + x) * 3 + c] = std::uint8_t(shown[c]);
      }
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(bytes.data(), w, h, 24, w * 3,
                                                              SDL_PIXELFORMAT_RGB24);
    IMG_SavePNG(surface, file.c_str());
    SDL_FreeSurface(surface);
  }

 private:
  int width, height;
  std::vector<vec3> colour;
  std::vector<float> depth;
};

vec3 Light(const Corner& c) {
  const vec3 n = glm::normalize(c.normal), sun = glm::normalize(vec3(-0.45f, 0.8f, 0.6f));
  const vec3 eye = glm::normalize(vec3(0, 0.5f, 1));
  const float d = glm::dot(n, sun);
  const float key = 0.55f * glm::smoothstep(-0.1f, 0.15f, d) + 0.45f * glm::smoothstep(0.35f, 0.75f, d);
  const vec3 ambient = glm::mix(vec3(0.26f, 0.25f, 0.3f), vec3(0.42f, 0.48f, 0.58f), n.y * 0.5f + 0.5f);
  const float shine = std::pow(std::max(glm::dot(n, glm::normalize(sun + eye)), 0.0f), 50.0f);
  const vec3 base(c.colour);
  return base * (ambient + vec3(0.98f, 0.9f, 0.78f) * key) * 0.8f + shine * 0.2f +
         base * (1 - c.colour.a);
}

// A map as the game's camera sees it from behind the hero, with fighters on it.
void DrawMap(const BakeOptions& options, const std::string& name, const std::vector<std::string>& who,
             Canvas& canvas, int left, int width, int height) {
  const fs::path file = options.out / "maps" / name;
  const Loaded map(file.string() + ".glb");
  SDL_Surface* loaded = IMG_Load((file.string() + ".jpg").c_str());
  SDL_Surface* picture = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGB24, 0);
  SDL_FreeSurface(loaded);
  const auto facts = engine::JsonValue::Parse(ReadText(file.string() + ".json"));
  const vec3 hero(-facts["hero"][0].Double(), 0, facts["hero"][2].Double());
  unsigned sky = 0;
  std::sscanf(facts["mood"]["fog"].Text().c_str(), "#%6x", &sky);
  const vec3 fog = glm::pow(vec3(sky >> 16, sky >> 8 & 255, sky & 255) / 255.0f, vec3(2.2f));
  const vec3 away = glm::angleAxis(glm::radians(48.0f), vec3(1, 0, 0)) * vec3(0, 0, -62);
  const vec3 eye = hero + vec3(0, 2, 6) + away;
  const mat4 view = glm::lookAtRH(eye, eye - away, vec3(0, 1, 0));
  const float zoom = height * 0.5f / std::tan(glm::radians(16.0f));
  const auto project = [&](vec3 p) {
    const vec3 v(view * vec4(p, 1));
    return vec3(left + width * 0.5f + v.x / -v.z * zoom, height * 0.5f - v.y / -v.z * zoom, -v.z);
  };
  canvas.Fill(left, width, height, fog);
  const auto draw = [&](const Corner* c, const auto& paint) {
    const vec3 p[3] = {project(c[0].at), project(c[1].at), project(c[2].at)};
    if (std::min({p[0].z, p[1].z, p[2].z}) < 5) return;
    canvas.Triangle(p, [&](float a, float b, float d) {
      const float far = a * p[0].z + b * p[1].z + d * p[2].z;
      return glm::mix(paint(a, b, d), fog, glm::smoothstep(95.0f, 165.0f, far));
    }, left, left + width);
  };
  for (const auto& node : map.model.nodes) {
    if (node.mesh < 0 || (node.name.rfind("mood", 0) == 0 && node.name != "mood1")) continue;
    const auto& primitive = map.model.meshes[node.mesh].primitives[0];
    const int at = primitive.attributes.at("POSITION");
    const vec3* points = map.Data<vec3>(at);
    const vec3* normals = map.Data<vec3>(primitive.attributes.at("NORMAL"));
    const auto* colours = map.Data<std::uint16_t>(primitive.attributes.at("COLOR_0"));
    const bool ground = primitive.attributes.count("TEXCOORD_0");
    const glm::vec2* uv = ground ? map.Data<glm::vec2>(primitive.attributes.at("TEXCOORD_0")) : nullptr;
    const auto& indices = map.model.accessors[primitive.indices];
    for (size_t i = 0; i + 2 < indices.count; i += 3) {
      Corner c[3];
      glm::vec2 t[3];
      for (int k = 0; k < 3; ++k) {
        const size_t v = indices.componentType == 5123 ? map.Data<std::uint16_t>(primitive.indices)[i + k]
                                                       : map.Data<std::uint32_t>(primitive.indices)[i + k];
        c[k] = {points[v], normals[v], vec4(colours[v * 4], colours[v * 4 + 1], colours[v * 4 + 2],
                                            colours[v * 4 + 3]) / 65535.0f};
        if (ground) t[k] = uv[v];
      }
      draw(c, [&](float a, float b, float d) {
        if (!ground)
          return Light({{}, c[0].normal * a + c[1].normal * b + c[2].normal * d,
                        c[0].colour * a + c[1].colour * b + c[2].colour * d});
        const glm::vec2 q = glm::fract(t[0] * a + t[1] * b + t[2] * d);
        const auto* pixel = static_cast<std::uint8_t*>(picture->pixels) +
                            int(q.y * (picture->h - 1)) * picture->pitch + int(q.x * (picture->w - 1)) * 3;
        return glm::pow(vec3(pixel[0], pixel[1], pixel[2]) / 255.0f, vec3(2.2f)) * 0.85f;
      });
    }
  }
  SDL_FreeSurface(picture);
  for (size_t i = 0; i < who.size(); ++i) {
    const Loaded figure(options.out / "figures" / (who[i] + ".glb"));
    const vec3 spot = i == 0 ? hero : hero + vec3(i % 3 * 6.0f - 6, 0, 5.0f + i * 3);
    mat4 place = glm::translate(mat4(1), spot);
    if (i) place = glm::rotate(place, 3.14f, vec3(0, 1, 0));
    Pose pose;
    Walk(figure, figure.Find("figure"), place, nullptr, -1, 0, pose);
    std::vector<Corner> corners;
    Collect(figure, "lod0", pose, pose["figure"], corners);
    for (size_t k = 0; k + 2 < corners.size(); k += 3) {
      const Corner* c = &corners[k];
      draw(c, [&](float a, float b, float d) {
        return Light({{}, c[0].normal * a + c[1].normal * b + c[2].normal * d,
                      c[0].colour * a + c[1].colour * b + c[2].colour * d});
      });
    }
  }
}

}  // namespace

std::vector<std::uint8_t> DrawPortrait(const BakeOptions& options, const std::string& name, int size,
                                       const PortraitView& view) {
  const Loaded figure(options.out / "figures" / (name + ".glb"));
  Pose pose;
  Walk(figure, figure.Find("figure"), mat4(1), nullptr, -1, 0, pose);
  std::vector<Corner> corners;
  Collect(figure, "lod0", pose, pose["figure"], corners);
  if (view.leftOnly) {
    size_t kept = 0;
    for (size_t k = 0; k + 2 < corners.size(); k += 3)
      if (corners[k].at.x > 0) std::copy_n(&corners[k], 3, &corners[kept]), kept += 3;
    corners.resize(kept);
  }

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
  const float side = view.part < 1 ? extent.y * view.part : std::max(extent.x, extent.y);
  const float line = side * view.line;
  vec3 middle = (low + high) * 0.5f;
  if (view.part < 1) {
    middle.y = high.y - side * 0.5f;
    if (const auto head = pose.find("headTransform"); head != pose.end())
      middle.x = vec3(turned * head->second[3]).x;
  }
  const float scale = size * Fine / (side + 2.2f * line), half = size * Fine * 0.5f;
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
      return Light({{}, turnedNormals * (c[0].normal * a + c[1].normal * b + c[2].normal * d),
                    c[0].colour * a + c[1].colour * b + c[2].colour * d});
    });
    const auto grown = [&](const Corner& corner) {
      return project(corner.at + turnedNormals * corner.normal * line);
    };
    const vec3 hull[3] = {grown(c[2]), grown(c[1]), grown(c[0])};
    canvas.Triangle(hull, [](float, float, float) { return vec3(0.012f, 0.008f, 0.028f); });
  }
  return canvas.Cutout();
}

int DrawSheet(const BakeOptions& options, std::vector<std::string> words) {
  std::string out = "sheet.png", clip;
  float at = 0, turn = 25;
  int columns = 6;
  int tile = 200;
  std::string lod = "lod0";
  std::vector<std::string> names, maps;
  for (size_t i = 0; i < words.size(); ++i) {
    const std::string& word = words[i];
    if (i == 0) out = word;
    else if (word == "--clip") clip = words.at(i + 1), at = std::stof(words.at(i + 2)) / 100, i += 2;
    else if (word == "--turn") turn = std::stof(words.at(++i));
    else if (word == "--columns") columns = std::stoi(words.at(++i));
    else if (word == "--size") tile = std::stoi(words.at(++i));
    else if (word == "--map") maps.push_back(words.at(++i));
    else if (word == "--lod") lod = "lod" + words.at(++i);
    else if (word.back() == '*') {
      std::set<std::string> found;
      for (const auto& entry : fs::directory_iterator(options.out / "figures"))
        if (entry.path().extension() == ".glb" &&
            entry.path().stem().string().rfind(word.substr(0, word.size() - 1), 0) == 0)
          found.insert(entry.path().stem().string());
      names.insert(names.end(), found.begin(), found.end());
    } else {
      names.push_back(word);
    }
  }
  if (names.empty()) return 1;
  if (!maps.empty()) {
    const int w = 360, h = 640;
    Canvas canvas(w * static_cast<int>(maps.size()) * Fine, h * Fine);
    for (size_t i = 0; i < maps.size(); ++i)
      DrawMap(options, maps[i], names, canvas, static_cast<int>(i) * w * Fine, w * Fine, h * Fine);
    canvas.Save(out);
    return 0;
  }
  const int tileHeight = tile * 23 / 20;
  columns = std::min<int>(columns, names.size());
  const int rows = (static_cast<int>(names.size()) + columns - 1) / columns;
  Canvas canvas(columns * tile * Fine, rows * tileHeight * Fine);
  for (size_t i = 0; i < names.size(); ++i) {
    if (const size_t pose = names[i].find('@'); pose != std::string::npos) {
      const size_t time = names[i].find(':', pose);
      clip = names[i].substr(pose + 1, time - pose - 1);
      at = std::stof(names[i].substr(time + 1)) / 100;
      names[i].resize(pose);
    }
    std::vector<std::string> parts;
    std::stringstream text(names[i]);
    for (std::string part; std::getline(text, part, '+');) parts.push_back(part);
    const Loaded figure(options.out / "figures" / (parts[0] + ".glb"));
    const std::string facts = ReadText(options.out / "figures" / (parts[0] + ".json"));
    const size_t from = facts.find("\"skeleton\":\"") + 12;
    const std::string kind = facts.substr(from, facts.find('"', from) - from);
    std::unique_ptr<Loaded> clips;
    int animation = -1;
    if (!clip.empty() && !kind.empty()) {
      clips = std::make_unique<Loaded>(options.out / "skeletons" / (kind + ".glb"));
      for (size_t k = 0; k < clips->model.animations.size(); ++k)
        if (clips->model.animations[k].name == clip) animation = static_cast<int>(k);
    }
    Pose pose;
    Walk(figure, figure.Find("figure"), mat4(1), clips.get(), animation, at, pose);
    std::vector<Corner> corners;
    Collect(figure, lod, pose, pose["figure"], corners);
    for (size_t k = 1; k < parts.size(); ++k) {
      // By hand here: head, weapon, sub-weapon and back pieces hang on their anchors.
      const Loaded piece(options.out / "figures" / (parts[k] + ".glb"));
      const std::string about = ReadText(options.out / "figures" / (parts[k] + ".json"));
      mat4 rigid = pose["figure"];
      const size_t anchor = about.find("\"anchor\":\"");
      if (anchor != std::string::npos)
        rigid = pose[about.substr(anchor + 10, about.find('"', anchor + 10) - anchor - 10)];
      Collect(piece, lod, pose, rigid, corners);
    }
    vec3 low(1e9f), high(-1e9f);
    for (const Corner& c : corners) low = glm::min(low, c.at), high = glm::max(high, c.at);
    const vec3 middle = (low + high) * 0.5f, extent = high - low;
    const float scale = Fine * 0.88f *
                        std::min(tile / std::max(extent.x, extent.z), tileHeight / (extent.y + extent.z * 0.4f));
    const mat4 view = glm::rotate(mat4(1), glm::radians(22.0f), vec3(1, 0, 0)) *
                      glm::rotate(mat4(1), glm::radians(turn), vec3(0, 1, 0));
    const vec3 place((i % columns + 0.5f) * tile * Fine, (i / columns + 0.5f) * tileHeight * Fine, 0);
    const float thick = 0.014f * glm::length(vec3(pose["figure"][0]));
    auto project = [&](vec3 p) {
      const vec3 v = vec3(view * vec4(p - middle, 1)) * scale;
      return vec3(place.x + v.x, place.y - v.y, -v.z);
    };
    for (size_t k = 0; k + 2 < corners.size(); k += 3) {
      const Corner* c = &corners[k];
      const vec3 p[3] = {project(c[0].at), project(c[1].at), project(c[2].at)};
      canvas.Triangle(p, [&](float a, float b, float d) {
        return Light({{}, c[0].normal * a + c[1].normal * b + c[2].normal * d,
                      c[0].colour * a + c[1].colour * b + c[2].colour * d});
      });
      const vec3 hull[3] = {project(c[2].at + c[2].normal * thick), project(c[1].at + c[1].normal * thick),
                            project(c[0].at + c[0].normal * thick)};
      canvas.Triangle(hull, [&](float, float, float) { return vec3(c[0].colour) / 6.0f; });
    }
  }
  canvas.Save(out);
  std::printf("%s: %zu figures\n", out.c_str(), names.size());
  return 0;
}
