#pragma once

#include <string>

#include "battle/Character.h"

class Heroes;

// A figure alone; null (and a warning) when no mounted bundle has it.
GameObject* CreateFigure(const std::string& figure, GameObject* parent = nullptr);

// The figure of a skin; the plain hero's when there is none.
std::string SkinFigure(int skinId);
// The player's hero, dressed as he is now, only to look at.
GameObject* CreateHeroFigure(GameObject* parent);

// Gives it a body, a stun effect and a hit-point bar.
void FitOut(Character* fighter, const std::string& figure);

// Makes fighters from the figures of the mounted bundles:
//   auto* monster = CreateFighter<Monster>("Mon_30101", map->SpawnTransform(), place);
// A missing figure leaves a fighter without a body, which stands about and does nothing.
template <class T>
T* CreateFighter(const std::string& figure, GameObject* parent = nullptr,
                 const glm::vec3& place = glm::vec3(0), const glm::quat& rotation = {1, 0, 0, 0}) {
  GameObject* object = GameObject::Create(figure, parent, false);
  object->SetPosition(place);
  object->SetRotation(rotation);
  T* fighter = object->Add<T>();
  FitOut(fighter, figure);
  object->SetActive(true);
  return fighter;
}

// The companion with that id in the class its figure asks for.
Heroes* CreateHeroes(int id, GameObject* parent, const glm::vec3& place,
                     const glm::quat& rotation = {1, 0, 0, 0});
