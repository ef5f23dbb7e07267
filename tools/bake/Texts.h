#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

struct Text {
  std::string english, korean;
  std::string note;     // for translators
  bool unused = false;  // nothing asks for it
  // Where it stands, for messages.
  std::string file;
  int line = 0;

  std::string Place() const { return file + ":" + std::to_string(line); }
};
using Texts = std::map<int, Text>;

// Every text of content/texts by its id.
Texts LoadTexts(const std::filesystem::path& content);

struct Translation {
  std::string text, of;  // `of` is the English wording that it translates
};
// By the text's id. Texts with one wording and one note share the row of any of them.
using Translations = std::map<int, Translation>;

// What stands in content/texts/translations, by the language's name: DE, JP.
std::map<std::string, Translations> LoadTranslations(const std::filesystem::path& content);

// A text as one language has it.
struct Wording {
  std::string text;
  bool missing = false;  // nobody translated it: English
  std::string before;    // the English wording that was translated, if that has changed since
};
std::map<int, Wording> Translate(const Texts& texts, const Translations& translations);

// What is wrong with a translation: other {n} or other markup than the English text has. Empty if
// nothing is.
std::string TranslationFault(const std::string& language, const std::string& english,
                             const std::string& translation);
std::vector<std::string> CheckTexts(const Texts& texts,
                                    const std::map<std::string, Translations>& languages);

// Prints what a language lacks, a line each: id, English, note.
int ShowTodo(const std::filesystem::path& content, const std::string& language);
// Takes lines with an id and a translation, a tab between them, into the language's file.
int AddTranslations(const std::filesystem::path& content, const std::string& language,
                    const std::filesystem::path& lines);
