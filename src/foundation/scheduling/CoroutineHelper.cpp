/*
 * Provides the one routine host, made on first use and again once its object is dying, and forgets
 * finished runs at each tick.
 */
#include "foundation/scheduling/CoroutineHelper.h"

#include "foundation/scheduling/Run.h"

CoroutineHelper* CoroutineHelper::Instance() {
  if (!instance || instance->object->Dying()) {
    auto* object = GameObject::Create("CoroutineHelper");
    object->persistent = true;
    object->Add<CoroutineHelper>();
  }
  return instance.get();
}

std::shared_ptr<Run> CoroutineHelper::Add(std::shared_ptr<Run> run) {
  // A null run is returned but not listed, so Tick can dereference every entry.
  if (run) runs.push_back(run);
  return run;
}

void CoroutineHelper::Tick() {
  std::erase_if(runs, [](const std::shared_ptr<Run>& run) { return run->IsDone(); });
}
