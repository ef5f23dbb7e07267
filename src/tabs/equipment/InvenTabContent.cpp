/*
 * Shows what the hero wears together with his numbers, and changes it by hand or automatically.
 * UpdateData fills the cells and ends in UpdateStats, which picks between the figure, the numbers,
 * both side by side, or a comparison with the item chosen in InvenEquipmentInfo. The comparison
 * runs over one table of getters, matched to the rows by index. Worn ids live in the hero record
 * and are reached through WornAt, so AutoEquip writes there first and afterwards refreshes the
 * status, saves, and updates the running game and the UI.
 */
#include "tabs/equipment/InvenTabContent.h"

#include <algorithm>
#include <cmath>

#include "battle/hero/Hero.h"
#include "data/records/EquipmentData.h"
#include "data/records/HeroInfoData.h"
#include "data/records/progress/ComebackEventData.h"
#include "data/spec/LanguageManager.h"
#include "dialogs/TooltipCriticalPop.h"
#include "dialogs/growth/EquipSellPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/Shown.h"
#include "hud/company/HeroUI.h"
#include "ingame/InGameManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "tabs/equipment/EquipmentItem.h"
#include "tabs/equipment/InvenEquipmentInfo.h"

namespace {

// Accessories have to stay last: AutoEquip leaves its loop at the first of them and handles the
// pair separately.
constexpr InvenSlotType kSlots[] = {
    InvenSlotType::Weapon, InvenSlotType::SubWeapon, InvenSlotType::Head, InvenSlotType::Body,
    InvenSlotType::Gloves, InvenSlotType::Shoes,     InvenSlotType::Acc1, InvenSlotType::Acc2};

// Nine lines hold the whole table in two columns: 17 numbers need (17 + 1) / 2 = 9.
constexpr int kStatLines = 9;
constexpr float kStatLine = 34, kStatMargin = 18;
constexpr float kBesideWidth = 420;

// How a number is read: the player's own, and with the item that is looked at.
struct Stat {
  LanguageID name;
  bool isPercent;
  double (*now)();
  double (*then)();
  double (*shown)() = nullptr;  // with what the fight adds at the moment, while nothing is compared
  // Only percent rows are measured against it. Rates rest at 0, while factors such as attack speed
  // rest at 1, so a factor of exactly 1 stays hidden.
  double usual = 0;             // which says nothing
};

// Binds a getter and its arguments at compile time, which gives every table entry the same plain
// double() signature although the getters differ in parameters and result type.
template <auto stat, auto... arguments>
double Of() {
  return static_cast<double>(stat(arguments...));
}

// Null while there is no game or no hero in it; the callers then add a buff of 0.
const CharacterData* Fighting() {
  const auto* game = InGameManager::Instance();
  return game && game->hero ? game->hero->Data() : nullptr;
}
double AtkShown() {
  const auto* fighting = Fighting();
  // The buff is added as a BigInteger, and only the sum becomes a double.
  return (StatCalculator::GetHeroAtk(false) + (fighting ? fighting->additionalAtkBuff : 0))
      .convert_to<double>();
}
double DefenseShown() {
  const auto* fighting = Fighting();
  BigInteger defense =
      StatCalculator::GetHeroDefense(false) + (fighting ? fighting->additionalDefenseBuff : 0);
  // The rune counts once for each divine skill in the current list: a rune of 0.05 with three such
  // skills multiplies the defense, buff included, by 0.05 * 3 + 1 = 1.15.
  if (const float rune = Data().GetRuneStatByID(RuneID::skill_divine_defensePower); rune != 0) {
    const auto divine = std::ranges::count(Data().GetCurrentSkillList(), SkillType::DIVINE,
                                           &DataManager::GetSkillTypeByID);
    defense = NumberUtil::BigIntMultiply(defense, rune * static_cast<float>(divine) + 1);
  }
  return defense.convert_to<double>();
}

using S = StatCalculator;
// UpdateStats gives entry i to row i of stats, so the order here is the order on the screen. The
// temporary getter must measure the same thing as the one before it, or a comparison would show a
// change that no item causes.
const Stat kStats[] = {
    {LanguageID::STAT_ATK, false, Of<S::GetHeroAtk, false>, Of<S::GetTempHeroAtk, false>, AtkShown},
    {LanguageID::STAT_HP, false, Of<S::GetHeroHp, false>, Of<S::GetTempHeroHp, false>},
    {LanguageID::STAT_HP_HEAL, false, Of<S::GetHeroHeal, false>, Of<S::GetTempHeroHeal, false>},
    {LanguageID::STAT_DEFENSE, false, Of<S::GetHeroDefense, false>,
     Of<S::GetTempHeroDefense, false>, DefenseShown},
    {LanguageID::STAT_SKILL_RESIST, true, Of<S::GetHeroDamageReduce, true>,
     Of<S::GetTempHeroDamageReduce, true>},
    {LanguageID::STAT_ATK_SPEED, true, Of<S::GetHeroAtkSpeed, 1, true>,
     Of<S::GetTempHeroAtkSpeed, true>, nullptr, 1},
    {LanguageID::STAT_MANA, false, Of<S::GetHeroMana>, Of<S::GetTempHeroMana>},
    {LanguageID::STAT_MANA_HEAL, false, Of<S::GetHeroManaHeal>, Of<S::GetTempHeroManaHeal>},
    {LanguageID::STAT_CRI_RATE, true, Of<S::GetHeroCriticalRate, true>,
     Of<S::GetTempHeroCriticalRate, true>},
    {LanguageID::STAT_CRI_POWER, true, Of<S::GetHeroCriticalPower, false>,
     Of<S::GetTempHeroCriticalPower, false>},
    {LanguageID::STAT_SUPER_CRIT_RATE, true, Of<S::GetHeroSuperCriticalRate, true>,
     Of<S::GetTempHeroSuperCriRate, true>},
    {LanguageID::STAT_ULTRA_CRIT_RATE, true, Of<S::GetHeroUltraCriticalRate, true>,
     Of<S::GetTempHeroUltraCriRate, true>},
    {LanguageID::STAT_HYPER_CRIT_RATE, true, Of<S::GetHeroHyperCriticalRate>,
     Of<S::GetTempHeroHyperCriRate>},
    {LanguageID::STAT_PHYS_SKILL, true, Of<S::GetSkillDamageRateByType, SkillType::NORMAL, true>,
     Of<S::GetTempSkillDamageRateByType, SkillType::NORMAL>, nullptr, 1},
    {LanguageID::STAT_MAGIC_SKILL, true, Of<S::GetSkillDamageRateByType, SkillType::MAGIC, true>,
     Of<S::GetTempSkillDamageRateByType, SkillType::MAGIC>, nullptr, 1},
    {LanguageID::STAT_DARK_SKILL, true, Of<S::GetSkillDamageRateByType, SkillType::DARK, true>,
     Of<S::GetTempSkillDamageRateByType, SkillType::DARK>, nullptr, 1},
    {LanguageID::STAT_DIVINE_SKILL, true, Of<S::GetSkillDamageRateByType, SkillType::DIVINE, true>,
     Of<S::GetTempSkillDamageRateByType, SkillType::DIVINE>, nullptr, 1}};

// Plain values are rounded down, so 1234.9 is written from 1234. Percent values come as fractions:
// 0.125 goes to the formatter as 12.5.
std::string TextOf(double value, bool isPercent) {
  if (!isPercent) return StringUtil::BigIntToShortString(BigInteger(std::floor(value)));
  return StringUtil::Percent(value * 100, "#,##0.#");
}

// The higher row id is the better piece; of the same kind the higher level.
bool IsBetter(const std::shared_ptr<EquipmentData>& a, const std::shared_ptr<EquipmentData>& b) {
  // Strictly greater, so two equal pieces are not better than each other, as sorting requires, and
  // the best comes first.
  return std::pair(a->id, a->lv) > std::pair(b->id, b->lv);
}

}  // namespace

