#include <cstdio>

#include "Bake.h"
#include "Check.h"

int BakeTables(const BakeOptions& options) {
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
  std::string out = "{";
  std::size_t rows = 0;
  for (const std::string& name : order) {
    const Table& table = tables.at(name);
    rows += table.rows.size();
    out += (out.size() > 1 ? ",\n\"" : "\n\"") + name + "\":[";
    for (std::size_t r = 0; r < table.rows.size(); ++r) {
      out += r ? ",\n{" : "\n{";
      bool first = true;
      for (std::size_t f = 0; f < table.fields.size(); ++f) {
        // The game reads a missing key as 0, false or the empty text.
        if (table.rows[r][f].empty()) continue;
        out += (first ? "\"" : ",\"") + table.fields[f] + "\":" + table.rows[r][f];
        first = false;
      }
      out += '}';
    }
    out += "]";
  }
  out += "\n}\n";
  WriteText(options.out / "spec.json", out);
  std::printf("tables: %zu rows\n", rows);
  stamp.Done();
  return 0;
}
