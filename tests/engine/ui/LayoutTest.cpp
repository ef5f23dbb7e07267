/*
 * Tests how UI objects get their rectangles and how text is parsed, wrapped and shaped. The
 * fixture builds a fresh canvas for each test, and Box puts one element of known place and size on
 * it from markup, then lays it out at once. Tests that change something afterwards call
 * LayoutGroup::Pass before they read positions again, while the text tests read line counts and
 * drawn sizes straight after a change. World, Clock and Screen are global, so they are reset
 * around the tests that touch them.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/ui/Screen.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/RichText.h"
#include "engine/ui/ui.h"

using testing::Test;

namespace {

// Writes the children's world rectangles in child order as "x,y WxH;", inactive children included.
// %g prints whole numbers without decimals, so a rectangle reads like 450,275 40x20.
std::string Places(GameObject* parent) {
  std::string text;
  for (auto* child : parent->Children()) {
    Rect rect = RectTransform::Of(child)->WorldRect();
    char line[80];
    std::snprintf(line, sizeof line, "%g,%g %gx%g;", rect.min.x, rect.min.y, rect.Width(),
                  rect.Height());
    text += line;
  }
  return text;
}

class LayoutTest : public Test {
 protected:
  void SetUp() override {
    World::Clear();
    Clock::Reset();
    canvas = Canvas::Create("canvas", 0)->object;
  }
  void TearDown() override { World::Clear(); }
  // A 400 by 200 box with its lower left corner at (100, 100).
  GameObject* Box(const std::string& element, const std::string& attributes,
                  const std::string& inside) {
    auto* box =
        Template::FromText("<" + element + " at=\"bottom left\" pos=\"100 100\" size=\"400 200\" " +
                               attributes + ">" + inside + "</" + element + ">",
                           canvas);
    // Lays the box out right away, so that a test can read rectangles without running a frame.
    LayoutGroup::Rebuild(box);
    return box;
  }
  GameObject* canvas = nullptr;
};

// The box spans x 100 to 500 and y 100 to 300, with y going up. Margins are read as left, top,
// right, bottom: "10 5 0 20" on a left fill gives x 110, y 100 + 20 = 120 and height 200 - 5 - 20
// = 175. A pos counts from the anchor: "-10 -5" at the top right puts the upper right corner at
// (490, 295), so a 40 by 20 node starts at (450, 275).
TEST_F(LayoutTest, PlacesByAnchorsAndLayouts) {
  // The third node is inactive, so layouts give it neither room nor spacing, and it stays centred
  // at 295,195.
  const std::string three =
      R"(<Node size="50 20"/><Node size="60 30"/><Node size="10 10" active="false"/><Node size="70 40"/>)";
  struct Case {
    const char* element;
    const char* attributes;
    std::string inside;
    // The vertical list starts at 300 - 5 = 295: the first row's bottom is 295 - 20 = 275, the
    // next 275 - 4 - 30 = 241. The centred row is 50 + 60 + 70 + 2 * 10 = 200 wide and so starts
    // at 200. With flex, the spare 400 - 100 = 300 is split 1 to 3, which makes widths of 50 + 75
    // and 50 + 225. The grid fits two cells across, 310 of 400, and wraps the third.
    const char* places;  // the hidden one counts where it was left
  } cases[] = {
      {"Node", "", R"(<Node/>)", "100,100 400x200;"},
      {"Node", "", R"(<Node at="top right" pos="-10 -5" size="40 20"/>)", "450,275 40x20;"},
      {"Node", "", R"(<Node at="top fill" height="50" margin="10 0 30 0"/>)", "110,250 360x50;"},
      {"Node", "", R"(<Node at="left fill" width="50" margin="10 5 0 20"/>)", "110,120 50x175;"},
      {"Node", "", R"(<Node margin="1 2 3 4" pivot="0 0"/>)", "101,104 396x194;"},
      {"Node", "", R"(<Node size="100 50" scale="2"/>)", "200,150 200x100;"},
      {"VerticalLayout", R"(padding="10 5 10 5" spacing="4")", three,
       "110,275 380x20;110,241 380x30;295,195 10x10;110,197 380x40;"},
      {"HorizontalLayout", R"(align="Center" spacing="10")", three,
       "200,190 50x20;260,185 60x30;295,195 10x10;330,180 70x40;"},
      {"HorizontalLayout", "", R"(<Node size="50 20" flex="1"/><Node size="50 20" flex="3"/>)",
       "100,190 125x20;225,190 275x20;"},
      {"GridLayout", R"(cellSize="150 50" spacing="10 10" align="TopLeft")",
       R"(<Node/><Node/><Node/>)", "100,250 150x50;260,250 150x50;100,190 150x50;"},
  };
  for (auto& test : cases) {
    auto* box = Box(test.element, test.attributes, test.inside);
    EXPECT_EQ(Places(box), test.places) << test.element << " " << test.attributes << test.inside;
    // Removes the box at once, so that the cases don't pile up on the canvas.
    World::DestroyNow(box);
  }
}

// Position can be set from two sides, and the pass carries whichever one changed over to the
// other.
TEST_F(LayoutTest, FollowsWhoeverMovesTheObject) {
  auto* box = Box("Node", "", R"(<Node at="top left" size="10 10"/>)");
  auto* child = RectTransform::Of(box->Children()[0]);
  child->object->SetLocalPosition({0, 0, 0});  // the parent's pivot is its lower left corner
  LayoutGroup::Pass();
  // The anchor is the parent's top left corner, 200 above its pivot, so local (0, 0) is (0, -200)
  // from the anchor. The other way round, (5, -5) becomes local (5, 200 - 5 = 195).
  EXPECT_EQ(child->anchoredPosition, glm::vec2(0, -200));
  child->anchoredPosition = {5, -5};
  LayoutGroup::Pass();
  EXPECT_EQ(child->object->LocalPosition(), glm::vec3(5, 195, 0));
  // Kept in its place in the world under another parent, and free to be moved there.
  child->object->SetParent(canvas);
  // The child's pivot is its top left corner, at (100 + 5, 100 + 195) in the world. Its lower edge
  // is 10 below that, at 285.
  EXPECT_EQ(child->WorldRect().min, glm::vec2(105, 285));
}

TEST_F(LayoutTest, AFittedListGrowsWithItsTexts) {
  auto* list = Box("VerticalLayout", R"(with="ContentSizeFitter")",
                   R"(<Text text="one" fontSize="20"/><Text text="two" fontSize="20"/>)");
  auto* rect = RectTransform::Of(list);
  float two = rect->Size().y;
  EXPECT_GT(two, 40);
  // The space at 60 gives the long text a place to wrap, so it takes several lines and the list
  // must more than double in height.
  list->Children()[0]->Get<Text>()->text = std::string(200, 'w').replace(60, 1, " ");
  LayoutGroup::Pass();
  EXPECT_GT(rect->Size().y, two * 2);
  list->Children()[0]->SetActive(false);
  LayoutGroup::Pass();
  // With the first text hidden only one of two equal lines is left, so the height is half of the
  // first one, give or take rounding.
  EXPECT_NEAR(rect->Size().y, two / 2, 1);
}

// The width is 720 units in all three cases. 1440 pixels give scale 2 and a height of 2560 / 2 =
// 1280. A window of 1920 by 1280 is too wide: the scale stays 1 and bars of (1920 - 720) / 2 = 600
// pixels are left at the sides.
TEST_F(LayoutTest, TheScreenKeepsItsWidthInUnits) {
  struct Case {
    glm::ivec2 window;
    float height, scale;
    int barLeft;
  } cases[] = {{{1440, 2560}, 1280, 2, 0}, {{720, 1600}, 1600, 1, 0}, {{1920, 1280}, 1280, 1, 600}};
  for (auto& test : cases) {
    Screen::SetPixels(test.window);
    EXPECT_EQ(Screen::Height(), test.height);
    EXPECT_EQ(Screen::Scale(), test.scale);
    EXPECT_EQ(Screen::Viewport().x, test.barLeft);
    // Pixels count down from the top and units up from the bottom, so the lowest pixel row inside
    // the bar is the origin.
    EXPECT_EQ(Screen::FromPixels({test.barLeft, test.window.y}), glm::vec2(0, 0));
  }
  // The screen size is global and outlives the fixture, so the next tests get a plain 720 by 1280.
  Screen::SetPixels({720, 1280});
}

TEST_F(LayoutTest, ReadsMarkup) {
  // Writes the plain text and then one "|" per style with its start, colour and size. In
  // "abc|0|1#FF0000|2" the colour starts at b and ends at c, because a closing tag starts a style
  // of its own.
  auto read = [](const char* text) {
    auto rich = ParseRichText(text);
    std::string out = rich.plain;
    for (auto& style : rich.styles) {
      out += "|" + std::to_string(style.from);
      if (style.color) out += style.color->ToHex();
      if (style.size > 0) out += "*" + std::to_string(int(style.size));
    }
    return out;
  };
  // Tags that aren't known, or whose value can't be read, stay in the text as they are, while <b>
  // is dropped. A tag at the very start replaces the style at 0 instead of adding a second one.
  const char* cases[][2] = {
      {"a<color=#FF0000>b</color>c", "abc|0|1#FF0000|2"},
      {"<color=\"#00FF00\">b</color>", "b|0#00FF00|1"},
      {"<color='#0000FF'><size=30>b</size>c</color>", "bc|0#0000FF*30|1#0000FF|2"},
      {"one\\ntwo<br>", "one\ntwo\n|0"},
      {"1 < 2 <b>yes</b> <3 <unknown>", "1 < 2 yes <3 <unknown>|0"},
      {"<color=#12>x</color>", "<color=#12>x|0"},
      {"<color=#FF0000>open", "open|0#FF0000"},
  };
  for (auto& [text, expected] : cases) EXPECT_EQ(read(text), expected) << text;
}

TEST_F(LayoutTest, TextsWrapShrinkAndShorten) {
  auto* text =
      Box("Text", R"(fontSize="40" text="The quick brown fox jumps over the lazy dog")", "")
          ->Get<Text>();
  // Without fonts nothing has a width, and the line counts below would mean nothing.
  if (text->PreferredSize().x == 0) GTEST_SKIP() << "no fonts here";
  EXPECT_GT(text->PreferredSize().x, 600);
  EXPECT_EQ(text->LineCount(), 3);
  EXPECT_EQ(text->DrawnSize(), 40);
  text->maxLines = 1;
  EXPECT_EQ(text->LineCount(), 1);  // ends in dots
  text->bestFit = true;
  text->leastSize = 10;
  EXPECT_EQ(text->LineCount(), 1);
  EXPECT_LT(text->DrawnSize(), 25);
  // The drawn size is worked out anew for each text, so a short one returns to the full 40.
  text->text = "Short";
  EXPECT_EQ(text->DrawnSize(), 40);
  // The last word alone takes another one along, and nothing shrinks.
  text->text = "Skills up to level 50";
  text->maxLines = 2;
  const glm::vec2 room = text->Rect()->Size();
  // Five units less than the text needs on one line, which forces a second line.
  text->Rect()->SetSize({text->PreferredSize().x - 5, 100});
  EXPECT_EQ(text->LineCount(), 2);
  EXPECT_EQ(text->DrawnSize(), 40);
  text->Rect()->SetSize(room);
  // One word that is too long for a line shrinks too, and is broken only when it may not.
  text->maxLines = 0;
  text->text = "Donaudampfschifffahrtsgesellschaft";
  EXPECT_EQ(text->LineCount(), 1);
  text->bestFit = false;
  EXPECT_GT(text->LineCount(), 1);
  // Scripts without spaces wrap between their letters.
  text->text = "次のステージに進むには装備を強化してください";
  EXPECT_GE(text->LineCount(), 2);
}

// Faces lack letters of other scripts: what a word needs may come from two of them.
TEST(FontsTest, NoLetterIsMissing) {
  std::vector<Fonts::Glyph> glyphs;
  Fonts::Shape("a", glyphs);
  if (glyphs.empty()) GTEST_SKIP() << "no fonts here";
  for (const char* text :
       {"05ชม. ใหม่! {2}%", "30วัน?", "5घं!", "«Ночь»…", "Đầm+3", "転生3回！", "Žluť"}) {
    // Emptied each time, so that the loop checks the glyphs of this string alone.
    glyphs.clear();
    Fonts::Shape(text, glyphs);
    // Glyph 0 is what a font face gives for a letter it doesn't have.
    for (const auto& glyph : glyphs) EXPECT_NE(glyph.id, 0u) << text << " at byte " << glyph.byte;
  }
}

}  // namespace
