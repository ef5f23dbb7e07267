/*
 * Makes the shared draw shop run on raid tokens. ShowPop opens it with the raid shop's spec data,
 * and the overrides tie balance, spending and rewards to that one currency, so that the amount
 * tested and the amount taken come from the same store.
 */
#include "modes/raid/RaidShopPop.h"

#include "data/spec/LanguageID.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "notices/ToastPop.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

RaidShopPop* RaidShopPop::ShowPop() {
  auto* pop = GetInstantiateComponent<RaidShopPop>();
  // Without an instance there is nothing to open, so neither the popup nor its voice line starts.
  if (!pop) return nullptr;
  pop->Open(SpecDataManager::Instance()->GetRaidShopMetaData(), DialogueType::RAIDSHOP,
            SoundBGM::bgm_raid_event);
  PlaySound(SoundFX::vox_raid_shop);
  return pop;
}

int64_t RaidShopPop::Balance() const { return Data().RaidToken(); }
void RaidShopPop::Use(int64_t amount) { Data().UseRaidToken(amount, CurrencyLocation::RaidShop); }
std::vector<std::shared_ptr<RewardData>> RaidShopPop::Rewards(int count) const {
  return RewardManager::GetRaidTokenReward(count);
}
void RaidShopPop::SayTooLittle() const {
  ToastPop::ShowPop(LanguageID::MSG_NOT_ENOUGH_RAID_TOKKEN);
}

UI_CLASS(RaidShopPop, DrawShopPop) {}
