/*
 * Feeds chosen materials to one item for coins and raises its experience and level. Show stacks
 * the candidates into list with nothing chosen; Choose, OnClickAutoFill and OnClickClearAll change
 * the chosen counts and then call UpdateData. That derives the rest from them: left and chosen,
 * which are indexes into list, the added experience, the target level, the price and whether the
 * button may work. Feed then spends exactly those figures, so it must use them before they are
 * derived anew.
 */
#include "tabs/equipment/EquipmentUpgrade.h"

#include <algorithm>
#include <numeric>

#include "data/records/EquipmentExtractData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UEListContainer.h"
#include "ingame/InGameManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/Items.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"
#include "tabs/equipment/EquipmentItem.h"
#include "tabs/equipment/EquipmentText.h"

namespace {

// Without anything that its owner would miss.
bool IsFresh(const EquipmentData& item) {
  // A list of zeros counts as empty; Draw leaves such zeros for slots that an item lacks.
  auto has = [](const auto& options) {
    return std::any_of(options.begin(), options.end(), [](int id) { return id != 0; });
  };
  return !item.l && item.e == 0 && item.exp == 0 && !has(item.a) && !has(item.b) && !has(item.c);
}

}  // namespace

std::vector<EquipmentUpgrade::Material> EquipmentUpgrade::Stack(
    const std::shared_ptr<EquipmentData>& item, const Items& items) {
  // Essences come first, medium before small, then the items in the order given. Auto-fill walks
  // the list from its end, so this order decides what is used up last.
  std::vector<Material> list;
  for (ExtractGrade grade : {ExtractGrade::Medium, ExtractGrade::Small}) {
    const auto essence = Data().GetEquipmentExtract(item->metaData->type, grade);
    if (essence && essence->Count() > 0) list.emplace_back(essence, essence->Count(), false);
  }
  for (const auto& other : items) {
    // Essences have no items and are ruled out first. The entry found must be fresh as well, so
    // three fresh copies and an enhanced one make a stack of three and a single.
    auto same = std::find_if(list.begin(), list.end(), [&](const Material& material) {
      return !material.items.empty() && material.data->id == other->id && IsFresh(*material.data);
    });
    if (same == list.end() || !IsFresh(*other)) {
      list.emplace_back(other, 0, false);
      // emplace_back may move the whole list in memory, so the iterator is taken anew.
      same = list.end() - 1;
    }
    same->items.push_back(other);
    ++same->count;
  }
  return list;
}

int64_t EquipmentUpgrade::PriceOf(int grade, int64_t exp) {
  // The price grows with the square of the grade: the same experience costs nine times as much at
  // grade 3 as at grade 1.
  const int64_t base = exp * grade * grade * NumberConst::UP_FOR_EQUIP_LV;
  const float discount = Data().GetMasteryStatByID(MasteryID::mastery_rogue_1_equipCost) +
                         Data().GetMasteryStatByID(MasteryID::mastery_rogue_2_equipCost);
  // The discount is a fraction, and what it takes off is rounded down: a base of 10 at 0.25 loses
  // 2, not 2.5, and costs 8.
  return base - static_cast<int64_t>(discount * static_cast<float>(base));
}

void EquipmentUpgrade::Awake() {
  for (size_t i = 0; i < targetItems.size(); ++i)
    targetItems[i]->SetOnSelect([this, i](const auto&) {
      // chosen is looked up at the press, since UpdateData rebuilds it; a press on an empty place
      // does nothing.
      if (i < chosen.size()) Choose(chosen[i], -1);
    });
}

void EquipmentUpgrade::Show(const std::shared_ptr<EquipmentData>& item, const Items& items) {
  attr = StatCalculator::GetAttr();
  data = item;
  list = Stack(item, items);
  left.resize(list.size());
  // Nothing is chosen yet, so all materials are left: four of them give 0, 1, 2, 3.
  std::iota(left.begin(), left.end(), 0);
  ShowHide(true);
  listContainer->InitListData(itemPrefab, static_cast<int>(left.size()), 6, 12,
                              listScrollRect.get(), [this](int index, UEListComponent* cell) {
                                auto* shown = static_cast<EquipmentItem*>(cell);
                                // A cell's index counts what is left, so it is turned into a place
                                // in list, which stays the same while left shrinks and grows with
                                // the choice.
                                const size_t at = left[static_cast<size_t>(index)];
                                shown->SetData(list[at].data);
                                shown->SetCount(list[at].count - list[at].chosen);
                                shown->SetOnSelect([this, at](const auto&) { Choose(at, 1); });
                              });
  UpdateData();
}

