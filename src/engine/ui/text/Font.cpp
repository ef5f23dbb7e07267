/*
 * Turns text into positioned glyphs and glyphs into bitmaps, choosing among several installed
 * faces. Shape cuts the text into runs of one face each and lets HarfBuzz lay them out; Draw
 * renders a single glyph with FreeType, using the font number and glyph id that Shape gave. Both
 * open a face on first need through Open and share the table of faces. SetLanguage changes the
 * choice of faces and raises the version, which tells callers that glyphs from before may be
 * outdated. Positions are in parts of the font size, so one layout serves all sizes.
 */
#include "engine/ui/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb.h>

#include <array>
#include <cmath>
#include <filesystem>
#include <map>

#include "engine/app/Log.h"

namespace engine {

namespace {

namespace fs = std::filesystem;

// A font file opened twice: by HarfBuzz for the layout and by FreeType for the bitmaps. The index
// picks one font out of a collection file.
struct Face {
  const char* file;
  int index = 0;
  bool tried = false;
  std::string path;
  hb_font_t* shaping = nullptr;
  FT_Face drawing = nullptr;
  // Font units to one font size; lengths from HarfBuzz are divided by it.
  float units = 1000;
};

// Positions in the table below, so both have to keep the same order.
enum { kMain, kWide, kNoto, kThai, kIndic, kArabic, kFaces };
std::array<Face, kFaces> faces{{{"NanumSquareRoundEB.ttf"},
                                {"NotoSansCJK-Bold.ttc", 1},
                                {"NotoSans-Bold.ttf"},
                                {"NotoSansThai-Bold.ttf"},
                                {"NotoSansDevanagari-Bold.ttf"},
                                {"NotoSansArabic-Bold.ttf"}}};
// Goes up whenever the same text might come out with other glyphs.
uint32_t version = 1;
std::string language = "en";

// "…", "«" and "»": the main face draws them as Korean does, in the middle of the line and wide.
bool IsKoreanMark(char32_t c) { return c == 0x2026 || c == 0xAB || c == 0xBB; }

std::string FindFile(const std::string& name) {
  // The folders are searched once, so a font installed while the program runs is not noticed. Of
  // several files with the same name the first one found stays. A folder that is missing or can't
  // be read ends its own search and not that of the others.
  static const std::map<std::string, std::string> installed = [] {
    std::map<std::string, std::string> found;
    const char* home = std::getenv("HOME");
    for (fs::path folder : {fs::path("/usr/share/fonts"), fs::path("/usr/local/share/fonts"),
                            fs::path(home ? home : "/") / ".local/share/fonts"}) {
      std::error_code error;
      for (fs::recursive_directory_iterator it(folder, error), end; !error && it != end;
           it.increment(error))
        found.emplace(it->path().filename().string(), it->path().string());
    }
    return found;
  }();
  auto found = installed.find(name);
  return found == installed.end() ? "" : found->second;
}

// Opened when the first letter needs it.
hb_font_t* Open(int which) {
  Face& face = faces[size_t(which)];
  // Set before the attempt, so a missing font is searched for and warned about once; later calls
  // return null at once.
  if (std::exchange(face.tried, true)) return face.shaping;
  face.path = FindFile(face.file);
  if (face.path.empty()) {
    LogWarning("the font %s is not installed", face.file);
    return nullptr;
  }
  hb_blob_t* blob = hb_blob_create_from_file(face.path.c_str());
  hb_face_t* file = hb_face_create(blob, unsigned(face.index));
  face.shaping = hb_font_create(file);
  face.units = float(hb_face_get_upem(file));
  // The font holds its own reference to the face, and the face to the blob, so these drop just the
  // local ones.
  hb_face_destroy(file);
  hb_blob_destroy(blob);
  return face.shaping;
}

// Opens the face if need be; a face that is not installed has no letters.
bool Has(int which, char32_t letter) {
  hb_codepoint_t glyph;
  auto* font = Open(which);
  return font && hb_font_get_nominal_glyph(font, letter, &glyph);
}

// Chinese and Japanese letters and the full-width forms. Korean syllables start at 0xAC00 and lie
// outside these ranges, so they go to the main face.
bool IsWide(char32_t c) {
  return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xF900 && c < 0xFB00) ||
         (c >= 0xFF00 && c < 0xFFF0) || c >= 0x20000;
}
// Signs that belong to the letter before them: combining accents, the joiner and the emoji
// selector. They have no say in the choice of a face.
bool IsMark(char32_t c) { return (c >= 0x300 && c < 0x370) || c == 0x200D || c == 0xFE0F; }

// The main face lacks most letters with accents, but has the accents: they are put together.
struct Accented {
  hb_codepoint_t letter = 0, accent = 0;
};
// Splits a letter into its base and a separate accent, if the main face has both: 0xE9 becomes "e"
// and 0xB4. An accent of 0 in the result means that this is not possible.
Accented TakeApart(char32_t letter) {
  constexpr std::pair<char32_t, char32_t> kAccents[] = {
      // combining, standing alone
      {0x300, 0x60},  {0x301, 0xB4},  {0x302, 0x5E}, {0x303, 0x2DC},
      {0x306, 0x2D8}, {0x307, 0x2D9}, {0x308, 0xA8}, {0x30A, 0x2DA},
      {0x30B, 0x2DD}, {0x30C, 0x2C7}, {0x327, 0xB8}, {0x328, 0x2DB}};
  Accented parts;
  hb_codepoint_t mark = 0;
  if (letter < 0xC0 || letter > 0x17F ||
      !hb_unicode_decompose(hb_unicode_funcs_get_default(), letter, &parts.letter, &mark))
    return {};
  for (auto [combining, alone] : kAccents)
    if (mark == combining && Has(kMain, parts.letter) && Has(kMain, alone)) {
      parts.accent = alone;
      // An accent above takes the place of the dot, so the i without a dot is used. The two marks
      // from 0x327 on sit below and leave the dot alone.
      if (parts.letter == 'i' && mark < 0x327 && Has(kMain, 0x131)) parts.letter = 0x131;
      return parts;
    }
  return {};
}

// The order matters: exceptions for the language come first, then wide letters, then the first
// face that has the letter. The main face also counts as having what it can put together. A letter
// that no face has falls to the main one.
int FontFor(char32_t letter) {
  if (IsKoreanMark(letter) && language != "ko" && Has(kNoto, letter)) return kNoto;
  // Half of the Vietnamese words have letters that the main face lacks: it would look patched.
  if (language == "vi" && Has(kNoto, letter)) return kNoto;
  if (IsWide(letter) && Has(kWide, letter)) return kWide;
  for (int which : {kMain, kNoto, kThai, kIndic, kArabic, kWide})
    if (Has(which, letter) || (which == kMain && TakeApart(letter).accent)) return which;
  return kMain;
}

// A word is written in one face: a single letter from another would stand out.
int FontForWord(std::string_view word) {
  int chosen = -1;
  for (size_t at = 0; at < word.size();) {
    char32_t letter = NextLetter(word, at);
    if (IsMark(letter)) continue;
    int font = FontFor(letter);
    // Once another face is chosen, letters that the main one has don't bring the word back to it.
    // With several other faces in a word, the last one wins.
    if (chosen < 0 || font != kMain) chosen = font;
  }
  // A word that is empty or made of marks alone gets the main face.
  return std::max(chosen, 0);
}

// Relies on the main face being open, which TakeApart has seen to by finding both letters in it.
void Compose(const Accented& parts, uint32_t byte, std::vector<Fonts::Glyph>& out) {
  auto& face = faces[kMain];
  hb_codepoint_t letter = 0, accent = 0;
  hb_font_get_nominal_glyph(face.shaping, parts.letter, &letter);
  hb_font_get_nominal_glyph(face.shaping, parts.accent, &accent);
  hb_glyph_extents_t body{}, mark{};
  hb_font_get_glyph_extents(face.shaping, letter, &body);
  hb_font_get_glyph_extents(face.shaping, accent, &mark);
  float advance = float(hb_font_get_glyph_h_advance(face.shaping, letter)) / face.units;
  // Puts the middle of the accent over the middle of the letter. With a letter at 50 that is 500
  // wide and an accent at 100 that is 300 wide, the middles are 300 and 250, so the accent moves
  // right by 50.
  glm::vec2 offset(float(body.x_bearing + body.width / 2 - mark.x_bearing - mark.width / 2), 0);
  // Marks below the letter keep their own height.
  bool below = parts.accent == 0xB8 || parts.accent == 0x2DB;
  // A little above the letter; heights of what lies below the upper edge are negative.
  if (!below) offset.y = float(body.y_bearing) + 60 - float(mark.y_bearing + mark.height);
  // The accent has no advance; the letter after it moves the pen on for both. They share the byte,
  // so both count as the same place in the text.
  out.push_back({kMain, accent, byte, 0, offset / face.units});
  out.push_back({kMain, letter, byte, advance, {0, 0}});
}

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

}  // namespace

