/*
 * Puts a hint over the paused fight that points at one button which can make the hero stronger.
 * Show picks the kind of hint; Guide pauses the game, clears popups and tabs and, after a short
 * wait, has SetTargetUI leave a hole around the button. Tick ends the hint by time or by a touch
 * outside the hole, while OnClickTargetMask passes a tap on to the button. Both go through Hide,
 * which lets the fight go on.
 */
#include "hud/BeginerUI.h"

#include <algorithm>

#include "battle/Fighters.h"
#include "battle/hero/Hero.h"
#include "data/records/HeroInfoData.h"
#include "data/records/SettingData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/anim/Animator.h"
#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/ModelView.h"
#include "engine/ui/ui.h"
#include "foundation/scheduling/Run.h"
#include "foundation/ui/UEPopup.h"
#include "hud/ButtonUI.h"
#include "hud/UserUI.h"
#include "ingame/InGameManager.h"
#include "integrations/AppEventManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabBtn.h"
#include "tabs/TabUI.h"
#include "tabs/growth/UpgradeTabItem.h"

namespace {

constexpr float kSeconds = 6;
// Mastery needs more than kMasteryPoints, so 6 points are the first to count, while kChestJewels
// is enough when met exactly.
constexpr int kLevels = 10, kMasteryPoints = 5, kChestJewels = 500;

Button* ButtonOf(const Ref<GameObject>& object) { return object ? object->Get<Button>() : nullptr; }

}  // namespace

bool BeginerUI::CanGrow(int count) {
  const auto& hero = *Data().hero;
  const BigInteger& coins = Data().Coin();
  const int64_t stones = Data().Stone();
  UpgradeCount levels{count};
  // The lower level of each pair sets the price, and one affordable pair is enough. With atkLvSeq
  // 40 and hpLvSeq 25 the coin price is asked for from 25.
  return UpgradeTabItem::CoinPriceOf(std::min(hero.atkLvSeq, hero.hpLvSeq), levels, coins) <=
             coins ||
         UpgradeTabItem::StonePriceOf(std::min(hero.atkLv2Seq, hero.hpLv2Seq), levels, stones) <=
             stones;
}

void BeginerUI::Show() {
  const auto* tabs = TabUI::Instance();
  // Calls turned away here don't count in callCount.
  if (IsShown() || UEPopup::HasPopup() || (tabs && tabs->GetCurrentTab() == GameTab::UPGRADE))
    return;
  ++callCount;
  // Counted calls 1, 6, 11 and so on try growth first. If the levels can't be paid, they go on to
  // the checks below like the other calls.
  if (callCount % 5 == 1 && CanGrow(kLevels)) return Guide(BeginerGuideType::Growth);
  // Mastery doesn't come twice running, so the call after it can reach the chest hint.
  if (lastGuide != BeginerGuideType::Mastery && Data().MasteryPoint() > kMasteryPoints)
    return Guide(BeginerGuideType::Mastery);
  if (lastGuide == BeginerGuideType::Mimic || Data().settingData->fmmo ||
      (Data().MimicKey() < 1 && Data().Jewel() < kChestJewels))
    return;
  // The flag goes into the same save as the raised mimicL and keeps this branch from raising it a
  // second time.
  Data().settingData->fmmo = true;
  Data().user->mimicL += NumberConst::MIMIC_LIMIT;  // the next chest holds something good
  Data().SaveData(DataType::User | DataType::Setting);
  Guide(BeginerGuideType::Mimic);
}

void BeginerUI::Guide(BeginerGuideType type) {
  struct Way {
    LanguageID text;
    ArrowDirection arrow;
  };
  // The rows follow the order of BeginerGuideType, the empty one standing for None. A new type
  // needs its row at the same place.
  constexpr Way kWays[] = {{},
                           {LanguageID::MSG_WHEN_DEAD_NEED_GROWTH, ArrowDirection::Top},
                           {LanguageID::MSG_WHEN_DEAD_NEED_MASTERY, ArrowDirection::Right},
                           {LanguageID::MSG_WHEN_DEAD_NEED_EQUIPMENT, ArrowDirection::Right}};
  const Way& way = kWays[ToInt(type)];
  lastGuide = type;
  shownTime = 0;
  LanguageManager::SetText(heroDialogText.get(), way.text);
  canvasObj->SetActive(true);
  if (auto* game = InGameManager::Instance()) game->isPause = true;
  UEPopup::HideAll();
  auto* tabs = TabUI::Instance();
  if (tabs) tabs->CloseAllTab();
  const auto* buttons = ButtonUI::Instance();
  Ref<Button> target;
  if (type == BeginerGuideType::Growth && tabs)
    target = tabs->buttons[size_t(ToInt(GameTab::UPGRADE))]->Get<Button>();
  else if (buttons)
    target =
        ButtonOf(type == BeginerGuideType::Mastery ? buttons->masteryBtnObj : buttons->chestBtnObj);
  auto* menus = UserUI::Instance();
  // The growth button is a tab, so only the other hints open the left menu, and they wait longer
  // if it has to move.
  const bool slides = type != BeginerGuideType::Growth && menus && menus->OpenLeftMenu();
  // The menus stand in their places again once the tabs are closed.
  Run::AfterRealtime(slides ? 0.3f : 0.05f, Guard(this, [this, target, arrow = way.arrow] {
                       // With no button to point at, Hide is still needed to lift the pause set
                       // above.
                       if (!target) return Hide();
                       SetTargetUI(target.get(), arrow);
                       PlayHeroAnim();
                     }));
  if (auto* events = AppEventManager::Instance())
    events->LogOpenBeginerGuidePop(Data().user->currentStage, std::string(EnumName(type)));
}

