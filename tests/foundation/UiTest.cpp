/*
 * Drives popups, lists, buttons and tweens on a real canvas, without a window. Objects are built
 * in code or from template text, and then time is advanced in small frames that run input, world,
 * layout and clean-up in turn. World, Clock and Input are global, so the fixture puts them back
 * around each test. Durations are checked through the number of frames, 0.05 seconds each unless a
 * test says otherwise.
 */
#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/ui/ui.h"
#include "foundation/tween/STweens.h"
#include "foundation/ui/UEButton.h"
#include "foundation/ui/UEListContainerWithHeader.h"
#include "foundation/ui/UEPopup.h"

namespace {

class UiTest : public testing::Test {
 protected:
  void SetUp() override {
    Clock::Reset();
    Input::Reset();
    canvas = Canvas::Create("Canvas", 0)->object;
  }
  void TearDown() override {
    World::Clear();
    Clock::Reset();
    Input::Reset();
  }
  // The order matters: input comes before the step that reacts to it, and the layout pass after
  // the step, so that it sees what the step has changed.
  static void Frames(int count, float delta = 0.05f) {
    for (int i = 0; i < count; ++i) {
      Input::Update();
      World::Step(delta);
      LayoutGroup::Pass();
      World::EndFrame();
    }
  }
  static void Back() {
    // The key goes in before the frame, whose Input::Update then handles it.
    Input::Key(27);
    Frames(1);
  }
  GameObject* canvas = nullptr;
};

struct Pop : UEPopup {};
// The empty overrides keep the base class from running its own OnEnable and OnDisable. Such a
// popup isn't reached by the back key, even when it was opened last.
struct UncountedPop : UEPopup {
  void OnEnable() override {}
  void OnDisable() override {}
};

class PopupTest : public UiTest {
 protected:
  template <class T = Pop>
  T* Open() {
    auto* pop = RectTransform::Create("pop", canvas)->object->Add<T>();
    // The body has to be set before Show, which animates its scale.
    pop->popBody = RectTransform::Create("body", pop->object);
    pop->Show();
    return pop;
  }
};

TEST_F(PopupTest, OpensAndClosesInUnscaledTime) {
  Clock::scale = 0;
  int closed = 0;
  // A Ref turns false once its object is destroyed, which the test asks at the end; a plain
  // pointer would dangle there.
  Ref<Pop> pop = Open();
  pop->SetOnCompleteHide([&] { ++closed; });
  EXPECT_EQ(pop->popBody->object->LocalScale(), glm::vec3(0));
  pop->OnClickDarkBackground();  // too early
  Frames(5);
  EXPECT_TRUE(pop->CompleteShow());
  EXPECT_EQ(pop->popBody->object->LocalScale(), glm::vec3(1));
  EXPECT_EQ(pop->popBody->object->Get<CanvasGroup>()->alpha, 1);
  // Both requests fall into the same closing animation, yet the callback may run just once.
  pop->OnClickDarkBackground();
  pop->OnClickClose();
  EXPECT_TRUE(UEPopup::HasPopup());
  Frames(4);
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(pop);
  EXPECT_FALSE(UEPopup::HasPopup());
}

TEST_F(PopupTest, BackClosesTheTopmostOnly) {
  Ref<Pop> a = Open(), b = Open(), c = Open();
  Ref<UncountedPop> overlay = Open<UncountedPop>();
  // Lets all four finish opening, since a popup that is still opening ignores attempts to close
  // it.
  Frames(6);
  // One from the middle goes first: the order of the others stays.
  b->Hide();
  Frames(4);
  ASSERT_FALSE(b);
  Back();
  EXPECT_FALSE(c->Showing());
  EXPECT_TRUE(a->Showing());
  Back();  // it is still on its way out
  EXPECT_TRUE(a->Showing());
  Frames(4);
  // The topmost popup refuses the key and also shields what lies below: the press is used up
  // without closing anything.
  a->denyEscapeKey = true;
  Back();
  EXPECT_TRUE(a->Showing());
  EXPECT_TRUE(overlay->Showing());
  a->denyEscapeKey = false;
  Back();
  EXPECT_FALSE(a->Showing());
  EXPECT_TRUE(overlay->Showing());
}

struct Cell : UEListComponent {};
struct ListOwner : Component {
  // The names must match the name attributes in the template, as the binding below fills the
  // fields by them.
  Ref<ScrollRect> scroll;
  Ref<UEListContainer> list;
  Prefab cellPrefab;
};
UI_CLASS(Cell, UEListComponent) {}
UI_CLASS(ListOwner, Component) { BIND_FIELDS(scroll, list, cellPrefab) }

TEST_F(UiTest, AListRecyclesItsCells) {
  auto* owner = Template::FromText(R"(
    <Node class="ListOwner" at="center" size="600 800">
      <ScrollRect name="scroll" content="list">
        <Node name="list" with="UEListContainer" at="top" size="600 800"/>
      </ScrollRect>
      <Prefab name="cellPrefab"><Node class="Cell" size="600 150"/></Prefab>
    </Node>)",
                                   canvas)
                    ->Get<ListOwner>();
  // Stops here if a name wasn't bound, before the pointers are used.
  ASSERT_TRUE(owner && owner->list && owner->scroll);
  std::vector<int> bound;
  owner->list->InitListData(owner->cellPrefab, 10000, 1, 20, owner->scroll.get(),
                            [&](int index, UEListComponent*) { bound.push_back(index); });
  auto* content = RectTransform::Of(owner->list->object);
  // 800 / 150 is 5.3, so six rows can be begun, and one more covers a row that is partly scrolled
  // out. The height is 10,000 * 150 plus the 20 given above, added once.
  EXPECT_EQ(owner->list->ItemCount(), 7);
  EXPECT_EQ(content->Size().y, 1500020);
  EXPECT_EQ(bound, (std::vector<int>{0, 1, 2, 3, 4, 5, 6}));
  Frames(2);

