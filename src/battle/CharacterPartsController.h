#pragma once

#include <string>

#include "data/spec/Kinds.h"
#include "engine/engine.h"

struct EquipmentNewMetaData;

// Dresses a hero's model. Rigid pieces hang on its anchors; skinned ones follow its joints.
class CharacterPartsController : public Component {
 public:
  // What the player wears. The ids are those of the items; without the item the default piece is
  // put on, or nothing in the hands.
  void UpdateAllParts();
  void UpdateHeadPart(int eid);
  void UpdateWeaponPart(int eid);
  void UpdateSubPart(int eid);
  void UpdateBodyPart(int eid);
  void UpdateGlovesPart(int eid);
  void UpdateShoesPart(int eid);
  void UpdateBackPart(const std::string& asset_id);

  // The same by the ids of the tables.
  void EquipDummyHeadPart(int eid);
  void EquipDummyWeaponPart(int eid);
  void EquipDummySubPart(int eid);
  void EquipDummyBodyPart(int eid);
  void EquipDummyGlovesPart(int eid);
  void EquipDummyShoesPart(int eid);
  void EquipDummyBackPart(const std::string& asset_id) { UpdateBackPart(asset_id); }
  void SetPartWithColor(EquipmentType type, const EquipmentNewMetaData* data, Color color);

  void SetBaseColor(GameObject* o, Color color);
  void SetColor(GameObject* o, Color color);

  GameObject* InstantiateParts(const std::string& assetPath, const glm::vec3& scale = glm::vec3(1),
                               GameObject* parent = nullptr);
  void AddOutfitPiece(GameObject* piece);
  void RemovePart(GameObject* piece);

  Ref<GameObject> headTransform, leftHandTransform, rightHandTransform, backTransform;
  Ref<GameObject> goldWingObj;
  Ref<GameObject> headPart, weaponPart, subPart, bodyPart, glovesPart, shoesPart, backPart;
  Event<> onDressed;

  void Awake() override;

 private:
  void Wear(EquipmentType type, const std::string& asset);  // empty: the default, or none
  Ref<GameObject>& Place(EquipmentType type);
};
