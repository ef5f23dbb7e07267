#pragma once

#include <memory>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Slider;
class Text;
}  // namespace engine
struct QuestData;

// One step of the journey in full, with the way to where it is done.
class ReturnJourneyGuide : public Component {
 public:
  void SetData(const std::shared_ptr<QuestData>& quest);
  void OnClickGuide();

  Ref<Text> titleText, descText, progressText;
  Ref<Slider> progressSlider;
  Ref<GameObject> guideBtnObj, offObj;

 private:
  std::shared_ptr<QuestData> data;
};

class ReturnJourneyPopItem : public Component {
 public:
  void SetData(const std::shared_ptr<QuestData>& quest);
  void OnClickGuide();

  Ref<Text> titleText, progressText;
  Ref<Slider> progressSlider;
  Ref<GameObject> onObj, doneObj;

 private:
  std::shared_ptr<QuestData> data;
};

// The returning player's quests, one after the other, each a step of a pass.
class ReturnJourneyPop : public UEPopup {
 public:
  static void ReservePop();  // now if it is open, else when the main screen is free
  static ReturnJourneyPop* ShowPop(bool autoShow);
  static std::vector<std::shared_ptr<QuestData>> Steps();
  static bool IsCurrent(const QuestData& quest);
  static bool HasReward();  // of the pass

  void OnClickReturnJourneyPassPop();
  void Tick() override;

  Ref<ScrollRect> listScrollRect;
  Prefab itemPrefab;
  Ref<Text> remainTimeText;
  Ref<GameObject> passRedDot;
  Ref<ReturnJourneyGuide> guide;

 private:
  void Init();
  bool openFromAuto = false;
  static inline Ref<ReturnJourneyPop> myInstance;
};
