/*
 * Runs a digging game on a grid where one cell hides a prize and the cells beside it show hints.
 * ShowPop grants the picks, builds the cells and renews a board that can't be played on. A click
 * passes through OnItemSelected to Dig, which books cost and prize before any animation; ShowPrize
 * then lists the find and lays a new board once that list closes. The board, the multiplier and
 * the counters live in the time record and so outlast the dialog, with a minePick of -1 standing
 * for the time between a find and the next board.
 */
#include "modes/minigames/MiniGameMinePop.h"

#include <algorithm>
#include <cmath>

#include "data/records/RewardData.h"
#include "data/records/TimeData.h"
#include "data/spec/LanguageManager.h"
#include "data/spec/NumberConst.h"
#include "data/spec/SpecDataManager.h"
#include "dialogs/growth/PayRewards.h"
#include "dialogs/growth/RewardsPop.h"
#include "dialogs/shop/RewardVideo.h"
#include "engine/math/Rotation.h"
#include "engine/ui/EffectView.h"
#include "engine/ui/ui.h"
#include "foundation/core/ServerTime.h"
#include "foundation/core/SoundManager.h"
#include "foundation/core/Utils.h"
#include "foundation/scheduling/Run.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "hud/RewardUI.h"
#include "integrations/MaxMediationManager.h"
#include "notices/ToastPop.h"
#include "rules/GameManager.h"
#include "rules/RewardManager.h"
#include "rules/store/DataManager.h"

namespace {

constexpr int kMostAtOnce = 10;
// Inclusive: with 4 found the luck still holds, with 5 it ends. A find at x3 counts as three.
constexpr int kLuckyUntil = 4;  // prizes found today
constexpr float kLuck = 0.2f;

TimeData& Mine() { return *Data().time; }
bool IsDug(int index) {
  const auto& opened = Mine().mineOpens;
  return std::find(opened.begin(), opened.end(), index) != opened.end();
}
void ShowPicks(int64_t amount) {
  RewardsPop::ShowPop({std::make_shared<RewardData>(RewardType::PICK, 0, amount)}, nullptr);
}

}  // namespace

void MiniGameMinePopItem::Init(bool opened, bool isHint, std::function<void()> callback) {
  isOpened = opened;
  onSelected = std::move(callback);
  coverObj->SetActive(!opened);
  hintObj->SetActive(opened && isHint);
  checkClosedObj->SetActive(false);
  checkOpenedObj->SetActive(false);
}

void MiniGameMinePopItem::Open(bool isPrize, bool isHint) {
  // OpenAll also passes over cells that are open already; without this the prize dug a moment ago
  // would start its one-second reveal again.
  if (std::exchange(isOpened, true)) return;
  coverObj->SetActive(false);
  hintObj->SetActive(isHint);
  if (!isPrize) return;
  checkClosedObj->SetActive(true);
  // The cell may be destroyed within that second, hence the guard.
  Run::After(1, Guard(this, [this] {
               checkClosedObj->SetActive(false);
               checkOpenedObj->SetActive(true);
             }));
}

void MiniGameMinePopItem::OnClickOpen() {
  if (!isOpened) onSelected();
}

bool MiniGameMinePop::AreNeighbours(int a, int b, int columns) {
  // Exactly one step in a row or a column, so no diagonals. With 6 columns, 7 and 13 touch, while
  // 5 and 6 differ by one row and five columns and don't.
  const int rows = std::abs(a / columns - b / columns), cols = std::abs(a % columns - b % columns);
  return rows + cols == 1;
}

MiniGameMinePop* MiniGameMinePop::ShowPop() {
  auto* pop = GetInstantiateComponent<MiniGameMinePop>();
  if (!pop) return nullptr;
  PlaySound(SoundFX::sfx_popup);
  pop->Show(DEFAULT_TWEEN_DURATION, false);
  // Reads and sets the flag in one go, so opening the dialog again grants nothing while it stays
  // set. Flag and picks are saved together so that they can't drift apart.
  if (!std::exchange(Mine().mbR, true)) {
    Data().AddPick(NumberConst::PICK_DEFAULT_DAILY, CurrencyLocation::EVENT_MINE);
    Data().SaveData(DataType::User | DataType::Time);
    ShowPicks(NumberConst::PICK_DEFAULT_DAILY);
  }
  const int cells = pop->rowCount * pop->colCount;
  for (int i = 0; i < cells; ++i) {
    pop->items.push_back(pop->cellPrefab.Instantiate<MiniGameMinePopItem>(pop->board.get()));
    pop->items.back()->object->name = "cell" + std::to_string(i);
  }
  for (const auto& row : SpecDataManager::Instance()->EventRewards())
    pop->rewardPrefab.Instantiate<RewardUI>(pop->rewardRoot.get())
        ->SetData(std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_count));
  // Catches a find whose next board was never laid (-1), a prize place outside the present grid,
  // and a board with every cell open.
  if (Mine().minePick < 0 || Mine().minePick >= cells || int(Mine().mineOpens.size()) >= cells)
    pop->ResetBoard();
  pop->UpdateUI();
  return pop;
}