int& WornAt(InvenSlotType slot) {
  HeroInfoData& hero = *Data().hero;
  // Indexed by the slot's integer value, so the order has to follow InvenSlotType. The pointers
  // lead into the hero record, which is why the returned reference outlives this array and writing
  // to it changes what is worn.
  int* const places[] = {&hero.weapon, &hero.sub,   &hero.head, &hero.body,
                         &hero.gloves, &hero.shoes, &hero.acc1, &hero.acc2};
  return *places[ToInt(slot)];
}

std::shared_ptr<EquipmentData> ItemWornAt(InvenSlotType slot) {
  // An id of 0 means an empty place. An id that no owned item carries gives null as well.
  const int id = WornAt(slot);
  for (const auto& item : Data().equipments)
    if (id != 0 && item->eId == id) return item;
  return nullptr;
}

bool AsksToLevelEquipment() {
  const auto* missions = MissionManager::Instance();
  const auto& journey = Data().comebackEvent;
  return (missions && missions->CurGuideMission == GuideMissionType::LEVELUP_EQUIPMENT) ||
         (journey && journey->IsReturnJourneyGuide(ToInt(QuestID::LEVELUP_EQUIPMENT)));
}

void StatRow::SetText(const std::string& name, const std::string& value, double change,
                      const std::string& by) {
  LanguageManager::SetText(nameText.get(), name);
  valueText->text = value;
  changeText->text = by;
  // A long name gives way to the change.
  nameText->Get<RectTransform>()->sizeDelta.x = by.empty() ? 222 : 160;
  changeText->color = Color::Hex(change > 0 ? 0x33963F : 0xD8433F);
}

