/*
 * Switches levels and collections between their real values and a bare start. The kept copy is
 * also the switch: while it is empty a call puts the real values aside, otherwise it brings them
 * back. Both ways end in EndRollBack.
 */
#include "data/records/CollectionData.h"
#include "data/records/HeroInfoData.h"
#include "rules/store/DataManager.h"

// Values are kept by position, so both calls must list the same levels in the same order.
void DataManager::RollBackLevels(std::vector<int>& aside, const std::vector<int*>& levels) {
  if (aside.empty()) {
    for (int* level : levels) aside.push_back(std::exchange(*level, 1));
  } else {
    for (size_t i = 0; i < levels.size(); ++i) *levels[i] = aside[i];
    aside.clear();
  }
  EndRollBack();
}

void DataManager::RollBackGoldStat() {
  RollBackLevels(goldLevelsAside, {&hero->atkLvSeq, &hero->hpLvSeq, &hero->healLvSeq,
                                   &hero->criLvSeq, &hero->defLvSeq});
}

void DataManager::RollBackStoneStat() {
  RollBackLevels(stoneLevelsAside, {&hero->atkLv2Seq, &hero->hpLv2Seq, &hero->healLv2Seq,
                                    &hero->criLv2Seq, &hero->defLv2Seq});
}

void DataManager::RollBackCollect() {
  if (collectionsAside.empty()) {
    collectionsAside = collections;
    for (auto& entry : collections) {
      // The kept list shares these entries, so zeroing them in place would wipe the real values
      // too.
      entry = std::make_shared<CollectionData>(*entry);
      entry->w = entry->s = entry->h = entry->b = entry->g = entry->ss = entry->a1 = entry->a2 = 0;
    }
  } else {
    collections = std::exchange(collectionsAside, {});
  }
  EndRollBack();
}

void DataManager::EndRollBack() {
  RefreshStatusData();
  RolledBack();
  SaveData(DataType::Hero | DataType::Collection);
}
