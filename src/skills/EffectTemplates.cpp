/*
 * Turns the name of an effect into an object that is ready to run. CreateEffect sorts names by
 * their beginning into projectiles, companion skills and the rest, and the last two take their
 * look, behaviour and strike numbers from the constant tables here. Objects built from a table row
 * are created switched off, placed, given their look, then their component, then a copy of the
 * strike numbers and a sound, and are switched on last. Summoned fighters take another way: the
 * fighter itself is the object and carries the effect. A name without a row gives null and a
 * warning in the log.
 */
#include "skills/EffectTemplates.h"

#include <map>

#include "battle/Battle.h"
#include "battle/BattleMap.h"
#include "battle/Fighters.h"
#include "battle/companions/HeroPartner.h"
#include "battle/companions/HeroesProjectile.h"
#include "battle/companions/HeroesVariants.h"
#include "battle/monsters/MonsterHero.h"
#include "data/spec/SpecDataManager.h"
#include "engine/json/Enum.h"
#include "engine/math/Rotation.h"
#include "engine/render/LightBeam.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Rig.h"
#include "engine/storage/Files.h"
#include "skills/CompanionBuffs.h"
#include "skills/CompanionStrikes.h"
#include "skills/CompanionSummons.h"
#include "skills/EffectFigure.h"
#include "skills/InGameSkillEffectHeal.h"
#include "skills/InGameSkillEffectHeroesGuanyu.h"
#include "skills/SkillBuffs.h"
#include "skills/SkillStrike.h"
#include "skills/TravellingStrikes.h"

