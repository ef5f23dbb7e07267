#pragma once

#include <string_view>

#include "battle/AnimState.h"
#include "engine/anim/Animator.h"
#include "engine/scene/Component.h"

// What the clips of a fighter's model bring about at their moments.
class FighterEvents {
 public:
  virtual ~FighterEvents() = default;
  virtual void OnAttackHit() = 0;
  virtual void OnAttackKick() = 0;
  virtual void OnAttackSkill() = 0;
  virtual void OnAttackSpecialAttack() = 0;
  virtual void OnKnockback() = 0;
  virtual void OnDie() = 0;
};

// Sits on a fighter's model: plays its animations and hands on what its clips call.
class CharacterAnimController : public engine::Component, public engine::ClipListener {
 public:
  template <class Fighter>
  void Init(Fighter* fighter) {
    owner_ = fighter;
    events_ = fighter;
  }

  engine::Animator* Animator() const { return Get<engine::Animator>(); }
  bool IsAnimator() const { return Animator() != nullptr; }
  AnimState State() const { return state_; }
  void SetState(AnimState state) { state_ = state; }
  bool IsAnimProgress() const { return isAnimProgress_; }

  // Ends with the animation. Start it on the fighter.
  engine::Routine PlayAnim(AnimState state, float speed);
  // Whether an attack or skill has been shown to its end; `playAttack` when none is on.
  bool IsAnimationAttackFinish(bool playAttack) const;
  bool IsAnimationFinish(std::string_view animName) const;  // "Base Layer.SUMMON"

  bool OnClipEvent(std::string_view call) override;

 private:
  engine::Ref<engine::Component> owner_;
  FighterEvents* events_ = nullptr;  // the owner
  AnimState state_ = AnimState::IDLE;
  bool isAnimProgress_ = false;
};
