#pragma once

#include <memory>

#include "engine/engine.h"

namespace engine {
class EffectView;
class Image;
class Text;
}  // namespace engine
struct SkillData;

// One of the hero's skills on the skill bar.
class SkillUIItem : public Component {
 public:
  void SetData(std::shared_ptr<SkillData> skill);
  void SetAuto(bool isOn);
  void Refresh();
  void OnClickUse();
  float GetCoolTime() const;  // of a full cooldown
  const std::shared_ptr<SkillData>& Data() const { return data; }
  bool IsAuto() const { return isAuto; }
  bool IsReady() const;  // there, cooled down and affordable

  void ShowCast();

  void Start() override;
  void Tick() override;

  Ref<GameObject> onObj, btmObj, emptyObj, disabledObj, gageTextBg, autoOnFxObj;
  Ref<Image> iconImage, skillPropertyImage, gageImage;
  Ref<Text> manaText, gageText;
  Ref<EffectView> activeFx, actionParticle;

 private:
  void UpdateState();

  std::shared_ptr<SkillData> data;
  bool isAuto = false;
  int shownSeconds = -1;
};