void MiniGameMinePop::ResetBoard() {
  Mine().minePick = Random::Range(0, rowCount * colCount);
  Mine().mineOpens = {};
  Data().SaveData(DataType::Time);
}

void MiniGameMinePop::UpdateUI() {
  skipAniToggle->isOn = Preference::LoadPreference(Pref::MINIGAME_MINE_ANI_SKIP, false);
  countText->text = StringUtil::Grouped(Data().Pick());
  findCountText->text = StringUtil::Grouped(Mine().mRC);
  UpdateMulti();
  for (int i = 0; i < int(items.size()); ++i)
    items[size_t(i)]->Init(IsDug(i), AreNeighbours(i, Mine().minePick, colCount),
                           [this, i] { OnItemSelected(i); });
}

void MiniGameMinePop::UpdateMulti() {
  // Dig multiplies the prize by the multiplier in force at the find, so raising it halfway would
  // turn cheap digs into a dear prize. Example on a begun board: 3 picks at x5 show the left
  // arrow, and at x3 it goes away.
  const bool isFresh = Mine().mineOpens.empty(), isEnough = Data().Pick() >= Mine().mMulti;
  multiText->text = "x" + std::to_string(Mine().mMulti);
  multiText->color = isEnough ? Color::Hex(0x2B2140) : Color::Hex(0xF0575A);
  // On a board that was begun only down, and only for who can't go on otherwise.
  leftArrowBtn->SetActive(isFresh || (!isEnough && Data().Pick() > 0));
  rightArrowBtn->SetActive(isFresh);
}

void MiniGameMinePop::ChangeMulti(int by) {
  PlayClick();
  // Held in memory only; it reaches the disk with the next save of the time data.
  Mine().mMulti = std::clamp(Mine().mMulti + by, 1, kMostAtOnce);
  UpdateUI();
}

void MiniGameMinePop::OnItemSelected(int index) {
  // Between the find and the next board there is nothing to dig for.
  if (isOpenning || !showing || Mine().minePick < 0) return;
  if (Data().Pick() < Mine().mMulti) return ToastPop::ShowPop(LanguageID::MSG_NOT_ENOUGH_PICK);
  // On the first dig of a board there is a 20% chance that the clicked cell becomes the prize: its
  // index is passed to Dig in place of minePick.
  const bool isLucky = Mine().mineOpens.empty() && Mine().mRC <= kLuckyUntil &&
                       Quarnel::Utils::CheckProbability(kLuck);
  leftArrowBtn->SetActive(false);
  rightArrowBtn->SetActive(false);
  PlaySound(SoundFX::sfx_pick_stone);
  // Blocks further clicks until the end of Dig, which also brings the arrows back through
  // UpdateMulti.
  isOpenning = true;
  StartRoutine(Dig(index, isLucky ? index : Mine().minePick, skipAniToggle->isOn));
}

Routine MiniGameMinePop::Swing() {
  constexpr float kSeconds = 0.5f;
  pickObj->SetActive(true);
  // Unscaled time keeps the pick moving when the game's clock is slowed or stopped. The angle runs
  // from -69 to 23 degrees: the sine peaks at 0.125 seconds and is back at zero at 0.25.
  for (float at = 0; at < kSeconds; at += Clock::unscaledDelta) {
    // Twice back, twice down.
    const float swing = std::abs(std::sin(at / kSeconds * 6.2832f));
    pickObj->SetLocalRotation(Euler(0, 0, 92 * swing - 69));
    co_await NextFrame();
  }
}

Routine MiniGameMinePop::Dig(int index, int prize, bool isQuick) {
  auto& cell = items[size_t(index)];
  const glm::vec3 place = cell->object->Position();
  openFx->object->SetPosition(place);
  // Paid and won at once: whoever closes the dialog has it.
  const int multi = Mine().mMulti;
  const bool isFound = index == prize;
  Data().UsePick(multi, CurrencyLocation::EVENT_MINE);
  Mine().mineOpens.push_back(index);
  countText->text = StringUtil::Grouped(Data().Pick());
  DataType changed = DataType::User | DataType::Time;
  if (isFound) {
    // One draw for the whole dig: at x3 the same prize is granted three times, not three different
    // ones.
    const auto won = RandomPick();
    for (int i = 0; won && i < multi; ++i) Append(found, RewardManager::GetReward(*won));
    changed |= RewardManager::SaveRewards(found, CurrencyLocation::EVENT_MINE);
    // Saved together with the rewards, so a dialog closed right now can't have its prize dug out
    // again.
    Mine().minePick = -1;
    Mine().mRC += multi;
  }
  // One save covers the picks, the board and whatever kinds of data the rewards touched.
  Data().SaveData(changed);

  if (!isQuick) {
    pickObj->SetPosition(place);
    co_await Swing();
  }
  openFx->Play();
  cell->Open(isFound, AreNeighbours(index, prize, colCount));
  if (isFound) {
    if (!isQuick) co_await WaitRealSeconds{1};
    OpenAll(prize);
    if (!isQuick) co_await WaitRealSeconds{0.3f};
    // If the dialog was closed during the waits, Hide has dealt with the find already and the list
    // here would be empty.
    if (showing) ShowPrize();
  }
  pickObj->SetActive(false);
  co_await WaitRealSeconds{0.2f};
  isOpenning = false;
  UpdateMulti();
}

