/*
 * Raises one piece of equipment by feeding it essences and other equipment for coins. Show builds
 * the rows of materials with Stack, and taps, auto fill and clear then change only how many of
 * each row are chosen. UpdateData derives addExp, targetLv, price and canUpgrade from those
 * numbers; the other methods rely on them, so it has to run after every change of choice. Feed
 * uses up the chosen materials, applies those results and repaints.
 */
#include "tabs/EquipmentUpgrade.h"

#include <algorithm>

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
#include "tabs/EquipmentItem.h"
#include "tabs/EquipmentText.h"

namespace {

// Without anything that its owner would miss.
bool IsFresh(const EquipmentData& item) {
  // An id of 0 is an unused place, so one other id is enough to make the piece count as not fresh.
  auto has = [](const auto& options) {
    return std::any_of(options.begin(), options.end(), [](int id) { return id != 0; });
  };
  return !item.l && item.e == 0 && item.exp == 0 && !has(item.a) && !has(item.b) && !has(item.c);
}

}  // namespace

std::vector<EquipmentUpgrade::Material> EquipmentUpgrade::Stack(
    const std::shared_ptr<EquipmentData>& item, const Items& items) {
  std::vector<Material> list;
  // The order of the rows matters: OnClickAutoFill goes from the back, so it uses equipment before
  // essences, and small essences before medium ones.
  for (ExtractGrade grade : {ExtractGrade::Medium, ExtractGrade::Small}) {
    const auto essence = Data().GetEquipmentExtract(item->metaData->type, grade);
    // Essence rows keep items empty and carry only a count. The search below and Feed tell them
    // from equipment by that.
    if (essence && essence->Count() > 0) list.emplace_back(essence, essence->Count(), false);
  }
  for (const auto& other : items) {
    auto same = std::find_if(list.begin(), list.end(), [&](const Material& material) {
      // Only fresh pieces with the same id share a row: three fresh ones and one with exp make a
      // row of 3 and a row of 1.
      return !material.items.empty() && material.data->id == other->id && IsFresh(*material.data);
    });
    if (same == list.end() || !IsFresh(*other)) {
      // Starts at 0 because the piece is counted below, which keeps count equal to the number of
      // items. The iterator is taken anew, as growing the vector may invalidate it.
      list.emplace_back(other, 0, false);
      same = list.end() - 1;
    }
    same->items.push_back(other);
    ++same->count;
  }
  return list;
}

int64_t EquipmentUpgrade::PriceOf(int grade, int64_t exp) {
  // Grows with the square of the grade: 100 exp at grade 3 costs 900 times the factor. The two
  // mastery stats are added as fractions, so 0.1 and 0.1 take off a fifth.
  const int64_t base = exp * grade * grade * NumberConst::UP_FOR_EQUIP_LV;
  const float discount = Data().GetMasteryStatByID(MasteryID::mastery_rogue_1_equipCost) +
                         Data().GetMasteryStatByID(MasteryID::mastery_rogue_2_equipCost);
  return base - static_cast<int64_t>(discount * static_cast<float>(base));
}

void EquipmentUpgrade::Show(const std::shared_ptr<EquipmentData>& item, const Items& items) {
  // The attributes as they were on opening. Feed hands them to CheckAttr after the upgrade.
  attr = StatCalculator::GetAttr();
  data = item;
  list = Stack(item, items);
  ShowHide(true);
  listContainer->InitListData(
      itemPrefab, static_cast<int>(list.size()), 6, 12, listScrollRect.get(),
      [this](int index, UEListComponent* cell) {
        auto* shown = static_cast<EquipmentItem*>(cell);
        const auto at = static_cast<size_t>(index);
        // Looked up anew on each repaint, so the cell follows the current choice. The list has to
        // keep its rows in step with the cells.
        const Material& material = list[at];
        shown->SetData(material.data);
        shown->SetSelected(material.chosen > 0);
        shown->countText->text = material.chosen > 0 ? std::to_string(material.chosen) + "/" +
                                                           std::to_string(material.count)
                                                     : "x" + std::to_string(material.count);
        // One more each time, and after the last none.
        shown->SetOnSelect([this, at](const auto&) {
          // With 2 in the row, taps give 1, 2 and then 0. Clearing passes a negative number, which
          // Choose lets through without its checks.
          Choose(at, list[at].chosen < list[at].count ? 1 : -list[at].chosen);
        });
      });
  UpdateData();
}

void EquipmentUpgrade::Refresh() {
  if (object->ActiveSelf()) UpdateData();
}

