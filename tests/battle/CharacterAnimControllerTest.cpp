/*
 * Checks that an attack played at double speed takes half its clip's time, counts as unfinished
 * until then, and calls the fighter just once. A fake fighter writes down the calls it gets, and
 * the test steps the world by hand to count frames.
 */
#include <gtest/gtest.h>

#include "battle/CharacterAnimController.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

using namespace engine;

namespace {

// Every call is noted, with a blank after it, so a second hit or a wrong call would show in the
// comparison.
class Fighter : public Component, public FighterEvents {
 public:
  std::string heard;
  void OnAttackHit() override { heard += "hit "; }
  void OnAttackKick() override { heard += "kick "; }
  void OnAttackSkill() override { heard += "skill "; }
  void OnAttackSpecialAttack() override { heard += "special "; }
  void OnKnockback() override { heard += "push "; }
  void OnDie() override { heard += "die "; }
};

}  // namespace

TEST(CharacterAnimControllerTest, AnAttackLastsItsClipAndStrikesOnce) {
  World::Clear();
  Clock::Reset();
  auto* fighter = GameObject::Create("fighter")->Add<Fighter>();
  auto* model = GameObject::Create("model", fighter->object);
  auto* animator = model->Add<Animator>();
  animator->clips = ClipSet::Parse(R"({"clips": {"IDLE": {"length": 1, "loop": true},
      "ATK2": {"length": 1, "events": [{"time": 0.5, "call": "OnAttack1Trigger"}]},
      "SPECIAL_ATK": {"state": "attack_Special", "length": 1,
                      "events": [{"time": 1, "call": "OnSpecialAtkTrigger"}]}}})");
  // This sits on the model, while the calls go to the fighter on the parent.
  auto* control = model->Add<CharacterAnimController>();
  control->Init(fighter);
  World::Step(0.1f);
  EXPECT_TRUE(control->IsAnimationAttackFinish(true));

  for (auto [state, heard] :
       {std::pair{AnimState::ATK2, "hit "}, {AnimState::SPECIAL_ATK, "special "}}) {
    // Forget the last round, so that each state is judged by its own calls.
    fighter->heard.clear();
    auto routine = fighter->StartRoutine(control->PlayAnim(state, 2));
    EXPECT_EQ(control->State(), state);
    EXPECT_FALSE(control->IsAnimationAttackFinish(true));
    int frames = 0;
    // The limit of 100 ends the test if the routine never does.
    for (; !routine->done && frames < 100; ++frames) World::Step(0.05f);
    // A clip of 1 second at speed 2 is 0.5 seconds, or 10 steps of 0.05, and one more to start.
    EXPECT_NEAR(frames, 11, 1);  // half a second, and the frame in which it starts
    EXPECT_TRUE(control->IsAnimationAttackFinish(true));
    // The special's event lies at the very end of its clip and still has to be heard.
    EXPECT_EQ(fighter->heard, heard);
  }
  World::Clear();
}
