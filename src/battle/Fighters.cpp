/*
 * Builds the objects that stand in a fight and the figures that are only looked at. CreateFighter
 * makes an inactive object, adds the fighter's class and calls FitOut, which hangs the figure
 * under it, reads its ranges and height from the model's facts and adds the effects; only then is
 * the object switched on. CreateHeroes picks the class from the tables and goes the same way.
 * CreateHeroFigure skips all of that and just dresses a skin's model.
 */
#include "battle/Fighters.h"

#include "battle/CharacterPartsController.h"
#include "battle/companions/HeroPartner.h"
#include "battle/companions/HeroesVariants.h"
#include "battle/effects/InGameAttached.h"
#include "battle/effects/InGameHpBar.h"
#include "battle/monsters/MonsterSpring.h"
#include "data/spec/SpecDataManager.h"
#include "engine/app/Log.h"
#include "engine/render/Model.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Rig.h"
#include "engine/storage/Files.h"
#include "rules/store/DataManager.h"

GameObject* CreateFigure(const std::string& figure, GameObject* parent) {
  const std::string path = "figures/" + figure;
  if (!Files::HasResource(path + ".glb")) {
    LogWarning("no figure %s among the mounted bundles", figure.c_str());
    return nullptr;
  }
  return Instantiate(path, parent);
}

// The fallback covers tables that are not there, an id without a row and a row whose figure is in
// no mounted bundle.
std::string SkinFigure(int skinId) {
  const auto* tables = SpecDataManager::Instance();
  const auto* row = tables ? tables->GetSkinMetaData(skinId) : nullptr;
  return row && Files::HasResource("figures/" + row->asset_id + ".glb") ? row->asset_id
                                                                        : "Skin_10001";
}

GameObject* CreateHeroFigure(GameObject* parent) {
  auto* model = CreateFigure(SkinFigure(DataManager::Instance()->GetCurrentSkin()), parent);
  if (model && model->Get<Rig>()) model->GetOrAdd<CharacterPartsController>()->UpdateAllParts();
  return model;
}

namespace {

constexpr float kCompanionSize = 0.75f;

// The object is left inactive in either case; the flag only decides whether the particles start
// when it is switched on. So Slash and Hit can be activated at once without starting by
// themselves, while Stunned plays when it is shown.
GameObject* AddEffect(GameObject* parent, const char* name, bool active) {
  auto* made = GameObject::Create(name, parent, false);
  auto* particles = made->Add<ParticleSystem>();
  particles->recipe = ParticleRecipe::Load(std::string("effects/") + name);
  particles->playOnEnable = active;
  return made;
}

}  // namespace

void FitOut(Character* fighter, const std::string& figure) {
  GameObject* object = fighter->object;
  auto* model = CreateFigure(figure, object);
  // Stands for the height when there is no model, so that the stun effect still hangs overhead.
  float height = 3;
  if (model) {
    const auto source = Model::Load("figures/" + figure);
    const JsonValue& facts = source->facts;
    fighter->attackRange = float(facts["attackRange"].Double(2.6));
    fighter->characterRange = float(facts["characterRange"].Double(1));
    fighter->modelDiameter = float(facts["modelDiameter"].Double(2));
    height = float(facts["height"].Double(3));
    fighter->SetBody(model);
    auto* rig = model->Get<Rig>();
    if (rig) fighter->followingTransform = rig->Anchor("following");
    if (auto* monster = dynamic_cast<Monster*>(fighter)) {
      monster->isMelee = facts["melee"].Bool(true);
    } else if (auto* companion = dynamic_cast<Heroes*>(fighter)) {
      companion->projectileTrans = rig ? rig->Anchor("muzzle") : nullptr;
      companion->atkParticle = AddEffect(model, "Slash", false);
      companion->atkParticle->SetActive(true);
      if (!dynamic_cast<HeroesMonkeyKing*>(fighter)) {  // the hero stands out among his company
        // The effects on the fighter's own object are not scaled with the model, so the height
        // shrinks too: 3 becomes 2.25.
        model->SetLocalScale(model->LocalScale() * kCompanionSize);
        height *= kCompanionSize;
      }
    } else if (rig && !dynamic_cast<HeroPartner*>(fighter)) {  // which wears nothing
      // Only makes sure that the controller exists; unlike in CreateHeroFigure, nothing is put on
      // here.
      model->GetOrAdd<CharacterPartsController>();
    }
  }
  auto* stun = AddEffect(object, "Stunned", true);
  stun->SetLocalPosition({0, height, 0});
  stun->Add<InGameAttachedStun>();
  fighter->stunFx = stun;
  if (auto* monster = dynamic_cast<Monster*>(fighter)) {
    monster->hitFx = AddEffect(object, "Hit", false);
    monster->hitFx->SetLocalPosition({0, height * 0.5f, 0});
    monster->hitFx->SetActive(true);
  }
  if (auto* bud = dynamic_cast<MonsterSpring*>(fighter)) {
    bud->dieEffect = AddEffect(object, "Wilt", false);
    bud->dieEffect->SetActive(true);
  }
}

Heroes* CreateHeroes(int id, GameObject* parent, const glm::vec3& place,
                     const glm::quat& rotation) {
  const std::string figure = "HERO_" + std::to_string(id);
  const auto* tables = SpecDataManager::Instance();
  // Without loaded tables or a row the skill counts as NONE, which ends in the default case and
  // gives a plain Heroes.
  const auto* row = tables && tables->IsDataLoaded() ? tables->GetHeroesMetaData(id) : nullptr;
  switch (row ? row->skill_id : HeroesSkillID::NONE) {
    case HeroesSkillID::skill_tornado:
      return CreateFighter<HeroesUniqueElf>(figure, parent, place, rotation);
    case HeroesSkillID::skill_katanaDance:
      return CreateFighter<HeroesUniqueNinja>(figure, parent, place, rotation);
    default:
      return CreateFighter<Heroes>(figure, parent, place, rotation);
  }
}
