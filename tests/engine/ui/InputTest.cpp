/*
 * Feeds touches, keys, the wheel and SDL events into Input and checks what the widgets make of
 * them. Input collects what happens until Input::Update; Frame calls that first, then steps the
 * world, lays out the widgets and ends the frame, so tests run a Frame before they look at
 * results. Widgets are built from XML below a canvas of 720 by 1280 and placed from its centre at
 * (360, 640), with y upwards. World and Input are global, so the fixture resets both before and
 * after each test.
 */
#include <SDL_events.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/input/Input.h"
#include "engine/input/Pick.h"
#include "engine/render/Gpu.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ui.h"

using testing::Test;

namespace {

class InputTest : public Test {
 protected:
  void SetUp() override {
    World::Clear();
    Input::Reset();
    Gpu::SetSize({720, 1280});
    canvas = Canvas::Create("canvas", 0)->object;
  }
  void TearDown() override {
    World::Clear();
    Input::Reset();
  }
  // Lays out at once, so places are right before the first Frame; without a parent the widgets
  // hang below the canvas.
  GameObject* Make(const std::string& xml, GameObject* parent = nullptr) {
    auto* made = Template::FromText(xml, parent ? parent : canvas);
    LayoutGroup::Pass();
    return made;
  }
  void Frame() {
    Input::Update();
    World::Step(1 / 60.0f);
    LayoutGroup::Pass();
    World::EndFrame();
  }
  // A Frame follows each event, so the move is seen as steps: by {0, 100} in five steps goes 20 at
  // a time.
  void Drag(glm::vec2 from, glm::vec2 by, int steps = 5) {
    Input::PointerDown(from);
    Frame();
    for (int i = 1; i <= steps; ++i) {
      Input::PointerMove(from + by * (float(i) / float(steps)));
      Frame();
    }
    Input::PointerUp(from + by);
    Frame();
  }
  GameObject* canvas = nullptr;
};

TEST_F(InputTest, PressesOnlyWhatAFingerCouldPress) {
  // outside lies beyond its window's mask: the mask reaches 50 down from its middle, and the
  // button begins at 90 - 25 = 65.
  Make(R"(<Node id="screen"><Image id="panel" size="400 400">
      <Button id="ok" with="Image" size="100 50"><Text text="OK"/></Button>
      <Button id="off" with="Image" size="100 50" pos="0 100" interactable="false"/>
      <Image id="window" with="Mask" size="100 100" pos="0 -120">
        <Button id="outside" with="Image" size="50 50" pos="0 -90"/></Image>
    </Image><Image id="plain" size="50 50" pos="300 300"/></Node>)");
  struct Case {
    const char* path;
    std::function<void()> change;
    const char* why;
  } cases[] = {
      {"screen/ok", [] {}, ""},
      {"off", [] {}, "off is off"},
      {"outside", [] {}, "outside is outside of what is shown"},
      {"plain", [] {}, "nothing happens when plain is pressed"},
      {"nothing", [] {}, "there is no such object"},
      {"ok", [&] { Canvas::Create("above", 5)->object->Add<Image>(); }, "ok is covered by above"},
      {"ok", [&] { FindByPath("above")->Add<CanvasGroup>()->blocksRaycasts = false; }, ""},
      {"ok", [&] { FindByPath("panel")->Add<CanvasGroup>()->interactable = false; }, "ok is off"},
      {"ok", [&] { FindByPath("panel")->Get<CanvasGroup>()->alpha = 0; }, "ok is faded out"},
      {"ok", [&] { FindByPath("panel")->SetActive(false); }, "ok is hidden, as panel is"},
  };
  // Changes pile up from case to case, so their order counts: above has to cover ok before it lets
  // touches through, and alpha 0 is told although panel is still not interactable.
  for (auto& test : cases) {
    test.change();
    LayoutGroup::Pass();
    EXPECT_EQ(WhyNotPressable(FindByPath(test.path)), test.why);
  }
}

TEST_F(InputTest, AClickNeedsDownAndUpOnTheSameButton) {
  auto* row = Make(R"(<Node><Button id="a" with="Image" size="100 100" pos="-100 0"/>
                            <Button id="b" with="Image" size="100 100" pos="100 0"/></Node>)");
  std::string log;
  for (auto* child : row->Children())
    child->Get<Button>()->onClick.Add([&log, child] { log += child->name; });
  glm::vec2 a(260, 640), b(460, 640);
  auto press = [&](glm::vec2 from, glm::vec2 to) {
    Input::PointerDown(from);
    Input::PointerMove(to);
    Input::PointerUp(to);
    Frame();
  };
  press(a, a);
  press(a, b);
  press(b, b + glm::vec2(20, 0));
  // a to b counts for neither; a move of 20 within b still clicks.
  EXPECT_EQ(log, "ab");
  // A button that destroys its own screen while it is pressed.
  row->Children()[0]->Get<Button>()->onClick.Add([&] { World::DestroyNow(row); });
  // The name is logged first, then the button and its row are gone while its click is still being
  // handled.
  press(a, a);
  EXPECT_EQ(log, "aba");
}

TEST_F(InputTest, AListScrollsUnderItsButtonsAndPressingRevealsThem) {
  Make(R"(<Scroll id="list" size="300 400" spacing="0" padding="0">
            <Button id="row[0]" with="Image" size="300 100"/><Button id="row[1]" with="Image" size="300 100"/>
            <Button id="row[2]" with="Image" size="300 100"/><Button id="row[3]" with="Image" size="300 100"/>
            <Button id="row[4]" with="Image" size="300 100"/><Button id="row[5]" with="Image" size="300 100"/>
          </Scroll>)");
  auto* scroll = FindByPath("list")->Get<ScrollRect>();
  int clicks = 0;
  for (auto* button : World::FindAll<Button>()) button->onClick.Add([&] { ++clicks; });
  EXPECT_EQ(scroll->VerticalNormalizedPosition(), 1);

  Drag({360, 640}, {0, 100});
  // Six rows of 100 in a window of 400 leave 200 to scroll, so a drag of 100 goes from 1, the top,
  // to about 0.5.
  EXPECT_LT(scroll->VerticalNormalizedPosition(), 0.6f);
  EXPECT_EQ(clicks, 0);
  // Pulled past its end it comes back.
  Drag({360, 500}, {0, 380});
  for (int i = 0; i < 120; ++i) Frame();
  EXPECT_NEAR(scroll->VerticalNormalizedPosition(), 0, 1e-3);
  scroll->SetVerticalNormalizedPosition(0.5f);
  EXPECT_NEAR(scroll->VerticalNormalizedPosition(), 0.5f, 1e-4);

  // At 0.5 the list is 100 further down, which puts row[0] just out of view, so it must be
  // scrolled back to the top to be pressed.
  EXPECT_EQ(PressObject(FindByPath("list/row[0]")), "");
  Frame();
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(scroll->VerticalNormalizedPosition(), 1);

  // The wheel is the list's while the pointer is over it, else it zooms.
  Input::Scroll({0, -1}, {360, 640});
  Frame();
  EXPECT_LT(scroll->VerticalNormalizedPosition(), 1);
  // The list used the wheel up, so nothing is left for others to read.
  EXPECT_EQ(Input::Wheel().y, 0);
  Input::Scroll({0, 1}, {10, 10});
  Frame();
  EXPECT_EQ(Input::Wheel().y, 1);
}

TEST_F(InputTest, TypesIntoAField) {
  auto* field = Make(R"(<Input size="400 60" characterLimit="5"/>)")->Get<InputField>();
  std::string log;
  field->onValueChanged.Add([&](const std::string& text) { log += text + ","; });
  field->onSubmit.Add([&](const std::string& text) { log += "!" + text; });
  EXPECT_EQ(PressObject(field->object), "");
  Input::Type("Jürgen");
  Frame();
  // The limit counts letters, not bytes: ü takes two bytes in UTF-8 and still five letters fit.
  EXPECT_EQ(field->text, "Jürge");
  Input::Key(SDLK_BACKSPACE);
  Input::Key(SDLK_HOME);
  Input::Key(SDLK_RIGHT);
  Input::Key(SDLK_DELETE);  // a letter of two bytes
  Frame();
  EXPECT_EQ(field->text, "Jrg");
  // The back key leaves the field and nothing else.
  Input::Key(SDLK_RETURN);
  Frame();
  // Typed text is told once, each deletion by itself, and moves of the caret not at all.
  EXPECT_EQ(log, "Jürge,Jürg,Jrg,!Jrg");
  EXPECT_FALSE(field->IsFocused());
  field->Focus();
  Input::Key(SDLK_ESCAPE);
  Frame();
  EXPECT_FALSE(field->IsFocused());
  // The field took the escape, so no back is left; the next one, with no field focused, can be
  // taken once.
  EXPECT_FALSE(Input::TakeBack());
  Input::Key(SDLK_ESCAPE);
  Input::Update();
  EXPECT_TRUE(Input::TakeBack());
  EXPECT_FALSE(Input::TakeBack());
}

// SDL gives finger places from 0 to 1 with y downwards, while the tests use pixels with y upwards.
SDL_Event Finger(SDL_EventType type, SDL_FingerID finger, glm::vec2 at) {
  SDL_Event event{};
  event.type = type;
  event.tfinger.fingerId = finger;
  event.tfinger.x = at.x / Screen::Width();
  event.tfinger.y = 1 - at.y / Screen::Height();
  return event;
}

// Editing and finished text lie in different members of the event, each a small fixed array, so
// the text must be short.
SDL_Event Typed(SDL_EventType type, const char* text) {
  SDL_Event event{};
  event.type = type;
  std::strcpy(type == SDL_TEXTINPUT ? event.text.text : event.edit.text, text);
  return event;
}

SDL_Event Pressed(SDL_Keycode key) {
  SDL_Event event{};
  event.type = SDL_KEYDOWN;
  event.key.keysym.sym = key;
  return event;
}

TEST_F(InputTest, TwoFingersPinchOutsideOfTheUiOnly) {
  Make(R"(<Button id="ok" with="Image" size="200 200"/>)");
  int clicks = 0;
  FindByPath("ok")->Get<Button>()->onClick.Add([&] { ++clicks; });
  // Returns the change of distance between the fingers in pixels: 100 apart and then 172 gives 72.
  // The finger ids are far from 0 and 1, so they can't serve as indexes.
  auto pinch = [&](glm::vec2 a, glm::vec2 b, glm::vec2 by) {
    Input::Handle(Finger(SDL_FINGERDOWN, 700, a));
    Input::Handle(Finger(SDL_FINGERDOWN, 900, b));
    Frame();
    EXPECT_EQ(Input::Touches().size(), 2u);
    Input::Handle(Finger(SDL_FINGERMOTION, 900, b + by));
    Frame();
    float told = Input::Pinch();
    Input::Handle(Finger(SDL_FINGERUP, 700, a));
    Input::Handle(Finger(SDL_FINGERUP, 900, b + by));
    Frame();
    Frame();
    EXPECT_TRUE(Input::Touches().empty());
    return told;
  };
  EXPECT_NEAR(pinch({100, 100}, {200, 100}, {72, 0}), 72, 0.1f);
  EXPECT_NEAR(pinch({100, 100}, {200, 100}, {-72, 0}), -72, 0.1f);
  EXPECT_EQ(clicks, 0);
  EXPECT_EQ(pinch({360, 640}, {200, 100}, {-72, 0}), 0);  // one finger presses the button
  EXPECT_EQ(clicks, 1);
}

TEST_F(InputTest, InputMethodsComposeLetters) {
  auto* field = Make(R"(<Input size="400 60"/>)")->Get<InputField>();
  auto shown = [&] { return field->textComponent->text; };
  auto send = [&](std::initializer_list<SDL_Event> events) {
    for (auto& event : events) Input::Handle(event);
    Frame();
  };
  int submitted = 0;
  field->onSubmit.Add([&](const std::string&) { ++submitted; });
  field->text = "가나";
  field->Focus();
  // The caret goes between the two letters, where the composed one must appear.
  send({Pressed(SDLK_LEFT), Typed(SDL_TEXTEDITING, "ㅎ")});
  send({Typed(SDL_TEXTEDITING, "하")});
  EXPECT_EQ(shown(), "가하나");
  EXPECT_EQ(field->text, "가나");                                 // not before it is finished
  send({Pressed(SDLK_BACKSPACE), Typed(SDL_TEXTEDITING, "ㅎ")});  // takes apart, deletes nothing
  EXPECT_EQ(shown(), "가ㅎ나");
  send({Typed(SDL_TEXTEDITING, "한")});
  // The key that ends it is told first, its letters later: they belong before the key.
  send({Pressed(SDLK_END), Typed(SDL_TEXTINPUT, "한"), Typed(SDL_TEXTEDITING, "")});
  EXPECT_EQ(field->text, "가한나");
  // END has moved the caret behind the last letter after all, so the mark lands there.
  send({Typed(SDL_TEXTINPUT, "!")});
  EXPECT_EQ(field->text, "가한나!");

  // A Japanese reading turns into other letters, in place of what was selected.
  field->SelectAll();
  send({Typed(SDL_TEXTEDITING, "とうきょう")});
  EXPECT_EQ(shown(), "とうきょう");
  send({Pressed(SDLK_RETURN)});  // chooses, and doesn't send the text
  EXPECT_EQ(submitted, 0);
  // Here the empty editing text comes before the finished one, the other way round than above;
  // both orders must work.
  send({Typed(SDL_TEXTEDITING, ""), Typed(SDL_TEXTINPUT, "東京")});
  EXPECT_EQ(field->text, "東京");
  send({Typed(SDL_TEXTEDITING, "え")});
  field->Unfocus();  // who taps elsewhere keeps what is seen
  EXPECT_EQ(field->text, "東京え");
}

TEST_F(InputTest, ALongTextSlidesWithItsCaret) {
  auto* field = Make(R"(<Input size="200 60"/>)")->Get<InputField>();
  Frame();
  field->Focus();
  Input::Type("a long text that no field of this size can hold");
  Frame();
  Frame();
  auto* text = field->textComponent.get();
  auto caretAt = [&] { return FindByPath("caret")->Get<RectTransform>()->WorldRect().Center().x; };
  const engine::Rect window = text->Rect()->Parent()->WorldRect();
  // The text is wider than the window, its parent, so it slides until the caret is at the edge.
  EXPECT_NEAR(caretAt(), window.max.x, 4);
  Input::Key(SDLK_HOME);
  Frame();
  Frame();
  EXPECT_NEAR(caretAt(), window.min.x, 4);
  // Pressing where the text was slid to puts the caret there.
  Input::Key(SDLK_END);
  Frame();
  Frame();
  Input::PointerDown({window.max.x - 1, window.Center().y});
  Input::PointerUp({window.max.x - 1, window.Center().y});
  Frame();
  // Deletes the d at the end, which shows where the press has put the caret.
  Input::Key(SDLK_BACKSPACE);
  Frame();
  EXPECT_EQ(field->text, "a long text that no field of this size can hol");
  field->SelectAll();
  Input::Type("ok");
  Frame();
  Frame();
  // A short text fits again, so the slide goes back to 0.
  EXPECT_EQ(text->Rect()->anchoredPosition.x, 0);
}

TEST_F(InputTest, SettingAWidgetsValueTellsNobody) {
  auto* box = Make(R"(<Node><Toggle id="a" with="Image" group="g" size="50 50"/>
      <Toggle id="b" with="Image" group="g" isOn="true" size="50 50" pos="100 0"/>
      <Dropdown id="d" with="Image" options="One|Two|Three" size="200 50" pos="0 200"/></Node>)");
  auto *a = box->Find("a")->Get<Toggle>(), *b = box->Find("b")->Get<Toggle>();
  int told = 0;
  a->onValueChanged.Add([&](bool) { ++told; });
  a->isOn = true;
  a->isOn = false;
  Frame();
  EXPECT_EQ(told, 0);
  PressObject(a->object);
  Frame();
  // b was on and goes off with the press, and a tells of it once.
  EXPECT_TRUE(a->isOn && !b->isOn && told == 1);
  PressObject(a->object);  // one of the group stays on
  Frame();
  EXPECT_TRUE(a->isOn);

  auto* dropdown = box->Find("d")->Get<Dropdown>();
  PressObject(dropdown->object);
  Frame();
  EXPECT_EQ(PressObject(FindByPath("dropdownList/item[2]")), "");
  Frame();
  EXPECT_EQ(dropdown->value, 2);
  Frame();
  EXPECT_FALSE(FindByPath("dropdownList"));
}

}  // namespace
