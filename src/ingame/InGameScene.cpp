/*
 * Builds the object tree the battle runs in and describes the objects it takes from pools.
 * BuildInGame makes the "Battle" root, uses or adds the camera and pool managers, appends the
 * entries of BattlePools to the pool manager, then gives InGameManager its map parent, two cameras
 * and light. Each pool entry carries a factory that creates one object, adds its state component
 * and lets a fill function hang figures and particle effects below it.
 */
#include "ingame/InGameScene.h"

#include "battle/effects/CameraManager.h"
#include "battle/effects/InGameAttached.h"
#include "battle/effects/InGameDamage.h"
#include "battle/effects/WorldText.h"
#include "battle/hero/HeroFollower.h"
#include "battle/hero/HeroSpawn.h"
#include "data/spec/LanguageManager.h"
#include "engine/render/Camera.h"
#include "engine/render/Model.h"
#include "engine/render/ParticleSystem.h"
#include "engine/storage/Files.h"
#include "ingame/InGameDrops.h"
#include "ingame/InGameManager.h"

namespace {

// The name serves twice, as the object's name and as the path of its recipe: "Appear" loads
// "effects/Appear". A caller that needs another object name has to set it afterwards.
GameObject* AddEffect(GameObject* parent, const std::string& name, Color tint = {}) {
  auto* object = GameObject::Create(name, parent);
  auto* particles = object->Add<ParticleSystem>();
  particles->recipe = ParticleRecipe::Load("effects/" + name);
  particles->tint = tint;
  return object;
}

// Looks for the .glb before instantiating it, and puts an empty object of the same name in place
// of an absent figure. Callers can therefore store the result and hang it in their tables without
// a null check.
GameObject* AddFigure(GameObject* parent, const std::string& name, float scale = 1) {
  auto* figure = Files::HasResource("figures/" + name + ".glb")
                     ? Instantiate("figures/" + name, parent)
                     : nullptr;
  // Also catches an Instantiate that gave null. The scale is not applied on this path.
  if (!figure) return GameObject::Create(name, parent);
  figure->SetLocalScale(glm::vec3(scale));
  return figure;
}

// T has to be written out at the call: it can't be deduced from a lambda, but once it is given the
// lambda converts to std::function<void(T*)>.
template <class T>
PoolInfo MakePool(PoolObjectType type, int size, std::function<void(T*)> fill) {
  // The factory is called after this function has returned, so it owns its copy of the name and
  // the moved fill. The component is added before fill runs, because fill reaches the object
  // through it.
  return {type,
          [name = std::string(EnumName(type)), fill = std::move(fill)] {
            auto* object = GameObject::Create(name, nullptr, false);
            fill(object->Add<T>());
            return object;
          },
          size};
}

// What a case doesn't name keeps the default of DamageStyle: KR changes only the word's size, TC
// and SC also take the full-width mark, and other languages change nothing.
DamageStyle StyleOf(Language language) {
  switch (language) {
    case Language::KR:
      return {.word = 0.62f};
    case Language::TC:
      return {.word = 0.72f, .mark = "！"};
    case Language::SC:
      return {.word = 0.68f, .mark = "！"};
    default:
      return {};
  }
}

// Grades 1 to 5, as everywhere on the screens.
constexpr uint32_t kGrades[] = {0xCFD6E2, 0x9CEC8C, 0x8FC4FF, 0xD49CFF, 0xFFE27A};

}  // namespace

