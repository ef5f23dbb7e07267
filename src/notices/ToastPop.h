#pragma once

#include "engine/math/BigInteger.h"
#include "engine/math/Color.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}
enum class LanguageID : int;

enum class Duration { SHORT = 0, NORMAL = 2, LONG = 5 };

// A notice that goes by itself. Several stand below each other; dialogs don't count them.
class Toast : public UEPopup {
 public:
  void OnClickSkip();
  void OnEnable() override {}
  void OnDisable() override {}

 protected:
  void Play(Duration duration);
  // The newest covers the one before: pressed ten times, a button would cover the fight.
  virtual bool Covers(const Toast& /*before*/) const { return false; }

 private:
  Routine ShowHide(float hold);
  Routine ScaleTo(glm::vec3 from, glm::vec3 to, float seconds);
  bool canClose = false;  // since it is fully there
  int place = 0;
};

class ToastPop : public Toast {
 public:
  static void ShowPop(const std::string& msg, Duration duration = Duration::NORMAL);
  static void ShowPop(LanguageID id, Duration duration = Duration::NORMAL);
  static void ShowPop(int id, Duration duration = Duration::NORMAL);

  Ref<Text> messageText;

 private:
  bool Covers(const Toast& before) const override;  // which says the same
};

// The hero's combat power after a change, and by how much it rose or fell.
class ToastAttrPop : public Toast {
 public:
  static void ShowPop(const BigInteger& prior, const BigInteger& current,
                      Duration duration = Duration::NORMAL);

  Ref<Text> messageText, gapText;
  Ref<GameObject> plusObj, minusObj;
  Color plusColor = Color::Hex(0x59C95A), minusColor = Color::Hex(0xF0575A);

 private:
  bool Covers(const Toast& before) const override;
};
