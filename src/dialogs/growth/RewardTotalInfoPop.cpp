/*
 * Lists the player's holdings, one line for each reward kind whose row has infoshow set to 1.
 * ShowPop makes the lines in the order of the table, and Init reads the amounts once, so an open
 * dialog doesn't follow later changes.
 */
#include "dialogs/growth/RewardTotalInfoPop.h"

#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "rules/RewardKinds.h"
#include "rules/store/DataManager.h"

void RewardInfoPopItem::Init(const RewardInfoMetaData& row) {
  iconImage->sprite = RewardKind::Icon(RewardData(row.reward_type, 0, 1));
  nameText->text = row.GetName();
  // Coins are a big number with a getter of their own and are shortened; the other kinds fit a
  // long and are shown in full with grouped digits.
  valueText->text = row.reward_type == RewardType::COIN
                        ? StringUtil::BigIntToShortString(Data().Coin())
                        : StringUtil::Grouped(Data().GetLongRewardInfoAmount(row.reward_type));
}

RewardTotalInfoPop* RewardTotalInfoPop::ShowPop() {
  auto* pop = GetInstantiateComponent<RewardTotalInfoPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  for (const auto& row : SpecDataManager::Instance()->RewardInfo())
    if (row.infoshow == 1)
      pop->itemPrefab.Instantiate<RewardInfoPopItem>(pop->content.get())->Init(row);
  return pop;
}

UI_CLASS(RewardInfoPopItem, Component) { BIND_FIELDS(iconImage, nameText, valueText) }
UI_CLASS(RewardTotalInfoPop, UEPopup) { BIND_FIELDS(content, itemPrefab) }
