/*
 * Keeps a list of the enabled canvases: OnEnable adds to it, OnDisable takes out, and Sorted puts
 * it in drawing order when somebody asks. Changes of sortOrder or of places in the scene therefore
 * need no notice.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/template/UiClass.h"

namespace engine {

UI_WIDGET(Canvas, Component) { BIND_FIELDS(sortOrder, blocksRaycasts) }

namespace {

std::vector<Canvas*> shown;

// Places among siblings, from the root down.
std::vector<int> PlaceInScene(const GameObject* object) {
  // Compared number by number: {0, 2} comes before {0, 2, 1}, so a canvas lies below those inside
  // it, and {0, 2, 1} before {0, 3}.
  std::vector<int> place;
  for (; object; object = object->Parent()) place.push_back(object->SiblingIndex());
  std::reverse(place.begin(), place.end());
  return place;
}

}  // namespace

Canvas* Canvas::Create(std::string name, int sortOrder) {
  auto* canvas = RectTransform::Create(std::move(name), nullptr)->object->Add<Canvas>();
  canvas->sortOrder = sortOrder;
  return canvas;
}

RectTransform* Canvas::Rect() const { return RectTransform::Of(object); }
// Goes by the direct parent alone: under a plain object without a RectTransform it is still a
// root.
bool Canvas::IsRoot() const { return !RectTransform::Of(object->Parent()); }

void Canvas::OnEnable() { shown.push_back(this); }
void Canvas::OnDisable() { std::erase(shown, this); }

const std::vector<Canvas*>& Canvas::Sorted() {
  auto before = [](const Canvas* a, const Canvas* b) {
    if (a->sortOrder != b->sortOrder) return a->sortOrder < b->sortOrder;
    return PlaceInScene(a->object) < PlaceInScene(b->object);
  };
  // The check saves the sort while the order holds. Callers get the live list, so enabling or
  // disabling a canvas while going through it upsets their loop.
  if (!std::is_sorted(shown.begin(), shown.end(), before))
    std::stable_sort(shown.begin(), shown.end(), before);
  return shown;
}

}  // namespace engine
