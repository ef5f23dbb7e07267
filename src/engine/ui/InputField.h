#pragma once

#include "engine/json/Enum.h"
#include "engine/ui/Selectable.h"

namespace engine {

class Text;

ENUM(InputKind, int, Any, Integer, Name, Password)

// One line (or more) to type into.
class InputField : public Selectable, public DragHandler {
 public:
  std::string text;        // setting it tells nobody
  int characterLimit = 0;  // in letters; 0: none
  InputKind kind = InputKind::Any;
  bool multiLine = false;
  Ref<Text> textComponent, placeholder;
  Event<const std::string&> onValueChanged;
  Event<const std::string&> onSubmit;   // Enter
  Event<const std::string&> onEndEdit;  // Enter, or it lost the focus

  void Focus();  // opens the keyboard
  void Unfocus();
  bool IsFocused() const { return focused_ == this; }
  static InputField* Focused() { return focused_.get(); }
  void SelectAll();

  // Input sends these to the focused field.
  void TypeText(std::string_view typed);
  void TypeKey(int key, bool shift, bool control);
  void ShowComposition(std::string_view text);  // letters still being put together

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void OnDisable() override;
  void LateTick() override;

 private:
  void Replace(size_t from, size_t to, std::string_view with);
  void EraseSelection();
  static inline Ref<InputField> focused_;
  size_t caret_ = 0, anchor_ = 0;  // the selection lies between them
  std::string composition_;
  double caretTime_ = 0;
  Ref<GameObject> caretObject_, selectionObject_;
};

}  // namespace engine
