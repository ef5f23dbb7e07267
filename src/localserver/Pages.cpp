/*
 * Builds small HTML pages from the game's own texts. Page looks the name up in kPages, picks a
 * language with Choose, gathers title and paragraphs by text id and lets Html wrap them, escaped.
 * An unknown name gives nullopt, while a missing text only leaves its place empty.
 */
#include "localserver/Pages.h"

#include <algorithm>
#include <vector>

#include "engine/storage/Files.h"
#include "localserver/Content.h"

namespace localserver {
namespace {

struct PageTexts {
  std::string_view name;
  int title;
  std::vector<int> paragraphs;
};

// Ids of texts.
const PageTexts kPages[] = {
    {"store", 9651, {9652}},          {"community", 9653, {9654}},
    {"forum", 1389, {9655}},          {"chat", 4500048, {9656}},
    {"partner", 9657, {9658}},        {"privacy", 1613, {9659, 9660}},
    {"delete-account", 1614, {9661}}, {"support", 9370, {9662}},
    {"present", 9663, {9664}},        {"terms", 1462, {}},
};

struct Language {
  std::string_view tag, name;
};

// The order matters, as the first match wins: zh-Hant, zh-TW and zh-HK must stand before zh, which
// would match them too. The first entry is also the fallback.
constexpr Language kLanguages[] = {
    {"en", "EN"}, {"ko", "KR"}, {"zh-Hant", "TC"}, {"zh-TW", "TC"}, {"zh-HK", "TC"}, {"zh", "SC"},
    {"ja", "JP"}, {"fr", "FR"}, {"de", "DE"},      {"ru", "RU"},    {"es", "ES"},    {"it", "IT"},
    {"pt", "PT"}, {"vi", "VN"}, {"id", "ID"},      {"th", "TH"},    {"tr", "TR"},    {"hi", "HI"}};

// Browsers name the one they like best first.
Language Choose(std::string_view languages) {
  // Goes by position and ignores weights: in "xx, pt-BR;q=0.8" the first entry matches nothing,
  // and the second starts with pt, so it gives PT. An empty entry matches nothing either.
  while (!languages.empty()) {
    const std::string_view wanted = languages.substr(0, languages.find(','));
    for (const Language& known : kLanguages)
      if (wanted == known.name || wanted.starts_with(known.tag)) return known;
    // The last entry has no comma after it, and on an empty rest the search below gives npos; min
    // keeps both cuts within the text.
    languages.remove_prefix(std::min(wanted.size() + 1, languages.size()));
    languages.remove_prefix(std::min(languages.find_first_not_of(' '), languages.size()));
  }
  return kLanguages[0];
}

// Meant for text between tags, since quotes stay as they are. A line break ends one paragraph and
// opens the next, which fits the <p> that Html puts around the text.
std::string Escaped(std::string_view text) {
  std::string html;
  for (char c : text) {
    switch (c) {
      case '<':
        html += "&lt;";
        break;
      case '>':
        html += "&gt;";
        break;
      case '&':
        html += "&amp;";
        break;
      case '\n':
        html += "</p>\n<p>";
        break;
      default:
        html += c;
    }
  }
  return html;
}

std::string Html(std::string_view language, std::string_view title, std::string_view text) {
  return "<!doctype html>\n<html lang=\"" + std::string(language) +
         "\">\n<meta charset=\"utf-8\">\n"
         "<meta name=\"viewport\" content=\"width=device-width\">\n<title>" +
         Escaped(title) +
         "</title>\n<style>body{max-width:38em;margin:3em auto;padding:0 1em;font:18px/1.5 "
         "sans-serif;background:#fff6e3;color:#2b2140}</style>\n<h1>" +
         Escaped(title) + "</h1>\n<p>" + Escaped(text) + "</p>\n";
}

}  // namespace

std::optional<std::string> Page(std::string_view name, std::string_view languages,
                                const Content& content, const std::string& bakedFolder) {
  const auto page = std::ranges::find(kPages, name, &PageTexts::name);
  if (page == std::end(kPages)) return std::nullopt;
  const Language language = Choose(languages);
  const auto say = [&](int id) {
    const auto& texts = content.Texts(language.name, id, id);
    return texts.empty() ? "" : texts[0];
  };
  std::string text;
  // The terms have no paragraph ids; without their file the page has just its heading.
  if (name == "terms")
    text = engine::Files::Read(bakedFolder + "/resources/texts/TermsOfService_" +
                               std::string(language.name) + ".txt")
               .value_or("");
  // Joined by line breaks, which Escaped turns into paragraphs: privacy gets two, from 9659 and
  // 9660.
  for (int id : page->paragraphs) text += (text.empty() ? "" : "\n") + say(id);
  return Html(language.tag, say(page->title), text);
}

}  // namespace localserver
