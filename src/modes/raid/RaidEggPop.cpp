/*
 * Lets the player turn an egg of one colour into a raid at a chosen level. ShowPop lists the
 * levels from the highest down, and a row's button leads to Create, which asks the server for the
 * raid. The egg is taken and saved only after a good reply; OnCreated then logs the raid, tells
 * the opener and closes. The player's raidLv decides which levels are open.
 */
#include "modes/raid/RaidEggPop.h"

#include "data/ImageManager.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/text/StringUtil.h"
#include "integrations/AppEventManager.h"
#include "modes/raid/RaidShopPop.h"
#include "network/NetworkManager.h"
#include "network/records/ProtocolRecords.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/RaidRules.h"
#include "rules/store/DataManager.h"

namespace {

// One level beyond the last cleared: a raidLv of 4 opens levels 1 to 5.
bool IsOpen(int lv) { return lv <= Data().user->raidLv + 1; }

void UseEgg(RaidType type) {
  constexpr auto location = CurrencyLocation::Raid;
  switch (type) {
    case RaidType::GREEN:
      return Data().UseGreenEgg(1, location);
    case RaidType::BLUE:
      return Data().UseBlueEgg(1, location);
    case RaidType::GOLD:
      return Data().UseGoldEgg(1, location);
    // Red also serves any type not named above. EggsOf falls back the same way, so the egg counted
    // in Create is the one taken here.
    default:
      return Data().UseRedEgg(1, location);
  }
}

}  // namespace

int RaidEggPop::EggsOf(RaidType type) {
  switch (type) {
    case RaidType::GREEN:
      return Data().EggGreen();
    case RaidType::BLUE:
      return Data().EggBlue();
    case RaidType::GOLD:
      return Data().EggGold();
    default:
      return Data().EggRed();
  }
}

void RaidLvItem::SetData(RaidType type, int level, std::function<void(int)> make) {
  lv = level;
  onMake = std::move(make);
  const bool isOpen = IsOpen(lv);
  lockedObj->SetActive(!isOpen);
  btnObj->SetActive(isOpen);
  lvText->text = LanguageManager::GetLevelText(lv);
  if (!isOpen)
    LanguageManager::SetText(
        lockedText.get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_CLEAR_TO_PLAY), lv - 1));
  // A locked level, or one without a rule row, leaves both numbers blank rather than showing those
  // of another level.
  const auto* row = isOpen ? RaidRules::Row(type, lv) : nullptr;
  monsterHpText->text = row ? StringUtil::BigIntToShortString(row->maxHp) : "";
  atkRecomend->text = row ? StringUtil::BigIntToShortString(row->attr_recmd) : "";
}

void RaidLvItem::OnClickMake() {
  // Checked again at the click, apart from the hidden button.
  if (!IsOpen(lv)) return;
  PlayClick();
  onMake(lv);
}

RaidEggPop* RaidEggPop::ShowPop(RaidType type, std::function<void(bool)> onRefresh) {
  auto* pop = GetInstantiateComponent<RaidEggPop>();
  if (!pop) return nullptr;
  pop->type = type;
  pop->onRefresh = std::move(onRefresh);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  LanguageManager::SetText(pop->titleText.get(), RaidRules::Name(type));
  pop->eggImage->sprite = ImageManager::Instance()->GetEggSprite(ToInt(type));
  pop->bgImage->sprite = "tile_" + std::string(RaidRules::Word(type));
  pop->visibleBtn->SetActive(false);
  pop->invisibleBtn->SetActive(true);
  pop->listContainer->InitListData(
      pop->itemPrefab, NumberConst::RAID_MAX_LV, 1, 20, pop->listScrollRect.get(),
      [pop](int index, UEListComponent* cell) {
        // Index 0 is the top level: if the maximum were 50, index 0 would show 50 and index 49
        // level 1.
        static_cast<RaidLvItem*>(cell)->SetData(pop->type, NumberConst::RAID_MAX_LV - index,
                                                [pop](int lv) { pop->Create(lv); });
      });
  // The highest open levels in view.
  pop->listContainer->CenterItem(NumberConst::RAID_MAX_LV - 1 - Data().user->raidLv);
  return pop;
}

void RaidEggPop::OnClickVisible() {
  PlayClick();
  isVisible = !isVisible;
  visibleBtn->SetActive(isVisible);
  invisibleBtn->SetActive(!isVisible);
}

void RaidEggPop::OnClickRaidShop() {
  PlayClick();
  RaidShopPop::ShowPop();
}

void RaidEggPop::Create(int lv) {
  const auto* row = RaidRules::Row(type, lv);
  // The exchange comes last, so a refusal for a missing row or egg doesn't set isCheck and lock
  // the dialog. From then on a second click is dropped while the request runs.
  if (!row || EggsOf(type) < 1 || std::exchange(isCheck, true)) return;
  NetworkManager::Instance()->CreateRaid(
      Data().user->uid, row->id, lv, isVisible,
      [pop = Ref<RaidEggPop>(this), egg = type, lv](NetworkState state, const auto& reply) {
        // Colour and level were captured by value because the dialog may be gone by now. The egg
        // is still paid for then; only the follow-up in OnCreated is left out.
        LoadingPop::HidePop();
        if (state != NetworkState::NORMAL || !reply) {
          ToastPop::ShowPop(LanguageID::MSG_TRY_AGAIN_LATER);
          // Frees the button for another try. After success it stays set, since the dialog closes.
          if (pop) pop->isCheck = false;
          return;
        }
        UseEgg(egg);
        Data().SaveData(DataType::User);
        if (pop) pop->OnCreated(lv);
      });
}

void RaidEggPop::OnCreated(int lv) {
  const UserData& user = *Data().user;
  const auto text = [](int value) { return std::to_string(value); };
  // The egg counts are those left after the hatching, because UseEgg ran before. The third value
  // is the highest open level, not the one chosen.
  AppEventManager::Instance()->LogRaidOpenData(
      RaidRules::Word(type), text(lv), text(user.raidLv + 1), text(user.uid),
      isVisible ? "open" : "private", text(user.eRed), text(user.eGreen), text(user.eBlue),
      text(user.eGold));
  if (onRefresh) onRefresh(true);
  Hide();
}

UI_CLASS(RaidLvItem, UEListComponent) {
  BIND_FIELDS(lvText, monsterHpText, atkRecomend, lockedText, lockedObj, btnObj)
  BIND_HANDLERS(OnClickMake)
}
UI_CLASS(RaidEggPop, UEPopup) {
  BIND_FIELDS(listScrollRect, listContainer, itemPrefab, eggImage, bgImage, visibleBtn,
              invisibleBtn)
  BIND_HANDLERS(OnClickVisible, OnClickRaidShop)
}
