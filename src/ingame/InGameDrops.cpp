/*
 * Lets loot hop out of a monster, lie briefly and turn into a gain on the screen. SetData()
 * dresses the drop and ends in Burst(), which starts the hop and a timer side by side; when the
 * timer ends, FlyToCounter() announces the gain and the object goes back to its pool.
 */
#include "ingame/InGameDrops.h"

#include "data/records/EquipmentData.h"
#include "ingame/InGameManager.h"

void InGameDrop::Burst(float radius, float duration, float finishAfter) {
  const glm::vec3 from = object->Position();
  const glm::vec3 to =
      from + glm::vec3(Random::Range(-radius, radius), 0, Random::Range(-radius, radius));
  // The two routines don't wait for each other. A soul hops for 1 second but is counted after 0.6,
  // so it leaves from mid-air, about 2.9 up.
  StartRoutine(PlayBurst(from, to, duration));
  StartRoutine(FinishAfter(finishAfter));
}

Routine InGameDrop::PlayBurst(glm::vec3 from, glm::vec3 to, float duration) {
  for (float t = 0; t < duration; t += Clock::smoothDelta) {
    const float part = t / duration;
    glm::vec3 at = glm::mix(from, to, part);
    // A parabola that is 0 at both ends and highest halfway: 12 * 0.5 * 0.5 = 3.
    at.y += 3 * 4 * part * (1 - part);  // a hop
    object->SetPosition(at);
    co_await NextFrame();
  }
  object->SetPosition(to);
}

Routine InGameDrop::FinishAfter(float seconds) {
  co_await WaitSeconds{seconds};
  // Comes before the return to the pool, because it reads the drop's place, grade and target.
  FlyToCounter();
  ReturnObject();
}

void InGameDropEquipment::SetData(std::shared_ptr<EquipmentData> item,
                                  std::optional<glm::vec3> target, CharacterType type,
                                  RewardType reward) {
  data = std::move(item);
  targetPos = target;
  cType = type;
  rewardType = reward;
  const auto* row = data ? data->MetaData() : nullptr;
  if (reward == RewardType::SPIRIT) grade = type == CharacterType::NORMAL ? 2 : 3;
  const bool isItem = reward == RewardType::NONE && row;
  if (isItem) grade = row->grade;
  for (size_t i = 0; i < looks.size(); ++i)
    if (looks[i])
      looks[i]->SetActive(isItem && int(i) == ToInt(row->type) - ToInt(EquipmentType::WEAPON));
  if (spiritObj) spiritObj->SetActive(!isItem);
  // Grades count from 1 and the array from 0: grade 3 lights gradeFx[2].
  for (size_t i = 0; i < gradeFx.size(); ++i)
    if (gradeFx[i]) gradeFx[i]->SetActive(static_cast<int>(i) + 1 == grade);
  // Without an item the radius is 0, so the drop hops up and lands where it began.
  const float radius = !data ? 0 : type == CharacterType::BOSS ? 4 : 2;
  Burst(radius, 0.3f, reward == RewardType::SPIRIT ? 0.3f : 1);
}

void InGameDropEquipment::FlyToCounter() {
  InGameManager::Gained({Gain::Equipment, object->Position(), 1, grade, targetPos});
}

void InGameDropSoul::SetData(std::optional<glm::vec3> target, CharacterType type) {
  targetPos = target;
  cType = type;
  grade = type == CharacterType::NORMAL ? 1 : 2;
  if (bossObj) bossObj->SetActive(type == CharacterType::BOSS);
  if (normalObj) normalObj->SetActive(type == CharacterType::NORMAL);
  Burst(0.5f, 1, 0.6f);
}

void InGameDropSoul::FlyToCounter() {
  InGameManager::Gained({Gain::Spirit, object->Position(), 1, grade, targetPos});
}
