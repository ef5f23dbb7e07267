/*
 * Plays a fighter's animations by setting triggers on its model's animator, tells whether one has
 * run out, and hands clip calls to the fighter. PlayAnim is a coroutine that lasts as long as the
 * animation, while the two queries read the animator's current state at once. Init has to name the
 * fighter before clip calls reach it.
 */
#include "battle/CharacterAnimController.h"

#include <string>
#include <vector>

Routine CharacterAnimController::PlayAnim(AnimState state, float speed) {
  state_ = state;
  Ref<engine::Animator> animator = Animator();
  if (!animator) co_return;
  animator->speed = speed;
  animator->SetTrigger(EnumName(state));
  // The new clip is looked up a frame after the trigger. The animator is tested again because it
  // may have gone meanwhile, and a speed of 0 would divide by zero below.
  co_await NextFrame();
  if (!animator || speed <= 0) co_return;
  auto playing = animator->CurrentClips();
  if (playing.empty()) co_return;
  const std::string name = playing[0]->name;
  std::vector<float> lengths;
  for (auto& clip : animator->clips->clips)
    if (clip.name == name) lengths.push_back(clip.length);
  // Clips sharing the name are waited for in turn: 1 s and 0.5 s at speed 2 take 0.75 s.
  for (float length : lengths) co_await WaitSeconds{length / speed};
}

bool CharacterAnimController::IsAnimationAttackFinish(bool playAttack) const {
  auto* animator = Animator();
  if (!animator) return playAttack;
  auto now = animator->Current();
  bool attack = now.IsName("skill") || now.IsName("SKILL") || now.IsName("attack_Special");
  for (auto name : {"ATK1", "ATK2", "ATK3", "ATK4"})
    attack = attack || now.IsName(name) || now.IsTag(name);
  return attack ? now.normalizedTime >= 1 : playAttack;
}

bool CharacterAnimController::IsAnimationFinish(std::string_view animName) const {
  auto* animator = Animator();
  return animator && animator->Current().Path() == animName &&
         animator->Current().normalizedTime >= 1;
}

bool CharacterAnimController::OnClipEvent(std::string_view call) {
  struct Relay {
    std::string_view call;
    void (FighterEvents::*slot)();
  };
  static constexpr Relay kRelays[] = {
      {"OnAttack1Trigger", &FighterEvents::OnAttackHit},
      {"OnAttackKickTrigger", &FighterEvents::OnAttackKick},
      {"OnSkillTrigger", &FighterEvents::OnAttackSkill},
      {"OnSpecialAtkTrigger", &FighterEvents::OnAttackSpecialAttack},
      {"OnMonkeyKingTrigger", &FighterEvents::OnAttackSpecialAttack},
      {"OnKnockback", &FighterEvents::OnKnockback},
      {"OnDie", &FighterEvents::OnDie},
  };
  for (auto& relay : kRelays)
    if (relay.call == call) {
      // events_ is a bare pointer, so owner_ vouches for it. A known call counts as handled even
      // without an owner.
      if (owner_) (events_->*relay.slot)();
      return true;
    }
  return false;
}
