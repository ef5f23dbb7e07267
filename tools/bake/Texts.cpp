/*
 * Keeps the game's texts and their translations together. LoadTexts reads the English and Korean
 * wordings, LoadTranslations the other languages, each row with the English wording that it was
 * made from. Translate joins the two and marks what is missing or was made from an older wording.
 * ShowTodo prints those texts as lines with tabs, and AddTranslations takes such lines back,
 * checks each with TranslationFault and rewrites the language's file. CheckTexts runs the same
 * check over everything loaded.
 */
#include "Texts.h"

#include <algorithm>
#include <cstdio>
#include <regex>
#include <set>
#include <sstream>
#include <stdexcept>
#include <tuple>

#include "Bake.h"
#include "Csv.h"

namespace fs = std::filesystem;

namespace {

// How many forms a word has after a number, as the game chooses them.
const std::map<std::string, std::size_t> kForms = {
    {"EN", 2}, {"KR", 1}, {"TC", 1}, {"SC", 1}, {"JP", 1}, {"FR", 2}, {"DE", 2}, {"RU", 3},
    {"ES", 2}, {"IT", 2}, {"PT", 2}, {"VN", 1}, {"ID", 1}, {"TH", 1}, {"TR", 1}, {"HI", 2}};

// English and Korean are refused because they are columns of the text files themselves and have no
// file of their own here.
fs::path FileOf(const fs::path& content, const std::string& language) {
  if (!kForms.count(language) || language == "EN" || language == "KR")
    throw std::runtime_error(language + " is no language to translate to");
  return content / "texts" / "translations" / (language + ".csv");
}

// Texts of one wording and note, by the first of them.
std::map<int, std::vector<int>> Groups(const Texts& texts) {
  // emplace leaves an existing entry alone and returns it, so a repeated pair of wording and note
  // leads to the id that came first. Texts are walked by rising id: if 5 and 9 are both "Open"
  // with the same note, the result is 5 with the list 5, 9. Unused texts are in no group, and so
  // get no wording from Translate.
  std::map<std::pair<std::string, std::string>, int> first;
  std::map<int, std::vector<int>> groups;
  for (const auto& [id, text] : texts)
    if (!text.unused)
      groups[first.emplace(std::pair(text.english, text.note), id).first->second].push_back(id);
  return groups;
}

// Quotes a cell only if it holds a comma or a quote, and doubles the quotes within: 5" gun becomes
// "5"" gun".
std::string CsvCell(const std::string& text) {
  if (text.find_first_of(",\"") == text.npos) return text;
  std::string out = "\"";
  for (const char c : text) out += c == '"' ? "\"\"" : std::string(1, c);
  return out + '"';
}

// Some of the screens that show a text.
std::map<int, std::string> Screens(const fs::path& content) {
  std::map<int, std::string> screens;
  // A directory is listed in no fixed order; the set sorts the files, so the same screens are
  // named on each run.
  std::set<fs::path> files;
  for (const auto& entry : fs::directory_iterator(content / "ui")) files.insert(entry.path());
  static const std::regex place("\"id:([0-9]+)\"");
  for (const fs::path& file : files) {
    if (file.extension() != ".xml") continue;
    const std::string text = ReadText(file);
    // A set, so that a screen which shows a text several times is named once.
    std::set<int> ids;
    for (std::sregex_iterator at(text.begin(), text.end(), place), end; at != end; ++at)
      ids.insert(std::stoi((*at)[1]));
    for (const int id : ids) {
      std::string& names = screens[id];
      // Each name brings a space in front, so counting spaces counts the names, and three are
      // kept. ShowTodo relies on that leading space when it puts "in" before them.
      if (std::count(names.begin(), names.end(), ' ') < 3) names += ' ' + file.stem().string();
    }
  }
  return screens;
}

}  // namespace

Texts LoadTexts(const fs::path& content) {
  Texts texts;
  for (const auto& entry : fs::directory_iterator(content / "texts")) {
    if (entry.path().extension() != ".csv") continue;
    const Csv csv = Csv::Read(entry.path());
    const int id = csv.Column("id"), english = csv.Column("EN"), korean = csv.Column("KR"),
              note = csv.Column("_note"), unused = csv.Column("_unused");
    // A column that isn't there has a negative index. The note and the unused mark may be absent;
    // the other three may not.
    if (id < 0 || english < 0 || korean < 0)
      throw std::runtime_error(entry.path().string() + ": needs the columns id, EN and KR");
    for (const Csv::Row& row : csv.rows) {
      const Text text{row.cells[english],
                      row.cells[korean],
                      note < 0 ? "" : row.cells[note],
                      unused >= 0 && !row.cells[unused].empty(),
                      entry.path().filename().string(),
                      row.line};
      // emplace doesn't overwrite, so an id must be unique across all the files, and `other` is
      // the text that had it first.
      const auto [other, added] = texts.emplace(std::stoi(row.cells[id]), text);
      if (!added)
        throw std::runtime_error(text.Place() + ": " + row.cells[id] + " stands in " +
                                 other->second.Place() + " already");
    }
  }
  return texts;
}

