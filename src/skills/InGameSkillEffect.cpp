#include "skills/InGameSkillEffect.h"

#include "battle/Character.h"
#include "engine/render/ParticleSystem.h"
#include "server/GameManager.h"

void InGameSkillEffect::Init(bool follow, Character* caster, Character* at,
                             std::shared_ptr<CharacterData> data,
                             std::shared_ptr<SkillData> skill) {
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
  const auto done = std::exchange(FinishDelegate, nullptr);
  if (done) done(this);
}

void InGameSkillEffect::SwitchOwner(Character* caster, std::shared_ptr<CharacterData> data) {
  character = caster;
  chaData = std::move(data);
}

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
