// Lays out the places where fights happen, from content/maps: common.json holds what all have in
// common, <map>.json what is its own:
//   like      another map to start from
//   kind      "field": a way along z between what stands left and right; "arena": a round place;
//             "lane": a way along x that repeats every 150 units
//   ground    two tones; path its colour, pathWidth, in an arena
//             pathRadius
//   pools     colour and share of what lies beside the way: water, ice, lava; nothing stands in it
//   around    what stands beside the way, by name and number; near: small things, on it too
//   mood      light and fog, as the renderer reads them
// and for the game, in world units, handed on as they are:
//   hero, boss, first, end, tower, dummy    places; first: where a run is walked to, end: the exit
//   box       minX, maxX, minZ, maxZ of the spawns
//   points    spots of the monsters that stand in the map
//   light     colour, range, intensity and height of the light at the hero; lights: by difficulty
//             or wave; moods: changes of the mood by difficulty
#include <SDL_image.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <memory>
#include <mutex>
#include <thread>

#include "Bake.h"
#include "Figure.h"
#include "Glb.h"
#include "engine/json/JsonValue.h"

namespace fs = std::filesystem;
using engine::JsonValue;
using glm::vec2;
using glm::vec3;

namespace {

// A small generator of its own, so a layout depends on nothing but the first state. The lowest 8
// bits are dropped and 24 are left, which a float holds exactly; by default the result runs from 0
// to just below 1.
struct Dice {
  std::uint32_t state;
  float operator()(float from = 0, float to = 1) {
    state = state * 1664525u + 1013904223u;
    return from + (to - from) * static_cast<float>(state >> 8) / 16777216.0f;
  }
};

vec3 ColourOf(const std::string& text) {
  unsigned value = 0;
  if (std::sscanf(text.c_str(), "#%6x", &value) != 1)
    throw std::runtime_error("not a colour: " + text);
  // Shifts bind tighter than `&`, so each part is one byte. "#FF8000" gives 1, 0.502 and 0.
  return vec3(value >> 16, value >> 8 & 255, value & 255) / 255.0f;
}

// Smooth noise from 0 to 1 that repeats after `wrap` cells in x.
float Noise(vec2 p, int wrap, std::uint32_t seed) {
  // floor() rather than a plain cast, which would round towards 0 and make the cells on both sides
  // of 0 the same one.
  const int x = static_cast<int>(std::floor(p.x)), y = static_cast<int>(std::floor(p.y));
  const vec2 f = p - vec2(x, y), t = f * f * f * (f * (f * 6.0f - 15.0f) + 10.0f);
  const auto corner = [&](int dx, int dy) {
    // The remainder of a negative number is negative in C++, hence the second step: with wrap 8,
    // cell -1 gives -1 + 8 = 7.
    const int wrapped = (((x + dx) % wrap) + wrap) % wrap;
    std::uint32_t h = seed + wrapped * 374761393u + (y + dy) * 668265263u;
    h = (h ^ h >> 13) * 1274126177u;
    // Each corner gets a direction from its hash, and its share is how far the point lies along
    // it. Cells share their corners, so there are no seams between them.
    const float angle = static_cast<float>((h ^ h >> 16) & 0xffff) * (6.2831853f / 65536);
    return glm::dot(vec2(std::cos(angle), std::sin(angle)), f - vec2(dx, dy));
  };
  const float value = glm::mix(glm::mix(corner(0, 0), corner(1, 0), t.x),
                               glm::mix(corner(0, 1), corner(1, 1), t.x), t.y);
  return glm::clamp(0.5f + 0.8f * value, 0.0f, 1.0f);
}

// In `placed` the size is a factor for the prop's mesh; in `shadows` it is the radius of the
// shadow in world units.
struct Placed {
  std::string name;
  vec3 at;
  float turn, size;
};

using PropMeshes = std::map<std::string, Mesh>;

class Place {
 public:
  Place(const std::string& name, const JsonValue& json) : name(name), json(json) {
    kind = json["kind"].Text("field");
    // The layout grows from the map's name alone, so a map looks the same after each bake and
    // unlike the others. Renaming it moves everything in it.
    seed = 17;
    for (const char c : name) seed = seed * 31 + static_cast<unsigned char>(c);
    dice.state = seed;
    // The corners of the ground; the y of these vectors is the world's z. A lane is 240 long: one
    // period of 150 with 45 more at either end.
    if (kind == "lane")
      low = {-45, -45}, high = {195, 45};
    else if (kind == "arena")
      low = {-60, -60}, high = {60, 60};
    else
      low = {-56, -44}, high = {56, 108};
    width = static_cast<float>(json["pathWidth"].Double(8));
    clear = static_cast<float>(json["clear"].Double(kind == "arena" ? 22 : 8));
    pools = static_cast<float>(json["pools"][1].Double());
    round = static_cast<float>(json["pathRadius"].Double(clear * 0.72f));
  }