void BeginerUI::SetTargetUI(Button* target, ArrowDirection direction) {
  targetBtn = target;
  const auto* whole = RectTransform::Of(canvasObj.get());
  const Rect at = RectTransform::Of(target->object)->WorldRect();
  const glm::vec2 low = whole->ToLocal(at.min), high = whole->ToLocal(at.max);
  const Rect all = whole->GetRect();
  // With both anchors in the middle, sizeDelta is the full size. The lower bound of 0 matters when
  // the target reaches past the canvas edge, where a cover would get a negative size.
  const auto place = [](RectTransform& part, glm::vec2 min, glm::vec2 max) {
    part.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    part.anchoredPosition = (min + max) * 0.5f;
    part.sizeDelta = glm::max(max - min, glm::vec2(0));
  };
  place(*maskTargetRectTransfrom, low, high);
  // The upper and lower covers take the whole width, so the side ones are only as high as the
  // hole. On a canvas from (-500, -900) to (500, 900) with a hole from (100, -200) to (300, -100),
  // the upper cover is 1000 by 1000 around (0, 400) and the left one 600 by 100 around (-200,
  // -150).
  place(*covers[0], {all.min.x, high.y}, all.max);
  place(*covers[1], all.min, {all.max.x, low.y});
  place(*covers[2], {all.min.x, low.y}, {low.x, high.y});
  place(*covers[3], {high.x, low.y}, {all.max.x, high.y});
  for (size_t i = 0; i < arrows.size(); ++i) arrows[i]->SetActive(int(i) == ToInt(direction));
}

void BeginerUI::PlayHeroAnim() {
  myHeroUI->Clear();
  auto* figure = CreateHeroFigure(myHeroUI->Stage());
  auto* animator = figure ? figure->Get<Animator>() : nullptr;
  if (!animator) return;
  animator->unscaledTime = true;  // the fight stands still
  animator->SetTrigger("LOSE");
}

glm::vec2 BeginerUI::GetHeroPositionInCanvas() const {
  const auto* game = InGameManager::Instance();
  const Camera* camera = game ? game->GetActiveGameCamera() : nullptr;
  // Without a camera or hero the answer is the canvas middle, which a caller can't tell from a
  // hero standing there.
  if (!camera || !game->hero) return {0, 0};
  const auto* canvas = RectTransform::Of(canvasObj.get());
  const glm::vec3 place = camera->WorldToScreen(game->hero->object->Position());
  return canvas->ToLocal(place) - canvas->GetRect().Center();
}

void BeginerUI::Hide() {
  canvasObj->SetActive(false);
  myHeroUI->Clear();
  if (auto* game = InGameManager::Instance()) game->isPause = false;
}

void BeginerUI::Tick() {
  if (!IsShown()) return;
  // The count starts in Guide, so the wait for the menus is part of the six seconds.
  shownTime += Clock::unscaledDelta;
  const auto& touches = Input::Touches();
  const auto goesElsewhere = [this](const Input::Touch& touch) {
    return touch.began && !maskTargetRectTransfrom->WorldRect().Contains(touch.position);
  };
  if (shownTime > kSeconds || std::any_of(touches.begin(), touches.end(), goesElsewhere)) Hide();
}

void BeginerUI::OnClickTargetMask() {
  // Taking the target out first makes a second tap on the same hint do nothing.
  const Ref<Button> target = std::exchange(targetBtn, {});
  if (!target) return;
  Hide();
  if (auto* events = AppEventManager::Instance())
    events->LogClickBeginerGuide(Data().user->currentStage, std::string(EnumName(lastGuide)));
  // Comes after Hide, so the button's own action starts with the pause lifted and the cover gone.
  target->onClick();
}

UI_CLASS(BeginerUI, Component) {
  BIND_FIELDS(canvasObj, maskTargetRectTransfrom, covers, arrows, heroDialogText, myHeroUI)
  BIND_HANDLERS(OnClickTargetMask)
}
