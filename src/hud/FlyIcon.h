#pragma once

#include <span>

#include "engine/engine.h"
#include "foundation/core/ObjectPoolManager.h"
#include "foundation/core/PoolObject.h"
#include "foundation/core/Sounds.h"
#include "foundation/tween/SimpleTweener.h"

namespace engine {
class EffectView;
class Image;
}  // namespace engine

// What a kind of gain looks like on its way, and what happens when it arrives.
struct FlyKind {
  UIPoolObjectType icon, burst;
  const char* sprite;
  float shortest, longest;  // seconds of the flight
  float swing;              // how far it sways, in units
  float growTime;           // seconds until it has its full size
  SoundFX start, arrival;
  static std::span<const FlyKind> All();
};

// A gain that flies to its counter.
class FlyIcon : public PoolObject {
 public:
  void SetKind(const FlyKind& newKind);
  void Init(int grade = 0);  // grown from nothing; of equipment, its tile tells the grade
  void Collect(const glm::vec3& target, bool isFx);
  void ReturnObject(GameObject* parent = nullptr) override;
  void Tick() override;

  Ref<Image> tile, image;

 private:
  void Finish();

  const FlyKind* kind = nullptr;
  SimpleTweenerEx tweener;
  TweenLerp<glm::vec3> way;
  glm::vec3 target{0};
  float scale = 0, targetScale = 1, sway = 0;
  bool flying = false, isFx = true;
};

// The burst at a counter; it goes back to its pool when it has burnt out.
class FlyBurst : public PoolObject {
 public:
  void ReturnObject(GameObject* parent = nullptr) override;
  void OnEnable() override;
  void OnBurnt() { ReturnObject(); }

  Ref<EffectView> effect;
};
