/*
 * Draws a frame: cameras go in order of depth, and for each one the enabled visuals fill a View
 * with lists, which are then sent to OpenGL. Meshes come first and fill the depth buffer, then the
 * sorted quads are tested against it. The GPU objects are made at the first draw and dropped by
 * Stop, after which the next draw makes them again. Colours leave the shaders multiplied by their
 * alpha, which the one blend function used here relies on.
 */
#include "engine/render/Renderer.h"

#include <epoxy/gl.h>

#include <algorithm>

#include "engine/render/Camera.h"
#include "engine/render/Gpu.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Rig.h"
#include "engine/render/Shapes.h"
#include "engine/render/View.h"
#include "engine/render/Visual.h"
#include "engine/scene/Clock.h"
#include "engine/scene/GameObject.h"

namespace engine {

// Each entry's slot_ is its index here. The order means nothing, since removal shuffles it.
static std::vector<Visual*> visuals;

const std::vector<Visual*>& Visual::All() { return visuals; }

void Visual::OnEnable() {
  slot_ = visuals.size();
  visuals.push_back(this);
}

// The last visual moves into the freed slot, so removal needs no search: taking A out of A, B, C
// leaves C, B. The moved one must learn its new slot, or its own removal would hit another. Taking
// out the last one works too, as it is merely written over itself.
void Visual::OnDisable() {
  visuals[slot_] = visuals.back();
  visuals[slot_]->slot_ = slot_;
  visuals.pop_back();
}

namespace {

// Shared by the vertex stages.
constexpr const char* kVertexHead = R"(
layout(location = 0) in vec3 at;
layout(location = 1) in vec4 normal;
layout(location = 2) in vec4 colour;
layout(location = 3) in vec4 flash;
uniform mat4 viewProjection;
uniform vec3 fogRange;  // start, end, most
)";

// A bright curve that rolls off softly, then the screen's own encoding, both approximated.
constexpr const char* kFilm = R"(
vec3 film(vec3 c) {
  c = clamp(c * (2.51 * c + 0.03) / (c * (2.43 * c + 0.59) + 0.14), 0.0, 1.0);
  return 1.138 * sqrt(c) - 0.138 * c;
}
)";

// With STILL false the vertices are already in world space, so `world` is left out. Fog grows with
// the square of the way: with start 10, end 30 and most 1, a depth of 20 gives 0.25. Squaring the
// colour roughly undoes the screen's encoding, so that light is added up in linear values.
constexpr const char* kLitVertex = R"(
uniform mat4 world;
uniform vec4 pointAt;  // and its range
out vec4 vNormal;  // and fog
out vec4 vColour;
flat out vec4 vFlash;
out float vPoint;
void main() {
  vec4 place = STILL ? world * vec4(at, 1.0) : vec4(at, 1.0);
  gl_Position = viewProjection * place;
  vec3 n = STILL ? mat3(world) * normal.xyz : normal.xyz;
  float fog = clamp((gl_Position.w - fogRange.x) / (fogRange.y - fogRange.x), 0.0, 1.0);
  vNormal = vec4(n, fog * fog * fogRange.z);
  vColour = vec4(colour.rgb * colour.rgb, colour.a);
  vFlash = flash;
  vec3 away = pointAt.xyz - place.xyz;
  float near = max(1.0 - dot(away, away) / (pointAt.w * pointAt.w), 0.0);
  vPoint = near * near * max(dot(normalize(away), n) * 0.5 + 0.5, 0.0);
}
)";

