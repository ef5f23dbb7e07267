/*
 * Lists the levels of the three dungeons and lets the player into one. ShowPop chooses the first
 * tab, and OnClickTab fills the list with DungeonLvItem cells, which work out from the best level
 * beaten whether they are locked, open or next. A click on a cell goes to Join, which checks the
 * wait and the purse, offers the choice of skills and runes where it is available, and ends in
 * Enter. The pop and its cells both read SecondsLeft in Tick, so buttons and times change while
 * the list is open.
 */
#include "modes/dungeon/DungeonPop.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/text/NumberUtil.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "ingame/InGameManager.h"
#include "modes/SkillRuneSelectPop.h"
#include "modes/WithBundle.h"
#include "modes/dungeon/Dungeon.h"
#include "notices/ToastPop.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"

namespace {

const Dungeon& Of(DungeonType type) { return Dungeon::Of(type); }
int BestOf(DungeonType type) { return (*Data().user).*Of(type).best; }
// Negative once the time has passed. 0 still counts as waiting wherever this is used, which agrees
// with the test in PlayDungeonAuto.
int64_t SecondsLeft(DungeonType type) {
  return (*Data().time).*Of(type).next - static_cast<int64_t>(ServerTime::NowSeconds());
}
void Enter(DungeonType type, int lv) {
  // The dungeon starts only when its assets are there. Type and level are copied, so the pop need
  // not outlive the load.
  WithBundle(AssetBundleType::DUNGEON, [type, lv] {
    InGameManager::Instance()->PlayDungeon(type, lv);
    UEPopup::HideAll();
    if (auto* events = AppEventManager::Instance()) events->LogCommonEvent(Of(type).event);
  });
}

}  // namespace

void DungeonLvItem::SetData(DungeonPop* dungeons, DungeonType dungeon, int level) {
  parent = dungeons;
  type = dungeon;
  lv = level;
  const int best = BestOf(dungeon);
  // With level 4 beaten, 5 is open and 6 is locked, asking for 5 to be cleared.
  const bool isLocked = lv > best + 1;
  int monsters = 0;
  BigInteger attack = 0;
  // A level may have several rows: their counts add up, while the attack is taken from the last
  // one.
  for (const auto& row : SpecDataManager::Instance()->Dungeons())
    if (row.dType == dungeon && row.lv == lv) {
      monsters += row.count;
      attack = row.atk;
    }
  iconImage->sprite = Of(dungeon).icon;
  LanguageManager::SetText(
      lvText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_CHAR_LEVEL), lv));
  monsterCountText->text = std::to_string(monsters);
  // The monsters are divided in whole numbers: 23 of them with an attack of 100 give 4 * 100 =
  // 400.
  recommandAttrText->text = StringUtil::BigIntToShortString(
      NumberUtil::BigIntMultiply(attack, static_cast<float>(monsters / 5)));
  lockedObj->SetActive(isLocked);
  // Set before Tick is called, because Tick reads it to choose the button.
  isOpen = !isLocked;
  Tick();
  Get<Image>()->sprite = isLocked ? "row_off" : "row";
  hardCover->SetActive(lv > NumberConst::DUNGEON_HARD_LV);
  challengeArrowObj->SetActive(lv == best + 1);
  if (isLocked)
    LanguageManager::SetText(
        lockedText.get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_CLEAR_TO_PLAY), lv - 1));
  const auto* missions = MissionManager::Instance();
  // The guide points only at the next level to beat, and only while its current mission is this
  // dungeon's.
  guideObj->SetActive(lv == best + 1 && missions &&
                      missions->CurGuideMission == Of(dungeon).mission);
}

// An open level shows one of the two buttons, a locked one neither. When the wait runs out, they
// change places without a new SetData.
void DungeonLvItem::Tick() {
  const bool isWaiting = SecondsLeft(type) >= 0;
  btnObj->SetActive(isOpen && !isWaiting);
  waitBtnObj->SetActive(isOpen && isWaiting);
}

void DungeonLvItem::OnClickJoinDungeon() {
  if (parent) parent->Join(lv);
}