void EquipmentUpgrade::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void EquipmentUpgrade::UpdateData() {
  const int grade = data->metaData->grade;
  addExp = 0;
  left.clear();
  chosen.clear();
  for (size_t i = 0; i < list.size(); ++i) {
    const Material& material = list[i];
    addExp += material.equipExp * material.chosen;
    // A stack can be in both lists: 2 chosen of 5 shows 2 as chosen and 3 as left.
    if (material.chosen > 0) chosen.push_back(i);
    if (material.chosen < material.count) left.push_back(i);
  }
  const bool anyChosen = !chosen.empty();
  for (size_t i = 0; i < targetItems.size(); ++i) {
    const Material* material = i < chosen.size() ? &list[chosen[i]] : nullptr;
    targetItems[i]->SetData(material ? material->data : nullptr);
    targetItems[i]->SetCount(material ? material->chosen : 0);
  }
  // The last place stands for all that found none.
  if (chosen.size() > targetItems.size()) {
    int rest = 0;
    // Begins with the last place itself, as its own count gets replaced: with 8 places and 10
    // chosen materials, the entries at 7, 8 and 9 are added up. Choose stops at the last free
    // place, but auto-fill doesn't ask HasPlaceFor.
    for (size_t i = targetItems.size() - 1; i < chosen.size(); ++i) rest += list[chosen[i]].chosen;
    targetItems.back()->countText->text = "+" + std::to_string(rest);
  }
  targetLv = DataManager::GetEquipmentLv(grade, data->exp + addExp);
  price = PriceOf(grade, addExp);
  // Feed relies on this flag and checks neither coins nor level itself.
  canUpgrade = anyChosen && price <= Data().Coin() && data->lv < NumberConst::MAX_EQUIP_LV &&
               targetLv <= NumberConst::MAX_EQUIP_LV;

  currentUpgradeItem->SetData(data);
  emptyTextObj->SetActive(left.empty());
  lvUpBtn->SetActive(canUpgrade);
  lvUpDimmedBtn->SetActive(!canUpgrade);
  priceText->text = StringUtil::BigIntToShortString(price);
  LanguageManager::SetText(abilityText.get(), EquipmentAbilities(*data));
  // Before anything is chosen: what the next level would bring.
  const int shownLv = std::max(targetLv, std::min(data->lv + 1, NumberConst::MAX_EQUIP_LV));
  LanguageManager::SetText(nextAbilityText.get(), EquipmentAbilities(*data, shownLv - data->lv));
  const auto& level = LanguageManager::GetText(LanguageID::COMMON_LEVEL);
  LanguageManager::SetText(curUpgradeLv.get(), level + " " + std::to_string(data->lv));
  LanguageManager::SetText(nextUpgradeLv.get(), level + " " + std::to_string(shownLv));
  // The part of a level that is filled, from row->last to row->exp, both times the grade. With 100
  // and 200 at grade 3, 450 experience gives (450 - 300) / 300, a half. A missing row or an empty
  // range gives 0 instead of a division by zero.
  const auto within = [grade](int lv, int64_t exp) {
    const auto* row = ::Items::Level(lv);
    return row && row->exp > row->last ? static_cast<float>(exp - int64_t{row->last} * grade) /
                                             static_cast<float>((row->exp - row->last) * grade)
                                       : 0;
  };
  // Once the choice reaches a higher level, the second gauge shows that level, and the present
  // progress has no place on it.
  curGage->value = targetLv > data->lv ? 0 : within(data->lv, data->exp);
  upGage->value = within(targetLv, data->exp + addExp);
  const auto* missions = MissionManager::Instance();
  const bool isHinted =
      missions && missions->CurGuideMission == GuideMissionType::LEVELUP_EQUIPMENT;
  autoFillGuideObj->SetActive(isHinted && !anyChosen);
  lvUpGuideObj->SetActive(isHinted && anyChosen);
  // Comes after left is rebuilt, as the cells find their materials through it.
  listContainer->Update(static_cast<int>(left.size()));
}

bool EquipmentUpgrade::HasPlaceFor(const Material& material) const {
  const auto taken =
      std::ranges::count_if(list, [](const Material& other) { return other.chosen > 0; });
  return material.chosen > 0 || taken < static_cast<std::ptrdiff_t>(targetItems.size());
}

void EquipmentUpgrade::Choose(size_t index, int by) {
  Material& material = list[index];
  // The limits hold for adding alone, so one can still be taken back at the highest level. The
  // count itself isn't checked here: cells stand for materials with some left, and places for
  // those with some chosen.
  if (by > 0 && material.data->l) return ToastPop::ShowPop(LanguageID::MSG_EQUIP_IS_LOCKED);
  if (by > 0 && targetLv >= NumberConst::MAX_EQUIP_LV)
    return ToastPop::ShowPop(LanguageID::MSG_MAX_LEVEL);
  if (by > 0 && !HasPlaceFor(material)) return;
  material.chosen += by;
  UpdateData();
}

void EquipmentUpgrade::OnClickClearAll() {
  PlayClick();
  for (Material& material : list) material.chosen = 0;
  UpdateData();
}