// Reads one letter of UTF-8 and moves `at` past it. It moves by at least one byte even on broken
// input, which gives 0xFFFD, so loops over a text come to an end.
char32_t NextLetter(std::string_view text, size_t& at) {
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
  uint8_t first = byte(at++);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
  if (more == 0) return 0xFFFD;
  // Keeps the payload of the first byte. For the bytes C3 A9 that is 3, and the next line adds six
  // bits: 3 * 64 + 0x29 = 0xE9.
  char32_t letter = first & (0x3F >> more);
  for (; more > 0; --more) {
    // The byte that does not fit is not consumed; it starts the next letter. The end of the text
    // reads as 0 and so ends up here too.
    if ((byte(at) & 0xC0) != 0x80) return 0xFFFD;
    letter = letter << 6 | (byte(at++) & 0x3F);
  }
  return letter;
}

void Fonts::SetLanguage(const std::string& code) {
  // Which font of the collection to use, as the same Chinese letter is drawn differently by
  // region: 0 is Japanese, 1 the default, 2 simplified and 3 traditional Chinese.
  int index = code.starts_with("ja") ? 0
              : code.starts_with("zh")
                  ? (code.find("Hant") != code.npos || code.find("TW") != code.npos ? 3 : 2)
                  : 1;
  // Needed even when the wide face stays, because FontFor looks at the language as well.
  if (std::exchange(language, code) != code) ++version;
  Face& wide = faces[kWide];
  if (wide.index == index) return;
  if (wide.shaping) hb_font_destroy(wide.shaping);
  if (wide.drawing) FT_Done_Face(wide.drawing);
  // Also clears `tried`, so the next Open loads the file again with the new index.
  wide = {wide.file, index};
  ++version;
}

