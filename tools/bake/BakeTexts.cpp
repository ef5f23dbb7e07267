/*
 * Writes the game's texts as one JSON file for each language, together with the plain text files
 * and the films. Texts and translations are loaded and checked first, and a fault ends the run
 * before any of these is written. Each language then passes through `write` with its own way to
 * choose a text, and Typeset adapts Thai and French on the way out. The stamp is marked done at
 * the very end, so a bake that breaks off doesn't count.
 */
#include <thai/thwbrk.h>

#include <algorithm>
#include <codecvt>
#include <cstdio>
#include <locale>
#include <map>
#include <regex>
#include <sstream>

#include "Bake.h"
#include "Texts.h"

namespace {

// Thai is written without blanks; a space of no width tells the game where a line may break.
// `names` are words that the dictionary doesn't know and would tear apart, the longest first.
class ThaiBreaker {
 public:
  // Takes one name a line. Empty lines must be skipped: an empty name would match anywhere, and
  // the loop over the text would stand still.
  explicit ThaiBreaker(const std::filesystem::path& names) {
    std::wistringstream lines(Wide(ReadText(names)));
    for (std::wstring name; std::getline(lines, name);)
      if (!name.empty()) known.push_back(name);
    // NameAt takes the first hit, so a name that begins with a shorter one has to come before it.
    std::stable_sort(known.begin(), known.end(),
                     [](const auto& a, const auto& b) { return a.size() > b.size(); });
  }

  // Gathers letters until a known name starts, lets the dictionary break what was gathered, then
  // adds the name whole.
  std::string operator()(const std::string& text) const {
    const std::wstring wide = Wide(text);
    std::wstring out, unknown;
    // A break is put into the seam only where Thai meets Thai; beside a blank or a Latin letter
    // none is added. Empty pieces pass without effect, as when a text starts with a name.
    const auto add = [&out](const std::wstring& words) {
      if (!out.empty() && !words.empty() && IsThai(out.back()) && IsThai(words[0])) out += kBreak;
      out += words;
    };
    for (std::size_t at = 0; at < wide.size();) {
      const std::wstring* name = NameAt(wide, at);
      if (!name) {
        unknown += wide[at++];
        continue;
      }
      add(Broken(unknown));
      unknown.clear();
      add(*name);
      at += name->size();
    }
    // What follows the last name, or the whole text if it holds none.
    add(Broken(unknown));
    return Converter().to_bytes(out);
  }

 private:
  using Converter = std::wstring_convert<std::codecvt_utf8<wchar_t>>;
  static constexpr wchar_t kBreak = L'\u200B';

  static std::wstring Wide(const std::string& text) { return Converter().from_bytes(text); }
  static bool IsThai(wchar_t c) { return c >= 0xE01 && c <= 0xE5B; }
  // Stands above, below or behind the letter before it.
  static bool IsMark(wchar_t c) { return (c >= 0xE30 && c <= 0xE3A) || (c >= 0xE45 && c <= 0xE4E); }

  const std::wstring* NameAt(const std::wstring& text, std::size_t at) const {
    for (const std::wstring& name : known) {
      const std::size_t end = at + name.size();
      // A mark behind the hit belongs to the name's last letter, so this is another word, and a
      // break here would part the mark from its letter.
      if (text.compare(at, name.size(), name) == 0 && (end == text.size() || !IsMark(text[end])))
        return &name;
    }
    return nullptr;
  }

  // Asks libthai for the places between words and puts a break into each that has Thai on both
  // sides.
  static std::wstring Broken(std::wstring text) {
    std::vector<int> places(text.size() + 1);
    const int count = th_wbrk(reinterpret_cast<const thwchar_t*>(text.c_str()), places.data(),
                              int(places.size()));
    // Goes from the back, since an insertion moves what lies behind it. Of the places 3 and 6, 6
    // is served first and 3 still fits.
    for (int i = count; i-- > 0;) {
      const std::size_t at = std::size_t(places[std::size_t(i)]);
      if (at > 0 && at < text.size() && IsThai(text[at - 1]) && IsThai(text[at]))
        text.insert(at, 1, kBreak);
    }
    return text;
  }

