#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "foundation/core/ClassName.h"
#include "foundation/tween/SimpleTweener.h"

namespace engine {
class Camera;
class CanvasGroup;
class RectTransform;
class ScrollRect;
class Text;
}  // namespace engine

class UEPopupBackground;

// Base of every dialog. A dialog is made when it is shown and destroyed once it has faded out:
//
//   MessagePop* MessagePop::ShowPop(...) {
//     auto* pop = GetInstantiateComponent<MessagePop>();   // content/ui/MessagePop.xml
//     pop->Show(DEFAULT_TWEEN_DURATION, true);
//     ...
//   }
//
// Whoever overrides a step calls this one's first. All movement runs in unscaled time.
class UEPopup : public Component {
 public:
  using DelOnCompleteHide = std::function<void()>;
  static constexpr float DEFAULT_TWEEN_DURATION = 0.2f;

  // The dialog made last.
  static inline Ref<UEPopup> instance;

  template <class T>
  static T* GetInstantiateComponent() {
    return GetInstantiateComponent<T>(ClassName(typeid(T)));
  }
  // From the template of another name; folders before it don't count.
  template <class T>
  static T* GetInstantiateComponent(const std::string& path) {
    GameObject* made = MakeObject(path);
    T* pop = made ? made->Get<T>() : nullptr;
    instance = dynamic_cast<UEPopup*>(pop);
    return pop;
  }
  // Of offers whose figures come in a bundle; all templates come with the program.
  template <class T>
  static T* GetInstantiateComponentFromAssetBundle(const std::string& assetName) {
    return GetInstantiateComponent<T>(assetName);
  }

  // Open dialogs that count, the lowest first: the last one answers the back key.
  static const std::vector<UEPopup*>& Opened() { return opened; }
  static bool HasPopup() { return !opened.empty(); }
  static void HideAll();
  static bool HidingAll() { return hidingAll; }  // nothing is to follow then
  static void HideAllForReset();                 // at once, telling nobody

  virtual void Show(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true);
  virtual void Hide(float tweenDuration = DEFAULT_TWEEN_DURATION, bool usingScaleAnim = true);
  virtual bool Closeable() const { return false; }
  virtual void OnClickClose();
  virtual void OnClickDarkBackground();
  virtual void OnCompleteShow();
  virtual void OnCompleteHide();
  void SetOnCompleteHide(DelOnCompleteHide callback) { onCompleteHide = std::move(callback); }

  // Of the dialog's own cameras; -100 when there is none.
  int GetCameraDepthMax() const;
  void SetCameraDepth(int startDepth);

  bool Showing() const { return showing; }
  bool CompleteShow() const { return completeShow; }
  bool CompleteHide() const { return completeHide; }

  // Dialogs that don't count override these two with empty ones.
  void OnEnable() override;
  void OnDisable() override;
  void Tick() override;

  // Set by templates.
  Ref<Text> titleText;
  Ref<UEPopupBackground> darkBackground;
  Ref<RectTransform> popBody;  // what grows and fades; it has a CanvasGroup
  std::vector<Ref<Camera>> cameras;
  bool canBackgroundClose = true;
  bool denyEscapeKey = false;
  bool hasOpenAlpha = true;

  glm::vec3 bodyScaleBeginValue{0}, bodyScaleEndValue{1};
  DelOnCompleteHide onCompleteHide;

 protected:
  bool IsTopmost() const;
  // Makes the body no larger than the entries of its list need.
  void FitBody(const ScrollRect& list, float least = 0);

  bool showing = false;       // between Show and Hide
  bool completeShow = false;  // has been fully open
  bool completeHide = false;
  bool initialized = false;
  float fullHeight = 0;  // of the body, before it was fitted

  SimpleTweenerEx bodyScaleTweener, alphaTweener;
  TweenLerp<glm::vec3> bodyScaleTweenValue;
  TweenLerp<float> alphaTweenValue;
  Ref<CanvasGroup> bodyCanvasGroup;

 private:
  static GameObject* MakeObject(const std::string& path);
  static inline std::vector<UEPopup*> opened;
  static inline bool hidingAll = false;
};
