/*
 * Sells and gives away chests and companions, and plays the opening. A click goes to OnClickOpen,
 * which tests space, video limits and balance; Open then takes the price, draws the rewards and
 * saves everything, and only after that does ShowRewards play the animation and open the list.
 * While isOpening is set, clicks on tabs and offers are refused. Refresh redraws both sides from
 * the saved data, and Tick keeps the video texts current.
 */
#include "dialogs/progression/ChestPop.h"

#include <algorithm>
#include <cmath>

#include "data/records/CollectionData.h"
#include "data/records/GuideMissionData.h"
#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "data/store/DataManager.h"
#include "data/store/ItemOffers.h"
#include "dialogs/progression/CollectionEntryPop.h"
#include "dialogs/progression/NeedMorePop.h"
#include "dialogs/progression/PayRewards.h"
#include "dialogs/progression/RewardVideo.h"
#include "dialogs/progression/RewardsPop.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "foundation/ui/UESwitchButton.h"
#include "integrations/MaxMediationManager.h"
#include "rules/MissionManager.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "server/GameManager.h"
#include "server/NetworkManager.h"

namespace {

using L = CurrencyLocation;

// What one way of opening costs and gives. Price and count are separate: a single payment of the
// price buys the whole count.
struct Offer {
  CurrencyType currency;  // NONE: free or for a video
  int price;
  int count;  // chests or companions
  int exp;    // that the mimic grows by
  L location;
};
// Indexed by Way, which the buttons pass as a number, so the order of the rows must match its
// values. The rows from HeroVideo on give companions, those before it give chests. The second row,
// for instance, gives 3 chests for a video and 300 experience.
constexpr Offer kOffers[] = {
    {CurrencyType::NONE, 0, 5, 0, L::CHEST_1},
    {CurrencyType::NONE, 0, 3, 300, L::CHEST_AD},
    {CurrencyType::JEWEL, 100, 1, 100, L::CHEST_1},
    {CurrencyType::JEWEL, NumberConst::MIMIC_OPEN_JEWEL, NumberConst::MIMIC_ITEM_COUNT_BY_JEWEL, 500,
     L::CHEST_6},
    {CurrencyType::MIMIC_KEY, NumberConst::MIMIC_OPEN_KEY, NumberConst::MIMIC_ITEM_COUNT_BY_KEY,
     1700, L::CHEST_10},
    {CurrencyType::NONE, 0, 1, 0, L::CHEST_HEROES_AD},
    {CurrencyType::SOUL_STONE, 1, 1, 0, L::CHEST_HEROES_1},
    {CurrencyType::SOUL_STONE, NumberConst::MIMIC_HERO_OPEN_SOULSTONE,
     NumberConst::MIMIC_HERO_COUNT_BY_SOULSTONE, 0, L::CHEST_HEROES_5},
    {CurrencyType::HEROES_KEY, NumberConst::MIMIC_HERO_OPEN_HEROESKEY,
     NumberConst::MIMIC_HERO_COUNT_BY_HEROESKEY, 0, L::CHEST_HEROES_5}};

DataManager& Data() { return *DataManager::Instance(); }
void Play(SoundFX sound) {
  if (auto* sounds = SoundManager::Instance()) sounds->PlaySFX(sound);
}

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
      // An offer without a currency has price 0, and 0 is not less than 0, so it passes the test
      // of the balance.
      return 0;
  }
}
// Doesn't test the balance: OnClickOpen must have done so. Free offers and videos fall through to
// the default and cost nothing.
void Pay(const Offer& offer) {
  switch (offer.currency) {
    case CurrencyType::JEWEL:
      return Data().UseJewel(offer.price, offer.location);
    case CurrencyType::MIMIC_KEY:
      return Data().UseMimicKey(offer.price, offer.location);
    case CurrencyType::SOUL_STONE:
      return Data().UseSoulStone(offer.price, offer.location);
    case CurrencyType::HEROES_KEY:
      return Data().UseHeroesKey(offer.price, offer.location);
    default:
      return;
  }
}
void AskForMore(CurrencyType currency) {
  switch (currency) {
    case CurrencyType::JEWEL:
      NeedMoreJewelPop::ShowPop();
      return;
    case CurrencyType::SOUL_STONE:
      NeedMoreSoulStone::ShowPop();
      return;
    default:
      // All other currencies are taken for keys, and the dialog is told which one.
      NeedMoreKeyPop::ShowPop(currency);
  }
}