namespace {

// What one sees of an effect. The recipe is loaded from effects/ and plays on the object itself,
// while the figure becomes a child object with a mover. Either may be null, and then that part is
// left out.
struct Look {
  const char* recipe = nullptr;
  uint32_t tint = 0xFFFFFF;
  const char* figure = nullptr;
  float scale = 1;
  // These go unchanged to the EffectFigure fields of the same names. Height counts from the place
  // of the figure: 13 with 0.25 seconds comes down from 13 above it in a quarter of a second, and
  // -3 comes up from below.
  float height = 0, seconds = 0, spin = 0, stay = 0;
  float lift = 0;        // of the figure above the effect
  // Below 0 the figure stands behind the effect, as with -8 for 10002.
  float ahead = 0;       // and before it
  // AddLook then draws the figure at an opacity of 0.65 and without outline.
  bool isClear = false;  // one sees who stands in it
};

// A row for one skill. The strike numbers reach the effect only if the added component is an
// InGameSkillEffectStrike or derived from it, so rows with other components leave them empty.
struct Template {
  // A plain function pointer, so that a row can name a component type and CreateEffect can compare
  // it to recognise the summoning rows.
  void (*add)(GameObject* object);  // its component; null: only to look at
  Look look;
  StrikeKind strike;
};

// Gives each component type a function with an address of its own, which the tables store.
template <class T>
void Add(GameObject* object) {
  object->Add<T>();
}

// Used in place of Add because this component needs a LightBeam beside it, which is added and
// coloured first.
void AddBeam(GameObject* object) {
  object->Add<LightBeam>()->color = Color::Hex(0xFF7A2E);
  object->Add<InGameSkillEffectHeroesBeam>();
}

using enum StrikeAt;
using enum StrikePush;

// By the end of the name. A collection form without a row of its own has that of the plain skill.
const std::map<std::string, Template, std::less<>> kTemplates = {
    {"10001",
     {Add<InGameSkillEffectStrike>,
      {.recipe = "Quake"},
      {.range = 6,
       .delay = 0.001f,
       .at = CastPlace,
       .push = Facing,
       .isCollectionExtra = true,
       .hpCost = 0.05f,
       .opening = {0.2f, 0.25f},
       .duel = DuelRate::Plain}}},
    {"10002",
     {Add<InGameSkillEffectFrontSpike>,
      {.recipe = "Quake",
       .figure = "Fx_Spike",
       .scale = 1.5f,
       .height = -3,
       .seconds = 0.12f,
       .stay = 0.9f,
       .ahead = -8},
      {.range = 12,
       .at = Ahead,
       .ahead = 13,
       .push = FromCaster,
       .force = 2,
       .lasts = 1.5f,
       .hpCost = 0.1f,
       .opening = {0.25f, 0.2f}}}},
    {"10003",
     {Add<InGameSkillEffectWhirlwind>,
      {.recipe = "Whirl"},
      {.range = 10,
       .pulses = 5,
       .interval = 0.28f,
       .hasFullOpening = true,
       .lasts = 1.6f,
       .hpCost = 0.15f,
       .isExactCost = true,
       .opening = {0.1f, 0.25f},
       .each = {0.15f, 0.1f},
       .duel = DuelRate::Exact}}},
    {"10004", {Add<InGameSkillEffectBerserk>, {.recipe = "Aura", .tint = 0xFF6A4A}, {}}},
    {"10101",
     {Add<InGameSkillEffectTornado>,
      {.recipe = "Gust",
       .figure = "Fx_Tornado",
       .scale = 1,
       .spin = 900,
       .stay = 3,
       .isClear = true},
      {.range = 6,
       .pulses = 6,
       .interval = 0.45f,
       .hasFullOpening = true,
       .isCollectionExtra = true,
       .lasts = 3,
       .opening = {0.1f, 1.5f},
       .duel = DuelRate::Exact,
       .isDuelWhole = true}}},
    {"10102",
     {Add<InGameSkillEffectLightening>,
      {.recipe = "Thunder", .figure = "Fx_Bolt", .scale = 1, .stay = 0.2f, .ahead = 4},
      {.range = 4,
       .at = Ahead,
       .ahead = 4.5f,
       .push = Facing,
       .opening = {0.2f, 0.1f},
       .duel = DuelRate::Exact}}},
    {"10103",
     {Add<InGameSkillEffectMeteor>,
      {.recipe = "Explosion",
       .figure = "Fx_Meteor",
       .scale = 1.2f,
       .height = 13,
       .seconds = 0.25f,
       .stay = 0.35f},
      {.range = 8,
       .delay = 0.25f,
       .interval = 0.1f,
       .push = Away,
       .force = 3,
       .stun = 1.5f,
       .duelStun = 1,
       .opening = {0.2f, 0.3f},
       .duel = DuelRate::Exact}}},
    {"10103_c_fire",
     {Add<InGameSkillEffectStrike>,
      {.recipe = "Storm", .tint = 0xFF8A3A},
      {.range = 4,
       .pulses = 6,
       .interval = 0.5f,
       .hasFullOpening = true,
       .openingRange = 4.5f,
       .isCollectionRate = true,
       .lasts = 3.7f,
       .isShrinking = true,
       .opening = {0.1f, 0.1f},
       .duel = DuelRate::AsHero}}},
    {"10104",
     {Add<InGameSkillEffectChainLightening>,
      {.recipe = "Trail", .tint = 0x8AC8FF, .figure = "Fx_Bolt", .scale = 0.5f, .lift = 1},
      {.isCollectionExtra = true, .each = {0.1f, 0.25f}}}},
    {"10201",
     {Add<InGameSkillEffectStrike>,
      {.recipe = "Aura",
       .tint = 0xC06AFF,
       .figure = "Fx_Skull",
       .scale = 0.4f,
       .spin = 180,
       .lift = 4.8f},
      {.range = 4.5f,
       .interval = 1,
       .at = Caster,
       .hasFullOpening = true,
       .isCursing = true,
       .isDark = true,
       .isTimed = true,
       .isShrinking = true,
       .opening = {0.1f, 0.2f},
       .duel = DuelRate::AsHero}}},
    {"10202", {Add<InGameSkillEffectSummon>, {}, {}}},
    {"10201_c_Skull", {Add<InGameSkillEffectSummon>, {}, {}}},
    {"10203",
     {Add<InGameSkillEffectStrike>,
      {.recipe = "Storm",
       .tint = 0x9A5AFF,
       .figure = "Fx_Orb",
       .scale = 1,
       .height = 5,
       .seconds = 1.5f,
       .spin = 240,
       .lift = 5},
      {.range = 20,
       .pulses = 7,
       .delay = 2,
       .interval = 0.3f,
       .at = CastPlace,
       .push = Away,
       .force = 1,
       .isDark = true,
       .isCollectionRate = true,
       .opening = {0.2f, 0.5f},
       .each = {0.3f, 0.15f}}}},
    {"10204",
     {Add<InGameSkillEffectStrike>,
      {.recipe = "Storm",
       .tint = 0x8AE07A,
       .figure = "Fx_Skull",
       .scale = 0.7f,
       .spin = 120,
       .lift = 5},
      {.range = 10,
       .pulses = 10,
       .delay = 0.2f,
       .interval = 0.28f,
       .at = Caster,
       .isCursing = true,
       .isOnlyCurse = true,
       .isDark = true,
       .isCollectionExtra = true,
       .lasts = 3,
       .opening = {0.2f, 0.4f},
       .duel = DuelRate::AsHero}}},
    {"10301",
     {Add<InGameSkillEffectHolyArrow>,
      {.recipe = "Trail", .tint = 0xFFE88A, .figure = "Fx_Arrow", .scale = 0.8f, .lift = 1.4f},
      {.range = 4, .lasts = 1, .opening = {0.2f, 0.25f}}}},
    {"10302",
     {Add<InGameSkillEffectDivineBuff>,
      {.recipe = "Aura",
       .tint = 0xFFE88A,
       .figure = "Fx_Shield",
       .scale = 0.5f,
       .spin = 200,
       .lift = 4.8f},
      {}}},
    {"10303",
     {Add<InGameSkillEffectGreatSword>,
      {.recipe = "Quake",
       .tint = 0xFFF0B0,
       .figure = "Fx_Sword",
       .scale = 1.2f,
       .height = 13,
       .seconds = 0.4f,
       .stay = 1.3f},
      {.range = 7,
       .delay = 0.4f,
       .at = Target,
       .push = Apart,
       .force = 3.5f,
       .lasts = 1.5f,
       .each = {0.5f, 0.5f}}}},
    {"10304",
     {Add<InGameSkillEffectGate>,
      {.recipe = "Storm",
       .tint = 0xFFE88A,
       .figure = "Portal",
       .scale = 1,
       .height = -5,
       .seconds = 0.3f,
       .ahead = 5},
      {.range = 12,
       .pulses = 6,
       .delay = 0.4f,
       .interval = 0.2f,
       .at = Ahead,
       .ahead = 5,
       .stun = 0.5f,
       .duelStun = 0.5f,
       .isCollectionExtra = true,
       .lasts = 1,
       .opening = {0.1f, 0.5f},
       .each = {0.2f, 0.05f}}}},
    {"heal", {Add<InGameSkillEffectHeal>, {.recipe = "Heal"}, {}}},
    {"curse", {Add<InGameSkillEffectCurseAttached>, {.recipe = "Stunned", .tint = 0xC79BFF}, {}}},
    {"HERO_Monkey_Appear", {nullptr, {.recipe = "Appear", .tint = 0xFFD06A}, {}}},
    {"HERO_Monkey_Smash", {nullptr, {.recipe = "Quake"}, {}}},
    {"Teleport", {nullptr, {.recipe = "Appear"}, {}}},
    {"Appear", {nullptr, {.recipe = "Appear", .tint = 0xB08AE0}, {}}},
    {"Appear_c", {nullptr, {.recipe = "Appear", .tint = 0xFF8AB0}, {}}},
};

// The same idea as Template, but found by the leader skill in the companion's data row and not by
// the effect's name, and with the strike numbers that InGameSkillEffectHeroesStrike takes.
struct CompanionTemplate {
  void (*add)(GameObject* object);
  Look look;
  CompanionStrike strike;
};

// By leader skill. The others raise something and share a look.
const std::map<HeroesSkillID, CompanionTemplate> kCompanionTemplates = {
    {HeroesSkillID::skill_strike,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "HitCritical"},
      {.victims = CompanionVictims::Target, .push = 3, .shake = {0.2f, 0.25f}}}},
    {HeroesSkillID::skill_rob,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "HitCritical", .tint = 0xFFE45C},
      {.victims = CompanionVictims::Target,
       .way = CompanionPush::HeroReach,
       .shake = {0.1f, 0.25f},
       .isRobbing = true}}},
    {HeroesSkillID::skill_poison,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "Poof", .tint = 0x7AE07A},
      {.victims = CompanionVictims::Target,
       .way = CompanionPush::HeroReach,
       .shake = {0.1f, 0.25f},
       .isPoison = true}}},
    {HeroesSkillID::skill_fear,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "Quake",
       .tint = 0xB08AE0,
       .figure = "Fx_Skull",
       .scale = 0.8f,
       .stay = 1,
       .lift = 2},
      {.way = CompanionPush::HeroView, .stun = 3, .shake = {0.3f, 0.25f}}}},
    {HeroesSkillID::skill_swing,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "Quake"},
      {.push = 3, .shake = {0.3f, 0.25f}}}},
    {HeroesSkillID::skill_ultrabomb,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "Explosion"},
      {.push = 3, .shake = {0.25f, 0.25f}, .isUltra = true}}},
    {HeroesSkillID::skill_zhangfei,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "Quake"},
      {.victims = CompanionVictims::All, .isAtTarget = false, .push = 15, .shake = {1, 0.25f}}}},
    {HeroesSkillID::skill_fire,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "Explosion",
       .figure = "Fx_Meteor",
       .scale = 1,
       .height = 13,
       .seconds = 0.25f,
       .stay = 0.3f},
      {.range = 3.8f,
       .isAtTarget = false,
       .shake = {0.2f, 0.3f},
       .delay = 0.25f,
       .interval = 0.1f,
       .leavesFire = true}}},
    {HeroesSkillID::skill_katanaDance,
     {Add<InGameSkillEffectHeroesKatanaDance>,
      {.recipe = "Whirl", .tint = 0xFFC8E0},
      {.range = 6.5f, .isAtTarget = false, .shake = {0.1f, 0.5f}, .each = {0.2f, 0.05f}}}},
    {HeroesSkillID::skill_guanyu,
     {Add<InGameSkillEffectHeroesGuanyu>, {.recipe = "Aura", .tint = 0x7AE0A0}, {}}},
    {HeroesSkillID::skill_lavaBreath, {AddBeam, {.recipe = "Burning"}, {}}},
    {HeroesSkillID::skill_defenseAtk,
     {Add<InGameSkillEffectHeroesStrike>,
      {.recipe = "HitCritical"},
      {.victims = CompanionVictims::Target, .push = 3, .shake = {0.2f, 0.25f}}}},
};
// Kept out of the table because it is chosen by the ending _G of the name and not by a skill.
// MakeCompanionEffect also compares its address to leave it without a sound, so it must stay a
// single object.
const CompanionTemplate kBurningGround = {Add<InGameSkillEffectHeroesFireGround>,
                                          {.recipe = "Burning"},
                                          {.range = 4.5f,
                                           .isAtTarget = false,
                                           .shake = {0.1f, 0.1f},
                                           .delay = 0,
                                           .pulses = 6,
                                           .interval = 0.5f}};