void InvenTabContent::Init() {
  // Must be read before UpdateStats first moves the panel, since this is the height it goes back
  // to when the list closes.
  statHeight = heroStatObj->anchoredPosition.y;
  constexpr const char* kShapes[] = {"glyph_broadsword",  "glyph_shield",   "glyph_light-helm",
                                     "glyph_breastplate", "glyph_gloves",   "glyph_boots",
                                     "glyph_ring",        "glyph_gem-chain"};
  // One shape for each place in the order of InvenSlotType; slots may hold no more cells than
  // there are shapes.
  for (size_t i = 0; i < slots.size(); ++i) slots[i]->emptyImage->sprite = kShapes[i];
  for (InvenSlotType slot : kSlots)
    slots[static_cast<size_t>(slot)]->SetOnSelect(
        [this, slot](const auto&) { ShowEquipments(slot); });
  OnClickTopTab(0);
}

void InvenTabContent::Refresh() {
  if (!object->ActiveSelf()) return;
  UpdateData();
  equipmentInfo->Refresh();
}

void InvenTabContent::UpdateData() {
  // Kept in the member because AutoEquip later passes it to CheckAttr as the value from before the
  // change.
  attr = StatCalculator::GetAttr();
  attrText->text = StringUtil::BigIntToShortString(attr);
  ivenCountText->text =
      std::to_string(Data().equipments.size()) + " / " + std::to_string(Data().GetIvenMax());
  ivenCountText->color = Color::Hex(Data().HasInvenSpace() ? 0x8D7F9C : 0xD8433F);
  for (InvenSlotType slot : kSlots) {
    auto& cell = slots[static_cast<size_t>(slot)];
    cell->SetData(ItemWornAt(slot));
    const auto type = DataManager::GetEquipmentType(ToInt(slot));
    // The mark goes by equipment type and not by place, so places that share a type light up
    // together.
    SetShown(cell->newObj, std::any_of(Data().equipments.begin(), Data().equipments.end(),
                                       [type](const auto& item) {
                                         return item->isNew && item->metaData->type == type;
                                       }));
  }
  UpdateStats();
  const auto* missions = MissionManager::Instance();
  const auto hint = missions ? missions->CurGuideMission : GuideMissionType::NONE;
  const bool isListed = equipmentInfo->IsShowing();
  autoEquipGuideObj->SetActive(!isListed && hint == GuideMissionType::AUTO_EQUIP);
  selectWeaponGuideObj->SetActive(
      !isListed && (AsksToLevelEquipment() || hint == GuideMissionType::TAMPERING_EQUIP));
}