// The free opening exists only while the current guide mission asks for a chest and isn't done.
// Refresh shows its button in place of the others.
bool IsFreeNow() {
  const auto& mission = Data().user->guideMission;
  return mission && mission->metaData && mission->metaData->type == GuideMissionType::OPEN_CHEST &&
         !mission->IsDone();
}

bool HasCompanions() {
  return Data().user->GetCheckBestStage() >= NumberConst::PARTY_CONTENT_UNLOCK_STAGE;
}

// The same things together, the best last.
RewardList Together(const RewardList& rewards) {
  RewardList shown;
  // Merged into a new list, so the caller's rewards stay single for saving and tracking.
  AddAlike(shown, rewards);
  // Sorts by the value of the reward type, so higher types come last; equal types keep their
  // order.
  std::stable_sort(shown.begin(), shown.end(),
                   [](const auto& a, const auto& b) { return a->reward_type < b->reward_type; });
  return shown;
}

std::string VideoText(int used, int64_t next) {
  const int64_t left = next - static_cast<int64_t>(NetworkManager::NowSeconds());
  // While the wait lasts the text is the time left. After it comes what is left of the limit: with
  // a limit of 5 and 2 used it would read 3/5.
  if (left > 0) return LanguageManager::GetLeftTimeString(left);
  return std::to_string(NumberConst::MIMIC_AD_MAX_COUNT - used) + "/" +
         std::to_string(NumberConst::MIMIC_AD_MAX_COUNT);
}

}  // namespace

ChestPop* ChestPop::ShowPop(bool isHeroes) {
  auto* pop = GetInstantiateComponent<ChestPop>();
  if (!pop) return nullptr;
  instance = pop;
  Play(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, true);
  // A request for the companions' side falls back to the chests until the party is unlocked.
  pop->isHeroesSide = isHeroes && HasCompanions();
  Data().CollectionLevelChanged.Add(pop, [pop](const auto& set) {
    // Several sets may rise before the rewards are shown. The one with the highest id is kept, and
    // ShowRewards takes it.
    if (!pop->risenSet || pop->risenSet->id < set->id) pop->risenSet = set;
  });
  pop->Refresh();
  return pop;
}

void ChestPop::Refresh() {
  const auto& user = *Data().user;
  equipLayout->SetActive(!isHeroesSide);
  partyLayout->SetActive(isHeroesSide);
  partyTabObj->SetActive(HasCompanions());
  for (auto& button : tabBtns) button->SetSelected(button->Index() == int(isHeroesSide));
  const bool isFree = IsFreeNow();
  freeBtnOBj->SetActive(isFree);
  multiButtonObj->SetActive(!isFree);

  const auto* row = Data().GetCurMimicData();
  const auto& rows = SpecDataManager::Instance()->Mimics();
  LanguageManager::SetText(
      lvText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_MIMIC_LEVEL), row->lv));
  // Compares addresses, so GetCurMimicData must return a row of this same table and not a copy. At
  // the last row there is no next level to measure, and the gauge is simply full.
  if (row == &rows.back()) {
    LanguageManager::SetText(gageText.get(), LanguageID::MSG_MAX_LEVEL);
    gage->value = 1;
  } else {
    // Both numbers count from the start of the current level. With last 1000, exp 3000 and 1500
    // gained in all, the text is 500 / 2,000 and the gauge stands at 0.25.
    const int64_t now = user.mExp - row->last, need = row->exp - row->last;
    gageText->text = StringUtil::Grouped(now) + " / " + StringUtil::Grouped(need);
    gage->value = static_cast<float>(now) / static_cast<float>(need);
  }
  const int limit = isHeroesSide ? NumberConst::HEROES_LIMIT : NumberConst::MIMIC_LIMIT;
  // Each side has its own count toward its guaranteed reward, and its own limit.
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
  // Bound by both lengths, as the number of texts comes from the layout and not from the table.
  for (size_t way = 0; way < openTexts.size() && way < std::size(kOffers); ++way)
    LanguageManager::SetText(
        openTexts[way].get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_OPEN_CHEST),
                           kOffers[way].count));
  autoExtractionToggle->isOn = Preference::LoadPreference(Pref::MIMIC_AUTO_EXTRACTION, 0) == 1;
}