void MiniGameMinePop::OpenAll(int prize) {
  for (int i = 0; i < int(items.size()); ++i)
    items[size_t(i)]->Open(i == prize, AreNeighbours(i, prize, colCount));
  // Refreshed only now, because the count changed before the swing and would have given the find
  // away.
  findCountText->text = StringUtil::Grouped(Mine().mRC);
}

void MiniGameMinePop::ShowPrize() {
  RewardList shown;
  // Emptying the list here makes sure that a find is shown once, whether Dig or Hide comes first.
  AddAlike(shown, std::exchange(found, {}));
  GameManager::RefreshUI();
  if (auto* pop = RewardsPop::ShowPop(std::move(shown), nullptr))
    pop->SetOnCompleteHide(Guard(this, [this] {
      ResetBoard();
      UpdateUI();
    }));
}

// Who leaves amid the swing is told all the same what he has found.
void MiniGameMinePop::Hide(float tweenDuration, bool usingScaleAnim) {
  // The base goes first, so that Dig, when it resumes, sees a closed dialog. While all dialogs are
  // being closed none is opened; the prize was paid in Dig anyway.
  UEPopup::Hide(tweenDuration, usingScaleAnim);
  if (!found.empty() && !HidingAll()) ShowPrize();
}

std::shared_ptr<RewardData> MiniGameMinePop::RandomPick() {
  std::vector<std::shared_ptr<RewardData>> pool;
  for (const auto& row : SpecDataManager::Instance()->EventRewards())
    pool.insert(pool.end(), size_t(std::max(0.0f, row.weight)),
                std::make_shared<RewardData>(row.reward_type, row.reward_key, row.reward_count));
  return pool.empty() ? nullptr : Quarnel::Utils::RandomPick(pool);
}

void MiniGameMinePop::OnToggleAniSkip(bool isOn) {
  PlayClick();
  Preference::SavePreference(Pref::MINIGAME_MINE_ANI_SKIP, isOn);
}

void MiniGameMinePop::OnClickAd() {
  // Two limits: the number of videos watched and the time before which no further one may start.
  if (!showing || Mine().mAC >= NumberConst::PICK_AD_MAX_COUNT ||
      ServerTime::NowSeconds() < double(Mine().mAT))
    return PlayClick();
  // The video can outlast the dialog, so the picks are booked without it and only the refresh
  // needs it.
  WatchRewardVideo(RewardVideoType::ADD_PICK, [pop = Ref<MiniGameMinePop>(this)] {
    Mine().mAT = static_cast<int64_t>(ServerTime::NowSeconds()) + NumberConst::PICK_AD_TIME_SEC;
    ++Mine().mAC;
    Data().AddPick(NumberConst::PICK_AD_COUNT, CurrencyLocation::EVENT_MINE);
    Data().SaveData(DataType::User | DataType::Time | DataType::Quest);
    if (pop) pop->UpdateUI();
    ShowPicks(NumberConst::PICK_AD_COUNT);
  });
}

void MiniGameMinePop::Tick() {
  UEPopup::Tick();
  if (!GameManager::CanPlayDailyRankingContents()) return Hide();
  // Below zero the wait is over and the videos left are shown, such as 2/3 after one of three;
  // until then the remaining time is shown.
  const double left = double(Mine().mAT) - ServerTime::NowSeconds();
  LanguageManager::SetText(
      adTimeText.get(), left < 0 ? std::to_string(NumberConst::PICK_AD_MAX_COUNT - Mine().mAC) +
                                       "/" + std::to_string(NumberConst::PICK_AD_MAX_COUNT)
                                 : LanguageManager::GetLeftTimeString(static_cast<int64_t>(left)));
}

UI_CLASS(MiniGameMinePopItem, Component) {
  BIND_FIELDS(coverObj, hintObj, checkClosedObj, checkOpenedObj)
  BIND_HANDLERS(OnClickOpen)
}
UI_CLASS(MiniGameMinePop, UEPopup) {
  BIND_FIELDS(rowCount, colCount, board, pickObj, leftArrowBtn, rightArrowBtn, rewardRoot,
              cellPrefab, rewardPrefab, openFx, countText, adTimeText, findCountText, multiText,
              skipAniToggle)
  BIND_HANDLERS(OnClickLeft, OnClickRight, OnClickAd, OnToggleAniSkip)
}
