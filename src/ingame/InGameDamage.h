#pragma once

#include <memory>

#include "engine/math/Color.h"
#include "foundation/core/PoolObject.h"

struct DamageData;

// The number or the word that rises from a hit.
class InGameDamage : public PoolObject {
 public:
  void SetDamage(const std::shared_ptr<DamageData>& damageData);
  void OnFinishAnim() { ReturnObject(); }

  void Tick() override;
  const std::string& Text() const { return text; }

 private:
  std::string text;
  float age = 0, length = 0;
  float size = 1;
  glm::vec3 from{0}, drift{0};
};