// The answer for a skill that has a data row but no entry in the table above, so a newly added
// skill gets this buff and no warning.
const CompanionTemplate kCompanionBuff = {
    Add<InGameSkillEffectHeroesBuff>, {.recipe = "Aura", .tint = 0x9CEC8C}, {}};
// Chosen by its full name, before a companion number is looked for.
const CompanionTemplate kUltraCrit = {
    Add<InGameSkillEffectHeroesUltraCrit>, {.recipe = "Aura", .tint = 0xFF6A7A}, {}};
// Also chosen by its full name. It has the base component alone, which follows its caster if told
// to and ends with its particles or when the companion is frozen.
const CompanionTemplate kCompanionAura = {
    Add<InGameSkillEffectHeroes>, {.recipe = "Aura", .tint = 0xFFE88A}, {}};

// Gives the sound that an effect starts with. Skills not named here get NONE, which PlayStartSound
// passes over, so a new skill stays silent until it has a case.
SoundFX SoundOf(HeroesSkillID skill) {
  using enum HeroesSkillID;
  switch (skill) {
    case skill_strike:
    case skill_rob:
    case skill_swing:
    case skill_defenseAtk:
    case skill_fear:
      return SoundFX::sfx_skill_use;
    case skill_swift:
    case skill_swift_2:
      return SoundFX::sfx_hero_skill_fenrir;
    case skill_summon:
    case skill_alchemy:
      return SoundFX::sfx_hero_skill_kirke;
    case skill_heal:
      return SoundFX::sfx_hero_skill_mercy;
    case skill_lavaBreath:
      return SoundFX::sfx_hero_skill_ifrit;
    case skill_crit:
    case skill_superCrit:
      return SoundFX::sfx_hero_skill_reyna;
    case skill_yubi:
      return SoundFX::sfx_hero_skill_liubei;
    case skill_hell:
      return SoundFX::sfx_hero_skill_asura;
    case skill_poison:
      return SoundFX::sfx_hero_skill_lilith;
    case skill_ultrabomb:
      return SoundFX::sfx_monster_boss_dragon_bomb;
    case skill_katanaDance:
      return SoundFX::sfx_hero_skill_karina;
    case skill_guanyu:
      return SoundFX::sfx_hero_skill_guanyu;
    case skill_zhangfei:
      return SoundFX::sfx_hero_skill_zhangfei;
    default:  // heard otherwise
      return SoundFX::NONE;
  }
}

