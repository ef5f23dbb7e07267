#pragma once

#include <string>

#include "engine/engine.h"

// On every pooled copy: knows the pool that it goes back to.
class PoolObject : public Component {
 public:
  std::string poolName;
  bool isPooled = false;       // in its pool now
  bool useObjectPool = false;  // entities ask it whether to go back to a pool or to be destroyed

  virtual void ReturnObject(GameObject* parent = nullptr);
};

// Goes back when its animation ends.
class AnimationPoolObject : public PoolObject {
 public:
  void OnFinish() { ReturnObject(); }
};
