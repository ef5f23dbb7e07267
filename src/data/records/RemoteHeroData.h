/*
 * Describes a hero in one self-contained record. The combat figures are stored as finished values
 * beside the skills, runes, companions and mastery bonuses, so a reader needn't work them out from
 * the lists.
 */
#pragma once

#include <memory>

#include "data/records/HeroesData.h"
#include "data/records/HeroesMasteryStatus.h"
#include "data/records/RuneData.h"
#include "data/records/SkillData.h"

// A player's hero as others meet it.
struct RemoteHeroData {
  int uid = 0;
  NullableString nick;
  int lv = 0;
  BigInteger attr;
  int server = 0, h = 0, w = 0, s = 0, b = 0, g = 0, ss = 0, a1 = 0, a2 = 0;
  // The lists hold shared pointers, so a plain copy of this struct refers to the same skill, rune
  // and companion objects as the original.
  NullableList<std::shared_ptr<SkillData>> skills;
  NullableList<std::shared_ptr<RuneData>> runes;
  NullableList<std::shared_ptr<HeroesData>> heroesList;
  BigInteger atk, def, hp, heal;
  int mana = 0, manaHeal = 0;
  double aSpeed = 0;
  float speed = 0;
  double criPower = 0;
  float criRate = 0;
  double superCriRate = 0, ultraCriRate = 0, hyperCriRate = 0;
  float bossAtkRate = 0, avoidHitRate = 0;
  double dr = 0;
  int skinId = 0;
  // Null until it is assigned, unlike the figures above, which start at 0.
  std::shared_ptr<HeroesMasteryStatus> msst;

  RemoteHeroData& Copy();  // of the player's own state
  float GetRuneStatByID(int id) const;
  void SetDump();  // a stand-in with the player's stats

  FIELDS(RemoteHeroData, uid, nick, lv, attr, server, h, w, s, b, g, ss, a1, a2, skills, runes,
         heroesList, atk, def, hp, heal, mana, manaHeal, aSpeed, speed, criPower, criRate,
         superCriRate, ultraCriRate, hyperCriRate, bossAtkRate, avoidHitRate, dr, skinId, msst)

 private:
  void CopyStats();
  void CopySkills(const std::vector<int>& ids, bool withCollectionForm);
  void CopyRunes(const std::vector<int>& ids);
};
