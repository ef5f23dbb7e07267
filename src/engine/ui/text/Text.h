#pragma once

#include <functional>
#include <memory>

#include "engine/ui/draw/Graphic.h"
#include "engine/ui/text/TextAlign.h"

namespace engine {

struct TextGeometry;

// A label. Change any field at any time; an unchanged text costs next to nothing.
// Markup: <color=#RRGGBB>, <size=N>, <b>, <i>, with or without quotes, and "\n".
class Text : public Graphic {
 public:
  Text();
  ~Text() override;

  std::string text;
  float fontSize = 26;
  TextAlign align = TextAlign::Left;
  bool wrap = true;
  bool richText = true;  // false: shows markup as it was typed (names, chat)
  bool bestFit = false;  // shrinks down to leastSize until it fits its rectangle
  float leastSize = 13;
  float lineSpacing = 1;
  int maxLines = 0;   // 0: any; the rest ends in "…"
  float outline = 0;  // units
  Color outlineColor = Color::Hex(0x2B2140);
  // Of letters that wear a colour of their own, for ground on which some can't be read.
  float markupOutline = 0;
  glm::vec2 shadow{0};
  Color shadowColor = Color::Hex(0x181028, 0.5f);

  void Paint(Painter& painter) override;
  glm::vec2 PreferredSize() override;           // without wrapping
  float PreferredHeight(float width) override;  // wrapped to that width
  // The size at which it is drawn now (bestFit) and the number of lines.
  float DrawnSize();
  int LineCount();
  bool IsCut();  // ends in "…" or breaks within a word
  // Where a letter starts, from the rectangle's lower left corner; `byte` counts in `text`, which
  // must be without markup. For carets.
  glm::vec2 CaretPosition(size_t byte);
  size_t CaretAt(glm::vec2 local);

  // Turns the id of text="id:1001" into the game's own text.
  static inline std::function<std::string(const std::string& id)> resolve;
  // "ko", "ja", "zh-Hans", "zh-Hant", "th", "en"…: chooses between fonts that draw the same
  // letters differently.
  static void SetLanguage(const std::string& code);

 private:
  const TextGeometry& Geometry();
  std::unique_ptr<TextGeometry> geometry_;
};

}  // namespace engine
