/*
 * Presents one companion in a scene of its own, either as new or with a raised star. RaiseStar
 * changes and saves the data first and then calls ShowPop, so InitData reads them as they are
 * after the raise. ShowPop fills the dialog from heroesID, plays one of two effects and keeps
 * onComplete until the dialog has gone.
 */
#include "dialogs/draw/GetHeroPop.h"

#include <algorithm>
#include <utility>

#include "battle/PlaceUI.h"
#include "data/records/HeroesData.h"
#include "data/records/HeroesFriendshipData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/company/HeroesUI.h"
#include "ingame/InGameManager.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"

GetHeroPop* GetHeroPop::ShowPop(int heroesID, std::function<void(bool)> onComplete,
                                bool playGetEffect) {
  auto* pop = GetInstantiateComponent<GetHeroPop>();
  if (!pop) return nullptr;
  pop->heroesID = heroesID;
  pop->onComplete = std::move(onComplete);
  PlaySound(SoundFX::sfx_get_hero);
  pop->InitData();
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  (playGetEffect ? pop->getFx : pop->upFx)->Play();
  return pop;
}

void GetHeroPop::RaiseStar(const std::shared_ptr<HeroesData>& companion,
                           std::function<void(bool)> onComplete, bool playGetEffect) {
  Data().EnhanceHeroes(companion, [](const std::shared_ptr<HeroesFriendshipData>& bond) {
    // The level goes up before the message is built, so the toast names the new one: a bond at 2
    // reports 3.
    ++bond->lv;
    ToastPop::ShowPop(
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_REACHED_FRIENDSHIP_LEVEL),
                           bond->metaData->GetName(), bond->lv));
  });
  Data().SaveData(DataType::HeroesFriendship);
  if (auto* game = InGameManager::Instance()) {
    game->UpdateHeroData();
    game->SaveMyInfo();
  }
  ShowPop(companion->id, std::move(onComplete), playGetEffect);
}

void GetHeroPop::InitData() {
  const auto& all = Data().heroes;
  const auto found = std::ranges::find(all, heroesID, [](const auto& one) { return one->id; });
  // An unknown id leaves the texts and the scene as they are.
  if (found == all.end()) return;
  const HeroesData& companion = **found;
  // An enhance of 0 or 1 counts as one star and gets the text for a new companion; 3 gets the
  // promotion text with a 3.
  const int stars = std::max(1, companion.enhance);
  heroesUI->SetData(companion.id, true);
  // Legends come by night, in a light of their own.
  const bool isLegend = companion.metaData->grade > 3;
  place->SetPlace(isLegend ? 2 : 1, isLegend ? 7 : 1);
  place->LookFrom({0, 2.6f, -15}, {0, 2.1f, 0});
  place->AddEffect(isLegend ? "effects/Rays" : "effects/Motes", {0, 2.6f, 6});
  LanguageManager::SetText(
      titleText.get(),
      stars == 1
          ? LanguageManager::GetText(LanguageID::MSG_ACQUIRED_HEROES)
          : StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_PROMOTE_HEROES), stars));
  LanguageManager::SetText(heroesNameText.get(), companion.metaData->GetName());
  LanguageManager::SetText(heroesDescText.get(), companion.metaData->GetDesc());
  starMultiText->text = std::to_string(stars);
  // Gradeobj counts from 0 and grades from 1, so grade 4 lights entry 3 and turns the others off.
  for (size_t i = 0; i < Gradeobj.size(); ++i)
    Gradeobj[i]->SetActive(static_cast<int>(i) + 1 == companion.metaData->grade);
}

// What comes next doesn't wait for it to fade.
void GetHeroPop::Hide(float, bool) { UEPopup::Hide(0, false); }

void GetHeroPop::OnCompleteHide() {
  UEPopup::OnCompleteHide();
  // onComplete is emptied before the call, so it runs at most once for each ShowPop, even if this
  // is reached twice or the callback sets a new one.
  if (auto done = std::exchange(onComplete, {})) done(true);
}

UI_CLASS(GetHeroPop, UEPopup) {
  BIND_FIELDS(heroesNameText, heroesDescText, starMultiText, Gradeobj, heroesUI, place, getFx, upFx)
}