uint32_t Fonts::Version() { return version; }

// Chosen so that capitals stand in the middle of a line.
float Fonts::Ascent() { return 0.92f; }

// Appends to out and leaves what is there. Neighbouring pieces with the same face are shaped as
// one run, which keeps kerning and joined letters across words intact.
void Fonts::Shape(std::string_view text, std::vector<Glyph>& out) {
  static hb_buffer_t* buffer = hb_buffer_create();
  auto isBreak = [](char c) { return c == ' ' || c == '\t'; };
  size_t start = 0;
  int font = -1;
  auto flush = [&](size_t end) {
    // At the first flush the font is still -1, but then the run is empty, so Open is not reached.
    // A run whose face can't be opened is left out.
    if (end == start || !Open(font)) return void(start = end);
    Face& face = faces[size_t(font)];
    hb_buffer_reset(buffer);
    // HarfBuzz gets the whole text and the range of the run: it can see the letters around it, and
    // the clusters it returns are byte positions in the full text.
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), unsigned(start), int(end - start));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(face.shaping, buffer, nullptr, 0);
    unsigned count = 0;
    auto* infos = hb_buffer_get_glyph_infos(buffer, &count);
    auto* places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
      // A copy, because NextLetter moves it on while the cluster itself is still needed.
      size_t at = infos[i].cluster;
      // Glyph 0 means that the face lacks the letter, so it is put together from two glyphs if
      // possible.
      if (infos[i].codepoint == 0)
        if (auto parts = TakeApart(NextLetter(text, at)); parts.accent) {
          Compose(parts, infos[i].cluster, out);
          continue;
        }
      out.push_back({font, infos[i].codepoint, infos[i].cluster,
                     float(places[i].x_advance) / face.units,
                     glm::vec2(places[i].x_offset, places[i].y_offset) / face.units});
    }
    start = end;
  };
  for (size_t at = 0; at < text.size();) {
    // One word, or one letter of the scripts that write without spaces.
    size_t end = at;
    if (isBreak(text[at])) {
      ++end;
    } else {
      // A wide letter or a Korean mark is a piece of its own and also ends the word before it:
      // "ab" followed by a Chinese letter gives "ab" first and the letter in the next round.
      size_t next = at;
      while (next < text.size() && !isBreak(text[next])) {
        size_t before = next;
        char32_t letter = NextLetter(text, next);
        if (IsWide(letter) || IsKoreanMark(letter)) {
          if (before == at) end = next;
          break;
        }
        end = next;
      }
    }
    // A space after Arabic would end up on the far side of it.
    int wanted = isBreak(text[at]) && font >= 0 ? (font == kArabic ? kMain : font)
                                                : FontForWord(text.substr(at, end - at));
    // The Thai face has no digits and no "!": what a word's face lacks comes from another one.
    for (size_t next = at; wanted != kMain && next < end;) {
      const size_t before = next;
      const char32_t letter = NextLetter(text, next);
      if (IsMark(letter) || letter == 0x200B || Has(wanted, letter)) continue;
      // A missing letter at the start of the piece goes alone into a face that has it. Further in,
      // the piece is cut before it, and the next round begins with that letter.
      if (before == at) wanted = FontFor(letter);
      end = before == at ? next : before;
    }
    if (wanted != font) {
      // The run so far still belongs to the old face, so it has to be shaped before the font
      // changes.
      flush(at);
      font = wanted;
    }
    at = end;
  }
  // Shapes the last run, which no change of face has closed.
  flush(text.size());
}

