/*
 * Tracks how far each place of a set has been collected and turns that into bonuses. The plain
 * getters use the current Lv(), while the ByLv forms take a level, so another one can be shown
 * without changing the record.
 */
#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/EquipmentRows.h"

// One equipment set in the collection book.
struct CollectionData : SpecRecord<CollectionMetaData> {
  int id = 0;
  int rCount = 0;  // the level last rewarded
  // What was collected for each place: weapon, sub-weapon, head, body, gloves, shoes, accessories.
  int w = 0, s = 0, h = 0, b = 0, g = 0, ss = 0, a1 = 0, a2 = 0;

  CollectionData() = default;
  explicit CollectionData(const CollectionMetaData* row);

  // The weakest place sets the level: seven places at 3 and one at 2 give 2, shown as 3 by
  // DisplayLv(). One place at 0 keeps the level, and with it every bonus, at 0.
  int Lv() const { return std::min({w, s, h, b, g, ss, a1, a2}); }
  int DisplayLv() const { return Lv() + 1; }

  int Atk() const { return AtkByLv(Lv()); }
  float AtkSpeed() const { return AtkSpeedByLv(Lv()); }
  int Defese() const { return DefeseByLv(Lv()); }
  double DamageReduce() const { return DamageReduceByLv(Lv()); }
  float CriRate() const { return CriRateByLv(Lv()); }
  float CriPower() const { return CriPowerByLv(Lv()); }
  int Hp() const { return HpByLv(Lv()); }
  int HpHeal() const { return HpHealByLv(Lv()); }
  int Mana() const { return ManaByLv(Lv()); }
  float ManaHeal() const { return ManaHealByLv(Lv()); }
  float Move() const { return MoveByLv(Lv()); }

  int AtkByLv(int lv) const;
  float AtkSpeedByLv(int lv) const;
  int DefeseByLv(int lv) const;
  double DamageReduceByLv(int lv) const;
  float CriRateByLv(int lv) const;
  float CriPowerByLv(int lv) const;
  int HpByLv(int lv) const;
  int HpHealByLv(int lv) const;
  int ManaByLv(int lv) const;
  float ManaHealByLv(int lv) const;
  float MoveByLv(int lv) const;

  void UpdateSpecData();

  // metaData is left out, so call UpdateSpecData after reading and before asking for bonuses.
  FIELDS(CollectionData, id, rCount, w, s, h, b, g, ss, a1, a2)
};
