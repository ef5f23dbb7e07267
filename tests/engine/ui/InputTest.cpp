#include <SDL_keycode.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/engine.h"
#include "engine/input/Input.h"
#include "engine/input/Pick.h"
#include "engine/ui/ui.h"

using testing::Test;

namespace {

class InputTest : public Test {
 protected:
  void SetUp() override {
    World::Clear();
    Input::Reset();
    canvas = Canvas::Create("canvas", 0)->object;
  }
  void TearDown() override {
    World::Clear();
    Input::Reset();
  }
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
  EXPECT_EQ(log, "ab");
  // A button that destroys its own screen while it is pressed.
  row->Children()[0]->Get<Button>()->onClick.Add([&] { World::DestroyNow(row); });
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
  EXPECT_LT(scroll->VerticalNormalizedPosition(), 0.6f);
  EXPECT_EQ(clicks, 0);
  // Pulled past its end it comes back.
  Drag({360, 500}, {0, 380});
  for (int i = 0; i < 120; ++i) Frame();
  EXPECT_NEAR(scroll->VerticalNormalizedPosition(), 0, 1e-3);
  scroll->SetVerticalNormalizedPosition(0.5f);
  EXPECT_NEAR(scroll->VerticalNormalizedPosition(), 0.5f, 1e-4);

  EXPECT_EQ(PressObject(FindByPath("list/row[0]")), "");
  Frame();
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(scroll->VerticalNormalizedPosition(), 1);

  // The wheel is the list's while the pointer is over it, else it zooms.
  Input::Scroll({0, -1}, {360, 640});
  Frame();
  EXPECT_LT(scroll->VerticalNormalizedPosition(), 1);
  EXPECT_EQ(Input::Pinch(), 0);
  Input::Scroll({0, 1}, {10, 10});
  Frame();
  EXPECT_GT(Input::Pinch(), 0);
}

TEST_F(InputTest, TypesIntoAField) {
  auto* field = Make(R"(<Input size="400 60" characterLimit="5"/>)")->Get<InputField>();
  std::string log;
  field->onValueChanged.Add([&](const std::string& text) { log += text + ","; });
  field->onSubmit.Add([&](const std::string& text) { log += "!" + text; });
  EXPECT_EQ(PressObject(field->object), "");
  Input::Type("Jürgen");
  Frame();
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
  EXPECT_EQ(log, "Jürge,Jürg,Jrg,!Jrg");
  EXPECT_FALSE(field->IsFocused());
  field->Focus();
  Input::Key(SDLK_ESCAPE);
  Frame();
  EXPECT_FALSE(field->IsFocused());
  EXPECT_FALSE(Input::BackPressed());
  Input::Key(SDLK_ESCAPE);
  Input::Update();
  EXPECT_TRUE(Input::TakeBack());
  EXPECT_FALSE(Input::BackPressed());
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
