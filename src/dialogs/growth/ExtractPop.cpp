/*
 * Analyses an item for jewels and turns its levels into essence. The item's ext carries the state:
 * 0 means not analysed, anything else is the share of essence that an extraction yields. Each
 * button first asks for confirmation, then Analize or Extract checks the conditions again, as they
 * may have changed while the question was open. Extract settles and saves everything before
 * Dissolve plays the show, and isExtracting keeps both buttons out of use from then on.
 */
#include "dialogs/growth/ExtractPop.h"

#include <algorithm>

#include "data/ImageManager.h"
#include "data/records/EquipmentExtractData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "engine/math/Rounding.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "foundation/tween/Shake.h"
#include "notices/MessagePop.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"
#include "tabs/equipment/EquipmentItem.h"

namespace {

// Counts on the essence texts lying in the same order as the equipment types: the type after
// WEAPON takes the text after the weapon's.
LanguageID EssenceName(EquipmentType type) {
  return static_cast<LanguageID>(ToInt(LanguageID::COMMON_EXTRACT_ESSENCE_WEAPON) + ToInt(type) -
                                 ToInt(EquipmentType::WEAPON));
}

}  // namespace

// The level's row gives the experience, which is scaled by grade and by ext and then rounded. With
// last 1000, grade 3, ext 0.5 and an EXTRACT_EXP of 100 that would be 15. A level without a row
// yields 0, as does an item not yet analysed.
int ExtractPop::GetExtractItemCount(const EquipmentData& item) {
  for (const auto& row : SpecDataManager::Instance()->EquipExps())
    if (row.lv == item.lv)
      return RoundToInt(static_cast<float>(row.last) * static_cast<float>(item.metaData->grade) /
                        static_cast<float>(NumberConst::EXTRACT_EXP) * item.ext);
  return 0;
}

ExtractPop* ExtractPop::ShowPop(const std::shared_ptr<EquipmentData>& shown) {
  auto* pop = GetInstantiateComponent<ExtractPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->data = shown;
  LanguageManager::SetText(pop->itemName.get(), shown->metaData->GetName());
  const auto type = shown->metaData->type;
  LanguageManager::SetText(pop->extractItemNameText.get(), EssenceName(type));
  if (const auto* images = ImageManager::Instance())
    pop->ExtractItemImg->sprite = images->GetEquipmentIcon(
        EquipmentExtractData(1, ExtractGrade::Medium, type).metaData->asset_id);
  // Needs data, so it comes after the item is stored.
  pop->UpdateData();
  return pop;
}

void ExtractPop::UpdateData() {
  item->SetData(data);
  const bool canPay = Data().Jewel() >= NumberConst::EQUIP_ANALIZE_PRICE;
  analizeBtn->SetActive(canPay && !isExtracting);
  analizeDimmedBtn->SetActive(!canPay || isExtracting);
  const bool canExtract = data->ext != 0 && !isExtracting;
  extractBtn->SetActive(canExtract);
  extractDimmedBtn->SetActive(!canExtract);
  LanguageManager::SetText(extractBtnText.get(), data->ext == 0 ? LanguageID::COMMON_EXTRACT
                                                                : LanguageID::COMMON_EXTRACT_AGAIN);
  // No amount can be told before the first analysis, so a question mark stands in and the colours
  // by share are skipped.
  if (data->ext == 0) {
    extractCountText->text = "?";
    extractCountText->color = Color::Hex(0x8D7F9C);
    return;
  }
  extractCountText->text = std::to_string(GetExtractItemCount(*data)) + " (" +
                           StringUtil::Percent(data->ext * 100, "0") + ")";
  extractCountText->color = Color::Hex(data->ext > 0.9f   ? 0x2F68BE
                                       : data->ext > 0.7f ? 0x33963F
                                                          : 0x2B2140);
}

void ExtractPop::OnClickAnalize() {
  PlayClick();
  if (isExtracting) return;
  if (Data().Jewel() < NumberConst::EQUIP_ANALIZE_PRICE) {
    // The jewels may have grown by the time that window closes, so the buttons are worked out
    // again.
    if (auto* need = NeedMoreJewelPop::ShowPop())
      need->SetOnCompleteHide(Guard(this, [this] { UpdateData(); }));
    return;
  }
  MessagePop::AskToSpend(NumberConst::EQUIP_ANALIZE_PRICE, Guard(this, [this] { Analize(); }));
}

void ExtractPop::Analize() {
  if (isExtracting || Data().Jewel() < NumberConst::EQUIP_ANALIZE_PRICE) return;
  // The first draw lies between 0.5 and 0.86, so it never earns the top colour. Later ones add two
  // draws, which favours the middle and can come close to 1: 0.4 and 0.45 give 0.85, while 0.23
  // and 0.24 are lifted to 0.5. The new share replaces the old one even if it is lower.
  data->ext = data->ext == 0
                  ? Random::Range(0.5f, 0.86f)
                  : std::max(0.5f, Random::Range(0.225f, 0.5f) + Random::Range(0.225f, 0.5f));
  Data().UseJewel(NumberConst::EQUIP_ANALIZE_PRICE, CurrencyLocation::EQUIP_ANALIZE);
  Data().SaveData(DataType::User | DataType::Equipment);
  analizeFx->Play();
  UpdateData();
  GameManager::RefreshUI();
}

void ExtractPop::OnClickExtract() {
  PlayClick();
  if (data->ext == 0 || isExtracting) return;
  MessagePop::Ask(LanguageID::MSG_RE_ASK_EXTRACT, Guard(this, [this] { Extract(); }));
}

// What comes is paid at once; the show only follows.
void ExtractPop::Extract() {
  if (data->ext == 0 || isExtracting) return;
  // Counted before the reset below, since level and ext both go into it. The item itself stays,
  // back at level 1.
  const int count = GetExtractItemCount(*data);
  Data().AddExtraction(data->metaData->type, count);
  data->lv = 1;
  data->exp = 0;
  data->ext = 0;
  Data().SaveData(DataType::User | DataType::Equipment);
  Data().RefreshStatusData();
  isExtracting = true;
  GameManager::RefreshUI();
  StartRoutine(Dissolve(count));
}

Routine ExtractPop::Dissolve(int count) {
  UpdateData();
  PlaySound(SoundFX::sfx_item_fusion);
  co_await Shake(item->object, 2.6f, 0.05f);
  extractFx->Play();
  co_await WaitSeconds{0.4f};
  // Only shows the essence, which Extract has already added.
  RewardsPop::ShowPop(
      {std::make_shared<RewardData>(RewardType::EXTRACT, ToInt(data->metaData->type), count)},
      nullptr);
  Hide();
}

UI_CLASS(ExtractPop, UEPopup) {
  BIND_FIELDS(item, itemName, extractBtnText, extractItemNameText, extractCountText, ExtractItemImg,
              analizeBtn, analizeDimmedBtn, extractBtn, extractDimmedBtn, analizeFx, extractFx)
  BIND_HANDLERS(OnClickAnalize, OnClickExtract)
}
