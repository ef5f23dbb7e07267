#include <cstdio>
#include <map>

#include "Bake.h"
#include "Texts.h"

int BakeTexts(const BakeOptions& options) {
  const Stamp stamp(options, "texts",
                    {options.content / "texts", options.content / "films", "tools/bake/Csv.cpp",
                     "tools/bake/Texts.cpp", "tools/bake/BakeTexts.cpp"});
  if (stamp.Fresh()) return 0;

  const std::map<int, Text> texts = LoadTexts(options.content);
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
    std::filesystem::copy_file(options.content / "texts" / "TermsOfService_EN.txt",
                               plain / ("TermsOfService_" + std::string(language) + ".txt"),
                               std::filesystem::copy_options::overwrite_existing);
  std::filesystem::copy(
      options.content / "films", options.out / "films",
      std::filesystem::copy_options::overwrite_existing | std::filesystem::copy_options::recursive);
  std::printf("texts: %zu\n", texts.size());
  stamp.Done();
  return 0;
}
