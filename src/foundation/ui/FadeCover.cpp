/*
 * Fills the widget's rectangle with its colour, the alpha multiplied by rendererAlpha.
 */
#include "foundation/ui/FadeCover.h"

#include "engine/engine.h"
#include "engine/ui/draw/Painter.h"
#include "engine/ui/template/UiClass.h"

void FadeCover::Paint(Painter& painter) {
  painter.Plain(Rect()->GetRect(), color.WithAlpha(color.a * rendererAlpha));
}

UI_WIDGET(FadeCover, Graphic) {}
