/*
 * Runs what all skill effects have in common. Init stores the caster, target and data, Tick keeps
 * a following effect at its caster, and the end of the particles finishes and destroys it. Finish
 * tells the caster through needDelete and FinishDelegate. The other methods are tools for the
 * derived skills.
 */
#include "skills/InGameSkillEffect.h"

#include "battle/BattleMap.h"
#include "battle/companions/HeroPartner.h"
#include "engine/render/ParticleSystem.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/NumberUtil.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "skills/EffectTemplates.h"

void InGameSkillEffect::Init(bool follow, Character* caster, Character* at,
                             std::shared_ptr<CharacterData> data,
                             std::shared_ptr<SkillData> skill) {
  // Stored first, so that an override of the shorter Init can already read it.
  skillData = std::move(skill);
  Init(follow, caster, at, std::move(data));
}

void InGameSkillEffect::Init(bool follow, Character* caster, Character* at,
                             std::shared_ptr<CharacterData> data) {
  isFollow = follow;
  character = caster;
  target = at;
  chaData = std::move(data);
  needDelete = false;
  UpdateFxObjs();
}

void InGameSkillEffect::Finish() {
  needDelete = true;
  // Emptied before the call, so a second Finish, even from inside the delegate, calls nobody.
  const auto done = std::exchange(FinishDelegate, nullptr);
  if (done) done(this);
}

void InGameSkillEffect::SwitchOwner(Character* caster, std::shared_ptr<CharacterData> data) {
  character = caster;
  chaData = std::move(data);
}

// Finish comes before Destroy, so the delegate still gets a whole effect.
void InGameSkillEffect::ForceReturnObject() {
  StopAllRoutines();
  Finish();
  Destroy(object);
}

void InGameSkillEffect::UpdateFxObjs() {
  const auto* game = GameManager::Instance();
  for (auto& part : fxObjs)
    if (part) part->SetActive(!game || game->ShowEffect());
}

void InGameSkillEffect::Awake() {
  if (auto* particles = Get<ParticleSystem>())
    particles->onStopped.Add(this, [this] { OnParticlesStopped(); });
}

void InGameSkillEffect::OnParticlesStopped() { ForceReturnObject(); }

void InGameSkillEffect::Tick() {
  if (isFollow && character) object->SetPosition(character->Position());
}

void InGameSkillEffect::PlayStartSound() {
  auto* sounds = SoundManager::Instance();
  if (sounds && soundFx != SoundFX::NONE && soundFx != SoundFX::UnknownSound)
    sounds->PlaySFX(soundFx);
}

float InGameSkillEffect::Rune(RuneID rune) const {
  const auto* player = DataManager::Instance();
  return player && chaData ? player->GetRuneStatByID(ToInt(rune), chaData->cType) : 0;
}

// Takes from what is left, not from the maximum: 0.1 of 1000 leaves 900, and again leaves 810.
void InGameSkillEffect::ChargeHp(float share) {
  if (chaData) chaData->curHp -= NumberUtil::BigIntMultiply(chaData->curHp, share);
}

// The clamp keeps a long frame from turning the scale negative. The length covers all three axes,
// so an even scale counts as gone at about 0.115 each.
bool InGameSkillEffect::ShrinkOut(float rate) {
  object->SetLocalScale(object->LocalScale() * (1 - std::clamp(Clock::delta * rate, 0.0f, 1.0f)));
  return glm::length(object->LocalScale()) <= 0.2f;
}

// The rune's value is the chance: 0.3 succeeds when the random number is below 0.3, and 0 never
// does.
void InGameSkillEffect::RollSkull() {
  const auto* hero = dynamic_cast<Hero*>(character.get());  // a rival has nobody to call
  if (!hero || !hero->heroData || Rune(RuneID::skill_dark_necromance) <= Random::Value()) return;
  auto* map = CurrentMap();
  auto* skull = CreateEffect<InGameSkillEffect>("InGame/SkillEffect/Skill_10201_c_Skull",
                                                map ? map->SpawnTransform() : nullptr,
                                                object->Position(), object->Rotation());
  if (!skull) return;
  skull->Init(false, character.get(), nullptr, chaData, nullptr);
  // Moves the skull up to 3 units along each level axis.
  const float x = Random::Range(-3.0f, 3.0f), z = Random::Range(-3.0f, 3.0f);
  skull->object->SetPosition(skull->object->Position() + glm::vec3(x, 0, z));
  if (auto* partner = skull->Get<HeroPartner>()) partner->InitHeroData(hero->heroData, false);
}
