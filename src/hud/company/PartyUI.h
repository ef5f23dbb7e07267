#pragma once

#include <vector>

#include "engine/engine.h"

namespace engine {
class EffectView;
class Image;
}  // namespace engine
struct HeroesData;

// A companion of the party on the main screen.
class PartyPortrait : public Component {
 public:
  void SetData(const std::shared_ptr<HeroesData>& companion);  // null hides it
  void SetData(int companion);                                 // of another player; 0 hides it
  int Id() const { return id; }
  void ActionParticle();

  Ref<Image> tileImage, iconImage;
  Ref<EffectView> actionFx;

 private:
  int id = 0;
};

// The companions who fight along.
class PartyUI : public Component {
 public:
  void Init() { Refresh(); }
  void Refresh();
  void UpdateData();
  void ActionParticle(int id);  // that one uses its skill

  std::vector<Ref<PartyPortrait>> heroesItems;
  Ref<PartyPortrait> friendHerosItem;  // hired for the frozen valley
};
