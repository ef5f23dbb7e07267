#pragma once

#include <string>

#include "engine/engine.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine
class MessagePop;
enum class LanguageID : int;

// The place above the fight for the panel that its mode brings.
class StageUI : public Component {
 public:
  void Init() {}
  void Refresh() {}
  std::string GetStageNameText(bool isSafeUI) const;
  // Whether to give the run up. The question goes when the run ends by itself.
  static void AskExit(LanguageID question);
  void Tick() override;

  Ref<GameObject> panel;

 private:
  std::string shown;  // whose panel
  static inline Ref<MessagePop> asked;
};

// The panel of most modes: it shows the map's Gauges.
class StagePanel : public Component {
 public:
  static StagePanel* Shown() { return shown.get(); }  // null where the mode has another
  glm::vec3 CounterPlace() const;                     // where what the run brings flies to
  glm::vec3 GaugeEnd() const;                         // where the gauge's fill ends
  void OnClickWon();                                  // what it is
  void OnClickExit();
  void Awake() override;
  void Tick() override;

  Ref<Text> titleText, partText, timeText, wonText;
  Ref<Slider> partSlider, timeSlider;
  Ref<Image> fillImage, wonImage;
  Ref<GameObject> wonObj, exitObj;

 private:
  void Read();
  static inline Ref<StagePanel> shown;

  float speed = 0, part = 0, velocity = 0, timePart = 0, timeVelocity = 0;
  float nextRead = 0;
};
