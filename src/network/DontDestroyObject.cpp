#include "network/DontDestroyObject.h"

void DontDestroyObject::Awake() {
  if (Instance()) {
    // The managers must never exist twice: those under this root don't even wake.
    object->SetActive(false);
    Destroy(object);
    return;
  }
  GameObjectSingleton::Awake();
}

void DontDestroyObject::Start() { object->persistent = true; }
