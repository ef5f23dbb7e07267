#pragma once

#include "engine/engine.h"

struct MonsterData;

// The hit points above a fighter.
class InGameHpBar : public Component {
 public:
  float Value() const { return value; }
  void ChangeHpBar(float rate);

 protected:
  float value = 1;
};

// With a boss's name.
class InGameNamedHpBar : public InGameHpBar {
 public:
  void SetData(const MonsterData& data);
  const std::string& Name() const { return nameText; }

 private:
  std::string nameText;
};
