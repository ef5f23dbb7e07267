#pragma once

#include <memory>

#include "foundation/ui/UEListContainer.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class HeroUI;
class RewardUI;
class SkinUI;
struct UserRankingData;

// For the first three places; none for others.
void ShowMedal(const Ref<Image>& medal, int rank);

// A player in a ranking; pressed, it shows more of him. A template may leave any part out.
class RankingRow : public UEListComponent {
 public:
  virtual void SetData(const std::shared_ptr<UserRankingData>& entry);  // null hides it
  void OnClickRankingItem();

  Ref<Image> rank1Img, rank2Img, rank3Img;
  Ref<Text> rankingText, lvText, nameText, attrText, scoreText;

 protected:
  std::shared_ptr<UserRankingData> data;
};

// In the arena: with the week's reward for that rank.
class PvpRankingPopItem : public RankingRow {
 public:
  void SetData(const std::shared_ptr<UserRankingData>& entry) override;

  Ref<RewardUI> rewardUI;
  Ref<HeroUI> heroUI;
  Ref<SkinUI> skinUI;
};

// On the training ground, where all game servers meet: the score is damage a second.
class TrainingRankingPopItem : public RankingRow {
 public:
  void SetData(const std::shared_ptr<UserRankingData>& entry) override;

  Ref<Text> rateText, serverText;
};
