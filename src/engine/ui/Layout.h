#pragma once

#include "engine/ui/RectTransform.h"
#include "engine/ui/text/TextAlign.h"

namespace engine {

// Asked by layouts and fitters: how large an object wants to be, and whether it stretches. Any
// object can have one; without it graphics and layouts on the object answer.
class LayoutElement : public Component {
 public:
  glm::vec2 preferred{-1};  // below 0: not told
  glm::vec2 least{0};
  float flex = 0;  // its share of the room that is left along the layout
  bool ignoreLayout = false;
};

// Arranges the active children of its object, each frame and when Rebuild is called.
class LayoutGroup : public Component {
 public:
  glm::vec4 padding{0};                              // left, top, right, bottom
  virtual glm::vec2 PreferredSize(float width) = 0;  // width below 0: free
  virtual void Arrange(glm::vec2 size) = 0;

  // Settles the layout of an object and everything below now, for who can't wait for the frame's
  // end.
  static void Rebuild(GameObject* object);
  // What a layout would give that object.
  static glm::vec2 PreferredSizeOf(const RectTransform* rect, float width = -1);
  // Once a frame, for all canvases: layouts, places, looks.
  static void Pass();

 protected:
  std::vector<RectTransform*>& Children();
  // `at` from the upper left corner.
  void PlaceChild(RectTransform* child, glm::vec2 at, glm::vec2 childSize);

 private:
  std::vector<RectTransform*> children_;
};

// Children in a row or a column.
class StackLayout : public LayoutGroup {
 public:
  bool vertical = true;
  float spacing = 0;
  TextAlign align = TextAlign::Top;  // of the children together, and of each across
  bool stretch = true;               // each is as wide (a row: as high) as the layout
  bool reverse = false;

  glm::vec2 PreferredSize(float width) override;
  void Arrange(glm::vec2 size) override;
};

class VerticalLayout : public StackLayout {};
class HorizontalLayout : public StackLayout {
 public:
  HorizontalLayout() { vertical = false, align = TextAlign::Left, stretch = false; }
};

// Cells of one size, line by line.
class GridLayout : public LayoutGroup {
 public:
  glm::vec2 cellSize{100};
  glm::vec2 spacing{0};
  int columns = 0;  // 0: as many as fit
  TextAlign align = TextAlign::Top;

  glm::vec2 PreferredSize(float width) override;
  void Arrange(glm::vec2 size) override;
};

// Gives its own object the size that its content prefers.
class ContentSizeFitter : public Component {
 public:
  bool fitWidth = false, fitHeight = true;
};

}  // namespace engine
