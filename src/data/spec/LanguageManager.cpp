/*
 * Keeps the current language, hands out texts in it and checks words against lists of forbidden
 * ones. At start-up the saved language, or else the one that suits the device, is set and its code
 * passed on to Text and StringUtil. Texts are looked up by id in SpecDataManager through static
 * methods, so they need no instance of this class. The word lists are read in Awake and kept in
 * the instance for GetAIName and CanUseWord.
 */
#include "data/spec/LanguageManager.h"

#include <algorithm>

#include "data/spec/SpecDataManager.h"
#include "engine/app/Device.h"
#include "engine/storage/Files.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/Text.h"
#include "foundation/core/Utils.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"

namespace {

struct Code {
  std::string_view code;
  Language language;
};
// SetLanguage goes from language to code here, GetRecommand from code to language by prefix, and
// Awake takes the word lists from it.
constexpr Code kCodes[] = {
    {"en", Language::EN},      {"ko", Language::KR}, {"zh-Hant", Language::TC},
    {"zh-Hans", Language::SC}, {"ja", Language::JP}, {"fr", Language::FR},
    {"de", Language::DE},      {"ru", Language::RU}, {"es", Language::ES},
    {"it", Language::IT},      {"pt", Language::PT}, {"vi", Language::VN},
    {"id", Language::ID},      {"th", Language::TH}, {"tr", Language::TR},
    {"hi", Language::HI}};

}  // namespace

void LanguageManager::Awake() {
  GameObjectSingleton::Awake();
  SetLanguage(static_cast<Language>(
      Preference::LoadPreference(Pref::LANGUAGE, static_cast<int>(GetRecommand()))));
  auto resource = [](std::string& asset, const char* path) {
    if (asset.empty()) asset = Files::ReadResource(path).value_or("");
  };
  resource(nameEnAsset, "texts/names.txt");
  resource(badEnAsset, "texts/bad_EN.txt");
  resource(badKrAsset, "texts/bad_KR.txt");
  // Players write in any language, whichever they read.
  for (const Code& known : kCodes)
    if (known.language != Language::EN && known.language != Language::KR) {
      // The member name is part of the file name, so TC reads texts/bad_TC.txt; renaming the
      // member would lose its list.
      const std::string file = "texts/bad_" + std::string(EnumName(known.language)) + ".txt";
      ReadWords(Files::ReadResource(file).value_or(""), badNames_);
    }
  LoadNames();
  // Must follow the loop above, since it lowers the case of all the words gathered so far, and
  // CanUseWord compares in lower case.
  LoadBadNames();
}

void LanguageManager::SetLanguage(Language language) {
  lan_ = language;
  for (const Code& known : kCodes)
    if (known.language == language) {
      Text::SetLanguage(std::string(known.code));
      StringUtil::SetLanguage(known.code);
    }
}

Language LanguageManager::CurrentLanguage() { return Instance() ? Instance()->lan_ : Language::EN; }

void LanguageManager::UpdateLan(const std::string& name) {
  // A name that is no language leaves the current one.
  if (const auto language = EnumParse<Language>(name)) SetLanguage(*language);
  // Saved even when the name was not parsed, which then writes the current language back.
  Preference::SavePreference(Pref::LANGUAGE, static_cast<int>(lan_));
}

Language LanguageManager::GetRecommand() {
  const std::string locale = SystemLocale();
  // Chinese is settled first because a locale may give a region instead of a script: zh-TW does
  // not start with zh-Hant, yet means TC, while zh-CN falls to SC.
  if (locale.starts_with("zh")) {
    const bool traditional = locale.find("TW") != locale.npos || locale.find("HK") != locale.npos ||
                             locale.find("Hant") != locale.npos;
    return traditional ? Language::TC : Language::SC;
  }
  for (const Code& known : kCodes)
    if (locale.starts_with(known.code)) return known.language;
  return Language::EN;
}

const std::string& LanguageManager::GetText(int id) {
  static const std::string none;
  const auto* spec = SpecDataManager::Instance();
  const LanguageMetaData* row = spec ? spec->GetLanguageData(id) : nullptr;
  return row ? row->desc : none;
}

void LanguageManager::SetText(Text* uiText, const std::string& text) {
  if (!uiText) {
    LogError("SetText: there is no label for \"" + text + "\"");
    return;
  }
  uiText->text = text;
}

std::string LanguageManager::GetGradeString(int grade) {
  if (grade == 0) return GetText(LanguageID::COMMON_RANDOM);
  if (grade < 1 || grade > 4) return "NONE";
  // The four grade texts must have consecutive ids: grade 1 is GRADE_NORMAL itself and grade 4
  // lies three above it.
  return GetText(static_cast<int>(LanguageID::GRADE_NORMAL) + grade - 1);
}

