/*
 * Sells and gives draws from the mimic, with equipment on one side of the dialog and companions on
 * the other. A click goes through OnClickOpen, then Buy or a video, to Draw, which charges, rolls
 * and saves everything at once. Show comes after that and merely starts the routine that presents
 * the result, so nothing is lost if the dialog closes midway. Each way to open is a row of
 * kOffers, and isHeroesSide tells Refresh which half to display.
 */
#include "dialogs/draw/ChestPop.h"

#include <algorithm>

#include "data/records/CollectionData.h"
#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/GuideMissionData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/DialoguePop.h"
#include "dialogs/collection/CollectionEntryPop.h"
#include "dialogs/draw/ChestInfoPop.h"
#include "dialogs/draw/DrawResultPop.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/NeedMorePop.h"
#include "dialogs/shop/Packages.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/render/Gpu.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ModelView.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "hud/Shown.h"
#include "hud/company/HeroPickUI.h"
#include "integrations/AppEventManager.h"
#include "integrations/MaxMediationManager.h"
#include "rules/GameManager.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

using L = CurrencyLocation;
using Paid = ChestOpenCurrency;

// Price, count and exp are for one go, and callers multiply them by the number of goes. ForJewels
// done twice costs double its price, gives double its count and adds 1000 exp.
struct Offer {
  ChestOpenCurrency paid;  // AD: free or for a video
  CurrencyType currency;
  int price;
  int count;  // chests or companions
  int exp;    // that the mimic grows by
  L location;
  CommonEvent event;
};
// Indexed by ChestPop::Way, so the rows must keep the order of that enum. The rows before
// HeroVideo give equipment and the rest give companions; Buy and Draw tell them apart by comparing
// with HeroVideo.
constexpr Offer kOffers[] = {
    {Paid::AD, CurrencyType::NONE, 0, 5, 0, L::CHEST_1, CommonEvent::OPEN_MIMIC_FREE},
    {Paid::AD, CurrencyType::NONE, 0, 3, 300, L::CHEST_AD, CommonEvent::OPEN_MIMIC_AD},
    {Paid::JEWEL, CurrencyType::JEWEL, 100, 1, 100, L::CHEST_1, CommonEvent::OPEN_MIMIC_1},
    {Paid::JEWEL, CurrencyType::JEWEL, NumberConst::MIMIC_OPEN_JEWEL,
     NumberConst::MIMIC_ITEM_COUNT_BY_JEWEL, 500, L::CHEST_6, CommonEvent::OPEN_MIMIC_6},
    {Paid::MIMIC_KEY, CurrencyType::MIMIC_KEY, NumberConst::MIMIC_OPEN_KEY,
     NumberConst::MIMIC_ITEM_COUNT_BY_KEY, 1700, L::CHEST_10, CommonEvent::OPEN_MIMIC_10},
    {Paid::AD, CurrencyType::NONE, 0, 1, 0, L::CHEST_HEROES_AD, CommonEvent::OPEN_HEROES_MIMIC_AD},
    {Paid::SOUL_STONE, CurrencyType::SOUL_STONE, 1, 1, 0, L::CHEST_HEROES_1,
     CommonEvent::OPEN_HEROES_MIMIC_6},
    {Paid::SOUL_STONE, CurrencyType::SOUL_STONE, NumberConst::MIMIC_HERO_OPEN_SOULSTONE,
     NumberConst::MIMIC_HERO_COUNT_BY_SOULSTONE, 0, L::CHEST_HEROES_5,
     CommonEvent::OPEN_HEROES_MIMIC_10},
    {Paid::HEROES_KEY, CurrencyType::HEROES_KEY, NumberConst::MIMIC_HERO_OPEN_HEROESKEY,
     NumberConst::MIMIC_HERO_COUNT_BY_HEROESKEY, 0, L::CHEST_HEROES_5,
     CommonEvent::OPEN_HEROES_MIMIC_10}};

