/*
 * Turns a reward record into what one cell shows and explains it in a tooltip when clicked. The
 * helpers at the top look up the grade, name and amount in the data tables; SetData keeps the
 * record and passes it with its amount to Draw, which fills whatever parts the template has. A
 * drop is first turned into a reward and drawn the same way, then its amount is trimmed and its
 * chance added. The tooltip works from the kept record, so SetData has to come before a click can
 * show anything.
 */
#include "hud/RewardUI.h"

#include <algorithm>

#include "data/records/DropItemData.h"
#include "data/records/RewardData.h"
#include "data/records/RuneData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/TooltipPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "hud/company/HeroesUI.h"
#include "rules/RewardKinds.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

// Items below this grade are not looked up in the collection at all.
constexpr int kFirstCollectedGrade = 4;

// Rests on EQUIP_1 to EQUIP_5 lying together in the enum; GradeOf also counts a grade as the
// distance from EQUIP.
bool IsEquipment(RewardType type) {
  return type == RewardType::EQUIP || (type >= RewardType::EQUIP_1 && type <= RewardType::EQUIP_5);
}
bool IsCompanion(RewardType type) {
  return type >= RewardType::HEROES && type <= RewardType::HEROES_4;
}

// A key of 0 stands for equipment of no particular item and gives null, as do other kinds of
// reward. Callers use the result as the test for one definite item.
const EquipmentNewMetaData* ItemRow(const RewardData& reward) {
  return IsEquipment(reward.reward_type) && reward.reward_key != 0
             ? SpecDataManager::Instance()->GetEquipmentMetaData(reward.reward_key)
             : nullptr;
}

// A row in the tables decides the grade where there is one. Without it the kind does, by its
// distance from the first of its family, so EQUIP with key 0 has grade 0. Rewards that are neither
// equipment nor companions also get 0.
int GradeOf(const RewardData& reward) {
  if (const auto* item = ItemRow(reward)) return item->grade;
  if (IsEquipment(reward.reward_type)) return ToInt(reward.reward_type) - ToInt(RewardType::EQUIP);
  if (IsCompanion(reward.reward_type)) {
    const auto* row = SpecDataManager::Instance()->GetHeroesMetaData(reward.reward_key);
    return row ? row->grade : ToInt(reward.reward_type) - ToInt(RewardType::HEROES);
  }
  return 0;
}

// The row's own name, else that of the kind.
std::string NameOf(const RewardData& reward) {
  const auto& spec = *SpecDataManager::Instance();
  const int key = reward.reward_key;
  // The tables hold different types of row; this shared base is enough to ask any of them for its
  // name.
  const LocalizedMetaData* row = nullptr;
  if (IsEquipment(reward.reward_type)) row = ItemRow(reward);
  if (IsCompanion(reward.reward_type)) row = spec.GetHeroesMetaData(key);
  switch (reward.reward_type) {
    case RewardType::RUNE:
      row = spec.GetRuneMetaData(key);
      break;
    case RewardType::CHEST:
      row = spec.GetChestMetaData(key);
      break;
    case RewardType::SHOP:
      row = spec.GetShopData(key);
      break;
    case RewardType::SKIN_PIECE:
      row = spec.GetSkinMetaData(key);
      break;
    default:
      break;
  }
  return row ? row->GetName() : RewardKind::Name(reward.reward_type);
}

// Goes from the special to the general: kinds with a text of their own return from the switch,
// then single items, companions and pieces are tried, and what is left goes to the table of kinds.
// An earlier case hides the later ones, so the order matters.
std::string AmountOf(const RewardData& reward) {
  switch (reward.reward_type) {
    case RewardType::BOOST: {
      const auto* row = SpecDataManager::Instance()->GetShopData(reward.reward_key);
      return row ? StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_HOURS),
                                      row->total_amount)
                 : "";
    }
    case RewardType::SHOP:
      return NameOf(reward);
    case RewardType::TOKEN_ALL: {
      // One count for each of the helpers.
      std::string counts;
      // Each helper's tickets are multiplied by the amount: 2, 1 and 3 tickets with an amount of 2
      // read "x4 x2 x6".
      for (const NpcType type : {NpcType::EQUIPMENT, NpcType::DUNGEON, NpcType::REBIRTH})
        counts += (counts.empty() ? "x" : " x") +
                  std::to_string(RewardManager::TicketsOf(type) * reward.reward_amount);
      return counts;
    }
    case RewardType::RC_DIA:
    case RewardType::RC_PLATINUM:
    case RewardType::RC_GOLD:
    case RewardType::RC_STANDARD:
      return LanguageManager::GetText(LanguageID::COMMON_30DAYS);
    default:
      break;
  }
  // One definite item shows its level in place of a count, and level 1 is left blank. Without an
  // equipment record the level is taken as 1.
  if (ItemRow(reward) && reward.reward_amount == 1) {
    const int level = reward.equipment ? reward.equipment->lv : 1;
    return level != 1 ? LanguageManager::GetLevelText(level) : "";
  }
  // An amount of 0 for a definite companion that is not complete is no empty reward: it is shown
  // with the text for the maximum.
  if (IsCompanion(reward.reward_type) && reward.reward_key != 0 && reward.reward_amount == 0 &&
      !reward.isComplete)
    return LanguageManager::GetText(LanguageID::COMMON_MAX);
  // Pieces of companions and skins have no count in the table of kinds: one of them goes unsaid.
  if ((IsCompanion(reward.reward_type) || reward.reward_type == RewardType::SKIN_PIECE) &&
      reward.reward_amount > 1)
    return "x" + std::to_string(reward.reward_amount);
  return RewardKind::Amount(reward);
}

}  // namespace

