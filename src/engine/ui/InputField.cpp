/*
 * Turns typed text, keys and pointer events into edits of one UTF-8 string and shows it with
 * caret, selection and underlined composition. A single static reference holds the focused field,
 * so focusing one field ends the editing of another. Typing, pasting and erasing all end in
 * Replace, which moves the caret and fires onValueChanged. caret_ and anchor_ are byte offsets
 * into text; as text may be set from outside, they are clamped again before use. LateTick derives
 * what is seen from this state and leaves text itself alone.
 */
#include "engine/ui/InputField.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/render/Gpu.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Screen.h"
#include "engine/ui/template/UiClass.h"
#include "engine/ui/text/Font.h"
#include "engine/ui/text/Text.h"

namespace engine {

UI_WIDGET(InputField, Selectable) {
  BIND_FIELDS(text, characterLimit, kind, multiLine, textComponent, placeholder, onValueChanged,
              onSubmit, onEndEdit)
}

namespace {

// Counts letters, not bytes: in UTF-8 each byte after a letter's first has the form 10xxxxxx and
// is skipped, so the two bytes of "é" count once.
size_t Letters(std::string_view text) {
  return size_t(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; }));
}
// Finds the start of the letter that ends at `at`. In "aé" with at = 3 it passes byte 2, stops at
// the first byte of "é" and returns 1; 0 stays 0.
size_t Before(const std::string& text, size_t at) {
  while (at > 0 && (text[--at] & 0xC0) == 0x80) {
  }
  return at;
}
// The counterpart of Before: steps over one first byte and what belongs to it, and stays at the
// end of the text.
size_t Behind(const std::string& text, size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && (text[at] & 0xC0) == 0x80) ++at;
  return at;
}

// A window of the text's own size, for the text to slide behind.
void PutBehindWindow(RectTransform* text) {
  auto* field = text->Parent();
  // LateTick calls this again and again; a parent that carries a mask means the window is already
  // there.
  if (!field || field->GetParts().mask) return;
  auto* window = RectTransform::Create("window", field->object);
  window->SetAnchors(text->anchorMin, text->anchorMax);
  window->pivot = text->pivot;
  window->anchoredPosition = text->anchoredPosition;
  window->sizeDelta = text->sizeDelta;
  // The window takes the text's place among its siblings, which keeps the drawing order.
  window->object->SetSiblingIndex(text->object->SiblingIndex());
  window->object->Add<Mask>();
  text->object->SetParent(window->object, false);
  text->Fill();
}

// Slides a text that is longer than its window so that the caret is seen, and no room is left
// empty beside it.
void Slide(Text* text, size_t caret, bool focused) {
  auto* rect = text->Rect();
  const float room = rect->Size().x, from = text->CaretPosition(0).x;
  const float to = text->CaretPosition(text->text.size()).x + 3;  // the caret stands behind it
  float& x = rect->anchoredPosition.x;
  if (!focused || text->wrap || to - from <= room) {
    x = 0;
    return;
  }
  const float at = text->CaretPosition(caret).x;
  // The first clamp keeps the caret inside the window, the second closes gaps at either end. With
  // room 100, a text 250 wide and the caret at its end, `to` is 253: x goes from 0 to -153, and
  // the caret stands at 97, with its 3 units still visible.
  x = std::clamp(x, -at, room - at - 3);
  x = std::clamp(x, room - to, -from);
}

// Where the list of an input method may open, in the window's own measure.
void TellPlace(const Rect& place) {
  int width = 0, height = 0;
  if (auto* window = Gpu::Window()) SDL_GetWindowSize(window, &width, &height);
  // Interface units become pixels by the scale, then window units by the ratio of window to
  // drawing size, which differ on dense displays.
  const glm::vec2 unit = Screen::Scale() * glm::vec2(width, height) / glm::vec2(Gpu::Size());
  const float left = float(Screen::Viewport().x) / Screen::Scale() + place.min.x;
  // SDL measures from the top, the interface from the bottom, so the upper edge is the height less
  // max.y.
  SDL_Rect at{int(left * unit.x), int((Screen::Height() - place.max.y) * unit.y),
              int(place.Width() * unit.x), int(place.Height() * unit.y)};
  SDL_SetTextInputRect(&at);
}

}  // namespace

void InputField::Focus() {
  if (focused_ == this || !IsInteractable()) return;
  // The old field ends first, while it still counts as focused; otherwise its Unfocus would return
  // early and onEndEdit would not fire.
  if (focused_) focused_->Unfocus();
  focused_ = this;
  caret_ = anchor_ = text.size();
  caretTime_ = Clock::unscaledTime;
  if (!Gpu::Headless()) SDL_StartTextInput();
}

