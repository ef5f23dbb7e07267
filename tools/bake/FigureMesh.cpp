// Turns the smooth union of a figure's shapes into meshes.
#include <meshoptimizer.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <unordered_map>

#include "Figure.h"

using glm::vec2;
using glm::vec3;

namespace {

// Scales space so that the ellipsoid becomes a unit ball, then divides by the steepness to get
// back to a length. With r (2, 1, 1) and p (4, 0, 0), near is 2 and slope 1, so the answer is 2.
float Ellipsoid(vec3 p, vec3 r) {
  const float near = glm::length(p / r), slope = glm::length(p / (r * r));
  // At the centre the quotient would be 0 / 0; the nearest wall is the smallest radius away.
  if (slope < 1e-6f) return -std::min({r.x, r.y, r.z});
  return near * (near - 1) / slope;
}

// The rounding is taken out of the box, so half stays the outer size. With half 1 on each axis,
// round 0.2 and p (1.5, 0, 0), q.x is 0.7 and the answer 0.5.
float RoundBox(vec3 p, vec3 half, float round) {
  round = std::min(round, std::min({half.x, half.y, half.z}));
  const vec3 q = glm::abs(p) - half + round;
  return glm::length(glm::max(q, vec3(0))) + std::min(std::max({q.x, q.y, q.z}), 0.0f) - round;
}

// A ball of r1 at the foot and one of r2 at the height h, with the hull around them.
float Tube(vec3 p, float h, float r1, float r2) {
  // When one ball holds the other there is no hull between them, and the root below would be of a
  // number at or under zero.
  if (h < 1e-5f || std::abs(r1 - r2) >= h) {
    return std::min(glm::length(p) - r1, glm::length(p - vec3(0, h, 0)) - r2);
  }
  const float b = (r1 - r2) / h, a = std::sqrt(1 - b * b);
  const vec2 q(std::hypot(p.x, p.z), p.y);
  // The height along the slanted wall: below zero the foot's ball is nearest, above a * h the
  // top's, and between them the wall.
  const float k = glm::dot(q, vec2(-b, a));
  if (k < 0) return glm::length(q) - r1;
  if (k > a * h) return glm::length(q - vec2(0, h)) - r2;
  return glm::dot(q, vec2(a, b)) - r1;
}

float Cone(vec3 p, float height, float r1, float r2, float round) {
  // Keeps h at 0.05 of the height or more, so that the division by k2 below is defined. The cone
  // is shrunk by the rounding here and grown again by the last subtraction.
  round = std::min(round, 0.45f * height);
  r1 = std::max(r1 - round, 0.0f);
  r2 = std::max(r2 - round, 0.0f);
  const float h = height / 2 - round;
  const vec2 q(std::hypot(p.x, p.z), p.y - height / 2);
  const vec2 k1(r2, h), k2(r2 - r1, 2 * h);
  const vec2 ca(q.x - std::min(q.x, q.y < 0 ? r1 : r2), std::abs(q.y) - h);
  const vec2 cb = q - k1 + k2 * glm::clamp(glm::dot(k1 - q, k2) / glm::dot(k2, k2), 0.0f, 1.0f);
  const float s = cb.x < 0 && ca.y < 0 ? -1.0f : 1.0f;
  return s * std::sqrt(std::min(glm::dot(ca, ca), glm::dot(cb, cb))) - round;
}

float Star(vec3 p, float radius, float depth, int points, float round) {
  // Folds the plane into half a point of the star, where its edge is one line.
  const float step = 3.14159265f / std::max(points, 3);
  float angle = std::atan2(p.x, p.y);
  // Turns the angle into 0 to step, counted from the nearest tip. With five points step is 36
  // degrees, so 100 degrees becomes 28.
  angle = std::abs(angle - 2 * step * std::round(angle / (2 * step)));
  const float r = std::hypot(p.x, p.y);
  const vec2 q(std::sin(angle) * r, std::cos(angle) * r);
  const vec2 tip(0, radius), dent(std::sin(step) * radius * 0.5f, std::cos(step) * radius * 0.5f);
  const vec2 edge = glm::normalize(tip - dent), out(-edge.y, edge.x);
  float flat = glm::dot(q - tip, out.y > 0 ? out : -out);
  if (flat > 0) {
    const float along = glm::clamp(glm::dot(q - dent, edge), 0.0f, glm::length(tip - dent));
    flat = glm::length(q - dent - edge * along);
  }
  const vec2 w(flat + round, std::abs(p.z) - depth + round);
  return glm::length(glm::max(w, vec2(0))) + std::min(std::max(w.x, w.y), 0.0f) - round;
}

// Where both values are equal the result drops by a quarter of k, such as 0.01 for k 0.04; once
// they are k or more apart it is the plain minimum.
float SmoothMin(float a, float b, float k) {
  if (k <= 0) return std::min(a, b);
  const float h = std::max(k - std::abs(a - b), 0.0f) / k;
  return std::min(a, b) - h * h * k * 0.25f;
}

// Works through the list in order, so a cut takes away from the shapes before it and not from
// those after. The shapes are held by reference and must outlive it.
struct Field {
  const std::vector<Shape>& shapes;

