/*
 * Fills the player's own info popup from the local data store and the spec tables. ShowPop keeps a
 * single popup: while one is open it is returned as it stands, without being filled anew. Init
 * writes the widgets from current data and holds no state of its own, so it can be run again when
 * something shown has changed. The name change does that through a callback, which also refreshes
 * the UI outside the popup.
 */
#include "dialogs/social/MyInfoPop.h"

#include "battle/AnimState.h"
#include "data/records/RemoteHeroData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/account/NameChangePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/company/HeroUI.h"
#include "rules/GameManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

MyInfoPop* MyInfoPop::ShowPop() {
  if (instance) return instance.get();
  auto* pop = GetInstantiateComponent<MyInfoPop>();
  if (!pop) return nullptr;
  instance = pop;
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_popup);
  pop->Init();
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  return pop;
}

void MyInfoPop::Init() {
  const UserData& user = *Data().GetUserData();
  UserNameText->text = std::string(user.nickName);
  AttrText->text = StringUtil::BigIntToShortString(StatCalculator::GetAttr());
  MaxCoinText->text = StringUtil::BigIntToShortString(Data().GetCoinCapacity());
  levelText->text = LanguageManager::GetLevelText(user.level);
  // Experience is a running total, so the level's start is subtracted from both sides: with last
  // 100, exp 300 and 150 held, have is 50, need is 200 and the bar stands at 0.25. Without a row
  // the bar and its text stay as they were.
  if (const auto* row = SpecDataManager::Instance()->GetLevelExpMetaData(user.level)) {
    const std::int64_t have = Data().Exp() - row->last, need = row->exp - row->last;
    // A level that needs nothing more shows a full bar, which also keeps the division away from
    // zero.
    levelExpImage->value = need > 0 ? static_cast<float>(double(have) / double(need)) : 1;
    expText->text =
        StringUtil::BigIntToShortString(have) + "/" + StringUtil::BigIntToShortString(need);
  }
  RemoteHeroData self;
  ShowPlayer(heroUI, skinUI, self.Copy(), AnimState::UI_IDLE);
  GoldOnObj->SetActive(Data().IsDoubleCoin());
  ExpOnObj->SetActive(Data().IsDoubleExp());
  AtkOnObj->SetActive(Data().IsAtkBuffed());
  DefOnObj->SetActive(Data().IsDefBuffed());
  AdOnObj->SetActive(Data().GetRoyalClubTime() != 0);
  // Reads the five objects back, so it has to come after they have been switched.
  noneObj->SetActive(!GoldOnObj->ActiveSelf() && !ExpOnObj->ActiveSelf() &&
                     !AtkOnObj->ActiveSelf() && !DefOnObj->ActiveSelf() && !AdOnObj->ActiveSelf());
}

void MyInfoPop::OnClickNameChange() {
  SoundManager::Instance()->PlayButtonClick();
  NameChangePop::ShowPop(
      [] {
        GameManager::RefreshUI();
        // The popup may be closed by the time the name is changed, so the callback asks instance
        // again instead of capturing this.
        if (instance) instance->Init();
      },
      true);
}

UI_CLASS(MyInfoPop, UEPopup) {
  BIND_FIELDS(heroUI, skinUI, UserNameText, AttrText, MaxCoinText, levelText, expText,
              levelExpImage, GoldOnObj, ExpOnObj, AtkOnObj, DefOnObj, AdOnObj, noneObj)
  BIND_HANDLERS(OnClickNameChange)
}