// Damage numbers get a pool of 12, the two kinds of drops 4 each, and the rest 1. The braced list
// is copied into the vector, so whatever a factory captures must be copyable.
std::vector<PoolInfo> BattlePools() {
  using enum PoolObjectType;
  // The inner lambda is generic, so one maker serves state types that differ. It keeps `effect` as
  // a bare pointer, which is sound for string literals but not for a temporary string.
  const auto attached = [](const char* effect, uint32_t tint) {
    return [effect, tint](auto* state) { AddEffect(state->object, effect, Color::Hex(tint)); };
  };
  return {
      MakePool<HeroSpawn>(game_show_hero, 1,
                          [](HeroSpawn* spawn) {
                            auto* door = AddFigure(spawn->object, "Door");
                            door->name = "Door";
                            // "Challenge" is listed twice, once for its portal and once for the
                            // door, so the two share a key.
                            spawn->looks = {
                                {"Stage", AddFigure(spawn->object, "Portal")},
                                {"Dungeon", AddFigure(spawn->object, "Portal_Dungeon")},
                                {"Challenge", AddFigure(spawn->object, "Portal_Challenge")},
                                {"Challenge", door}};
                            AddEffect(spawn->object, "Appear");
                          }),
      MakePool<HeroSpawn>(game_switch_hero, 1,
                          [](HeroSpawn* spawn) { AddEffect(spawn->object, "Appear"); }),
      MakePool<AnimationPoolObject>(game_show_soul, 1,
                                    [](AnimationPoolObject* soul) {
                                      AddEffect(soul->object, "Appear", Color::Hex(0xC79BFF));
                                    }),
      MakePool<InGameDamage>(
          game_show_damage, 12,
          [style = StyleOf(LanguageManager::CurrentLanguage())](InGameDamage* number) {
            number->text = number->object->Add<WorldText>();
            number->style = style;
          }),
      MakePool<InGameDropEquipment>(
          game_equip_drop, 4,
          [](InGameDropEquipment* drop) {
            // Slot i holds the type that comes i after WEAPON, so slot 0 is the weapon itself.
            // Reordering EquipmentType changes which figure lies in which slot, and the figure's
            // file name follows EnumName.
            for (size_t i = 0; i < drop->looks.size(); ++i)
              drop->looks[i] =
                  AddFigure(drop->object, "Drop_" + std::string(EnumName(static_cast<EquipmentType>(
                                                        ToInt(EquipmentType::WEAPON) + int(i)))));
            drop->spiritObj = AddFigure(drop->object, "Soul");
            // Slot 0 takes the colour of grade 1. gradeFx must not be longer than kGrades, which
            // has five colours.
            for (size_t i = 0; i < drop->gradeFx.size(); ++i)
              drop->gradeFx[i] = AddEffect(drop->object, "Shine", Color::Hex(kGrades[i]));
          }),
      MakePool<InGameDropSoul>(game_soul_drop, 4,
                               [](InGameDropSoul* drop) {
                                 // Both holders carry the same figure. The boss's size of 1.8 sits
                                 // on the figure, so the holder that the drop keeps stays
                                 // unscaled.
                                 auto* normal = GameObject::Create("Normal", drop->object);
                                 auto* boss = GameObject::Create("Boss", drop->object);
                                 AddFigure(normal, "Soul");
                                 AddFigure(boss, "Soul", 1.8f);
                                 drop->normalObj = normal;
                                 drop->bossObj = boss;
                               }),
      MakePool<InGameAttachedCurse>(game_attached_curse, 1, attached("Stunned", 0xC79BFF)),
      MakePool<InGameAttached>(game_attached_boss_rage, 1, attached("Burning", 0xFF7A5A)),
      MakePool<InGameAttachedRebirthBuff>(game_rebirth_buff, 1,
                                          [](InGameAttachedRebirthBuff* buff) {
                                            // Pushed in order of grade, so buffList[0] is grade 1
                                            // and named "1". AddEffect would have left all five
                                            // with the name "Aura".
                                            for (size_t i = 0; i < std::size(kGrades); ++i) {
                                              auto* look = AddEffect(buff->object, "Aura",
                                                                     Color::Hex(kGrades[i]));
                                              look->name = std::to_string(i + 1);
                                              buff->buffList.push_back(look);
                                            }
                                          }),
      MakePool<InGameAttachedPoison>(game_attached_poison, 1, attached("Burning", 0x7AE07A)),
      MakePool<InGameAttachedFrozen>(game_attached_frozen, 1, attached("Frost", 0xFFFFFF)),
      MakePool<InGameSkillEffectShield>(game_attached_shield, 1, attached("Shine", 0x8FC4FF)),
  };
}

// Meant to run once for a scene: a further call would append the whole pool list again and add
// another InGameManager.
void BuildInGame() {
  auto* root = GameObject::Create("Battle");
  // A manager that is there already is kept, as with the pools below, and no second one is added.
  if (!CameraManager::Instance()) root->Add<CameraManager>();
  auto* pools = ObjectPoolManager::Instance();
  if (!pools) pools = root->Add<ObjectPoolManager>();
  for (auto& pool : BattlePools()) pools->poolInfo.push_back(std::move(pool));
  auto* game = root->Add<InGameManager>();
  game->mapParent = GameObject::Create("Maps", root);
  // On the road there is more below him than the skills.
  game->cam1 = HeroFollower::MakeCamera("Camera 1", root, 46, 40, 0, 0);
  // The numbers are distance, pitch, yaw and ahead. This camera stands 2 farther off than the
  // first and is pitched 14 degrees more.
  game->cam2 = HeroFollower::MakeCamera("Camera 2", root, 48, 54, 0, 0);
  // The light shares its object with the follower, so whatever moves the object moves the light
  // too.
  auto* light = GameObject::Create("Light", root);
  light->Add<HeroFollower>();
  game->pinLight = light->Add<PointLight>();
}
