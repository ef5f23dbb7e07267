/*
 * Works out a node's anchors, pivot, position and size from the common attributes. Place first
 * reads the plain values, then the words of `at`, and then settles each axis by itself: either the
 * node sits at a point of its parent or it stretches along it. Anchors and a pivot told outright
 * come last, because they change what was derived.
 */
#include <algorithm>

#include "engine/ui/template/RecipeCompiler.h"

namespace engine::recipe {

bool Compiler::Numbers(const Attribute& attribute, float* numbers, int count) {
  if (NumbersFromText(attribute.value, numbers, count)) return true;
  Error(attribute.where, attribute.name + "=\"" + attribute.value + "\" wants " +
                             std::to_string(count) + (count == 1 ? " number" : " numbers"));
  return false;
}

void Compiler::Place(Recipe::Node& node, const std::vector<Attribute>& attributes) {
  bool placed = false, filled = false, sides[2] = {false, false};
  // Both parts of -1 mean that no pivot was told.
  glm::vec2 part(0.5f), anchors[2], pivot(-1);
  glm::vec4 margin(0);
  bool ownAnchors[2] = {false, false};
  for (auto& a : attributes) {
    if (a.name == "pos") {
      placed = Numbers(a, &node.position.x, 2);
    } else if (a.name == "size") {
      placed = Numbers(a, &node.size.x, 2);
    } else if (a.name == "pivot") {
      Numbers(a, &pivot.x, 2);
    } else if (a.name == "anchorMin") {
      ownAnchors[0] = Numbers(a, &anchors[0].x, 2);
    } else if (a.name == "anchorMax") {
      ownAnchors[1] = Numbers(a, &anchors[1].x, 2);
    } else if (a.name == "margin") {
      Numbers(a, &margin.x, 4);
    } else if (a.name == "scale") {
      Numbers(a, &node.scale.x, a.value.find(' ') == a.value.npos ? 3 : 2);
    } else if (a.name == "rotation") {
      Numbers(a, &node.rotation.z, 1);
    } else if (a.name == "flex") {
      Numbers(a, &node.flex, 1);
    } else if (a.name == "alpha") {
      float alpha = 1;
      // Set only when it was read, since having an alpha at all matters to Misfit.
      if (Numbers(a, &alpha, 1)) node.alpha = alpha;
    } else if (a.name == "layer") {
      node.layer = std::atoi(a.value.c_str());
    } else if (a.name == "active") {
      node.active = a.value != "false" && a.value != "0";
    } else if (a.name == "id") {
      // Names the object without binding it to a field; a `name` is applied later and replaces it.
      node.name = a.value;
    }
  }
  // A loop of its own, so that width and height win over size in whatever order they are written.
  for (auto& a : attributes)  // they go before size
    if (a.name == "width" || a.name == "height")
      placed = Numbers(a, a.name == "width" ? &node.size.x : &node.size.y, 1);
  const Attribute* at = nullptr;
  for (auto& a : attributes)
    if (a.name == "at") at = &a;
  for (size_t start = 0; at && start < at->value.size();) {
    size_t end = std::min(at->value.find(' ', start), at->value.size());
    auto word = at->value.substr(start, end - start);
    start = end + 1;
    if (word == "fill")
      filled = true;
    else if (word == "left" || word == "right")
      part.x = word == "right", sides[0] = true;
    else if (word == "top" || word == "bottom")
      part.y = word == "top", sides[1] = true;
    else if (word != "center" && !word.empty())
      Error(at->where, "at=\"" + at->value + "\": " + word +
                           " is none of center, top, bottom, left, right, fill");
  }
  // With neither a place nor a size told, the node fills its parent.
  if (!at && !placed) filled = true;
  // A side word takes its axis out of the filling: at="left fill" keeps to the left and stretches
  // only in height.
  bool stretched[2] = {filled && !sides[0], filled && !sides[1]};
  node.anchorMin = node.anchorMax = node.pivot = part;
  for (int axis = 0; axis < 2; ++axis) {
    if (!stretched[axis]) {  // along a side the margin keeps it away from there
      // The margin is left, top, right, bottom, and y grows upward, so near is left or bottom. At
      // the right a margin of 10 moves the node by -10.
      float near = axis ? margin.w : margin.x, far = axis ? margin.y : margin.z;
      if (sides[axis]) node.position[axis] += part[axis] == 0 ? near : -far;
      continue;
    }
    node.anchorMin[axis] = 0, node.anchorMax[axis] = 1, node.pivot[axis] = 0.5f;
    float before = axis ? margin.w : margin.x, after = axis ? margin.y : margin.z;
    // Replaces a size told for this axis. Margins of 10 left and 30 right give a size of -40 and
    // move the centre by -10.
    node.size[axis] = -before - after;
    node.position[axis] += (before - after) / 2;
  }
  if (ownAnchors[0]) node.anchorMin = anchors[0];
  if (ownAnchors[1]) node.anchorMax = anchors[1];
  if (pivot != glm::vec2(-1)) {
    // The place stays as it was told for `at` where the object fills.
    for (int axis = 0; axis < 2; ++axis)
      if (stretched[axis]) node.position[axis] += (pivot[axis] - 0.5f) * node.size[axis];
    node.pivot = pivot;
  }
}

}  // namespace engine::recipe
