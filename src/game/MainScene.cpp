#include "engine/engine.h"
#include "foundation/core/ObjectPoolManager.h"
#include "game/Game.h"
#include "hud/MainScreen.h"
#include "ingame/InGameManager.h"
#include "ingame/InGameScene.h"

void BuildMainScene() {
  // The screen first: the battle reports to it from its first frame on.
  BuildMainScreen();
  GameObject::Create("ObjectPool")->Add<ObjectPoolManager>();
  BuildInGame();
}
