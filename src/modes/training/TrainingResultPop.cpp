/*
 * Shows the result of a training run: total damage, rank, and a row for each member of the party.
 * The figures are read from the damage meter when the popup opens, and hiding it reports back to
 * the caller.
 */
#include "modes/training/TrainingResultPop.h"

#include "data/ImageManager.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "hud/GameUI.h"
#include "hud/company/DpsUI.h"
#include "modes/RankingRow.h"
#include "rules/store/DataManager.h"

void TrainingResultPopItem::SetData(const DpsItem& item) {
  const auto* images = ImageManager::Instance();
  // An index of 0 gets the icon of the current skin instead of a hero's.
  iconImage->sprite = item.MetaIndex() != 0 ? images->GetHeroesIcon(item.MetaIndex())
                                            : images->GetSkinIcon(Data().GetCurrentSkin());
  // The bar is drawn at double length and is full from half the damage on: a share of 0.3 fills
  // 0.6. The text beside it gives the true share.
  slider->value = std::min(1.0f, item.GuageRate() * 2);
  text->text = StringUtil::BigIntToShortString(item.DisplayDamage()) + " (" +
               StringUtil::Percent(item.GuageRate() * 100, "0.#") + ")";
}

TrainingResultPop* TrainingResultPop::ShowPop(bool isNew, int ranking,
                                              std::function<void(bool)> onFinish) {
  auto* ui = GameUI::Instance();
  auto* pop = GetInstantiateComponent<TrainingResultPop>();
  if (!pop || !ui || !ui->dpsUI) {
    onFinish(true);  // the way home stays open
    return pop;
  }
  ui->Refresh();
  pop->onFinish = std::move(onFinish);
  const DpsUI& meter = *ui->dpsUI;
  pop->newIconObj->SetActive(isNew);
  LanguageManager::SetText(pop->rankText.get(),
                           ranking > 0 ? LanguageManager::GetRankingText(ranking) : "-");
  ShowMedal(pop->medal, ranking);
  pop->dpsText->text = StringUtil::BigIntToShortString(meter.TotalDps());
  for (size_t i = 0; i < pop->itemList.size(); ++i) {
    // Rows without an entry are hidden, and entries beyond the last row aren't shown.
    const bool isUsed = i < meter.DpsItems().size() && int(i) < meter.DpsItemCount();
    pop->itemList[i]->object->SetActive(isUsed);
    if (isUsed) pop->itemList[i]->SetData(*meter.DpsItems()[i]);
  }
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void TrainingResultPop::Hide(float tweenDuration, bool usingScaleAnim) {
  UEPopup::Hide(tweenDuration, usingScaleAnim);
  // Emptied before the call, so hiding it twice reports once.
  if (auto report = std::exchange(onFinish, {})) report(true);
}

UI_CLASS(TrainingResultPopItem, Component) { BIND_FIELDS(iconImage, slider, text) }
UI_CLASS(TrainingResultPop, UEPopup) { BIND_FIELDS(newIconObj, rankText, dpsText, medal, itemList) }
