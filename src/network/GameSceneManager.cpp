#include "network/GameSceneManager.h"

#include "engine/engine.h"
#include "foundation/core/Transition.h"
#include "foundation/scheduling/CoroutineHelper.h"
#include "foundation/services/AssetBundleManager.h"
#include "network/DontDestroyObject.h"

namespace {

// They go with the old scene and after it, since what closes there still asks them. With them goes
// what they had put off.
void EndManagers() {
  auto* root = DontDestroyObject::Instance();
  for (auto* object : {root ? root->object : nullptr, CoroutineHelper::Instance()->object})
    if (object) {
      object->persistent = false;
      object->MakeLast();
    }
}

}  // namespace

std::string GameSceneManager::CurrentScene_String() { return World::Scene(); }

void GameSceneManager::MoveScene(Scene scene, bool useTransition) {
  CurrentScene = scene;
  MoveScene(std::string(EnumName(scene)), useTransition);
}

void GameSceneManager::MoveScene(const std::string& sceneName, bool useTransition) {
  if (useTransition)
    Transition::LoadLevel(sceneName);
  else
    World::Load(sceneName);
}

void GameSceneManager::Restart() {
  CurrentScene = Scene::Splash;
  // The old scene needs its managers for as long as it is there.
  Transition::LoadLevel(std::string(EnumName(Scene::Splash)), 0.2f, {0, 0, 0, 1}, [] {
    if (auto* bundles = AssetBundleManager::Instance()) bundles->Unload();
    EndManagers();
  });
}

void GameSceneManager::RestartAtLogo() {
  CurrentScene = Scene::Logo;
  // This way it ends a fade that runs, which would bring up its scene without managers.
  Transition::LoadLevel(std::string(EnumName(Scene::Logo)), 0, {0, 0, 0, 1}, EndManagers);
}
