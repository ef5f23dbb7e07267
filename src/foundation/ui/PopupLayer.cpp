/*
 * Keeps one canvas for each layer in a static map and makes it on demand.
 */
#include "foundation/ui/PopupLayer.h"

#include <map>

#include "engine/engine.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"

GameObject* PopupLayer::Of(Layer layer) {
  static std::map<Layer, Ref<Canvas>> canvases;
  auto& canvas = canvases[layer];
  // The map outlives the scenes, so an entry whose canvas is gone or dying is replaced.
  if (!canvas || canvas->object->Dying()) {
    const char* name = layer == Dialogs   ? "PopupCanvas"
                       : layer == Gains   ? "GainCanvas"
                       : layer == Toasts  ? "ToastCanvas"
                       : layer == Loading ? "LoadingCanvas"
                                          : "TransitionCanvas";
    canvas = Canvas::Create(name, layer);
  }
  return canvas->object;
}

// Anything under the Loading canvas makes the answer false.
bool PopupLayer::TakeBack() { return Input::TakeBack() && Of(Loading)->Children().empty(); }
