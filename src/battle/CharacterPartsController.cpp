/*
 * Dresses a fighter's model in its equipment, one piece per slot. An item or table id is first
 * turned into an asset name, then Wear swaps the old piece for the new one. Held and head pieces
 * hang from the rig's anchors, while body, gloves and shoes are skinned to the fighter's own
 * bones. Awake has to find the anchors before anything is worn, and onDressed follows each change
 * of a slot.
 */
#include "battle/CharacterPartsController.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "data/records/EquipmentData.h"
#include "data/spec/SpecDataManager.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Rig.h"
#include "rules/store/DataManager.h"

namespace {

// Looks among the items the player owns. Data not loaded, an unknown id and an item without
// metadata all give an empty name, which Wear takes as a request for the default look.
std::string AssetOfItem(int eid) {
  const auto* player = DataManager::Instance();
  if (!player || !player->isDataLoaded) return "";
  for (auto& item : player->equipments)
    if (item->eId == eid) return item->metaData ? item->metaData->asset_id : "";
  return "";
}

std::string AssetOfRow(int id) {
  const auto* tables = SpecDataManager::Instance();
  const auto* row = tables && tables->IsDataLoaded() ? tables->GetEquipmentMetaData(id) : nullptr;
  return row ? row->asset_id : "";
}

// Hands have no default: without a weapon or sub weapon the slot stays empty.
const char* DefaultAsset(EquipmentType type) {
  switch (type) {
    case EquipmentType::HEAD:
      return "EQ_H_19301";
    case EquipmentType::BODY:
      return "EQ_B_19201";
    case EquipmentType::GLOVE:
      return "EQ_G_19401";
    case EquipmentType::SHOE:
      return "EQ_S_19501";
    default:
      return "";
  }
}

}  // namespace

// Without a rig the anchors stay null, and InstantiateParts then hangs pieces from the fighter's
// object itself.
void CharacterPartsController::Awake() {
  if (auto* rig = Get<Rig>()) {
    headTransform = rig->Anchor("headTransform");
    leftHandTransform = rig->Anchor("leftHandTransform");
    rightHandTransform = rig->Anchor("rightHandTransform");
    backTransform = rig->Anchor("backTransform");
  }
  goldWingObj = object->Find("goldWing");
}

// Returns the slot by reference so that Wear can replace what it holds. Types not listed share the
// shoes' slot, which is why SetPartWithColor turns ACC away first.
Ref<GameObject>& CharacterPartsController::Place(EquipmentType type) {
  switch (type) {
    case EquipmentType::WEAPON:
      return weaponPart;
    case EquipmentType::SUB_WEAPON:
      return subPart;
    case EquipmentType::HEAD:
      return headPart;
    case EquipmentType::BODY:
      return bodyPart;
    case EquipmentType::GLOVE:
      return glovesPart;
    default:
      return shoesPart;
  }
}

void CharacterPartsController::Wear(EquipmentType type, const std::string& worn) {
  Ref<GameObject>& place = Place(type);
  // The old piece goes before the asset is known, so an empty name still clears the slot.
  RemovePart(place.get());
  place = nullptr;
  const std::string asset = worn.empty() ? DefaultAsset(type) : worn;
  if (!asset.empty()) {
    switch (type) {
      case EquipmentType::HEAD:
        place = InstantiateParts(asset, glm::vec3(1), headTransform.get());
        break;
      case EquipmentType::WEAPON:
        place = InstantiateParts(asset, glm::vec3(1), rightHandTransform.get());
        break;
      case EquipmentType::SUB_WEAPON:
        place = InstantiateParts(asset, glm::vec3(1), leftHandTransform.get());
        break;
      default:
        place = InstantiateParts(asset);
        AddOutfitPiece(place.get());
        break;
    }
  }
  if (type == EquipmentType::BODY) {
    // Two bodies bring a back piece: EQ_B_13204 adds EQ_B_13204_1. Any other body removes the one
    // left by its predecessor.
    UpdateBackPart(asset == "EQ_B_13204" || asset == "EQ_B_13205" ? asset + "_1" : "");
    if (goldWingObj) goldWingObj->SetActive(asset == "EQ_B_13209");
  }
  onDressed();
}

void CharacterPartsController::UpdateAllParts() {
  const auto* player = DataManager::Instance();
  const HeroInfoData none;
  // With no player or hero, a default record supplies the ids, so the slots are still gone
  // through.
  const HeroInfoData& worn = player && player->hero ? *player->hero : none;
  UpdateHeadPart(worn.head);
  UpdateWeaponPart(worn.weapon);
  UpdateSubPart(worn.sub);
  UpdateBodyPart(worn.body);
  UpdateGlovesPart(worn.gloves);
  UpdateShoesPart(worn.shoes);
}

