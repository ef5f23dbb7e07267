/*
 * Runs a timed duel from the ticket to the result. GameManager loads the bundle, takes a ticket
 * and passes the opponent to InGameManager, which starts this map. BeforeHero creates the
 * opponent, then a routine waits for the player's hero, lines both companies up and counts down.
 * Only then does Tick run the clock. The time running out or the hero's fall leads to ResultPvp,
 * which acts once.
 */
#include "modes/arena/PvpMapManager.h"

#include <algorithm>
#include <cmath>

#include "battle/Fighters.h"
#include "battle/companions/Heroes.h"
#include "battle/hero/Hero.h"
#include "battle/monsters/MonsterHero.h"
#include "data/records/RemoteHeroData.h"
#include "data/spec/LanguageManager.h"
#include "engine/math/Rotation.h"
#include "engine/render/BlobShadow.h"
#include "foundation/core/ServerTime.h"
#include "foundation/scheduling/Run.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/text/NumberUtil.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "modes/WithBundle.h"
#include "modes/arena/PvpResultPop.h"
#include "rules/GameManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

constexpr uint32_t kFriends = 0x3F8FFF, kFoes = 0xF0575A;

constexpr float kHalf = 1.65f;  // of the way between the heroes: each is in the other's reach

// `side` is -1 on the left and 1 on the right. Looking along -side turns each fighter to the
// middle: the left one faces +x.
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
  // Counted apart, so that a mixed company leaves no gaps in the ring or in the column.
  int near = 0, far = 0;
  for (const auto& companion : company) {
    if (!companion) continue;
    if (!companion->GetHeroesData()->metaData->isMelee) {
      // Alternates outwards from the middle: 1.3, -1.3, 3.9, -3.9, because `far / 2 * 2` rounds
      // down to an even number.
      const float z = (far % 2 ? -1.3f : 1.3f) * float(1 + far / 2 * 2);
      Post(companion.get(), {side * (kHalf + 3), 0, z}, side, colour);
      ++far;
      continue;
    }
    // On the other hand than the foe's, so that both companies find room.
    const float angle = glm::radians(50.0f + 42 * float(near)) * (near % 2 ? side : -side);
    // The ring is centred on the foe, at -side * kHalf. On the left, the first companion stands at
    // 50 degrees, on the near side of the foe, the second at -92, about level with him, and the
    // third at 134, behind him. The 0.93 brings each a little nearer than the two ranges added.
    const float reach = 0.93f * (companion->attackRange + hero->characterRange);
    Post(companion.get(), {side * (std::cos(angle) * reach - kHalf), 0, std::sin(angle) * reach},
         side, colour);
    ++near;
  }
}

}  // namespace

PvpMapManager::PvpMapManager(std::shared_ptr<RemoteHeroData> remoteData)
    : remoteHeroData(std::move(remoteData)) {
  mode = {.name = "PVP",
          .map = "PVP",
          .panel = "PvpStageUI",
          .bundle = AssetBundleType::PVP,
          .music = SoundBGM::bgm_pvp,
          .isDuel = true};
}

// The opponent stays in the shared data for as long as the map lives; OnDestroy takes him out
// again.
void PvpMapManager::Begin() {
  Data().opponent = remoteHeroData;
  StartRoutine(StartReadyPvp());
}

void PvpMapManager::OnDestroy() {
  if (auto* data = DataManager::Instance()) data->opponent = nullptr;
}

void PvpMapManager::BeforeHero() {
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
  // The hero and his companions must be there before they can be placed.
  co_await WaitUntil(heroArrives);
  Hero* hero = InGameManager::Instance()->hero.get();
  LineUp(hero, hero->currentHeroes(), -1, kFriends);
  if (auto* opponent = dynamic_cast<MonsterHero*>(remoteHero.get()))
    LineUp(opponent, opponent->leaderHeroesList, 1, kFoes);
  // Three signs of a second and a last one of half a second, 3.5 seconds in all. The clock and the
  // damage race against it start after that, when the flag below is set.
  for (countDown = 0; countDown < 4; ++countDown) co_await WaitSeconds{countDown < 3 ? 1 : 0.5};
  isMapSettingComplete = true;
}

