#include "data/records/RemoteHeroData.h"

#include "data/spec/NumberConst.h"
#include "network/NetworkManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

template <class T>
std::shared_ptr<T> ById(const std::vector<std::shared_ptr<T>>& records, int id) {
  for (const auto& record : records)
    if (record->id == id && record->metaData) return record;
  return nullptr;
}

int WornRow(int eId) {
  for (const auto& item : DataManager::Instance()->Equipments())
    if (item->eId == eId) return item->id;
  return 0;
}

}  // namespace

RemoteHeroData& RemoteHeroData::Copy() {
  DataManager* data = DataManager::Instance();
  const UserData& user = *data->GetUserData();
  uid = user.uid;
  nick = user.nickName;
  lv = user.level;
  attr = StatCalculator::GetAttr();
  server = NetworkManager::Instance() ? NetworkManager::Instance()->Server() : 0;

  const HeroInfoData& hero = *data->GetHeroInfoData();
  w = WornRow(hero.weapon);
  s = WornRow(hero.sub);
  h = WornRow(hero.head);
  b = WornRow(hero.body);
  g = WornRow(hero.gloves);
  ss = WornRow(hero.shoes);
  a1 = WornRow(hero.acc1);
  a2 = WornRow(hero.acc2);

  CopyStats();
  CopySkills(data->GetSkillList(hero.dsSlot), true);
  CopyRunes(data->GetRuneList(hero.drSlot));
  heroesList = {};
  for (int id : data->GetHeroesList(hero.dhSlot))
    if (auto companion = id == 0 ? nullptr : ById(data->heroes, id))
      heroesList.push_back(std::make_shared<HeroesData>(companion));
  skinId = data->GetCurrentSkin();

  msst = std::make_shared<HeroesMasteryStatus>(MasteryData::presetId, data->Masteries());
  msst->atk += StatCalculator::GetBonusHeroesAtk();
  msst->rdcCT += StatCalculator::additionalHeoresSkillReset;
  return *this;
}

float RemoteHeroData::GetRuneStatByID(int id) const {
  for (const auto& rune : runes)
    if (rune && rune->id == id) return rune->DamageRate();
  return 0;
}

void RemoteHeroData::SetDump() {
  uid = 1;
  nick = "DUMP";
  lv = 10;
  attr = 1000;
  h = 13303, w = 13003, s = 13103, b = 13203, g = 13403, ss = 13503;
  CopyStats();
  CopySkills(DataManager::Instance()->GetCurrentSkillList(), false);
  CopyRunes(DataManager::Instance()->GetCurrentRuneList());
}

void RemoteHeroData::CopyStats() {
  const DataManager* data = DataManager::Instance();
  atk = data->GetHeroAtk(false);
  def = data->GetHeroDefense(false);
  hp = data->GetHeroHp(false);
  heal = data->GetHeroHeal(false);
  criPower = data->GetHeroCriticalPower(false);
  mana = data->GetHeroMana();
  manaHeal = data->GetHeroManaHeal();
  aSpeed = data->GetHeroAtkSpeed(1.0, true);
  speed = NumberConst::DEFAULT_MOVE_SPEED;
  criRate = data->GetHeroCriticalRate(true);
  superCriRate = data->GetHeroSuperCriticalRate(true);
  ultraCriRate = data->GetHeroUltraCriticalRate(true);
  hyperCriRate = data->GetHeroHyperCriticalRate();
  dr = data->GetHeroDamageReduce(true);
  bossAtkRate = data->GetBonusBossAtkRate();
  avoidHitRate = data->GetAvoidHitRate();
}

void RemoteHeroData::CopySkills(const std::vector<int>& ids, bool withCollectionForm) {
  DataManager* data = DataManager::Instance();
  skills = {};
  for (int id : ids) {
    const auto own = id == 0 ? nullptr : ById(data->Skills(), id);
    if (!own) continue;
    auto copy = std::make_shared<SkillData>(own->metaData);
    if (withCollectionForm) copy->isCollectionSkill = own->isCollectionSkill;
    copy->cool = own->metaData->cool * data->GetCooldownBuffBySkillID(copy);
    copy->typeDRate = StatCalculator::GetSkillDamageRateByType(own->metaData->type, true);
    copy->lv = own->lv;
    skills.push_back(std::move(copy));
  }
}

void RemoteHeroData::CopyRunes(const std::vector<int>& ids) {
  runes = {};
  for (int id : ids)
    if (auto rune = id < 1 ? nullptr : ById(DataManager::Instance()->Runes(), id))
      runes.push_back(std::move(rune));
}
