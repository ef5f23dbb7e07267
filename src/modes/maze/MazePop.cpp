/*
 * Lists the maze levels and leads from a picked one either to a fight or to a sweep. Init, run on
 * opening and at a change of day, renews the pass, hands out the daily keys if the season runs,
 * and builds the list with the next level picked. OnClickEnter then compares the pick with
 * NextLevel: the next level goes through Challenge, which spends one key just before the fight
 * starts, and a lower one through MazeKeyPop, which spends the chosen number at once. Key counts
 * on both popups follow the balance through MazeKeyValueChanged.
 */
#include "modes/maze/MazePop.h"

#include <algorithm>
#include <optional>

#include "data/ImageManager.h"
#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/records/UserData.h"
#include "data/records/progress/PassEventData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/RewardsPop.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/services/AssetBundleManager.h"
#include "foundation/settings/Pref.h"
#include "foundation/text/LocalTime.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "ingame/InGameManager.h"
#include "modes/SkillRuneSelectPop.h"
#include "modes/WithBundle.h"
#include "modes/maze/EventMazePassPop.h"
#include "modes/maze/MazeResultPop.h"
#include "notices/LoadingPop.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/Loadout.h"
#include "rules/QuestManager.h"
#include "rules/RewardManager.h"
#include "rules/StatCalculator.h"
#include "rules/store/DataManager.h"

namespace {

// Caps the day's keys before the skin bonus, and not the very first time they are taken.
constexpr int kMostDailyKeys = 20;

const std::vector<HeroesMazeMetaData>& Levels() {
  return SpecDataManager::Instance()->GetHeroesMazeMetaData();
}
// Cleared up to 7 makes this 8. With every level cleared it lies one past the table, so there may
// be no row for it.
int NextLevel() { return Data().user->mazeS2 + 1; }

}  // namespace

void MazePopItem::SetData(const HeroesMazeMetaData& row, bool isSelected) {
  const int heroes[] = {row.h_1_id, row.h_2_id, row.h_3_id, row.h_4_id, row.h_5_id};
  for (size_t i = 0; i < heroItems.size(); ++i)
    heroItems[i]->SetData(heroes[i] ? std::make_shared<RewardData>(RewardType::HEROES, heroes[i], 1)
                                    : nullptr);
  const std::pair<RewardType, int> elixirs[] = {
      {row.rw_1, row.rw_1_w}, {row.rw_2, row.rw_2_w}, {row.rw_3, row.rw_3_w}};
  // The chances shown are shares of this sum: weights 2, 1 and 1 come out as 50, 25 and 25
  // percent.
  const auto all = static_cast<float>(row.rw_1_w + row.rw_2_w + row.rw_3_w);
  for (size_t i = 0; i < elixerObjs.size(); ++i) {
    const auto [kind, weight] = elixirs[i];
    elixerObjs[i]->SetActive(kind != RewardType::NONE);
    if (kind == RewardType::NONE) continue;
    // Sprites are numbered from ELIXIR_GRAY on, so the elixir kinds must stay in one run in
    // RewardType.
    elixerImgs[i]->sprite =
        ImageManager::Instance()->GetElixirSprite(ToInt(kind) - ToInt(RewardType::ELIXIR_GRAY));
    elixerPers[i]->text = StringUtil::Percent(float(weight) / all * 100);
  }
  LanguageManager::SetText(
      levelText.get(),
      StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_FLOOR_NUM), row.id));
  LanguageManager::SetText(rewardTitle.get(),
                           LanguageManager::GetText(LanguageID::COMMON_REWARD_HEROES_STONE) + " [" +
                               LanguageManager::GetText(LanguageID::COMMON_RANDOM) + "]");
  rewardCount->text = "x" + std::to_string(row.h_count);
  elixerTotalCnt->text = "x" + std::to_string(row.rw_count);
  // The next level itself is neither locked nor cleared: with 7 cleared, 7 is done, 8 is open and
  // 9 is locked.
  lockObj->SetActive(row.id > NextLevel());
  clearObj->SetActive(row.id < NextLevel());
  selected->SetActive(isSelected);
}

MazePop* MazePop::ShowPop() {
  if (Instance) return Instance.get();
  Instance = GetInstantiateComponent<MazePop>();
  if (!Instance) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  Instance->Show(DEFAULT_TWEEN_DURATION, false);
  Instance->Init();
  return Instance.get();
}

// A changed balance redraws just the count, while a new day runs Init again, which also moves the
// pick back to the next level.
void MazePop::Awake() {
  if (auto* data = DataManager::Instance())
    data->MazeKeyValueChanged.Add(this, [this](int64_t) { ShowKeys(); });
  if (auto* game = GameManager::Instance())
    game->DayTransitionDelegate.Add(this, [this] { Init(); });
}

