/*
 * Lays out and draws a label in three stages, each kept until its key changes: letters are shaped
 * from the text, broken into lines that suit the rectangle, and placed as quads on glyph pages.
 * Geometry() brings the first two up to date and must run before letters or lines are used for
 * drawing or carets; Paint adds the third. Widths and heights stay in parts of the letter size
 * until the last moment, so another size needs new lines but no new shaping.
 */
#include "engine/ui/text/Text.h"

#include <algorithm>
#include <cmath>

#include "engine/render/Gpu.h"
#include "engine/ui/Screen.h"
#include "engine/ui/draw/Pages.h"
#include "engine/ui/draw/Painter.h"
#include "engine/ui/template/UiClass.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/RichText.h"

namespace engine {

UI_WIDGET(Text, Graphic) {
  BIND_FIELDS(text, fontSize, align, wrap, richText, bestFit, leastSize, lineSpacing, maxLines,
              outline, outlineColor, markupOutline, shadow, shadowColor)
}

// What a label keeps between frames. The stages build on each other: lines hold indices into the
// letters, and quads are placed from the lines, so whoever remakes one stage must also invalidate
// those after it.
struct TextGeometry {
  struct Letter {
    Fonts::Glyph glyph;
    int style;
    float size;  // in parts of the label's
    bool space, breakBefore;
    bool newLine;  // ends a line; draws nothing
  };
  struct Line {
    size_t first, last;  // letters; `last` is behind the end
    float width = 0;     // in parts of the letter size, as is the height
    float height = 1;
  };
  struct Quad {
    int page, style;
    Rect rect;
    glm::vec4 uv;
    int layer;  // 0: shadow, 1: outline, 2: face
  };
  // All that it was made for: one of these changes, and what depends on it is made anew.
  struct ShapeKey {
    std::string text;
    float fontSize = 0;
    bool rich = false;
    uint32_t fonts = 0;
    bool operator==(const ShapeKey&) const = default;
  } shaped;
  struct LinesKey {
    // No rectangle of zero or positive size equals this, so a default key forces the lines to be
    // made anew.
    glm::vec2 room{-1};
    bool wrap = false, bestFit = false;
    float leastSize = 0, spacing = 0;
    int maxLines = 0;
    bool operator==(const LinesKey&) const = default;
  } broken;
  struct QuadsKey {
    TextAlign align = TextAlign::Left;
    // A default key has scale 0 and thus differs from that of a screen in use: resetting `placed`
    // discards the quads.
    float scale = 0, outline = 0, markupOutline = 0;
    glm::vec2 shadow{0};
    int pages = 0;
    bool operator==(const QuadsKey&) const = default;
  } placed;

  RichText rich;
  std::vector<Letter> letters;
  std::vector<Line> lines;
  std::vector<Quad> quads;
  float size = 0;          // at which it is drawn
  bool cutWord = false;    // by the last Break
  bool drawnCut = false;   // a word is cut as it is drawn
  bool shortened = false;  // some letters are gone: anew for another room