  // Must run before Paint, which draws the shadows that are gathered here. The props of the map
  // become one mesh, and each entry of "scenery" another one beside it.
  void Build(const PropMeshes& props, const fs::path& out) {
    meshes = &props;
    // Both calls and the scenery after them draw from the same dice, so changing a number in
    // "around" moves what comes later as well.
    Scatter(json["around"], false);
    Scatter(json["near"], true);
    Glb glb;
    const int top = glb.AddNode("figure", -1);
    glb.AddMesh("ground", top, Ground(), {}, {}, true);
    Mesh scenery;
    for (const Placed& prop : placed) Put(props, prop, scenery);
    glb.AddMesh("props", top, scenery);
    const JsonValue& extra = json["scenery"];
    for (size_t i = 0; i < extra.Size(); ++i) {
      Mesh mesh;
      // Each mood holds its own props only. The spread of 0.7 keeps them closer and also tells
      // Scatter to note no shadows.
      placed.clear();
      Scatter(extra[i], false, 0.7f);
      for (const Placed& prop : placed) Put(props, prop, mesh);
      glb.AddMesh("mood" + std::to_string(i + 1), top, mesh);
    }
    glb.Save(out / (name + ".glb"));
  }

  // The picture of the ground, with the shadows of what stands on it.
  void Paint(const fs::path& file) {
    const float scale = kind == "lane" ? 11.0f : 13.0f;
    // The picture of a lane covers one period, not the whole ground: 150 * 11 = 1650 pixels, which
    // Ground repeats.
    const float length = kind == "lane" ? 150 : high.x - low.x;
    const int w = static_cast<int>(length * scale), h = static_cast<int>((high.y - low.y) * scale);
    const vec3 a = ColourOf(json["ground"][0].Text()), b = ColourOf(json["ground"][1].Text());
    const vec3 path = ColourOf(json["path"].Text());
    const vec3 edge = glm::mix(path * 0.82f, a, 0.25f);
    const vec3 pool = pools > 0 ? ColourOf(json["pools"][0].Text()) : vec3(0);
    std::vector<float> shade(static_cast<size_t>(w) * h, 1.0f);
    for (const Placed& prop : shadows) {
      const float r = prop.size;
      // The shadow lies a little towards greater x and z, as if the light came from the other
      // side.
      const vec2 middle = (vec2(prop.at.x + 0.25f * r, prop.at.z + 0.2f * r) - low) * scale;
      // Beyond 1.4 radii a shadow has no effect, so 1.5 is far enough to visit.
      const int reach = static_cast<int>(r * scale * 1.5f) + 1;
      for (int y = std::max(0, int(middle.y) - reach); y < std::min(h, int(middle.y) + reach); ++y)
        for (int x = int(middle.x) - reach; x < int(middle.x) + reach; ++x) {
          if (kind != "lane" && (x < 0 || x >= w)) continue;
          const float d = glm::distance(vec2(x, y), middle) / (r * scale);
          // In a lane, a shadow that leaves the picture comes in again on the other side: a prop
          // at x 150 falls on pixel 195 * 11 = 2145, which is 495, the place of x 0.
          float& s = shade[static_cast<size_t>(y) * w + ((x % w) + w) % w];
          // The darker one counts; shadows that overlap don't add up, and none goes below 0.62.
          s = std::min(s, 0.62f + 0.38f * glm::smoothstep(0.45f, 1.4f, d));
        }
    }
    std::vector<std::uint8_t> bytes(static_cast<size_t>(w) * h * 3);
    for (int y = 0; y < h; ++y)
      for (int x = 0; x < w; ++x) {
        const vec2 p = low + vec2(x, y) / scale;
        const auto noise = [&](float cells, std::uint32_t salt) {
          // A whole number of cells has to fit the length, or a lane would show a seam. For 0.07
          // cells a unit, 150 * 0.07 = 10.5 becomes 11, and the cells are made slightly narrower.
          const int wrap = std::max(1, static_cast<int>(std::lround(length * cells)));
          return Noise((p - low) * vec2(wrap / length, cells), wrap, seed + salt);
        };
        const float broad = 0.65f * noise(0.07f, 1) + 0.35f * noise(0.24f, 2);
        vec3 c = glm::mix(a, b, glm::smoothstep(0.3f, 0.7f, broad));
        // Tufts: little lighter strokes that lean on each other.
        const float tuft = noise(0.8f, 3) * noise(1.5f, 4);
        c *= 1 + 0.07f * glm::smoothstep(0.4f, 0.7f, tuft) -
             0.05f * glm::smoothstep(0.3f, 0.1f, tuft);
        const float ragged = 3.2f * (noise(0.16f, 5) - 0.5f) + 1.8f * (noise(0.6f, 6) - 0.5f) +
                             0.7f * (noise(1.7f, 7) - 0.5f);
        // Above 0 on the way, below 0 beside it. `ragged` moves the border in and out by three
        // sizes of noise, so it doesn't look drawn with a ruler.
        const float inside = width * 0.5f - FromPath(p) + ragged;
        vec3 way = path * (0.95f + 0.1f * noise(0.18f, 8)) * (0.97f + 0.06f * noise(1.4f, 9));
        if (noise(0.9f, 10) > 0.83f) way *= 0.93f;  // stones trodden into it
        // From the outside in: a darkened bank, a light rim, then still water with glints. This
        // comes before the way is painted, so the way lies over a pool.
        if (const float deep = Pool(p); deep > -0.25f) {
          const vec3 still = pool * (0.94f + 0.12f * noise(0.35f, 11));
          const vec3 rim = glm::mix(pool, vec3(1), 0.55f);
          c = glm::mix(c, c * 0.8f, glm::smoothstep(-0.25f, -0.05f, deep));
          c = glm::mix(c, rim, glm::smoothstep(-0.08f, 0.02f, deep));
          c = glm::mix(c, still, glm::smoothstep(0.12f, 0.24f, deep));
          const float glint = noise(0.5f, 12) * noise(1.3f, 13);
          c = glm::mix(c, rim, 0.5f * glm::smoothstep(0.46f, 0.54f, glint) * (deep > 0.2f));
        }
        c = glm::mix(c, edge, glm::smoothstep(-0.3f, 0.0f, inside));
        c = glm::mix(c, way, glm::smoothstep(0.1f, 0.4f, inside));
        if (inside > 0.6f) c = Pebble(p, c);
        // Comes after all colours, so grass, way and pools are darkened alike.
        c *= shade[static_cast<size_t>(y) * w + x];
        c = glm::clamp(c * 255.0f + 0.5f, 0.0f, 255.0f);
        // The file's x runs the other way round.
        std::uint8_t* to = &bytes[(static_cast<size_t>(y) * w + x) * 3];
        to[0] = std::uint8_t(c.r), to[1] = std::uint8_t(c.g), to[2] = std::uint8_t(c.b);
      }
    // The surface uses the memory of `bytes` without a copy, so the vector has to outlive it.
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(bytes.data(), w, h, 24, w * 3, SDL_PIXELFORMAT_RGB24);
    const int failed = IMG_SaveJPG(surface, file.string().c_str(), 90);
    SDL_FreeSurface(surface);
    if (failed) throw std::runtime_error("can't write " + file.string());
  }

