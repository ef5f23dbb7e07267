/*
 * Fills a record with the player's own hero: worn items, stats, skills, runes and companions.
 * Copy() reads the hero's chosen slots, while SetDump() puts a fixed identity and items over the
 * current stats, skills and runes. Both use the same helpers, which replace the lists they fill,
 * so a record can be filled again.
 */
#include "data/records/RemoteHeroData.h"

#include "data/spec/NumberConst.h"
#include "network/NetworkManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

// Records without a spec row are passed over, so callers may read metaData of what they get.
template <class T>
std::shared_ptr<T> ById(const std::vector<std::shared_ptr<T>>& records, int id) {
  for (const auto& record : records)
    if (record->id == id && record->metaData) return record;
  return nullptr;
}

// Turns an eId into the item's id; 0 when no item has it.
int WornRow(int eId) {
  for (const auto& item : Data().Equipments())
    if (item->eId == eId) return item->id;
  return 0;
}

}  // namespace

RemoteHeroData& RemoteHeroData::Copy() {
  const UserData& user = *Data().GetUserData();
  uid = user.uid;
  nick = user.nickName;
  lv = user.level;
  attr = StatCalculator::GetAttr();
  server = NetworkManager::Instance() ? NetworkManager::Instance()->Server() : 0;

  const HeroInfoData& hero = *Data().GetHeroInfoData();
  w = WornRow(hero.weapon);
  s = WornRow(hero.sub);
  h = WornRow(hero.head);
  b = WornRow(hero.body);
  g = WornRow(hero.gloves);
  ss = WornRow(hero.shoes);
  a1 = WornRow(hero.acc1);
  a2 = WornRow(hero.acc2);

  CopyStats();
  CopySkills(Data().GetSkillList(hero.dsSlot), true);
  CopyRunes(Data().GetRuneList(hero.drSlot));
  heroesList = {};
  // Empty places are skipped, so the list closes up and positions need not match the slot.
  for (int id : Data().GetHeroesList(hero.dhSlot))
    if (auto companion = id == 0 ? nullptr : ById(Data().heroes, id))
      heroesList.push_back(std::make_shared<HeroesData>(companion));
  skinId = Data().GetCurrentSkin();

  msst = std::make_shared<HeroesMasteryStatus>(MasteryData::presetId, Data().Masteries());
  // The status was built just above, so these additions do not pile up over several calls. The
  // bonus already includes 1: an option of 0.2 adds 1.2.
  msst->atk += StatCalculator::GetBonusHeroesAtk();
  msst->rdcCT += StatCalculator::additionalHeoresSkillReset;
  return *this;
}

float RemoteHeroData::GetRuneStatByID(int id) const {
  for (const auto& rune : runes)
    if (rune && rune->id == id) return rune->DamageRate();
  return 0;
}

// Leaves server, accessories, skin, companions and msst as they were.
void RemoteHeroData::SetDump() {
  uid = 1;
  nick = "DUMP";
  lv = 10;
  attr = 1000;
  h = 13303, w = 13003, s = 13103, b = 13203, g = 13403, ss = 13503;
  CopyStats();
  CopySkills(Data().GetCurrentSkillList(), false);
  CopyRunes(Data().GetCurrentRuneList());
}

void RemoteHeroData::CopyStats() {
  atk = Data().GetHeroAtk(false);
  def = Data().GetHeroDefense(false);
  hp = Data().GetHeroHp(false);
  heal = Data().GetHeroHeal(false);
  criPower = Data().GetHeroCriticalPower(false);
  mana = Data().GetHeroMana();
  manaHeal = Data().GetHeroManaHeal();
  aSpeed = Data().GetHeroAtkSpeed(1.0, true);
  speed = NumberConst::DEFAULT_MOVE_SPEED;
  criRate = Data().GetHeroCriticalRate(true);
  superCriRate = Data().GetHeroSuperCriticalRate(true);
  ultraCriRate = Data().GetHeroUltraCriticalRate(true);
  hyperCriRate = Data().GetHeroHyperCriticalRate();
  dr = Data().GetHeroDamageReduce(true);
  bossAtkRate = Data().GetBonusBossAtkRate();
  avoidHitRate = Data().GetAvoidHitRate();
}

void RemoteHeroData::CopySkills(const std::vector<int>& ids, bool withCollectionForm) {
  skills = {};
  for (int id : ids) {
    const auto own = id == 0 ? nullptr : ById(Data().Skills(), id);
    if (!own) continue;
    auto copy = std::make_shared<SkillData>(own->metaData);
    // Set before the copy goes to the cooldown lookup, so that the flag is in place there.
    if (withCollectionForm) copy->isCollectionSkill = own->isCollectionSkill;
    // A spec cool of 10 with a factor of 0.8 is stored as 8; the player's own skill is not written
    // to.
    copy->cool = own->metaData->cool * Data().GetCooldownBuffBySkillID(copy);
    copy->typeDRate = StatCalculator::GetSkillDamageRateByType(own->metaData->type, true);
    copy->lv = own->lv;
    skills.push_back(std::move(copy));
  }
}

void RemoteHeroData::CopyRunes(const std::vector<int>& ids) {
  runes = {};
  // These are the player's own rune objects, not copies as the skills are, so later changes to
  // them show here.
  for (int id : ids)
    if (auto rune = id < 1 ? nullptr : ById(Data().Runes(), id)) runes.push_back(std::move(rune));
}
