#include "engine/engine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Template.h"
#include "foundation/core/ObjectPoolManager.h"
#include "ingame/InGameManager.h"
#include "server/Game.h"

void BuildMainScene() {
  GameObject::Create("ObjectPool")->Add<ObjectPoolManager>();
  // The screen first: the battle reports to it from its first frame on.
  auto* canvas = Canvas::Create("GameCanvas", 0);
  if (Template::Exists("GameUI")) Template::Instantiate("GameUI", canvas->object);
  GameObject::Create("InGame")->Add<InGameManager>();
}
