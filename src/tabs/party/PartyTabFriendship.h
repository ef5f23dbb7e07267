#pragma once

#include <memory>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"

namespace engine {
class Text;
}
class HeroesItem;
struct HeroesFriendshipData;

// A friendship: its companions, and what it gives at its level.
class HeroesFriendshipItem : public UEListComponent {
 public:
  void SetData(const HeroesFriendshipData& bond);

  Ref<Text> titleText, descText, starText;
  Ref<GameObject> starImage;
  std::vector<Ref<HeroesItem>> heroesItems;
};

// All friendships, and what they give together.
class PartyTabFriendship : public Component {
 public:
  void Init() {}
  void Refresh();

  Ref<ScrollRect> listScrollRect;
  Ref<UEListContainer> listContainer;
  Prefab itemPrefab;
  std::vector<Ref<Text>> statList;
  Ref<GameObject> emptyText;  // what friendships are for

 private:
  void UpdatePassiveTextList();
  std::vector<std::shared_ptr<HeroesFriendshipData>> bonds;
};
