/*
 * Declares the window that lists running offers and its row, which holds the record it shows.
 */
#pragma once

#include <functional>
#include <memory>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class ScrollRect;
class Text;
}  // namespace engine
struct TimePackage;

class PackageListPopItem : public Component {
 public:
  void SetData(const std::shared_ptr<TimePackage>& offer);
  void OnClickItem();
  void Tick() override;

  Ref<Image> frameImage, iconImage;
  Ref<Text> nameText, timeText;

 private:
  // Shared with the player's list, so a changed end shows at the next Tick.
  std::shared_ptr<TimePackage> packageData;
};

// The offers that haven't run out yet.
class PackageListPop : public UEPopup {
 public:
  static PackageListPop* Instance() { return instance.get(); }
  static PackageListPop* ShowPop();
  void InitList();

  Ref<ScrollRect> listScrollRect;
  Prefab itemPrefab;
  Ref<GameObject> emptyObj;

 private:
  // Replaced by each ShowPop and null before the first, so callers test Instance().
  static inline Ref<PackageListPop> instance;
};