// The key light comes in two soft steps whose weights add up to 1. An alpha of 0 in the vertex
// colour makes a spot shine by itself, whatever the light. Fog is mixed in after film, because its
// colour is already meant for the screen and has to match the background cleared with it.
constexpr const char* kLitFragment = R"(
uniform vec3 keyFrom, key, sky, ground, rim, fog, toEye, middle, pointColour;
uniform vec4 tint;
uniform vec3 added;
in vec4 vNormal, vColour;
flat in vec4 vFlash;
in float vPoint;
out vec4 result;
void main() {
  vec3 n = normalize(vNormal.xyz);
  float l = dot(n, keyFrom);
  float lit = 0.62 * smoothstep(-0.18, 0.16, l) + 0.38 * smoothstep(0.3, 0.75, l);
  vec3 light = mix(ground, sky, n.y * 0.5 + 0.5) + key * lit + pointColour * (vPoint * 0.6);
  vec3 own = vColour.rgb * tint.rgb;
  float edge = 1.0 - max(dot(n, toEye), 0.0);
  float shine = smoothstep(0.84, 1.0, dot(n, middle));
  vec3 c = own * light + rim * smoothstep(0.5, 0.95, edge) * max(n.y + 0.2, 0.0) +
           key * shine * shine * (0.12 + 0.3 * own);
  c = mix(own * 2.2, c, vColour.a) + vFlash.rgb * (1.4 * smoothstep(0.45, 1.0, edge)) + added;
  float alpha = vFlash.a * tint.a;
  result = vec4(mix(film(c), fog, vNormal.w) * alpha, alpha);
}
)";

// Swells the mesh along its normals; with front faces culled, only the rim around the figure
// shows. Multiplying by place.w keeps the rim equally wide on the screen at any distance, up to
// `least`. For a halo, the depth is that of a point farther from the eye, multiplied by
// gl_Position.w because the GPU divides by it again.
constexpr const char* kOutlineVertex = R"(
uniform float width;  // on the screen, at distance 1
uniform float least;
uniform vec3 fog, toEye;
uniform vec4 halo;  // its colour; how far behind the figure, 0 for ink
out vec4 vColour;
void main() {
  vec4 place = viewProjection * vec4(at, 1.0);
  float grow = min(width * place.w, least);
  gl_Position = place + viewProjection * vec4(normal.xyz * grow, 0.0);
  float f = clamp((place.w - fogRange.x) / (fogRange.y - fogRange.x), 0.0, 1.0);
  vec3 ink = film(colour.rgb * colour.rgb * 0.11 + vec3(0.006, 0.004, 0.012)) + flash.rgb * 0.6;
  vColour = vec4(mix(ink, fog, f * f * fogRange.z) * flash.a, flash.a);
  if (halo.w > 0.0) {
    vec4 behind = place - viewProjection * vec4(toEye * halo.w, 0.0);
    gl_Position.z = behind.z / behind.w * gl_Position.w;
    vColour = vec4(halo.rgb, 1.0);
  }
}
)";

constexpr const char* kPlainFragment = R"(
in vec4 vColour;
out vec4 result;
void main() { result = vColour; }
)";

constexpr const char* kPictureVertex = R"(
layout(location = 4) in vec2 uv;
uniform mat4 world;
out vec2 vUv;
out vec3 vPlace;
out float vFog;
void main() {
  vec4 place = world * vec4(at, 1.0);
  gl_Position = viewProjection * place;
  vPlace = place.xyz;
  vUv = uv;
  vFog = (gl_Position.w - fogRange.x) / (fogRange.y - fogRange.x);
}
)";

// Fog is clamped here and not at the corners: on a large triangle with a corner far beyond the
// fog's end, a clamped value would be interpolated wrongly in between.
constexpr const char* kPictureFragment = R"(
uniform sampler2D picture;
uniform vec3 fog, pointColour, added;
uniform vec4 tint, pointAt;
uniform vec3 fogRange;
in vec2 vUv;
in vec3 vPlace;
in float vFog;
out vec4 result;
void main() {
  vec4 c = texture(picture, vUv) * tint;
  vec3 away = pointAt.xyz - vPlace;
  float near = max(1.0 - dot(away, away) / (pointAt.w * pointAt.w), 0.0);
  c.rgb += c.rgb * pointColour * (near * near * 0.3) + added;
  float f = clamp(vFog, 0.0, 1.0);
  result = vec4(mix(c.rgb, fog, f * f * fogRange.z) * c.a, c.a);
}
)";

