#pragma once

#include <memory>
#include <vector>

#include "engine/math/Color.h"
#include "foundation/core/PoolObject.h"

class Character;
class WorldText;
struct DamageData;

// What differs by the language's letters.
struct DamageStyle {
  float word = 0.5f;  // its size: dense signs need more
  const char* mark = "!";
};

// The number or the word that rises from a hit, and goes back to its pool by itself.
class InGameDamage : public PoolObject {
 public:
  void SetDamage(const std::shared_ptr<DamageData>& damageData, Character* on = nullptr);
  void OnFinishAnim() { ReturnObject(); }

  void Tick() override;
  void OnDisable() override;

  Ref<WorldText> text;
  DamageStyle style;

 private:
  float age = 0;
  float size = 1;
  float crowd = 1;  // its share of that among many
  bool isWord = false;
  Ref<Character> of;  // who was hit
  Color color;
  glm::vec3 from{0};
  float aside = 0;  // where it drifts
  float rise = 0;
  static inline std::vector<InGameDamage*> shown;
};