  // Hands on all members but those that only the bake needs. A key that is new to the game passes
  // by itself; one that is new to the bake has to be added to this list.
  std::string Facts() const {
    JsonValue facts = JsonValue::Object();
    for (const auto& [key, value] : json.Members())
      if (key != "around" && key != "near" && key != "scenery" && key != "like" &&
          key != "ground" && key != "path" && key != "pools" && key != "pathWidth" &&
          key != "pathRadius" && key != "clear")
        facts.Set(key, value);
    if (kind == "lane") facts.Set("period", 150);
    return facts.Write(true) + "\n";
  }

 private:
  // The distance from the middle of the way, to be compared with half its width. In an arena the
  // width cancels out, so the border lies at `round`. The lane's curve has a period of 75 and thus
  // fits twice into 150.
  float FromPath(vec2 p) const {
    if (kind == "arena") return glm::length(p) - round + width * 0.5f;
    if (kind == "lane") return std::abs(p.y - 1.5f * std::sin(p.x * 6.2831853f / 75));
    return std::abs(p.x - 2.2f * std::sin(p.y * 0.055f) - 0.8f * std::sin(p.y * 0.13f));
  }

  // Small stones on the way, with a light top and a dark foot.
  vec3 Pebble(vec2 p, vec3 c) const {
    constexpr float kCell = 2.5f;
    const vec2 cell = glm::floor(p / kCell);
    const auto chance = [&](std::uint32_t salt) {
      std::uint32_t h = seed + salt + std::uint32_t(int(cell.x)) * 374761393u +
                        std::uint32_t(int(cell.y)) * 668265263u;
      h = (h ^ h >> 13) * 1274126177u;
      return static_cast<float>((h ^ h >> 16) & 0xffff) / 65536;
    };
    // About three in ten cells hold a stone.
    if (chance(50) > 0.3f) return c;
    const float radius = 0.16f + 0.2f * chance(51);
    // The middle stays 0.625 or more from the border of the cell. Even the largest stone with its
    // foot fits into that, so it is never cut and the cells around needn't be looked at.
    const vec2 from =
        p - (cell + vec2(0.25f + 0.5f * chance(52), 0.25f + 0.5f * chance(53))) * kCell;
    const float out = glm::length(from * vec2(0.8f, 1)) - radius;
    const float foot = glm::length((from + vec2(0, 0.09f)) * vec2(0.8f, 1)) - radius;
    c *= 1 - 0.22f * glm::smoothstep(0.09f, -0.03f, foot);
    const vec3 stone = c * (from.y > 0 ? 1.3f : 1.2f) + 0.03f;
    return glm::mix(c, stone, glm::smoothstep(0.04f, -0.04f, out));
  }

