/*
 * Hands out copies of one prefab and takes them back, using the list of available copies as a
 * stack. A copy is either in the stack, inactive and with isPooled set, or out in the scene with
 * isPooled cleared. NextAvailableObject and AddObjectToPool keep the two in step.
 */
#include "foundation/core/Pool.h"

#include "engine/render/ParticleSystem.h"
#include "foundation/core/Debug.h"

Pool::Pool(std::string name, PoolPrefab prefab, int initialCount, bool fixedSize,
           GameObject* parent)
    : poolName(std::move(name)),
      poolObjectPrefab(std::move(prefab)),
      poolSize(initialCount),
      fixedSize(fixedSize) {
  // A prefab that gives null leaves the pool with fewer copies, without an error.
  for (int i = 0; i < initialCount; ++i)
    if (PoolObject* copy = NewObjectInstance()) AddObjectToPool(copy, parent);
}

PoolObject* Pool::NewObjectInstance() {
  GameObject* made = poolObjectPrefab ? poolObjectPrefab() : nullptr;
  if (!made) return nullptr;
  auto* copy = made->GetOrAdd<PoolObject>();
  // The manager looks up the pool by this name when the copy comes back.
  copy->poolName = poolName;
  // A particle effect returns itself when it stops, so its user needn't keep track of it.
  if (auto* particles = made->Get<ParticleSystem>())
    particles->onStopped.Add(copy, [copy] { copy->ReturnObject(); });
  return copy;
}

void Pool::AddObjectToPool(PoolObject* copy, GameObject* parent) {
  copy->object->SetActive(false);
  // A null parent counts as well: the copy is then detached from the parent it had.
  if (copy->object->Parent() != parent) copy->object->SetParent(parent);
  availableObjStack.push_back(copy);
  copy->isPooled = true;
}

GameObject* Pool::NextAvailableObject(const glm::vec3& position, const glm::quat& rotation) {
  PoolObject* copy = nullptr;
  // Copies may have gone with their scene or their parent.
  while (!copy && !availableObjStack.empty()) {
    copy = availableObjStack.back().get();
    // An object already marked for destruction still has a valid pointer but must not be handed
    // out.
    if (copy && copy->object->Dying()) copy = nullptr;
    availableObjStack.pop_back();
  }
  if (!copy && !fixedSize) {
    ++poolSize;
    copy = NewObjectInstance();
  }
  if (!copy) return nullptr;
  copy->isPooled = false;
  copy->object->SetActive(true);
  copy->object->SetPosition(position);
  copy->object->SetRotation(rotation);
  return copy->object;
}

void Pool::ReturnObjectToPool(PoolObject* copy, GameObject* parent) {
  // The flag checked below makes a second return harmless; otherwise one copy would lie in the
  // stack twice and go to two users.
  if (copy->poolName != poolName)
    Debug::LogErrorFormat("Trying to add object to incorrect pool {0} {1}", copy->poolName,
                          poolName);
  else if (!copy->isPooled)
    AddObjectToPool(copy, parent);
}
