/*
 * Opens a draw shop that is paid for in soul stones. ShowPop hands the base dialog its spec data,
 * dialogue and music, and the overrides supply the rest: the balance, the spending, the rewards
 * and the notice for too few stones.
 */
#include "modes/minigames/MiniGameBackStreetPop.h"

#include "data/spec/SpecDataManager.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/Sounds.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

MiniGameBackStreetPop* MiniGameBackStreetPop::ShowPop() {
  auto* pop = GetInstantiateComponent<MiniGameBackStreetPop>();
  // Without an instance nothing opens, and the caller gets null.
  if (pop)
    pop->Open(SpecDataManager::Instance()->GetBackStreetMetaData(), DialogueType::BACKSTREET,
              SoundBGM::bgm_blackmarket);
  return pop;
}

int64_t MiniGameBackStreetPop::Balance() const { return Data().SoulStone(); }
void MiniGameBackStreetPop::Use(int64_t amount) {
  Data().UseSoulStone(amount, CurrencyLocation::BACK_STREET);
}
std::vector<std::shared_ptr<RewardData>> MiniGameBackStreetPop::Rewards(int count) const {
  return RewardManager::GetBackStreetReward(count);
}
void MiniGameBackStreetPop::SayTooLittle() const { NeedMoreSoulStone::ShowPop(); }

UI_CLASS(MiniGameBackStreetPop, DrawShopPop) {}