  bound.clear();
  content->anchoredPosition.y = 160;
  Frames(2);
  // Row 0 ends at 150 and has left the view at 160, so the window of seven cells now starts at 1
  // and is bound anew as a whole. At 290 row 1, which ends at 300, is still visible, and nothing
  // needs to be bound.
  EXPECT_EQ(bound, (std::vector<int>{1, 2, 3, 4, 5, 6, 7}));
  EXPECT_EQ(owner->list->ItemOf(3)->Rect()->anchoredPosition.y, -450);
  bound.clear();
  content->anchoredPosition.y = 290;
  Frames(2);
  EXPECT_TRUE(bound.empty());

  owner->list->CenterItem(9999);
  EXPECT_EQ(bound.back(), 9999);
  EXPECT_TRUE(owner->list->ItemOf(9999));

  // Fewer rows, several a line, of which the last isn't full.
  bound.clear();
  owner->list->InitListData(owner->cellPrefab, 10, 4, 0, owner->scroll.get(),
                            [&](int index, UEListComponent*) { bound.push_back(index); });
  // Ten items at four a line are three rows; the two free places in the last one aren't bound.
  // Their 450 fit into the 800 of the view, so scrolling is switched off.
  EXPECT_EQ(bound.size(), 10u);
  EXPECT_FALSE(owner->scroll->vertical);
  bound.clear();
  owner->list->RefreshAll(0);
  owner->list->RefreshAll();
  EXPECT_TRUE(bound.empty());
}

TEST_F(UiTest, AGroupedListFillsWholeLines) {
  auto* list = Template::FromText(R"(
    <ScrollRect at="center" size="400 300" content="content">
      <UEListContainerWithHeader id="content" at="top" size="400 300" countPerLine="4">
        <Prefab name="itemPrefab"><Node size="100 100"/></Prefab>
        <Prefab name="groupPrefab"><Node size="400 50"/></Prefab>
      </UEListContainerWithHeader>
    </ScrollRect>)",
                                  canvas)
                   ->GetInChildren<UEListContainerWithHeader>();
  ASSERT_TRUE(list && list->itemPrefab && list->groupPrefab);
  std::vector<std::pair<int, int>> bound;
  std::vector<float> headers;
  list->InitListData(
      {5, 0, 3}, [&](int group, int index, GameObject*) { bound.emplace_back(group, index); },
      [&](int, GameObject* header) {
        headers.push_back(RectTransform::Of(header)->anchoredPosition.y);
      });
  // Groups are filled up to whole lines of four: 5 becomes 8, 0 stays 0 and 3 becomes 4.
  EXPECT_EQ(list->Count(), 12);
  // The first group takes 50 for its header and two lines of 100, so the second header is at -250.
  // That group is empty and takes up just its header, which puts the third at -300.
  EXPECT_EQ(headers, (std::vector<float>{0, -250, -300}));
  ASSERT_EQ(bound.size(), 12u);
  // The filler places are bound too, with an index beyond the group's five items. A binder must
  // check the index before it reads its data.
  EXPECT_EQ(bound[7], std::make_pair(0, 7));
  EXPECT_EQ(bound[8], std::make_pair(2, 0));
}

