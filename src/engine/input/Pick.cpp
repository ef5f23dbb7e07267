/*
 * Answers which object lies under a point, which one a path of names means, and whether a press on
 * it would do anything. Points are tested from the last drawn to the first, within the limits that
 * groups and masks set. PressObject builds on this: it scrolls the object into view, checks with
 * PickAt where a press would land, and queues it with Input, so the widgets hear of it only at the
 * next Update.
 */
#include "engine/input/Pick.h"

#include <algorithm>
#include <cstdlib>
#include <vector>

#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/draw/Graphic.h"

namespace engine {

namespace {

// The last drawn is asked first.
GameObject* PickBelow(const RectTransform* rect, glm::vec2 at) {
  auto& parts = rect->GetParts();
  // A group that lets pointers through takes everything below it along.
  if (parts.group && !parts.group->blocksRaycasts) return nullptr;
  // Outside of the mask's window the children are skipped, but the object's own graphic is still
  // tested below.
  bool masked = parts.mask && parts.mask->Running() && !parts.mask->Window().Contains(at);
  auto& children = rect->object->Children();
  for (size_t i = children.size(); !masked && i-- > 0;) {
    if (!children[i]->ActiveSelf()) continue;
    auto* child = RectTransform::Of(children[i]);
    // PickAt asks a canvas by its own place in the order.
    if (!child || child->GetParts().canvas) continue;
    if (auto* hit = PickBelow(child, at)) return hit;
  }
  bool solid = parts.graphic && parts.graphic->Running() && parts.graphic->raycastTarget;
  return solid && parts.graphic->Contains(at) ? rect->object : nullptr;
}

// Above a canvas that stands inside another one.
bool LetsThrough(const GameObject* object, glm::vec2 at) {
  // PickBelow starts at the inner canvas and can't see the groups and masks above it.
  for (auto* rect = RectTransform::Of(object); rect; rect = rect->Parent())
    if (auto* group = rect->GetParts().group; group && !group->blocksRaycasts) return false;
  return Mask::ClipOf(object).Contains(at);
}

bool IsBelow(const GameObject* object, const GameObject* above) {
  for (; object; object = object->Parent())
    if (object == above) return true;
  return false;
}

void Collect(GameObject* from, std::string_view name, std::vector<GameObject*>& into) {
  if (from->name == name) into.push_back(from);
  for (auto* child : from->Children()) Collect(child, name, into);
}

// Those of that name below, in order, shown ones first; "row[2]" is also the third shown "row".
std::vector<GameObject*> Matches(const std::vector<GameObject*>& from, std::string_view name) {
  std::vector<GameObject*> found;
  for (auto* object : from) Collect(object, name, found);
  // The whole name is tried first, so an object really called "row[2]" wins; else the 2 counts
  // from 0 among the shown ones. A number past the end finds nothing.
  size_t bracket = name.find('[');
  if (found.empty() && bracket != name.npos) {
    std::vector<GameObject*> all;
    for (auto* object : from) Collect(object, name.substr(0, bracket), all);
    std::erase_if(all, [](auto* object) { return !object->Active(); });
    auto index = size_t(std::atoi(std::string(name.substr(bracket + 1)).c_str()));
    if (index < all.size()) found.push_back(all[index]);
  }
  std::stable_partition(found.begin(), found.end(), [](auto* object) { return object->Active(); });
  return found;
}

GameObject* FindFrom(const std::vector<GameObject*>& from, std::string_view path) {
  size_t slash = path.find('/');
  auto matches = Matches(from, path.substr(0, slash));
  if (slash == path.npos) return matches.empty() ? nullptr : matches[0];
  // Goes on to the next match when the rest of the path isn't below this one, so an earlier "tab"
  // without the wanted button doesn't end the search.
  for (auto* match : matches)
    if (auto* found = FindFrom(match->Children(), path.substr(slash + 1))) return found;
  return nullptr;
}

}  // namespace

GameObject* PickAt(glm::vec2 at) {
  auto& canvases = Canvas::Sorted();
  for (size_t i = canvases.size(); i-- > 0;) {
    auto* canvas = canvases[i];
    if (!canvas->blocksRaycasts || !canvas->Rect()) continue;
    if (!canvas->IsRoot() && !LetsThrough(canvas->object->Parent(), at)) continue;
    if (auto* hit = PickBelow(canvas->Rect(), at)) return hit;
  }
  return nullptr;
}

GameObject* FindByPath(std::string_view path) {
  std::vector<GameObject*> from;
  auto& canvases = Canvas::Sorted();
  for (size_t i = canvases.size(); i-- > 0;)
    if (canvases[i]->IsRoot()) from.push_back(canvases[i]->object);
  auto* shown = FindFrom(from, path);
  if (shown && shown->Active()) return shown;
  auto* any = FindFrom(World::Roots(), path);
  // A hidden find on a canvas gives way to a shown one anywhere in the world, and is given back
  // only if there is none.
  return any && (any->Active() || !shown) ? any : shown;
}

namespace {

// The middle of what can be seen of it.
std::string PlaceToPress(GameObject* object, glm::vec2& at) {
  if (!object) return "there is no such object";
  for (auto* node = object; node; node = node->Parent())
    if (!node->ActiveSelf())
      return object->name + " is hidden" + (node == object ? "" : ", as " + node->name + " is");
  auto* rect = RectTransform::Of(object);
  if (!rect) return object->name + " is no widget";
  if (CanvasGroup::AlphaOf(object) < 0.05f) return object->name + " is faded out";
  // A button 100 wide with 40 cut off by a mask is pressed in the middle of the other 60.
  Rect seen = rect->WorldRect().Common(Mask::ClipOf(object));
  if (seen.Width() < 1 || seen.Height() < 1) return object->name + " is outside of what is shown";
  at = seen.Center();
  auto* hit = PickAt(at);
  if (!hit) return object->name + " lets pointers through";
  // A hit on a child, such as a label, or on a parent is no cover, as the handler is searched
  // upwards from it.
  if (!IsBelow(hit, object) && !IsBelow(object, hit))
    return object->name + " is covered by " + hit->Path();
  // The nearest running handler is the one that Pointers would press, so its state decides.
  for (auto* node = hit; node; node = node->Parent())
    for (auto* component : node->Components())
      if (component->Running() && dynamic_cast<PointerHandler*>(component)) {
        auto* selectable = dynamic_cast<Selectable*>(component);
        return selectable && !selectable->IsInteractable() ? node->name + " is off" : "";
      }
  return "nothing happens when " + object->name + " is pressed";
}

}  // namespace

std::string WhyNotPressable(GameObject* object) {
  glm::vec2 at;
  return PlaceToPress(object, at);
}

std::string PressObject(GameObject* object) {
  if (object && object->Active())
    if (auto* rect = RectTransform::Of(object))
      for (auto* scroll = object->GetInParents<ScrollRect>(); scroll;
           scroll = scroll->object->Parent() ? scroll->object->Parent()->GetInParents<ScrollRect>()
                                             : nullptr)
        if (scroll->object != object) scroll->Reveal(rect);
  // Worked out after the scrolling, which may have moved the object.
  glm::vec2 at;
  std::string why = PlaceToPress(object, at);
  if (!why.empty()) return why;
  Input::PointerDown(at);
  Input::PointerUp(at);
  return "";
}

}  // namespace engine