void InvenTabContent::UpdateHeroUI() {
  const HeroInfoData& hero = *Data().hero;
  const std::array<int, 6> worn{hero.head, hero.weapon, hero.sub,
                                hero.body, hero.gloves, hero.shoes};
  // The exchange stores the new set and returns the old one, so an unchanged outfit is not built
  // again. Without a body the exchange is skipped and the figure is built in any case, which is
  // why dressed is set once more below. Accessories are not part of the set.
  if (heroUI->body && std::exchange(dressed, worn) == worn) return;
  dressed = worn;
  heroUI->InitWithData(hero.head, hero.weapon, hero.sub, hero.body, hero.gloves, hero.shoes);
}

void InvenTabContent::UpdateStats() {
  const bool isListed = equipmentInfo->IsShowing();
  // The list is there to compare numbers.
  const bool isFigure = !isListed && Preference::LoadPreference(Pref::HERO_VIEW, false);
  heroUIBtn->SetSelected(isFigure);
  heroStatBtn->SetSelected(!isFigure);
  heroUIObj->SetActive(isFigure);
  heroStatObj->object->SetActive(!isFigure);
  // The figure alone takes the full width, and the hidden rows are left as they were until the
  // numbers are shown again.
  if (isFigure) return ArrangeFigure(false), UpdateHeroUI();
  heroStatObj->Get<Image>()->sprite = isListed ? "panel_sheet" : "panel_inner";
  const auto& chosen = equipmentInfo->SelectedData();
  const auto worn = isListed ? ItemWornAt(equipmentInfo->SlotType()) : nullptr;
  // Looking at the worn piece itself compares nothing. An empty place gives a null worn item, so
  // any chosen piece is compared there.
  const bool compares = isListed && chosen && chosen != worn;
  // Has to run before the loop, where then() reads the numbers with the chosen item.
  if (compares) StatCalculator::UpdateTempEquipData(equipmentInfo->SlotType(), chosen);
  int shown = 0;
  std::array<int, std::size(kStats)> place{};
  for (size_t i = 0; i < stats.size() && i < std::size(kStats); ++i) {
    const Stat& stat = kStats[i];
    // Fight buffs are left out of a comparison because then() does not contain them; otherwise
    // they would look like a loss caused by the item.
    const double now = !compares && stat.shown ? stat.shown() : stat.now();
    const double change = compares ? stat.then() - now : 0;
    // Half of the last digit shown: 0.0005 is 0.05 percent, and 0.5 is half a point. A rate going
    // from 0.1000 to 0.1004 counts as unchanged.
    const bool changes = std::abs(change) >= (stat.isPercent ? 0.0005 : 0.5);
    // What nobody has yet would only hide the rest.
    const bool isThere = isListed ? changes : !stat.isPercent || now != stat.usual;
    stats[i]->object->SetActive(isThere);
    // The position among the visible rows, or -1 for a hidden one; the help buttons below are
    // placed by it.
    place[i] = isThere ? shown++ : -1;
    stats[i]->SetText(LanguageManager::GetText(stat.name), TextOf(now, stat.isPercent), change,
                      changes ? (change > 0 ? "▲" : "▼") + TextOf(std::abs(change), stat.isPercent)
                              : std::string());
  }
  // While they fit below each other the hero stands beside them.
  const bool isBeside = !isListed && shown <= kStatLines;
  heroUIObj->SetActive(isBeside);
  if (isBeside) UpdateHeroUI();
  ArrangeFigure(isBeside);
  statGrid->columns = isBeside ? 1 : 2;
  statGrid->cellSize.x = isBeside ? kBesideWidth - 32 : 318;
  const std::pair<const Ref<GameObject>*, LanguageID> helps[] = {
      {&superCritBtn, LanguageID::STAT_SUPER_CRIT_RATE},
      {&ultraCritBtn, LanguageID::STAT_ULTRA_CRIT_RATE},
      {&hyperCritBtn, LanguageID::STAT_HYPER_CRIT_RATE}};
  for (const auto& [help, name] : helps) {
    // Found by name, so the help buttons follow their rows if the table is reordered.
    const auto row = std::ranges::find(kStats, name, &Stat::name) - kStats;
    const int at = place[size_t(row)], columns = statGrid->columns;
    (*help)->SetActive(!isListed && at >= 0);
    RectTransform::Of(help->get())->anchoredPosition = {
        16 + 330 * static_cast<float>(at % columns),
        -kStatMargin / 2 - kStatLine * static_cast<float>(at / columns)};
  }
  // Above the list stands only what the choice would change; the fight stays in sight.
  const int lines = isListed ? (shown + 1) / 2 : kStatLines;
  heroStatObj->object->SetActive(lines > 0);
  // With the list open, five changed numbers take three lines: 18 + 34 * 3 = 120 high, placed at
  // 128. No change at all gives zero lines and hides the panel.
  heroStatObj->sizeDelta.y = kStatMargin + kStatLine * static_cast<float>(lines);
  heroStatObj->anchoredPosition.y = isListed ? heroStatObj->sizeDelta.y + 8 : statHeight;
}