constexpr const char* kQuadVertex = R"(
layout(location = 0) in vec4 at;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 colour;
uniform mat4 viewProjection;
out vec2 vUv;
out vec4 vColour;
out float vCover;
void main() {
  gl_Position = viewProjection * vec4(at.xyz, 1.0);
  vUv = uv;
  vColour = colour;
  vCover = 1.0 - at.w;
}
)";

// vCover decides how much of the background is hidden. With at.w 0 the quad blends as usual; with
// 1 the alpha written is 0, so its colour is simply added to what is there.
constexpr const char* kQuadFragment = R"(
uniform sampler2D picture;
in vec2 vUv;
in vec4 vColour;
in float vCover;
out vec4 result;
void main() {
  vec4 c = texture(picture, vUv) * vColour;
  result = vec4(c.rgb * c.a, c.a * vCover);
}
)";

using Kind = VertexBuffer::Kind;

std::vector<VertexBuffer::Attribute> QuadLayout() {
  return {{0, 4, Kind::Float, offsetof(QuadVertex, at)},
          {1, 2, Kind::Float, offsetof(QuadVertex, uv)},
          {2, 4, Kind::UByte, offsetof(QuadVertex, colour), true}};
}

// The STILL line has to precede kLitVertex, and kFilm has to precede the stage that calls film,
// which for the outline is the vertex stage.
struct Resources {
  Shader lit{"lit", std::string("#define STILL false\n") + kVertexHead + kLitVertex,
             std::string(kFilm) + kLitFragment};
  Shader still{"still", std::string("#define STILL true\n") + kVertexHead + kLitVertex,
               std::string(kFilm) + kLitFragment};
  Shader outline{"outline", std::string(kVertexHead) + kFilm + kOutlineVertex, kPlainFragment};
  Shader picture{"picture", std::string(kVertexHead) + kPictureVertex, kPictureFragment};
  Shader quad{"quad", kQuadVertex, kQuadFragment};
  VertexBuffer meshes{int(sizeof(LitVertex)),
                      {{0, 3, Kind::Float, offsetof(LitVertex, at)},
                       {1, 4, Kind::Byte, offsetof(LitVertex, normal), true},
                       {2, 4, Kind::UByte, offsetof(LitVertex, colour), true},
                       {3, 4, Kind::UByte, offsetof(LitVertex, flash), true}}};
  VertexBuffer quads{int(sizeof(QuadVertex)), QuadLayout()};
  // How many quads the index buffer has room for. It lives beside the buffer so that both start
  // afresh together.
  size_t quadIndices = 0;
  View view;
};

std::unique_ptr<Resources> made;
Renderer::Stats stats;

void Make() {
  if (made) return;
  made = std::make_unique<Resources>();
  // A static, so that Stop is registered once, however often Make runs again after a Stop.
  static const int once = Gpu::onStop.Add(&Renderer::Stop);
  (void)once;
}

// The default stands for no light: black, and so far beyond its range of 1 that the falloff is 0.
// The range must not be 0, as the shaders divide by its square.
struct Light {
  glm::vec4 at{0, 1e6f, 0, 1};
  glm::vec3 colour{0};
};

Light FindPointLight(const glm::vec3& eye) {
  auto* light = PointLight::Nearest(eye);
  if (!light) return {};
  return {glm::vec4(light->object->Position(), std::max(light->range, 0.01f)),
          light->color * light->intensity};
}

// Leaves the shader in use. Uniforms keep their values between draws, so world, tint and added are
// reset here; a caller sets its own afterwards. Without fog the third part of fogRange is 0, which
// takes the fog out at any distance.
void SetLight(Shader& shader, const View& view, const Mood& mood, bool fog) {
  Light point = FindPointLight(view.eye);
  glm::vec3 key = glm::normalize(mood.keyFrom), toEye = -view.forward;
  shader.Use();
  shader.Set("viewProjection", view.viewProjection);
  shader.Set("world", glm::mat4(1));
  shader.Set("keyFrom", key);
  shader.Set("key", mood.key);
  shader.Set("sky", mood.sky);
  shader.Set("ground", mood.ground);
  shader.Set("rim", mood.rim);
  shader.Set("fog", mood.fog);
  shader.Set("fogRange", glm::vec3(mood.fogStart, mood.fogEnd, fog ? 1 : 0));
  shader.Set("toEye", toEye);
  shader.Set("middle", glm::normalize(key + toEye));
  shader.Set("pointAt", point.at);
  shader.Set("pointColour", point.colour);
  shader.Set("tint", glm::vec4(1));
  shader.Set("added", glm::vec3(0));
}