void ChestPop::Tick() {
  UEPopup::Tick();
  // Read anew on every tick, so the waiting time runs down and a used video shows without a call
  // to Refresh.
  const auto& time = *Data().time;
  adTimeText->text = VideoText(time.fCC, time.nFCT);
  adPartyTimeText->text = VideoText(time.fPCC, time.nFPCT);
}

void ChestPop::OnClickTab(int side) {
  Play(SoundFX::sfx_click);
  // A change of side would redraw the dialog in the middle of the animation.
  if (isOpening) return;
  isHeroesSide = side == 1;
  Refresh();
}

void ChestPop::OnClickAutoExtraction(bool isOn) {
  Play(SoundFX::sfx_click);
  // Stored as 0 or 1; Open reads it from the preferences at the next purchase, so the toggle
  // itself needs no other link.
  Preference::SavePreference(Pref::MIMIC_AUTO_EXTRACTION, int(isOn));
}

void ChestPop::OnClickOpen(int index) {
  Play(SoundFX::sfx_click);
  // The flag is set while a chest is being opened, so a quick second click can't pay twice during
  // the animation.
  if (isOpening || !showing) return;
  const Way way = static_cast<Way>(index);
  const Offer& offer = kOffers[way];
  // Only chests need room in the inventory. Companions don't, and the free opening is let through
  // even when it is full.
  if (way < HeroVideo && way != Free && !Data().HasInvenSpace()) {
    NeedMoreInvenPop::ShowPop();
    return;
  }
  if (way == Video || way == HeroVideo) {
    const auto& time = *Data().time;
    const int used = way == Video ? time.fCC : time.fPCC;
    const int64_t next = way == Video ? time.nFCT : time.nFPCT;
    // The number of videos is limited, and there is a wait between two of them. The text from Tick
    // already shows which one applies, so the click just does nothing.
    if (used >= NumberConst::MIMIC_AD_MAX_COUNT || NetworkManager::NowSeconds() < double(next)) return;
    // Open runs from the callback of the video, so the reward and the use of the video are both
    // booked there and not at the click.
    WatchRewardVideo(way == Video ? RewardVideoType::MIMIC : RewardVideoType::MIMIC_HERO,
                     Guard(this, [this, way] { Open(way); }));
    return;
  }
  if (BalanceOf(offer.currency) < offer.price) return AskForMore(offer.currency);
  Open(way);
}

// Settles the whole purchase in one go, without waiting: price, rewards, counters and save. By the
// time the animation starts nothing is owed, so it makes no difference to the player's holdings if
// the animation is cut short.
void ChestPop::Open(Way way) {
  const Offer& offer = kOffers[way];
  const bool isHeroes = way >= HeroVideo;
  auto& data = Data();
  Pay(offer);
  RewardList rewards;
  if (isHeroes) {
    rewards = RewardManager::OpenMimicHeroes(offer.count, -1, way == HeroVideo);
    QuestManager::ReportQuest(QuestID::OPEN_HEROES, offer.count, false, true);
  } else {
    // The row is read before the experience is added, so these chests are still opened at the old
    // level, even if this purchase raises it.
    rewards = RewardManager::OpenMimic(*data.GetCurMimicData(), offer.count, false);
    data.user->mExp += offer.exp;
    QuestManager::ReportQuest(QuestID::OPEN_CHEST, offer.count, false, true);
    // Extraction applies only to chests bought with jewels or keys, not to free ones or videos. It
    // must come before SaveRewards, which pays what the list then holds.
    if ((way == ForJewels || way == ForKey) &&
        Preference::LoadPreference(Pref::MIMIC_AUTO_EXTRACTION, 0) == 1)
      RewardManager::EquipmentRewardToExtract(rewards);
  }
  // Collects the kinds of data that were touched as flags, so that one SaveData call at the end
  // writes them all together.
  DataType changed = RewardManager::SaveRewards(rewards, offer.location) | DataType::User |
                     DataType::Quest | (isHeroes ? DataType::Heroes : DataType::Equipment);
  if (!isHeroes)
    MissionManager::ReportMission(GuideMissionType::OPEN_CHEST, way == Free ? 1 : offer.count);
  if (way == Video || way == HeroVideo) {
    // The wait starts when the video is rewarded. Chests and companions have separate waits and
    // counts, so a video for one doesn't hold up the other.
    const int64_t next =
        static_cast<int64_t>(NetworkManager::NowSeconds()) + NumberConst::MIMIC_AD_TIME_SEC;
    (way == Video ? data.time->nFCT : data.time->nFPCT) = next;
    ++(way == Video ? data.time->fCC : data.time->fPCC);
    changed |= DataType::Time;
  }
  data.SaveData(changed);
  if (isHeroes)
    data.HeroPackTrackingData().UpdateRewardHistory(rewards);
  else
    OfferFullSet(rewards);
  // Merging and sorting are for the display alone. The steps above worked with the list as it was
  // drawn.
  StartRoutine(ShowRewards(Together(rewards)));
}