  float operator()(vec3 p) const {
    float d = 1e9f;
    for (const Shape& s : shapes) {
      if (s.paint) continue;
      if (s.cut)
        d = -SmoothMin(-d, s.Distance(p), s.blend);
      else
        d = d > 1e8f ? s.Distance(p) : SmoothMin(d, s.Distance(p), s.blend);
    }
    return d;
  }

  // Four samples at the corners of a tetrahedron give the gradient's direction: the corners add up
  // to zero, so a constant part drops out. Where the field is level the answer is up, not a
  // division by zero.
  vec3 Slope(vec3 p, float e) const {
    const vec3 a(1, -1, -1), b(-1, -1, 1), c(-1, 1, -1), d(1, 1, 1);
    const vec3 g = a * (*this)(p + a * e) + b * (*this)(p + b * e) + c * (*this)(p + c * e) +
                   d * (*this)(p + d * e);
    const float length = glm::length(g);
    return length > 1e-9f ? g / length : vec3(0, 1, 0);
  }

  // Whose colour the surface has here: the last paint that covers it, else the nearest shape.
  int Owner(vec3 p) const {
    for (size_t i = shapes.size(); i-- > 0;)
      if (shapes[i].paint && shapes[i].Distance(p) < 0) return static_cast<int>(i);
    int owner = 0;
    float near = 1e9f;
    for (size_t i = 0; i < shapes.size(); ++i) {
      const Shape& s = shapes[i];
      if (s.paint) continue;
      // The wall of a cut has the colour of what cut it.
      const float d = s.cut ? std::abs(s.Distance(p)) + 0.004f : s.Distance(p);
      if (d < near) {
        owner = static_cast<int>(i);
        near = d;
      }
    }
    return owner;
  }
};

struct Net {
  std::vector<vec3> points;
  std::vector<unsigned> triangles;
};

// Samples the field on a grid, puts one point in each cell that the surface crosses, then joins
// the four cells around each grid edge whose ends differ in sign. Needs a shape that is neither
// paint nor cut, as the box starts inside out.
Net SurfaceNet(const Field& field, float cell) {
  vec3 low(1e9f), high(-1e9f);
  for (const Shape& s : field.shapes) {
    if (s.paint || s.cut) continue;
    // One smooth join swells the surface by up to a quarter of the blend, which 0.3 covers.
    const float reach = s.Reach() + s.blend * 0.3f;
    low = glm::min(low, s.at - reach);
    high = glm::max(high, s.at + reach);
  }
  low -= 2 * cell;
  const glm::ivec3 n = glm::ivec3((high - low) / cell) + 4;
  const auto index = [&](int x, int y, int z) {
    return (static_cast<size_t>(z) * n.y + y) * n.x + x;
  };
  std::vector<float> values(static_cast<size_t>(n.x) * n.y * n.z, 1.0f);
  // Blocks far from the surface need no values of their own: only the sign matters there.
  constexpr int block = 6;
  for (int bz = 0; bz < n.z; bz += block)
    for (int by = 0; by < n.y; by += block)
      for (int bx = 0; bx < n.x; bx += block) {
        const vec3 middle = low + (vec3(bx, by, bz) + block * 0.5f) * cell;
        const float d = field(middle);
        // A block's corner lies 3 cells from the middle along each axis, about 5.2 in all, against
        // a limit of 13.2. The slack matters because stretched shapes and ellipsoids give only
        // estimates.
        const bool far = std::abs(d) > block * cell * 2.2f;
        for (int z = bz; z < std::min(bz + block, n.z); ++z)
          for (int y = by; y < std::min(by + block, n.y); ++y)
            for (int x = bx; x < std::min(bx + block, n.x); ++x)
              values[index(x, y, z)] = far ? d : field(low + vec3(x, y, z) * cell);
      }

  Net net;
  std::vector<int> points(values.size(), -1);
  constexpr int edges[12][2] = {{0, 1}, {2, 3}, {4, 5}, {6, 7}, {0, 2}, {1, 3},
                                {4, 6}, {5, 7}, {0, 4}, {1, 5}, {2, 6}, {3, 7}};
  for (int z = 0; z + 1 < n.z; ++z)
    for (int y = 0; y + 1 < n.y; ++y)
      for (int x = 0; x + 1 < n.x; ++x) {
        float corner[8];
        int inside = 0;
        for (int i = 0; i < 8; ++i) {
          corner[i] = values[index(x + (i & 1), y + (i >> 1 & 1), z + (i >> 2))];
          inside += corner[i] < 0;
        }
        if (inside == 0 || inside == 8) continue;
        vec3 sum{};
        int count = 0;
        for (const auto& [a, b] : edges) {
          if ((corner[a] < 0) == (corner[b] < 0)) continue;
          // Linear interpolation: -1 and 3 give 0.25. The signs differ, so the divisor is not
          // zero.
          const float t = corner[a] / (corner[a] - corner[b]);
          const vec3 pa(a & 1, a >> 1 & 1, a >> 2), pb(b & 1, b >> 1 & 1, b >> 2);
          sum += glm::mix(pa, pb, t);
          ++count;
        }
        vec3 p = low + (vec3(x, y, z) + sum / static_cast<float>(count)) * cell;
        // The mean of the crossings lies a little off a curved surface, so two steps along the
        // slope pull it on. Each is held to half a cell, which keeps the point from straying.
        for (int i = 0; i < 2; ++i)
          p -= field.Slope(p, cell * 0.25f) * glm::clamp(field(p), -cell * 0.5f, cell * 0.5f);
        points[index(x, y, z)] = static_cast<int>(net.points.size());
        net.points.push_back(p);
      }

  const int step[3][3] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
  for (int z = 1; z + 1 < n.z; ++z)
    for (int y = 1; y + 1 < n.y; ++y)
      for (int x = 1; x + 1 < n.x; ++x) {
        const bool here = values[index(x, y, z)] < 0;
        for (int axis = 0; axis < 3; ++axis) {
          const auto& s = step[axis];
          if (here == (values[index(x + s[0], y + s[1], z + s[2])] < 0)) continue;
          const auto& u = step[(axis + 1) % 3];
          const auto& v = step[(axis + 2) % 3];
          const int a = points[index(x - u[0] - v[0], y - u[1] - v[1], z - u[2] - v[2])];
          const int b = points[index(x - v[0], y - v[1], z - v[2])];
          const int c = points[index(x, y, z)];
          const int d = points[index(x - u[0], y - u[1], z - u[2])];
          if (a < 0 || b < 0 || c < 0 || d < 0) continue;
          const auto add = [&](int i, int j, int k) {
            // From a to d the cells run counter-clockwise seen from the far end of the edge. That
            // faces outward when the near end is inside; otherwise the triangle is turned over.
            if (!here) std::swap(j, k);
            net.triangles.insert(net.triangles.end(), {unsigned(i), unsigned(j), unsigned(k)});
          };
          // The shorter diagonal gives the smoother surface.
          if (glm::distance(net.points[a], net.points[c]) <
              glm::distance(net.points[b], net.points[d])) {
            add(a, b, c);
            add(a, c, d);
          } else {
            add(a, b, d);
            add(b, c, d);
          }
        }
      }
  return net;
}

// Cuts the triangles along the borders of the colours, so that the borders are clean lines.
class Painter {
 public:
  // Shapes of the same colour and glow share one number, so no border is cut between them. The
  // kept pointers lead into the field's shapes, which must not move.
  Painter(const Field& field, Net net) : field(field), net(std::move(net)) {
    for (const Shape& s : field.shapes) {
      size_t same = 0;
      while (same < colours.size() && !Alike(*colours[same], s)) ++same;
      if (same == colours.size()) colours.push_back(&s);
      colourOf.push_back(static_cast<int>(same));
    }
  }