// Alone, or at the left of his numbers.
void InvenTabContent::ArrangeFigure(bool isBeside) {
  constexpr float kWidth = 680, kGap = 8;
  auto* figure = RectTransform::Of(heroUIObj.get());
  // Beside the numbers the figure gets 680 - 420 - 8 = 252. Its centre moves to (252 - 680) / 2 =
  // -214 and that of the numbers to 130, so the two fill the 680 with a gap of 8 between them.
  figure->sizeDelta.x = isBeside ? kWidth - kBesideWidth - kGap : kWidth;
  figure->anchoredPosition.x = isBeside ? (figure->sizeDelta.x - kWidth) / 2 : 0;
  heroStatObj->sizeDelta.x = isBeside ? kBesideWidth : kWidth;
  heroStatObj->anchoredPosition.x = isBeside ? (kWidth - kBesideWidth) / 2 : 0;
}

void InvenTabContent::ShowEquipments(InvenSlotType slot) {
  const auto type = DataManager::GetEquipmentType(ToInt(slot));
  // Checked before the unlock, so a player who owns nothing of the type is told that first.
  if (std::none_of(Data().equipments.begin(), Data().equipments.end(),
                   [type](const auto& item) { return item->metaData->type == type; }))
    return ToastPop::ShowPop(LanguageID::COMMON_EQUIP_NO);
  if (!MissionManager::CanUseContents(GuideMissionType::LEVELUP_EQUIPMENT))
    return ToastPop::ShowPop(LanguageID::MSG_CANNOT_USE_CONTENT);
  equipmentInfo->Show(slot, ItemWornAt(slot));
  // Comes after Show because it reads the panel's state and selection to lay out the numbers.
  UpdateData();
}

void InvenTabContent::AutoEquip() {
  auto best = [](EquipmentType type, auto mayTake) {
    std::vector<std::shared_ptr<EquipmentData>> items;
    for (const auto& item : Data().equipments)
      if (item->metaData->type == type && mayTake(*item)) items.push_back(item);
    // Stable, so equal pieces keep the order in which they are owned.
    std::stable_sort(items.begin(), items.end(), IsBetter);
    return items;
  };
  for (InvenSlotType slot : kSlots) {
    if (slot >= InvenSlotType::Acc1) break;
    const auto items =
        best(DataManager::GetEquipmentType(ToInt(slot)), [](const auto&) { return true; });
    // If nothing of the type is owned, the place keeps its id.
    if (!items.empty()) WornAt(slot) = items.front()->eId;
  }
  // The two best accessories, whether they are worn already or not.
  const auto rings = best(EquipmentType::ACC, [](const auto&) { return true; });
  if (!rings.empty()) {
    int& first = WornAt(InvenSlotType::Acc1);
    int& second = WornAt(InvenSlotType::Acc2);
    // With a single accessory b is 0, and one of the two places ends up empty.
    const int a = rings[0]->eId, b = rings.size() > 1 ? rings[1]->eId : 0;
    // Say 7 and 3 are worn and the best are 3 and 9. Then second equals a, so 9 goes to the first
    // place and 3 stays in the second, instead of both being moved.
    if (first == b || second == a) {  // each stays at its place
      first = b, second = a;
    } else {
      first = a, second = b;
    }
  }
  Data().RefreshStatusData();
  // attr still holds the value from the last UpdateData; RefreshUI below must not come before
  // this.
  GameManager::CheckAttr(attr);
  Data().SaveData(DataType::Hero);
  if (auto* game = InGameManager::Instance()) {
    game->UpdateHeroData();
    if (game->hero) game->hero->RefreshParts();
  }
  GameManager::RefreshUI();
}