  std::vector<std::wstring> known;
};

// What translators needn't type: the places where a line may break, or may not.
std::string Typeset(const std::string& language, const std::string& text,
                    const ThaiBreaker& breakThai) {
  if (language == "TH") return breakThai(text);
  if (language != "FR") return text;
  // The blank before these signs and after an opening quote becomes one that doesn't break, so
  // that "Quoi ?" can't leave its question mark alone on the next line.
  static const std::regex before(" ([;:!?»%])"), after("« ");
  return std::regex_replace(std::regex_replace(text, before, "\u00A0$1"), after, "«\u00A0");
}

}  // namespace

int BakeTexts(const BakeOptions& options) {
  const Stamp stamp(options, "texts",
                    {options.content / "texts", options.content / "films", "tools/bake/Csv.cpp",
                     "tools/bake/Texts.cpp", "tools/bake/BakeTexts.cpp"});
  if (stamp.Fresh()) return 0;

  const ThaiBreaker breakThai(options.content / "texts" / "words_TH.txt");
  const Texts texts = LoadTexts(options.content);
  const auto languages = LoadTranslations(options.content);
  const std::vector<std::string> faults = CheckTexts(texts, languages);
  for (const std::string& fault : faults) std::fprintf(stderr, "%s\n", fault.c_str());
  if (!faults.empty()) return 1;

  // `choose` gets the id and the text and answers the wording to write. While `out` holds just the
  // bracket, no comma is needed.
  const auto write = [&](const std::string& language, auto choose) {
    std::string out = "[";
    for (const auto& [id, text] : texts)
      out += (out.size() > 1 ? ",\n{\"id\":" : "\n{\"id\":") + std::to_string(id) +
             ",\"desc\":" + JsonText(choose(id, text)) + "}";
    WriteText(options.out / "texts" / (language + ".json"), out + "\n]\n");
  };
  write("EN", [](int, const Text& text) { return text.english; });
  // A text without Korean goes out in English rather than empty.
  write("KR",
        [](int, const Text& text) { return text.korean.empty() ? text.english : text.korean; });
  // Each language is added with a blank before it, so from " DE FR" the hint below takes "DE", the
  // two letters after the first blank.
  std::string behind;
  for (const auto& [language, translations] : languages) {
    const std::map<int, Wording> wordings = Translate(texts, translations);
    if (std::any_of(wordings.begin(), wordings.end(), [](const auto& entry) {
          return entry.second.missing || !entry.second.before.empty();
        }))
      behind += " " + language;
    // An id without a wording falls back to English, so each file holds the same ids.
    write(language, [&](int id, const Text& text) {
      const auto wording = wordings.find(id);
      return Typeset(language, wording == wordings.end() ? text.english : wording->second.text,
                     breakThai);
    });
  }
  if (!behind.empty())
    std::printf("texts: some wait for their translation into%s (bake texts --todo %s)\n",
                behind.c_str(), behind.substr(1, 2).c_str());
  // Word lists and the terms are read as plain files.
  const std::filesystem::path plain = options.Resources() / "texts";
  std::filesystem::create_directories(plain);
  // Prose names its language in the last two letters, as TermsOfService_FR does, and is typeset
  // for it.
  for (const auto& entry : std::filesystem::directory_iterator(options.content / "texts")) {
    const std::string name = entry.path().stem().string();
    if (entry.path().extension() != ".txt") continue;
    const bool isProse = name.starts_with("TermsOfService_");
    WriteText(plain / entry.path().filename(), Typeset(isProse ? name.substr(name.size() - 2) : "",
                                                       ReadText(entry.path()), breakThai));
  }
  // Without overwriting, a second bake would throw at the first film that is already there.
  std::filesystem::copy(
      options.content / "films", options.out / "films",
      std::filesystem::copy_options::overwrite_existing | std::filesystem::copy_options::recursive);
  std::printf("texts: %zu\n", texts.size());
  stamp.Done();
  return 0;
}
