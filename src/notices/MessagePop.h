#pragma once

#include "data/spec/LanguageID.h"
#include "engine/json/Nullable.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}

// The one question or notice of the whole game. One is open at a time: what is asked meanwhile is
// dropped.
class MessagePop : public UEPopup {
 public:
  using DelOnClickButton = std::function<void()>;

  static MessagePop* Instance() { return instance.get(); }
  // The left button declines, the right one confirms; one without a text isn't shown. Where
  // `canClose` is false only a button closes it.
  static MessagePop* ShowPop(const std::string& msg, const NullableString& leftBtnText,
                             DelOnClickButton leftBtnCallback,
                             const NullableString& rightBtnText = nullptr,
                             DelOnClickButton rightBtnCallback = {}, bool canClose = true);

  // What the game can't go on without: an open question is closed unanswered and makes room.
  static MessagePop* Interrupt(const std::string& msg, const NullableString& btnText,
                               DelOnClickButton btnCallback, bool canClose = false);

  // No or yes; only a yes does something.
  static void Ask(const std::string& question, DelOnClickButton onYes);
  static void Ask(LanguageID question, DelOnClickButton onYes);
  static void AskToSpend(std::int64_t jewels, DelOnClickButton onYes,  // says how many
                         LanguageID question = LanguageID::MSG_USE_DIA);

  void OnClickButton1() { Answer(onClickButton1Callback); }
  void OnClickButton2() { Answer(onClickButton2Callback); }

  Ref<Text> messageText, button1Text, button2Text;
  Ref<GameObject> button1Object, button2Object;

 private:
  void Answer(DelOnClickButton& callback);

  DelOnClickButton onClickButton1Callback, onClickButton2Callback;
  bool interrupts = false;  // then it isn't interrupted itself
  static inline Ref<MessagePop> instance;
};
