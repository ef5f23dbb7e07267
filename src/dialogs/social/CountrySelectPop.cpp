/*
 * Lets the player pick a country for the ranking: ShowPop builds one row per country code,
 * preselects the one guessed through GetCountryCode and scrolls to it. A tap on a row goes through
 * its onSelect to SetSelectCountry, which keeps the choice in selectedCode and moves the mark.
 * Saving writes the choice to the user record, and the ranking opens only once that save has
 * succeeded.
 */
#include "dialogs/social/CountrySelectPop.h"

#include "data/ImageManager.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/social/StageRankingPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "notices/LoadingPop.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

void CountrySelectPopItem::SetData(CountryCode country) {
  LanguageManager::SetText(nameText.get(), Quarnel::Utils::GetCountryName(country));
  image->sprite = ImageManager::Instance()->GetFlagSprite(country);
  selected->SetActive(false);
}

CountrySelectPop* CountrySelectPop::ShowPop() {
  auto* pop = GetInstantiateComponent<CountrySelectPop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  // Walks the numeric values from AR to VN, both included, so each value between them has to be a
  // real country.
  for (int code = ToInt(CountryCode::AR); code <= ToInt(CountryCode::VN); ++code) {
    const auto country = static_cast<CountryCode>(code);
    auto* item = pop->itemPrefab.Instantiate<CountrySelectPopItem>(pop->parent.get());
    item->object->name = EnumName(country);
    item->SetData(country);
    item->onSelect = [pop, country] {
      PlayClick();
      pop->SetSelectCountry(country);
    };
    pop->items.emplace_back(country, item);
  }
  if (const auto guess = EnumParse<CountryCode>(Quarnel::Utils::GetCountryCode()))
    pop->SetSelectCountry(*guess);
  // The rows need their final places before Reveal can scroll to one of them.
  LayoutGroup::Rebuild(pop->parent.get());
  for (auto& [country, item] : pop->items)
    if (country == pop->selectedCode)
      pop->parent->GetInParents<ScrollRect>()->Reveal(RectTransform::Of(item->object));
  return pop;
}

void CountrySelectPop::SetSelectCountry(CountryCode code) {
  selectedCode = code;
  for (auto& [country, item] : items) item->selected->SetActive(country == code);
}

void CountrySelectPop::OnClickSave() {
  PlayClick();
  if (!showing || selectedCode == CountryCode::NONE) return;
  Data().user->country = std::string(EnumName(selectedCode));
  LoadingPop::ShowPop();
  // The popup may be gone when the answer comes, so the Ref is tested. After a failed save the
  // popup stays open for another try.
  Data().SaveData(DataType::User, [pop = Ref<CountrySelectPop>(this)](bool isSaved) {
    LoadingPop::HidePop();
    if (!isSaved || !pop) return;
    GameManager::RefreshUI();
    pop->Hide();
    StageRankingPop::ShowPop();
  });
}

UI_CLASS(CountrySelectPopItem, Component) {
  BIND_FIELDS(image, selected, nameText)
  BIND_HANDLERS(OnClickSelect)
}
UI_CLASS(CountrySelectPop, UEPopup) {
  BIND_FIELDS(parent, itemPrefab)
  BIND_HANDLERS(OnClickSave)
}
