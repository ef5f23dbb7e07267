#pragma once

#include <string>
#include <vector>

#include "Bake.h"
#include "Tables.h"

// The tables of the game, worked out once for all tests.
struct RealContent {
  std::vector<std::string> order;
  Tables tables = LoadTables(CONTENT, &order);
  std::string text = SpecText(tables, order);  // as the game gets them
};

inline const RealContent& Real() {
  static const RealContent real;
  return real;
}
inline const std::string& RealTables() { return Real().text; }