TEST_F(UiTest, AButtonRepeatsWhileHeldAndForgetsWhenLeft) {
  auto* rect = RectTransform::Create("button", canvas);
  rect->object->Add<Image>();
  auto* button = rect->object->Add<UEButton>();
  button->reactionType = UEReactionType::Punch;
  int clicks = 0;
  button->onClick.Add([&] { ++clicks; });
  Frames(1);

  PointerEvent event;
  event.position = {360, 640};
  auto press = [&] { button->OnPointerEnter(event), button->OnPointerDown(event); };
  press();
  Frames(4);
  EXPECT_NEAR(rect->object->LocalScale().x, 1.1f, 1e-4);
  // Leaving comes before letting go, so the release isn't a click. ForceClick doesn't make it one
  // either.
  button->OnPointerExit(event);
  button->OnPointerUp(event);
  button->ForceClick();
  Frames(5);
  EXPECT_NEAR(rect->object->LocalScale().x, 1, 1e-4);
  EXPECT_EQ(clicks, 0);

  // A held button waits before it repeats: no click in the first half second, then several in the
  // next.
  button->useContinueClick = true;
  press();
  Frames(10);
  EXPECT_EQ(clicks, 0);
  Frames(10);
  EXPECT_GE(clicks, 5);
  EXPECT_LE(clicks, 9);

  // Whoever slides off the button buys nothing more, whatever the button looks like.
  button->reactionType = UEReactionType::None;
  button->OnPointerExit(event);
  clicks = 0;
  Frames(10);
  EXPECT_EQ(clicks, 0);
}

TEST_F(UiTest, AHeldButtonStopsBehindTheDialogThatItOpens) {
  auto* rect = RectTransform::Create("button", canvas);
  rect->object->Add<Image>();
  auto* button = rect->object->Add<UEButton>();
  button->useContinueClick = true;
  int clicks = 0;
  button->onClick.Add([&] {
    ++clicks;
    // Created later on the same canvas, the dialog lies over the button and takes the pointer away
    // from it.
    RectTransform::Create("dialog", canvas)->object->Add<Image>();
  });
  Frames(1);
  Input::PointerDown(rect->WorldRect().Center());
  // Two seconds are long enough for many repeats, so a single click shows that the covered button
  // has stopped.
  Frames(40);
  EXPECT_EQ(clicks, 1);
}

TEST_F(UiTest, ATweenFadesTellsAndStartsOthers) {
  auto* object = RectTransform::Create("panel", canvas)->object;
  auto* group = object->Add<CanvasGroup>();
  auto* fade = object->Add<STweenAlpha>();
  auto* slide = object->Add<STweenPositionX>();
  slide->duration = 0.1f;
  slide->start = 0, slide->end = 50;
  fade->duration = 0.2f;
  // The slide has no Begin of its own here and starts along with the fade.
  fade->beginWith = {slide};
  fade->inActiveOnComplete = true;
  int dropped = 0, done = 0;
  fade->AddOnComplete([&] { ++dropped; });
  // Set replaces the callbacks added so far, which is why the first one stays at 0.
  fade->SetOnComplete([&] { ++done; });
  fade->Begin(1, 0);
  EXPECT_EQ(group->alpha, 1);
  Frames(2);
  EXPECT_NEAR(group->alpha, 0.5f, 1e-5);
  EXPECT_EQ(RectTransform::Of(object)->anchoredPosition.x, 50);
  fade->Pause();
  // A pause keeps the time already run: half of the 0.2 seconds is left afterwards, and four
  // frames are more than enough for it.
  Frames(5);
  EXPECT_NEAR(group->alpha, 0.5f, 1e-5);
  fade->Resume();
  Frames(4);
  EXPECT_EQ(group->alpha, 0);
  EXPECT_EQ(done, 1);
  EXPECT_EQ(dropped, 0);
  EXPECT_FALSE(object->Active());
}

}  // namespace
