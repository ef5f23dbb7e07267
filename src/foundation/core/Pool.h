#pragma once

#include <functional>
#include <string>
#include <vector>

#include "foundation/core/PoolObject.h"

// Makes one object, wherever its recipe comes from: a template, a model, code.
using PoolPrefab = std::function<GameObject*()>;

// Inactive copies of one thing, kept for the next time it is needed.
class Pool {
 public:
  Pool(std::string poolName, PoolPrefab prefab, int initialCount, bool fixedSize,
       GameObject* parent);

  // Null when a pool of fixed size has none left.
  GameObject* NextAvailableObject(const glm::vec3& position, const glm::quat& rotation);
  void ReturnObjectToPool(PoolObject* copy, GameObject* parent);

 private:
  PoolObject* NewObjectInstance();
  void AddObjectToPool(PoolObject* copy, GameObject* parent);

  std::vector<Ref<PoolObject>> availableObjStack;
  std::string poolName;
  PoolPrefab poolObjectPrefab;
  int poolSize;
  bool fixedSize;
};
