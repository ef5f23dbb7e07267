/*
 * Dresses one baked figure and checks that pieces hang on its own bones, that wings come and go
 * with their coat, and that taking a piece off leaves a default.
 */
#include <gtest/gtest.h>

#include "battle/CharacterPartsController.h"
#include "battle/Fighters.h"
#include "data/spec/EquipmentRows.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Rig.h"
#include "engine/storage/Files.h"

TEST(OutfitTest, PiecesFollowTheModelThatWearsThem) {
  World::Clear();
  const std::string baked = Files::FindAboveProgram("build/baked");
  ASSERT_FALSE(baked.empty()) << "the figures aren't baked";
  Files::Mount(baked);
  auto* model = CreateFigure("Skin_10001");
  ASSERT_TRUE(model);
  auto* parts = model->Add<CharacterPartsController>();
  parts->UpdateAllParts();  // nobody has logged in: the default look, empty hands
  EXPECT_TRUE(parts->headPart && parts->bodyPart && parts->glovesPart && parts->shoesPart);
  EXPECT_FALSE(parts->weaponPart || parts->subPart || parts->backPart);

  EquipmentNewMetaData row;
  const auto wear = [&](EquipmentType type, const char* asset) {
    row.asset_id = asset;
    parts->SetPartWithColor(type, &row, {});
  };
  wear(EquipmentType::WEAPON, "EQ_W_13003");
  wear(EquipmentType::BODY, "EQ_B_13205");
  EXPECT_EQ(parts->weaponPart->Parent(), parts->rightHandTransform.get());
  // Nobody asked for a back piece: this body brings its own wings.
  EXPECT_TRUE(parts->backPart);

  auto* rig = model->Get<Rig>();
  auto* skin = parts->bodyPart->GetInChildren<SkinnedMeshRenderer>();
  ASSERT_TRUE(skin);
  EXPECT_EQ(skin->GetRig(), rig);
  const auto names = skin->BoneNames();
  const auto& bones = skin->Bones();
  ASSERT_EQ(names.size(), bones.size());
  // The coat's bones are looked up by name in the wearer's rig, so it bends with the model and not
  // with a skeleton of its own.
  for (size_t i = 0; i < names.size(); ++i) EXPECT_EQ(bones[i], rig->FindJoint(names[i]));

  // These Refs turn false once the old pieces are destroyed. The next coat has no wings, so the
  // back must be empty.
  const Ref<GameObject> wings = parts->backPart, coat = parts->bodyPart;
  wear(EquipmentType::BODY, "EQ_B_13209");
  EXPECT_FALSE(wings || coat || parts->backPart);
  // A null row doesn't strip the model; a piece is still worn afterwards.
  parts->SetPartWithColor(EquipmentType::WEAPON, nullptr, {});
  EXPECT_TRUE(parts->weaponPart);
  parts->SetPartWithColor(EquipmentType::BODY, nullptr, {});
  EXPECT_TRUE(parts->bodyPart);

  World::Clear();
  Files::Unmount(baked);
}