int64_t BalanceOf(CurrencyType currency) {
  switch (currency) {
    case CurrencyType::JEWEL:
      return Data().Jewel();
    case CurrencyType::MIMIC_KEY:
      return Data().MimicKey();
    case CurrencyType::SOUL_STONE:
      return Data().SoulStone();
    case CurrencyType::HEROES_KEY:
      return Data().HeroesKey();
    default:
      return 0;
  }
}
void Pay(const Offer& offer, int times) {
  // Widened before the multiplication, so that a large number of goes can't overflow an int.
  const int64_t price = int64_t{offer.price} * times;
  switch (offer.currency) {
    case CurrencyType::JEWEL:
      return Data().UseJewel(price, offer.location);
    case CurrencyType::MIMIC_KEY:
      return Data().UseMimicKey(price, offer.location);
    case CurrencyType::SOUL_STONE:
      return Data().UseSoulStone(price, offer.location);
    case CurrencyType::HEROES_KEY:
      return Data().UseHeroesKey(price, offer.location);
    default:
      return;
  }
}
// Looks the dialog up when called instead of keeping a pointer to it, since it may have closed
// while the key package was open.
void RefreshChest(bool) {
  if (auto* chest = ChestPop::Instance()) chest->Refresh();
}
void AskForMore(CurrencyType currency) {
  switch (currency) {
    case CurrencyType::JEWEL:
      NeedMoreJewelPop::ShowPop();
      return;
    case CurrencyType::SOUL_STONE:
      NeedMoreSoulStone::ShowPop();
      return;
    case CurrencyType::MIMIC_KEY:
      KeyPackagePop::ShowPop(RefreshChest);
      return;
    // HEROES_KEY has no case of its own and ends up here.
    default:
      HeroKeyPackagePop::ShowPop(RefreshChest);
  }
}

// True while the current guide mission asks for a chest and isn't done yet. Refresh then shows the
// free button in place of the paid ones.
bool IsFreeNow() {
  const auto& mission = Data().user->guideMission;
  return mission && mission->metaData && mission->metaData->type == GuideMissionType::OPEN_CHEST &&
         !mission->IsDone();
}

bool HasCompanions() { return Data().user->GetCheckBestStage() > 98; }

std::string VideoText(int used, int64_t next) {
  // Dropping the fraction of the current time keeps this in step with the check in OnClickOpen.
  // With next at 100 and the time at 99.5, one second is left here and a click is still refused;
  // at 100 the count appears and the wait is over.
  const int64_t left = next - static_cast<int64_t>(ServerTime::NowSeconds());
  if (left > 0) return LanguageManager::GetLeftTimeString(left);
  return std::to_string(NumberConst::MIMIC_AD_MAX_COUNT - used) + "/" +
         std::to_string(NumberConst::MIMIC_AD_MAX_COUNT);
}

}  // namespace

ChestPop* ChestPop::ShowPop(bool isHeroes) {
  auto* pop = GetInstantiateComponent<ChestPop>();
  if (!pop) return nullptr;
  instance = pop;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  pop->isHeroesSide = isHeroes;
  Texture::Expect("maps/Stage_2.jpg");  // the mimic's land, read while the dialog grows
  pop->Refresh();
  // Taken before any draw, so that ShowCollectionCompPop can compare the stats with those from
  // when the dialog opened.
  pop->attrBefore = StatCalculator::GetAttr();
  Data().CollectionLevelChanged.Add(pop, [pop](const std::shared_ptr<CollectionData>& set) {
    // One draw may raise several sets, and the highest set_id is kept: if 4 rises and then 2, it
    // stays 4.
    auto& best = pop->levelupCollection;
    if (!best || best->metaData->set_id < set->metaData->set_id) best = set;
  });
  // The first visit brings the first draw.
  if (pop->isHeroesSide && !std::exchange(Data().user->bH, true)) {
    // The flag bH has just been set by the exchange, and User is among the types saved, so the
    // flag and the 10 soul stones go into the same save and the gift comes once. Opening on the
    // equipment side doesn't touch the flag, as isHeroesSide is tested first.
    const RewardList gift{std::make_shared<RewardData>(RewardType::SOUL_STONE, 0, 10)};
    Data().SaveData(RewardManager::SaveRewards(gift, L::Achievement) | DataType::User |
                    DataType::Quest);
    // The first Refresh wrote the soul stone count before the gift arrived.
    pop->Refresh();
    RewardsPop::ShowPop(gift, nullptr);
  }
  return pop;
}

