/*
 * Runs a dialog from its template to its destruction. Show and Hide only set up the tweens; Tick
 * advances them, and the end of the alpha tween calls OnCompleteShow or OnCompleteHide, the latter
 * destroying the object. Enabled dialogs stand in one shared list, whose last entry may answer the
 * back key.
 */
#include "foundation/ui/UEPopup.h"

#include "engine/input/Input.h"
#include "engine/render/Camera.h"
#include "engine/ui/ui.h"
#include "foundation/ui/PopupLayer.h"
#include "foundation/ui/UEPopupBackground.h"

GameObject* UEPopup::MakeObject(const std::string& path) {
  // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path is the name.
  const std::string name = path.substr(path.rfind('/') + 1);
  GameObject* made = Template::Instantiate(name, PopupLayer::Of(PopupLayer::Dialogs));
  if (made) made->name = name;
  return made;
}

void UEPopup::HideAll() {
  // Up only while the Hide calls run. With this duration the fades end in later Ticks, when the
  // flag is down again.
  hidingAll = true;
  for (auto* pop : World::FindAll<UEPopup>()) pop->Hide(DEFAULT_TWEEN_DURATION, true);
  hidingAll = false;
}

void UEPopup::HideAllForReset() {
  for (auto* pop : World::FindAll<UEPopup>()) Destroy(pop->object);
}

void UEPopup::OnEnable() { opened.push_back(this); }
void UEPopup::OnDisable() { std::erase(opened, this); }

// One that doesn't count answers only while no other is open.
bool UEPopup::IsTopmost() const { return opened.empty() || opened.back() == this; }

void UEPopup::Show(float tweenDuration, bool usingScaleAnim) {
  // Hide clears the flag, so a dialog shown again during its fade starts from nothing once more.
  if (!initialized) {
    object->SetActive(true);
    if (popBody) {
      bodyCanvasGroup = popBody->object->GetOrAdd<CanvasGroup>();
      bodyCanvasGroup->alpha = 0;
      if (usingScaleAnim) popBody->object->SetLocalScale(glm::vec3(0));
    }
    initialized = true;
  }
  if (darkBackground) darkBackground->Show(tweenDuration);
  if (usingScaleAnim) {
    bodyScaleTweener.Reset(tweenDuration, EasingObject::BackEasingInOut);
    bodyScaleTweenValue = bodyScaleTweener.CreateTween(bodyScaleBeginValue, bodyScaleEndValue);
  }
  alphaTweener.Reset(tweenDuration, EasingObject::LinearEasing, [this] { OnCompleteShow(); });
  // Without the fade this runs from 1 to 1, but it still has to run: its end is what calls
  // OnCompleteShow.
  alphaTweenValue = alphaTweener.CreateTween(hasOpenAlpha ? 0.0f : 1.0f, 1.0f);
  showing = true;
}

void UEPopup::Hide(float tweenDuration, bool usingScaleAnim) {
  if (!showing) return;
  if (darkBackground) darkBackground->Hide(tweenDuration);
  if (usingScaleAnim) {
    bodyScaleTweener.Reset(tweenDuration * 0.5f, EasingObject::BackEasingIn);
    bodyScaleTweenValue = bodyScaleTweener.CreateTween(bodyScaleEndValue, bodyScaleBeginValue);
  }
  showing = initialized = false;
  if (tweenDuration > 0) {
    alphaTweener.Reset(tweenDuration * 0.5f, EasingObject::LinearEasing,
                       [this] { OnCompleteHide(); });
    alphaTweenValue = alphaTweener.CreateTween(1.0f, 0.0f);
  } else {
    // Stops an opening that is still under way before the dialog is closed at once.
    alphaTweener.Kill();
    OnCompleteHide();
  }
}

void UEPopup::OnClickClose() { Hide(DEFAULT_TWEEN_DURATION, true); }

void UEPopup::OnClickDarkBackground() {
  // completeShow stays set after Hide, so showing is needed too, to ignore taps during the closing
  // fade.
  if (canBackgroundClose && completeShow && showing) Hide(DEFAULT_TWEEN_DURATION, true);
}

void UEPopup::OnCompleteShow() { completeShow = true; }

void UEPopup::OnCompleteHide() {
  completeHide = true;
  object->SetActive(false);
  // Taken out of the member before the call, so it can't run twice. Destroy waits until the
  // callback is done.
  if (auto callback = std::exchange(onCompleteHide, {})) callback();
  Destroy(object);
}

int UEPopup::GetCameraDepthMax() const {
  int most = -100;
  for (const auto& camera : cameras)
    if (camera) most = std::max(most, camera->depth);
  return most;
}

void UEPopup::SetCameraDepth(int startDepth) {
  // An empty slot still uses up its depth: from 10, the cameras {a, none, b} get 10 and 12.
  for (size_t i = 0; i < cameras.size(); ++i)
    if (cameras[i]) cameras[i]->depth = startDepth + int(i);
}

void UEPopup::Tick() {
  if (!bodyScaleTweener.Completed()) {
    bodyScaleTweener.Update(Clock::unscaledDelta);
    if (popBody) popBody->object->SetLocalScale(bodyScaleTweenValue.Value());
  }
  if (!alphaTweener.Completed()) {
    alphaTweener.Update(Clock::unscaledDelta);
    if (bodyCanvasGroup) bodyCanvasGroup->alpha = alphaTweenValue.Value();
  }
  // TakeBack comes last, so a dialog that couldn't close doesn't ask for the key.
  if (!denyEscapeKey && completeShow && showing && IsTopmost() && PopupLayer::TakeBack())
    Hide(DEFAULT_TWEEN_DURATION, true);
}

void UEPopup::FitBody(const ScrollRect& list, float least) {
  // Kept from the first call, so that fitting again measures against the template's height and not
  // a shrunken one. With a full height of 800 and a list 200 shorter than its parent, entries of
  // 350 give 550, and entries of 900 stop at 800.
  if (fullHeight == 0) fullHeight = popBody->sizeDelta.y;
  const float around = -list.Get<RectTransform>()->sizeDelta.y;
  popBody->sizeDelta.y = std::min(
      fullHeight, around + std::max(least, LayoutGroup::PreferredSizeOf(list.content.get()).y));
}

UI_CLASS(UEPopup, Component) {
  BIND_FIELDS(titleText, darkBackground, popBody, cameras, canBackgroundClose, denyEscapeKey,
              hasOpenAlpha)
  BIND_HANDLERS(OnClickClose, OnClickDarkBackground)
}
