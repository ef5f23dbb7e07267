#pragma once

#include "foundation/core/GameObjectSingleton.h"

// The root that carries the managers from scene to scene. Destroying it ends them all.
class DontDestroyObject : public GameObjectSingleton<DontDestroyObject> {
 public:
  void Awake() override;
  void Start() override;
};