// Null for those without a striking or raising skill.
const CompanionTemplate* FindCompanionTemplate(const std::string& name) {
  // The fixed names come before the number is read, since atoi makes 0 of a text such as Smite and
  // no skill could be found by it.
  if (name == "Skill_HERO_Smite") return &kCompanionAura;
  if (name == "Skill_HERO_UltraCrit") return &kUltraCrit;
  // This must also come before the number: Skill_HERO_7_G would be read as companion 7 and get the
  // look of its skill, not the burning ground.
  if (name.ends_with("_G")) return &kBurningGround;
  const auto* tables = SpecDataManager::Instance();
  // sizeof counts the closing null of the literal, hence the -1: the prefix has 11 characters, so
  // reading starts at index 11 and Skill_HERO_7 gives 7. Without loaded tables there is no row and
  // the answer is null.
  const auto* row =
      tables ? tables->GetHeroesMetaData(std::atoi(name.c_str() + sizeof("Skill_HERO_") - 1))
             : nullptr;
  if (!row) return nullptr;
  // These skills have no look of their own here. MakeCompanionEffect tries its summons and its
  // giant before it asks for a template, so null means that neither of them applied.
  switch (row->skill_id) {
    case HeroesSkillID::NONE:
    case HeroesSkillID::skill_summon:
    case HeroesSkillID::skill_transform:
    case HeroesSkillID::skill_transform_2:
      return nullptr;
    default:
      break;
  }
  // The pointer leads into a constant table or to a constant, so callers may keep it and must not
  // free it.
  const auto found = kCompanionTemplates.find(row->skill_id);
  return found == kCompanionTemplates.end() ? &kCompanionBuff : &found->second;
}