// The last number is a distance, not an opacity: above 0 it also switches kOutlineVertex to its
// halo branch.
constexpr glm::vec4 kHalo{1, 0.98f, 0.88f, 0.8f};

// One draw call for each item. Only textured ones take the mood's tint, since kPictureFragment
// knows no key or sky light. Blending is off on return, so a caller that needs it must switch it
// on afterwards.
void DrawStill(Resources& r, const Mood& mood, bool fog) {
  for (auto& item : r.view.still) {
    Shader& shader = item.texture ? r.picture : r.still;
    SetLight(shader, r.view, mood, fog);
    glm::vec4 tint = item.style.tint;
    if (item.texture) tint *= glm::vec4(mood.tint, 1);
    shader.Set("world", item.world);
    shader.Set("tint", tint);
    shader.Set("added", item.style.flash);
    if (item.texture) item.texture->Bind();
    if (tint.a < 1) glEnable(GL_BLEND);
    stats.triangles += item.mesh->DrawStill(r.view, item.world);
    glDisable(GL_BLEND);
    ++stats.calls;
  }
}

// What stands still comes in between: figures that fade lie over the ground.
void DrawMeshes(Resources& r, const Mood& mood, bool fog) {
  View& view = r.view;
  auto& solid = view.solid;
  // Taken before the lists are joined, because `solid` itself grows. All five then share one index
  // buffer, and `first` walks through it: counts of 300, 300, 60, 60 and 90 start at 0, 300, 600,
  // 660 and 720.
  const int counts[] = {int(solid.size()), int(view.outlined.size()), int(view.fading.size()),
                        int(view.fadingOutlined.size()), int(view.haloed.size())};
  for (auto* more : {&view.outlined, &view.fading, &view.fadingOutlined, &view.haloed})
    solid.insert(solid.end(), more->begin(), more->end());
  if (solid.empty()) return DrawStill(r, mood, fog);
  r.meshes.SetVertices(view.vertices.data(), view.vertices.size(), true);
  r.meshes.SetIndices(solid);
  stats.vertices += int(view.vertices.size());
  stats.triangles += int(solid.size() / 3);

  SetLight(r.lit, view, mood, fog);
  SetLight(r.outline, view, mood, fog);
  r.outline.Set("width", 2.6f / view.pixels);
  r.outline.Set("least", 1e6f);
  // An earlier camera's halo pass may have left its colour in the uniform.
  r.outline.Set("halo", glm::vec4(0));
  int first = 0;
  // Even passes fill, odd ones draw outlines; from pass 2 on they blend. `first` moves on for an
  // empty list as well.
  for (int pass = 0; pass < 4; ++pass) {
    if (pass == 2) {
      glCullFace(GL_BACK);
      DrawStill(r, mood, fog);
    }
    if (counts[pass] > 0) {
      (pass % 2 ? r.outline : r.lit).Use();
      glCullFace(pass % 2 ? GL_FRONT : GL_BACK);
      if (pass >= 2) glEnable(GL_BLEND);
      r.meshes.Draw(first, counts[pass]);
      ++stats.calls;
    }
    first += counts[pass];
  }
  glDisable(GL_BLEND);
  // Comes after the figures, so that the depth test hides the halo wherever they cover it.
  if (counts[4] > 0) {
    r.outline.Use();
    r.outline.Set("width", 6.5f / view.pixels);
    r.outline.Set("halo", kHalo);
    glCullFace(GL_FRONT);
    r.meshes.Draw(first, counts[4]);
    ++stats.calls;
  }
  glCullFace(GL_BACK);
}

