/*
 * Keeps the pools by name and routes objects to and from them. Start builds the pools from the
 * scene's lists, and until that is done a request by name fails with a logged error, unless
 * AddCustomPool has made that pool already. On the way back an object finds its pool by the name
 * stored in its PoolObject.
 */
#include "foundation/core/ObjectPoolManager.h"

#include "foundation/core/Debug.h"

void PoolObject::ReturnObject(GameObject* parent) {
  // Without a manager nothing happens, and the object stays as it is.
  if (auto* pools = ObjectPoolManager::Instance()) pools->ReturnObjectToPool(object, parent);
}

void ObjectPoolManager::Start() { StartRoutine(CreatePools()); }

Routine ObjectPoolManager::CreatePools() {
  co_await WaitEndOfFrame();
  for (size_t i = 0; i < poolInfo.size(); ++i)
    for (size_t j = i + 1; j < poolInfo.size(); ++j)
      if (poolInfo[i].poolType == poolInfo[j].poolType)
        Debug::LogErrorFormat("Pool {0} & {1} have the same name. Assign different names.", i, j);
  // Equal types were only reported above: the later entry replaces the earlier one.
  for (auto& info : poolInfo) AddCustomPool(info);
  for (auto& info : uiPoolInfo) AddCustomPool(info);
  isPoolReady = true;
}

GameObject* ObjectPoolManager::GetObjectFromPool(const std::string& name, const glm::vec3& position,
                                                 std::optional<glm::quat> rotation) {
  auto pool = poolDictionary.find(name);
  if (pool == poolDictionary.end()) {
    Debug::LogError("Invalid pool name specified: " + name);
    return nullptr;
  }
  return pool->second->NextAvailableObject(position, rotation.value_or(glm::quat(1, 0, 0, 0)));
}

void ObjectPoolManager::ReturnObjectToPool(GameObject* object, GameObject* parent) {
  // Null and objects without a PoolObject are ignored, so callers may pass either.
  auto* copy = object ? object->Get<PoolObject>() : nullptr;
  if (!copy) return;
  auto pool = poolDictionary.find(copy->poolName);
  if (pool != poolDictionary.end()) pool->second->ReturnObjectToPool(copy, parent);
}

void ObjectPoolManager::ReturnObjectToPool(GameObject* object, float delay) {
  StartRoutine(ReturnLater(object, delay));
}

// Holds a Ref, not a bare pointer, because the object may be destroyed during the wait; the return
// then sees null and does nothing.
Routine ObjectPoolManager::ReturnLater(Ref<GameObject> object, float delay) {
  co_await WaitSeconds{delay};
  ReturnObjectToPool(object.get());
}
