/*
 * Start notes the labels and their sizes, and Tick measures again those whose width or words
 * changed, then gives labels of one template size a common smaller size.
 */
#include "foundation/ui/SameSizeLabels.h"

#include <algorithm>
#include <map>

#include "engine/ui/ui.h"

void SameSizeLabels::Start() {
  std::vector<Text*> found;
  object->CollectInChildren(found, true);
  for (Text* text : found) labels.push_back({text, text->fontSize});
}

void SameSizeLabels::Tick() {
  bool isNew = false;
  for (auto& [text, own, width, fits, words] : labels) {
    if (!text || !text->object->Active()) continue;
    const float room = RectTransform::Of(text->object)->Size().x;
    if (room == width && text->text == words) continue;
    width = room;
    words = text->text;
    // Measured at the template size, or an earlier shrinking would count again.
    text->fontSize = own;
    fits = text->DrawnSize();
    isNew = true;
  }
  if (!isNew) return;
  std::map<float, float> sizes;  // by the size in the template
  for (const auto& label : labels)
    if (label.fits > 0) {
      float& size = sizes.try_emplace(label.own, label.own).first->second;
      // With own size 30, leastSize 16 and fits of 30, 22 and 12, the shared size ends at 16; the
      // last label still takes its 12.
      size = std::max(std::min(size, label.fits), leastSize);
    }
  for (auto& label : labels)
    if (label.text && label.fits > 0) label.text->fontSize = std::min(label.fits, sizes[label.own]);
}

UI_WIDGET(SameSizeLabels, Component) { BIND_FIELDS(leastSize) }