// Removes what is only looked at.
class EffectEnd : public Component {
 public:
  // Asks on every tick, because objects with this component have no InGameSkillEffect to hear that
  // the particles stopped. Without any particles the object goes at the first tick.
  void Tick() override {
    auto* particles = Get<ParticleSystem>();
    if (!particles || !particles->Playing()) Destroy(object);
  }
};

// Lets a figure be absent: AddLook then shows the particles alone, and a projectile tries another
// figure.
bool HasFigure(const std::string& name) { return Files::HasResource("figures/" + name + ".glb"); }

// Builds the visible part of an effect on an object that is already placed. It has to run before
// the skill component is added, because InGameSkillEffect::Awake looks for the particle system to
// learn when it stops.
void AddLook(GameObject* object, const Look& look) {
  if (look.recipe) {
    auto* particles = object->Add<ParticleSystem>();
    particles->recipe = ParticleRecipe::Load(std::string("effects/") + look.recipe);
    particles->tint = Color::Hex(look.tint);
  }
  if (look.figure && HasFigure(look.figure)) {
    // The figure gets a child object, so that its fall, turning and scale leave the effect's own
    // position and size alone.
    auto* mover = GameObject::Create(look.figure, object)->Add<EffectFigure>();
    mover->height = look.height;
    mover->seconds = look.seconds;
    mover->spin = look.spin;
    mover->stay = look.stay;
    // Relative to the effect, and where the movement ends. For 10203, with lift 5 and height 5,
    // the figure starts at 10 and ends at 5 after 1.5 seconds.
    mover->place = {0, look.lift, look.ahead};
    // Set here as well, so that the figure is at its starting height before the mover's first
    // tick.
    mover->object->SetLocalPosition({0, look.lift + look.height, look.ahead});
    mover->object->SetLocalScale(glm::vec3(look.scale));
    CreateFigure(look.figure, mover->object);
    std::vector<ModelRenderer*> shown;
    // The parts exist only after CreateFigure, so they are collected here. For other looks the
    // list stays empty and the loop below does nothing.
    if (look.isClear) mover->object->CollectInChildren(shown, true);
    for (auto* part : shown) {
      part->baseColor.a = 0.65f;
      part->outline = false;
    }
  }
  // Comes after the particles and the figure, which are what it hides while effects are switched
  // off.
  object->Add<EffectSwitch>();
}

