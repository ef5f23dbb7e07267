/*
 * Declares a damage meter, one row per fighter. Damage comes in through the three Acc methods,
 * each of which hands Accumulate an index that tells whose damage it is, and the rows keep their
 * own sums under that index. The meter holds the totals over all rows, so a row has to be given
 * the total and the tick count from outside through UpdateData.
 */
#pragma once

#include <vector>

#include "engine/engine.h"
#include "engine/math/BigInteger.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine
struct HeroesMetaData;

// One fighter's row of the damage meter.
class DpsItem : public Component {
 public:
  void SetData();                            // the player's hero
  void SetSpringData();                      // the spring's spirits
  void SetData(const HeroesMetaData& data);  // a companion
  void AccumulateDamage(const BigInteger& damage) { accDamage += damage; }
  void ResetDamage() { accDamage = 0; }
  void UpdateData(const BigInteger& totalDamage, int tickCount);
  int MetaIndex() const { return index; }  // 0 the hero, 1 the spirits, else the companion's id
  const BigInteger& AccDamage() const { return accDamage; }
  const BigInteger& DisplayDamage() const { return displayDamage; }
  float GuageRate() const { return rate; }

  void Tick() override;

  Ref<Image> iconImage, sliderImage;
  Ref<Slider> slider;
  Ref<Text> text;

 private:
  void SetIcon(int newIndex, const std::string& icon);

  int index = 0;
  // accDamage is the running sum since the last ResetDamage; displayDamage is held apart from it,
  // so adding damage leaves the shown number alone.
  BigInteger displayDamage = 0, accDamage = 0;
  float velocity = 0, rate = 0;
};

// The damage meter.
class DpsUI : public Component {
 public:
  void Init() { Reset(); }
  void Refresh();
  void Reset();
  void PlayDpsCheck(bool isOn);  // from nothing
  void HideContent(bool hide);   // it goes on measuring
  void AccHeroDamage(const BigInteger& damage) { Accumulate(0, damage); }
  // The ids 0 and 1 are taken by the hero and the spirits, so a companion's id must be neither.
  void AccHeroesDamage(int id, const BigInteger& damage) { Accumulate(id, damage); }
  void AccSpiritSpringDamage(const BigInteger& damage) { Accumulate(1, damage); }
  BigInteger TotalDps() const { return totalDps; }  // over the whole seconds counted
  // A reference to the live list: copy it to keep an order.
  const std::vector<Ref<DpsItem>>& DpsItems() const { return dpsItems; }  // the strongest first
  int DpsItemCount() const { return heroesCount; }

  void OnClickOff();
  void OnClickOn();
  void OnClickReset();
  void OnClickStop() { HideContent(true); }
  void OnClickStart() { HideContent(false); }

  void Awake() override;
  void Tick() override;

  bool isRunning = false;
  std::vector<Ref<DpsItem>> dpsItems;
  Ref<GameObject> dpsChecker, mainBtn, mainUI, stopBtn, startBtn, onObj, offObj, dpsOnOffBtn;
  Ref<Text> checkTimeText, totalDamageText;

 private:
  void Accumulate(int index, const BigInteger& damage);
  void ShowTotal();

  BigInteger totalDps = 0, totalHeroesDamage = 0;
  int heroesCount = 0, checkCount = 0;
  float accTime = 0;
  bool isHide = false;
};
