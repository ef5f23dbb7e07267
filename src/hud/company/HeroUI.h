#pragma once

#include <string>

#include "battle/AnimState.h"
#include "data/spec/Kinds.h"
#include "engine/ui/ModelView.h"
#include "engine/ui/PointerEvent.h"

class CharacterPartsController;

struct RemoteHeroData;
struct UserRankingData;

// A figure inside the interface, turned by dragging it sideways.
class FigureUI : public ModelView, public DragHandler {
 public:
  FigureUI() { raycastTarget = true; }
  bool WantsDrag(glm::vec2 way) const override { return std::abs(way.x) > std::abs(way.y); }
  void OnDrag(const PointerEvent& event) override { Turn(-event.delta.x); }

  Ref<GameObject> body;

 protected:
  // In place of what stood there. Its clips go on while the fight is paused.
  void ShowFigure(const std::string& figure, AnimState state);
};

// The main hero, dressed as somebody's.
class HeroUI : public FigureUI {
 public:
  // The player's own items.
  void InitWithData(int head, int weapon, int sub, int body, int glove, int shoe);
  void InitWithSetData(int setId);
  void InitWithRankData(const UserRankingData& data);
  void InitWithRemoteData(const RemoteHeroData& data, AnimState state);

 private:
  CharacterPartsController* Undressed(AnimState state);
  template <class Profile>
  void Dress(const Profile& profile, AnimState state);
};

enum class NPCState { IDLE, WORK, TALK };

// A helper of the camp.
class NpcUI : public FigureUI {
 public:
  void InitWithType(NpcType type, NPCState state);
  void UpdateNpcState(NPCState state);
};

class SkinUI : public FigureUI {
 public:
  void InitWithId(int id, AnimState state);

  int skinId = -1;
};

// Shows whoever it is in his skin, or his hero in what he wears. Either view may be missing.
void ShowPlayer(const Ref<HeroUI>& heroUI, const Ref<SkinUI>& skinUI, const UserRankingData& data);
void ShowPlayer(const Ref<HeroUI>& heroUI, const Ref<SkinUI>& skinUI, const RemoteHeroData& data,
                AnimState state);
