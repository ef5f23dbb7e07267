/*
 * Fills the strip with the player's name, level and balances, and opens and closes the menus at
 * both sides. Refresh draws everything, UpdateCurrency only the balances, and Tick moves the
 * experience bar. Whether a menu is open is kept in no field: the show and hide buttons of each
 * side tell it, so they must be switched as a pair and together with the buttons in ButtonUI.
 */
#include "hud/UserUI.h"

#include "data/ImageManager.h"
#include "data/records/UserData.h"
#include "data/spec/GrowthRows.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/ShopRows.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/RewardTotalInfoPop.h"
#include "dialogs/social/MyInfoPop.h"
#include "engine/math/SmoothDamp.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/ButtonUI.h"
#include "hud/Shown.h"
#include "modes/road/StageOpenPop.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "tabs/TabContent.h"

namespace {

constexpr int kMenuStage = 98;  // up to it the left menu stays open
constexpr float kBarSpeed = 0.4f;

// Every digit, as long as they have room.
std::string Balance(int64_t amount) {
  // 999,999,999 is still written in full, and one more is shortened.
  constexpr int64_t kMost = 999'999'999;
  return amount > kMost ? StringUtil::BigIntToShortString(amount) : StringUtil::Grouped(amount);
}

}  // namespace

void UserUI::Start() {
  // Each of the three events redraws all balances, so it does not matter which gain lands first.
  for (auto* landed : {&CoinUpdated, &JewelUpdated, &StoneUpdated})
    landed->Add(this, [this] { UpdateCurrency(); });
}

// Reads the user without a check, so the data must be loaded by the time this is called.
void UserUI::Refresh() {
  nameText->text = std::string(Data().user->nickName);
  levelText->text = LanguageManager::GetLevelText(Data().user->level);
  attrText->text = StringUtil::BigIntToShortString(StatCalculator::GetAttr());
  const auto& vip = Data().GetCurVipData();
  if (vipText)
    vipText->text =
        StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_VIP_GRADE), vip.lv);
  if (auto* images = ImageManager::Instance(); images && portraitImage)
    portraitImage->sprite = images->GetSkinIcon(Data().GetCurrentSkin());
  UpdateCurrency();
  UpdateMenu();
}

void UserUI::UpdateCurrency() {
  const auto* data = DataManager::Instance();
  // Landed gains can call this at any time, so unlike Refresh it tests the data itself.
  if (!data || !data->IsDataLoaded()) return;
  const bool full = !data->HasCoinSpace();
  coinText->text = StringUtil::BigIntToShortString(data->Coin());
  coinText->color = full ? Color::Hex(0xFF7A6A) : Color();
  SetShown(coinFullObj, full);
  jewelText->text = Balance(data->Jewel());
  stoneText->text = Balance(data->Stone());
}

void UserUI::UpdateMenu() {
  const auto* buttons = ButtonUI::Instance();
  if (!buttons) return;
  SetShown(menuRedDotObj, buttons->IsShowRightRedDot());
  SetShown(menuLeftRedDotObj, buttons->IsShowLeftRedDot());
  // The button that closes the left menu appears only while the menu is open and the best stage is
  // past the limit: at 98 it stays away, at 99 it comes.
  SetShown(hideLeftMenuObj,
           !IsShown(showLeftMenuObj) && Data().user->GetCheckBestStage() > kMenuStage);
}

bool UserUI::IsRightMenuShowing() const { return IsShown(hideMenuObj); }
void UserUI::ShowGuide() { SetShown(showArrowGuideObj, true); }

void UserUI::OnClickMyInfo() {
  PlayClick();
  MyInfoPop::ShowPop();
}

void UserUI::OnClickRewardTotalInfo() {
  PlayClick();
  RewardTotalInfoPop::ShowPop();
}

void UserUI::OnClickShowMenu() {
  PlayClick();
  SetShown(showMenuObj, false);
  SetShown(hideMenuObj, true);
  if (auto* buttons = ButtonUI::Instance()) buttons->ShowHideRightButtons(true);
  StageOpenPop::HidePop();  // it would lie over the buttons
  SetShown(showArrowGuideObj, false);
}

void UserUI::OnClickHideMenu() {
  PlayClick();
  CloseRightMenu();
}

// Does nothing when the menu is closed already, so it can be called at any time, and makes no
// sound; the click belongs to OnClickHideMenu.
void UserUI::CloseRightMenu() {
  if (!IsRightMenuShowing()) return;
  SetShown(showMenuObj, true);
  SetShown(hideMenuObj, false);
  if (auto* buttons = ButtonUI::Instance()) buttons->ShowHideRightButtons(false);
}

bool UserUI::OpenLeftMenu() {
  // A visible show button means that the menu is closed. Where the template lacks that button, the
  // menu counts as open and the answer is false.
  if (!IsShown(showLeftMenuObj)) return false;
  SetShown(showLeftMenuObj, false);
  SetShown(hideLeftMenuObj, true);
  if (auto* buttons = ButtonUI::Instance()) buttons->ShowHideLeftButtons(true);
  return true;
}

void UserUI::OnClickShowLeftMenu() {
  PlayClick();
  OpenLeftMenu();
  SetShown(showArrowGuideObj, false);
}

void UserUI::OnClickHideLeftMenu() {
  PlayClick();
  SetShown(showLeftMenuObj, true);
  SetShown(hideLeftMenuObj, false);
  if (auto* buttons = ButtonUI::Instance()) buttons->ShowHideLeftButtons(false);
}

void UserUI::Tick() {
  const auto* data = DataManager::Instance();
  if (!data || !data->IsDataLoaded()) return;
  const auto* buttons = ButtonUI::Instance();  // away in the side modes
  // Checked each frame, so the menus return by themselves once the tab is closed and ButtonUI is
  // active again.
  SetShown(menuRoot, !TabContent::HasTabContent() && buttons && buttons->object->Active());
  const int level = data->user->level;
  // A new level starts the bar from empty instead of letting it glide backwards. As lastLv begins
  // at 0, the first frame with data usually passes here too.
  if (lastLv != level) {
    levelExpSlider->value = 0;
    lastLv = level;
    return;
  }
  const auto* row = SpecDataManager::Instance()->GetLevelExpMetaData(level);
  // With last 100, exp 300 and 150 gained the target is 50 / 200, a quarter. The test for exp
  // above last also keeps the division from a zero span.
  const float target = row && row->exp > row->last
                           ? float(data->Exp() - row->last) / float(row->exp - row->last)
                           : 1;  // past the last level
  levelExpSlider->value =
      SmoothDamp(levelExpSlider->value, target, velocity, kBarSpeed, Clock::delta);
}

UI_CLASS(UserUI, Component) {
  BIND_FIELDS(menuRoot, levelExpSlider, portraitImage, nameText, levelText, coinText, jewelText,
              stoneText, attrText, vipText, coinFullObj, showMenuObj, hideMenuObj, showLeftMenuObj,
              hideLeftMenuObj, menuRedDotObj, menuLeftRedDotObj, showArrowGuideObj)
  BIND_HANDLERS(OnClickMyInfo, OnClickRewardTotalInfo, OnClickShowMenu, OnClickHideMenu,
                OnClickShowLeftMenu, OnClickHideLeftMenu)
}
