/*
 * Shows a companion's figure and fits the view to its height. SetData chooses the companion and
 * resets the tabs to the first form; OnClickModel switches the form, and both go through ShowForm.
 */
#include "hud/company/HeroesUI.h"

#include <algorithm>

#include "battle/AnimState.h"
#include "engine/render/Model.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/Shown.h"

namespace {

constexpr int kMonkeyKing = 40004;

std::string FigureOf(int id) { return "HERO_" + std::to_string(id); }

}  // namespace

void HeroesUI::SetData(int id, bool useDefaultScale) {
  if (id == heroId) return;
  heroId = id;
  isDefaultScale = useDefaultScale;
  SetShown(btnRoot, id == kMonkeyKing);
  if (tabBtn1) tabBtn1->SetSelected(true);
  if (tabBtn2) tabBtn2->SetSelected(false);
  ShowForm(FigureOf(id));
}

void HeroesUI::ShowForm(const std::string& figure) {
  constexpr float kHero = 4.4f;  // what a view of the hero himself shows
  ShowFigure(figure, AnimState::UI_IDLE);
  if (!body) return;
  // A model without a height counts as 3.6, which gives 4.176; the default scale raises that to
  // 4.4, so that a small companion looks small.
  const float tall = float(Model::Load("figures/" + figure)->facts["height"].Double(3.6)) * 1.16f;
  viewHeight = isDefaultScale ? std::max(kHero, tall) : tall;
}

void HeroesUI::OnClickModel(int form) {
  const bool isFirst = form == 1;
  // A click on the tab that is already selected ends here.
  if (!tabBtn1 || !tabBtn2 || tabBtn1->IsSelected() == isFirst) return;
  PlayClick();
  tabBtn1->SetSelected(isFirst);
  tabBtn2->SetSelected(!isFirst);
  // The second form of 40004 is HERO_40004_1.
  ShowForm(FigureOf(heroId) + (isFirst ? "" : "_1"));
}

UI_CLASS(HeroesUI, FigureUI) {
  BIND_FIELDS(btnRoot, tabBtn1, tabBtn2)
  BIND_HANDLERS(OnClickModel)
}
