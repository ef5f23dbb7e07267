/*
 * Sells a companion's place for keys: the popup names the stage that would open it, shows the
 * price and the keys held, and closes without charge if the place is open by the time of the
 * click. With too few keys it leads to the key package and stays open.
 */
#include "dialogs/growth/HeroesSlotOpenPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "dialogs/shop/Packages.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

HeroesSlotOpenPop* HeroesSlotOpenPop::ShowPop(int idx) {
  constexpr int kPrices[] = {0, 50, 70, 100, 200};
  auto* pop = GetInstantiateComponent<HeroesSlotOpenPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->idx = idx;
  // The clamp keeps the table lookup in range: index 3 costs 100, and 4 or above costs 200.
  pop->price = kPrices[std::clamp(idx, 0, 4)];
  LanguageManager::SetText(
      pop->descText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_REACH_OR_UNLOCK),
                         Data().GetPlainStageText(idx * 100)));
  pop->priceText->text = std::to_string(pop->price);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void HeroesSlotOpenPop::Tick() {
  UEPopup::Tick();
  keyCountText->text = StringUtil::Grouped(Data().HeroesKey());
}

void HeroesSlotOpenPop::OnClickOpenSlot() {
  PlayClick();
  if (!showing) return;
  if (idx < Data().GetOpenHereosIndex()) return Hide();  // the road has opened it meanwhile
  if (Data().HeroesKey() < price) return OnClickBuySoulStone();
  // The maximum keeps a higher value already reached; index 3 raises hLock to at least 4. Both
  // this and the key count are changed before the save below.
  Data().user->hLock = std::max(Data().user->hLock, idx + 1);
  Data().UseHeroesKey(price, CurrencyLocation::OPEN_HERO_SLOT);
  Data().SaveData(DataType::User);
  GameManager::RefreshUI();
  Hide();
}

void HeroesSlotOpenPop::OnClickBuySoulStone() { HeroKeyPackagePop::ShowPop(); }

UI_CLASS(HeroesSlotOpenPop, UEPopup) {
  BIND_FIELDS(descText, priceText, keyCountText)
  BIND_HANDLERS(OnClickOpenSlot, OnClickBuySoulStone)
}
