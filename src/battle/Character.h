#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/CharacterAnimController.h"
#include "battle/CharacterState.h"
#include "data/records/CharacterData.h"
#include "foundation/core/PoolObject.h"
#include "rules/DamageData.h"

namespace engine {
class BlobShadow;
class ModelRenderer;
class ParticleSystem;
}  // namespace engine
class InGameHpBar;
class InGameSkillEffect;
class InGameSkillEffectHeal;
struct HeroData;

struct Blow {
  std::shared_ptr<DamageData> damage;
  std::optional<glm::vec3> push = {};
  float stun = 0;        // seconds
  bool isThrow = false;  // who is pushed loses his footing
  bool isShare = false;  // of the hit points that are left: no strength against bosses adds to it
  bool isPiercing = false;  // past the defence
  bool freezes = false;
};

class Character;

// What a fighter is in the middle of. One that comes from its pool again starts anew.
struct FighterLife {
  bool IsPlayingSkill = false;
  float AdditionalForestSpeedMulti = 0;  // the forest's extra share of the walking speed
  Ref<Character> target;
  CharacterState state = CharacterState::IDLE;
  float atkDelay = 0;
  bool isAttachedCurse = false;  // by a curse or a poison: defence doesn't count
  float attackDelay = 0.05f;     // until the next attack
  float healtime = 0;
  float invincibleTime = 0;
  bool isAttackLock = false;
  bool isKnockbackLock = false;
  bool isNonStateKnockbackLock = false;
  bool isRunLock = false;
  bool isShowing = true;  // appears; does nothing yet
  bool isMoveLock = false;
  CharacterType whoKillMe = CharacterType::HERO;
  std::vector<Ref<InGameSkillEffect>> skillFxList;
  float characterSpeed = 0;  // walked in the last frame
  bool isForceMove = false;  // on a scripted walk
  Ref<GameObject> forceTargetTransform;
  std::optional<glm::vec3> post;  // of its line in a duel: it fights from there
  Ref<InGameSkillEffectHeal> healEffect;
};

// A fighter on a battle map. Its object stands on the ground and moves; the model below it, its
// `body`, turns and is animated. All damage comes from what the model's clips call.
class Character : public PoolObject, public FighterEvents, public FighterLife {
 public:
  using DamagePtr = std::shared_ptr<DamageData>;
  using Force = std::optional<glm::vec3>;

  // True when this hit killed.
  virtual bool Hit(const Blow& blow);
  virtual float HpRate() const { return 0; }
  virtual std::shared_ptr<HeroData> GetHeroData() const { return nullptr; }
  virtual int GetMetaDataIndex() const { return record_ ? record_->id : 0; }
  virtual bool SetAttachedCurse(bool isOn) { return isAttachedCurse = isOn; }
  virtual void Frozen(float stunTime);
  virtual void Die();
  void SetHeal(const BigInteger& changeHP);  // with a light around the fighter

  // One step of a scripted walk; true until the step after the one that arrives.
  bool ForceMoveToTarget(GameObject* goal, bool notMoveAnim = false);

  CharacterState GetState() const { return state; }
  void SetState(CharacterState value) { state = value; }

  // The battle numbers; null until the fighter is initialised. Whoever may outlive the fighter
  // keeps the shared record.
  CharacterData* Data() const { return record_.get(); }
  const std::shared_ptr<CharacterData>& GetCharacterData() const { return record_; }
  CharacterType GetCharacterType() const { return record_ ? record_->cType : CharacterType::HERO; }
  BigInteger GetCurHP() const { return record_ ? record_->curHp : BigInteger(0); }
  BigInteger GetMaxHP() const { return record_ ? record_->maxHp : BigInteger(0); }

  GameObject* GetTransform() const { return object; }
  GameObject* GetBodyTransform() const { return body.get(); }
  GameObject* GetFollowingTransform() const;  // what cameras look at
  glm::vec3 Position() const { return object->Position(); }

  float GetAttackRange() const { return attackRange; }
  float GetCharacterRange() const { return characterRange; }
  void SetCharacterRange(float value) { characterRange = value; }
  float GetModelDiameter() const { return modelDiameter; }
  bool IsAttachedCurse() const { return isAttachedCurse; }
  Character* Target() const { return target.get(); }
  bool IsMainHero() const { return isMainHero; }
  int GetSeq() const { return seq; }
  int ID() const { return id; }
  CharacterAnimController* AnimController() const { return animController.get(); }
  bool IsShowing() const { return isShowing; }
  float CharacterSpeed() const { return characterSpeed; }
  void SetInvincible(float seconds) { invincibleTime = seconds; }
  bool IsInvincible() const { return invincibleTime > 0; }
  void SetIsMoveLock(bool value) { isMoveLock = value; }
  bool IsAnimLock() const { return isKnockbackLock || isRunLock; }
  bool CanAttack() const;

