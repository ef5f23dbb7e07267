#include "server/DontDestroyObject.h"

void DontDestroyObject::Awake() {
  if (Instance()) {
    World::DestroyNow(object);  // the managers must never exist twice, not even for a frame
    return;
  }
  GameObjectSingleton::Awake();
}

void DontDestroyObject::Start() { object->persistent = true; }