void InputField::Unfocus() {
  if (focused_ != this) return;
  // TypeText clears composition_ before it reads its argument, so it must get a copy.
  if (!composition_.empty()) TypeText(std::string(composition_));  // what was seen stays
  // Cleared before the event: a handler that calls Unfocus again finds nothing to do, and
  // onEndEdit fires once.
  focused_ = nullptr;
  if (!Gpu::Headless()) SDL_StopTextInput();
  onEndEdit(text);
}

void InputField::SelectAll() { anchor_ = 0, caret_ = text.size(); }

// Swaps the bytes from `from` to `to` for `with` and collapses the selection behind them. Offsets
// past the end are pulled in, and an edit that leaves the text as it was fires no event.
void InputField::Replace(size_t from, size_t to, std::string_view with) {
  from = std::min(from, text.size()), to = std::clamp(to, from, text.size());
  std::string before = text;
  text.replace(from, to - from, with);
  caret_ = anchor_ = from + with.size();
  caretTime_ = Clock::unscaledTime;
  if (text != before) onValueChanged(text);
}

void InputField::EraseSelection() {
  if (caret_ != anchor_) Replace(std::min(caret_, anchor_), std::max(caret_, anchor_), "");
}

void InputField::TypeText(std::string_view typed) {
  composition_.clear();
  size_t from = std::min({caret_, anchor_, text.size()});
  size_t to = std::min(std::max(caret_, anchor_), text.size());
  // Only letters outside the selection count against the limit, since the selection is about to
  // go: with "hello", "ll" selected and a limit of 5, two letters may come in.
  size_t letters = Letters(text) - Letters(std::string_view(text).substr(from, to - from));
  std::string taken;
  for (size_t at = 0; at < typed.size();) {
    size_t start = at;
    char32_t letter = NextLetter(typed, at);
    if (letter < ' ' && !(multiLine && letter == '\n')) continue;
    bool digit = letter >= '0' && letter <= '9';
    // A minus is taken only as the very first character, so it needs a caret or selection at 0 and
    // nothing taken before it.
    if (kind == InputKind::Integer && !digit && !(letter == '-' && from == 0 && taken.empty()))
      continue;
    if (kind == InputKind::Name && (letter == '<' || letter == '>')) continue;
    if (characterLimit > 0 && int(letters) >= characterLimit) break;
    taken += typed.substr(start, at - start);
    ++letters;
  }
  // A selection is replaced even when no typed letter was taken; without one, an empty result
  // changes nothing.
  if (!taken.empty() || from != to) Replace(from, to, taken);
}

void InputField::TypeKey(int key, bool shift, bool control) {
  caret_ = std::min(caret_, text.size());
  anchor_ = std::min(anchor_, text.size());
  // With shift the anchor stays behind, and the stretch between it and the caret becomes the
  // selection.
  auto go = [&](size_t to) {
    caret_ = to;
    if (!shift) anchor_ = to;
    caretTime_ = Clock::unscaledTime;
  };
  size_t low = std::min(caret_, anchor_), high = std::max(caret_, anchor_);
  bool selected = low != high;
  switch (key) {
    case SDLK_LEFT:
      // Without shift, an arrow first collapses a selection to its near end instead of moving on
      // by a letter.
      return go(selected && !shift ? low : control ? 0 : Before(text, caret_));
    case SDLK_RIGHT:
      return go(selected && !shift ? high : control ? text.size() : Behind(text, caret_));
    case SDLK_HOME:
    case SDLK_UP:
      return go(0);
    case SDLK_END:
    case SDLK_DOWN:
      return go(text.size());
    case SDLK_BACKSPACE:
      return selected ? EraseSelection() : Replace(Before(text, caret_), caret_, "");
    case SDLK_DELETE:
      return selected ? EraseSelection() : Replace(caret_, Behind(text, caret_), "");
    case SDLK_RETURN:
    case SDLK_KP_ENTER: {
      if (multiLine && !control) return TypeText("\n");
      // A submit handler may destroy this field, so the reference is asked before any member is
      // touched again.
      Ref<InputField> alive(this);
      onSubmit(text);
      if (alive) Unfocus();
      return;
    }
    case SDLK_a:
      if (control) SelectAll();
      return;
    case SDLK_c:
    case SDLK_x:
      if (!control || !selected || kind == InputKind::Password) return;
      SDL_SetClipboardText(text.substr(low, high - low).c_str());
      if (key == SDLK_x) EraseSelection();
      return;
    case SDLK_INSERT:
    case SDLK_v:
      if (key == SDLK_v ? !control : !shift) return;
      if (char* pasted = SDL_GetClipboardText()) {
        TypeText(pasted);
        SDL_free(pasted);
      }
      return;
    default:
      return;
  }
}