void InvenTabContent::OnClickAuto() {
  PlaySound(SoundFX::sfx_equip);
  // Counts the press itself, even if the best pieces are worn already.
  MissionManager::ReportMission(GuideMissionType::AUTO_EQUIP, 1);
  AutoEquip();
}

void InvenTabContent::OnClickChangeTab(int index) {
  PlayClick();
  // Saved first because UpdateStats reads the preference back.
  Preference::SavePreference(Pref::HERO_VIEW, index == 0);
  UpdateStats();
}

void InvenTabContent::OnClickTopTab(int index) {
  // Init also comes through here to set the starting tab; no click sounds while the tab is hidden.
  if (auto* sound = SoundManager::Instance(); sound && object->ActiveSelf())
    sound->PlayButtonClick();
  inventoryTab->SetSelected(index == 0);
  skinTab->SetSelected(index == 1);
  inventoryRoot->SetActive(index == 0);
  skinRoot->SetActive(index == 1);
}

void InvenTabContent::OnClickSuperCrit() {
  TooltipSuperCriticalPop::ShowPopup(superCritBtn->Position());
}
void InvenTabContent::OnClickUltraCrit() {
  TooltipUltraCriticalPop::ShowPopup(ultraCritBtn->Position());
}
void InvenTabContent::OnClickHyperCrit() {
  TooltipHyperCriticalPop::ShowPopup(hyperCritBtn->Position());
}

int InvenTabContent::GetEquipSum() const {
  // A sum does not depend on order, so swapping the two accessories leaves it unchanged.
  int sum = 0;
  for (InvenSlotType slot : kSlots) sum += WornAt(slot);
  return sum;
}

void InvenTabContent::OnHide() {
  auto* game = InGameManager::Instance();
  // The exchange remembers the new sum even without a running game. The remembered sum starts at
  // 0, so the first hide with something worn counts as a change.
  if (std::exchange(priorEquipValueSum, GetEquipSum()) != GetEquipSum() && game) {
    game->SaveMyInfo();
    game->UpdateHeroData();
  }
  // New marks last until the tab is left; the refresh after it lets the rest of the UI follow.
  Data().ResetEquipNew();
  GameManager::RefreshUI();
}

void InvenTabContent::OnClickSell() {
  PlayClick();
  EquipSellPop::ShowPop();
}

UI_CLASS(StatRow, Component) { BIND_FIELDS(nameText, valueText, changeText) }
UI_CLASS(InvenTabContent, TabContent) {
  BIND_FIELDS(equipmentInfo, statGrid, ivenCountText, attrText, slots, stats, heroStatObj,
              heroUIObj, superCritBtn, ultraCritBtn, hyperCritBtn, inventoryRoot, skinRoot,
              autoEquipGuideObj, selectWeaponGuideObj, heroUI, heroStatBtn, heroUIBtn, inventoryTab,
              skinTab)
  BIND_HANDLERS(OnClickAuto, OnClickChangeTab, OnClickTopTab, OnClickSuperCrit, OnClickUltraCrit,
                OnClickHyperCrit, OnClickSell)
}