// Tries three things in order: a companion called by a summoning skill, the giant of a
// transforming skill, and then a template. In the first two the returned object is the new fighter
// itself with the effect on it, so whatever destroys that object removes the fighter too.
GameObject* MakeCompanionEffect(const std::string& name, GameObject* parent, const glm::vec3& place,
                                const glm::quat& rotation) {
  const int id = std::atoi(name.c_str() + sizeof("Skill_HERO_") - 1);
  // CalledBy gives the number of the companion to call, and 0 means that this one calls nobody.
  if (const int called = InGameSkillEffectHeroesSummon::CalledBy(id)) {
    GameObject* object = CreateHeroes(called, parent, place, rotation)->object;
    object->Add<InGameSkillEffectHeroesSummon>()->soundFx = SoundOf(HeroesSkillID::skill_summon);
    return object;
  }
  // Companion 7 turns into HERO_7_1.
  const std::string giant = "HERO_" + std::to_string(id) + "_1";
  if (const auto* tables = SpecDataManager::Instance())
    if (const auto* row = tables->GetHeroesMetaData(id);
        row && row->skill_id == HeroesSkillID::skill_transform) {
      GameObject* object = CreateFighter<HeroesMonkeyKing>(giant, parent, place, rotation)->object;
      object->Add<InGameSkillEffectHeroesTransform>();
      return object;
    }
  const CompanionTemplate* from = FindCompanionTemplate(name);
  if (!from) {
    LogWarning("no effect %s", name.c_str());
    return nullptr;
  }
  auto* object = GameObject::Create(name, parent, false);
  object->SetPosition(place);
  object->SetRotation(rotation);
  AddLook(object, from->look);
  from->add(object);
  // Components that are not strikes have no use for these numbers. The row is copied, so an effect
  // may change its own without touching the table.
  if (auto* strike = object->Get<InGameSkillEffectHeroesStrike>()) strike->kind = from->strike;
  // A name ending in _G still holds the companion's number and so finds its row. Without the
  // second test the burning ground would get the sound of the skill as well.
  if (const auto* row = SpecDataManager::Instance()->GetHeroesMetaData(id);
      row && from != &kBurningGround)
    object->Get<InGameSkillEffect>()->soundFx = SoundOf(row->skill_id);
  // Last, so that the object becomes active with its place, look, numbers and sound all set.
  object->SetActive(true);
  return object;
}

// Makes a shot with the figure of its own name, or else that of Projectile_30201. If neither
// exists the shot is still made, only without a figure. The two kinds of component are told apart
// by the Heroes/ at the start of the path.
GameObject* MakeProjectile(const std::string& name, bool isCompanions, GameObject* parent,
                           const glm::vec3& place, const glm::quat& rotation) {
  auto* shot = GameObject::Create(name, parent, false);
  shot->SetPosition(place);
  shot->SetRotation(rotation);
  const std::string figure = HasFigure(name) ? name : "Projectile_30201";
  if (HasFigure(figure)) CreateFigure(figure, shot);
  if (isCompanions)
    shot->Add<HeroesProjectile>();
  else
    shot->Add<Projectile>();
  shot->SetActive(true);
  return shot;
}

// Makes a fighter of class T from the object name of an existing one, which is how a shadow comes
// to look like its model. Null when there is nobody to copy, for instance no rival on the map.
template <class T>
GameObject* MakeFighter(const Character* like, GameObject* parent, const glm::vec3& place,
                        const glm::quat& rotation) {
  return like ? CreateFighter<T>(like->object->name, parent, place, rotation)->object : nullptr;
}

// A fighter carries the effect that ends it. A clone looks like its hero.
GameObject* MakeSummon(bool isClone, bool isRivals, GameObject* parent, const glm::vec3& place,
                       const glm::quat& rotation) {
  // Without a map there are no summons at all, and the caller gets null without a warning.
  auto* map = CurrentMap();
  if (!map) return nullptr;
  const Character* hero = Battle::PlayersHero();
  // The rival is tested first, so a rival's summon is a shadow of the rival's hero whichever of
  // the two summoning skills was cast.
  GameObject* object =
      isRivals  ? MakeFighter<MonsterHeroShadow>(map->remoteHero.get(), parent, place, rotation)
      : isClone ? MakeFighter<HeroShadow>(hero, parent, place, rotation)
                : CreateFighter<HeroPartner>("Skull", parent, place, rotation)->object;
  // Follows the skill and not the fighter made, so it is also true for a rival's shadow raised by
  // 10202.
  if (object) object->Add<InGameSkillEffectSummon>()->isClone = isClone;
  return object;
}

}  // namespace

