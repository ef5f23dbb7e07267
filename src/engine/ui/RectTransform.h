#pragma once

#include "engine/math/Rect.h"
#include "engine/scene/GameObject.h"

namespace engine {

class Canvas;
class CanvasGroup;
class ContentSizeFitter;
class Graphic;
class LayoutElement;
class LayoutGroup;
class Mask;

// The place of a UI object in its parent. Set the fields freely: the layout pass at the end of each
// frame moves the object, and the functions below answer for what the fields say now. Who moves the
// object itself (SetLocalPosition) moves anchoredPosition with it.
class RectTransform final : public Component {
 public:
  // Where the corners are held, as parts of the parent: (0, 0) is its lower left corner.
  glm::vec2 anchorMin{0.5f}, anchorMax{0.5f};
  glm::vec2 pivot{0.5f};          // the point that is placed, turned and scaled around
  glm::vec2 anchoredPosition{0};  // of the pivot, from where the anchors hold it
  float anchoredZ = 0;
  glm::vec2 sizeDelta{0};  // larger than the space between the anchors by this
  // Moves and fades everything below: the face of a button that is held down or off.
  glm::vec2 contentShift{0};
  float contentAlpha = 1;

  glm::vec3 AnchoredPosition3D() const { return {anchoredPosition, anchoredZ}; }
  void SetAnchoredPosition3D(const glm::vec3& value) {
    anchoredPosition = glm::vec2(value), anchoredZ = value.z;
  }
  // The corners, from the anchors.
  glm::vec2 OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
  glm::vec2 OffsetMax() const { return anchoredPosition + sizeDelta * (1.0f - pivot); }
  void SetOffsetMin(glm::vec2 value);
  void SetOffsetMax(glm::vec2 value);
  void SetAnchors(glm::vec2 min, glm::vec2 max) { anchorMin = min, anchorMax = max; }
  void Fill();                   // the whole parent
  void SetSize(glm::vec2 size);  // whatever the anchors
  void SetHeight(float height);

  Rect GetRect() const;  // in its own space: (0, 0) is the pivot
  glm::vec2 Size() const;
  Rect WorldRect() const;  // in screen units, the box around it when it is turned
  // Lower left, upper left, upper right, lower right; in screen units.
  void WorldCorners(glm::vec3 corners[4]) const;
  glm::vec2 ToLocal(glm::vec2 screen) const;  // from the pivot
  glm::vec2 ToScreen(glm::vec2 local) const;
  bool Contains(glm::vec2 screen) const { return GetRect().Contains(ToLocal(screen)); }

  RectTransform* Parent() const;
  static RectTransform* Of(const GameObject* object);  // null when it has none
  // A child that fills its parent.
  static RectTransform* Create(std::string name, GameObject* parent, bool active = true);

  // What else the object has that drawing and input ask for all the time.
  struct Parts {
    Graphic* graphic = nullptr;
    CanvasGroup* group = nullptr;
    Mask* mask = nullptr;
    Canvas* canvas = nullptr;
    LayoutGroup* layout = nullptr;
    LayoutElement* element = nullptr;
    ContentSizeFitter* fitter = nullptr;
  };
  const Parts& GetParts() const;

  // Places the object for a parent of that size (null: the screen) and gives back its own.
  glm::vec2 Place(const RectTransform* parent, glm::vec2 parentSize);

  // The size it was given by others than layouts; below 0 where nobody did.
  glm::vec2 WantedSize();
  void SetLaidSize(glm::vec2 size) { sizeDelta = laid_ = size; }

 private:
  glm::vec2 Settle() const;  // places it and everything above; gives back its size

  // As of the last time it was placed, to see who moved it since.
  glm::vec3 placed_{0};
  glm::vec2 placedAnchored_{0};
  glm::vec2 laid_{0}, wanted_{-1};
  mutable Parts parts_;
  mutable size_t partCount_ = 0;
  mutable const Component* lastPart_ = nullptr;
};

}  // namespace engine
