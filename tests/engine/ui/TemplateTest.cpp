/*
 * Tests how markup becomes components with their fields and handlers filled in. ShopPop, built
 * under a canvas by Make, is the root whose bound members the templates name, and its log string
 * records which handlers ran with which values. Names bind to fields, on* attributes bind to
 * handlers, and mistakes are reported through the log hook, which the fixture collects in lines. A
 * test of good markup therefore also expects lines to be empty.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/input/Input.h"
#include "engine/input/Pick.h"
#include "engine/ui/ui.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;
using testing::Test;

namespace {

// Values are written by name in markup, as in colour="GREEN" or OnColour(GREEN).
ENUM(Colour, int, RED = 1, GREEN = 2)

struct Slot {
  // No component: its fields are filled from the named children of a plain node, such as the one
  // called slots[1].
  Ref<Image> icon;
  Ref<Text> countText;
  FIELDS(Slot, icon, countText)
};

class Cell : public Component {
 public:
  Ref<Text> nameText;
  int number = 0;
  bool boundWhenAwake = false;
  // Notes whether nameText was already bound when Awake ran, since components may use their fields
  // there.
  void Awake() override { boundWhenAwake = bool(nameText); }
};
UI_CLASS(Cell, Component) { BIND_FIELDS(nameText, number) }

class BasePop : public Component {
 public:
  Ref<Button> closeBtn;
  bool canClose = true;
  int closed = 0;
  void OnClickClose() { ++closed; }
};
// What is bound here also works in ShopPop, which names BasePop as its base: closeBtn, canClose
// and OnClickClose are used from its templates.
UI_CLASS(BasePop, Component) {
  BIND_FIELDS(closeBtn, canClose)
  BIND_HANDLERS(OnClickClose)
}

class ShopPop : public BasePop {
 public:
  Ref<Text> titleText;
  // The markup name shows how a list is filled: cells[] adds at the end, slots[1] sets one place
  // and grows the list up to it.
  std::vector<Ref<Cell>> cells;
  std::vector<Slot> slots;
  std::vector<int> prices;
  std::vector<Ref<GameObject>> marks;
  Ref<Slider> volume;
  Prefab cellPrefab;
  Colour colour = Colour::RED;
  std::string log;
  void OnBuy(int index, const std::string& what) { log += std::to_string(index) + what + ";"; }
  // Logs tenths as a whole number, so 0.5 gives v5 and no decimals have to be compared.
  void OnVolume(float value) { log += "v" + std::to_string(int(value * 10)) + ";"; }
  void OnColour(Colour wanted) { colour = wanted; }
};
UI_CLASS(ShopPop, BasePop) {
  BIND_FIELDS(titleText, cells, slots, prices, marks, volume, cellPrefab, colour)
  BIND_HANDLERS(OnBuy, OnVolume, OnColour)
}

class TemplateTest : public Test {
 protected:
  void SetUp() override {
    World::Clear();
    Input::Reset();
    canvas = Canvas::Create("canvas", 0)->object;
    // The hook keeps a pointer to this fixture, so TearDown must take it off again before the
    // fixture is gone.
    SetLogHook([this](LogLevel, const std::string& line) { lines.push_back(line); });
  }
  void TearDown() override {
    World::Clear();
    SetLogHook({});
  }
  ShopPop* Make(const std::string& inside, const std::string& attributes = "") {
    return Template::FromText("<ShopPop " + attributes + ">\n" + inside + "</ShopPop>", canvas)
        ->Get<ShopPop>();
  }
  GameObject* canvas = nullptr;
  std::vector<std::string> lines;
};

// The root's attributes may name objects that come later in the markup: marks="second first" finds
// both nodes by id and keeps the order of the attribute, not of the tree.
TEST_F(TemplateTest, BindsNamesOfAllKindsBeforeAwake) {
  auto* pop = Make(R"x(
    <Text name="titleText" text="Hi"/>
    <Cell name="cells[]" count="2" number="5"><Text name="nameText" text="inner"/></Cell>
    <Node name="slots[1]"><Image name="icon"/><Text name="countText" text="9"/></Node>
    <Node id="first"/><Node id="second"/>)x",
                   R"x(canClose="false" prices="10 20 30" colour="GREEN" marks="second first")x");
  EXPECT_THAT(lines, IsEmpty());
  EXPECT_EQ(pop->titleText->text, "Hi");
  ASSERT_EQ(pop->cells.size(), 2u);
  EXPECT_TRUE(pop->cells[1]->boundWhenAwake);
  EXPECT_EQ(pop->cells[1]->nameText->text, "inner");
  EXPECT_EQ(pop->cells[0]->number, 5);
  // Only slots[1] is in the markup, so the list has two entries and the first stays empty.
  ASSERT_EQ(pop->slots.size(), 2u);
  EXPECT_EQ(pop->slots[1].countText->text, "9");
  EXPECT_FALSE(pop->slots[0].icon);
  EXPECT_FALSE(pop->closeBtn);  // not in the template
  EXPECT_FALSE(pop->canClose);
  EXPECT_THAT(pop->prices, ElementsAre(10, 20, 30));
  EXPECT_EQ(pop->colour, Colour::GREEN);
  ASSERT_EQ(pop->marks.size(), 2u);
  EXPECT_EQ(pop->marks[0]->name, "second");
}

// Constants in brackets are converted to the handler's parameter types: 3 to an int, gem to a
// string, GREEN to a Colour. OnVolume has no constants and receives the slider's new value.
TEST_F(TemplateTest, HandlersTakeConstantsThenWhatTheEventBrings) {
  auto* pop = Make(R"x(
    <Button id="buy" onClick="OnBuy(3, gem)"/>
    <Button id="green" onClick="OnColour(GREEN)"/>
    <Button name="closeBtn" onClick="OnClickClose"/>
    <Slider name="volume" onValueChanged="OnVolume"/>)x");
  pop->object->Find("buy")->Get<Button>()->Press();
  pop->object->Find("green")->Get<Button>()->Press();
  pop->closeBtn->Press();
  pop->volume->Set(0.5f);
  // OnColour and OnClickClose don't write to the log, so it holds just the purchase and the
  // volume, in the order they happened.
  EXPECT_EQ(pop->log, "3gem;v5;");
  EXPECT_EQ(pop->colour, Colour::GREEN);
  EXPECT_EQ(pop->closed, 1);
  EXPECT_THAT(lines, IsEmpty());
}

TEST_F(TemplateTest, PrefabsAreKeptBackAndCallTheirOwner) {
  auto* pop = Make(R"x(<Prefab name="cellPrefab">
    <Cell size="200 80"><Text name="nameText"/><Button id="b" onClick="OnBuy(1, x)"/></Cell></Prefab>)x");
  EXPECT_THAT(lines, IsEmpty());
  // The content of a Prefab is no child of the pop, yet its size can be read before any copy is
  // made.
  EXPECT_TRUE(pop->object->Children().empty());
  EXPECT_EQ(pop->cellPrefab.Size(), glm::vec2(200, 80));
  // The copy goes under the canvas and not under the pop, so it outlives the pop below. Its button
  // still calls OnBuy on the pop whose template held the prefab.
  auto* cell = pop->cellPrefab.Instantiate<Cell>(canvas);
  EXPECT_TRUE(cell->boundWhenAwake);
  auto* button = cell->object->Find("b")->Get<Button>();
  button->Press();
  EXPECT_EQ(pop->log, "1x;");
  World::DestroyNow(pop->object);
  button->Press();  // its owner is gone: nothing happens
}

// label and text are used up inside the part: label names the field that its inner Text binds to.
// name, onClick and size reach the button itself, which is why closeBtn has the size 300 by 90.
TEST_F(TemplateTest, ThemePartsTakeParametersAndPassOnTheRest) {
  auto* pop =
      Make(R"x(<GoldButton name="closeBtn" label="titleText" text="Go" onClick="OnClickClose"
                                  size="300 90"/>)x");
  EXPECT_THAT(lines, IsEmpty());
  ASSERT_TRUE(pop->closeBtn && pop->titleText);
  EXPECT_EQ(pop->titleText->text, "Go");
  EXPECT_EQ(pop->closeBtn->Get<RectTransform>()->Size(), glm::vec2(300, 90));
  EXPECT_EQ(pop->closeBtn->Get<Image>()->sprite, "button_gold");
}

// Exactly one line per mistake: a second message that follows from the first would fail
// ElementsAre. StartsWith leaves the end of a message open, such as the list of allowed names
// after "middle is none of".
TEST_F(TemplateTest, TellsEachMistakeInOneLine) {
  struct Case {
    const char* xml;
    const char* line;
  } cases[] = {
      {R"x(<Text name="titelText"/>)x", "text:2: no field is called titelText; nearest: titleText"},
      {R"x(<Image name="titleText"/>)x", "text:2: the field titleText wants a Text"},
      {R"x(<Txt text="a"/>)x", "text:2: there is no element or class <Txt>; nearest: Text"},
      {R"x(<Text fontsize="3"/>)x", "text:2: no attribute is called fontsize; nearest: fontSize"},
      {R"x(<Text fontSize="big"/>)x", "text:2: fontSize=\"big\" can't be read"},
      {R"x(<Text align="Centre"/>)x", "text:2: align=\"Centre\" can't be read; nearest: Center"},
      {R"x(<Button onClick="OnBye(1, a)"/>)x",
       "text:2: no handler is called OnBye; nearest: OnBuy"},
      {R"x(<Button onClick="OnBuy(1)"/>)x", "text:2: OnBuy wants 2 values, there are 1"},
      {R"x(<Button onClick="OnBuy(one, a)"/>)x", "text:2: OnBuy can't take one"},
      {R"x(<ScrollRect content="lst"><Node id="list"/></ScrollRect>)x",
       "text:2: no object is called lst; nearest: list"},
      {R"x(<use template="NoSuchCell"/>)x", "text:2: there is no template NoSuchCell"},
      {"\n<Text at=\"middle\"/>", "text:3: at=\"middle\": middle is none of"},
      {R"x(<Text size="1 2 3"/>)x", "text:2: size=\"1 2 3\" wants 2 numbers"},
  };
  for (auto& test : cases) {
    // Drops the message of the case before, as each case is matched against the whole list.
    lines.clear();
    Make(test.xml);
    EXPECT_THAT(lines, ElementsAre(StartsWith(test.line))) << test.xml;
  }
}

}  // namespace
