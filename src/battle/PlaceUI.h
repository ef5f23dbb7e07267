#pragma once

#include <string>

#include "engine/ui/ModelView.h"

namespace engine {
class JsonValue;
struct Mood;
class ParticleSystem;
class PointLight;
}  // namespace engine

// A place of the road inside the interface, with figures in it: the background of what is worth
// telling. The way leads along +z; who stands there without a rotation faces the viewer.
class PlaceUI : public ModelView {
 public:
  // A land has a look for every three difficulties, from 0. Dress puts it on.
  static int LookOf(int difficulty);
  static void Dress(GameObject& land, const JsonValue& facts, int difficulty, Mood& mood);

  // A world's land, from 1, in the light of a difficulty, from 1.
  void SetPlace(int world, int difficulty);
  // Where the camera is and what it looks at; it glides there in some seconds, or is there at once.
  void LookFrom(const glm::vec3& place, const glm::vec3& at, float seconds = 0);
  GameObject* AddFigure(const std::string& figure, const glm::vec3& place, float turn = 0,
                        const char* state = nullptr);
  // A piece of equipment about its own middle.
  GameObject* AddPiece(const std::string& asset, const glm::vec3& place);
  ParticleSystem* AddEffect(const std::string& effect, const glm::vec3& place);
  GameObject* AddHero(const glm::vec3& place, float turn = 0, const char* state = nullptr);
  PointLight* AddLight(const glm::vec3& place, const glm::vec3& color, float range);
  void MoveLand(float z);  // under the feet of who runs

  std::shared_ptr<Mood> mood;  // may be changed at any time

  void LateTick() override;

 protected:
  void Aim(Camera& camera) override;

 private:
  void Prepare();
  GameObject* Put(GameObject* made, const glm::vec3& place, float turn, const char* state);

  Ref<GameObject> land_;
  int world_ = 0;
  glm::vec3 from_{0, 3, -12}, fromAt_{0, 1.6f, 0}, to_ = from_, toAt_ = fromAt_;
  float way_ = 1, seconds_ = 0;
};
