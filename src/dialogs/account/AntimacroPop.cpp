/*
 * Shows a three-digit number and collects the digits tapped by the player until there are as many.
 * Half a second after the last one they are compared: a match calls onComplete and closes, a
 * mismatch empties the input while the number stays the same.
 */
#include "dialogs/account/AntimacroPop.h"

#include "engine/math/Random.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"

namespace {

constexpr size_t kDigits = 3;

}  // namespace

AntimacroPop* AntimacroPop::ShowPop(std::function<void(bool)> onComplete) {
  auto* pop = GetInstantiateComponent<AntimacroPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->onComplete = std::move(onComplete);
  const std::string number = std::to_string(Random::Range(0, 1000));
  // Pads with zeros, so 7 becomes "007". The number must not have more than kDigits digits, or the
  // unsigned subtraction would wrap.
  pop->numText->text = std::string(kDigits - number.size(), '0') + number;
  pop->inputText->text.clear();
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

void AntimacroPop::OnClickNumber(int number) {
  PlayClick();
  if (inputStr.size() == kDigits) return;  // being checked
  inputStr += char('0' + number);
  inputText->text = inputStr;
  if (inputStr.size() == kDigits) Run::After(0.5f, Guard(this, [this] { HandleInput(); }));
}

void AntimacroPop::HandleInput() {
  if (inputStr == numText->text) {
    if (onComplete) onComplete(true);
    return Hide(DEFAULT_TWEEN_DURATION, true);
  }
  // Emptying inputStr also lets OnClickNumber take digits again.
  inputStr.clear();
  inputText->text.clear();
}

UI_CLASS(AntimacroPop, UEPopup) {
  BIND_FIELDS(numText, inputText)
  BIND_HANDLERS(OnClickNumber)
}