void ChestPop::OnCompleteShow() {
  UEPopup::OnCompleteShow();
  // If an opening is already running, the mimic is neither set up nor made to speak from here.
  if (isOpening) return;
  InitMimic();
  PlayDialogue();
}

void ChestPop::OnClickInfo() {
  PlayClick();
  if (isHeroesSide)
    ChestInfoPop::ShowCompanions();
  else
    ChestInfoPop::ShowPop(Data().GetCurMimicData()->lv);
}

void ChestPop::OnClickBuyKey(int side) {
  PlayClick();
  AskForMore(side == 0 ? CurrencyType::MIMIC_KEY : CurrencyType::HEROES_KEY);
}

void ChestPop::OnClickMimic() {
  if (isOpening) return;
  PlayClick();
  PlayDialogue();
  Play("TOUCH");
}

void ChestPop::PlayDialogue() {
  // The previous line is hidden first, so that quick taps on the mimic don't stack up speech.
  if (dialoguePop) dialoguePop->Hide();
  dialoguePop = DialoguePop::ShowPopup(
      isHeroesSide ? DialogueType::MIMIC_HEROES : DialogueType::MIMIC_EQUIP,
      glm::vec3(RectTransform::Of(dialogueTransform.get())->WorldRect().Center(), 0));
  // What has opened over the mimic stays over what it says.
  if (dialoguePop) dialoguePop->object->SetSiblingIndex(object->SiblingIndex() + 1);
}

void ChestPop::ShowheroGuide() { SetShown(heroguideObj, HasCompanions()); }

// Redraws everything that depends on the side, the balances or the mimic's growth, so it must
// follow a change to any of them. The video countdowns are left to Tick.
void ChestPop::Refresh() {
  const auto& user = *Data().user;
  equipLayout->SetActive(!isHeroesSide);
  partyLayout->SetActive(isHeroesSide);
  // The tab also stays visible when the dialog was opened on the companions' side before the stage
  // that unlocks it.
  partyTabObj->SetActive(isHeroesSide || HasCompanions());
  for (auto& button : tabBtns) button->SetSelected(button->Index() == int(isHeroesSide));
  const bool isFree = IsFreeNow();
  freeBtnOBj->SetActive(isFree);
  multiButtonObj->SetActive(!isFree);
  adButtonObj->SetActive(Data().time->fCC < NumberConst::MIMIC_AD_MAX_COUNT);
  const bool hasClub = Data().GetRoyalGrade() != 0;  // needs no video
  for (auto& image : adImages) image->sprite = hasClub ? "glyph_queen-crown" : "glyph_clapperboard";

  const auto* row = Data().GetCurMimicData();
  const auto& rows = SpecDataManager::Instance()->Mimics();
  LanguageManager::SetText(
      lvText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_MIMIC_LEVEL), row->lv));
  // This compares addresses, so GetCurMimicData has to point into this same table. The last level
  // has nothing to grow towards and shows a full gauge.
  if (row == &rows.back()) {
    LanguageManager::SetText(gageText.get(), LanguageID::MSG_MAX_LEVEL);
    gage->value = 1;
  } else {
    // The row's last and exp are totals at the start and end of the level. With mExp 700, last 500
    // and exp 1500, the text reads 200 / 1,000 and the gauge stands at 0.2.
    const int64_t now = user.mExp - row->last, need = row->exp - row->last;
    gageText->text = StringUtil::Grouped(now) + " / " + StringUtil::Grouped(need);
    gage->value = static_cast<float>(now) / static_cast<float>(need);
  }
  const int limit = isHeroesSide ? NumberConst::HEROES_LIMIT : NumberConst::MIMIC_LIMIT;
  const int toward = isHeroesSide ? user.heroesL : user.mimicL;
  limitGage->value = static_cast<float>(toward) / static_cast<float>(limit);
  LanguageManager::SetText(
      limitText.get(),
      isHeroesSide
          ? StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_CONFIRMED_RARE_HEROES),
                               toward, limit)
          : StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_MIMIC_LEGEND_100),
                               std::to_string(toward) + "/" + std::to_string(limit)));
  jewelCount->text = StringUtil::Grouped(Data().Jewel());
  keyCount->text = StringUtil::Grouped(Data().MimicKey());
  soulStoneCount->text = StringUtil::Grouped(Data().SoulStone());
  heroKeyCount->text = StringUtil::Grouped(Data().HeroesKey());
  // Stops at the shorter of the two lists, so a layout with fewer or more labels than offers is no
  // problem.
  for (size_t way = 0; way < openTexts.size() && way < std::size(kOffers); ++way)
    LanguageManager::SetText(
        openTexts[way].get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_OPEN_CHEST),
                           kOffers[way].count));
  if (isHeroesSide) heroPickUI->UpateUI();
  autoExtractionToggle->isOn = Preference::LoadPreference(Pref::MIMIC_AUTO_EXTRACTION, 0) == 1;
}

