#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/ui/UEPopup.h"

class HeroesItem;
class RuneItem;
class SkillItem;
class UETabButton;
struct Loadout;

// Which presets the hero takes into a mode. Closed without joining, the stage's are back.
class SkillRuneSelectPop : public UEPopup {
 public:
  static SkillRuneSelectPop* Instance() { return instance.get(); }
  // The caller has put the mode's presets on. One is open at a time.
  static SkillRuneSelectPop* ShowPop(const std::string& title, std::function<void(bool)> onJoin);
  // Does so itself, and remembers the choice before it joins.
  static void ShowPop(const std::string& title, const Loadout& loadout, std::function<void()> onJoin);

  void OnClickSkillSlot(int slot);  // from 1
  void OnClickRuneSlot(int slot);
  void OnClickHeroesSlot(int slot);
  void OnClickJoin();
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  int largeHeight = 0, smallHeight = 0;  // with companions and without
  std::vector<Ref<UETabButton>> skillSlotBtns, runeSlotBtns, heroesSlotBtns;
  std::vector<Ref<SkillItem>> skillSlotSelectItems;
  std::vector<Ref<RuneItem>> runeSlotSelectItems;
  std::vector<Ref<HeroesItem>> heroesSlotSelectItems;  // the last: from a mastery
  Ref<GameObject> heroesObj;
  Ref<Text> tipText;

 private:
  void UpdateSkillSlots();
  void UpdateRuneSlots();
  void UpdateHeroesSlots();
  bool Choose(int& current, int slot);  // false: it is in force already

  std::function<void(bool)> onJoin;
  bool isJoined = false;
  static inline Ref<SkillRuneSelectPop> instance;
};