DungeonPop* DungeonPop::ShowPop(DungeonType type) {
  auto* pop = GetInstantiateComponent<DungeonPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  const auto* missions = MissionManager::Instance();
  // Hides the tabs that aren't unlocked yet. A type that the caller asked for is kept; otherwise
  // the guide's dungeon is taken.
  for (int i = 0; i < 3; ++i) {
    const auto& kind = kDungeons[i];
    pop->tabObjs[static_cast<size_t>(i)]->SetActive(MissionManager::CanUseContents(kind.mission));
    // Where the guide points, or where there is no wait.
    if (type == DungeonType::NONE && missions && missions->CurGuideMission == kind.mission)
      type = static_cast<DungeonType>(i);
  }
  // Still undecided, so the first unlocked dungeon without a wait is taken.
  for (int i = 0; i < 3 && type == DungeonType::NONE; ++i)
    if (MissionManager::CanUseContents(kDungeons[i].mission) &&
        SecondsLeft(static_cast<DungeonType>(i)) < 0)
      type = static_cast<DungeonType>(i);
  // When neither loop found a dungeon, the first tab opens.
  pop->OnClickTab(std::max(0, ToInt(type)));
  return pop;
}

void DungeonPop::OnClickTab(int type) {
  // The first call comes from ShowPop, while curType is still NONE, and should make no click.
  if (curType != DungeonType::NONE) PlayClick();
  // The tab that is already open isn't filled again, which would also move the list.
  if (ToInt(curType) == type) return;
  curType = static_cast<DungeonType>(type);
  for (auto& button : tabBtns) button->SetSelected(button->Index() == type);
  LanguageManager::SetText(descText.get(), Of(curType).desc);
  LanguageManager::SetText(hardDungeonText.get(), Of(curType).hardBonus);
  // The highest level is at the top. With 100 levels and 40 beaten, the item to centre is 100 - 1
  // - 40 = 59, and that cell shows level 41. When all are beaten the index would be -1, so it is
  // held at 0.
  listContainer->InitListData(itemPrefab, NumberConst::DUNGEON_MAX_LV, 1, 12, listScrollRect.get(),
                              [this](int index, UEListComponent* cell) {
                                static_cast<DungeonLvItem*>(cell)->SetData(
                                    this, curType, NumberConst::DUNGEON_MAX_LV - index);
                              });
  // The level to beat next in the middle.
  listContainer->CenterItem(std::max(0, NumberConst::DUNGEON_MAX_LV - 1 - BestOf(curType)));
}

void DungeonPop::Tick() {
  UEPopup::Tick();
  for (size_t i = 0; i < tabTimeTexts.size(); ++i) {
    // The texts stand in the order of DungeonType, as the tabs do.
    const int64_t wait = SecondsLeft(static_cast<DungeonType>(i));
    LanguageManager::SetText(tabTimeTexts[i].get(),
                             wait >= 0 ? LanguageManager::GetLeftTimeString(wait) : std::string());
  }
}

void DungeonPop::Join(int lv) {
  PlayClick();
  if (!showing) return;
  if (SecondsLeft(curType) >= 0) return ToastPop::ShowPop(LanguageID::MSG_NOT_READY);
  // Asked on the way in because the payment after the last monster relies on it.
  if (curType == DungeonType::COIN && !Data().HasCoinSpace())
    return ToastPop::ShowPop(LanguageID::MSG_GOLD_IS_FULL);
  // Keeps the dungeon and level of this click, since the choice of skills and runes may call it
  // later.
  const auto enter = [type = curType, lv] { Enter(type, lv); };
  const auto* tabs = TabUI::Instance();
  if (tabs && tabs->CanShowRune())
    return SkillRuneSelectPop::ShowPop(LanguageManager::GetText(Of(curType).title),
                                       Of(curType).loadout, enter);
  enter();
}

UI_CLASS(DungeonLvItem, UEListComponent) {
  BIND_FIELDS(iconImage, lvText, monsterCountText, recommandAttrText, lockedText, lockedObj, btnObj,
              waitBtnObj, guideObj, hardCover, challengeArrowObj)
  BIND_HANDLERS(OnClickJoinDungeon)
}
UI_CLASS(DungeonPop, UEPopup) {
  BIND_FIELDS(tabBtns, tabObjs, tabTimeTexts, descText, hardDungeonText, listScrollRect,
              listContainer, itemPrefab)
  BIND_HANDLERS(OnClickTab)
}
