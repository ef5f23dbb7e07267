/*
 * Lets the player browse the stages by region and page, see what the chosen one drops and move
 * there. The state is three numbers, the region tab, the page and the selected stage. Browsing
 * handlers change them and then call Refresh, which redraws the dialog from them and the user
 * record. Nothing in the game changes until the move button hands the selected stage to
 * InGameManager. Stages count from 0 inside and are shown from 1.
 */
#include "dialogs/road/SelectStagePop.h"

#include <cmath>

#include "data/records/DropItemData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/account/SelectRegionBtn.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/scheduling/Run.h"
#include "foundation/text/NumberUtil.h"
#include "hud/RewardUI.h"
#include "ingame/InGameManager.h"
#include "rules/store/DataManager.h"

namespace {

// Their quotient, 10, is the number of pages in a region, numbered from 0 to 9.
constexpr int kRegion = 100, kPage = 10;

const UserData& User() { return *Data().user; }

// What a fighter of that kind may drop there: each part grows with the stages of its row.
std::vector<DropItemData> DropsOf(CharacterType type, int stage) {
  for (const auto& row : SpecDataManager::Instance()->StageDrop()) {
    // A row covers stage_min up to but not including stage_max. The first match wins, and its
    // first stage has k = 0, which gives the plain base amounts.
    if (row.cType != type || stage < row.stage_min || stage >= row.stage_max) continue;
    const auto k = static_cast<float>(stage - row.stage_min);
    // Linear growth on the base: 50 at a rate of 0.1 and k = 4 gives 50 + round(0.1 * 200) = 70.
    // Only the growth is rounded, not the base.
    auto grown = [k](auto base, float rate) {
      return static_cast<int64_t>(base) +
             static_cast<int64_t>(std::nearbyint(rate * (static_cast<float>(base) * k)));
    };
    auto chance = [k](float base, float rate) { return base + rate * (base * k); };
    const BigInteger coin = row.coin + NumberUtil::BigIntMultiply(row.coin, row.coin_inc * k);
    // Coins are worked out as a BigInteger and capped before the conversion, so an amount too
    // large for 64 bits shows as the largest one that fits.
    const auto coins = coin > INT64_MAX ? INT64_MAX : coin.convert_to<int64_t>();
    return {{RewardType::COIN, 0, coins, 1},
            {RewardType::EXP, 0, grown(row.exp, row.exp_inc), 1},
            {RewardType::STONE, 0, grown(row.stone, row.stone_inc),
             chance(row.stone_drop, row.stone_drop_inc)},
            {RewardType::EXTRACT_SMALL_ALL, 0, grown(row.essence, row.essence_inc),
             chance(row.essence_drop, row.essence_drop_inc)}};
  }
  // No row covers this fighter at this stage, so the caller fills no slots for it.
  return {};
}

}  // namespace

void SelectStageBtn::SetStage(int newStage, bool isSelected) {
  // Kept for OnClickSelect: the same buttons serve every page, so a click must report the stage
  // set last.
  stage = newStage;
  stageName->text = std::to_string(stage + 1);
  activeObj->SetActive(User().bestStage >= stage);
  currentObj->SetActive(User().currentStage == stage);
  selectedObj->SetActive(isSelected);
}

SelectStagePop* SelectStagePop::ShowPop() {
  auto* pop = GetInstantiateComponent<SelectStagePop>();
  if (!pop) return nullptr;
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->Init();
  return pop;
}

void SelectStagePop::Awake() {
  // Wired once: the event carries the stage, so turning a page needs no new handlers.
  for (auto& button : stageBtnList)
    button->onSelect.Add(this, [this](int stage) { OnSelectStage(stage); });
  // A stage change while the dialog is open moves the mark of the current stage and can switch the
  // move button; the selection stays.
  if (auto* game = InGameManager::Instance())
    game->OnStageChanged.Add(this, [this](int) { Refresh(); });
}

