/*
 * Lets the player step through the companions of grade 4 and up, or none, by clicking an icon.
 * OnEnable builds the list and restores the saved choice, a click moves on and saves, and both end
 * in UpateUI, which draws from SelectedHero and not from index.
 */
#include "hud/company/HeroPickUI.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"

void HeroPickUI::OnEnable() {
  heroList.clear();
  for (const auto& row : SpecDataManager::Instance()->HeroesMetas())
    if (row.grade > 3) heroList.push_back(&row);
  // The highest grade first; equal grades keep the order of the table.
  std::ranges::stable_sort(heroList, std::greater(), &HeroesMetaData::grade);
  SelectedHero = Preference::LoadPreference(Pref::PCIKED_HERO_ID, -1);
  const auto picked = std::ranges::find(heroList, SelectedHero, &HeroesMetaData::id);
  index = picked == heroList.end() ? -1 : static_cast<int>(picked - heroList.begin());
  UpateUI();
}

void HeroPickUI::UpateUI() {
  const bool isRandom = SelectedHero == -1;
  const auto* images = ImageManager::Instance();
  const auto* row =
      isRandom ? nullptr : SpecDataManager::Instance()->GetHeroesMetaData(SelectedHero);
  randomIcon->SetActive(isRandom);
  iconImage->object->SetActive(!isRandom);
  if (images) {
    iconImage->sprite = isRandom ? "" : images->GetHeroesIcon(SelectedHero);
    // The grade is read off the id: 40003 / 10000 gives 4.
    frameImage->sprite = images->GetGradeBackground(isRandom ? 4 : SelectedHero / 10000);
  }
  LanguageManager::SetText(
      heroName.get(), row ? row->GetName() : LanguageManager::GetText(LanguageID::COMMON_RANDOM));
}

void HeroPickUI::OnClickIcon() {
  PlayClick();
  // With three entries the clicks run 0, 1, 2, -1, 0; with an empty list it stays at -1.
  if (++index >= static_cast<int>(heroList.size())) index = -1;
  SelectedHero = index < 0 ? -1 : heroList[static_cast<size_t>(index)]->id;
  Preference::SavePreference(Pref::PCIKED_HERO_ID, SelectedHero);
  UpateUI();
}

UI_CLASS(HeroPickUI, Component) {
  BIND_FIELDS(iconImage, frameImage, heroName, randomIcon)
  BIND_HANDLERS(OnClickIcon)
}
