/*
 * Decodes UTF-8 character by character, uppercases what lies outside angle brackets and encodes it
 * again, under a locale of its own that is swapped back before returning.
 */
#include "data/text/Capitals.h"

#include <climits>
#include <clocale>
#include <cwchar>
#include <cwctype>

#include "data/spec/LanguageManager.h"

std::string Capitals(const std::string& text) {
  static const locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
  if (!letters) return text;
  const bool isTurkish = LanguageManager::CurrentLanguage() == Language::TR;
  const locale_t before = uselocale(letters);
  std::string capitals;
  std::mbstate_t reads{}, writes{};
  bool isTag = false;
  for (size_t at = 0; at < text.size();) {
    wchar_t letter = 0;
    const size_t length = std::mbrtowc(&letter, text.data() + at, text.size() - at, &reads);
    // mbrtowc reports bad or cut-off bytes with its two largest values, which exceed the bytes
    // left; 0 means a null character.
    if (length == 0 || length > text.size() - at) {  // broken: as it stands
      capitals += text.substr(at);
      break;
    }
    at += length;
    isTag = letter == L'<' || (isTag && letter != L'>');
    if (!isTag)
      letter = isTurkish && letter == L'i' ? L'\u0130' : wchar_t(std::towupper(wint_t(letter)));
    char bytes[MB_LEN_MAX];
    capitals.append(bytes, std::wcrtomb(bytes, letter, &writes));
  }
  uselocale(before);
  return capitals;
}
