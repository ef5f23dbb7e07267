#include "hud/SafeAreaPanel.h"

#include "engine/app/Device.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/template/UiClass.h"

void SafeAreaPanel::Tick() {
  if (!(fitted == SafeArea())) Fit();
}

void SafeAreaPanel::Fit() {
  fitted = SafeArea();
  if (auto* rect = RectTransform::Of(object)) rect->SetAnchors(fitted.min, fitted.max);
}

UI_WIDGET(SafeAreaPanel, Component) {}
