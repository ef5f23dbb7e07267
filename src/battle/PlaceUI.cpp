/*
 * Sets up a small scene for the interface with its own camera and mood. The adding methods call
 * Prepare first and place their objects relative to root_, so callers give coordinates within the
 * scene. SetPlace loads a world's land and refreshes the mood that the camera shares. LookFrom
 * stores the two ends of a camera glide, LateTick moves way_ from 0 to 1, and Aim turns that into
 * a position and a view.
 */
#include "battle/PlaceUI.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "engine/anim/Animator.h"
#include "engine/math/Rotation.h"
#include "engine/render/Camera.h"
#include "engine/render/Model.h"
#include "engine/render/Mood.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Renderer.h"
#include "engine/ui/template/UiClass.h"
#include "foundation/services/AssetBundleManager.h"

namespace {
constexpr int kLooks = 5;
}

void PlaceUI::Prepare() {
  // The mood doubles as the sign that the stage is ready, so the methods may call this freely.
  if (mood) return;
  mood = std::make_shared<Mood>();
  Stage();
  root_->SetLocalPosition({-3000, 0, -3000});  // far from all, since one sees far there
  camera_->fieldOfView = 40;
  camera_->farPlane = 200;
  camera_->background = glm::vec4(-1);
  camera_->mood = mood;
}

// Difficulties 1 to 3 give look 0, 4 to 6 give 1, and 13 and above stay at 4.
int PlaceUI::LookOf(int difficulty) { return std::clamp((difficulty - 1) / 3, 0, kLooks - 1); }

void PlaceUI::Dress(GameObject& land, const JsonValue& facts, int difficulty, Mood& mood) {
  const int look = LookOf(difficulty);
  mood.Read(facts["moods"][size_t(look)]);
  // The children are counted from 1: look 2 shows mood3 and hides the others it finds.
  for (int i = 0; i < kLooks; ++i)
    if (auto* scenery = land.Find("mood" + std::to_string(i + 1))) scenery->SetActive(i == look);
}

void PlaceUI::SetPlace(int world, int difficulty) {
  Prepare();
  const std::string name = "Stage_" + std::to_string(std::clamp(world, 1, 10));
  const auto* bundles = AssetBundleManager::Instance();
  const AssetTemplate map =
      bundles ? bundles->LoadObjectFromBundle(AssetBundleType::STAGE, name) : AssetTemplate();
  const auto model = map ? Model::Load(map.path) : nullptr;
  if (!model) return;
  if (world != world_ || !land_) {
    world_ = world;
    if (land_) Destroy(land_.get());
    // Creating a map replaces the global mood, so the one of the fight is kept aside and put back.
    const Mood fight = Renderer::mood;  // a map brings its own
    land_ = map.Create(root_.get());
    Renderer::mood = fight;
  }
  *mood = Mood();
  // The common mood comes first and the look's is read over it. Both go into the existing object,
  // since the camera holds the same pointer.
  mood->Read(model->facts["mood"]);
  Dress(*land_, model->facts, difficulty, *mood);
}

void PlaceUI::LookFrom(const glm::vec3& place, const glm::vec3& at, float seconds) {
  // A new glide starts where the last one has got to, so this is worked out before to_ is
  // replaced: half way from z -12 to -4 it starts at -8.
  const float part = glm::smoothstep(0.0f, 1.0f, way_);
  from_ = seconds > 0 ? glm::mix(from_, to_, part) : place;
  fromAt_ = seconds > 0 ? glm::mix(fromAt_, toAt_, part) : at;
  to_ = place, toAt_ = at;
  // At 1 no glide runs, which also keeps LateTick from dividing by seconds_ when it is 0.
  way_ = seconds > 0 ? 0.0f : 1.0f;
  seconds_ = seconds;
}

GameObject* PlaceUI::Put(GameObject* made, const glm::vec3& place, float turn, const char* state) {
  if (!made) return nullptr;
  made->SetPosition(root_->Position() + place);
  made->SetLocalRotation(Euler(0, turn, 0));
  if (auto* animator = made->Get<Animator>()) {
    // Figures keep moving while the game's clock is slowed or stopped.
    animator->unscaledTime = true;
    if (state) animator->defaultState = state, animator->SetTrigger(state);
  }
  return made;
}

GameObject* PlaceUI::AddFigure(const std::string& figure, const glm::vec3& place, float turn,
                               const char* state) {
  Prepare();
  return Put(CreateFigure(figure, Stage()), place, turn, state);
}

GameObject* PlaceUI::AddHero(const glm::vec3& place, float turn, const char* state) {
  Prepare();
  return Put(CreateHeroFigure(Stage()), place, turn, state);
}

GameObject* PlaceUI::AddPiece(const std::string& asset, const glm::vec3& place) {
  Prepare();
  const auto model = Model::Load("figures/" + asset);
  auto* holder = Put(GameObject::Create(asset, Stage()), place, 0, nullptr);
  auto* piece = CreateFigure(asset, holder);
  // Shifts the piece so that the centre of its first detail lies on the holder's origin; turning
  // the holder then turns the piece about that point.
  if (piece && !model->parts.empty() && !model->parts[0].details.empty())
    piece->SetLocalPosition(-model->parts[0].details[0]->centre);
  return holder;
}

PointLight* PlaceUI::AddLight(const glm::vec3& place, const glm::vec3& color, float range) {
  Prepare();
  auto* light = GameObject::Create("Light", Stage())->Add<PointLight>();
  light->object->SetPosition(root_->Position() + place);
  light->color = color;
  light->range = range;
  return light;
}

ParticleSystem* PlaceUI::AddEffect(const std::string& effect, const glm::vec3& place) {
  Prepare();
  auto* made = GameObject::Create(effect, Stage(), false);
  made->layer = Stage()->layer;
  made->SetPosition(root_->Position() + place);
  auto* particles = made->Add<ParticleSystem>();
  particles->recipe = ParticleRecipe::Load(effect);
  particles->unscaledTime = true;
  // Switched on last, when layer, place and recipe are set.
  made->SetActive(true);
  return particles;
}

void PlaceUI::MoveLand(float z) {
  if (land_) land_->SetLocalPosition({0, 0, z});
}

void PlaceUI::LateTick() {
  if (way_ < 1) way_ = std::min(way_ + Clock::unscaledDelta / seconds_, 1.0f);
  ModelView::LateTick();
}

void PlaceUI::Aim(Camera& camera) {
  const float part = glm::smoothstep(0.0f, 1.0f, way_);
  const glm::vec3 place = glm::mix(from_, to_, part), at = glm::mix(fromAt_, toAt_, part);
  camera.object->SetLocalPosition(place);
  camera.object->SetLocalRotation(LookRotation(at - place));
}

UI_WIDGET(PlaceUI, ModelView) {}