  // Above 0 in a pool, 1 where it is deep.
  float Pool(vec2 p) const {
    if (pools <= 0) return -1;
    const float length = kind == "lane" ? 150 : high.x - low.x, cells = 0.085f;
    const int wrap = static_cast<int>(std::lround(length * cells));
    const float wet = Noise((p - low) * vec2(wrap / length, cells), wrap, seed + 40) +
                      0.08f * Noise((p - low) * 0.55f, 1 << 20, seed + 41);
    // 1 up to 1.5 units beside the way and 0 from 5 units on, so pools stay away from it.
    const float dry = glm::smoothstep(width * 0.5f + 5, width * 0.5f + 1.5f, FromPath(p));
    // A larger share lowers the level that the noise has to pass: with 0.3 it is 0.68.
    return (wet - (0.98f - pools) - dry) * 6;
  }

  // How far beyond the fighting ground a point lies.
  float Outside(vec2 p) const {
    if (kind == "arena") return glm::length(p) - clear;
    if (kind == "lane") return std::abs(p.y) - clear;
    return std::max(std::abs(p.x) - clear, std::max(-26 - p.y, p.y - 92));
  }

  // Flat until 8 units beyond the fighting ground, then rising to 5 at most. Ground and Scatter
  // both ask here, so props stand on the slopes. In a lane the waves repeat every 50 units, three
  // times in a period.
  float Height(vec2 p) const {
    const float out = Outside(p) - 8;
    if (out <= 0) return 0;
    const float wave = 0.6f + 0.4f * std::sin(p.x * (kind == "lane" ? 6.2831853f / 50 : 0.13f)) *
                                  std::cos(p.y * 0.1f);
    return 5 * glm::smoothstep(0.0f, 34.0f, out) * wave;
  }

