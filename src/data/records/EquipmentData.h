#pragma once

#include "data/records/SpecRecord.h"
#include "data/spec/EquipmentRows.h"

// An owned piece of equipment.
struct EquipmentData : SpecRecord<EquipmentNewMetaData> {
  int id = 0;   // the row
  int eId = 0;  // this very item
  int lv = 1, exp = 0;
  float ext = 0;  // how well it can be extracted; 0: not analysed
  int e = 0;      // enhancements
  int ef = 0;     // failures since the last success
  int a1 = 0, a2 = 0, a3 = 0, a4 = 0, a5 = 0, a6 = 0;  // options of the old layout
  int version = 0;                                     // 0: the old layout
  NullableList<int> a, b, c;                           // options of the three presets
  int presetId = 0;
  bool l = false;                                  // locked
  NullableList<int> ls, ls2, ls3;                  // locked options of the presets
  bool isNew = false;                              // since the player last looked
  ExtractGrade extractGrade = ExtractGrade::None;  // only of essences

  EquipmentData() = default;
  explicit EquipmentData(const EquipmentNewMetaData* row);
  virtual ~EquipmentData() = default;

  bool IsLocked() const { return l; }
  bool IsUntouched() const { return !l && e == 0 && lv == 1 && exp == 0; }  // as it was found
  double Atk() const;
  float AtkSpeed() const;
  double Defese() const;
  double DamageReduce() const;
  float CriRate() const;
  float CriPower() const;
  double Hp() const;
  double HpHeal() const;
  int Mana() const;
  float ManaRate() const;

  void UpdateSpecData();
  bool TryConvertNewVertion();
  int GetRequiredLvUpCoin() const;

  FIELDS(EquipmentData, id, eId, lv, exp, ext, e, ef, a1, a2, a3, a4, a5, a6, version, a, b, c,
         presetId, l, ls, ls2, ls3)

 private:
  template <class T>
  T Scaled(T base, float perEnhancement, float perLevel) const;
};
