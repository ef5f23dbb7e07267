#include "Texts.h"

#include <stdexcept>

#include "Csv.h"

std::map<int, Text> LoadTexts(const std::filesystem::path& content) {
  std::map<int, Text> texts;
  for (const auto& entry : std::filesystem::directory_iterator(content / "texts")) {
    if (entry.path().extension() != ".csv") continue;
    const Csv csv = Csv::Read(entry.path());
    const int id = csv.Column("id"), english = csv.Column("EN"), korean = csv.Column("KR");
    if (id < 0 || english < 0 || korean < 0)
      throw std::runtime_error(entry.path().string() + ": needs the columns id, EN and KR");
    for (const Csv::Row& row : csv.rows) {
      const std::string place = entry.path().string() + ":" + std::to_string(row.line);
      const Text text{row.cells[english], row.cells[korean], place};
      const auto [other, added] = texts.emplace(std::stoi(row.cells[id]), text);
      if (!added)
        throw std::runtime_error(place + ": " + row.cells[id] + " stands in " +
                                 other->second.place + " already");
    }
  }
  return texts;
}
