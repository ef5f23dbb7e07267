/*
 * Opens one kind of window for several kinds of gifts. Each of the small structs turns its rewards
 * into lines of icon, tile and name, and GivenPop::ShowPop makes one list item of each line. Only
 * that function touches the window, so the structs need no binding of their own and hand back its
 * pointer, which is null if the window can't be made.
 */
#include "dialogs/growth/GivenPop.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/EquipmentData.h"
#include "data/records/MasteryData.h"
#include "data/records/RewardData.h"
#include "data/records/RuneData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "rules/RewardKinds.h"
#include "rules/store/DataManager.h"

GivenPop* GivenPop::ShowPop(const std::vector<Line>& lines, bool useAutoClose) {
  auto* pop = GetInstantiateComponent<GivenPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  // The gauge is shown only where the window is meant to close by itself.
  pop->gageObj->SetActive(useAutoClose);
  for (const Line& line : lines) {
    auto* item = pop->itemPrefab.Instantiate<GivenPopItem>(pop->listParent.get());
    item->iconImage->sprite = line.icon;
    item->bgImage->sprite = line.tile;
    LanguageManager::SetText(item->nameText.get(), line.name);
  }
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  return pop;
}

// Looks up each reward's key among the player's masteries. A key that isn't there is passed over,
// so the window can list fewer lines than there were rewards, or none.
GivenPop* MasteryRewardPop::ShowPop(const std::vector<std::shared_ptr<RewardData>>& rewards,
                                    bool useAutoClose) {
  std::vector<GivenPop::Line> lines;
  const auto& masteries = Data().masteries;
  for (const auto& reward : rewards) {
    const auto found =
        std::ranges::find(masteries, reward->reward_key, [](const auto& one) { return one->id; });
    if (found != masteries.end())
      lines.push_back({ImageManager::Instance()->GetMasteryIcon((*found)->id), "tile_0",
                       (*found)->metaData->GetName()});
  }
  return GivenPop::ShowPop(lines, useAutoClose);
}

// Joins the level the rune has now with the amount just given: a rune at level 3 with 2 more reads
// "Lv.3  +2". Keys without a rune are passed over.
GivenPop* RuneRewardPop::ShowPop(const std::vector<std::shared_ptr<RewardData>>& rewards,
                                 bool useAutoClose) {
  std::vector<GivenPop::Line> lines;
  const auto& runes = Data().runes;
  for (const auto& reward : rewards) {
    const auto found =
        std::ranges::find(runes, reward->reward_key, [](const auto& one) { return one->id; });
    if (found != runes.end())
      lines.push_back({ImageManager::Instance()->GetRuneIcon((*found)->id), "tile_0",
                       (*found)->metaData->GetName() + "  Lv." + std::to_string((*found)->lv) +
                           "  +" + std::to_string(reward->reward_amount)});
  }
  return GivenPop::ShowPop(lines, useAutoClose);
}

// Gives every reward a line. A piece of equipment goes by its own name, anything else by the name
// of its kind. This window never asks to close by itself.
GivenPop* RewardInfoPop::ShowPop(const std::vector<std::shared_ptr<RewardData>>& rewards) {
  std::vector<GivenPop::Line> lines;
  for (const auto& reward : rewards)
    lines.push_back({RewardKind::Icon(*reward), "tile_0",
                     (reward->equipment ? reward->equipment->metaData->GetName()
                                        : RewardKind::Name(reward->reward_type)) +
                         "  x" + StringUtil::Grouped(reward->reward_amount)});
  return GivenPop::ShowPop(lines, false);
}

// The tile follows the grade here, where the other lists use a fixed one. Equal items are not
// merged; each gets its own line.
GivenPop* EquipRewardPop::ShowPop(const std::vector<std::shared_ptr<EquipmentData>>& rewards,
                                  bool useAutoClose) {
  std::vector<GivenPop::Line> lines;
  const auto& images = *ImageManager::Instance();
  for (const auto& item : rewards)
    lines.push_back({images.GetEquipmentIcon(item->metaData->asset_id),
                     images.GetGradeBackground(item->metaData->grade),
                     item->metaData->GetName() + "  Lv." + std::to_string(item->lv)});
  return GivenPop::ShowPop(lines, useAutoClose);
}

UI_CLASS(GivenPopItem, Component) { BIND_FIELDS(bgImage, iconImage, nameText) }
UI_CLASS(GivenPop, UEPopup) { BIND_FIELDS(listParent, gageObj, itemPrefab) }
