/*
 * Keeps the list of what the player bought and answers how often, when and in which period a
 * product was bought. AddPurchaseRecord appends at the back, so the list stays in order of
 * purchase, and the lookups that want the latest record walk it from the back. The checks for a
 * year, month, week or day go through LastTime and compare its result with the server's UTC clock,
 * not with that of the device.
 */
#include <algorithm>

#include "foundation/core/ServerTime.h"
#include "integrations/AppEventManager.h"
#include "rules/store/DataManager.h"

namespace {

using Purchases = DataManager::Records<PurchaseData>;

// At this size AddPurchaseRecord drops one old record before it adds the new one.
constexpr size_t kMostPurchases = 5000;  // or the server would take no more saves some day

std::string Name(PurchaseProductID id) { return std::string(EnumName(id)); }

// When that offer was last bought; the year 1 when it never was.
DateTime LastTime(const Purchases& purchases, const std::string& id, int version) {
  // The first match from the back is the newest. A time that can't be parsed counts like a
  // purchase that was never made.
  for (auto record = purchases.rbegin(); record != purchases.rend(); ++record)
    if ((*record)->id == id && (*record)->v == version)
      return DateTime::Parse((*record)->time).value_or(DateTime());
  return {};
}

// Of what was bought again since, only the last time is ever asked for.
void ForgetOne(Purchases& purchases) {
  // A record is repeated when another one has the same id and version; comparing the pointers
  // keeps it from matching itself. The search below starts at the front, so of A, B, A the first A
  // goes and B, A remain. Without a repeat nothing is erased.
  const auto isRepeated = [&](const auto& old) {
    return std::any_of(purchases.rbegin(), purchases.rend(), [&](const auto& record) {
      return record != old && record->id == old->id && record->v == old->v;
    });
  };
  const auto old = std::find_if(purchases.begin(), purchases.end(), isRepeated);
  if (old != purchases.end()) purchases.erase(old);
}

// With Sunday as 0 and Monday as 1, Monday goes back 0 days, Wednesday 2 and Sunday 6.
DateTime Monday(const DateTime& time) { return time.Date().AddDays(-((time.DayOfWeek() + 6) % 7)); }

}  // namespace

std::shared_ptr<PurchaseData> DataManager::AddPurchaseRecord(const std::string& productID) {
  if (purchases.size() >= kMostPurchases) ForgetOne(purchases);
  auto record = std::make_shared<PurchaseData>(productID, ServerTime::UtcNow().Text());
  purchases.push_back(record);
  auto* events = AppEventManager::Instance();
  // The size is read after the push, so 1 means that the list was empty before.
  if (purchases.size() == 1 && events) events->LogFirstPurchaseEvent(time->accPT, productID);
  return record;
}

bool DataManager::HasPurchaseRecord(PurchaseProductID id) const { return GetPurchaseCount(id) > 0; }

bool DataManager::HasPurchaseRecord(const std::string& id, int version) const {
  return std::any_of(purchases.begin(), purchases.end(),
                     [&](const auto& record) { return record->id == id && record->v == version; });
}

// Counts purchases of all versions of the product, unlike the checks that take a version.
int DataManager::GetPurchaseCount(PurchaseProductID id) const {
  return static_cast<int>(
      std::count_if(purchases.begin(), purchases.end(),
                    [name = Name(id)](const auto& record) { return record->id == name; }));
}

std::string DataManager::GetLastPurchaseTime() const {
  return purchases.empty() ? "" : purchases.back()->time;
}

std::string DataManager::GetLastForestPurchaseTime() const {
  const std::string vip = Name(PurchaseProductID::gm_forest_pass_vip);
  const std::string vvip = Name(PurchaseProductID::gm_forest_pass_vvip);
  for (auto record = purchases.rbegin(); record != purchases.rend(); ++record)
    if ((*record)->id == vip || (*record)->id == vvip) return (*record)->time;
  // No forest pass gives "0" here, while GetLastPurchaseTime gives an empty text for an empty
  // list.
  return "0";
}

bool DataManager::HasPurchaseRecordThisYear(const std::string& id, int version) const {
  return LastTime(purchases, id, version).Year() == ServerTime::UtcNow().Year();
}

bool DataManager::HasPurchaseRecordThisMonth(PurchaseProductID id, int version) const {
  const DateTime last = LastTime(purchases, Name(id), version), now = ServerTime::UtcNow();
  return last.Year() == now.Year() && last.Month() == now.Month();
}

bool DataManager::HasPurchaseRecordThisWeek(PurchaseProductID id, int version) const {
  // No product at all counts as already bought.
  if (id == PurchaseProductID::none) return true;
  const DateTime last = LastTime(purchases, Name(id), version), now = ServerTime::UtcNow();
  // A purchase on the last day of a year no longer counts on the next day, even when both days
  // share a Monday.
  return last.Year() == now.Year() && Monday(last) == Monday(now);  // a new year is a new week
}

bool DataManager::HasPurchaseRecordToday(PurchaseProductID id, int version) const {
  return LastTime(purchases, Name(id), version).Date() == ServerTime::UtcNow().Date();
}
