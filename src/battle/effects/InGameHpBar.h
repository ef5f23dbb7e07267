#pragma once

#include <string>

#include "engine/engine.h"
#include "engine/render/Visual.h"

class Character;
class WorldText;
struct MonsterData;

// The hit points above a fighter.
class InGameHpBar : public Visual {
 public:
  // Gives one to a fighter; a boss's is larger and carries its name.
  static void Attach(Character* fighter, bool isBoss);
  // Shows how long a summoned fighter stays.
  static InGameHpBar* AttachTime(Character* fighter);

  float Value() const { return value; }
  void ChangeHpBar(float rate) { value = std::clamp(rate, 0.0f, 1.0f); }
  void Draw(View& view) override;

  Color color = Color::Hex(0xF0575A);
  glm::vec2 size{1.0f, 0.14f};
  bool isHiddenWhenFull = true;  // a crowd shows only who was hit

 private:
  float value = 1;
};

class InGameNamedHpBar : public InGameHpBar {
 public:
  void SetData(const MonsterData& data);
  void Draw(View& view) override;

  Ref<WorldText> nameText;
};
