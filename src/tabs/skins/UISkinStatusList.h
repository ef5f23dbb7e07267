#pragma once

#include <map>
#include <string>
#include <vector>

#include "data/spec/Kinds.h"
#include "engine/engine.h"
#include "engine/ui/template/Prefab.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
struct SkinMetaData;

// One bonus of a skin: its sign and what it says.
class UISkinStatusItem : public Component {
 public:
  void SetData(StatKey stat, ValueType type, float value, bool shortDesc);
  Ref<Image> icon;
  Ref<Text> desc;
};

// The bonuses of one skin, or of several added up.
class UISkinStatusList : public Component {
 public:
  void ClearData();
  // Adds the skin's bonuses at that level.
  void AddData(int level, const SkinMetaData& row, bool shortDesc);

  Prefab itemPrefab;

 private:
  struct Sum {
    ValueType type;
    float value = 0;
  };
  void Redraw(bool shortDesc);

  std::map<StatKey, Sum> sums;
  std::vector<Ref<UISkinStatusItem>> items;
};