  void Run() {
    std::vector<int> owner(net.points.size());
    for (size_t i = 0; i < owner.size(); ++i) owner[i] = ColourAt(net.points[i]);
    const std::vector<unsigned> old = net.triangles;
    for (size_t i = 0; i < old.size(); i += 3) {
      const unsigned* t = &old[i];
      const int c[3] = {owner[t[0]], owner[t[1]], owner[t[2]]};
      if (c[0] == c[1] && c[1] == c[2]) {
        Put(t[0], t[1], t[2], c[0]);
        continue;
      }
      if (c[0] != c[1] && c[1] != c[2] && c[0] != c[2]) {
        const unsigned ab = Border(t[0], t[1], c[0]), bc = Border(t[1], t[2], c[1]),
                       ca = Border(t[2], t[0], c[2]);
        const unsigned middle = static_cast<unsigned>(net.points.size());
        net.points.push_back((net.points[ab] + net.points[bc] + net.points[ca]) / 3.0f);
        Put(t[0], ab, middle, c[0]), Put(t[0], middle, ca, c[0]);
        Put(t[1], bc, middle, c[1]), Put(t[1], middle, ab, c[1]);
        Put(t[2], ca, middle, c[2]), Put(t[2], middle, bc, c[2]);
        continue;
      }
      // Finds the corner whose colour stands alone, for example 1 for colours 4, 7, 4. Counting on
      // from it modulo 3 keeps the winding.
      const int lone = c[0] == c[1] ? 2 : c[1] == c[2] ? 0 : 1;
      const unsigned a = t[lone], b = t[(lone + 1) % 3], d = t[(lone + 2) % 3];
      const int mine = c[lone], other = c[(lone + 1) % 3];
      const unsigned ab = Border(a, b, mine), ad = Border(d, a, other);
      Put(a, ab, ad, mine);
      Put(ab, b, d, other);
      Put(ab, d, ad, other);
    }
  }

