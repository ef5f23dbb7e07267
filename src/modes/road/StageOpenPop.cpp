#include "modes/road/StageOpenPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"

void StageOpenPop::ShowPop(const std::string& text, float seconds, bool isJump) {
  HidePop();               // the stage before may have been a short one
  if (HasPopup()) return;  // behind a result, for one
  auto* pop = GetInstantiateComponent<StageOpenPop>();
  if (!pop) return;
  instance = pop;
  pop->object->SetActive(true);
  pop->object->MakeFirst();  // below what asks for an answer
  pop->showing = true;
  pop->jumpObj->SetActive(isJump);
  LanguageManager::SetText(pop->messageText.get(), text);
  pop->StartRoutine(pop->Play(seconds));
}

void StageOpenPop::HidePop() {
  if (instance) Destroy(instance->object);
}

// In from the left, a while in the middle, out to the right.
Routine StageOpenPop::Play(float seconds) {
  constexpr float way = 0.3f, distance = 760;
  auto* group = popBody->object->GetOrAdd<CanvasGroup>();
  const float height = popBody->anchoredPosition.y;
  for (float at = 0; at < seconds; at += Clock::unscaledDelta) {
    const float in = std::max(0.0f, 1 - at / way), out = std::max(0.0f, 1 - (seconds - at) / way);
    popBody->anchoredPosition = {distance * (out * out * out - in * in * in), height};
    group->alpha = 1 - std::max(in, out);
    co_await NextFrame();
  }
  OnCompleteHide();
}

void StageOpenPop::OnClickSkip() {
  if (canClose) OnCompleteHide();
}

UI_CLASS(StageOpenPop, UEPopup) {
  BIND_FIELDS(messageText, jumpObj, canClose)
  BIND_HANDLERS(OnClickSkip)
}