void MazePop::ShowKeys() { mazeKeyCount->text = StringUtil::Grouped(Data().MazeKey()); }

void MazePop::Init() {
  // Renew comes first, because both the season line and the daily keys read the pass.
  EventMazePassPop::Renew();
  if (ShowSeason()) TakeDailyKeys();
  ShowKeys();
  listContainer->InitListData(itemPrefab, static_cast<int>(Levels().size()), 1, 20,
                              listScrollRect.get(), [this](int index, UEListComponent* cell) {
                                auto* item = static_cast<MazePopItem*>(cell);
                                // Highest level on top: of 100 rows, index 0 shows row 99 and
                                // index 92 shows row 7, which is level 8. CenterItem below turns
                                // the pick into an index the same way and counts on ids that run
                                // from 1 without gaps.
                                const auto& row = Levels()[Levels().size() - 1 - size_t(index)];
                                item->SetData(row, row.id == picked);
                                item->object->name = "floor" + std::to_string(row.id);
                                item->onSelected = [this, id = row.id] {
                                  PlayClick();
                                  if (id > NextLevel()) return;
                                  picked = id;
                                  listContainer->RefreshAll();
                                  UpdateButtons();
                                };
                              });
  // After the last clear NextLevel is past the table, so the last level is picked and can be
  // swept. RefreshAll follows because the cells compare their id with picked.
  picked = std::min(NextLevel(), static_cast<int>(Levels().size()));
  listContainer->CenterItem(static_cast<int>(Levels().size()) - picked);
  listContainer->RefreshAll();
  UpdateData();
}

bool MazePop::ShowSeason() {
  const auto* season = SpecDataManager::Instance()->GetSeasonMetaData(ContentType::MAZE_S2);
  const auto pass = EventMazePassPop::Pass();
  std::optional<DateTime> end;
  if (season && season->enable == 1) end = DateTime::Parse(season->period);
  // Settled before the pass is looked at: the end of the pass only changes the date shown, it
  // doesn't close the maze.
  const bool isOver = end && *end <= ServerTime::UtcNow();
  seasonOffObject->SetActive(isOver);
  // The pass ends before a season that has no end in sight.
  if (pass && (!end || pass->metaData->end < *end)) end = pass->metaData->end;
  seasonPeriodMsg->object->SetActive(!isOver && end);
  if (!isOver && end)
    LanguageManager::SetText(
        seasonPeriodMsg.get(),
        StringUtil::Format(LanguageManager::GetText(LanguageID::MSG_MAZE_BE_SEASON_OFF),
                           LocalTime(*end)));
  return !isOver;
}

void MazePop::TakeDailyKeys() {
  // A reference, so the write below lands in the saved record. 0 stands for never taken.
  auto& last = Data().time->mazeF;
  const int today = ServerTime::DateNumber();
  // Nothing more on the same day, nor if the date has gone back.
  if (last != 0 && today - last < 1) return;
  const auto pass = EventMazePassPop::Pass();
  const auto& vip = Data().GetCurVipData();
  int amount = Data().GetIntGameConfig(ConfigType::maze_free_cnt, 1) + vip.maze_try;
  for (const auto& [track, isBought] : {std::pair(PassTrack::Vip, pass && pass->vip),
                                        std::pair(PassTrack::VVip, pass && pass->vvip)})
    if (isBought) amount += EventMazePassPop::DailyKeys(track);
  // For example, 1 free key, 15 from vip and 8 from both pass rows make 24, cut to 20; a skin
  // bonus of 3 then still gives 23. The first time, all 24 would count.
  if (last != 0) amount = std::min(amount, kMostDailyKeys);
  const int bonus = StatCalculator::GetSkinBonusDailyMazeKeyValue();
  RewardList rewards{std::make_shared<RewardData>(RewardType::MAZE_KEY, 0, amount)};
  if (bonus > 0) {
    rewards.push_back(std::make_shared<RewardData>(RewardType::MAZE_KEY, 0, bonus));
    rewards.back()->isSkinBonus = true;
  }
  // One sum is credited here; the list keeps the bonus as an entry of its own for display.
  Data().AddMazeKey(amount + bonus, CurrencyLocation::ATTENDANCE);
  last = today;
  // The date is saved together with the keys, so that opening the maze again doesn't pay the day
  // twice.
  Data().SaveData(DataType::User | DataType::Time);
  RewardsPop::ShowPop(std::move(rewards), nullptr);
}

void MazePop::UpdateData() {
  eventRedDot->SetActive(EventMazePassPop::HasReward());
  lastSeasonEventBtn->SetActive(EventMazePassOldPop::HasReward());
  UpdateButtons();
}