std::map<std::string, Translations> LoadTranslations(const fs::path& content) {
  std::map<std::string, Translations> languages;
  if (!fs::exists(content / "texts" / "translations")) return languages;
  for (const auto& entry : fs::directory_iterator(content / "texts" / "translations")) {
    const std::string language = entry.path().stem().string();
    // FileOf throws if the file's name is no language to translate to, so a stray file stops the
    // loading.
    const Csv csv = Csv::Read(FileOf(content, language));
    // The order counts as well, since the rows below are read by position.
    if (csv.columns != std::vector<std::string>{"id", "text", "of"})
      throw std::runtime_error(entry.path().string() + ": needs the columns id, text and of");
    // Makes the entry even if the file has no rows, so the language is still listed.
    Translations& translations = languages[language];
    for (const Csv::Row& row : csv.rows)
      if (!translations.emplace(std::stoi(row.cells[0]), Translation{row.cells[1], row.cells[2]})
               .second)
        throw std::runtime_error(entry.path().string() + ": " + row.cells[0] + " stands twice");
  }
  return languages;
}

std::map<int, Wording> Translate(const Texts& texts, const Translations& translations) {
  std::map<int, Wording> wordings;
  for (const auto& [first, ids] : Groups(texts)) {
    // The first id of the group that has a row; it serves the members without a usable row of
    // their own.
    const auto shared =
        std::find_if(ids.begin(), ids.end(), [&](int id) { return translations.count(id) > 0; });
    for (const int id : ids) {
      const std::string& english = texts.at(id).english;
      auto own = translations.find(id);
      // A text that came to share its wording with others has a row of its own no longer kept up.
      if (shared != ids.end() && (own == translations.end() || own->second.of != english))
        own = translations.find(*shared);
      if (own == translations.end())
        wordings[id] = {english, true, ""};
      else
        wordings[id] = {own->second.text, false, own->second.of == english ? "" : own->second.of};
    }
  }
  return wordings;
}

// Takes both wordings apart and compares the parts. Faults within the translation come first, then
// those against the English text. Faults within the English text aren't reported here; they show
// when CheckTexts compares English with itself.
std::string TranslationFault(const std::string& language, const std::string& english,
                             const std::string& translation) {
  struct Parts {
    // `shown` has the digits of places that print a value, {0} or {0:...}; `chosen` those that
    // pick a word by number, {0|card|cards}.
    std::set<char> shown, chosen;
    std::multiset<std::string> markup;
    std::string fault;
  };
  const auto take = [](const std::string& of, const std::string& text) {
    // Matches a place with a single digit or a piece of markup in angle brackets. Something like
    // {10} doesn't match, so its braces end up in `rest` and count as a fault.
    static const std::regex part("\\{([0-9])([:|][^{}]*)?\\}|<[^<>]*>");
    Parts parts;
    std::string rest;
    auto at = text.begin();
    for (std::sregex_iterator found(text.begin(), text.end(), part), end; found != end; ++found) {
      rest.append(at, text.begin() + found->position());
      at = text.begin() + found->position() + found->length();
      const std::string format = (*found)[2];
      if (!(*found)[1].matched) {
        parts.markup.insert(found->str());
      } else if (!format.starts_with('|')) {
        parts.shown.insert(*(*found)[1].first);
      } else {
        parts.chosen.insert(*(*found)[1].first);
        // Each form has a bar in front, so the bars count the forms: {0|card|cards} has two, right
        // for EN but one short for RU.
        const std::size_t forms = std::count(format.begin(), format.end(), '|');
        if (forms != kForms.at(of))
          parts.fault = found->str() + " needs " + std::to_string(kForms.at(of)) + " forms";
      }
    }
    rest.append(at, text.end());
    if (rest.find_first_of("{}") != rest.npos) parts.fault = "a brace stands alone";
    return parts;
  };
  const Parts from = take("EN", english), to = take(language, translation);
  if (!to.fault.empty()) return to.fault;
  if (translation.empty()) return "is empty";
  // A translation may leave out a choice of words, as a language with one form has no need of it.
  // It may not choose by a number that the English text doesn't use.
  for (const char digit : to.chosen)
    if (!from.shown.count(digit) && !from.chosen.count(digit))
      return std::string("there is no {") + digit + "}";
  // These are sets, so a value may be shown more often than in English, but not dropped or added.
  for (char digit = '0'; digit <= '9'; ++digit)
    if (from.shown.count(digit) != to.shown.count(digit))
      return std::string("{") + digit + (to.shown.count(digit) ? "} is too much" : "} is missing");
  // Markup may change its order, but each tag has to occur as often as in English.
  if (from.markup != to.markup) return "has other <markup>";
  return "";
}

