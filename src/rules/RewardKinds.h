#pragma once

#include <string>

#include "data/records/DataType.h"
#include "data/records/RewardData.h"
#include "data/spec/LanguageID.h"

// How the amount of a reward is written beside its icon.
enum class RewardCount { None, Grouped, Short };

// All there is to know of one kind of reward: what it is called, how it is shown, what it pays.
struct RewardKind {
  RewardType type;
  LanguageID name;  // 0: it has none of its own
  RewardCount count;
  // Pays it and adds the categories that changed, besides the player's own; throws when it can't.
  // Null: has to be expanded first.
  void (*grant)(const RewardData& reward, CurrencyLocation location, DataType& changed);

  static const RewardKind* Find(RewardType type);       // null: nothing shows or pays it
  static std::string Name(RewardType type);             // empty without a name
  static std::string Icon(const RewardData& reward);    // the very item's, where it has one
  static std::string Amount(const RewardData& reward);  // "x1.2M", or empty
};