  void Scatter(const JsonValue& props, bool near, float spread = 1) {
    for (const auto& [prop, number] : props.Members()) {
      for (int i = 0; i < number.Int(); ++i) {
        // After 40 places that don't fit, the prop is left out without a message, so a crowded map
        // may hold fewer than its file asks for.
        for (int attempt = 0; attempt < 40; ++attempt) {
          const bool lane = kind == "lane";
          vec2 p(lane ? dice(0, 150) : dice(low.x, high.x), dice(low.y, high.y));
          const float out = Outside(p);
          const float size = near ? dice(1.1f, 1.8f) : dice(0.75f, 1.3f);
          // Small things may stand inside, but not on the way, except for Coins. For the others
          // the outer limit is thrown anew each time, and the power draws it inwards: 0.5 gives 32
          // * 0.177 + 2.5 = 8.2, so they stand densest at the border.
          if (near ? out > 10 * spread || (FromPath(p) < width * 0.5f + 1 && prop != "Coins")
                   : out < 0.8f || out > 32 * spread * std::pow(dice(), 2.5f) + 2.5f)
            continue;
          // Well below 0, so nothing stands on the bank either, which Paint begins at -0.25.
          if (Pool(p) > -0.6f) continue;
          const float room = near ? 1.2f : 3.4f;
          const bool tight = std::any_of(placed.begin(), placed.end(), [&](const Placed& o) {
            return glm::distance(vec2(o.at.x, o.at.z), p) < room;
          });
          if (tight) continue;
          const Placed one{prop, {p.x, Height(p), p.y}, dice(0, 360), size};
          placed.push_back(one);
          // A lane comes round again.
          if (lane)
            for (const float x : {p.x - 150, p.x + 150})
              if (x > low.x && x < high.x) {
                // Copies fill the ends of the lane beyond one period: a prop at x 20 appears at
                // 170 too, one at 120 at -30, and one at 75 has no copy.
                placed.push_back(one);
                placed.back().at.x = x;
              }
          // One shadow is enough for a prop and its copies, as Paint wraps it round the picture.
          if (spread == 1) shadows.push_back({prop, one.at, 0, size * Reach(prop)});
          break;
        }
      }
    }
  }

  // How far the prop reaches from its middle along the ground. Needs `meshes`, which Build sets,
  // and throws for a name that has no figure.
  float Reach(const std::string& prop) const {
    const auto known = meshes->find(prop);
    if (known == meshes->end()) throw std::runtime_error("no prop " + prop);
    float reach = 0;
    for (const Vertex& v : known->second.vertices)
      reach = std::max(reach, std::hypot(v.at.x, v.at.z));
    return reach * WorldScale * 0.85f;
  }

  // The files hold a right-handed space, so x is turned round on the way out.
  static void Put(const PropMeshes& meshes, const Placed& prop, Mesh& into) {
    const auto known = meshes.find(prop.name);
    if (known == meshes.end()) throw std::runtime_error("no prop " + prop.name);
    // A copy, because the same mesh serves many props and, in other threads, other maps.
    Mesh mesh = known->second;
    const glm::quat turn = glm::angleAxis(glm::radians(prop.turn), vec3(0, 1, 0));
    const float size = prop.size * WorldScale;
    for (Vertex& v : mesh.vertices) {
      v.at = turn * v.at * size + vec3(-prop.at.x, prop.at.y, prop.at.z);
      v.normal = turn * v.normal;
    }
    into.Add(mesh);
  }

  Mesh Ground() const {
    Mesh mesh;
    const int nx = kind == "lane" ? 40 : 14, nz = kind == "field" ? 18 : 14;
    const float length = kind == "lane" ? 150 : high.x - low.x;
    for (int z = 0; z <= nz; ++z)
      for (int x = 0; x <= nx; ++x) {
        const vec2 p = low + (high - low) * vec2(float(x) / nx, float(z) / nz);
        Vertex v;
        v.at = {-p.x, Height(p), p.y};
        v.normal = {0, 1, 0};
        v.colour = glm::vec4(1);
        // Measured in lengths of the picture, not of the ground: in a lane u runs to 240 / 150 =
        // 1.6, so the picture repeats; elsewhere it ends at 1.
        v.uv = (p - low) / vec2(length, high.y - low.y);
        mesh.vertices.push_back(v);
      }
    for (int z = 0; z < nz; ++z)
      for (int x = 0; x < nx; ++x) {
        // With x turned round, this order makes the triangles face upwards. Without the minus in
        // the position above, they would face down.
        const unsigned a = z * (nx + 1) + x, b = a + 1, c = a + nx + 1, d = c + 1;
        mesh.indices.insert(mesh.indices.end(), {a, b, c, b, d, c});
      }
    return mesh;
  }

