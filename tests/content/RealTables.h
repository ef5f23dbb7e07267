#pragma once

#include <string>
#include <vector>

#include "Bake.h"
#include "Tables.h"

// The tables as the game gets them, worked out once for all tests.
inline const std::string& RealTables() {
  static const std::string text = [] {
    std::vector<std::string> order;
    const Tables tables = LoadTables(CONTENT, &order);
    return SpecText(tables, order);
  }();
  return text;
}
