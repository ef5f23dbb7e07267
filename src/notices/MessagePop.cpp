/*
 * Builds the game's one question window and leads its two buttons to callbacks. Ask, AskToSpend
 * and Interrupt all go through ShowPop, which keeps the window in `instance`; a press then goes
 * through Answer, which acts and closes.
 */
#include "notices/MessagePop.h"

#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"

// While a window is showing, the caller gets that one back and its own text and callbacks are
// dropped. A result that isn't null therefore doesn't prove that `msg` is on the screen.
MessagePop* MessagePop::ShowPop(const std::string& msg, const NullableString& leftBtnText,
                                DelOnClickButton leftBtnCallback,
                                const NullableString& rightBtnText,
                                DelOnClickButton rightBtnCallback, bool canClose) {
  if (instance && instance->showing) return instance.get();
  auto* pop = GetInstantiateComponent<MessagePop>();
  if (!pop) return nullptr;
  instance = pop;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->titleText->object->Parent()->SetActive(false);  // the question says it
  LanguageManager::SetText(pop->messageText.get(), msg);
  // Null is what removes a button, so a notice with one button passes null on the right.
  pop->button1Object->SetActive(!leftBtnText.IsNull());
  pop->button2Object->SetActive(!rightBtnText.IsNull());
  // The only button is the thing to press.
  if (rightBtnText.IsNull()) pop->button1Object->Get<Image>()->sprite = "button_gold";
  LanguageManager::SetText(pop->button1Text.get(), leftBtnText);
  LanguageManager::SetText(pop->button2Text.get(), rightBtnText);
  pop->onClickButton1Callback = std::move(leftBtnCallback);
  pop->onClickButton2Callback = std::move(rightBtnCallback);
  // Set as a pair, so the background and the escape key agree on whether the window can be left
  // without a button.
  pop->canBackgroundClose = canClose;
  pop->denyEscapeKey = !canClose;
  return pop;
}

MessagePop* MessagePop::Interrupt(const std::string& msg, const NullableString& btnText,
                                  DelOnClickButton btnCallback, bool canClose) {
  // A window that interrupts stays: ShowPop then returns it and the new message is dropped.
  if (instance && instance->showing && !instance->interrupts) {
    // Cleared first, so that closing the old question doesn't set off what was to follow it. The
    // hide takes no time because ShowPop refuses while `showing` is still set.
    instance->SetOnCompleteHide({});
    instance->Hide(0);
  }
  auto* pop = ShowPop(msg, btnText, std::move(btnCallback), nullptr, {}, canClose);
  if (pop) pop->interrupts = true;
  return pop;
}

void MessagePop::Ask(const std::string& question, DelOnClickButton onYes) {
  ShowPop(question, LanguageManager::GetText(LanguageID::COMMON_NO), {},
          LanguageManager::GetText(LanguageID::COMMON_YES), std::move(onYes));
}
void MessagePop::Ask(LanguageID question, DelOnClickButton onYes) {
  Ask(LanguageManager::GetText(question), std::move(onYes));
}
void MessagePop::AskToSpend(std::int64_t jewels, DelOnClickButton onYes, LanguageID question) {
  // Ask would drop the question here, and the lines below would then write the price onto someone
  // else's window.
  if (instance && instance->showing) return;
  Ask(question, std::move(onYes));
  if (!instance) return;
  LanguageManager::SetText(
      instance->titleText.get(),
      LanguageManager::GetText(LanguageID::COMMON_JEWEL) + " x" + StringUtil::Grouped(jewels));
  // ShowPop switched the title off; the price is shown in it.
  instance->titleText->object->Parent()->SetActive(true);
}

void MessagePop::Answer(DelOnClickButton& callback) {
  PlayClick();
  // Taken out before it runs, so a second press while the window fades finds nothing to do.
  if (auto action = std::exchange(callback, {})) action();
  Hide(DEFAULT_TWEEN_DURATION, true);
}

UI_CLASS(MessagePop, UEPopup) {
  BIND_FIELDS(messageText, button1Text, button2Text, button1Object, button2Object)
  BIND_HANDLERS(OnClickButton1, OnClickButton2)
}
