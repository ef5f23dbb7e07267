#pragma once

#include <functional>
#include <string>

#include "modes/LoadoutPop.h"

struct Loadout;

// Which presets the hero takes into a mode. Closed without joining, the stage's are back.
class SkillRuneSelectPop : public LoadoutPop {
 public:
  static SkillRuneSelectPop* Instance() { return instance.get(); }
  // The caller has put the mode's presets on. One is open at a time.
  static SkillRuneSelectPop* ShowPop(const std::string& title, std::function<void(bool)> onJoin);
  // Does so itself, and remembers the choice before it joins.
  static void ShowPop(const std::string& title, const Loadout& loadout,
                      std::function<void()> onJoin);

  void OnClickJoin();
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  Ref<Text> tipText;

 protected:
  void OnChosen() override;

 private:
  std::function<void(bool)> onJoin;
  static inline Ref<SkillRuneSelectPop> instance;
};
