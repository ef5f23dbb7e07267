#pragma once

#include <memory>
#include <vector>

#include "engine/ui/template/Prefab.h"
#include "tabs/TabContent.h"

namespace engine {
class Image;
class Text;
}  // namespace engine
class RuneItem;
struct RuneData;

// Trades rune pieces for a unique rune, whichever it may be.
class RuneChanger : public TabContent {
 public:
  static constexpr int kPrice = 100;

  void Show();
  void OnClickChange();
  void OnClickSkip() { viewIdx = kPictures; }
  void OnClickClose() override;
  void OnDisable() override;

  Ref<GameObject> cellsObj, changeBtn, changeDimmedBtn, skipBtn;
  Ref<Text> ownText, requiredText;
  Ref<Image> pickImage;
  Prefab itemPrefab;

 private:
  static constexpr int kPictures = 13;  // before the one that was drawn
  void UpdateData();
  void UpdateButtons();
  Routine PickRune(int pickID);

  std::vector<std::shared_ptr<RuneData>> uniqueRuneList;
  std::vector<Ref<RuneItem>> uniqueRuneItemList;
  int viewIdx = 0;
  bool isRunPick = false;
};