  float GetTargetDistance() const;  // -1 without a target
  glm::vec3 Forward() const;        // its direction counts, not its length
  void StopAllActions();

  // Always shown, whatever the player's setting: labels such as BLOCKED.
  void ShowSpecialDamage(const DamagePtr& damageData);
  void ShowSpecialDamage(DamageType label);
  virtual void ShowDamage(const DamagePtr& damageData);
  virtual void CheckDps(const DamageData& damageData, bool isDamageCheck);
  virtual void ChangeBodyColor(Color color, float duration);  // a flash
  void FlashHit();  // at most every now and then, or a crowd's blows would leave one white
  virtual void SetBodyColor(Color color);  // lasting; alpha fades

  // Pushes. Start them on whoever should end them.
  Routine Knockback(glm::vec3 force, float time, bool isAnimate);
  Routine NonStateKnockback(glm::vec3 force, float time, bool isAnimate);
  Routine Stun(float time);

  // Takes a model as the body: its animations, meshes, shadow and the measures it tells.
  virtual void SetBody(GameObject* model);

  void Awake() override;
  void Start() override;
  void Tick() override;
  void LateTick() override;
  void OnDisable() override;

  Ref<GameObject> body;
  Ref<GameObject> followingTransform;
  Ref<CharacterAnimController> animController;
  Ref<InGameHpBar> hpBar;
  float attackRange = 0;
  float characterRange = 0;  // the body's radius: adds to the reach of whoever attacks it
  Ref<GameObject> stunFx;    // carries InGameAttachedStun; shown while stunned
  float modelDiameter = 0;

  int id = 0;
  int seq = 0;
  bool isMainHero = false;

 protected:
  virtual void Renew();  // out of its pool, before it starts again
  // Runs once before the first frame.
  virtual Routine StartUp();
  virtual void StartProgress() {}
  virtual bool FindTarget() { return true; }
  virtual void CheckAction();
  virtual float StepLength() const;             // of this frame, by the record's speed
  virtual float MoveRate() const { return 1; }  // of its speed
  virtual void LookAt();
  virtual glm::vec3 Aside() const { return aside_; }  // where it stands about its target
  virtual AnimState GetAttackAnim() { return AnimState::ATK1; }
  virtual Routine PlayAttack();
  virtual Routine PlayKnockback();
  virtual Routine PlayIdle();
  virtual void UpdateHpBar();

  void SetRecord(std::shared_ptr<CharacterData> record) { record_ = std::move(record); }
  // Sets the walk going; `speed` of its animation.
  void StartMoving(float speed);
  // One step of `length` toward the target, inside the map.
  void Walk(float length);
  bool InReach(float distance) const { return distance < attackRange + target->characterRange; }
  void TurnTo(const glm::vec3& place);  // at most 400 degrees a second
  void FaceAtOnce(const glm::vec3& place);
  void StartIdle();
  void EndRun();
  // One step of a dash that ends in an attack skill; true once it is there.
  bool DashTo(const glm::vec3& goal, float speed);
  Routine FadeIn(float seconds);
  Routine FadeOut(float delay, float seconds);
  void EndKnockback();
  void StunFor(float seconds);  // 0: not at all
  void CollectRenderers();
  float HpShare() const;  // of the maximum
  void ShowNumber(const DamagePtr& damageData);

  std::vector<Ref<ModelRenderer>> renderers_;

 private:
  Routine Push(glm::vec3 force, bool whileActive);
  void EndFlash();
  double nextFlash_ = 0, nextLabel_ = 0;
  DamageType lastLabel_{};

  std::shared_ptr<CharacterData> record_;
  glm::vec3 aside_{0};
  Ref<BlobShadow> shadow_;
  float shadowAlpha_ = 0;
  float flashLeft_ = 0;
  float hpVelocity_ = 0;
  mutable BigInteger shareOf_, shareMax_;
  mutable float share_ = 0;
};

// Where a push or a step may end: inside the running map's box, on the ground. The forest has none.
glm::vec3 KeepInMap(glm::vec3 place, bool onGround);

// The battle's map; null outside of one.
class BattleMap;
BattleMap* CurrentMap();

// Toward `to` by at most `step`, without going past it.
inline glm::vec3 MoveTowards(const glm::vec3& from, const glm::vec3& to, float step) {
  const glm::vec3 way = to - from;
  const float length = glm::length(way);
  return length <= step || length == 0 ? to : from + way * (step / length);
}
// None for a vector of no length.
inline glm::vec3 Unit(const glm::vec3& v) {
  const float length = glm::length(v);
  return length < 1e-5f ? glm::vec3(0) : v / length;
}