void DrawQuads(Resources& r, View& view) {
  auto& quads = view.quads;
  if (quads.empty()) return;
  // Lower orders first, and within one order the farthest first, as blending needs. Quads that tie
  // keep the order in which they were added.
  std::stable_sort(quads.begin(), quads.end(), [](auto& a, auto& b) {
    return a.order != b.order ? a.order < b.order : a.distance > b.distance;
  });
  static std::vector<QuadVertex> sorted;
  sorted.clear();
  for (auto& quad : quads) {
    auto* from = &view.quadVertices[quad.first];
    sorted.insert(sorted.end(), from, from + 4);
  }
  // The pattern is the same for any quads, so it is rebuilt only when too short, and then with
  // double the room. Quad 3 gets 12, 13, 14, 12, 14, 15.
  if (r.quadIndices < quads.size()) {
    r.quadIndices = quads.size() * 2;
    std::vector<uint32_t> indices;
    for (uint32_t i = 0; i < r.quadIndices; ++i)
      for (uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(i * 4 + corner);
    r.quads.SetIndices(indices);
  }
  r.quads.SetVertices(sorted.data(), sorted.size(), true);
  r.quad.Use();
  r.quad.Set("viewProjection", view.viewProjection);
  glEnable(GL_BLEND);
  // Quads are still hidden by solid things but write no depth, or a transparent corner would cut a
  // hole into those drawn later.
  glDepthMask(GL_FALSE);
  glDisable(GL_CULL_FACE);
  for (size_t i = 0; i < quads.size();) {
    // Only neighbours with the same texture share a call, since the sorted order must hold:
    // textures A, A, B, A take three calls.
    size_t end = i + 1;
    while (end < quads.size() && quads[end].texture == quads[i].texture) ++end;
    if (quads[i].texture) quads[i].texture->Bind();
    r.quads.Draw(int(i * 6), int((end - i) * 6));
    ++stats.calls;
    i = end;
  }
  glEnable(GL_CULL_FACE);
  glDepthMask(GL_TRUE);
  glDisable(GL_BLEND);
  stats.vertices += int(sorted.size());
  stats.triangles += int(quads.size() * 2);
}

}  // namespace

void Renderer::Draw(Camera* camera) {
  if (Gpu::Headless()) return;
  Make();
  Resources& r = *made;
  View& view = r.view;
  view.Clear();
  glm::ivec4 port = camera->Viewport();
  glm::mat4 frame = glm::mat4_cast(camera->object->Rotation());
  frame[3] = glm::vec4(camera->object->Position(), 1);
  view.SetCamera(frame, camera->Projection(), port.w);
  // `layers` has one bit for each layer: 5 shows layers 0 and 2.
  for (size_t i = 0; i < visuals.size(); ++i)
    if (camera->layers >> visuals[i]->object->layer & 1) visuals[i]->Draw(view);

  if (camera->target)
    camera->target->Bind();
  else
    RenderTarget::BindScreen();
  glViewport(port.x, port.y, port.z, port.w);
  // glClear heeds the scissor but not the viewport; without it a camera would wipe the whole
  // target. It heeds the depth mask too, which therefore has to be on before the clear.
  glEnable(GL_SCISSOR_TEST);
  glScissor(port.x, port.y, port.z, port.w);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glDepthMask(GL_TRUE);
  glEnable(GL_CULL_FACE);
  glDisable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  // A preview looks the same wherever the hero is, and has no distance to fade into.
  static const Mood plain;
  // A camera's own mood comes first; without one, a camera for the screen takes the common mood
  // and one with a target takes the plain one, free of fog.
  const bool fog = !camera->target || camera->mood;
  const Mood& light = camera->mood ? *camera->mood : fog ? mood : plain;
  // A negative red asks for the fog's colour, so that distant things fade into the background
  // without an edge.
  glm::vec4 back = camera->background.r < 0 ? glm::vec4(light.fog, 1) : camera->background;
  glClearColor(back.r * back.a, back.g * back.a, back.b * back.a, back.a);
  // Depth is always cleared, so a later camera draws over the earlier ones; without `clear` their
  // colours stay visible around its own things.
  glClear(GL_DEPTH_BUFFER_BIT | (camera->clear ? GL_COLOR_BUFFER_BIT : 0));

  DrawMeshes(r, light, fog);
  DrawQuads(r, view);

  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glDisable(GL_SCISSOR_TEST);
  if (camera->target) camera->target->Finish();
}

