/*
 * Registers a builder for each of the three scenes, then loads the first.
 */
#include "server/Game.h"

#include "engine/engine.h"
#include "server/NetworkManager.h"

namespace {

void BuildLogo() { GameObject::Create("Logo"); }
void BuildSplash() { GameObject::Create("Splash"); }
void BuildMain() { GameObject::Create("Main"); }

}  // namespace

void Game::Start(const std::string& serverUrl) {
  // Cuts the slashes off the end: "host//" becomes "host", and nothing but slashes becomes empty.
  NetworkManager::host = serverUrl.substr(0, serverUrl.find_last_not_of('/') + 1);
  World::Register("Logo", BuildLogo);
  World::Register("Splash", BuildSplash);
  World::Register("Main", BuildMain);
  World::Load("Logo");
}