void ChestPop::Tick() {
  UEPopup::Tick();
  const auto& time = *Data().time;
  // These texts change with time alone, without any event that would call Refresh.
  adTimeText->text = VideoText(time.fCC, time.nFCT);
  adPartyTimeText->text = VideoText(time.fPCC, time.nFPCT);
}

void ChestPop::OnClickTab(int side) {
  PlayClick();
  // A tap on the side already shown does nothing, and the side can't change during an opening.
  if (isOpening || isHeroesSide == (side == 1)) return;
  isHeroesSide = side == 1;
  // The guide points at this side, so it has done its work once the player is here.
  if (isHeroesSide) SetShown(heroguideObj, false);
  Refresh();
  PlayDialogue();
}

void ChestPop::OnClickAutoExtraction(bool isOn) {
  PlayClick();
  Preference::SavePreference(Pref::MIMIC_AUTO_EXTRACTION, int(isOn));
}

void ChestPop::OnClickOpen(int index) {
  PlayClick();
  if (isOpening || !showing) return;
  const Way way = static_cast<Way>(index);
  if (way == Free) return Show(way, Draw(way, 1, -1));
  if (way != Video && way != HeroVideo) {
    // The -1 means that no hero is favoured; here only the heroes' key uses the one picked in
    // HeroPickUI.
    Buy(way, 1, way == HeroForKey ? HeroPickUI::SelectedHero : -1);
    return;
  }
  // Checked before the video starts, because Draw doesn't look at the space. Companions take no
  // room in the inventory, so HeroVideo skips this.
  if (way == Video && !Data().HasInvenSpace()) {
    NeedMoreInvenPop::ShowPop();
    return;
  }
  const auto& time = *Data().time;
  const int used = way == Video ? time.fCC : time.fPCC;
  const int64_t next = way == Video ? time.nFCT : time.nFPCT;
  // Refresh hides the equipment video's button at the limit but not during the wait, and the
  // companions' button in neither case, so both conditions are tested again here.
  if (used >= NumberConst::MIMIC_AD_MAX_COUNT || ServerTime::NowSeconds() < double(next)) return;
  // The dialog may be gone when the video ends. Draw is static and grants the reward regardless;
  // without the dialog a plain reward list shows it.
  WatchRewardVideo(way == Video ? RewardVideoType::MIMIC : RewardVideoType::MIMIC_HERO,
                   [open = Ref<ChestPop>(this), way] {
                     const auto drawn = Draw(way, 1, -1);
                     if (open)
                       open->Show(way, drawn);
                     else
                       RewardsPop::ShowPop(drawn, nullptr);
                   });
}

bool ChestPop::Buy(Way way, int times, int rateUpHero) {
  const Offer& offer = kOffers[way];
  if (isOpening || !showing) return false;
  // Refusals come in a fixed order: space first, then balance. Nothing has been charged at either
  // point, and each opens the dialog that explains it.
  if (way < HeroVideo && !Data().HasInvenSpace()) {
    NeedMoreInvenPop::ShowPop();
    return false;
  }
  if (BalanceOf(offer.currency) < int64_t{offer.price} * times) {
    AskForMore(offer.currency);
    return false;
  }
  // True means paid and saved; the presentation has only begun by then.
  Show(way, Draw(way, times, rateUpHero));
  return true;
}

