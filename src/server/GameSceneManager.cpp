/*
 * Changes scenes and starts the game over. Both restarts destroy the managers' root before they
 * load a scene, because it is marked persistent and would otherwise live on with its old state.
 * Restart also unloads the asset bundles.
 */
#include "server/GameSceneManager.h"

#include "engine/engine.h"
#include "foundation/core/NotBuilt.h"
#include "server/AssetBundleManager.h"
#include "server/DontDestroyObject.h"

namespace {

void EndManagers() {
  if (auto* root = DontDestroyObject::Instance()) Destroy(root->object);
}

}  // namespace

std::string GameSceneManager::CurrentScene_String() { return World::Scene(); }

void GameSceneManager::MoveScene(Scene scene, bool useTransition) {
  CurrentScene = scene;
  MoveScene(std::string(EnumName(scene)), useTransition);
}

// Leaves CurrentScene as it was; the overload that takes a Scene sets it.
void GameSceneManager::MoveScene(const std::string& sceneName, bool useTransition) {
  if (useTransition) NotBuilt("a black fade between the scenes");
  World::Load(sceneName);
}

void GameSceneManager::Restart() {
  if (auto* bundles = AssetBundleManager::Instance()) bundles->Unload();
  EndManagers();
  MoveScene(Scene::Splash, true);
}

void GameSceneManager::RestartAtLogo() {
  EndManagers();
  MoveScene(Scene::Logo, false);
}
