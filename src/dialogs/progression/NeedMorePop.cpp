/*
 * Tells the player that something has run out and, where possible, offers a way to get it. Each
 * shortage is a constant Kind, which Open turns into icon, message, tip and an optional button to
 * a tab. The gold popup works differently: it converts the missing price into jewels, asks for
 * confirmation and then spends them in Buy. If the jewels fall short too, it gives way to the
 * jewel popup.
 */
#include "dialogs/progression/NeedMorePop.h"

#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/store/DataManager.h"
#include "dialogs/progression/MessagePop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "server/GameManager.h"
#include "tabs/TabUI.h"

// The popup keeps only a pointer to its Kind, so a Kind has to outlive it. That is why they are
// all function-level statics.
struct NeedMorePop::Kind {
  const char* icon;
  LanguageID message;
  LanguageID tip{};  // 0: there is none
  GameTab tab = GameTab::NONE;
  LanguageID move{};
};

namespace {

void Play(SoundFX sound) {
  if (auto* sounds = SoundManager::Instance()) sounds->PlaySFX(sound);
}

// The tab UI must exist and hold content for the tab; the shop must also be allowed to show at the
// moment.
bool CanMoveTo(GameTab tab) {
  const auto* tabs = TabUI::Instance();
  return tabs && tabs->Content(tab) && (tab != GameTab::SHOP || tabs->CanShowShop());
}

}  // namespace

