/*
 * Shows a choice and opens a list for it. A click builds the list from nothing under the nearest
 * canvas; pressing a row closes it and passes the row's index to Set, which notifies listeners.
 * Hide destroys the list, so changed options appear at the next Show. LateTick copies the current
 * option into the caption separately.
 */
#include "engine/ui/Dropdown.h"

#include <algorithm>

#include "engine/scene/World.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/template/UiClass.h"
#include "engine/ui/text/Text.h"

namespace engine {

UI_WIDGET(Dropdown, Selectable) {
  BIND_FIELDS(options, value, caption, itemPrefab, itemHeight, mostShown, onValueChanged)
}

void Dropdown::Set(int index) {
  // An index outside the options, or the current one, is dropped without an event.
  if (index < 0 || index >= int(options.size()) || index == value) return;
  value = index;
  onValueChanged(value);
}

void Dropdown::OnPointerClick(const PointerEvent&) {
  if (!IsInteractable()) return;
  if (IsShown())
    Hide();
  else
    Show();
}

void Dropdown::OnDisable() {
  // The list hangs under the canvas, not under this object, so it would stay open if it weren't
  // closed here.
  Hide();
  Selectable::OnDisable();
}

void Dropdown::Hide() {
  // `list_` is emptied before the destruction, so IsShown() is already false by then.
  if (list_) World::Destroy(std::exchange(list_, nullptr).get());
}

void Dropdown::Show() {
  if (IsShown() || options.empty()) return;
  // Over everything, with a sheet behind it that closes it when pressed.
  auto* canvas = object->GetInParents<Canvas>();
  auto* sheet = RectTransform::Create("dropdownList", canvas ? canvas->object : nullptr);
  list_ = sheet->object;
  sheet->object->Add<Canvas>()->sortOrder = 30000;
  sheet->object->Add<Image>();
  sheet->object->Add<Button>()->onClick.Add(this, [this] { Hide(); });

  Rect place = RectTransform::Of(object)->WorldRect();
  // The 16 is the window's margin of 8 above and below. Ten options with the defaults give 6 * 56
  // + 16 = 352.
  float height = itemHeight * float(std::min(int(options.size()), mostShown)) + 16;
  // Y grows upwards, so the list opens below if it fits above 0. At a height of 352, a lower edge
  // at 400 leaves 48 and it opens below; at 300 it opens above.
  bool below = place.min.y - height > 0;
  auto* panel = RectTransform::Create("panel", sheet->object);
  panel->SetAnchors({0, 0}, {0, 0});
  // Pivot 1 hangs the panel from the dropdown's lower edge, pivot 0 stands it on the upper one.
  panel->pivot = {0, below ? 1 : 0};
  panel->anchoredPosition = {place.min.x, below ? place.min.y : place.max.y};
  panel->sizeDelta = {place.Width(), height};
  panel->object->Add<Image>()->sprite = "row";

  auto* window = RectTransform::Create("window", panel->object);
  window->SetOffsetMin({8, 8});
  window->SetOffsetMax({-8, -8});
  window->object->Add<Mask>();
  auto* content = RectTransform::Create("content", window->object);
  // Tied to the window's top edge at full width, so that added rows extend it downwards.
  content->SetAnchors({0, 1}, {1, 1});
  content->pivot = {0.5f, 1};
  content->object->Add<VerticalLayout>();
  content->object->Add<ContentSizeFitter>();
  auto* scroll = window->object->Add<ScrollRect>();
  scroll->content = content;

  for (int i = 0; i < int(options.size()); ++i) {
    // With no prefab, or none that could be made, a plain row is built below. Only that one marks
    // the current value by colour; the others get alpha 0.
    GameObject* item = itemPrefab ? itemPrefab.Instantiate(content->object) : nullptr;
    if (!item) {
      item = RectTransform::Create("item", content->object)->object;
      auto* face = item->Add<Image>();
      face->sprite = "round";
      face->color = i == value ? Color::Hex(0xFFD66A) : Color::Hex(0xFFFFFF, 0);
      auto* label = RectTransform::Create("label", item)->object->Add<Text>();
      label->Rect()->SetOffsetMin({16, 0});
      label->Rect()->SetOffsetMax({-16, 0});
      label->color = Color::Hex(0x2B2140);
      label->bestFit = true;
    }
    item->name = "item[" + std::to_string(i) + "]";
    // Prefab rows are given this height too, which the panel's height counts on.
    item->GetOrAdd<LayoutElement>()->preferred.y = itemHeight;
    if (auto* label = item->GetInChildren<Text>(true)) label->text = options[size_t(i)];
    auto* button = item->GetOrAdd<Button>();
    button->pressedShift = 0;
    button->onClick.Add(this, [this, i] {
      // Closed first, so listeners of onValueChanged find the list gone and may open it again.
      Hide();
      Set(i);
    });
  }
  // Comes after the loop so that the layout counts all rows.
  LayoutGroup::Rebuild(sheet->object);
}

void Dropdown::LateTick() {
  // Copied each time because `value` and `options` can be changed directly, without Set. An index
  // out of range leaves the caption as it was.
  if (caption && value >= 0 && value < int(options.size())) caption->text = options[size_t(value)];
}

}  // namespace engine
