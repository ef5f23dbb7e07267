#include <thai/thwbrk.h>

#include <algorithm>
#include <codecvt>
#include <cstdio>
#include <locale>
#include <map>
#include <regex>

#include "Bake.h"
#include "Texts.h"

namespace {

// Thai is written without blanks; a space of no width tells the game where a line may break.
std::string BreakThaiWords(const std::string& text) {
  constexpr auto isThai = [](thwchar_t c) { return c >= 0xE01 && c <= 0xE5B; };
  std::wstring wide = std::wstring_convert<std::codecvt_utf8<wchar_t>>().from_bytes(text);
  std::vector<int> places(wide.size() + 1);
  const int count =
      th_wbrk(reinterpret_cast<const thwchar_t*>(wide.c_str()), places.data(), int(places.size()));
  for (int i = count; i-- > 0;) {
    const std::size_t at = std::size_t(places[std::size_t(i)]);
    if (at > 0 && at < wide.size() && isThai(wide[at - 1]) && isThai(wide[at]))
      wide.insert(at, 1, L'\u200B');
  }
  return std::wstring_convert<std::codecvt_utf8<wchar_t>>().to_bytes(wide);
}

// What translators needn't type: the places where a line may break, or may not.
std::string Typeset(const std::string& language, const std::string& text) {
  if (language == "TH") return BreakThaiWords(text);
  if (language != "FR") return text;
  static const std::regex before(" ([;:!?»%])"), after("« ");
  return std::regex_replace(std::regex_replace(text, before, "\u00A0$1"), after, "«\u00A0");
}

}  // namespace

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
  std::string behind;
  for (const auto& [language, translations] : languages) {
    const std::map<int, Wording> wordings = Translate(texts, translations);
    if (std::any_of(wordings.begin(), wordings.end(), [](const auto& entry) {
          return entry.second.missing || !entry.second.before.empty();
        }))
      behind += " " + language;
    write(language, [&](int id, const Text& text) {
      const auto wording = wordings.find(id);
      return Typeset(language, wording == wordings.end() ? text.english : wording->second.text);
    });
  }
  if (!behind.empty())
    std::printf("texts: some wait for their translation into%s (bake texts --todo %s)\n",
                behind.c_str(), behind.substr(1, 2).c_str());
  // Word lists and the terms are read as plain files.
  const std::filesystem::path plain = options.Resources() / "texts";
  std::filesystem::create_directories(plain);
  for (const auto& entry : std::filesystem::directory_iterator(options.content / "texts")) {
    const std::string name = entry.path().stem().string();
    if (entry.path().extension() != ".txt") continue;
    const bool isProse = name.starts_with("TermsOfService_");
    WriteText(plain / entry.path().filename(),
              Typeset(isProse ? name.substr(name.size() - 2) : "", ReadText(entry.path())));
  }
  std::filesystem::copy(
      options.content / "films", options.out / "films",
      std::filesystem::copy_options::overwrite_existing | std::filesystem::copy_options::recursive);
  std::printf("texts: %zu\n", texts.size());
  stamp.Done();
  return 0;
}
