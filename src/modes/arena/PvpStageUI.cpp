/*
 * Redraws the state of a duel in each Tick from the PvpMapManager of the running game, and does
 * nothing while another kind of map is played. The slider glides towards the own share; the texts
 * show the current values at once.
 */
#include "modes/arena/PvpStageUI.h"

#include "data/records/RemoteHeroData.h"
#include "data/records/UserData.h"
#include "engine/math/SmoothDamp.h"
#include "engine/ui/ui.h"
#include "foundation/core/Utils.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "modes/arena/PvpMapManager.h"
#include "rules/store/DataManager.h"

void PvpStageUI::Tick() {
  const auto* game = InGameManager::Instance();
  const auto* map = game ? dynamic_cast<const PvpMapManager*>(game->mapManager.get()) : nullptr;
  if (!map) return;
  const float share = map->OwnShare();
  hpRateSlider->value = SmoothDamp(hpRateSlider->value, share, velocity, 2, Clock::delta);
  timeText->text = map->LeftTimeSpan();
  ownNameText->text = Data().user->nickName;
  otherNameText->text = map->remoteHeroData->nick;
  const auto dealt = [](const BigInteger& damage, float percent) {
    return StringUtil::BigIntToShortString(damage) + "(" + StringUtil::Percent(percent, "0.#") +
           ")";
  };
  // Rounded before it is split, so the two shares shown add up to 100: 0.6237 becomes 0.624, which
  // gives 62.4 and 37.6.
  const float percent = Quarnel::Utils::RoundFloat(share, 3) * 100;
  ownDamageText->text = dealt(map->ownDamage, percent);
  otherDamageText->text = dealt(map->otherDamage, 100 - percent);
  // A countDown outside the list hides all of them.
  for (size_t i = 0; i < countDownObjList.size(); ++i)
    SetShown(countDownObjList[i], int(i) == map->countDown);
}

UI_CLASS(PvpStageUI, Component) {
  BIND_FIELDS(hpRateSlider, timeText, ownNameText, otherNameText, ownDamageText, otherDamageText,
              countDownObjList)
}