void MazePop::UpdateButtons() {
  challengeBtn->SetActive(picked != 0 && picked == NextLevel());
  sweepBtn->SetActive(picked != 0 && picked < NextLevel());
}

void MazePop::OnClickEvent() {
  PlayClick();
  EventMazePassPop::ShowPop(Guard(this, [this](bool) { UpdateData(); }));
}
void MazePop::OnClickLastEvent() {
  PlayClick();
  EventMazePassOldPop::ShowPop(Guard(this, [this](bool) { UpdateData(); }));
}

void MazePop::OnClickEnter() {
  PlayClick();
  const auto* row = SpecDataManager::Instance()->GetHeroesMazeMetaData(picked);
  if (!showing || !row || picked > NextLevel()) return;
  if (picked < NextLevel())
    MazeKeyPop::ShowPop(row);
  else
    Challenge(*row);
}

void MazePop::Challenge(const HeroesMazeMetaData& row) {
  if (Data().MazeKey() < 1) return ToastPop::ShowPop(LanguageID::MSG_NOTENOUTH_MAZE_KEY);
  const Loadout own{Pref::MAZE_SKILL, Pref::MAZE_RUNE, Pref::MAZE_HEROES};
  // Both callbacks hold row by reference, so it has to outlive the popups and the loading, as a
  // row of the spec table does.
  SkillRuneSelectPop::ShowPop(LanguageManager::GetText(LanguageID::COMMON_MAZE), own, [&row] {
    UEPopup::HideAll();
    WithBundle(AssetBundleType::MAZE, [&row] {
      // Checked again, since the balance may have dropped while the loadout was chosen and the
      // bundle loaded. The key is spent only here, so leaving before this point costs nothing.
      if (Data().MazeKey() < 1) return;
      Data().UseMazeKey(1, CurrencyLocation::MAZE);
      QuestManager::ReportQuest(QuestID::TRY_MAZE, 1, false, true);
      Data().SaveData(DataType::User | DataType::Quest);
      InGameManager::Instance()->PlayMaze(&row);
    });
  });
}

MazeKeyPop* MazeKeyPop::ShowPop(const HeroesMazeMetaData* row) {
  auto* pop = GetInstantiateComponent<MazeKeyPop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  pop->row = row;
  pop->Change(0);
  return pop;
}

void MazeKeyPop::Awake() {
  Data().MazeKeyValueChanged.Add(this, [this](int64_t) { Change(0); });
}

void MazeKeyPop::Change(int by) {
  if (by != 0) PlayClick();
  const int64_t owned = Data().MazeKey();
  // Kept between 0 and the balance: with 5 chosen and 3 owned it becomes 3. Change(0) does just
  // this when the balance moves.
  useKey = static_cast<int>(std::clamp<int64_t>(useKey + by, 0, std::max<int64_t>(0, owned)));
  currentkeyCount->text = "x" + StringUtil::Grouped(owned);
  usekeyCount->text = std::to_string(useKey);
}

void MazeKeyPop::OnClickEnter() {
  PlayClick();
  if (!showing || useKey < 1 || useKey > Data().MazeKey()) return;
  const int used = useKey;  // which follows the balance
  Hide();
  // With 10 keys and 7 chosen the balance drops to 3 and useKey with it, so the sweep must go by
  // used. Nothing is saved here: MazeResultPop::ShowPop saves User and Quest along with the
  // winnings.
  Data().UseMazeKey(used, CurrencyLocation::MAZE);
  QuestManager::ReportQuest(QuestID::TRY_MAZE, used, false, true);
  MazeResultPop::ShowPop(row, used, {});
}

UI_CLASS(MazePopItem, UEListComponent) {
  BIND_FIELDS(heroItems, elixerObjs, elixerImgs, elixerPers, levelText, rewardTitle, rewardCount,
              elixerTotalCnt, lockObj, clearObj, selected)
  BIND_HANDLERS(OnClickItem)
}
UI_CLASS(MazePop, UEPopup) {
  BIND_FIELDS(mazeKeyCount, seasonPeriodMsg, listScrollRect, listContainer, itemPrefab, eventRedDot,
              challengeBtn, sweepBtn, seasonOffObject, lastSeasonEventBtn)
  BIND_HANDLERS(OnClickEnter, OnClickEvent, OnClickLastEvent)
}
UI_CLASS(MazeKeyPop, UEPopup) {
  BIND_FIELDS(currentkeyCount, usekeyCount, useKey)
  BIND_HANDLERS(OnClickPlus, OnClickMinus, OnClickEnter)
}