// Pays and saves, whether or not the dialog is still there.
std::vector<std::shared_ptr<RewardData>> ChestPop::Draw(Way way, int times, int rateUpHero) {
  const Offer& offer = kOffers[way];
  const bool isHeroes = way >= HeroVideo;
  // Charges without asking, so the balance, the space and the video limits must have been checked
  // by the caller.
  Pay(offer, times);
  std::vector<std::shared_ptr<RewardData>> rewards;
  for (int i = 0; i < times; ++i) {
    if (isHeroes) {
      Append(rewards, RewardManager::OpenMimicHeroes(offer.count, rateUpHero, way == HeroVideo));
    } else {
      // Each draw is fed to it, so that the later ones may come from a higher level.
      Append(rewards, RewardManager::OpenMimic(*Data().GetCurMimicData(), offer.count, false));
      // Added after each go, not once at the end: three goes with ForKey add 1700 each time, 5100
      // in all. A free draw adds 0.
      Data().user->mExp += offer.exp;
    }
  }
  const int drawn = offer.count * times;
  QuestManager::ReportQuest(isHeroes ? QuestID::OPEN_HEROES : QuestID::OPEN_CHEST, drawn, false,
                            true);
  // Runs before SaveRewards, so that the list saved, returned and shown is the one left after
  // extraction. Free, video and single jewel draws never extract, whatever the toggle says.
  if ((way == ForJewels || way == ForKey) &&
      Preference::LoadPreference(Pref::MIMIC_AUTO_EXTRACTION, 0) == 1)
    RewardManager::EquipmentRewardToExtract(rewards);
  DataType changed = RewardManager::SaveRewards(rewards, offer.location) | DataType::User |
                     DataType::Quest | (isHeroes ? DataType::Heroes : DataType::Equipment);
  // A free draw counts as 1 towards the mission although it gives 5 chests; other draws count
  // every chest, so a video counts 3.
  if (!isHeroes)
    MissionManager::ReportMission(GuideMissionType::OPEN_CHEST, way == Free ? 1 : drawn);
  if (way == Video || way == HeroVideo) {
    // The wait runs from the moment the reward is drawn, not from the click that started the
    // video.
    const int64_t next =
        static_cast<int64_t>(ServerTime::NowSeconds()) + NumberConst::MIMIC_AD_TIME_SEC;
    (way == Video ? Data().time->nFCT : Data().time->nFPCT) = next;
    ++(way == Video ? Data().time->fCC : Data().time->fPCC);
    changed |= DataType::Time;
  }
  // One save after all changes, so that the payment, the rewards, the exp and the video counters
  // are stored together.
  Data().SaveData(changed);
  if (isHeroes && way != HeroTen) Data().HeroPackTrackingData().UpdateRewardHistory(rewards);
  if (auto* events = AppEventManager::Instance()) {
    events->LogCommonEvent(offer.event);
    if (way == HeroForKey) events->LogHeroKeyEvent(rateUpHero, times);
  }
  return rewards;
}

void ChestPop::Show(Way way, std::vector<std::shared_ptr<RewardData>> drawn) {
  if (dialoguePop) dialoguePop->Hide();
  chestOpenCurrency = kOffers[way].paid;
  // Kept in a member, since the routine goes on after this call has returned.
  rewards = std::move(drawn);
  StartRoutine(ShowResult());
}

void ChestPop::ShowCollectionCompPop() {
  // Taking the set out clears it, so each rise is told once and a second call without a new rise
  // returns at once.
  const auto set = std::exchange(levelupCollection, nullptr);
  if (!set) return;
  CollectionCompPop::ShowPop(set);
  GameManager::CheckAttr(attrBefore);
}

UI_CLASS(ChestPop, UEPopup) {
  BIND_FIELDS(equipLayout, partyLayout, freeBtnOBj, multiButtonObj, adButtonObj, bodyObj, skipObj,
              closeBtnObj, partyTabObj, heroguideObj, dialogueTransform, legendText, lvText,
              gageText, limitText, adTimeText, adPartyTimeText, jewelCount, keyCount,
              soulStoneCount, heroKeyCount, gage, limitGage, autoExtractionToggle, tabBtns,
              openTexts, adImages, mimicView, mimicRoot, heroPickUI, openFx)
  BIND_HANDLERS(OnClickOpen, OnClickTab, OnClickAutoExtraction, OnClickMimic, OnClickSkip,
                OnClickInfo, OnClickBuyKey)
}
