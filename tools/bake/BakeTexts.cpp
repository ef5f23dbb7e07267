#include <cstdio>
#include <map>
#include <stdexcept>

#include "Bake.h"
#include "Csv.h"

namespace {

struct Text {
  std::string english, korean, place;
};

}  // namespace

int BakeTexts(const BakeOptions& options) {
  const Stamp stamp(options, "texts",
                    {options.content / "texts", "tools/bake/Csv.cpp", "tools/bake/BakeTexts.cpp"});
  if (stamp.Fresh()) return 0;

  std::map<int, Text> texts;
  for (const auto& entry : std::filesystem::directory_iterator(options.content / "texts")) {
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
        throw std::runtime_error(place + ": " + row.cells[id] + " stands in " + other->second.place +
                                 " already");
    }
  }

  const auto write = [&](const char* language, auto choose) {
    std::string out = "[";
    for (const auto& [id, text] : texts) {
      const std::string& chosen = choose(text);
      out += (out.size() > 1 ? ",\n{\"id\":" : "\n{\"id\":") + std::to_string(id) +
             ",\"desc\":" + JsonText(chosen) + "}";
    }
    WriteText(options.out / "texts" / (std::string(language) + ".json"), out + "\n]\n");
  };
  write("EN", [](const Text& text) -> const std::string& { return text.english; });
  write("KR", [](const Text& text) -> const std::string& {
    return text.korean.empty() ? text.english : text.korean;
  });
  // Word lists and the terms are read as plain files.
  const std::filesystem::path plain = options.Resources() / "texts";
  std::filesystem::create_directories(plain);
  for (const auto& entry : std::filesystem::directory_iterator(options.content / "texts"))
    if (entry.path().extension() == ".txt")
      std::filesystem::copy_file(entry.path(), plain / entry.path().filename(),
                                 std::filesystem::copy_options::overwrite_existing);
  for (const char* language : {"JP", "FR", "DE", "PT", "RU", "SC", "TC"})
    std::filesystem::copy_file(
        options.content / "texts" / "TermsOfService_EN.txt",
        plain / ("TermsOfService_" + std::string(language) + ".txt"),
        std::filesystem::copy_options::overwrite_existing);
  std::printf("texts: %zu\n", texts.size());
  stamp.Done();
  return 0;
}
