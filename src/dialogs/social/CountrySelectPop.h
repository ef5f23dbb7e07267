/*
 * Declares a popup that lists countries as rows and saves the one picked. A row only reports its
 * tap, while the popup holds the choice and marks the row.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
enum class CountryCode : int;

class CountrySelectPopItem : public Component {
 public:
  void SetData(CountryCode country);
  void OnClickSelect() { onSelect(); }

  // Called without a test, so it must be set before the row can be tapped.
  std::function<void()> onSelect;
  Ref<Image> image;
  Ref<GameObject> selected;
  Ref<Text> nameText;
};

// For which country does the player climb the ranking?
class CountrySelectPop : public UEPopup {
 public:
  static CountrySelectPop* ShowPop();
  void OnClickSave();

  Ref<GameObject> parent;
  Prefab itemPrefab;

 private:
  void SetSelectCountry(CountryCode code);

  std::vector<std::pair<CountryCode, Ref<CountrySelectPopItem>>> items;
  CountryCode selectedCode{};
};
