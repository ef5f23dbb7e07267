/*
 * Runs a battle in waves, in which buds in fixed beds are the enemies and pooled spirits are the
 * helpers. BeginWave resets the counts and the clock, then starts SpawnLoop, which opens randomly
 * drawn buds. The place where a wave's last monster died is kept, and from the second wave on
 * spirits fly out from there. Each spirit made by a throw or a merge leads to CheckMerge, so
 * merges can set off further merges. Flights, merges and openings are routines that run over many
 * frames and share the lists of buds and spirits.
 */
#include "modes/seasons/SpringMapManager.h"

#include <algorithm>
#include <cmath>

#include "battle/Fighters.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/monsters/MonsterSpring.h"
#include "battle/monsters/SpiritCharacterSpring.h"
#include "data/spec/SpecDataManager.h"
#include "engine/render/ParticleSystem.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "rules/StatCalculator.h"

namespace {

constexpr float kFlightHeight = 20, kGravity = 70, kEdge = 5;

// Place, recipe and end hook are set before the effect is switched on. It destroys itself when its
// particles stop, so whoever holds on to it needs a Ref and a test, as MergeSpirits does.
GameObject* PlayEffect(const char* name, GameObject* parent, const glm::vec3& place) {
  auto* effect = GameObject::Create(name, parent, false);
  effect->SetPosition(place);
  auto* particles = effect->Add<ParticleSystem>();
  particles->recipe = ParticleRecipe::Load(std::string("effects/") + name);
  particles->onStopped.Add(particles, [effect] { Destroy(effect); });
  effect->SetActive(true);
  return effect;
}

}  // namespace

void SpringMapManager::SetUp(GameObject* model, const JsonValue& facts) {
  MapManager::SetUp(model, facts);
  // Each bed gets one bud that serves all waves: SpawnLoop later gives it new data and calls
  // Rebirth.
  for (const auto& at : facts["points"].Items()) {
    GameObject* bed = AddPlace(object, "Bed", at);
    auto* bud = CreateFighter<MonsterSpring>("Mon_10001", object, bed->Position(), kToCamera);
    InGameHpBar::Attach(bud, false);
    bud->InitDie();
    totalMonsterSprings.push_back(bud);
  }
  using enum SpiritCharacterSpringPoolObjectType;
  for (const auto& tier : EnumMembers<SpiritCharacterSpringPoolObjectType>()) {
    // The tier's number is the key of the pool and part of the figure's name. MakeSpirit casts a
    // SpringCharacterID to the same key, so the numbers of both enums must agree.
    const auto type = static_cast<SpiritCharacterSpringPoolObjectType>(tier.value);
    AddFighterPool<SpiritCharacterSpring>(type, "SpiritCharacter_" + std::to_string(tier.value),
                                          type == monster_spring_tier1 ? 20 : 6);
  }
}

void SpringMapManager::BeginWave(int wave) {
  waveLv = wave;
  int last = 0;
  // The highest id counts, not the number of rows. A wave beyond it means that the last one is
  // won.
  for (const auto& row : SpecDataManager::Instance()->Springs()) last = std::max(last, row.id);
  if (wave > last) return ResultGame();
  ShowWave(wave);
  springData = std::make_shared<SpringData>(wave);
  monsters.clear();
  run = {};
  leftTime = maxTime = springData->WaveTime();
  ShowCounts();
  isMapSettingComplete = true;
  if (wave > 1) {
    // The upgrade adds to one sure spirit: a stat of 2.0 throws three.
    const int thrown =
        int(StatCalculator::GetSpringUpgradeStat(SpringUpgradeType::SPRING_SPAWN_TIME)) + 1;
    for (int i = 0; i < thrown; ++i) StartRoutine(ThrowSpirit(lastDeadMonster, LandingPlace()));
  } else if (auto* ui = GameUI::Instance(); ui && ui->dpsUI) {
    ui->dpsUI->Reset();
  }
  StartRoutine(SpawnLoop());
}

Routine SpringMapManager::SpawnLoop() {
  const auto heroStands = [] { return HeroStands(); };
  co_await WaitUntil(heroStands);
  const size_t wanted = size_t(std::max(0, springData->activeMonster));
  // With fewer beds than the wave wants, the wait below would never end, so the run ends here.
  if (totalMonsterSprings.size() < wanted) co_return ResultGame();
  const auto hidden = [this] {
    std::vector<MonsterSpring*> found;
    for (const auto& bud : totalMonsterSprings)
      if (bud && bud->IsHidden()) found.push_back(bud.get());
    return found;
  };
  // Those that have just fallen may still be closing.
  const auto enough = [hidden, wanted] { return hidden().size() >= wanted; };
  co_await WaitUntil(enough);
  auto buds = hidden();
  for (size_t i = 0; i < wanted; ++i) {
    const size_t drawn = size_t(Random::Range(0, int(buds.size())));
    MonsterSpring* bud = buds[drawn];
    // A drawn bud leaves the list, so none opens twice in a wave. As at least `wanted` were
    // hidden, the list can't run out.
    buds.erase(buds.begin() + std::ptrdiff_t(drawn));
    // Every bud gets its own copy of the monster's data, so a change to one doesn't reach the
    // others.
    bud->InitData(std::make_shared<MonsterData>(springData->monsterData), bud->Position(), int(i));
    bud->Rebirth();
  }
}

// Sums the health of the living and divides by the full number of the wave. With ten wanted, six
// alive at half health and four dead, that is 3 / 10 = 0.3.
float SpringMapManager::GetStageProgressRate() const {
  if (!springData || springData->activeMonster <= 0) return 0;
  float left = 0;
  for (const auto& monster : monsters)
    if (monster && monster->state != CharacterState::DEAD) left += monster->HpRate();
  return left / float(springData->activeMonster);
}

