#include <cstdio>
#include <map>

#include "Bake.h"
#include "Texts.h"

int BakeTexts(const BakeOptions& options) {
  const Stamp stamp(options, "texts",
                    {options.content / "texts", options.content / "films", "tools/bake/Csv.cpp",
                     "tools/bake/Texts.cpp", "tools/bake/BakeTexts.cpp"});
  if (stamp.Fresh()) return 0;

  const Texts texts = LoadTexts(options.content);
  const auto languages = LoadTranslations(options.content);
  const std::vector<std::string> faults = CheckTexts(texts, languages);
  for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
  if (!faults.empty()) return 1;

  const auto write = [&](const std::string& language, auto choose) {
    std::string out = "[";
    for (const auto& [id, text] : texts)
      out += (out.size() > 1 ? ",\n{\"id\":" : "\n{\"id\":") + std::to_string(id) +
             ",\"desc\":" + JsonText(choose(id, text)) + "}";
    WriteText(options.out / "texts" / (language + ".json"), out + "\n]\n");
  };
  write("EN", [](int, const Text& text) { return text.english; });
  write("KR",
        [](int, const Text& text) { return text.korean.empty() ? text.english : text.korean; });
  for (const auto& [language, translations] : languages) {
    const std::map<int, Wording> wordings = Translate(texts, translations);
    std::size_t missing = 0, stale = 0;
    for (const auto& [id, wording] : wordings) {
      missing += wording.missing;
      stale += !wording.before.empty();
    }
    write(language, [&](int id, const Text& text) {
      const auto wording = wordings.find(id);
      return wording == wordings.end() ? text.english : wording->second.text;
    });
    if (missing || stale)
      std::printf("texts: %s lacks %zu, and %zu have changed in English; see --todo %s\n",
                  language.c_str(), missing, stale, language.c_str());
  }
  // Word lists and the terms are read as plain files.
  const std::filesystem::path plain = options.Resources() / "texts";
  std::filesystem::create_directories(plain);
  for (const auto& entry : std::filesystem::directory_iterator(options.content / "texts"))
    if (entry.path().extension() == ".txt")
      std::filesystem::copy_file(entry.path(), plain / entry.path().filename(),
                                 std::filesystem::copy_options::overwrite_existing);
  std::filesystem::copy(
      options.content / "films", options.out / "films",
      std::filesystem::copy_options::overwrite_existing | std::filesystem::copy_options::recursive);
  std::printf("texts: %zu\n", texts.size());
  stamp.Done();
  return 0;
}