std::vector<std::string> CheckTexts(const Texts& texts,
                                    const std::map<std::string, Translations>& languages) {
  std::vector<std::string> faults;
  const auto check = [&](const std::string& language, int id, const std::string& english,
                         const std::string& text) {
    const std::string fault = TranslationFault(language, english, text);
    if (!fault.empty()) faults.push_back(language + " " + std::to_string(id) + ": " + fault);
  };
  for (const auto& [id, text] : texts) {
    // Compared with itself, the English text can only fail on its own form: a stray brace, a wrong
    // number of forms or an empty text.
    check("EN", id, text.english, text.english);
    if (!text.korean.empty()) check("KR", id, text.english, text.korean);
  }
  // An older wording may have had other places.
  for (const auto& [language, translations] : languages)
    for (const auto& [id, translation] : translations)
      check(language, id, translation.of, translation.text);
  return faults;
}

int ShowTodo(const fs::path& content, const std::string& language) {
  const fs::path file = FileOf(content, language);
  const Texts texts = LoadTexts(content);
  // If the language has no file yet, [] gives an empty map and every used text counts as missing.
  const std::map<int, Wording> wordings = Translate(texts, LoadTranslations(content)[language]);
  const std::map<int, std::string> screens = Screens(content);
  // Names built from few words come last, so that these words are settled by then.
  static const std::vector<std::string> order = {"words.csv", "messages.csv", "", "equipment.csv",
                                                 "stages.csv"};
  // Sorted by place of the file, its name, line and id, which keeps the texts of a file together
  // under one heading.
  std::set<std::tuple<std::size_t, std::string, int, int>> rows;
  // Only the first text of a group is asked for, because one row serves the whole group.
  for (const auto& [first, ids] : Groups(texts)) {
    const Wording& wording = wordings.at(first);
    if (!wording.missing && wording.before.empty()) continue;
    const Text& text = texts.at(first);
    // The empty name in `order` holds place 2 for files that aren't listed, so they come after
    // messages.csv and before equipment.csv.
    const std::size_t place = std::find(order.begin(), order.end(), text.file) - order.begin();
    rows.insert({place == order.size() ? 2 : place, text.file, text.line, first});
  }
  std::string heading;
  for (const auto& [place, name, line, id] : rows) {
    if (name != heading) std::printf("# %s\n", name.c_str());
    heading = name;
    const Text& text = texts.at(id);
    std::string note = text.note;
    if (const auto found = screens.find(id); found != screens.end())
      note += (note.empty() ? "in" : "; in") + found->second;
    if (const std::string& before = wordings.at(id).before; !before.empty())
      note += (note.empty() ? "was: " : "; was: ") + before;
    std::printf("%d\t%s%s%s\n", id, text.english.c_str(), note.empty() ? "" : "\t", note.c_str());
  }
  return 0;
}

// A wrong line is reported and doesn't hold up the others: the good ones are still written, and
// the result is 1. If the same id comes twice, the later line wins.
int AddTranslations(const fs::path& content, const std::string& language, const fs::path& lines) {
  const fs::path file = FileOf(content, language);
  const Texts texts = LoadTexts(content);
  Translations translations = LoadTranslations(content)[language];
  std::istringstream in(ReadText(lines));
  int number = 0, taken = 0, wrong = 0;
  for (std::string line; std::getline(in, line);) {
    ++number;
    if (line.ends_with('\r')) line.pop_back();
    if (line.empty() || line[0] == '#') continue;
    const std::size_t tab = line.find('\t');
    // atoi stops at the tab. A line without a number gives 0, which is then looked up like any id.
    const auto text = texts.find(std::atoi(line.c_str()));
    std::string fault = tab == line.npos      ? "needs an id, a tab and a translation"
                        : text == texts.end() ? "there is no text with this id"
                                              : "";
    if (fault.empty()) {
      // The translation ends at a second tab, so the note that ShowTodo prints may stay on the
      // line: "12, tab, Ja, tab, in menu" gives "Ja". Without a second tab the count is larger
      // than what is left, and substr takes the rest.
      const std::string translation = line.substr(tab + 1, line.find('\t', tab + 1) - tab - 1);
      fault = TranslationFault(language, text->second.english, translation);
      if (fault.empty()) {
        // Stores the current English wording with it, from which Translate later sees whether the
        // text has changed.
        translations[text->first] = {translation, text->second.english};
        ++taken;
        continue;
      }
    }
    ++wrong;
    std::fprintf(stderr, "%s:%d: %s: %s\n", lines.c_str(), number, line.c_str(), fault.c_str());
  }
  // The file is written anew as a whole, rows sorted by id, with the old rows loaded above. The
  // heading must be the one that LoadTranslations asks for.
  std::string out = "id,text,of\n";
  for (const auto& [id, translation] : translations)
    out +=
        std::to_string(id) + "," + CsvCell(translation.text) + "," + CsvCell(translation.of) + "\n";
  WriteText(file, out);
  std::printf("%s: %d taken, %d wrong\n", language.c_str(), taken, wrong);
  return wrong ? 1 : 0;
}
