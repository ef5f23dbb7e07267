#pragma once

#include <filesystem>
#include <string>
#include <vector>

// A table as a designer's spreadsheet saves it: the first row names the columns. Lines that start
// with # are remarks.
struct Csv {
  struct Row {
    int line = 0;
    std::vector<std::string> cells;
  };

  std::vector<std::string> columns;
  std::vector<Row> rows;

  static Csv Read(const std::filesystem::path& file);
  // -1 when there is no such column.
  int Column(const std::string& name) const;
};
