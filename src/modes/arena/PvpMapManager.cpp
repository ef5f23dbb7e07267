#include "modes/arena/PvpMapManager.h"

#include <cmath>

#include "battle/Fighters.h"
#include "battle/companions/Heroes.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/MonsterHero.h"
#include "data/records/RemoteHeroData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/math/Rotation.h"
#include "engine/render/BlobShadow.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/text/NumberUtil.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "modes/Menus.h"
#include "modes/arena/PvpResultPop.h"

namespace {

constexpr uint32_t kFriends = 0x3F8FFF, kFoes = 0xF0575A;

constexpr float kHalf = 1.65f;  // of the way between the heroes: each is in the other's reach

void Post(Character* fighter, const glm::vec3& place, float side, uint32_t colour) {
  fighter->post = place;
  fighter->object->SetPosition(place);
  if (fighter->body) fighter->body->SetRotation(LookRotation({-side, 0, 0}));
  auto* ring = fighter->object->Add<BlobShadow>();
  ring->shape = "ring";
  ring->radius = 1.1f;
  ring->alpha = 0.9f;
  ring->color = {colour >> 16, colour >> 8, colour};
}

// Hero against hero in the middle, the player's on the left. Who fights hand to hand stands around
// the foe, the others in a column behind their hero.
void LineUp(Character* hero, const std::vector<Ref<Heroes>>& company, float side, uint32_t colour) {
  Post(hero, {side * kHalf, 0, 0}, side, colour);
  int near = 0, far = 0;
  for (const auto& companion : company) {
    if (!companion) continue;
    if (!companion->GetHeroesData()->metaData->isMelee) {
      const float z = (far % 2 ? -1.3f : 1.3f) * float(1 + far / 2 * 2);
      Post(companion.get(), {side * (kHalf + 3), 0, z}, side, colour);
      ++far;
      continue;
    }
    // On the other hand than the foe's, so that both companies find room.
    const float angle = glm::radians(50.0f + 42 * float(near)) * (near % 2 ? side : -side);
    const float reach = 0.93f * (companion->attackRange + hero->characterRange);
    Post(companion.get(), {side * (std::cos(angle) * reach - kHalf), 0, std::sin(angle) * reach},
         side, colour);
    ++near;
  }
}

}  // namespace

void PvpMapManager::Init(const std::shared_ptr<RemoteHeroData>& remoteData) {
  ShowMenus(false);
  isPvp = true;
  remoteHeroData = remoteData;
  lefttime = NumberConst::PVP_MAX_TIME;
  StartRoutine(StartReadyPvp());
}

void PvpMapManager::SpawnRemote() {
  auto* opponent = CreateFighter<MonsterHero>("Skin_10001", SpawnTransform(), BossSpawnPos());
  opponent->InitData(remoteHeroData, BossSpawnPos());
  monsters.push_back(opponent);
  remoteHero = opponent;
}

Routine PvpMapManager::StartReadyPvp() {
  const auto heroArrives = [] {
    const auto& hero = InGameManager::Instance()->hero;
    return hero && hero->isShowing;
  };
  co_await WaitUntil(heroArrives);
  Hero* hero = InGameManager::Instance()->hero.get();
  LineUp(hero, hero->currentHeroes(), -1, kFriends);
  if (auto* opponent = dynamic_cast<MonsterHero*>(remoteHero.get()))
    LineUp(opponent, opponent->leaderHeroesList, 1, kFoes);
  const auto show = [](int index) {
    if (auto* ui = GameUI::Instance()) ui->ChangeCountDownText(index);
  };
  for (int i = 0; i < 4; ++i) {
    show(i);
    co_await WaitSeconds{i < 3 ? 1 : 0.5};
  }
  show(4);  // none
  isMapSettingComplete = true;
}

void PvpMapManager::Tick() {
  if (isFinish || !isMapSettingComplete) return;
  lefttime -= Clock::delta;
  if (lefttime < 0) ResultPvp();
}

// A fallen hero has lost, whatever he dealt.
void PvpMapManager::FinishGamePrograss(bool isForce) {
  if (isForce || std::exchange(hasFallen, true)) return;
  Run::After(1.2f, Guard(this, [this] { ResultPvp(); }));
}

void PvpMapManager::ResultPvp() {
  if (std::exchange(isFinish, true)) return;
  isMapSettingComplete = false;
  const bool hasWon = !hasFallen && ownDamage > otherDamage;
  const auto opponent = remoteHeroData;
  InGameManager::Instance()->MoveToLastStage();
  if (hasWon)
    PvpWinPop::ShowPop(opponent);
  else
    PvpLosePop::ShowPop(opponent);
  if (auto* bundles = AssetBundleManager::Instance()) bundles->UnLoadAsset(AssetBundleType::PVP);
}

void PvpMapManager::ClearMonsterAction() { InGameManager::Instance()->MoveToLastStage(); }

std::string PvpMapManager::LeftTimeSpan() const {
  return LanguageManager::GetLeftTimeString(static_cast<int64_t>(lefttime));
}

float PvpMapManager::OwnShare() const {
  const BigInteger all = ownDamage + otherDamage;
  return all == 0 ? 0.5f : NumberUtil::BigIntDivideByFloat(ownDamage, all);
}
