/*
 * Builds and runs a small stage with a hero, up to six companions and a camera. Showcase waits
 * until bundles and tables are ready, opens the stage, then replaces the figures with those of the
 * chosen server or a beginner. The camera is steered by wishes: LookFrom sets where it should be,
 * and Tick glides there frame by frame. PlayIntro uses the same stage and camera for three
 * captioned shots.
 */
#include "hud/company/IntroDirectionHeroes.h"

#include <algorithm>

#include "battle/CharacterPartsController.h"
#include "battle/Fighters.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/anim/Animator.h"
#include "engine/render/Camera.h"
#include "engine/render/Model.h"
#include "engine/render/Renderer.h"
#include "engine/ui/text/Text.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "network/records/LoginRecords.h"
#include "rules/Items.h"

namespace {

constexpr int kBaseSkin = 10001;
constexpr int kOpeningTexts = 210001;  // three lines in a row

// In pairs around the hero, the first ones closest.
constexpr glm::vec3 kParty[] = {{-2.6f, 0, -0.9f}, {2.6f, 0, -0.9f},  {-4.4f, 0, -2.8f},
                                {4.4f, 0, -2.8f},  {-1.7f, 0, -4.2f}, {1.7f, 0, -4.2f}};

RankInfo Beginner() {
  const auto first = [](EquipmentType type) {
    const auto* row = Items::First(type);
    // A type with no first item leaves its slot at 0.
    return row ? row->id : 0;
  };
  RankInfo info;
  info.w = first(EquipmentType::WEAPON);
  info.b = first(EquipmentType::BODY);
  info.g = first(EquipmentType::GLOVE);
  info.ss = first(EquipmentType::SHOE);
  return info;
}

// Both are needed before anything is shown: the stage comes out of a bundle, and skins and
// companions are looked up in the tables.
bool ReadyToShow() {
  const auto* bundles = AssetBundleManager::Instance();
  const auto* tables = SpecDataManager::Instance();
  return bundles && bundles->ReadyToStart() && tables && tables->IsDataLoaded();
}

}  // namespace

IntroDirectionHeroes* IntroDirectionHeroes::Build() {
  auto* scene = GameObject::Create("Showcase");
  auto* showcase = scene->Add<IntroDirectionHeroes>();
  showcase->playerHolder = GameObject::Create("Player", scene);
  for (const glm::vec3& place : kParty) {
    auto* holder = GameObject::Create("Companion", scene);
    holder->SetLocalPosition(place);
    showcase->heroHoler.push_back(holder);
  }
  auto* camera = GameObject::Create("Camera", scene)->Add<Camera>();
  camera->fieldOfView = 40;
  showcase->camera = camera;
  showcase->LookAtHero();
  // The camera starts at its wish; otherwise it would glide in from the origin during the first
  // frames.
  showcase->cameraPlace = showcase->wantedPlace, showcase->cameraTarget = showcase->wantedTarget;
  return showcase;
}

// No server is -1, which differs from the initial -2, so the first call gets past the test in
// Showcase and loads a beginner.
void IntroDirectionHeroes::Start() { Showcase(-1); }

// The mood is shared by the whole renderer and was changed in Open, so it is put back for whatever
// is drawn next.
void IntroDirectionHeroes::OnDestroy() { Renderer::mood = {}; }

void IntroDirectionHeroes::Show(Players uids) {
  // Only the list and the view change here; the figures follow with the next Showcase of another
  // server.
  myUids = std::move(uids);
  LookAboveList();
  object->SetActive(true);
}

void IntroDirectionHeroes::LookAtHero() { LookFrom({0, 4.0f, 15}, {0, 0.8f, 0}); }

void IntroDirectionHeroes::LookAboveList() { LookFrom({0, 4.0f, 17}, {0, -0.1f, 0}); }

void IntroDirectionHeroes::LookFrom(const glm::vec3& place, const glm::vec3& at) {
  wantedPlace = place, wantedTarget = at;
}

void IntroDirectionHeroes::Tick() {
  // The share of the remaining way grows with the time passed, so the glide doesn't depend on the
  // frame rate: one frame of 0.4 s covers 63%, and two of 0.2 s cover 39% each of what is left,
  // again 63%.
  const float part = 1 - std::exp(-2.5f * Clock::unscaledDelta);
  cameraPlace += (wantedPlace - cameraPlace) * part;
  cameraTarget += (wantedTarget - cameraTarget) * part;
  // Place and target must differ, or there is no direction to normalize.
  const glm::vec3 forward = glm::normalize(cameraTarget - cameraPlace);
  camera->object->SetPosition(cameraPlace);
  camera->object->SetRotation(glm::quatLookAtLH(forward, {0, 1, 0}));
}

void IntroDirectionHeroes::Open() {
  // Showcase and PlayIntro both call this; only the first call builds the stage.
  if (std::exchange(opened, true)) return;
  const auto map =
      AssetBundleManager::Instance()->LoadObjectFromBundle(AssetBundleType::STAGE, "Stage_1");
  auto* model = map.Create(object);
  if (!model) return;
  // The way leads away from the viewer.
  model->SetLocalRotation(glm::quat(glm::vec3(0, glm::pi<float>(), 0)));
  if (const auto source = Model::Load(map.path)) Renderer::mood.Read(source->facts["mood"]);
  // A half turn about the y axis flips x and z and keeps y: (2, 3, 4) becomes (-2, 3, -4).
  Renderer::mood.keyFrom *= glm::vec3(-1, 1, -1);  // turned with it: the hero's face is lit
}

