/*
 * Asks for a nickname, checks it here and then has the server accept it. One flag, canCancel,
 * decides between the two uses: without it the change is free and the dialog can't be closed, with
 * it the change costs jewels and needs a confirmation. Jewels are taken and the name is stored
 * only after the server has accepted, so a refusal costs nothing.
 */
#include "dialogs/account/NameChangePop.h"

#include "data/records/HeroInfoData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/company/HeroUI.h"
#include "network/NetworkManager.h"
#include "notices/LoadingPop.h"
#include "notices/MessagePop.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

namespace {

constexpr size_t kLeastLetters = 2;

}  // namespace

NameChangePop* NameChangePop::ShowPop(std::function<void()> changed, bool canCancel) {
  auto* pop = GetInstantiateComponent<NameChangePop>();
  if (!pop) return nullptr;
  SoundManager::Instance()->PlaySFX(SoundFX::sfx_popup);
  pop->changed = std::move(changed);
  pop->isFree = !canCancel;
  pop->canBackgroundClose = canCancel;
  pop->denyEscapeKey = !canCancel;
  pop->closeBtnObj->SetActive(canCancel);
  pop->freeBtnObj->SetActive(pop->isFree);
  pop->jewelBtnObj->SetActive(!pop->isFree);
  pop->saveJewelText->text = std::to_string(JEWEL_PRICE);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->nameTxet->Focus();
  pop->heroUI->object->SetActive(pop->isFree);
  const auto& hero = *Data().hero;
  if (pop->isFree)
    pop->heroUI->InitWithData(hero.head, hero.weapon, hero.sub, hero.body, hero.gloves, hero.shoes);
  return pop;
}

void NameChangePop::OnClickChange() {
  SoundManager::Instance()->PlayButtonClick();
  // With 499 jewels the player is sent to NeedMoreJewelPop before the name is even looked at; 500
  // are enough.
  if (!isFree && Data().Jewel() < JEWEL_PRICE) {
    Hide(DEFAULT_TWEEN_DURATION, true);
    NeedMoreJewelPop::ShowPop();
    return;
  }
  const std::string name = StringUtil::Trim(nameTxet->text);
  if (name.empty())
    return LanguageManager::SetText(msgText.get(), LanguageID::MSG_PUT_YOUR_NICKNAME);
  if (!LanguageManager::Instance()->CanUseWord(name))
    return ToastPop::ShowPop(LanguageID::MSG_NOT_ALLOWED);
  // Counts letters of the trimmed name, so blanks around a single letter don't make it long
  // enough.
  if (StringUtil::Letters(name) < kLeastLetters)
    return ToastPop::ShowPop(LanguageID::MSG_NAME_MIN_LENGTH);
  if (isFree) return Send(name);
  MessagePop::AskToSpend(JEWEL_PRICE, Guard(this, [this, name] {
                           // The balance is checked again because it may have changed while the
                           // question was open.
                           if (Data().Jewel() >= JEWEL_PRICE) Send(name);
                         }));
}

void NameChangePop::Send(const std::string& name) {
  LoadingPop::ShowPop(false);
  // The name is the player's from the answer on, whether or not anybody still looks here.
  NetworkManager::Instance()->ChangeNickName(
      name, [self = Ref<NameChangePop>(this), name, free = isFree, changed = changed](
                NetworkState state, bool accepted) {
        LoadingPop::HidePop();
        auto* data = DataManager::Instance();
        if (!accepted || !data) {
          if (self)
            LanguageManager::SetText(self->msgText.get(), state == NetworkState::NORMAL
                                                              ? LanguageID::MSG_ALEADY_EXISTS
                                                              : LanguageID::MSG_CHECK_NETWORK);
          return;
        }
        // Payment and name are both set before SaveData, so one save holds them together; a paid
        // change saves the quest data as well. The changed callback runs after that and finds the
        // new name in place.
        if (!free) data->UseJewel(JEWEL_PRICE, CurrencyLocation::NAME_CHANGE);
        data->GetUserData()->nickName = name;
        data->SaveData(free ? DataType::User : DataType::User | DataType::Quest);
        if (changed) changed();
        if (self) self->Hide(DEFAULT_TWEEN_DURATION, true);
      });
}

UI_CLASS(NameChangePop, UEPopup) {
  BIND_FIELDS(heroUI, nameTxet, msgText, saveJewelText, closeBtnObj, freeBtnObj, jewelBtnObj)
  BIND_HANDLERS(OnClickChange)
}
