// The gains that fly to their counters.
#include <algorithm>

#include "data/spec/NumberConst.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/template/Template.h"
#include "foundation/scheduling/Run.h"
#include "foundation/ui/PopupLayer.h"
#include "hud/FlyIcon.h"
#include "hud/GameUI.h"
#include "hud/UserUI.h"
#include "ingame/InGameManager.h"
#include "rules/GameManager.h"

namespace {

using enum UIPoolObjectType;
constexpr float kCounterDelay = 0.5f;  // seconds until the counters read their balances again
constexpr int kMostJewels = 10;

// Runs after a delay as well, when the bar may no longer exist, so it is looked up afresh.
void CoinLanded() {
  if (auto* bar = UserUI::Instance()) bar->CoinUpdated();
}
void StoneLanded() {
  if (auto* bar = UserUI::Instance()) bar->StoneUpdated();
}

}  // namespace

// Registers two pools for each kind, one for the icons and one for their bursts, with everything
// placed under flyLayer. Without the pool manager or the layer nothing is registered.
void GameUI::MakeFlyPools() {
  auto* pools = ObjectPoolManager::Instance();
  if (!pools || !flyLayer) return;
  for (const FlyKind& kind : FlyKind::All()) {
    // The maker holds its own Ref to the layer and tests it at each call, since it can run long
    // after this method. The kind is held by reference, so the entries of FlyKind::All() must
    // outlive the pools.
    pools->AddCustomPool(
        UIPoolInfo{kind.icon,
                   [layer = flyLayer, &kind]() -> GameObject* {
                     auto* icon =
                         layer ? Template::Instantiate<FlyIcon>("FlyIcon", layer.get()) : nullptr;
                     if (!icon) return nullptr;
                     icon->SetKind(kind);
                     return icon->object;
                   },
                   4},
        flyLayer.get());
    pools->AddCustomPool(UIPoolInfo{kind.burst,
                                    [layer = flyLayer]() -> GameObject* {
                                      return layer ? Template::Instantiate("FlyBurst", layer.get())
                                                   : nullptr;
                                    },
                                    1},
                         flyLayer.get());
  }
}

// Replaces a place in the world by its place on the screen, flattened to z 0. Without a camera it
// returns false and leaves the place as it was.
bool GameUI::Project(glm::vec3& place) {
  const Camera* camera = Camera::Main();
  if (!camera) return false;
  place = camera->WorldToScreen(place);
  place.z = 0;
  return true;
}

// Takes its arguments by value because it is suspended between frames, when the caller's variables
// are gone. All icons are laid out first, then sent off: five coins appear together but leave on
// five successive frames.
Routine GameUI::Launch(UIPoolObjectType type, glm::vec3 from, glm::vec3 target, int count,
                       int grade, bool isFx, float spread) {
  auto* pools = ObjectPoolManager::Instance();
  if (!pools) co_return;
  std::vector<Ref<FlyIcon>> icons;
  for (int i = 0; i < count; ++i) {
    const glm::vec3 aside(Random::Range(-spread, spread), Random::Range(-spread, spread), 0);
    GameObject* made = pools->GetObjectFromPool(type, from + aside);
    // When the pool gives nothing more, the icons made so far still fly.
    if (!made) break;
    // Jewels are moved out of flyLayer into the popup layer for gains.
    if (type == ui_jewel_fx) made->SetParent(PopupLayer::Of(PopupLayer::Gains));
    icons.emplace_back(made->Get<FlyIcon>())->Init(grade);
  }
  for (auto& icon : icons) {
    // An icon may have been destroyed during the frames waited for, hence the Ref and the test.
    if (icon) icon->Collect(target, isFx);
    if (type != ui_jewel_fx) co_await NextFrame();  // jewels go together
  }
}

void GameUI::Fly(UIPoolObjectType type, const glm::vec3& from, const glm::vec3& target, int count,
                 int grade, bool isFx) {
  // Coins, stones and time scatter by up to 16 on each axis and jewels by 40. Other kinds start
  // exactly at their origin.
  const bool isMany = type == ui_coin_fx || type == ui_stone_fx || type == ui_time_fx;
  const float spread = type == ui_jewel_fx ? 40 : isMany ? 16 : 0;
  // A rebirth hides this screen, and with it would go what still waits for its start.
  if (flyLayer && Running()) Run::Coroutine(Launch(type, from, target, count, grade, isFx, spread));
}