void Renderer::DrawParticles(const ParticleSystem& system, const glm::mat4& toClip) {
  if (Gpu::Headless()) return;
  Make();
  static View flat;
  flat.Clear();
  flat.viewProjection = toClip;
  // Clears the column that multiplies z, so depth no longer affects where a corner lands.
  flat.viewProjection[2] = glm::vec4(0);  // what flies towards the eye isn't clipped
  system.ForEachQuad({1, 0, 0}, {0, 1, 0},
                     [](const QuadVertex* corners, const Texture* texture, int order,
                        const glm::vec3&) { flat.AddQuad(corners, texture, order, {}); });
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDisable(GL_DEPTH_TEST);
  DrawQuads(*made, flat);
  // DrawQuads leaves culling switched on.
  glDisable(GL_CULL_FACE);
}

// Where the processor draws, every vertex counts: in a crowd only the largest figures are shown in
// full, as many as the time allows. The gap between the bounds keeps them from changing to and fro.
static void AdaptDetail() {
  // `began` is still the start of the previous picture here, so `took` is the time from there
  // until it was presented.
  static double began = 0;
  double took = Gpu::PresentedAt() - began;
  began = Gpu::Now();
  float& fine = made->view.fineSize;
  // Figures are bent on the CPU and sent anew for each picture: all of their triangles are for
  // those that stand close.
  if (!Gpu::Software()) fine = 200;
  if (!Gpu::Software() || took <= 0) return;  // a single picture gets all there is
  // A higher bound leaves fewer figures in full detail. It rises by 8% and falls by 2%, so a slow
  // picture is answered faster than a quick one: from 200 it goes to 216 or 196. Between 15 and 24
  // ms it rests.
  if (took > 0.024) fine = std::min(fine * 1.08f, 600.0f);
  if (took < 0.015) fine = std::max(fine * 0.98f, 60.0f);
  // Where that isn't enough for 30 pictures a second, smooth edges go; they come back once there is
  // more than twice the time they need.
  static int slow = 0, quick = 0;
  // Both count pictures in a row, and a single one that misses the mark starts again from 0.
  // Comparing with exactly 600 works because std::min returns that very bound.
  slow = took > 0.033 && fine == 600 ? slow + 1 : 0;
  quick = took < 0.008 ? quick + 1 : 0;
  if (slow > 30) Gpu::SetSmooth(false);
  if (quick > 300) Gpu::SetSmooth(true);
}

void Renderer::DrawFrame() {
  if (Gpu::Headless()) return;
  ++pictures;
  Make();
  // Counts add up over all cameras of a frame, and particles drawn by DrawParticles before the
  // next frame are added too.
  stats = {};
  AdaptDetail();
  auto& rigs = Rig::All();
  for (size_t i = 0; i < rigs.size(); ++i) rigs[i]->UpdateAnchors();

  // A copy, so sorting leaves the list of cameras itself alone. The greatest depth is drawn last
  // and lies on top; equal depths keep their order.
  auto cameras = Camera::All();
  std::stable_sort(cameras.begin(), cameras.end(),
                   [](auto* a, auto* b) { return a->depth < b->depth; });
  RenderTarget::BindScreen();
  glClearColor(0.094f, 0.063f, 0.157f, 1);  // the bars beside a narrow picture
  glClear(GL_COLOR_BUFFER_BIT);
  for (auto* camera : cameras) Draw(camera);
}

const Renderer::Stats& Renderer::LastFrame() { return stats; }

void Renderer::Stop() {
  made.reset();
  Shapes::Forget();
  Model::Forget();
}

}  // namespace engine