NeedMorePop* NeedMorePop::Open(const Kind& what) {
  auto* pop = GetInstantiateComponent<NeedMorePop>();
  if (!pop) return nullptr;
  Play(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->kind = &what;
  pop->iconImage->sprite = what.icon;
  LanguageManager::SetText(pop->messageText.get(), what.message);
  LanguageManager::SetText(pop->tipText.get(), what.tip);
  pop->moveObj->SetActive(CanMoveTo(what.tab));
  // Without the move button the body is 110 units shorter, so no gap stays where it would have
  // been.
  if (!CanMoveTo(what.tab)) pop->popBody->sizeDelta.y -= 110;
  LanguageManager::SetText(pop->moveText.get(), what.move);
  return pop;
}

void NeedMorePop::OnClickMove() {
  Play(SoundFX::sfx_click);
  // Copied before HideAll, so nothing of this popup is read once closing has begun.
  const GameTab tab = kind->tab;
  HideAll();
  if (auto* tabs = TabUI::Instance()) tabs->ShowTab(tab);
}

// Defines ShowPop for one shortage class. The arguments fill Kind in field order, and those left
// out at the end keep their defaults: no tab and no button text.
#define NEED_MORE(Name, ...)            \
  NeedMorePop* Name::ShowPop() {        \
    static const NeedMorePop::Kind kind{__VA_ARGS__}; \
    return NeedMorePop::Open(kind);     \
  }
NEED_MORE(NeedMoreJewelPop, "currency_JEWEL", LanguageID::MSG_NOT_ENOUGH_JEWEL, {}, GameTab::SHOP,
          LanguageID::COMMON_MOVE_TO_SHOP)
NEED_MORE(NeedMoreSkillBookPop, "currency_SkillBook", LanguageID::MSG_NOT_ENOUGH_SKILLBOOK, {},
          GameTab::SHOP, LanguageID::COMMON_MOVE_TO_SHOP)
NEED_MORE(NeedMoreSoulStone, "currency_SOUL_STONE", LanguageID::MSG_NOT_ENOUGH_SOUL_STONE,
          LanguageID::MSG_HOW_TO_GET_SOUL_STONE)
NEED_MORE(NeedMoreEgg, "reward_EGG_RANDOM", LanguageID::MSG_NOT_ENOUGH_EGG, {}, GameTab::SHOP,
          LanguageID::COMMON_MOVE_TO_SHOP)
NEED_MORE(NeedMoreElixir, "Elixir_1", LanguageID::MSG_NOT_ENOUGH_ELIXIR,
          LanguageID::MSG_NOT_ENOUGH_ELIXIR_DESC)
NEED_MORE(NeedMoreGridingStonePop, "currency_Tear", LanguageID::MSG_NOT_ENOUGH_GRIND_STONE,
          LanguageID::MSG_TIP_GET_GRIND_STONE)
NEED_MORE(NeedMoreRebirthStonePop, "currency_STONE", LanguageID::MSG_NO_STONE,
          LanguageID::MSG_TIP_GET_STONE)
NEED_MORE(NeedMoreInvenPop, "reward_EQUIP", LanguageID::MSG_INVENTORY_FULL,
          LanguageID::MSG_INVENTORY_TIP, GameTab::INVEN, LanguageID::COMMON_MOVE)

NeedMorePop* NeedMoreKeyPop::ShowPop(CurrencyType currency) {
  // Both kinds share the tip but differ in icon and message; any currency other than MIMIC_KEY
  // gets the heroes one.
  static const NeedMorePop::Kind mimic{"currency_MIMIC_KEY", LanguageID::COMMON_MIMIC_KEY,
                                       LanguageID::MSG_HOW_TO_GET_BLESSED_KEY};
  static const NeedMorePop::Kind heroes{"currency_HEROES_KEY",
                                        LanguageID::MSG_NOT_ENOUGH_BLESSED_KEY,
                                        LanguageID::MSG_HOW_TO_GET_BLESSED_KEY};
  return NeedMorePop::Open(currency == CurrencyType::MIMIC_KEY ? mimic : heroes);
}

NeedMoreGoldPop* NeedMoreGoldPop::ShowPop(const BigInteger& requirePrice,
                                          std::function<void(bool)> onBuyJewel) {
  auto* pop = GetInstantiateComponent<NeedMoreGoldPop>();
  if (!pop) return nullptr;
  Play(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->onBuyJewel = std::move(onBuyJewel);
  const BigInteger jewels = requirePrice / NumberConst::EQUIP_UPGRADE_REQUIRE_JEWEL;
  // The price can be larger than 64 bits, while the balance check and UseJewel work with
  // jewelAmount. It is therefore capped at INT64_MAX, though the label below still shows the full
  // number.
  pop->jewelAmount = jewels > INT64_MAX ? INT64_MAX : jewels.convert_to<int64_t>();
  pop->coimAmountText->text = "x" + StringUtil::BigIntToShortString(requirePrice);
  pop->buyPriceText->text = StringUtil::BigIntToShortString(jewels);
  return pop;
}

void NeedMoreGoldPop::OnClickBuy() {
  Play(SoundFX::sfx_click);
  // On a shortage this popup closes and the jewel one takes over; onBuyJewel is not called on this
  // path.
  if (jewelAmount > DataManager::Instance()->Jewel()) {
    Hide();
    NeedMoreJewelPop::ShowPop();
    return;
  }
  MessagePop::ShowPop(LanguageManager::GetText(LanguageID::MSG_USE_DIA),
                      LanguageManager::GetText(LanguageID::COMMON_NO), {},
                      LanguageManager::GetText(LanguageID::COMMON_YES),
                      Guard(this, [this] { Buy(); }));
}

void NeedMoreGoldPop::Buy() {
  auto& data = *DataManager::Instance();
  // The confirmation is answered later, so both conditions are tested again: the popup may be
  // closing by then, or the jewels spent elsewhere. With 50 jewels left and a price of 80, nothing
  // is taken.
  if (!showing || jewelAmount > data.Jewel()) return;
  data.UseJewel(jewelAmount, CurrencyLocation::SHOP_COIN);
  data.SaveData(DataType::User);
  GameManager::RefreshUI();
  Hide();
  // Only the jewels have been settled here; no gold is added, so whatever they pay for is up to
  // the callback. It runs last, after the balance is saved.
  if (onBuyJewel) onBuyJewel(true);
}

UI_CLASS(NeedMorePop, UEPopup) {
  BIND_FIELDS(iconImage, messageText, tipText, moveText, moveObj)
  BIND_HANDLERS(OnClickMove)
}
UI_CLASS(NeedMoreGoldPop, UEPopup) {
  BIND_FIELDS(coimAmountText, buyPriceText)
  BIND_HANDLERS(OnClickBuy)
}