// The chest shakes harder and harder, and bursts open. What it gave is paid already.
Routine ChestPop::ShowRewards(RewardList rewards) {
  // Locks the escape key as well as the buttons until the chest has burst.
  isOpening = denyEscapeKey = true;
  // The old setting is kept and put back later, as the dialog may not have allowed closing by the
  // background in the first place.
  const bool mayClose = std::exchange(canBackgroundClose, false);
  const bool isLegend = std::any_of(rewards.begin(), rewards.end(), [](const auto& reward) {
    return reward->reward_type == RewardType::EQUIP_4 || reward->reward_type == RewardType::EQUIP_5 ||
           reward->reward_type == RewardType::HEROES_4;
  });
  Play(isLegend ? SoundFX::sfx_box_open_legend : SoundFX::sfx_box_open);
  // The shaking lasts twice as long when something legendary is inside, which tells the player
  // before the list does.
  const float length = isLegend ? 1.6f : 0.8f;
  for (float at = 0; at < length; at += Clock::unscaledDelta) {
    const float part = at / length;
    // Grows from nothing to 0.16 radians, at about 7 swings a second. Halfway, part is 0.5, so the
    // swing is at most 0.08 and the chest is 1.06 times its size.
    const float swing = part * 0.16f * std::sin(at * 45);
    chestObj->SetLocalRotation(glm::quat(glm::vec3(0, 0, swing)));
    // The swing is added to the width and taken from the height, so the chest is squeezed as it
    // tilts.
    chestObj->SetLocalScale({1 + part * 0.12f + swing, 1 + part * 0.12f - swing, 1});
    co_await NextFrame();
  }
  // The loop ends at some point within a swing, so the pose must be reset or the chest would stay
  // tilted and enlarged.
  chestObj->SetLocalRotation(glm::quat(1, 0, 0, 0));
  chestObj->SetLocalScale(glm::vec3(1));
  openFx->Play();
  co_await WaitRealSeconds{0.25};
  isOpening = denyEscapeKey = false;
  canBackgroundClose = mayClose;
  // The balances and gauges changed in Open already, but are redrawn only now, after the burst.
  // The flag is cleared first, so the buttons work again.
  Refresh();
  auto* result = RewardsPop::ShowPop(std::move(rewards),
                                     LanguageManager::GetText(LanguageID::COMMON_MIMIC_RESULT));
  // Taken out of the member, so the same set isn't announced after the next chest. Its dialog
  // waits until the rewards are closed, so the two don't overlap.
  if (auto set = std::exchange(risenSet, nullptr); set && result)
    result->SetOnCompleteHide([set] { CollectionCompPop::ShowPop(set); });
}

UI_CLASS(ChestPop, UEPopup) {
  BIND_FIELDS(equipLayout, partyLayout, freeBtnOBj, multiButtonObj, chestObj, partyTabObj, lvText,
              gageText, limitText, adTimeText, adPartyTimeText, jewelCount, keyCount, soulStoneCount,
              heroKeyCount, gage, limitGage, autoExtractionToggle, tabBtns, openTexts, openFx)
  BIND_HANDLERS(OnClickOpen, OnClickTab, OnClickAutoExtraction)
}