// Renders one glyph as a coverage map, or just its widened shape for an outline. A failure at any
// step gives an empty result. The outline is in pixels, like the size.
Fonts::Drawn Fonts::Draw(int font, uint32_t id, float pixels, float outline) {
  Drawn drawn;
  Face& face = faces[size_t(font)];
  if (!Open(font)) return drawn;
  // Open has to come first, as it finds the path that is used here.
  if (!face.drawing && FT_New_Face(Library(), face.path.c_str(), face.index, &face.drawing))
    return drawn;
  // FreeType counts in 64ths of a point, and at 72 dots per inch a point is a pixel: 20 pixels are
  // passed as 1280.
  FT_Set_Char_Size(face.drawing, FT_F26Dot6(std::lround(pixels * 64)), 0, 72, 72);
  if (FT_Load_Glyph(face.drawing, id, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return drawn;
  FT_Glyph glyph;
  if (FT_Get_Glyph(face.drawing->glyph, &glyph)) return drawn;
  if (outline > 0) {
    static FT_Stroker stroker = [] {
      FT_Stroker made;
      FT_Stroker_New(Library(), &made);
      return made;
    }();
    // The width is a radius in 64ths of a pixel: the outline reaches that far outwards from the
    // edge of the letter.
    FT_Stroker_Set(stroker, FT_Fixed(std::lround(outline * 64)), FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border and frees the glyph it replaces.
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
  }
  // On success the bitmap takes the place of the glyph and the old one is freed; on failure the
  // glyph stays. Either way one glyph is left for FT_Done_Glyph.
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
    auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
    drawn.width = int(bitmap->bitmap.width);
    drawn.height = int(bitmap->bitmap.rows);
    // Where the pen stands, counted from the upper left corner of the bitmap: a left of 2 and a
    // top of 15 put it 2 pixels left of the bitmap and 15 below its upper edge.
    drawn.origin = {-bitmap->left, bitmap->top};
    drawn.coverage.resize(size_t(drawn.width * drawn.height));
    // Copied row by row, as FreeType's rows may be longer than the visible width, while those in
    // coverage follow each other without gaps.
    for (int y = 0; y < drawn.height; ++y)
      std::copy_n(bitmap->bitmap.buffer + y * bitmap->bitmap.pitch, drawn.width,
                  drawn.coverage.begin() + y * drawn.width);
  }
  FT_Done_Glyph(glyph);
  return drawn;
}

}  // namespace engine