// Cuts the path down to a key of the table, step by step.
// InGame/SkillEffect/Skill_Shadow_10104_c_R becomes Shadow_10104_c_R, then 10104_c_R, then 10104_c
// with the rival noted, and at last 10104, since 10104_c has no row. The order of these cuts
// matters.
GameObject* CreateEffect(const std::string& path, GameObject* parent, const glm::vec3& place,
                         const glm::quat& rotation) {
  // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole path is the name.
  const std::string name = path.substr(path.rfind('/') + 1);
  if (name.starts_with("Projectile_"))
    return MakeProjectile(name, path.starts_with("Heroes/"), parent, place, rotation);
  // The Monkey names hold no number and have rows in kTemplates, so they must pass by the
  // companions.
  if (name.starts_with("Skill_HERO_") && !name.starts_with("Skill_HERO_Monkey_"))
    return MakeCompanionEffect(name, parent, place, rotation);
  // Drops all up to the first underscore. A name without one stays whole by the same wrap to 0, so
  // Teleport is found as it is.
  std::string id = name.substr(name.find('_') + 1);
  if (id.starts_with("Shadow_")) id = id.substr(7);
  const bool isRivals = id.ends_with("_R");
  // The rival's mark has to go before the collection mark is looked for, as it stands behind it.
  if (isRivals) id.resize(id.size() - 2);
  const bool isCollection = id.ends_with("_c");
  // The full key is tried first, so a collection form can be given a row of its own just by adding
  // it.
  auto found = kTemplates.find(id);
  // Shortens id itself and not only the key, since the comparisons with 10203 and 10201 below rely
  // on the plain number.
  if (found == kTemplates.end() && isCollection)
    found = kTemplates.find(id = id.substr(0, id.size() - 2));
  if (found == kTemplates.end()) {
    LogWarning("no effect %s", path.c_str());
    return nullptr;
  }
  const Template& from = found->second;
  GameObject* object;
  // Summoning rows are known by their function. They skip the look and the upright turn, and the
  // fighter gets the rotation as it was given.
  if (from.add == Add<InGameSkillEffectSummon>) {
    object = MakeSummon(id == "10202", isRivals, parent, place, rotation);
    if (!object) return nullptr;
  } else {
    object = GameObject::Create(name, parent, false);
    object->SetPosition(place);
    // Effects stand upright, whichever way their caster leans.
    const glm::vec3 ahead = rotation * glm::vec3(0, 0, 1);
    // Only the level part of the direction counts: a caster facing (0, 0.6, 0.8) gives (0, 0,
    // 0.8), straight along z.
    object->SetRotation(LookRotation({ahead.x, 0, ahead.z}));
    AddLook(object, from.look);
    // Rows without a component get one that removes the object when its particles are done.
    if (from.add)
      from.add(object);
    else
      object->Add<EffectEnd>();
  }
  if (auto* strike = object->Get<InGameSkillEffectStrike>()) {
    strike->kind = from.strike;
    // The collection form of 10203 loses its delay of 2 seconds and its opening numbers. This
    // changes the copy in the effect, not the shared row.
    if (isCollection && id == "10203") strike->kind.delay = 0, strike->kind.opening = {};
    // Here the range grows from 4.5 to 5.5, and openingRange is given the plain 4.5.
    if (isCollection && id == "10201") strike->kind.openingRange = 4.5f, strike->kind.range = 5.5f;
  }
  if (auto* effect = object->Get<InGameSkillEffect>()) {
    // Some collection forms have a sound of their own, ten further on.
    const int number = std::atoi(id.c_str());
    // 10003_c asks for sfx_Skill_10013 and, if there is no such sound, for sfx_Skill_10003 below.
    // A key without leading digits, such as heal, counts as 0.
    auto sound = isCollection ? EnumParse<SoundFX>("sfx_Skill_" + std::to_string(number + 10))
                              : std::nullopt;
    if (!sound) sound = EnumParse<SoundFX>("sfx_Skill_" + std::to_string(number));
    effect->soundFx = sound.value_or(SoundFX::NONE);
  }
  object->SetActive(true);
  return object;
}
