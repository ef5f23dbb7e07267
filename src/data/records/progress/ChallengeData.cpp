/*
 * Prices extra tries and keeps a challenge's records in the way its mode asks for; AddRecord and
 * GetRecord must agree on that layout.
 */
#include "data/records/progress/ChallengeData.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "data/spec/SpecDataManager.h"

ChallengeData::ChallengeData(const ChallengeMetaData* row) : id(row->id) { metaData = row; }

void ChallengeData::UpdateSpecData() {
  metaData = SpecDataManager::Instance()->GetChallengeMetaData(id);
}

// jewelC 0 gives 200 and 1 gives 400; from 23 on it stays at 1,677,721,600, as one more doubling
// would overflow int.
int ChallengeData::JewelPrice() const {
  // Past a day's worth of doublings the price stays what fits.
  return 100 << std::min(jewelC + 1, 24);
}

void ChallengeData::AddRecord(int64_t record) {
  if (cRecords.IsNull()) cRecords = {};
  if (!metaData) return;
  switch (metaData->mode_type) {
    case ChallengeType::TREASURE:
    case ChallengeType::TOWER:
      cRecords = {record};
      break;
    case ChallengeType::BOSS:
      cRecords.push_back(record);
      std::stable_sort(cRecords.begin(), cRecords.end(), std::greater<>());
      // With 50, 30 and 20 kept, a new 40 leaves 50, 40 and 30, and GetRecord sums them to 120.
      if (cRecords.size() > 3) cRecords.resize(3);
      break;
  }
}

int64_t ChallengeData::GetRecord() {
  if (cRecords.IsNull()) cRecords = {};
  if (!metaData || cRecords.empty()) return 0;
  switch (metaData->mode_type) {
    case ChallengeType::TREASURE:
    case ChallengeType::TOWER:
      return cRecords.front();
    case ChallengeType::BOSS:
      return std::accumulate(cRecords.begin(), cRecords.end(), int64_t{0});
  }
  return 0;
}