// Up to the next level, with the least first.
void EquipmentUpgrade::OnClickAutoFill() {
  PlayClick();
  const int grade = data->metaData->grade;
  const auto* next = ::Items::Level(targetLv + 1);
  if (!next || targetLv >= NumberConst::MAX_EQUIP_LV)
    return ToastPop::ShowPop(LanguageID::MSG_MAX_LEVEL);
  // What is missing up to the start of the next level, beyond what is already chosen: a start of
  // 300 at grade 2, with 450 owned and 50 chosen, leaves 100.
  int64_t need = int64_t{next->last} * grade - data->exp - addExp;
  BigInteger budget = Data().Coin() - price;
  bool canPay = true, anyTaken = false;
  // From the end, where the sorting of InvenEquipmentInfo has put the lowest grades and levels;
  // the essences at the front go last.
  for (size_t i = list.size(); i-- > 0 && need > 0 && canPay;) {
    Material& material = list[i];
    const int rest = material.count - material.chosen;
    // Locked items are passed over silently, whereas Choose shows a message. A material without
    // experience would also be a zero divisor below.
    if (rest == 0 || material.data->l || material.equipExp <= 0) continue;
    const int64_t each = PriceOf(grade, material.equipExp);
    // Rounded up, so that the level is reached: 100 missing at 30 apiece takes 4, if there are
    // that many.
    const int64_t wanted =
        std::min<int64_t>(rest, (need + material.equipExp - 1) / material.equipExp);
    int64_t take = wanted;
    // At 500 apiece, 1200 coins pay for 2 of 4 wanted, and the loop ends with this material. A
    // price of 0 skips the test and with it the division.
    if (each > 0 && budget < BigInteger(each) * wanted) {
      take = BigInteger(budget / each).convert_to<int64_t>();
      canPay = false;
    }
    material.chosen += static_cast<int>(take);
    anyTaken |= take > 0;
    budget -= BigInteger(each) * take;
    need -= take * material.equipExp;
  }
  if (!canPay && !anyTaken)
    ToastPop::ShowPop(LanguageID::MSG_NOT_ENOUGH_COIN);
  else if (!anyTaken)
    ToastPop::ShowPop(LanguageID::MGS_NOT_ENOUGH_LEVELUP_EXP);
  UpdateData();
}

void EquipmentUpgrade::OnClickLvUpItem() {
  PlayClick();
  if (canUpgrade) return Feed();
  // Tried in this order: nothing chosen, then too few coins; what remains is the level limit.
  ToastPop::ShowPop(addExp == 0                         ? LanguageID::MSG_SELECT_EQUIP_MATERIALS
                    : BigInteger(price) > Data().Coin() ? LanguageID::MSG_NOT_ENOUGH_COIN
                                                        : LanguageID::MSG_MAX_LEVEL);
}

void EquipmentUpgrade::Feed() {
  const auto type = data->metaData->type;
  // Essences are taken from the store by number, items one by one from the back of their stack.
  for (Material& material : list) {
    if (material.data->extractGrade == ExtractGrade::Small)
      Data().RemoveExtractionSmall(type, material.chosen);
    else if (material.data->extractGrade == ExtractGrade::Medium)
      Data().RemoveExtraction(type, material.chosen);
    for (int i = 0; i < material.chosen && !material.items.empty(); ++i) {
      Data().RemoveEquipment(material.items.back());
      material.items.pop_back();
    }
    // 5 of which 2 were chosen become 3, with the choice back at 0.
    material.count -= std::exchange(material.chosen, 0);
    if (!material.items.empty()) material.data = material.items.front();
  }
  // From here until UpdateData the indexes in left and chosen no longer fit the list.
  std::erase_if(list, [](const Material& material) { return material.count < 1; });

  const int before = data->lv;
  // addExp and price still describe the materials just fed. A redraw would bring both to 0, so
  // they are used before it.
  data->exp += addExp;
  data->lv = DataManager::GetEquipmentLv(data->metaData->grade, data->exp);
  Data().UseCoin(price, CurrencyLocation::EQUIP_UPGRADE);
  MissionManager::ReportMission(GuideMissionType::LEVELUP_EQUIPMENT, 1);
  // Going from level 7 to 10 counts 3 for the quest; experience that falls short of a level gets a
  // message instead.
  if (data->lv > before)
    QuestManager::ReportQuest(QuestID::LEVELUP_EQUIPMENT, data->lv - before, false, true);
  else
    ToastPop::ShowPop(LanguageID::MSG_ENHANCE_EQUIP_NORMAL);
  Data().SaveData(DataType::User | DataType::Equipment | DataType::Quest);
  Data().RefreshStatusData();
  if (auto* game = InGameManager::Instance()) game->UpdateHeroData();
  GameManager::CheckAttr(attr);
  itemUpgradeFx->Play();
  PlaySound(SoundFX::sfx_item_upgrade_normal);
  GameManager::RefreshUI();
  UpdateData();
}

void EquipmentUpgrade::OnClickClose() {
  PlayClick();
  ShowHide(false);
}

UI_CLASS(EquipmentUpgrade, TabContent) {
  BIND_FIELDS(currentUpgradeItem, abilityText, nextAbilityText, curUpgradeLv, nextUpgradeLv,
              priceText, curGage, upGage, targetItems, listScrollRect, listContainer, itemPrefab,
              autoFillGuideObj, lvUpGuideObj, emptyTextObj, lvUpBtn, lvUpDimmedBtn, itemUpgradeFx)
  BIND_HANDLERS(OnClickLvUpItem, OnClickAutoFill, OnClickClearAll)
}