  void Shape();
  void Break(float width, std::vector<Line>& into);  // in parts of the letter size; below 0: none
  float Height(const std::vector<Line>& all, float spacing) const;
  void Fit(float fontSize);
  void Shorten(float width);
};

namespace {

// To the eye: a dark outline would swallow it.
bool IsDark(Color c) {
  const auto light = [](float part) { return std::pow(part, 2.2f); };
  // Weighs the parts as the eye does after undoing the gamma. With parts from 0 to 1, pure red
  // gives 0.21 and still counts as dark, while pure green gives 0.72.
  return 0.21f * light(c.r) + 0.72f * light(c.g) + 0.07f * light(c.b) < 0.22f;
}

constexpr float kLine = 1.15f;  // the height of a line, in parts of the letter size

// Lines in Chinese and Japanese may break at any letter but these.
constexpr std::u32string_view kEndsNoLine = U"「『（《【“";
constexpr std::u32string_view kStartsNoLine =
    U"\u3000」』）》】”、。，．！？：；…ー々ぁぃぅぇぉっゃゅょァィゥェォッャュョ%!?,.";

bool Ideograph(char32_t c) {
  // Kana count too, but Hangul lies outside these ranges, so Korean breaks at spaces like Latin
  // text.
  return (c >= 0x3041 && c < 0x3100) || (c >= 0x3400 && c < 0xA000) || c >= 0x20000;
}

// Japanese phrases start with a noun or verb and end in hiragana. A line that breaks anywhere else
// tears words apart, or leaves two letters alone on the next.
bool japanese = false;
bool StartsPhrase(char32_t before, char32_t letter) {
  enum Kind { Hiragana, Katakana, Kanji, Mark, Other };
  const auto kind = [](char32_t c) {
    if (c >= 0x3041 && c < 0x30A0) return Hiragana;
    if (c >= 0x30A0 && c < 0x3100) return Katakana;
    if (Ideograph(c) || c == U'々') return Kanji;
    return c > 0x7F && kStartsNoLine.find(c) != kStartsNoLine.npos ? Mark : Other;
  };
  const Kind last = kind(before), next = kind(letter);
  if (last == Mark) return true;
  // A line may start where the script changes to anything but hiragana: between る and 人, but not
  // between 食 and べ, nor between two kanji. A kanji after a digit or Latin letter stays with it,
  // as in "3人".
  return next != Hiragana && next != last && !(last == Other && next == Kanji);
}

}  // namespace

// Shapes each paragraph by itself and marks where lines may break. The loop also runs for an empty
// paragraph, and the last paragraph gets no line-end letter.
void TextGeometry::Shape() {
  rich = shaped.rich ? ParseRichText(shaped.text) : RichText{shaped.text, {TextStyle()}};
  letters.clear();
  shortened = false;
  static std::vector<Fonts::Glyph> glyphs;
  int style = 0;
  const std::string& plain = rich.plain;
  for (size_t start = 0; start <= plain.size();) {
    size_t end = std::min(plain.find('\n', start), plain.size());
    glyphs.clear();
    Fonts::Shape(std::string_view(plain).substr(start, end - start), glyphs);
    char32_t before = ' ';
    size_t lastIdeograph = 0;
    for (auto& glyph : glyphs) {
      glyph.byte += uint32_t(start);
      // Moves both ways, because shaped glyphs need not come in the order of their bytes.
      while (size_t(style) + 1 < rich.styles.size() &&
             rich.styles[size_t(style) + 1].from <= glyph.byte)
        ++style;
      while (style > 0 && rich.styles[size_t(style)].from > glyph.byte) --style;
      size_t at = glyph.byte;
      char32_t letter = NextLetter(plain, at);
      bool mayBreak = before == ' ' || before == '-' || before == '/' || before == 0x200B ||
                      ((Ideograph(letter) || Ideograph(before)) &&
                       kEndsNoLine.find(before) == kEndsNoLine.npos &&
                       kStartsNoLine.find(letter) == kStartsNoLine.npos &&
                       (!japanese || StartsPhrase(before, letter)));
      // A size from markup becomes a factor of the label's: 52 in a label of 26 gives 2. So it
      // shrinks along with bestFit, and a changed fontSize calls for shaping anew.
      float own = rich.styles[size_t(style)].size;
      letters.push_back({glyph, style, own > 0 ? own / shaped.fontSize : 1, letter == ' ',
                         mayBreak && letter != ' ', false});
      // Remembers the paragraph's last ideograph if another stands right before it. The break
      // between the two is taken away below, so they reach the last line together; a closing mark
      // behind them doesn't alter that.
      if (Ideograph(letter)) lastIdeograph = Ideograph(before) ? letters.size() - 1 : 0;
      before = letter;
    }
    // No letter stands alone on the last line.
    if (lastIdeograph > 0) letters[lastIdeograph].breakBefore = false;
    if (end == plain.size()) break;
    // Carries the byte of the '\n', so that carets can find the end of the line.
    letters.push_back({{0, 0, uint32_t(end), 0, {0, 0}}, style, 1, true, false, true});
    start = end + 1;
  }
}

// Fills lines greedily and goes back to the last allowed break when a letter is too wide. It
// leaves at least one line, even without letters, which Shorten relies on. It also overwrites
// cutWord, whichever list it fills.
void TextGeometry::Break(float width, std::vector<Line>& into) {
  into.clear();
  cutWord = false;
  Line line{0, 0, 0, 1};
  size_t lastBreak = 0;
  float widthAtBreak = 0, advance = 0;
  auto end = [&](size_t last, float lineWidth) {
    line.last = last;
    line.width = lineWidth;
    line.height = 0;
    // The tallest letter sets the height of its line; a line without letters gets the height of
    // normal text.
    for (size_t i = line.first; i < last; ++i)
      if (!letters[i].newLine) line.height = std::max(line.height, letters[i].size);
    if (line.height == 0) line.height = 1;
    into.push_back(line);
    line.first = last;
  };
  float visible = 0;  // without the spaces at its end
  for (size_t i = 0; i < letters.size(); ++i) {
    auto& letter = letters[i];
    if (letter.newLine) {
      end(i + 1, visible);
      advance = visible = 0;
      lastBreak = i + 1;
      continue;
    }
    if (letter.breakBefore) {
      lastBreak = i;
      widthAtBreak = visible;
    }
    float wide = letter.glyph.advance * letter.size;
    // Spaces may hang over the edge and never start a new line. The first letter of a line stays
    // however narrow the room is, so no line comes out empty.
    if (width >= 0 && !letter.space && advance + wide > width + 1e-3f && i > line.first) {
      // A break at or before the line's start belongs to an earlier line. Without a newer one, the
      // word itself is cut here.
      if (lastBreak > line.first) {
        end(lastBreak, widthAtBreak);
      } else {
        cutWord = true;
        end(i, visible);
      }
      // The letters from the break up to this one have moved to the new line, so their widths are
      // added up again: with a break at 4 and `i` at 7, those of 4, 5 and 6.
      advance = 0;
      for (size_t j = line.first; j < i; ++j) advance += letters[j].glyph.advance * letters[j].size;
      visible = advance;
    }
    advance += wide;
    if (!letter.space) visible = advance;
  }
  end(letters.size(), visible);
}

// Spacing counts between lines but not below the last: two normal lines with a spacing of 1.2 are
// 1.15 * 1.2 + 1.15 = 2.53 high.
float TextGeometry::Height(const std::vector<Line>& all, float spacing) const {
  float height = 0;
  for (size_t i = 0; i < all.size(); ++i)
    height += all[i].height * kLine * (i + 1 < all.size() ? spacing : 1);
  return height;
}

// Picks the letter size and leaves `lines` broken for it. Room is divided by the size to match the
// letters' measure: 260 units at size 26 are 10 wide, at size 20 they are 13.
void TextGeometry::Fit(float fontSize) {
  bool wraps = broken.wrap && broken.room.x > 0;
  auto fits = [&](float at) {
    const float width = wraps ? broken.room.x / at : -1;
    Break(width, lines);
    if (cutWord || (broken.maxLines > 0 && int(lines.size()) > broken.maxLines)) return false;
    for (auto& line : lines)
      if (line.width * at > broken.room.x + 0.1f) return false;
    // A letter or two alone below a caption look like a mistake: more even lines, or smaller all in
    // one.
    const auto isLopsided = [&] { return lines[1].width < lines[0].width * 0.3f; };
    if (broken.maxLines == 2 && lines.size() == 2 && at > fontSize * 0.7f && isLopsided()) {
      // Widths of 10 and 2 are broken again at 7.8. That is below 0.845 of the first line, so the
      // new lines stay within the room. If it doesn't help, the first breaking is restored and a
      // smaller size is tried.
      Break((lines[0].width + lines[1].width) * 0.65f, lines);
      if (cutWord || lines.size() != 2 || isLopsided()) {
        Break(width, lines);
        return false;
      }
    }
    return Height(lines, broken.spacing) * at <= broken.room.y + 0.5f;
  };
  size = fontSize;
  // Goes down by 1 at a time. fits() must be asked before the size is compared, as it breaks the
  // lines for the size that is finally kept, even for leastSize when nothing fits.
  if (broken.bestFit && broken.room.x > 0 && broken.room.y > 0)
    while (!fits(size) && size > broken.leastSize) size = std::max(size - 1, broken.leastSize);
  else
    Break(wraps ? broken.room.x / size : -1, lines);
  // Kept apart, because measuring for PreferredSize runs Break again and changes cutWord.
  drawnCut = cutWord;
  if (broken.maxLines > 0 && broken.room.x > 0) Shorten(broken.room.x / size);
}

// Cuts what goes beyond the allowed lines and ends it in "…".
void TextGeometry::Shorten(float width) {
  auto most = size_t(broken.maxLines);
  bool over = lines.size() > most;
  // One line that may not wrap is within the limit but can still be too wide, and is then
  // shortened as well.
  if (!over && lines.back().width <= width + 1e-3f) return;
  lines.resize(std::min(most, lines.size()));
  std::vector<Fonts::Glyph> dots;
  Fonts::Shape("…", dots);
  Line& line = lines.back();
  float room = width;
  for (auto& dot : dots) room -= dot.advance;
  float used = 0;
  size_t keep = line.first;
  // Runs past the line's own end, so the start of a word that had wrapped fills the room left
  // before the dots.
  for (; keep < letters.size() && !letters[keep].newLine; ++keep) {
    float wide = letters[keep].glyph.advance * letters[keep].size;
    if (used + wide > room) break;
    used += wide;
  }
  while (keep > line.first && letters[keep - 1].space) {
    --keep;
    used -= letters[keep].glyph.advance * letters[keep].size;
  }
  int style = keep > 0 ? letters[keep - 1].style : 0;
  // The dots stand for the first letter that was cut, so carets there still get a valid byte of
  // the text.
  uint32_t byte = keep < letters.size() ? letters[keep].glyph.byte : uint32_t(rich.plain.size());
  // The cut letters are really gone. `shortened` makes Geometry and PreferredSize shape the text
  // again before they use the letters for other room.
  letters.resize(keep);
  for (auto dot : dots) {
    used += dot.advance;
    dot.byte = byte;
    letters.push_back({dot, style, 1, false, false, false});
  }
  line.last = letters.size();
  line.width = used;
  shortened = true;
}

Text::Text() : geometry_(std::make_unique<TextGeometry>()) { raycastTarget = false; }
// Defined here because the unique_ptr needs the complete TextGeometry to delete it.
Text::~Text() = default;

void Text::SetLanguage(const std::string& code) {
  // Fonts::Version counts up with the language, so labels shape their text again and take on the
  // new break rule too.
  japanese = code.starts_with("ja");
  Fonts::SetLanguage(code);
}

// Makes letters and lines fit the present fields. The shape fields are compared one by one, which
// spares a copy of the text while nothing has changed.
const TextGeometry& Text::Geometry() {
  auto& g = *geometry_;
  bool reshape = g.shaped.text != text || g.shaped.fontSize != fontSize ||
                 g.shaped.rich != richText || g.shaped.fonts != Fonts::Version();
  TextGeometry::LinesKey lines{Rect()->Size(), wrap, bestFit, leastSize, lineSpacing, maxLines};
  if (!reshape && lines == g.broken) return g;
  if (reshape || g.shortened) {
    g.shaped = {text, fontSize, richText, Fonts::Version()};
    g.Shape();
  }
  g.broken = lines;
  g.Fit(fontSize);
  // The quads' key knows neither text nor room, so new lines must discard the quads here.
  g.placed = {};
  return g;
}

glm::vec2 Text::PreferredSize() {
  // Lines are made without a width, into a place of their own: the drawn ones stay.
  static std::vector<TextGeometry::Line> lines;
  TextGeometry& g = *geometry_;
  if (g.shaped.text != text || g.shaped.fontSize != fontSize || g.shaped.rich != richText ||
      g.shaped.fonts != Fonts::Version() || g.shortened) {
    g.shaped = {text, fontSize, richText, Fonts::Version()};
    g.Shape();
    // The drawn lines still index the old letters; this makes the next Geometry() break them anew.
    g.broken = {};
  }
  g.Break(-1, lines);
  float width = 0;
  for (auto& line : lines) width = std::max(width, line.width);
  // Rounded up with a little to spare, so a label given exactly this width doesn't wrap through
  // rounding.
  return {std::ceil(width * fontSize + 0.2f), std::ceil(g.Height(lines, lineSpacing) * fontSize)};
}

float Text::PreferredHeight(float width) {
  if (!wrap || width <= 0) return PreferredSize().y;
  // Called for its shaping alone: the letters must be current and whole before they are broken to
  // this width.
  PreferredSize();
  static std::vector<TextGeometry::Line> lines;
  const bool cut = geometry_->cutWord;  // tells of the drawn lines, not of these
  geometry_->Break(width / fontSize, lines);
  geometry_->cutWord = cut;
  return std::ceil(geometry_->Height(lines, lineSpacing) * fontSize);
}

float Text::DrawnSize() { return Geometry().size; }
bool Text::IsCut() {
  const auto& geometry = Geometry();
  return geometry.drawnCut || geometry.shortened;
}
int Text::LineCount() { return int(Geometry().lines.size()); }

namespace {

// Where the first line's upper edge and each line's start lie, from the lower left corner.
float TopOf(const TextGeometry& g, TextAlign align) {
  float height = g.Height(g.lines, g.broken.spacing) * g.size;
  // With room for 100 and text of 30, the upper edge lies at 100 for top, 65 for center and 30 for
  // bottom. Text too tall for its room sticks out on the side away from its alignment, or on both
  // when centered.
  return height + (g.broken.room.y - height) * AlignPart(align).y;
}
float StartOf(const TextGeometry& g, const TextGeometry::Line& line, TextAlign align) {
  return (g.broken.room.x - line.width * g.size) * AlignPart(align).x;
}

}  // namespace

glm::vec2 Text::CaretPosition(size_t byte) {
  auto& g = Geometry();
  float top = TopOf(g, align);
  for (size_t l = 0; l < g.lines.size(); ++l) {
    auto& line = g.lines[l];
    float height = line.height * kLine * g.size;
    float x = StartOf(g, line, align);
    bool isLast = l + 1 == g.lines.size();
    for (size_t i = line.first; i < line.last; ++i) {
      // A byte where a wrapped line begins gives the start of that line, not the end of the one
      // above. One behind all letters gives the end of the last line.
      if (g.letters[i].glyph.byte >= byte) return {x, top - height};
      x += g.letters[i].glyph.advance * g.letters[i].size * g.size;
    }
    if (isLast) return {x, top - height};
    top -= height * g.broken.spacing;
  }
  return {0, 0};
}

size_t Text::CaretAt(glm::vec2 local) {
  auto& g = Geometry();
  float top = TopOf(g, align);
  for (size_t l = 0; l < g.lines.size(); ++l) {
    auto& line = g.lines[l];
    float height = line.height * kLine * g.size * g.broken.spacing;
    top -= height;
    // A point above the text falls to the first line, one below it to the last.
    if (local.y < top && l + 1 < g.lines.size()) continue;
    float x = StartOf(g, line, align);
    for (size_t i = line.first; i < line.last; ++i) {
      float wide = g.letters[i].glyph.advance * g.letters[i].size * g.size;
      // The nearer edge wins: for a letter from 40 to 60, a point left of 50 gives that letter,
      // otherwise the next one. A line end stops the search, so the caret stays on the line that
      // was hit.
      if (g.letters[i].newLine || local.x < x + wide / 2) return g.letters[i].glyph.byte;
      x += wide;
    }
    return line.last < g.letters.size() ? g.letters[line.last].glyph.byte : g.rich.plain.size();
  }
  return g.rich.plain.size();
}

void Text::Paint(Painter& painter) {
  if (text.empty()) return;
  Geometry();
  auto& g = *geometry_;
  TextGeometry::QuadsKey key{align,         Screen::Scale(), outline,
                             markupOutline, shadow,          Pages::Version()};
  // Finding letters can change the pages and spoil quads already made. `placed` takes the version
  // from before the run, so if it has changed since, a second run follows; if that run changes it
  // too, the next Paint starts over.
  for (int again = 0; again < 2 && !(key == g.placed); ++again) {
    g.quads.clear();
    float top = TopOf(g, align);
    auto add = [&](const TextGeometry::Letter& letter, glm::vec2 pen, float grown, int layer) {
      float wanted = g.size * letter.size * key.scale;
      int pixels = std::max(1, int(std::lround(wanted)));
      auto& image = Pages::Find(letter.glyph.font, letter.glyph.id, pixels, grown * key.scale);
      if (image.size.x <= 0) return;
      // Pictures come in whole pixel sizes, and this scales them back: 16.9 wanted pixels are
      // drawn at 17, and each picture pixel covers 16.9 / 17 of a screen pixel.
      float unit = wanted / float(pixels) / key.scale;
      // Whole pixels keep the letters sharp.
      glm::vec2 at =
          glm::round((pen + letter.glyph.offset * g.size * letter.size) * key.scale) / key.scale;
      // The picture counts down from its top but the label counts up: with a height of 20 and the
      // base line at 15, the lower edge lies 5 pixels below the base line.
      glm::vec2 corner = at + glm::vec2(-image.origin.x, image.origin.y - image.size.y) * unit;
      g.quads.push_back({image.page, letter.style,
                         engine::Rect::FromSize(corner, image.size * unit), image.uv, layer});
    };
    // Whole layers follow one another, so the outline of a letter can't cover its neighbour's
    // face.
    for (int layer = 0; layer < 3; ++layer) {
      if (layer == 0 && shadow == glm::vec2(0)) continue;
      float y = top;
      for (auto& line : g.lines) {
        float height = line.height * kLine * g.size;
        glm::vec2 pen(StartOf(g, line, align), y - line.height * Fonts::Ascent() * g.size);
        if (layer == 0) pen += shadow;
        for (size_t i = line.first; i < line.last; ++i) {
          auto& letter = g.letters[i];
          const bool isColored = g.rich.styles[size_t(letter.style)].color.has_value();
          // The shadow is grown by the same amount as the outline and so matches the outlined
          // letter.
          const float grown = isColored ? std::max(outline, markupOutline) : outline;
          if (!letter.space && (layer != 1 || grown > 0))
            add(letter, pen, layer == 2 ? 0 : grown, layer);
          pen.x += letter.glyph.advance * letter.size * g.size;
        }
        y -= height * g.broken.spacing;
      }
    }
    g.placed = key;
    key.pages = Pages::Version();  // the letters may have needed a fresh page
  }
  const glm::mat4& matrix = painter.Matrix();
  glm::vec2 min = Rect()->GetRect().min;
  // Letters were rounded within the label; moving the label itself to a whole pixel keeps them
  // sharp on screen. A scaled or turned label is left where it is.
  if (matrix[0][0] == 1 && matrix[1][1] == 1) {
    glm::vec2 place = glm::vec2(matrix[3]) + min;
    min += glm::round(place * key.scale) / key.scale - place;
  }
  // Colours are chosen at each Paint and aren't part of the key, so fading a label needs no new
  // quads.
  for (auto& quad : g.quads) {
    const auto& style = g.rich.styles[size_t(quad.style)].color;
    Color own = style.value_or(color);
    if (quad.layer == 0) own = shadowColor;
    if (quad.layer == 1) own = style && IsDark(*style) ? Color() : outlineColor;
    // A face without markup already has the label's colour; multiplying again would turn an alpha
    // of 0.5 into 0.25.
    if (quad.layer < 2 || style) own.a *= color.a;
    painter.Quad({quad.rect.min + min, quad.rect.max + min}, quad.page, quad.uv, own);
  }
}

}  // namespace engine