void EquipmentUpgrade::UpdateData() {
  const int grade = data->metaData->grade;
  addExp = 0;
  bool anyChosen = false;
  for (const Material& material : list) {
    addExp += material.equipExp * material.chosen;
    anyChosen |= material.chosen > 0;
  }
  targetLv = DataManager::GetEquipmentLv(grade, data->exp + addExp);
  price = PriceOf(grade, addExp);
  // A piece at the top level can't be fed, and the chosen materials may reach the top level but
  // not pass it.
  canUpgrade = anyChosen && price <= Data().Coin() && data->lv < NumberConst::MAX_EQUIP_LV &&
               targetLv <= NumberConst::MAX_EQUIP_LV;

  currentUpgradeItem->SetData(data);
  emptyTextObj->SetActive(list.empty());
  lvUpBtn->SetActive(canUpgrade);
  lvUpDimmedBtn->SetActive(!canUpgrade);
  priceText->text = StringUtil::BigIntToShortString(price);
  LanguageManager::SetText(abilityText.get(), EquipmentAbilities(*data));
  LanguageManager::SetText(nextAbilityText.get(), EquipmentAbilities(*data, targetLv - data->lv));
  curUpgradeLv->text = "Lv. " + std::to_string(data->lv);
  nextUpgradeLv->text = "Lv. " + std::to_string(targetLv);
  // The table holds exp for grade 1, so its bounds are multiplied by the grade. With last 100, exp
  // 150, grade 2 and 240 gathered, the gauge shows (240 - 200) / 100 = 0.4. A row without a span
  // would divide by zero and is skipped.
  if (const auto* row = ::Items::Level(targetLv); row && row->exp > row->last)
    upGage->value = static_cast<float>(data->exp + addExp - row->last * grade) /
                    static_cast<float>((row->exp - row->last) * grade);
  const auto* missions = MissionManager::Instance();
  // The hint moves from auto fill to the level-up button as soon as something is chosen.
  const bool isHinted =
      missions && missions->CurGuideMission == GuideMissionType::LEVELUP_EQUIPMENT;
  autoFillGuideObj->SetActive(isHinted && !anyChosen);
  lvUpGuideObj->SetActive(isHinted && anyChosen);
  // The size is passed again because Feed may have removed rows.
  listContainer->RefreshAll(static_cast<int>(list.size()));
}

void EquipmentUpgrade::Choose(size_t index, int by) {
  Material& material = list[index];
  // Both checks stop only adding, so a choice can be taken back at any time.
  if (by > 0 && material.data->l) return ToastPop::ShowPop(LanguageID::MSG_EQUIP_IS_LOCKED);
  if (by > 0 && targetLv >= NumberConst::MAX_EQUIP_LV)
    return ToastPop::ShowPop(LanguageID::MSG_MAX_LEVEL);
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
  // What is missing to the start of the next level, counting what is already chosen. With last
  // 150, grade 2, 200 exp and 40 chosen, that is 60.
  int64_t need = int64_t{next->last} * grade - data->exp - addExp;
  BigInteger budget = Data().Coin() - price;
  bool canPay = true, anyTaken = false;
  // The index is lowered inside the test, so the body sees the last row first and the unsigned
  // value is never used after passing 0.
  for (size_t i = list.size(); i-- > 0 && need > 0 && canPay;) {
    Material& material = list[i];
    const int left = material.count - material.chosen;
    // Rows without exp are also skipped because the next steps divide by it.
    if (left == 0 || material.data->l || material.equipExp <= 0) continue;
    const int64_t each = PriceOf(grade, material.equipExp);
    // Rounded up, so the level is really reached: 60 missing at 25 each takes 3, if the row has
    // that many.
    const int64_t wanted =
        std::min<int64_t>(left, (need + material.equipExp - 1) / material.equipExp);
    int64_t take = wanted;
    // A free material skips this, which also avoids dividing by 0. With 250 coins at 100 each and
    // 3 wanted, 2 are taken and the search ends.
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
  // The first reason that applies is named: nothing chosen, then too few coins, then the level
  // limit.
  ToastPop::ShowPop(addExp == 0                         ? LanguageID::MSG_SELECT_EQUIP_MATERIALS
                    : BigInteger(price) > Data().Coin() ? LanguageID::MSG_NOT_ENOUGH_COIN
                                                        : LanguageID::MSG_MAX_LEVEL);
}

void EquipmentUpgrade::Feed() {
  const auto type = data->metaData->type;
  for (Material& material : list) {
    if (material.data->extractGrade == ExtractGrade::Small)
      Data().RemoveExtractionSmall(type, material.chosen);
    else if (material.data->extractGrade == ExtractGrade::Medium)
      Data().RemoveExtraction(type, material.chosen);
    // Essence rows have no items and skip this. Equipment goes from the back, so the front piece,
    // which stands for the row, is the last to be removed.
    for (int i = 0; i < material.chosen && !material.items.empty(); ++i) {
      Data().RemoveEquipment(material.items.back());
      material.items.pop_back();
    }
    // Lowers the count and clears the choice in one step: 5 with 2 chosen becomes 3 with none.
    material.count -= std::exchange(material.chosen, 0);
    if (!material.items.empty()) material.data = material.items.front();
  }
  std::erase_if(list, [](const Material& material) { return material.count < 1; });

  const int before = data->lv;
  // addExp and price still come from the last UpdateData. The choices are already cleared, so
  // calling it before both are applied would make them 0.
  data->exp += addExp;
  data->lv = DataManager::GetEquipmentLv(data->metaData->grade, data->exp);
  Data().UseCoin(price, CurrencyLocation::EQUIP_UPGRADE);
  MissionManager::ReportMission(GuideMissionType::LEVELUP_EQUIPMENT, 1);
  // The quest counts levels gained, so going from 5 to 7 reports 2, while the mission above counts
  // each feeding even if the level stays.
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
              priceText, upGage, listScrollRect, listContainer, itemPrefab, autoFillGuideObj,
              lvUpGuideObj, emptyTextObj, lvUpBtn, lvUpDimmedBtn, itemUpgradeFx)
  BIND_HANDLERS(OnClickLvUpItem, OnClickAutoFill, OnClickClearAll)
}
