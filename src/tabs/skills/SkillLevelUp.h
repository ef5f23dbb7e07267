#pragma once

#include <memory>

#include "tabs/TabContent.h"

namespace engine {
class EffectView;
class Image;
class Text;
}  // namespace engine
struct SkillData;

// What the next level of a skill brings, and the books that it takes.
class SkillLevelUp : public TabContent {
 public:
  void Init(const std::shared_ptr<SkillData>& skill);
  void Refresh(const std::shared_ptr<SkillData>& skill);
  void OnClickUpgrade();
  void OnClickClose() override;

  // Past some level the next one also asks for a grown-up hero.
  static bool IsCapped(const SkillData& skill);
  static bool CanLevelUp(const SkillData& skill);

  Ref<Image> curImage, nextImage, curIconImage, nextIconImage;
  Ref<Text> curLvText, nextLvText, curDescText, nextDescText, requiredSB, ownSB;
  Ref<GameObject> lvUpBtn, lvUpDimmedBtn, lvUpGuideObj;
  Ref<EffectView> levelUpFx;

 private:
  std::shared_ptr<SkillData> skillData;
};
