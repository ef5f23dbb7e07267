#pragma once

#include <memory>

#include "battle/AnimState.h"
#include "foundation/ui/UEPopup.h"

class HeroUI;
class SkinUI;
struct PvpScoreData;
struct RemoteHeroData;

// One side of a duel, with what it won or lost.
class PvpSideUI : public Component {
 public:
  void SetData(const RemoteHeroData& data, const PvpScoreData& score, AnimState state);

  Ref<Text> nameText, lvText, attrText, rankText, rankDiffText, scoreText, scoreDiffText;
  Ref<HeroUI> heroUI;
  Ref<SkinUI> skinUI;
};

// Tells the server how a duel ended, and shows both sides. Back to the arena from here.
class PvpResultPop : public UEPopup {
 public:
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;
  void OnCompleteHide() override;

  Ref<PvpSideUI> mine, other;

 protected:
  void Open(std::shared_ptr<RemoteHeroData> data, bool hasWon);

 private:
  bool opensLobby = false;
};

class PvpWinPop : public PvpResultPop {
 public:
  static PvpWinPop* ShowPop(std::shared_ptr<RemoteHeroData> data);
};

class PvpLosePop : public PvpResultPop {
 public:
  static PvpLosePop* ShowPop(std::shared_ptr<RemoteHeroData> data);
};
