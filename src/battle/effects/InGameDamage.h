#pragma once

#include <memory>
#include <vector>

#include "engine/math/Color.h"
#include "foundation/core/PoolObject.h"

class WorldText;
struct DamageData;

// The number or the word that rises from a hit, and goes back to its pool by itself.
class InGameDamage : public PoolObject {
 public:
  void SetDamage(const std::shared_ptr<DamageData>& damageData);
  void OnFinishAnim() { ReturnObject(); }

  void Tick() override;
  void OnDisable() override;

  Ref<WorldText> text;

 private:
  float age = 0;
  float size = 1;
  Color color;
  glm::vec3 from{0};
  float aside = 0;  // where it drifts
  float rise = 0;
  static inline std::vector<InGameDamage*> shown;
};
