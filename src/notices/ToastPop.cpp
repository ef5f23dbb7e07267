/*
 * Shows short notices that unfold, stay a moment and fold up again. Each ShowPop fills in its
 * texts and then calls Play, which finds a free place and starts ShowHide. The texts must come
 * first, because Covers may compare them when the place is chosen.
 */
#include "notices/ToastPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/PopupLayer.h"

namespace {

// Only the height is scaled, so a toast opens at full width.
constexpr glm::vec3 kHidden{1, 0, 1}, kShown{1, 1, 1};

}  // namespace

void Toast::Play(Duration duration) {
  object->SetParent(PopupLayer::Of(PopupLayer::Toasts), false);
  // The first place that no other toast stands at.
  auto others = World::FindAll<Toast>();
  // Toasts that this one covers don't block a place. With A at 0 and B at 1, a second B skips 0
  // and lands on the old B at 1, while a new C goes to 2.
  while (std::any_of(others.begin(), others.end(), [&](Toast* other) {
    return other != this && other->place == place && !Covers(*other);
  }))
    ++place;
  // With a height of 60, place 2 lies 2 * (60 + 12) = 144 lower.
  popBody->anchoredPosition.y -= float(place) * (popBody->Size().y + 12);
  // The hold is 0.5 seconds for SHORT, 1 for NORMAL and 1.75 for LONG, without the 0.2 each for
  // opening and closing.
  StartRoutine(ShowHide(0.5f + 0.25f * float(duration)));
}

Routine Toast::ShowHide(float hold) {
  co_await ScaleTo(kHidden, kShown, 0.2f);
  OnCompleteShow();
  canClose = true;
  // Counts real time, as ScaleTo does with its unscaled delta, so a slowed or paused game clock
  // doesn't keep the toast up.
  co_await WaitRealSeconds{hold};
  co_await ScaleTo(kShown, kHidden, 0.2f);
  OnCompleteHide();
}

Routine Toast::ScaleTo(glm::vec3 from, glm::vec3 to, float seconds) {
  for (float elapsed = 0; elapsed < seconds;) {
    // Capped, so the last step has a ratio of exactly 1 and ends on `to` even after a long frame.
    elapsed = std::min(elapsed + Clock::unscaledDelta, seconds);
    popBody->object->SetLocalScale(from + (to - from) * (elapsed / seconds));
    co_await WaitEndOfFrame();
  }
}

void Toast::OnClickSkip() {
  if (!canClose) return;
  // Otherwise ShowHide would run on and call OnCompleteHide a second time.
  StopAllRoutines();
  OnCompleteHide();
}

bool ToastPop::Covers(const Toast& before) const {
  const auto* other = dynamic_cast<const ToastPop*>(&before);
  // Compares the text as shown, so two ids with the same wording count as one message.
  return other && other->messageText->text == messageText->text;
}

void ToastPop::ShowPop(const std::string& msg, Duration duration) {
  auto* pop = GetInstantiateComponent<ToastPop>();
  if (!pop) return;
  LanguageManager::SetText(pop->messageText.get(), msg);
  pop->Play(duration);
}

void ToastPop::ShowPop(LanguageID id, Duration duration) {
  ShowPop(LanguageManager::GetText(id), duration);
}

void ToastPop::ShowPop(int id, Duration duration) {
  ShowPop(static_cast<LanguageID>(id), duration);
}

bool ToastAttrPop::Covers(const Toast& before) const {
  // The type alone decides, so a newer change covers the older one whatever its numbers.
  return dynamic_cast<const ToastAttrPop*>(&before);
}

void ToastAttrPop::ShowPop(const BigInteger& prior, const BigInteger& current, Duration duration) {
  auto* pop = GetInstantiateComponent<ToastAttrPop>();
  if (!pop) return;
  bool rising = current > prior;
  pop->plusObj->SetActive(rising);
  pop->minusObj->SetActive(!rising);
  pop->gapText->color = rising ? pop->plusColor : pop->minusColor;
  LanguageManager::SetText(pop->messageText.get(), StringUtil::BigIntToShortString(current));
  // Subtracts the smaller from the larger, since the sign is written separately: from 100 to 80
  // the gap is 20, behind a minus.
  BigInteger gap = rising ? current - prior : prior - current;
  LanguageManager::SetText(pop->gapText.get(),
                           (rising ? "(+" : "(-") + StringUtil::BigIntToShortString(gap) + ")");
  pop->Play(duration);
}

UI_CLASS(Toast, UEPopup) { BIND_HANDLERS(OnClickSkip) }
UI_CLASS(ToastPop, Toast) { BIND_FIELDS(messageText) }
UI_CLASS(ToastAttrPop, Toast) {
  BIND_FIELDS(messageText, gapText, plusObj, minusObj, plusColor, minusColor)
}
