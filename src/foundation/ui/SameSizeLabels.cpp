#include "foundation/ui/SameSizeLabels.h"

#include <algorithm>

#include "engine/ui/ui.h"

void SameSizeLabels::Start() {
  std::vector<Text*> found;
  object->CollectInChildren(found, true);
  for (Text* text : found) labels.push_back({text, text->fontSize});
}

void SameSizeLabels::Tick() {
  bool isNew = false;
  for (auto& [text, own, width, fits] : labels) {
    if (!text || !text->object->Active()) continue;
    const float room = RectTransform::Of(text->object)->Size().x;
    if (room == width) continue;
    width = room;
    text->fontSize = own;
    fits = text->DrawnSize();
    isNew = true;
  }
  if (!isNew) return;
  float size = 1000;
  for (const auto& label : labels)
    if (label.fits > 0) size = std::min(size, label.fits);
  size = std::max(size, leastSize);
  for (auto& label : labels)
    if (label.text && label.fits > 0) label.text->fontSize = std::min(label.fits, size);
}

UI_WIDGET(SameSizeLabels, Component) { BIND_FIELDS(leastSize) }
