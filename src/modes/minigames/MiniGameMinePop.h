#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class EffectView;
class Image;
class Text;
class Toggle;
}  // namespace engine
class RewardUI;
struct RewardData;

// A place of the mine: earth, and under it nothing, a hint or the prize.
class MiniGameMinePopItem : public Component {
 public:
  void Init(bool isOpened, bool isHint, std::function<void()> onSelected);
  void Open(bool isPrize, bool isHint);
  void OnClickOpen();

  Ref<GameObject> coverObj, hintObj, checkClosedObj, checkOpenedObj;

 private:
  bool isOpened = false;
  std::function<void()> onSelected;
};

// The dwarfs' mine: dig until the prize is found.
class MiniGameMinePop : public UEPopup {
 public:
  static MiniGameMinePop* ShowPop();
  void OnClickLeft() { ChangeMulti(-1); }
  void OnClickRight() { ChangeMulti(1); }
  void OnClickAd();
  void OnToggleAniSkip(bool isOn);
  void Tick() override;
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  // Beside each other on a board with so many columns, not around its edges.
  static bool AreNeighbours(int a, int b, int columns);

  int rowCount = 6, colCount = 6;
  Ref<GameObject> board, pickObj, leftArrowBtn, rightArrowBtn, rewardRoot;
  Prefab cellPrefab, rewardPrefab;
  Ref<EffectView> openFx;
  Ref<Text> countText, adTimeText, findCountText, multiText;
  Ref<Toggle> skipAniToggle;

 private:
  void UpdateUI();
  void UpdateMulti();
  void ResetBoard();
  void ChangeMulti(int by);
  void OnItemSelected(int index);
  Routine Dig(int index, int prize, bool isQuick);
  Routine Swing();
  void OpenAll(int prize);
  void ShowPrize();
  static std::shared_ptr<RewardData> RandomPick();

  std::vector<Ref<MiniGameMinePopItem>> items;
  std::vector<std::shared_ptr<RewardData>> found;  // paid, but not shown yet
  bool isOpenning = false;
};
