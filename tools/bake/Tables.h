#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

// One table of the spec document, worked out: its cells are the JSON literals of the document.
struct Table {
  std::vector<std::string> fields;
  std::vector<std::vector<std::string>> rows;

  int Field(const std::string& name) const;
  // Both give what a missing cell means to the game: 0 and the empty text.
  double Num(std::size_t row, const std::string& field) const;
  std::string Text(std::size_t row, const std::string& field) const;
};

using Tables = std::map<std::string, Table>;

// Works out every table of content/tables; throws with file, line and column of a fault.
// `order` receives the tables' names as the document lists them.
Tables LoadTables(const std::filesystem::path& content, std::vector<std::string>* order = nullptr);

// The document that the game reads.
std::string SpecText(const Tables& tables, const std::vector<std::string>& order);

// Prints how a player grows by them.
int ShowBalance(const Tables& tables);
