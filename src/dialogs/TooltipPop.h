#pragma once

#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}

// Explains what was tapped, beside it. Always wholly on the screen.
class Tooltip : public UEPopup {
 public:
  Ref<RectTransform> background;  // where the body must stay; the whole canvas when there is none

  void OnCompleteShow() override;

 protected:
  void ShowAt(const glm::vec3& position);
  // "Label : 12%", and with an overflow "(+120%)" after it.
  static std::string RateLine(const std::string& label, double rate);
  static std::string RateLine(const std::string& label, double rate, double overflow);

 private:
  void KeepInside();
};

class TooltipPop : public Tooltip {
 public:
  // `position` is that of the tapped widget.
  static TooltipPop* ShowPopup(const std::string& title, const std::string& desc,
                               const glm::vec3& position);

  Ref<Text> nameText, descText;
};

// A kind of equipment with its stats at level 1.
class TooltipItemPop : public Tooltip {
 public:
  static TooltipItemPop* ShowPopup(int equipmentID, const glm::vec3& position);

  Ref<Text> nameText, descText;
  std::vector<Ref<Text>> abilityTexts;
};