std::string LanguageManager::GetDifficultyString(int diff) {
  // In the order of WorldDifficulty from Normal, which is 1, so diff 4 picks index 3, the text for
  // Hell.
  static constexpr LanguageID kTexts[] = {
      LanguageID::COMMON_DIFFICULTY_NORMAL,       LanguageID::COMMON_DIFFICULTY_HARD,
      LanguageID::COMMON_DIFFICULTY_VERYHARD,     LanguageID::COMMON_DIFFICULTY_HELL,
      LanguageID::COMMON_DIFFICULTY_INFERNO,      LanguageID::COMMON_DIFFICULTY_CHAOS,
      LanguageID::COMMON_DIFFICULTY_ABYSS,        LanguageID::COMMON_DIFFICULTY_VOID,
      LanguageID::COMMON_DIFFICULTY_ANOTHERWORLD, LanguageID::COMMON_DIFFICULTY_DEVILDOM};
  if (diff < 1 || diff > static_cast<int>(std::size(kTexts))) return "NONE";
  return GetText(kTexts[diff - 1]);
}

std::string LanguageManager::GetLevelText(int64_t level) {
  return StringUtil::Format(GetText(LanguageID::COMMON_LEVEL_SHORT), level);
}

std::string LanguageManager::GetRankingText(int ranking) {
  const std::string number = std::to_string(ranking);
  switch (CurrentLanguage()) {
    case Language::KR:
      return number + "위";
    case Language::TC:
    case Language::SC:
      return "第" + number + "名";
    case Language::JP:
      return number + "位";
    case Language::EN:
      break;
    default:
      return StringUtil::Format(GetText(LanguageID::COMMON_RANKED), ranking);
  }
  const int last = ranking % 10;
  // The tens digit decides first: 112 has a 1 there and becomes 112th, while 22 goes on to its
  // last digit and becomes 22nd.
  if (ranking / 10 % 10 == 1 || last < 1 || last > 3) return number + "th";
  return number + (last == 1 ? "st" : last == 2 ? "nd" : "rd");
}

// Whole hours with the days counted in: 93784 seconds give 26, where GetTime shows 02:03:04.
int LanguageManager::GetLeftTimeHourInt(int64_t sec, bool) { return static_cast<int>(sec / 3600); }

std::string LanguageManager::GetTime(int64_t sec) {
  return StringUtil::Format("{0:00}:{1:00}:{2:00}", sec / 3600 % 24, sec / 60 % 60, sec % 60);
}

void LanguageManager::ReadWords(std::string_view asset, std::vector<std::string>& into) {
  for (int line = 0; !asset.empty(); ++line) {
    const size_t end = std::min(asset.find('\n'), asset.size());
    std::string_view word = asset.substr(0, end);
    asset.remove_prefix(std::min(end + 1, asset.size()));
    // Cut before the test for an empty line, or a blank line ending in CR LF would not stop the
    // reading.
    if (word.ends_with('\r')) word.remove_suffix(1);
    if (word.empty()) return;
    if (line > 0) into.emplace_back(word);
  }
}

void LanguageManager::LoadNames() {
  names_.clear();
  ReadWords(nameEnAsset, names_);
}

void LanguageManager::LoadBadNames() {
  ReadWords(badEnAsset, badNames_);
  ReadWords(badKrAsset, badNames_);
  for (std::string& word : badNames_) word = StringUtil::Lower(word);
}

std::string LanguageManager::GetAIName() const {
  return names_.empty() ? std::string() : Quarnel::Utils::RandomPick(names_);
}

bool LanguageManager::CanUseWord(const std::string& word) const {
  const std::string text = StringUtil::Lower(word);
  // In UTF-8 each byte of a letter beyond ASCII has the high bit set, so such a byte counts as a
  // letter on either side.
  const auto isLetter = [&](size_t at) {
    return at < text.size() && ((text[at] & 0x80) || (text[at] >= 'a' && text[at] <= 'z'));
  };
  return std::none_of(badNames_.begin(), badNames_.end(), [&](const std::string& bad) {
    // From Thai on, the scripts write words without blanks.
    size_t first = 0;
    const bool anywhere = NextLetter(bad, first) >= 0xE00;
    // The search moves on by one byte because a later hit may count: with "bad" listed, "badge"
    // passes, but "badge bad" and "bad1" are refused.
    for (size_t at = text.find(bad); at != text.npos; at = text.find(bad, at + 1))
      if (anywhere || (!(at > 0 && isLetter(at - 1)) && !isLetter(at + bad.size()))) return true;
    return false;
  });
}