  std::vector<std::pair<vec3, const Shape*>> vertices;
  std::vector<unsigned> indices;

 private:
  static bool Alike(const Shape& a, const Shape& b) {
    return a.colour == b.colour && a.glow == b.glow;
  }

  int ColourAt(vec3 p) const { return colourOf[field.Owner(p)]; }

  unsigned Border(unsigned a, unsigned b, int colourOfA) {
    // The neighbouring triangle may walk the edge the other way, so the key ignores direction.
    // Both then use the same point and no crack opens.
    const std::uint64_t key = static_cast<std::uint64_t>(std::min(a, b)) << 32 | std::max(a, b);
    if (const auto known = borders.find(key); known != borders.end()) return known->second;
    vec3 from = net.points[a], to = net.points[b];
    // The near end keeps the colour of a throughout. Seven halvings shrink an edge of 0.02 to
    // about 0.00016.
    for (int i = 0; i < 7; ++i) {
      const vec3 middle = (from + to) * 0.5f;
      (ColourAt(middle) == colourOfA ? from : to) = middle;
    }
    const unsigned point = static_cast<unsigned>(net.points.size());
    net.points.push_back((from + to) * 0.5f);
    return borders[key] = point;
  }

  void Put(unsigned a, unsigned b, unsigned c, int colour) {
    for (const unsigned point : {a, b, c}) {
      // One vertex per pair of point and colour: a border point is doubled so that colours do not
      // run into each other. The colour number must fit in 16 bits.
      const std::uint64_t key = static_cast<std::uint64_t>(point) << 16 | colour;
      const auto [known, fresh] = ids.try_emplace(key, static_cast<unsigned>(vertices.size()));
      if (fresh) vertices.push_back({net.points[point], colours[colour]});
      indices.push_back(known->second);
    }
  }

