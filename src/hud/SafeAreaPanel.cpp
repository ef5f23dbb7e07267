/*
 * Stretches its object over the safe area, and does so again on any tick in which that area or the
 * room inside the parent has changed.
 */
#include "hud/SafeAreaPanel.h"

#include <algorithm>

#include "engine/app/Device.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Screen.h"
#include "engine/ui/template/UiClass.h"

void SafeAreaPanel::Tick() {
  if (!(fitted == SafeArea()) || fittedRoom != Room()) Fit();
}

glm::vec2 SafeAreaPanel::Room() const {
  const auto* rect = RectTransform::Of(object);
  const auto* parent = rect ? rect->Parent() : nullptr;
  return parent ? parent->Size() * (SafeArea().max - SafeArea().min) : glm::vec2(0);
}

void SafeAreaPanel::Fit() {
  fitted = SafeArea();
  fittedRoom = Room();
  auto* rect = RectTransform::Of(object);
  if (!rect) return;
  const float scale = fittedRoom.y > 0 ? std::min(1.0f, fittedRoom.y / Screen::kLeastHeight) : 1;
  rect->SetAnchors(fitted.min, fitted.max);
  // The panel is made larger by what the scale takes away: 800 units of room against a least
  // height of 1000 give a scale of 0.8, so 200 units are added and the 1000 shrink back to 800.
  rect->sizeDelta = fittedRoom / scale - fittedRoom;
  object->SetLocalScale(glm::vec3(scale));
}

UI_WIDGET(SafeAreaPanel, Component) {}
