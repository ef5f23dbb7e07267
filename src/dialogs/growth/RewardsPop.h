#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/json/Nullable.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class EffectView;
class Text;
}  // namespace engine
class RewardUI;
class STweenScale;
struct RewardData;

// A reward that is shown with a beat of its own.
class RewardsPopItem : public Component {
 public:
  virtual void SetData(const std::shared_ptr<RewardData>& reward);  // still unseen
  virtual void Show(bool showFx);
  void ShowHidden();  // under a cover
  bool IsShowHidden() const;
  const std::shared_ptr<RewardData>& Data() const { return data; }

  Ref<RewardUI> rewardUI;
  Ref<GameObject> hiddenObj;
  Ref<EffectView> fx, fxLegend;
  Ref<STweenScale> showTween;

 private:
  std::shared_ptr<RewardData> data;
};

// Base of the dialogs that reveal what was won, the best last. They pay nothing.
class RewardListPop : public UEPopup {
 public:
  bool isAtOnce = false;  // else one a frame
  Ref<GameObject> itemTransform;
  Prefab itemPrefab;

 protected:
  Routine ShowItems(std::vector<std::shared_ptr<RewardData>> rewards);
  virtual bool IsCovered(const RewardData& reward) const;  // until all others are seen
  // As high as that many rows need.
  void FitRows(size_t count, int columns, float rowHeight, int mostRows);

  std::vector<Ref<RewardsPopItem>> rewardItems;
};

// The window for whatever was paid already.
class RewardsPop : public RewardListPop {
 public:
  static RewardsPop* Instance() { return instance.get(); }  // opened last
  // A null message says that there is a reward.
  static RewardsPop* ShowPop(std::vector<std::shared_ptr<RewardData>> rewards,
                             const NullableString& msg);

  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnClickClose() override;
  void OnCompleteShow() override;

  Ref<Text> msgText;
  Ref<GameObject> closeBtnObj;  // once all is seen

 protected:
  void Open(std::vector<std::shared_ptr<RewardData>> rewards, const NullableString& msg);

 private:
  Routine Reveal();

  std::vector<std::shared_ptr<RewardData>> rewards;
  static inline Ref<RewardsPop> instance;
};

// The same for a long list, all of it at once.
class RewardsCollectionBonusPop : public RewardsPop {
 public:
  static RewardsCollectionBonusPop* ShowPop(std::vector<std::shared_ptr<RewardData>> rewards,
                                            const NullableString& msg);
};
