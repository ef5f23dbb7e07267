#include "modes/arena/PvpMapManager.h"

#include "battle/Fighters.h"
#include "battle/Hero.h"
#include "battle/MonsterHero.h"
#include "data/records/RemoteHeroData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/text/NumberUtil.h"
#include "hud/GameUI.h"
#include "ingame/InGameManager.h"
#include "modes/arena/PvpResultPop.h"
#include "tabs/TabUI.h"

void PvpMapManager::Init(const std::shared_ptr<RemoteHeroData>& remoteData) {
  if (auto* ui = GameUI::Instance()) ui->SetButtonUIActive(false);
  if (auto* tabs = TabUI::Instance()) tabs->object->SetActive(false);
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
