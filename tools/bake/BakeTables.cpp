/*
 * Bakes the game's tables into spec.json, unless the stamp finds the last bake still fresh. Tables
 * and texts are checked first, and a fault ends the run with 1 before spec.json is written or the
 * stamp is marked done.
 */
#include <cstdio>

#include "Bake.h"
#include "Check.h"

int BakeTables(const BakeOptions& options) {
  // The baker's own sources stand beside the content, since a change to them can change the result
  // as well.
  const Stamp stamp(options, "tables",
                    {options.content / "tables", options.content / "texts",
                     options.content / "schema.txt", "tools/bake/Csv.cpp", "tools/bake/Formula.cpp",
                     "tools/bake/Tables.cpp", "tools/bake/Check.cpp", "tools/bake/BakeTables.cpp"});
  if (stamp.Fresh()) return 0;

  std::vector<std::string> order;
  const Tables tables = LoadTables(options.content, &order);
  const std::vector<std::string> faults = CheckContent(tables, LoadTexts(options.content));
  for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
  if (!faults.empty()) return 1;
  std::size_t rows = 0;
  for (const auto& [name, table] : tables) rows += table.rows.size();
  WriteText(options.out / "spec.json", SpecText(tables, order));
  std::printf("tables: %zu rows\n", rows);
  stamp.Done();
  return 0;
}
