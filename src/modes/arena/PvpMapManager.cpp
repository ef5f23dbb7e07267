#include "modes/arena/PvpMapManager.h"

#include <cmath>

#include "battle/Fighters.h"
#include "battle/companions/Heroes.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/MonsterHero.h"
#include "data/records/RemoteHeroData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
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

// A hero with his company at both sides, the last a little behind.
void LineUp(Character* hero, const std::vector<Ref<Heroes>>& company, float side, uint32_t colour) {
  std::vector<Character*> line{hero};
  for (const auto& companion : company)
    if (companion) line.push_back(companion.get());
  for (size_t i = 0; i < line.size(); ++i) {
    const float aside = float((i + 1) / 2) * (i % 2 ? 2.6f : -2.6f);
    line[i]->post = glm::vec3(aside, 0, side * (3.2f + std::abs(aside) * 0.2f));
    line[i]->object->SetPosition(*line[i]->post);
    auto* ring = line[i]->object->Add<BlobShadow>();
    ring->shape = "ring";
    ring->radius = 1.1f;
    ring->alpha = 0.9f;
    ring->color = {colour >> 16, colour >> 8, colour};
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