  std::string name, kind;
  const PropMeshes* meshes = nullptr;
  // Only a reference, so the map's JSON has to live as long as the Place.
  const JsonValue& json;
  std::uint32_t seed;
  Dice dice{1};
  vec2 low, high;
  float width, clear, round, pools;
  // Build empties `placed` for each mood, while `shadows` keeps those of the map itself for Paint.
  std::vector<Placed> placed, shadows;
};

// `from` wins over `into`. Objects are merged member by member, while anything else, arrays too,
// is replaced as a whole.
void Merge(JsonValue& into, const JsonValue& from) {
  for (const auto& [key, value] : from.Members()) {
    // What stands about is chosen as a whole, the rest member by member.
    if (value.IsObject() && into[key].IsObject() && key != "around" && key != "near")
      Merge(into.At(key), value);
    else
      into.Set(key, value);
  }
}

// Reads a map over the one that it is like, and that one over the next, down to common.json, on
// which each chain ends. The depth stops maps that name each other in a circle.
JsonValue ReadMap(const fs::path& folder, const std::string& name, int depth = 0) {
  engine::JsonValue own = JsonValue::Parse(ReadText(folder / (name + ".json")));
  if (!own.IsObject() || depth > 8) throw std::runtime_error(name + ".json can't be read");
  if (name == "common") return own;
  JsonValue map = ReadMap(folder, own["like"].Text("common"), depth + 1);
  Merge(map, own);
  return map;
}

}  // namespace

int BakeMaps(const BakeOptions& options) {
  const fs::path code = fs::path("tools") / "bake", folder = options.content / "maps";
  Stamp stamp(options, "maps",
              {folder, code / "BakeMaps.cpp", code / "BakeFigures.cpp", code / "FigureText.cpp",
               code / "FigureMesh.cpp", code / "Glb.cpp"});
  if (stamp.Fresh()) return 0;

  const FigureSet set = ReadFigures(folder.string());
  std::vector<std::string> maps;
  for (const auto& entry : fs::directory_iterator(folder))
    if (entry.path().extension() == ".json" && entry.path().stem() != "common")
      maps.push_back(entry.path().stem().string());
  // Sorted for the binary search further down as well.
  std::sort(maps.begin(), maps.end());
  fs::create_directories(options.out / "maps");

  PropMeshes meshes;
  std::mutex lock;
  std::string fault;
  // Runs the job for each index below `count` on several threads, and returns only when all have
  // ended, so the jobs may use the locals of the caller by reference.
  const auto each = [&](size_t count, const auto& job) {
    std::atomic<size_t> next = 0;
    std::vector<std::thread> threads;
    for (int t = 0; t < std::max(1, options.jobs); ++t)
      threads.emplace_back([&] {
        for (size_t i; (i = next++) < count;) {
          // An exception that leaves a thread would end the whole program. Here it is kept as
          // text, the last one winning, and the remaining jobs still run.
          try {
            job(i);
          } catch (const std::exception& error) {
            const std::lock_guard guard(lock);
            fault = error.what();
          }
        }
      });
    for (std::thread& thread : threads) thread.join();
  };
  each(set.figures.size(), [&](size_t i) {
    Mesh mesh = MeshFigure(set.figures[i]).fine;
    // Taken after the figure is meshed, so the threads wait for each other only while storing the
    // result.
    const std::lock_guard guard(lock);
    meshes[set.figures[i].name] = std::move(mesh);
  });
  // Starts when all meshes are stored; from here on the maps only read them, so no lock is needed.
  each(maps.size(), [&](size_t i) {
    const JsonValue json = ReadMap(folder, maps[i]);
    Place place(maps[i], json);
    place.Build(meshes, options.out / "maps");
    place.Paint(options.out / "maps" / (maps[i] + ".jpg"));
    WriteText(options.out / "maps" / (maps[i] + ".json"), place.Facts());
  });
  // Leaves before the old files are removed and the stamp is set, so a failed bake isn't marked as
  // done.
  if (!fault.empty()) {
    std::fprintf(stderr, "bake maps: %s\n", fault.c_str());
    return 1;
  }
  // What is no longer written goes.
  std::vector<fs::path> gone;
  // Compares names without their endings, so the .glb, .jpg and .json of a map stay or go
  // together. They are gathered first and removed later, so the folder doesn't change while it is
  // being listed.
  for (const auto& entry : fs::directory_iterator(options.out / "maps"))
    if (!std::binary_search(maps.begin(), maps.end(), entry.path().stem().string()))
      gone.push_back(entry.path());
  for (const fs::path& file : gone) fs::remove(file);
  std::printf("maps: %zu\n", maps.size());
  stamp.Done();
  return 0;
}
