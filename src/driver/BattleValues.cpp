/*
 * Makes a running battle readable, and in part steerable, by name through the Driver.
 * RegisterBattleValues hands over the commands and value groups; their functions look up
 * InGameManager at each call, so they may be asked before, during and after a battle. A value that
 * can't be given is an empty optional. A command returns an empty string when it is accepted and a
 * message when it isn't.
 */
#include "driver/BattleValues.h"

#include "battle/companions/Heroes.h"
#include "battle/monsters/MonsterRaid.h"
#include "engine/app/Driver.h"
#include "engine/json/Json.h"
#include "ingame/InGameManager.h"

namespace {

using Value = std::optional<std::string>;

Value HeroValue(std::string_view name) {
  const auto* game = InGameManager::Instance();
  const Hero* hero = game ? game->hero.get() : nullptr;
  // Without a hero alive is answered with false, so it can be polled at any time; the other names
  // have no value then.
  if (!hero || !hero->heroData) return name == "alive" ? Value("false") : Value();
  const HeroData& data = *hero->heroData;
  if (name == "alive") return hero->state != CharacterState::DEAD ? "true" : "false";
  if (name == "curHp") return data.curHp.str();
  if (name == "maxHp") return data.maxHp.str();
  if (name == "atk") return data.GetAtk().str();
  if (name == "mana") return ToJson(data.curMana);
  if (name == "state") return std::string(EnumName(hero->state));
  if (name == "companions") return std::to_string(hero->currentHeroes().size());
  if (name == "x") return ToJson(hero->Position().x);
  if (name == "z") return ToJson(hero->Position().z);
  return {};
}

Value GameValue(std::string_view name) {
  const auto* game = InGameManager::Instance();
  if (!game) return {};
  const MapManager* map = game->mapManager.get();
  if (name == "type") return game->mode.name;
  // Answered before the map is tested, so a script waiting for the battle reads false rather than
  // nothing while the map is still missing.
  if (name == "ready") return map && map->isMapSettingComplete && game->hero ? "true" : "false";
  if (name == "pause") return game->isPause ? "true" : "false";
  if (!map) return {};
  // Two names for the same number.
  if (name == "wave" || name == "kills") return std::to_string(map->run.kills);
  if (name == "target") return std::to_string(map->run.target);
  if (name == "progress") return ToJson(map->GetStageProgressRate());
  if (name == "boss") return map->bossMonster ? "true" : "false";
  if (name == "rages") return std::to_string(map->run.rages);
  return {};
}

// cast 10101: the hero's skill, free of charge. Without a number the companions cast theirs.
std::string Cast(const Driver::Words& words) {
  auto* game = InGameManager::Instance();
  Hero* hero = game ? game->hero.get() : nullptr;
  if (!hero) return "there is no hero";
  // atoi turns a word that isn't a number into 0, which is then passed on as the skill.
  if (words.size() > 1)
    return hero->ActionSkill(std::atoi(words[1].c_str()), true) ? "" : "it can't be cast now";
  // A copy, so the loop doesn't depend on the hero's own list while skills are running. Companions
  // without a target are skipped, and the command succeeds even if none of them casts.
  const auto companions = hero->currentHeroes();
  for (const auto& companion : companions)
    if (companion && companion->Target()) companion->ActionLeaderSkill();
  return "";
}

// dragon 0: from now on it draws that attack, as 1 and 2; dragon -1: by chance again.
std::string SteerDragon(const Driver::Words& words) {
  auto* game = InGameManager::Instance();
  auto* map = game ? game->mapManager.get() : nullptr;
  // The cast gives null for a boss of another kind, which ends in the same message as having no
  // boss.
  auto* dragon = map ? dynamic_cast<MonsterRaid*>(map->bossMonster.get()) : nullptr;
  if (!dragon || words.size() < 2) return "it needs a dragon and a number";
  dragon->cheatChangeAttackState = std::atoi(words[1].c_str());
  return "";
}

}  // namespace

void RegisterBattleValues() {
  Driver::AddCommand("dragon", SteerDragon);
  Driver::AddCommand("cast", Cast);
  Driver::AddValue("hero", HeroValue);
  Driver::AddValue("game", GameValue);
  Driver::AddValue("fighters", [](std::string_view) -> Value {
    const auto* game = InGameManager::Instance();
    if (!game) return {};
    // The hero counts as one beside his companions: with 3 companions and 10 monsters the answer
    // is 14. Without a hero just the monsters count.
    const size_t own = game->hero ? 1 + game->hero->currentHeroes().size() : 0;
    return std::to_string(own + (game->mapManager ? game->mapManager->monsters.size() : 0));
  });
}