void PvpMapManager::Tick() {
  if (isFinish || !isMapSettingComplete) return;
  lefttime -= Clock::delta;
  if (lefttime < 0) ResultPvp();
}

// A fallen hero has lost, whatever he dealt.
void PvpMapManager::FinishGamePrograss(bool isForce) {
  // A forced call returns first and so doesn't mark the hero as fallen. The exchange lets a second
  // fall schedule nothing.
  if (isForce || std::exchange(hasFallen, true)) return;
  Run::After(1.2f, Guard(this, [this] { ResultPvp(); }));
}

void PvpMapManager::ResultPvp() {
  // The clock may run out during the 1.2 seconds after a fall, so both ways can arrive here. The
  // first one counts.
  if (std::exchange(isFinish, true)) return;
  isMapSettingComplete = false;
  // Equal damage is a defeat.
  const bool hasWon = !hasFallen && ownDamage > otherDamage;
  // Copied, as is the outcome above, so that nothing after MoveToLastStage reads a member of this
  // map.
  const auto opponent = remoteHeroData;
  InGameManager::Instance()->MoveToLastStage();
  if (hasWon)
    PvpWinPop::ShowPop(opponent);
  else
    PvpLosePop::ShowPop(opponent);
  if (auto* bundles = AssetBundleManager::Instance()) bundles->UnLoadAsset(AssetBundleType::PVP);
}

std::string PvpMapManager::LeftTimeSpan() const {
  return LanguageManager::GetLeftTimeString(static_cast<int64_t>(lefttime));
}

float PvpMapManager::OwnShare() const {
  const BigInteger all = ownDamage + otherDamage;
  // Before the first hit the sum is 0 and can't be divided by.
  return all == 0 ? 0.5f : NumberUtil::BigIntDivideByFloat(ownDamage, all);
}

// The ticket is taken in StartPvp, which runs only once the bundle is loaded.
void GameManager::PlayPvp(std::shared_ptr<RemoteHeroData> rHeroData) {
  WithBundle(
      AssetBundleType::PVP, [rHeroData] { StartPvp(rHeroData); }, LanguageID::MSG_CHECK_NETWORK);
}

void GameManager::StartPvp(std::shared_ptr<RemoteHeroData> rHeroData) {
  auto& data = *DataManager::Instance();
  auto* battle = InGameManager::Instance();
  // Leaves before the ticket is touched.
  if (!battle || !rHeroData) return;
  TimeData& time = *data.UserTimeData();
  // Using up the last ticket starts the wait for a free one: nPTT is the second at which it comes.
  if (--time.pvpT <= 0)
    time.nPTT = static_cast<int64_t>(ServerTime::NowSeconds()) + NumberConst::PVP_REGEN_TIME;
  data.SaveData(DataType::Time);
  for (const auto& skill : rHeroData->skills) skill->UpdateSpecData();
  for (const auto& rune : rHeroData->runes) rune->UpdateSpecData();
  for (const auto& companion : rHeroData->heroesList) companion->UpdateSpecData();
  battle->PlayPvp(rHeroData);
  AppEventManager::Instance()->LogCommonEvent(CommonEvent::PVP_PLAY);
}

void InGameManager::PlayPvp(std::shared_ptr<RemoteHeroData> data) {
  const BigInteger own = StatCalculator::GetAttr();
  // A whole-number division: 500 against the player's 200 gives 2, and a weaker opponent gives 0,
  // which the clamp raises to 0.01. A player at 0 gets the upper limit of 10 instead of a division
  // by zero. It must be worked out before `data` is moved away.
  const BigInteger quotient = own > 0 ? BigInteger(data->attr / own) : BigInteger(10);
  pvpGap = std::clamp(quotient.convert_to<float>(), 0.01f, 10.0f);
  Play<PvpMapManager>(std::move(data));
  QuestManager::ReportQuest(QuestID::TRY_PVP, 1, false, true);
}
