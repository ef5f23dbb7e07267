/*
 * Draws the friendships between companions and the sum of the stats they give. Refresh fills the
 * list once and afterwards only redraws its cells, then rewrites the stat lines. A pressed
 * companion is left in PartyTabContent::defaultSelectedHeroId, which PartyTabHeroes::Refresh takes
 * up, and the UI is redrawn.
 */
#include "tabs/party/PartyTabFriendship.h"

#include "data/records/HeroesData.h"
#include "data/records/HeroesFriendshipData.h"
#include "data/spec/LanguageManager.h"
#include "data/text/StatText.h"
#include "engine/ui/ui.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/party/HeroesItem.h"
#include "tabs/party/PartyTabContent.h"
#include "tabs/party/PartyTabHeroes.h"

// Each cell takes the id at its own index, so heroesItems may hold five cells at most.
void HeroesFriendshipItem::SetData(const HeroesFriendshipData& bond) {
  const HeroesFriendshipMetaData& row = *bond.metaData;
  const int ids[] = {row.hero1, row.hero2, row.hero3, row.hero4, row.hero5};
  for (size_t i = 0; i < heroesItems.size(); ++i) {
    auto& cell = heroesItems[i];
    const auto companion = PartyTabHeroes::Find(ids[i]);
    cell->SetData(companion);
    if (!companion) cell->SetLocked("");
    cell->SetSelected(companion && companion->id == PartyTabContent::defaultSelectedHeroId);
    cell->SetOnSelect([](const auto& chosen) {
      if (!chosen) return;
      PartyTabContent::defaultSelectedHeroId = chosen->id;
      GameManager::RefreshUI();
    });
  }
  LanguageManager::SetText(titleText.get(), row.GetName());
  LanguageManager::SetText(descText.get(), bond.GetStatDesc());
  // At level 0 the description is half faded, with no star and no number.
  descText->color.a = bond.lv > 0 ? 1 : 0.5f;
  starImage->SetActive(bond.lv > 0);
  starText->text = bond.lv > 0 ? std::to_string(bond.lv) : "";
}

void PartyTabFriendship::Refresh() {
  if (!object->Active()) return;
  // An empty vector is the sign that nothing was fetched yet. The cell callback reads bonds by
  // index, so bonds must not shrink without a new InitListData.
  if (bonds.empty()) {
    bonds = Data().HeroesFriendships();
    listContainer->InitListData(
        itemPrefab, static_cast<int>(bonds.size()), 1, 24, listScrollRect.get(),
        [this](int index, UEListComponent* cell) {
          static_cast<HeroesFriendshipItem*>(cell)->SetData(*bonds[static_cast<size_t>(index)]);
        });
  } else {
    listContainer->RefreshAll();
  }
  UpdatePassiveTextList();
}

void PartyTabFriendship::UpdatePassiveTextList() {
  size_t shown = 0;
  for (const EnumMember& member : EnumMembers<StatKey>()) {
    const auto key = static_cast<StatKey>(member.value);
    const float total = key == StatKey::none ? 0 : Data().GetHeroesFriendshipStat(key);
    // Stats that sum to zero take no line, so the others close up from the top; once statList is
    // full, further stats are left out.
    if (total == 0 || shown == statList.size()) continue;
    LanguageManager::SetText(
        statList[shown++].get(),
        StringUtil::StatKeyToText(key, Data().GetHeroesFriendshipStatValueType(key), total));
  }
  for (size_t i = 0; i < statList.size(); ++i) statList[i]->object->SetActive(i < shown);
  emptyText->SetActive(shown == 0);
}

UI_CLASS(HeroesFriendshipItem, UEListComponent) {
  BIND_FIELDS(titleText, descText, starText, starImage, heroesItems)
}
UI_CLASS(PartyTabFriendship, Component) {
  BIND_FIELDS(listScrollRect, listContainer, itemPrefab, statList, emptyText)
}
