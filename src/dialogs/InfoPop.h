#pragma once

#include "engine/ui/template/Prefab.h"
#include "foundation/ui/UEListContainer.h"
#include "foundation/ui/UEPopup.h"

namespace engine {
class Text;
}  // namespace engine
class InfoPop;
struct InfoMetaData;

// A line of the help book's contents.
class InfoPopItem : public UEListComponent {
 public:
  void SetData(InfoPop* parent, const InfoMetaData* row);
  void SetSelectedItem(bool isOn);
  void OnClickChangeInfo();
  const InfoMetaData* MetaData() const { return metaData; }

  Ref<GameObject> selectedObj;
  Ref<Text> nameText, categoryText;

 private:
  const InfoMetaData* metaData = nullptr;
  Ref<InfoPop> parent;
};

// The help book: topics at one side, the chosen one's text at the other.
class InfoPop : public UEPopup {
 public:
  static InfoPop* ShowPop(int id);
  void ChangeInfo(InfoPopItem* item);

  Ref<Text> nameText, infoText;
  Prefab contentsObj;
  Ref<ScrollRect> scrollRect;

 private:
  void Init(int id);
  Ref<InfoPopItem> selectedItem;
};
