#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/engine.h"

namespace engine {
class EffectView;
class Image;
class Text;
}  // namespace engine
class SkillItem;
struct CollectionData;
struct EquipmentNewMetaData;

// What the dialogs of the collection share.

std::shared_ptr<CollectionData> CollectionOf(int setId);
std::vector<const EquipmentNewMetaData*> PiecesOfSet(int setId);
// What the set gives at its level, a line each; before the first level, what that will give.
std::string CollectionStats(const CollectionData& record);
// "Oak Guard Lv.2"
std::string CollectionTitle(const CollectionData& record);

// A piece of a set with how often it was registered.
class EquipmentCollectItem : public Component {
 public:
  void SetData(const CollectionData& record, const EquipmentNewMetaData* row);
  void OnClickInfo();

  Ref<Image> bgImage, iconImage;
  Ref<Text> enhancementText;
  Ref<GameObject> dimmedObj;

 private:
  const EquipmentNewMetaData* data = nullptr;
};
void ShowPieces(const std::vector<Ref<EquipmentCollectItem>>& items, const CollectionData& record);

// The second form of a skill that the first full row of a set teaches.
class CollectionSkillUI : public Component {
 public:
  void SetData(const std::shared_ptr<CollectionData>& record);
  void OnClickGetSkill();

  Event<> onTaken;
  Ref<SkillItem> priorSkillItem, nextSkillItem;
  Ref<Text> titleText, descText;
  Ref<GameObject> skillObject, lockSkillObject, getBtn, doneObj;
  Ref<EffectView> getParticle;

 private:
  std::shared_ptr<CollectionData> data;
};
// The skill is there to be taken.
bool CanTakeCollectionSkill(const CollectionData& record);
// There is one still to come.
bool HasCollectionSkillLeft(const CollectionData& record);
