#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/json/Enum.h"
#include "foundation/core/GameObjectSingleton.h"
#include "foundation/core/Pool.h"

ENUM(PoolObjectType, int, NONE = 0, game_show_hero = 101, game_switch_hero = 102,
     game_show_damage = 111, game_show_soul = 112, game_equip_drop = 121, game_soul_drop = 122,
     game_attached_curse = 131, game_attached_boss_rage = 141, game_rebirth_buff = 151,
     game_attached_poison = 161, game_attached_frozen = 171, game_attached_shield = 181)
ENUM(UIPoolObjectType, int, NONE = 0, ui_coin_fx = 101, ui_jewel_fx, ui_equip_fx, ui_time_fx,
     ui_stone_fx, ui_forest_fx, ui_frozen_fx, ui_spring_fx, ui_coin_get = 111, ui_jewel_get,
     ui_equip_get, ui_time_get, ui_stone_get, ui_forest_get, ui_frozen_get, ui_spring_get)
ENUM(MonsterPoolObjectType, int, monster_frozen_normal = 70101, monster_frozen_speed = 70102,
     monster_frozen_range = 70103, monster_frozen_boss = 70201)
ENUM(SpiritCharacterSpringPoolObjectType, int, monster_spring_tier1 = 70101, monster_spring_tier2,
     monster_spring_tier3, monster_spring_tier4, monster_spring_tier5)

// A pool to be made: what of, how many at first, and whether it may grow.
template <class Type>
struct PoolInfoOf {
  Type poolType;
  PoolPrefab prefab;
  int poolSize = 0;
  bool fixedSize = false;
};
using PoolInfo = PoolInfoOf<PoolObjectType>;
using UIPoolInfo = PoolInfoOf<UIPoolObjectType>;
using MonsterPoolInfo = PoolInfoOf<MonsterPoolObjectType>;
using SpiritCharacterSpringPoolInfo = PoolInfoOf<SpiritCharacterSpringPoolObjectType>;

// Objects that come and go all the time, kept in pools by name. Stands in the main scene, as its
// copies do.
class ObjectPoolManager : public GameObjectSingleton<ObjectPoolManager> {
 public:
  // Made at the end of the manager's first frame; the scene fills these lists.
  std::vector<PoolInfo> poolInfo;
  std::vector<UIPoolInfo> uiPoolInfo;

  // Null when there is no such pool or none left in it.
  template <engine::NamedEnum Type>
  GameObject* GetObjectFromPool(Type type, const glm::vec3& position,
                                std::optional<glm::quat> rotation = {}) {
    return GetObjectFromPool(std::string(engine::EnumName(type)), position, rotation);
  }
  GameObject* GetObjectFromPool(const std::string& name, const glm::vec3& position,
                                std::optional<glm::quat> rotation = {});

  void ReturnObjectToPool(GameObject* object, GameObject* parent = nullptr);
  void ReturnObjectToPool(GameObject* object, float delay);  // after that much game time

  // At once; a pool of the same name is replaced.
  template <class Type>
  void AddCustomPool(const PoolInfoOf<Type>& info, GameObject* parent = nullptr) {
    std::string name(engine::EnumName(info.poolType));
    poolDictionary[name] =
        std::make_unique<Pool>(name, info.prefab, info.poolSize, info.fixedSize, parent);
  }

  bool IsPoolReady() const { return isPoolReady; }

  void Start() override;

 private:
  Routine CreatePools();
  Routine ReturnLater(Ref<GameObject> object, float delay);

  std::map<std::string, std::unique_ptr<Pool>, std::less<>> poolDictionary;
  bool isPoolReady = false;
};
