#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/engine.h"

namespace engine {
class Camera;
class Text;
}  // namespace engine
struct RankInfo;
struct UidInfo;

// The scene behind the start screen: the player's hero and party on the server that is looked at, a
// beginner where there is none yet. Also the stage of the opening.
class IntroDirectionHeroes : public Component {
 public:
  using Players = std::vector<std::shared_ptr<UidInfo>>;

  static IntroDirectionHeroes* Build();  // into the scene that is being built

  void Show(Players myUids);
  void Hide() { object->SetActive(false); }
  void Showcase(int serverId);  // -1: none

  // The opening: told in `caption`, over in about ten seconds.
  Routine PlayIntro(Ref<Text> caption);
  void LookAtHero();  // with room for the login below him

  void Start() override;
  void Tick() override;
  void OnDestroy() override;

 private:
  void Open();
  void Clear();
  void LoadPlayer(const RankInfo& info);
  GameObject* LoadPlayerOriginal(const RankInfo& info);
  GameObject* LoadPlayerSkin(int skinId);
  bool LoadPartyHero(int id, GameObject* holder);
  void LookAboveList();  // of servers
  void LookFrom(const glm::vec3& place, const glm::vec3& at);

  Ref<GameObject> playerHolder;
  std::vector<Ref<GameObject>> heroHoler;  // places of the party, in its order
  Ref<Camera> camera;
  glm::vec3 cameraPlace{0}, cameraTarget{0}, wantedPlace{0}, wantedTarget{0};
  Players myUids;
  int selectedId = -2;  // shown now; -2: nothing yet
  bool opened = false;
};
