#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
class Text;
}  // namespace engine
class RewardUI;
struct HeroesMazeMetaData;

// A level of the maze and what it may pay.
class MazePopItem : public UEListComponent {
 public:
  void SetData(const HeroesMazeMetaData& row, bool isSelected);
  void OnClickItem() { onSelected(); }

  std::function<void()> onSelected;
  std::vector<Ref<RewardUI>> heroItems;
  std::vector<Ref<GameObject>> elixerObjs;
  std::vector<Ref<Image>> elixerImgs;
  std::vector<Ref<Text>> elixerPers;
  Ref<Text> levelText, rewardTitle, rewardCount, elixerTotalCnt;
  Ref<GameObject> lockObj, clearObj, selected;
};

// The levels of the maze: the next one is fought for, those below are swept with keys.
class MazePop : public UEPopup {
 public:
  static inline Ref<MazePop> Instance;
  static MazePop* ShowPop();
  void Awake() override;

  void OnClickEnter();  // the level that is picked
  void OnClickEvent();
  void OnClickLastEvent();

  Ref<Text> mazeKeyCount, seasonPeriodMsg;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  Ref<GameObject> eventRedDot, challengeBtn, sweepBtn, seasonOffObject, lastSeasonEventBtn;

 private:
  void Init();
  void UpdateData();
  void UpdateButtons();
  void ShowKeys();
  bool ShowSeason();  // false: it is over
  void TakeDailyKeys();
  void Challenge(const HeroesMazeMetaData& row);

  int picked = 0;  // level, 0: none
};

// How many keys for a level that is behind the player?
class MazeKeyPop : public UEPopup {
 public:
  static MazeKeyPop* ShowPop(const HeroesMazeMetaData* row);
  void OnClickPlus() { Change(1); }
  void OnClickMinus() { Change(-1); }
  void OnClickEnter();
  void Awake() override;

  Ref<Text> currentkeyCount, usekeyCount;
  int useKey = 1;

 private:
  void Change(int by);
  const HeroesMazeMetaData* row = nullptr;
};
