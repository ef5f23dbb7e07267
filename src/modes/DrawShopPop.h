#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/spec/Kinds.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
}

class DrawShopPop;
class RewardUI;
class STweenAlpha;
enum class SoundBGM : int;

// What a draw may give, with a mark on the lucky ones.
class DrawShopRewardUI : public Component {
 public:
  void SetData(std::shared_ptr<RewardData> reward, bool isLucky);

  Ref<RewardUI> rewardUI;
  Ref<GameObject> luckyObj;
};

// A bag with a reward in it.
class DrawShopRewardsPopItem : public RewardsPopItem {
 public:
  Ref<GameObject> luckyObj;
};

// Opens the bags one after another, the best last, and offers to go on.
class DrawShopRewardsPop : public RewardListPop {
 public:
  static void ShowPop(DrawShopPop* shop, std::vector<std::shared_ptr<RewardData>> rewards);
  void OnClickOpen(int index);  // one of the three large draws
  void OnCompleteShow() override;
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  Ref<GameObject> closeBtnObj, btnsRoot;
  std::vector<Ref<GameObject>> openBtns;
  std::vector<Ref<Text>> openMsgTexts, openCountTexts;
  Ref<GameObject> currentObj;
  Ref<Text> currentText;
  std::vector<Ref<Image>> openImages;  // what is paid with

 private:
  Routine Reveal();
  void UpdateButtons();

  Ref<DrawShopPop> shop;
  std::vector<std::shared_ptr<RewardData>> rewards;
};

// Base of the two merchants who sell chances: what they take, what they give, what they say.
class DrawShopPop : public UEPopup {
 public:
  bool Draw(int price, int count);  // false: the player can't pay
  void OnClickBtn(int index);
  void Refresh();
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  bool IsSpecial(const RewardData& reward) const;  // is kept for the end
  virtual int64_t Balance() const = 0;

  std::string currency;  // its icon
  std::vector<int> prices, counts;
  std::vector<Ref<Text>> priceTexts, countTexts;
  Ref<Text> amountText, dialogueText;
  Ref<STweenAlpha> textBodyTweenAlpha;
  Ref<GameObject> rewardList;
  Prefab rewardPrefab;

 protected:
  // `rows` of the table that it draws from.
  template <class Row>
  void Open(const std::vector<Row>& rows, DialogueType speech, SoundBGM music) {
    for (const Row& row : rows) Offer(row.reward_type, row.reward_key, row.reward_count, row.lucky);
    Open(speech, music);
  }
  virtual void Use(int64_t amount) = 0;
  virtual std::vector<std::shared_ptr<RewardData>> Rewards(int count) const = 0;
  virtual CurrencyLocation Location() const = 0;
  virtual void SayTooLittle() const = 0;
  virtual bool IsLuckySpecial() const { return false; }

 private:
  void Open(DialogueType speech, SoundBGM music);
  void Offer(RewardType type, int key, int64_t count, int lucky);
  Routine Talk(std::vector<std::string> lines);
};