void SelectStagePop::Init() {
  // Opens where the player is: stage 237 gives tab 2 and page 3.
  selectedStage = User().currentStage;
  currentTab = selectedStage / kRegion;
  pageIndex = selectedStage % kRegion / kPage;
  GameObject* regions = regionScroll->content->object;
  for (int id = 1; id <= SpecDataManager::Instance()->GetRegionMax(); ++id) {
    auto* button = regionBtnPrefab.Instantiate<SelectRegionBtn>(regions);
    // Region ids count from 1 and tabs from 0, so the button of id 1 stands at index 0 of the
    // list.
    button->SetRegionId(id, [this](int region) { OnSelectedRegion(region); });
    regionBtnList.push_back(button);
  }
  LayoutGroup::Rebuild(regions);
  Refresh();
  // Once the row has its width.
  Run::NextUpdate(Guard(this, [this] {
    // The current stage may lie in a region past the last button; then there is nothing to scroll
    // to.
    if (static_cast<size_t>(currentTab) < regionBtnList.size())
      regionScroll->Reveal(regionBtnList[static_cast<size_t>(currentTab)]->Get<RectTransform>());
  }));
}

void SelectStagePop::Refresh() {
  for (size_t i = 0; i < regionBtnList.size(); ++i) {
    regionBtnList[i]->Refresh();
    regionBtnList[i]->SetSelect(static_cast<int>(i) == currentTab);
  }
  for (size_t i = 0; i < pageDotList.size(); ++i)
    pageDotList[i]->SetActive(static_cast<int>(i) == pageIndex);
  leftPageBtn->SetActive(pageIndex > 0);
  rightPageBtn->SetActive(pageIndex < kRegion / kPage - 1);
  // First stage of the page, 230 for tab 2 and page 3; the buttons take the following ones in list
  // order. A selection on another page leaves them all unmarked.
  int stage = currentTab * kRegion + pageIndex * kPage;
  for (auto& button : stageBtnList) {
    button->SetStage(stage, stage == selectedStage);
    ++stage;
  }
  LanguageManager::SetText(regionTitle.get(), Data().GetPlainStageText(selectedStage));
  const bool canMove = User().bestStage >= selectedStage && User().currentStage != selectedStage;
  moveBtn->SetActive(canMove);
  moveDimBtn->SetActive(!canMove);
  RefreshDrops();
}

void SelectStagePop::RefreshDrops() {
  size_t at = 0;
  // Both calls share `at`, so the second kind continues where the first stopped. Drops beyond the
  // last slot are left out.
  auto show = [&](CharacterType type) {
    for (const auto& drop : DropsOf(type, selectedStage))
      if (at < dropItemList.size()) dropItemList[at++]->SetData(drop, type == CharacterType::BOSS);
  };
  // Boss drops come first, and only from the best stage onwards; below it the normal fighters'
  // drops stand alone.
  if (selectedStage >= User().bestStage) show(CharacterType::BOSS);
  show(CharacterType::NORMAL);
  // Empties the slots left over, or they would still show drops of the stage selected before.
  for (; at < dropItemList.size(); ++at) dropItemList[at]->RewardUI::SetData(nullptr);
}

void SelectStagePop::OnSelectStage(int stage) {
  PlayClick();
  selectedStage = stage;
  Refresh();
}

void SelectStagePop::OnSelectedRegion(int regionId) {
  PlayClick();
  // A click on the region already shown keeps its page.
  if (currentTab == regionId - 1) return;
  currentTab = regionId - 1;
  pageIndex = 0;
  if (User().currentStage / kRegion == currentTab) selectedStage = currentTab * kRegion;
  Refresh();
}

void SelectStagePop::TurnPage(int by) {
  PlayClick();
  const int page = pageIndex + by;
  // Pages neither wrap round nor run on into the next region.
  if (page < 0 || page >= kRegion / kPage) return;
  pageIndex = page;
  Refresh();
}

void SelectStagePop::OnClickMoveStage() {
  PlayClick();
  auto* game = InGameManager::Instance();
  // Same conditions as for showing the button in Refresh, so a click that no longer fits the user
  // record does nothing.
  if (!game || User().bestStage < selectedStage || User().currentStage == selectedStage) return;
  game->MoveToStage(selectedStage);
  Hide();
}

UI_CLASS(SelectStageBtn, Component) {
  BIND_FIELDS(stageName, activeObj, selectedObj, currentObj)
  BIND_HANDLERS(OnClickSelect)
}
UI_CLASS(SelectStagePop, UEPopup) {
  BIND_FIELDS(regionTitle, regionBtnPrefab, regionScroll, stageBtnList, pageDotList, dropItemList,
              moveBtn, moveDimBtn, leftPageBtn, rightPageBtn)
  BIND_HANDLERS(OnClickLeft, OnClickRight, OnClickMoveStage)
}
