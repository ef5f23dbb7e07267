#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class ScrollRect;
class Text;
}  // namespace engine
class HeroesItem;
struct HeroesData;
struct RemoteHeroData;
struct UserRankingData;

// A companion that another player lends. Strangers' ones cost a video.
class SelectFriendHeroPopItem : public UEListComponent {
 public:
  using OnSelect = std::function<void(const RemoteHeroData&, const std::shared_ptr<HeroesData>&)>;
  void SetData(std::shared_ptr<RemoteHeroData> player, std::shared_ptr<HeroesData> lent,
               int stranger, OnSelect onSelect);  // which stranger; -1: a friend
  void OnClick();
  void OnClickWatchAD();
  void Tick() override;

  Ref<HeroesItem> heroUI;
  Ref<Text> lvText, nameText, serverText, attrText, adRemainTime;
  Ref<GameObject> specialBg, lockObj, selectObj, adBtnObj, adDisBtnObj;

 private:
  void UpdateVideo();

  std::shared_ptr<RemoteHeroData> data;
  std::shared_ptr<HeroesData> heroData;
  int place = -1;
  OnSelect onSelect;
};

// Who comes along into the frozen valley, if anybody.
class SelectFriendHeroPop : public UEPopup {
 public:
  // Answers once: whether to go, and with whom (null: alone).
  using OnChosen = std::function<void(bool, std::shared_ptr<HeroesData>)>;
  static SelectFriendHeroPop* ShowPop(PassEventType eventType, OnChosen onChosen);

  void OnClickSinglePlay();
  void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true) override;

  Ref<Text> mercernaryCnt;
  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;

 private:
  struct Offer {
    std::shared_ptr<RemoteHeroData> player;
    std::shared_ptr<HeroesData> companion;
    int stranger;
  };
  using Players = std::vector<std::shared_ptr<RemoteHeroData>>;

  void Load();
  void DrawRankers(const std::vector<std::shared_ptr<UserRankingData>>& ranking);
  void LoadRankers();
  void Init(const Players& rankers);
  void Add(const std::shared_ptr<RemoteHeroData>& player, int stranger);
  void Select(const RemoteHeroData& player, const std::shared_ptr<HeroesData>& companion);
  void Answer(bool chosen, std::shared_ptr<HeroesData> companion);

  // Offered again until one of them is taken.
  static inline std::vector<int> specialRankers;
  static inline int drawnFor = 0;  // the player whom they were drawn for
  PassEventType passEventType{};
  OnChosen onChosen;
  std::vector<Offer> offers;
};
