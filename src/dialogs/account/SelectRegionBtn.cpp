/*
 * A button for one region, named after the region's first stage. SetRegionId has to come first,
 * since it supplies the id for Refresh and the callback for OnClickSelect.
 */
#include "dialogs/account/SelectRegionBtn.h"

#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "rules/store/DataManager.h"

void SelectRegionBtn::SetRegionId(int id, std::function<void(int)> selectCallback) {
  regionId = id;
  callback = std::move(selectCallback);
  const auto& stages = SpecDataManager::Instance()->GetRegionMetaData(id);
  if (!stages.empty()) LanguageManager::SetText(nameText.get(), stages.front()->GetName());
  SetSelect(false);
  Refresh();
}

void SelectRegionBtn::Refresh() {
  // With bestStage 250 the division gives 2, so region 3 is open and region 4 is locked. Stage 300
  // opens region 4.
  disabledObj->SetActive(Data().user->bestStage / 100 + 1 < regionId);
}

void SelectRegionBtn::SetSelect(bool select) { selectedObj->SetActive(select); }
void SelectRegionBtn::OnClickSelect() { callback(regionId); }

UI_CLASS(SelectRegionBtn, Component) {
  BIND_FIELDS(nameText, selectedObj, disabledObj)
  BIND_HANDLERS(OnClickSelect)
}