  const Field& field;
  Net net;
  std::vector<const Shape*> colours;
  std::vector<int> colourOf;
  std::unordered_map<std::uint64_t, unsigned> borders, ids;
};

// The nearest shapes' bones, shared over the width of a joint.
void Bind(const std::vector<Shape>& shapes, Vertex& vertex) {
  constexpr float width = 0.05f;
  std::map<int, float> near;
  float nearest = 1e9f;
  for (const Shape& s : shapes) {
    if (s.paint || s.cut) continue;
    const float d = s.Distance(vertex.at);
    const auto [bone, fresh] = near.try_emplace(s.bone, d);
    if (!fresh) bone->second = std::min(bone->second, d);
    nearest = std::min(nearest, d);
  }
  std::vector<std::pair<float, int>> weights;
  for (const auto& [bone, d] : near) {
    // Distances count relative to the nearest bone. One that is 0.025 farther off gets 0.5,
    // squared 0.25, which against the nearest ends as 0.2 to 0.8; from 0.05 on it has no share.
    const float weight = std::max(0.0f, 1 - (d - nearest) / width);
    if (weight > 0) weights.push_back({weight * weight, bone});
  }
  std::sort(weights.rbegin(), weights.rend());
  // A vertex has room for four bones. The sum is taken after this, so that the weights kept add up
  // to 1.
  weights.resize(std::min<size_t>(weights.size(), 4));
  float sum = 0;
  for (const auto& w : weights) sum += w.first;
  vertex.weights = glm::vec4(0);
  for (size_t i = 0; i < weights.size(); ++i) {
    vertex.joints[i] = static_cast<std::uint8_t>(weights[i].second);
    vertex.weights[i] = weights[i].first / sum;
  }
}

}  // namespace

float Shape::Distance(vec3 p) const {
  // Moves the point into the shape's own space; turn must be a unit quaternion for its conjugate
  // to undo it. Stretch acts along the shape's own axes.
  vec3 q = glm::conjugate(turn) * (p - at);
  const bool even = stretch == vec3(1);
  if (!even) q /= stretch;
  float d = 0;
  switch (kind) {
    case ShapeKind::Ball:
      d = Ellipsoid(q, size);
      break;
    case ShapeKind::Tube:
      d = Tube(q, size.x, size.y, size.z);
      break;
    case ShapeKind::Box:
      d = RoundBox(q, size, round);
      break;
    case ShapeKind::Ring:
      d = glm::length(vec2(std::hypot(q.x, q.z) - size.x, q.y)) - size.y;
      break;
    case ShapeKind::Cone:
      d = Cone(q, size.x, size.y, size.z, round);
      break;
    case ShapeKind::Gem: {
      // An octahedron whose edges are a little round, or a grid would fray them.
      const vec3 a = glm::pow(glm::abs(q) / size, vec3(1.2f));
      d = (std::pow(a.x + a.y + a.z, 1 / 1.2f) - 1) / glm::length(1.0f / size);
      break;
    }
    case ShapeKind::Star:
      d = Star(q, size.x, size.y, static_cast<int>(size.z), round);
      break;
  }
  // The smallest factor keeps the distance from coming out too long. A unit ball stretched by (2,
  // 1, 1) gives 1 at (4, 0, 0), where the true distance is 2.
  return even ? d : d * std::min({stretch.x, stretch.y, stretch.z});
}