void CharacterPartsController::UpdateHeadPart(int eid) {
  Wear(EquipmentType::HEAD, AssetOfItem(eid));
}
void CharacterPartsController::UpdateWeaponPart(int eid) {
  Wear(EquipmentType::WEAPON, AssetOfItem(eid));
}
void CharacterPartsController::UpdateSubPart(int eid) {
  Wear(EquipmentType::SUB_WEAPON, AssetOfItem(eid));
}
void CharacterPartsController::UpdateBodyPart(int eid) {
  Wear(EquipmentType::BODY, AssetOfItem(eid));
}
void CharacterPartsController::UpdateGlovesPart(int eid) {
  Wear(EquipmentType::GLOVE, AssetOfItem(eid));
}
void CharacterPartsController::UpdateShoesPart(int eid) {
  Wear(EquipmentType::SHOE, AssetOfItem(eid));
}

// The dummy variants take ids of equipment table rows, so a piece can be shown without the player
// owning it.
void CharacterPartsController::EquipDummyHeadPart(int id) {
  Wear(EquipmentType::HEAD, AssetOfRow(id));
}
void CharacterPartsController::EquipDummyWeaponPart(int id) {
  Wear(EquipmentType::WEAPON, AssetOfRow(id));
}
void CharacterPartsController::EquipDummySubPart(int id) {
  Wear(EquipmentType::SUB_WEAPON, AssetOfRow(id));
}
void CharacterPartsController::EquipDummyBodyPart(int id) {
  Wear(EquipmentType::BODY, AssetOfRow(id));
}
void CharacterPartsController::EquipDummyGlovesPart(int id) {
  Wear(EquipmentType::GLOVE, AssetOfRow(id));
}
void CharacterPartsController::EquipDummyShoesPart(int id) {
  Wear(EquipmentType::SHOE, AssetOfRow(id));
}

void CharacterPartsController::UpdateBackPart(const std::string& asset_id) {
  RemovePart(backPart.get());
  backPart =
      asset_id.empty() ? nullptr : InstantiateParts(asset_id, glm::vec3(1), backTransform.get());
}

void CharacterPartsController::SetPartWithColor(EquipmentType type,
                                                const EquipmentNewMetaData* data, Color color) {
  if (type == EquipmentType::ACC) return;
  if (!data) {
    // An empty hand keeps what it holds; the rest gets the player's default look.
    if (type != EquipmentType::WEAPON && type != EquipmentType::SUB_WEAPON) Wear(type, "");
    return;
  }
  // Wear comes first because the colour is set on the renderers of the new piece; those of the old
  // one are destroyed. An empty asset name colours the default piece.
  Wear(type, data->asset_id);
  SetBaseColor(Place(type).get(), color);
}

GameObject* CharacterPartsController::InstantiateParts(const std::string& assetPath,
                                                       const glm::vec3& scale, GameObject* parent) {
  auto* piece = CreateFigure(assetPath, parent ? parent : object);
  // The piece sits exactly on its parent: no offset and the identity rotation, w first.
  if (piece) piece->SetLocalPlace(glm::vec3(0), {1, 0, 0, 0}, scale);
  return piece;
}

void CharacterPartsController::AddOutfitPiece(GameObject* piece) {
  auto* rig = Get<Rig>();
  if (!piece || !rig) return;
  std::vector<SkinnedMeshRenderer*> skins;
  piece->CollectInChildren(skins, true);
  // Skins are bound to the fighter's rig before the piece's own rig is destroyed, so they move
  // with the fighter's animation and don't depend on bones about to lose their owner.
  for (auto* skin : skins) skin->ChangeBones(rig);
  if (auto* own = piece->Get<Rig>()) Destroy(own);
  if (piece->Parent() != object) piece->SetParent(object, false);
  piece->SetLocalPlace(glm::vec3(0), {1, 0, 0, 0}, glm::vec3(1));
}

void CharacterPartsController::RemovePart(GameObject* piece) {
  // Destroyed at once, not queued, so the old piece is gone before its successor is created.
  if (piece) World::DestroyNow(piece);
}

// Sets baseColor on each renderer found in the piece and leaves color, which SetColor writes, as
// it is. A null piece is ignored.
void CharacterPartsController::SetBaseColor(GameObject* o, Color color) {
  std::vector<ModelRenderer*> found;
  if (o) o->CollectInChildren(found, true);
  for (auto* renderer : found) renderer->baseColor = color;
}

void CharacterPartsController::SetColor(GameObject* o, Color color) {
  std::vector<ModelRenderer*> found;
  if (o) o->CollectInChildren(found, true);
  for (auto* renderer : found) renderer->color = color;
}
