/*
 * Fills the row of party portraits on the main screen from the player's data. Refresh() decides by
 * the best stage whether the party is open at all, UpdateData() matches slots to companions, and a
 * portrait hides itself when it gets id 0. The id it keeps is what ActionParticle() later searches
 * by.
 */
#include "hud/company/PartyUI.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/HeroesData.h"
#include "data/records/UserData.h"
#include "data/spec/NumberConst.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "hud/Shown.h"
#include "ingame/InGameManager.h"
#include "rules/store/DataManager.h"

void PartyPortrait::SetData(const std::shared_ptr<HeroesData>& companion) {
  SetData(companion ? companion->id : 0);
}

void PartyPortrait::SetData(int companion) {
  id = companion;
  object->SetActive(id != 0);
  if (id == 0) return;
  if (const auto* images = ImageManager::Instance()) iconImage->sprite = images->GetHeroesIcon(id);
  // The ten-thousands of the id choose the tile: 30012 gives "tile_3", while 70001 is clamped from
  // 7 to 5.
  tileImage->sprite = "tile_" + std::to_string(std::clamp(id / 10000, 0, 5));
}

void PartyPortrait::ActionParticle() {
  if (actionFx) actionFx->Play();
}

void PartyUI::Refresh() {
  if (Data().user->GetCheckBestStage() >= NumberConst::PARTY_CONTENT_UNLOCK_STAGE)
    return UpdateData();
  for (auto& item : heroesItems) item->SetData(nullptr);
}

void PartyUI::UpdateData() {
  const auto& all = Data().heroes;
  for (size_t i = 0; i < heroesItems.size(); ++i) {
    const int id = Data().GetCurrentHeroes(int(i));
    const auto found = std::find_if(all.begin(), all.end(),
                                    [id](const auto& companion) { return companion->id == id; });
    // An empty slot and an id the player has no companion for end alike: the portrait is hidden.
    heroesItems[i]->SetData(id != 0 && found != all.end() ? *found : nullptr);
  }
  const auto* game = InGameManager::Instance();
  // Without a running game there is no hired friend either, so that portrait is hidden too.
  if (friendHerosItem) friendHerosItem->SetData(game ? game->FrozenFriendHero : nullptr);
}

void PartyUI::ActionParticle(int id) {
  for (auto& item : heroesItems)
    if (item->Id() == id) return item->ActionParticle();
}

UI_CLASS(PartyPortrait, Component) { BIND_FIELDS(tileImage, iconImage, actionFx) }
UI_CLASS(PartyUI, Component) { BIND_FIELDS(heroesItems, friendHerosItem) }