// Tubes and cones stand with their foot on the origin, so their whole height counts; the other
// kinds are centred on it. Turn can be left out, as a ball looks the same from each side.
float Shape::Reach() const {
  float reach = 0;
  switch (kind) {
    case ShapeKind::Ball:
    case ShapeKind::Gem:
      reach = std::max({size.x, size.y, size.z});
      break;
    case ShapeKind::Tube:
      reach = size.x + std::max(size.y, size.z);
      break;
    case ShapeKind::Box:
      reach = glm::length(size);
      break;
    case ShapeKind::Ring:
      reach = size.x + size.y;
      break;
    case ShapeKind::Cone:
      reach = std::hypot(size.x, std::max(size.y, size.z));
      break;
    case ShapeKind::Star:
      reach = std::hypot(size.x, size.y);
      break;
  }
  return reach * std::max({stretch.x, stretch.y, stretch.z});
}

void Mesh::Add(const Mesh& other) {
  // Taken before the insert, as it shifts the incoming indices: after 100 vertices, index 2
  // becomes 102.
  const unsigned base = static_cast<unsigned>(vertices.size());
  vertices.insert(vertices.end(), other.vertices.begin(), other.vertices.end());
  for (const unsigned i : other.indices) indices.push_back(base + i);
}

Mesh MeshShapes(const std::vector<Shape>& shapes, float cell) {
  const Field field{shapes};
  Painter painter(field, SurfaceNet(field, cell));
  painter.Run();
  Mesh mesh;
  mesh.indices = std::move(painter.indices);
  mesh.vertices.resize(painter.vertices.size());
  for (size_t i = 0; i < mesh.vertices.size(); ++i) {
    Vertex& v = mesh.vertices[i];
    const auto& [at, shape] = painter.vertices[i];
    v.at = at;
    // The normal comes from the field, not the triangles, so the copies of a border point get the
    // same one and no crease shows. Bind likewise gives them equal weights, which keeps them
    // together when joints move.
    v.normal = field.Slope(at, cell * 0.3f);
    v.colour = glm::vec4(shape->colour, 1 - shape->glow);
    Bind(shapes, v);
  }
  return mesh;
}

Mesh Simplify(const Mesh& mesh, int vertices, float error) {
  Mesh out;
  if (mesh.indices.empty()) return out;
  const float* at = &mesh.vertices[0].at.x;
  const float scale = meshopt_simplifyScale(at, mesh.vertices.size(), sizeof(Vertex));
  std::vector<unsigned> indices(mesh.indices.size());
  // A closed mesh has about two triangles, thus six indices, for each vertex, and a tenth is taken
  // off that. For 2500 vertices the target is 13500 indices.
  const size_t target =
      std::min<size_t>(mesh.indices.size(), static_cast<size_t>(vertices) * 6 * 9 / 10);
  // The library takes the error as a share of the mesh's extent, hence the division by scale. The
  // error limit can end the work early, so the count may stay above target.
  const size_t count =
      meshopt_simplify(indices.data(), mesh.indices.data(), mesh.indices.size(), at,
                       mesh.vertices.size(), sizeof(Vertex), target, error / scale, 0, nullptr);
  indices.resize(count);
  if (!count) return out;
  // Triangles are ordered first, because the next step lays out the vertices in the order the
  // indices use them. That step also drops unused vertices and rewrites the indices in place.
  meshopt_optimizeVertexCache(indices.data(), indices.data(), count, mesh.vertices.size());
  out.vertices.resize(mesh.vertices.size());
  out.vertices.resize(meshopt_optimizeVertexFetch(out.vertices.data(), indices.data(), count,
                                                  mesh.vertices.data(), mesh.vertices.size(),
                                                  sizeof(Vertex)));
  out.indices = std::move(indices);
  return out;
}