void IntroDirectionHeroes::Showcase(int serverId) {
  Run::Wait(ReadyToShow, Guard(this, [this, serverId] {
              Open();
              // Tested after the wait, not before, so that of several calls made while loading, a
              // repeated server is not loaded twice.
              if (selectedId == serverId) return;
              selectedId = serverId;
              // An entry without a profile counts as no player there, and the beginner is shown.
              const auto found = std::find_if(myUids.begin(), myUids.end(), [&](const auto& entry) {
                return entry->server == serverId && entry->profile_info &&
                       entry->profile_info->data;
              });
              // LoadPlayer only adds to the holders, so they must be emptied first.
              Clear();
              LoadPlayer(found == myUids.end() ? Beginner() : *(*found)->profile_info->data);
            }));
}

void IntroDirectionHeroes::Clear() {
  const auto empty = [](GameObject* holder) {
    for (auto* child : holder->Children()) Destroy(child);
  };
  empty(playerHolder.get());
  for (auto& holder : heroHoler) empty(holder.get());
}

void IntroDirectionHeroes::LoadPlayer(const RankInfo& info) {
  const bool dressed = info.skinId == 0 || info.skinId == kBaseSkin;
  // A skin that is unknown or can't be made falls back to the dressed hero, so the place isn't
  // left empty.
  if (dressed || !LoadPlayerSkin(info.skinId)) LoadPlayerOriginal(info);
  const int party[] = {info.h1, info.h2, info.h3, info.h4, info.h5, info.h6};
  // The number of the last filled place, not a count: a single companion in the fourth place gives
  // 4 and the far view, since the later places lie further out or back.
  int last = 0;
  for (int slot = 0; slot < 6; ++slot)
    if (LoadPartyHero(party[slot], heroHoler[size_t(slot)].get())) last = slot + 1;
  // Without a party the view above the list is taken only if there are players; else the camera
  // keeps its wish.
  if (last > 2)
    LookFrom({0, 4.6f, 20}, {0, -0.8f, 0});  // a large party, from further off
  else if (last > 0)
    LookFrom({0, 4.3f, 19}, {0, -0.5f, 0});
  else if (!myUids.empty())
    LookAboveList();
}

GameObject* IntroDirectionHeroes::LoadPlayerOriginal(const RankInfo& info) {
  auto* model = CreateFigure("Skin_" + std::to_string(kBaseSkin), playerHolder.get());
  if (!model) return nullptr;
  auto* parts = model->GetOrAdd<CharacterPartsController>();
  parts->EquipDummyHeadPart(info.h);
  parts->EquipDummyWeaponPart(info.w);
  parts->EquipDummySubPart(info.s);
  parts->EquipDummyBodyPart(info.b);
  parts->EquipDummyGlovesPart(info.g);
  parts->EquipDummyShoesPart(info.ss);
  return model;
}

GameObject* IntroDirectionHeroes::LoadPlayerSkin(int skinId) {
  const auto* row = SpecDataManager::Instance()->GetSkinMetaData(skinId);
  return row ? CreateFigure(row->asset_id, playerHolder.get()) : nullptr;
}

bool IntroDirectionHeroes::LoadPartyHero(int id, GameObject* holder) {
  constexpr int kPoses = 40003;  // whose plain stance says little
  // An empty place (0), an unknown id and a figure that can't be made all answer false and don't
  // widen the view.
  auto* figure = id != 0 && SpecDataManager::Instance()->GetHeroesMetaData(id)
                     ? CreateFigure("HERO_" + std::to_string(id), holder)
                     : nullptr;
  auto* animator = figure && id == kPoses ? figure->Get<Animator>() : nullptr;
  if (animator) animator->Play("UI_IDLE");
  return figure != nullptr;
}

Routine IntroDirectionHeroes::PlayIntro(Ref<Text> caption) {
  constexpr struct {
    glm::vec3 from, to, at;
  } kShots[] = {{{-9, 9, -30}, {-3, 7, -22}, {0, 2, -60}},
                {{5, 2.2f, 11}, {3, 2.6f, 9.5f}, {0, 1.6f, 0}},
                {{0, 3, 9}, {0, 5, 17}, {0, 3.4f, 0}}};
  // This doesn't wait as Showcase does, and Open uses the bundle manager unchecked, so it must
  // exist by now.
  Open();
  for (int i = 0; i < 3; ++i) {
    // Setting the place directly makes a hard cut to the new shot; the wish on the next line then
    // starts the slow move. The target is the same in both, so the aim holds still.
    cameraPlace = kShots[i].from, cameraTarget = kShots[i].at;
    LookFrom(kShots[i].to, kShots[i].at);
    if (caption) caption->text = LanguageManager::GetText(kOpeningTexts + i);
    // Three shots of 3.4 s make 10.2 s.
    co_await WaitSeconds(3.4f);
  }
}