void GameUI::ShowCoinAddFx(const glm::vec3& pos, const glm::vec3& target, int count, bool isFx) {
  glm::vec3 from = pos;
  // Without a camera there is no starting point for a flight, so the counter is brought up to date
  // at once instead of after the delay.
  if (!Project(from)) return CoinLanded();
  Fly(ui_coin_fx, from, target, count, 0, isFx);
  Run::After(kCounterDelay, CoinLanded);
}

// The place is already on the screen here, so it isn't projected. The counter is read again after
// the delay whether or not an icon could fly.
void GameUI::ShowUICoinAddFx(const glm::vec3& pos, const glm::vec3& target, int count) {
  Fly(ui_coin_fx, pos, target, count, 0, true);
  Run::After(kCounterDelay, CoinLanded);
}

void GameUI::ShowStoneAddFx(const glm::vec3& pos, const glm::vec3& target, int count, bool isFx) {
  glm::vec3 from = pos;
  if (!Project(from)) return StoneLanded();
  Fly(ui_stone_fx, from, target, count, 0, isFx);
  Run::After(kCounterDelay, StoneLanded);
}

void GameUI::ShowUIStoneAddFx(const glm::vec3& pos, const glm::vec3& target, int count) {
  Fly(ui_stone_fx, pos, target, count, 0, true);
  Run::After(kCounterDelay, StoneLanded);
}

void GameUI::ShowJewelAddFx(int amount, const glm::vec3& pos, bool) {
  // The amount only decides the number of icons, at most ten: 3 jewels send 3, 250 send 10.
  // Nothing is credited here; the refresh afterwards displays the balance.
  Fly(ui_jewel_fx, pos, JewelPosition(), std::min(amount, kMostJewels), 0, true);
  Run::After(kCounterDelay, GameManager::RefreshUI);
}

void GameUI::ShowRewardFx(const std::string& sprite, const glm::vec3& pos) {
  auto* pools = ObjectPoolManager::Instance();
  // Borrows an icon from the jewel pool and gives it the reward's own picture after Init. It
  // bypasses Fly, so it starts right away without any scatter.
  auto* made = pools && flyLayer ? pools->GetObjectFromPool(ui_jewel_fx, pos) : nullptr;
  if (!made) return;
  made->SetParent(PopupLayer::Of(PopupLayer::Gains));
  auto* icon = made->Get<FlyIcon>();
  icon->Init();
  icon->image->sprite = sprite;
  icon->Collect(EquipPosition(), true);
}

// The shared path for a single icon with a grade. It ends in a refresh of the whole UI rather than
// of one counter, immediately if the place can't be projected.
void GameUI::FlyGain(UIPoolObjectType type, int grade, const glm::vec3& pos,
                     const glm::vec3& target) {
  glm::vec3 from = pos;
  if (!Project(from)) return GameManager::RefreshUI();
  Fly(type, from, target, 1, grade, true);
  Run::After(kCounterDelay, GameManager::RefreshUI);
}

void GameUI::ShowEquipmentGetFx(int grade, const glm::vec3& pos, const glm::vec3& targetPos) {
  FlyGain(ui_equip_fx, grade, pos, targetPos);
}

void GameUI::ShowKillCountAddFx(const glm::vec3& pos, int count) {
  glm::vec3 from = pos;
  // Each icon brings its time when it arrives.
  if (Project(from) && flyLayer) return Fly(ui_time_fx, from, TimePosition(), count, 0, true);
  // With nothing to fly it comes at once.
  Run::After(0.02f, [count] {
    // Looked up when the delay is over, since the screen or the battle may have ended meanwhile.
    // The effect and the time are independent: without a screen the time is still added, and a
    // count of 3 brings three times the constant in one go.
    auto* screen = GameUI::Instance();
    auto* pools = ObjectPoolManager::Instance();
    if (screen && pools) pools->GetObjectFromPool(ui_time_get, screen->TimePosition());
    auto* game = InGameManager::Instance();
    if (game && game->mapManager)
      game->mapManager->AddTime(NumberConst::CHALLENGE_TREASURE_ADD_TIME * float(count));
  });
}