// With null the cell is switched off and Draw is skipped, so its parts keep their old contents
// until the next reward.
void RewardUI::SetData(std::shared_ptr<RewardData> reward) {
  data = std::move(reward);
  object->SetActive(data != nullptr);
  if (data) Draw(*data, AmountOf(*data));
}

// Every part is tested before it is written, as a template may lack it. The amount comes in ready
// made, so that the caller decides its wording.
void RewardUI::Draw(const RewardData& reward, const std::string& amount) {
  // A kind that the table doesn't know gets an empty picture, name and amount, while its tile is
  // still drawn.
  const bool known = RewardKind::Find(reward.reward_type) != nullptr;
  const int grade = GradeOf(reward);
  // Tiles run from 0 to 5; a grade of 7 would use tile_5.
  if (tileImage) tileImage->sprite = "tile_" + std::to_string(std::clamp(grade, 0, 5));
  if (iconImage) iconImage->sprite = known ? RewardKind::Icon(reward) : "";
  if (nameText) nameText->text = known ? NameOf(reward) : "";
  if (valueText) valueText->text = known ? amount : "";
  if (heroesUI) {
    const bool isWhole = IsCompanion(reward.reward_type) && reward.isComplete;
    heroesUI->object->SetActive(isWhole);
    if (isWhole) heroesUI->SetData(reward.reward_key, false);
    // Has to follow the line that sets the icon, or the picture would show along with the
    // companion.
    if (isWhole && iconImage) iconImage->sprite = "";
  }
  const auto* item = ItemRow(reward);
  SetShown(collectLegendObj, item && item->grade >= kFirstCollectedGrade &&
                                 DataManager::Instance()->IsCollectLegendItem(item));
  SetShown(skinBonusObj, reward.isSkinBonus);
}

// Tries the most exact explanation first: the definite item, then the rune, then the chest, and
// last the general row for the kind. A kind with no such row opens nothing.
void RewardUI::OnClickInfo() {
  if (!data) return;
  PlayClick();
  const glm::vec3 place = object->Position();
  const auto& spec = *SpecDataManager::Instance();
  const int key = data->reward_key;
  if (ItemRow(*data)) {
    TooltipItemPop::ShowPopup(key, place);
  } else if (data->reward_type == RewardType::RUNE && key > 0) {
    // A rune that the player owns describes itself from its own record; one not owned is described
    // from the table with 1 as its level argument.
    const auto& runes = DataManager::Instance()->runes;
    const auto owned = std::find_if(runes.begin(), runes.end(),
                                    [key](const auto& rune) { return rune->id == key; });
    TooltipPop::ShowPopup(NameOf(*data),
                          owned != runes.end() ? (*owned)->GetRuneDesc()
                                               : spec.GetRuneDesc(static_cast<RuneID>(key), 1),
                          place);
  } else if (const auto* chest =
                 data->reward_type == RewardType::CHEST ? spec.GetChestMetaData(key) : nullptr) {
    TooltipPop::ShowPopup(chest->GetName(), chest->GetDesc(), place);
  } else {
    for (const auto& row : spec.RewardInfo())
      if (row.reward_type == data->reward_type) {
        TooltipPop::ShowPopup(row.GetName(), row.GetDesc(), place);
        return;
      }
  }
}

// The base class must draw first, because it writes the amount that may be cleared below.
void DropItemUI::SetData(const DropItemData& drop, bool isDropedByBoss) {
  auto reward = std::make_shared<RewardData>(drop.reward_type, drop.reward_key, drop.reward_amount);
  reward->equipment = drop.equipment;
  RewardUI::SetData(reward);
  // One of something that is counted goes without saying here.
  const RewardType type = drop.reward_type;
  // These stay numbers even at 1, so a drop of one coin still shows its amount.
  const bool isBalance = type == RewardType::COIN || type == RewardType::EXP ||
                         type == RewardType::JEWEL || type == RewardType::STONE;
  const bool isAnyItem = IsEquipment(type) && drop.reward_key == 0;
  const auto* kind = RewardKind::Find(type);
  if (valueText && kind && !isAnyItem && kind->count != RewardCount::None && !isBalance &&
      drop.reward_amount < 2 && !drop.equipment)
    valueText->text.clear();
  // Coins and experience hide their chance; the text is written all the same, only its holder is
  // switched off.
  const bool certain = type == RewardType::COIN || type == RewardType::EXP;
  SetShown(probabilityObj, !certain);
  // The chance is kept as a fraction: 0.0125 is handed over as 1.25, with up to four decimals.
  if (probabilityText)
    probabilityText->text = StringUtil::Percent(drop.probability * 100, "0.####");
  SetShown(bossObj, isDropedByBoss);
}

UI_CLASS(RewardUI, Component) {
  BIND_FIELDS(tileImage, iconImage, nameText, valueText, collectLegendObj, skinBonusObj, heroesUI)
  BIND_HANDLERS(OnClickInfo)
}
UI_CLASS(DropItemUI, RewardUI) { BIND_FIELDS(probabilityObj, bossObj, probabilityText) }