void InputField::ShowComposition(std::string_view composed) {
  if (!composed.empty()) EraseSelection();  // as typing would
  composition_ = composed;
}

void InputField::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!IsInteractable()) return;
  // A newly focused field puts the caret at the end; the pressed place overrides that below.
  // Passwords keep it there, because the shown dots have other byte offsets than the text.
  Focus();
  if (!textComponent || kind == InputKind::Password) return;
  auto* rect = textComponent->Rect();
  caret_ = anchor_ = std::min(
      textComponent->CaretAt(rect->ToLocal(event.position) - rect->GetRect().min), text.size());
}

void InputField::OnPointerClick(const PointerEvent&) {}

void InputField::OnDrag(const PointerEvent& event) {
  if (!IsFocused() || !textComponent || kind == InputKind::Password) return;
  auto* rect = textComponent->Rect();
  // Only the caret follows the pointer; the anchor stays where the press put it, which makes the
  // selection.
  caret_ = std::min(textComponent->CaretAt(rect->ToLocal(event.position) - rect->GetRect().min),
                    text.size());
}

void InputField::OnDisable() {
  Unfocus();
  Selectable::OnDisable();
}

void InputField::LateTick() {
  if (!textComponent) textComponent = object->GetInChildren<Text>(true);
  if (!textComponent) return;
  caret_ = std::min(caret_, text.size());
  anchor_ = std::min(anchor_, text.size());
  std::string shown = text;
  size_t caret = caret_;
  if (kind == InputKind::Password) {
    shown.clear();
    for (size_t i = 0; i < Letters(text); ++i) shown += "•";
    // Each dot takes three bytes, so a caret behind two letters, however long, becomes offset 6 in
    // the shown string.
    caret = Letters(std::string_view(text).substr(0, caret_)) * std::string_view("•").size();
  }
  if (IsFocused() && !composition_.empty()) {
    // Goes into the shown copy only; text gets these letters when TypeText delivers them.
    shown.insert(caret, composition_);
    caret += composition_.size();
  }
  bool focused = IsFocused();
  PutBehindWindow(textComponent->Rect());
  textComponent->richText = false;
  textComponent->text = shown;
  if (!multiLine) textComponent->maxLines = focused ? 0 : 1;
  Slide(textComponent.get(), caret, focused);
  if (placeholder && placeholder != textComponent) placeholder->object->SetActive(shown.empty());

  // Makes a bar on first need and again if it was destroyed. As a child of the text it slides
  // along and is cut by the same window, and it lets pointers through to the field.
  auto mark = [&](Ref<GameObject>& made, const char* name, Color color) -> RectTransform* {
    if (!made) {
      auto* rect = RectTransform::Create(name, textComponent->object);
      rect->SetAnchors({0, 0}, {0, 0});
      rect->pivot = {0, 0};
      auto* image = rect->object->Add<Image>();
      image->sprite = "white";
      image->color = color;
      image->raycastTarget = false;
      made = rect->object;
    }
    return RectTransform::Of(made.get());
  };
  float height = textComponent->DrawnSize() * 1.15f;
  if (focused) {
    auto* rect = mark(caretObject_, "caret", textComponent->color);
    rect->anchoredPosition = textComponent->CaretPosition(caret);
    rect->sizeDelta = {3, height};
    if (!Gpu::Headless()) TellPlace(rect->WorldRect());
  }
  if (caretObject_)
    caretObject_->SetActive(focused && std::fmod(Clock::unscaledTime - caretTime_, 1.0) < 0.55);
  Ref<GameObject> line = textComponent->object->Find("composed");
  bool composes = focused && !composition_.empty();
  if (composes) {
    auto* rect = mark(line, "composed", textComponent->color);
    // The caret was moved behind the composition above, so going back by its size gives where the
    // underline starts.
    glm::vec2 from = textComponent->CaretPosition(caret - composition_.size());
    rect->anchoredPosition = from;
    rect->sizeDelta = {textComponent->CaretPosition(caret).x - from.x, 2};
  }
  if (line) line->SetActive(composes);
  bool selects = focused && caret_ != anchor_ && kind != InputKind::Password;
  if (selects) {
    auto* rect = mark(selectionObject_, "selection", Color::Hex(0x4F9BEE, 0.35f));
    glm::vec2 from = textComponent->CaretPosition(std::min(caret_, anchor_));
    glm::vec2 to = textComponent->CaretPosition(std::max(caret_, anchor_));
    rect->anchoredPosition = from;
    rect->sizeDelta = {std::max(to.x - from.x, 3.0f), height};
  }
  if (selectionObject_) selectionObject_->SetActive(selects);
}

}  // namespace engine