// Without the test, an empty list would give 1 - 0 and count as a whole wave won.
int SpringMapManager::ScorePart() const {
  // A wave that is only just opening has lost nothing yet.
  return monsters.empty() && run.kills == 0 ? 0 : PartOf(1 - GetStageProgressRate());
}

void SpringMapManager::Tick() {
  // The clock stands still while no monster has health left, so neither the wait for the buds nor
  // the pause between waves costs time.
  if (isFinish || !isMapSettingComplete || GetStageProgressRate() <= 0) return;
  playTime += Clock::delta;
  leftTime -= Clock::delta;
  if (leftTime < 0) ResultGame();
}

bool SpringMapManager::IsWaveKilled(const Monster& last) {
  if (run.kills < springData->activeMonster) return false;
  lastDeadMonster = last.Position();
  return true;
}

// Stays kEdge inside the border on either side of the middle: a maxX of 30 gives x from -25 to 25.
glm::vec3 SpringMapManager::LandingPlace() const {
  const float x = maxX - kEdge, z = maxZ - kEdge;
  return {Random::Range(-x, x), 0, Random::Range(-z, z)};
}

Routine SpringMapManager::ThrowSpirit(glm::vec3 from, glm::vec3 to) {
  Ref<GameObject> seed = CreateFigure("Soul", object);
  if (seed) PlayEffect("Trail", seed.get(), from);
  // The speed that just reaches kFlightHeight: the root of 2 * 20 * 70 is about 52.9, and up and
  // down again takes about 1.5 seconds.
  const float rise = std::sqrt(2 * kFlightHeight * kGravity), seconds = 2 * rise / kGravity;
  for (float t = 0; t < seconds; t += Clock::delta) {
    glm::vec3 at = glm::mix(from, to, t / seconds);
    at.y += rise * t - kGravity * t * t / 2;
    if (seed) seed->SetPosition(at);
    co_await NextFrame();
  }
  if (seed) Destroy(seed.get());
  PlayEffect("Appear", object, to);
  MakeSpirit(SpringCharacterID::TIER1, to);
  CheckMerge(SpringCharacterID::TIER1);
}

void SpringMapManager::MakeSpirit(SpringCharacterID tier, const glm::vec3& place) {
  auto* spirit =
      ObjectPoolManager::Instance()
          ->GetObjectFromPool(static_cast<SpiritCharacterSpringPoolObjectType>(tier), place)
          ->Get<SpiritCharacterSpring>();
  spirit->InitData(tier);
  spiritCharacters.push_back(spirit);
  ShowCounts();
}

void SpringMapManager::CheckMerge(SpringCharacterID tier) {
  if (!SpringData::IncreaseSpiritCharacterID(tier, 1)) return;
  std::vector<Ref<SpiritCharacterSpring>> chosen;
  for (const auto& spirit : spiritCharacters)
    if (spirit && spirit->Tier() == tier && int(chosen.size()) < mergeNeedSpiritCharacterCount)
      chosen.push_back(spirit);
  if (int(chosen.size()) < mergeNeedSpiritCharacterCount) return;
  // They leave the list before the merge starts, so that a spirit landing meanwhile can't have
  // them chosen again.
  std::erase_if(spiritCharacters, [&chosen](const auto& spirit) {
    return std::find(chosen.begin(), chosen.end(), spirit) != chosen.end();
  });
  StartRoutine(MergeSpirits(std::move(chosen)));
}

Routine SpringMapManager::MergeSpirits(std::vector<Ref<SpiritCharacterSpring>> five) {
  // CheckMerge starts this only when there is a next tier, so there is a value to take.
  const SpringCharacterID next = *SpringData::IncreaseSpiritCharacterID(five.front()->Tier(), 1);
  const glm::vec3 place = LandingPlace();
  Ref<GameObject> whirl = PlayEffect("Whirl", object, place);
  for (const auto& spirit : five) spirit->Merge(place);
  // Whoever is there pulls: the first ones needn't wait for the last.
  const auto isPulled = [&five, pulls = 0]() mutable {
    // The sum grows with each look: with two there it goes 2, 4, 6 and the wait ends at the third.
    // A spirit that is gone counts as arrived, so it can't hold up the merge.
    pulls += int(std::count_if(five.begin(), five.end(),
                               [](const auto& spirit) { return !spirit || spirit->HasArrived(); }));
    return pulls >= 5;
  };
  co_await WaitUntil(isPulled);
  if (whirl) Destroy(whirl.get());
  for (const auto& spirit : five)
    if (spirit) spirit->ReturnObject(object);
  PlayEffect("Reveal", object, place);
  MakeSpirit(next, place);
  CheckMerge(next);
}

void SpringMapManager::ShowCounts() {
  auto* ui = GameUI::Instance();
  if (!ui) return;
  ui->UpdateSpringCharacter({spiritCharacters.begin(), spiritCharacters.end()});
}

void SpringMapManager::ClearSpirits() {
  std::vector<SpiritCharacterSpring*> spirits;
  // Searches the map's children, since spirits in the middle of a merge are no longer in the list.
  object->CollectInChildren(spirits, true);
  for (auto* spirit : spirits) spirit->ReturnObject(object);
  spiritCharacters.clear();
  ShowCounts();
}

void SpringMapManager::Finish() {
  ClearSpirits();
  SeasonMapManager::Finish();
}

void SpringMapManager::OnDestroy() {
  spiritCharacters.clear();
  ShowCounts();
  SeasonMapManager::OnDestroy();
}

void InGameManager::PlaySpring(int stageLv) { Play<SpringMapManager>(stageLv); }
