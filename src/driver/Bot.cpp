/*
 * Plays the game by pressing widgets, in one coroutine that decides turn by turn what comes next.
 * Play deals first with what is in the way, then with the guide, and at last with the first errand
 * that is due; its choice runs to the end before it looks again. An errand is a text of steps that
 * Run reads and Press carries out, and Leave closes up so that the next can start from the main
 * screen. Between turns `last` keeps the times for due, and `seen` counts both what was noted and
 * how far each `%` has come.
 */
#include "driver/Bot.h"

#include <algorithm>
#include <cstdio>
#include <sstream>

#include "data/records/EquipmentData.h"
#include "data/records/HeroInfoData.h"
#include "data/records/SkillData.h"
#include "data/records/UserData.h"
#include "data/records/progress/GuideMissionData.h"
#include "data/spec/NumberConst.h"
#include "engine/app/Driver.h"
#include "engine/input/Input.h"
#include "engine/input/Pick.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ui.h"
#include "foundation/ui/UEPopup.h"
#include "ingame/InGameManager.h"
#include "rules/store/DataManager.h"
#include "tabs/TabUI.h"
#include "tabs/equipment/InvenTabContent.h"

namespace {

// Steps are paths of widgets. `?` leads what may be missing: without it the errand ends there.
// `*` presses as long as that works. `a>b` presses the b next to the shown a. `back` closes a
// dialog. A number waits. `%8` counts from 0 to 7, from one time to the next. `#` is each from 0 to
// 5 that can be pressed now.
struct Errand {
  const char* name;
  double minutes;  // from one time to the next
  const char* steps;
  // Play compares it with bestStage, this stage included: `equip` with 300 still runs at 300 and
  // no more at 301.
  int until = 1000;  // the best stage that still asks for it
};

// From there on a worn piece has so many levels that a new one is weaker at first.
constexpr int kSettled = 300;

// Up to 21 levels for a piece.
constexpr const char* kFeed =
    "buttons[1] slots[%8] levelBtn *equipmentUpgrade/HorizontalLayout/Node/Button lvUpBtn";

// After one errand Play starts over from the top, so the order here is the precedence when several
// are due. A step's text is also the key of its `%` counter, so errands share it: if feed took
// slots[2], enhance goes on with slots[3].
constexpr Errand kErrands[] = {
    {"equip", 3, "buttons[1] inventoryRoot/Button", kSettled},
    {"masteries", 4, "masteryBtnObj tabBtns[%4] allBtn MessagePop/HorizontalLayout/button2Object"},
    {"skills", 4, "buttons[2] listContainer/Button[%9] skillBtn *lvUpBtn"},
    {"late skills", 4, "buttons[2] listContainer/Button[1%6] skillBtn *lvUpBtn"},
    {"best spell", 60, "buttons[2] listContainer/Button[13] equipBtn slotSelectItems[1]"},
    {"best curse", 60, "buttons[2] listContainer/Button[14] equipBtn slotSelectItems[2]"},
    {"purse", 10.2, "dungeonBtnObj tabObjs[0] challengeArrowObj>btnObj ?joinBtn 2"},
    {"armour", 10.2, "dungeonBtnObj tabObjs[1] challengeArrowObj>btnObj ?joinBtn 2"},
    {"lessons", 10.2, "dungeonBtnObj tabObjs[2] challengeArrowObj>btnObj ?joinBtn 2"},
    {"keys", 4,
     "chestBtnObj multiButtonObj/Node/Button 1 ?skipObj 4 ?openBtns[2] ?skipObj 4 ?openBtns[1] "
     "?skipObj 4 ?openBtns[0] ?skipObj 4 ?openBtns[0] ?skipObj 4"},
    {"jewels", 6,
     "chestBtnObj multiButtonObj/Button[1] 1 ?skipObj 4 ?openBtns[1] ?skipObj 4 ?openBtns[0] "
     "?skipObj 4 ?openBtns[0] ?skipObj 4"},
    {"pieces", 6,
     "chestBtnObj partyTabObj partyLayout/GridLayout/Node/Button 1 ?skipObj 4 ?openBtns[1] "
     "?skipObj 4 ?openBtns[0] ?skipObj 4"},
    {"souls", 6,
     "chestBtnObj partyTabObj partyLayout/GridLayout/Button[2] 1 ?skipObj 4 ?openBtns[1] "
     "?skipObj 4 ?openBtns[0] ?skipObj 4"},
    {"options", 5,
     "buttons[1] slots[%8] tamperingBtnObj/Button rows[#]/specialObj>unLockedObj "
     "rows[#]/maxGradeObj>unLockedObj btnRoot/Button dropDownOptions[0] item[3] dropDownOptions[1] "
     "item[4] RefineSelectPop/Button 20"},
    {"book", 1.2,
     "buttons[1] slots[%8] equipmentInfo/listScrollRect/listContainer/Button[%6] "
     "equipmentInfo/collectionBtnObj ?MessagePop/HorizontalLayout/button1Object collectionBtn 2 "
     "?CollectionBatchRegPop/HorizontalLayout/Button[1]"},
    {"enhance", 2,
     "buttons[1] slots[%8] enhanceBtn 1 equipmentEnhance/listScrollRect/listContainer/Button 1 "
     "EnhanceTargetItem>Node/enhanceBtn 3"},
    {"runes", 7, "buttons[4] listContainer/Image[%7]/onObj/equipBtnObj 1 slotSelectItems[%5]"},
    {"mine", 20,
     "eventBtnObj glyph_mining ?RewardsPop/closeBtnObj 1 ?board/cell%9 2 ?board/cell1%9 2 "
     "?board/cell2%9 2 ?board/cell%9 2 ?board/cell1%9 2 ?board/cell2%9 2"},
    {"company", 2,
     "buttons[6] heroesContent/listContainer/Button[%9] ?VerticalLayout/Node/getBtn 2 back 1 back "
     "1 "
     "?VerticalLayout/Node/equipBtn ?slotSelectItemList[%3] ?detailBtn *enhanceBtn "
     "*upgradeBtnObj"},
    {"feed", 2, kFeed},
    {"sell", 2,
     "buttons[1] inventoryRoot/Button[1] ?legendObj/Button 1 "
     "EquipSellPop/Button"},
    {"quests", 6,
     "?showMenuObj questBtnObj ?receiveAllBtn 2 ?RewardsPop/closeBtnObj tabBtns[1] receiveAllBtn"},
    {"achievements", 12,
     "?showMenuObj achievementBtnObj ?receiveAllBtn 2 ?RewardsPop/closeBtnObj tabBtns[1] "
     "?receiveAllBtn 2 ?RewardsPop/closeBtnObj tabBtns[2] receiveAllBtn"},
    {"vault", 35,
     "challengeBtnObj ?priorRankingObj/Button 2 ?RewardsPop/closeBtnObj challengePlayButton "
     "?joinBtn 2"},
    {"tower", 45,
     "challengeBtnObj tabBtns[1] ?priorRankingObj/Button 2 ?RewardsPop/closeBtnObj "
     "challengePlayButton ?confirmBtn joinBtn 2"},
    {"ore", 55,
     "challengeBtnObj tabBtns[2] ?priorRankingObj/Button 2 ?RewardsPop/closeBtnObj "
     "challengePlayButton ?joinBtn 2"},
    {"maze", 50, "modesBtnObj mazeBtnObj 2 ?closeBtnObj challengeBtn ?joinBtn 2"},
    {"forest", 60,
     "modesBtnObj forestBtnObj 2 ?claimBtn 2 ?RewardsPop/closeBtnObj enterBtn ?joinBtn 2"},
    {"frozen", 60,
     "modesBtnObj frozenBtnObj 2 ?claimBtn 2 ?RewardsPop/closeBtnObj enterBtn ?joinBtn ?aloneBtn "
     "2"},
    {"spring", 60,
     "modesBtnObj springBtnObj 2 ?claimBtn 2 ?RewardsPop/closeBtnObj enterBtn ?joinBtn "
     "?SpringRulePop/joinBtn 2"},
    {"arena", 60, "modesBtnObj arenaBtnObj 2 ?searchBtn 2 pvpUserItems[0]/battleBtn ?joinBtn 2"},
    {"training", 90, "?showMenuObj trainingBtnObj 2 trainBtn ?joinBtn 2"},
    {"present", 60, "?showMenuObj attendanceBtn activeObj/Button"},
    {"post", 60, "?showMenuObj mailBtn allBtn"},
};

// The other methods use Data() without a check of their own, so Play lets nothing run until this
// holds.
bool IsLoaded() {
  const auto* data = DataManager::Instance();
  return data && data->IsDataLoaded();
}

bool OnTheRoad() {
  const auto* game = InGameManager::Instance();
  return game && game->mode.isHome;
}

}  // namespace

// Both words can be repeated: a second `on` finds the player and makes no other, a second `off`
// finds none to destroy. The answer is empty in either case, while another word, or none, gets the
// hint and leaves isPlayed as it was.
std::string Bot::Command(const std::vector<std::string>& words) {
  static Ref<Bot> player;
  const std::string what = words.size() > 1 ? words[1] : "";
  if (what == "on" && !player) {
    auto* object = GameObject::Create("Player");
    object->persistent = true;
    player = object->Add<Bot>();
  } else if (what == "off" && player) {
    Destroy(player->object);
    player = nullptr;
  } else if (what != "on" && what != "off") {
    return "it is on or off";
  }
  Driver::isPlayed = bool(player);
  return "";
}

void Bot::Start() {
  // The two hours without a better stage that lead to a rebirth count from here until WriteDiary
  // first moves `raised`.
  begun = raised = Clock::unscaledTime;
  StartRoutine(Play());
}

// True if PressObject returned no complaint; an object that isn't found gives false. For `a>b` it
// climbs from the parent of a and takes b from the nearest ancestor that has one, so
// `challengeArrowObj>btnObj` presses the button beside the arrow and not just the first btnObj
// around. If a is hidden, nothing is pressed.
bool Bot::Press(const std::string& path) {
  const size_t beside = path.find('>');
  auto* object = FindByPath(path.substr(0, beside));
  if (beside != path.npos) {
    const auto* near = object && object->Active() ? object->Parent() : nullptr;
    for (object = nullptr; near && !object; near = near->Parent())
      object = near->Find(path.substr(beside + 1));
  }
  return object && PressObject(object).empty();
}

// Gives up after 12 rounds, so a dialog that can't be closed doesn't hold Play for ever. The first
// six, about 4 seconds, use the back key alone. From the seventh on, a dialog that is still there
// also gets a press on the first of its buttons that takes one; its texts are noted once, in the
// seventh round.
Routine Bot::Leave() {
  for (int i = 0; i < 12 && (UEPopup::HasPopup() || TabContent::HasTabContent()); ++i) {
    Input::Key(27);
    co_await WaitRealSeconds{0.7};
    if (i < 6 || !UEPopup::HasPopup()) continue;
    // The back key doesn't close it: what does it say, and what can be pressed?
    GameObject* dialog = UEPopup::Opened().back()->object;
    std::vector<Selectable*> buttons;
    dialog->CollectInChildren(buttons);
    if (i == 6 && dialog->GetInChildren<Text>()) {
      std::vector<Text*> texts;
      dialog->CollectInChildren(texts);
      for (const auto* text : texts) Note(dialog->name + ": " + text->text);
    }
    for (auto* button : buttons)
      if (PressObject(button->object).empty()) break;
  }
}

// A plain step is tried four times within 0.75 seconds; if it still fails, the rest of the errand
// is dropped. A missing `?` step costs those tries and the pause of 0.8 after them, 1.55 seconds
// in all, and the next step follows. Leave comes at the end in either case. The text is taken by
// value, so the coroutine has its own copy across the waits.
Routine Bot::Run(std::string steps) {
  std::istringstream in(steps);
  for (std::string step; in >> step;) {
    // The first character decides, so a path of widgets must not begin with a digit.
    if (std::isdigit(static_cast<unsigned char>(step[0]))) {
      co_await WaitRealSeconds{std::stod(step)};
      continue;
    }
    if (step == "back") {
      // The key closes tabs too, as Leave uses it, so without a dialog it is held back: the errand
      // still needs its tab.
      if (UEPopup::HasPopup()) Input::Key(27);
      continue;
    }
    // The count is kept under the step as written, and the divisor is a single digit.
    // `Button[1%6]` goes from Button[10] to Button[15]; `?board/cell%9` stands twice in the mine
    // errand, so its first run tries cell0 and then cell1. The count moves on even when the press
    // fails, so the next time tries another place.
    if (const size_t at = step.find('%'); at != step.npos)
      step.replace(at, 2, std::to_string(seen[step]++ % (step[at + 1] - '0')));
    // Failed presses are passed over without a retry or a pause, so a `#` step doesn't end the
    // errand.
    if (const size_t at = step.find('#'); at != step.npos) {
      for (char digit = '0'; digit < '6'; ++digit) {
        step[at] = digit;
        Press(step);
      }
      continue;
    }
    const bool isOptional = step[0] == '?', isRepeated = step[0] == '*';
    if (isOptional || isRepeated) step.erase(0, 1);
    bool done = Press(step);
    // A `*` step needs no retries here, since its own loop below tries again after the pause.
    for (int i = 0; i < 3 && !done && !isRepeated; ++i) {  // something still slides in
      co_await WaitRealSeconds{0.25};
      done = Press(step);
    }
    co_await WaitRealSeconds{0.8};
    // One press above and up to 20 here make the 21 levels named at kFeed.
    for (int i = 0; isRepeated && i < 20 && Press(step); ++i) co_await WaitRealSeconds{0.2};
    if (!done && !isOptional && !isRepeated) break;
  }
  co_await Leave();
}

// Attack first, health close behind, then the rest; ten levels at a time once they are many.
Routine Bot::Grow() {
  if (!Press("buttons[0]")) co_return;
  co_await WaitRealSeconds{0.5};
  for (int press = 0; press < 150; ++press) {
    // Read anew for each press, because the one before may have changed the levels.
    const auto& hero = *Data().hero;
    // The least product is raised, which keeps all five about equal: attack at 100 goes with
    // health at 87, heal at 62 or 63 and the last two at 50. At a tie the earlier one wins. The
    // order must be that of the rows on the screen, as the index becomes the n of items[n].
    const double levels[] = {hero.atkLvSeq * 1.0, hero.hpLvSeq * 1.15, hero.healLvSeq * 1.6,
                             hero.criLvSeq * 2.0, hero.defLvSeq * 2.0};
    const auto least = std::min_element(std::begin(levels), std::end(levels)) - levels;
    const auto* count = FindByPath("coinCountText");
    if (hero.atkLvSeq > 60 && count && count->Get<Text>()->text == "x1") Press("coinCountText");
    const std::string row = "items[" + std::to_string(least) + "]";
    // The first refusal ends the buying with coins, even if another row were cheaper; skipping the
    // row would upset the proportions.
    if (!Press(row + "/coinUpBtnObj")) break;
    co_await WaitRealSeconds{0.15};
  }
  for (int press = 0; press < 50 && Press("items[0]/stoneUpBtnObj"); ++press)
    co_await WaitRealSeconds{0.15};
  co_await Leave();
}

// Puts on a piece that is stronger, even at a third of the old one's level: that much of the
// essence comes back for it.
Routine Bot::Renew(int slot) {
  const auto worn = ItemWornAt(static_cast<InvenSlotType>(slot));
  // The jewels are checked before anything is put on, since the second run below has to go through
  // analizeBtn.
  if (!worn || Data().Jewel() < NumberConst::EQUIP_ANALIZE_PRICE) co_return;
  const std::string open = "buttons[1] slots[" + std::to_string(slot) + "] ";
  const std::string cell = "equipmentInfo/listScrollRect/listContainer/Button";
  // As the list has them: the best grade first, then the highest level.
  std::vector<std::shared_ptr<EquipmentData>> items;
  // Pieces worn elsewhere drop out, but the worn one of this slot stays, because its place counts
  // in the index that picks the cell.
  for (const auto& item : Data().equipments)
    if (item->metaData->type == worn->metaData->type &&
        (item == worn || !Data().IsEquipped(item->eId)))
      items.push_back(item);
  std::ranges::stable_sort(items, std::greater(), [](const auto& item) {
    return std::pair(item->metaData->grade, item->lv);
  });
  // The highest id counts as the best; among equals it is the first, which the sorting has put
  // ahead.
  const auto best = std::ranges::max_element(items, {}, [](const auto& item) { return item->id; });
  const auto worth = [](const EquipmentData& item) {
    return item.Atk() + item.Hp() + item.Defese();
  };
  // A copy, so the real piece keeps its level. With a worn piece at level 360, a new one at 20 is
  // judged as if at 120, and one at 150 stays at 150.
  EquipmentData fed = **best;
  fed.lv = std::max(fed.lv, worn->lv / 3);
  if (*best == worn || worth(fed) < worth(*worn)) co_return;
  // The index picks the cell, so the filter and sorting above must match the list on the screen.
  // Run closes everything at its end, which is why the second one opens the slot again.
  co_await Run(open + cell + "[" + std::to_string(best - items.begin()) + "] equipBtn");
  co_await Run(open + cell +
               " equipBtn>extractionBtnObj analizeBtn MessagePop/HorizontalLayout/button2Object "
               "extractBtn MessagePop/HorizontalLayout/button2Object 5");
}

// The seasons' levels are bought during their runs.
Routine Bot::GrowInSeason(std::string mode) {
  const int tab = mode == "Forest" ? 7 : mode == "Frozen" ? 8 : mode == "Spring" ? 9 : 0;
  if (!tab || Clock::unscaledTime < grownInSeason + 20) co_return;
  // Set before the press, so a tab that can't be opened is tried again after 20 seconds and not at
  // each turn of Play.
  grownInSeason = Clock::unscaledTime;
  if (!Press("buttons[" + std::to_string(tab) + "]")) co_return;
  co_await WaitRealSeconds{0.5};
  for (int i = 0; i < 30; ++i) {
    // Ten presses for each of three rows. A refused one is ignored, since the next row may still
    // take one.
    Press("items[" + std::to_string(i % 3) + "]/coinUpBtnObj");
    co_await WaitRealSeconds{0.1};
  }
  co_await Leave();
}

// What lies under the tip of a hand: the last one, since a panel may cover others.
GameObject* Bot::Pointed() const {
  GameObject* pointed = nullptr;
  for (const auto* hand : World::FindAll<Image>()) {
    if (hand->sprite != "pointer" || CanvasGroup::AlphaOf(hand->object) < 0.05f) continue;
    const Rect at = hand->Get<RectTransform>()->WorldRect();
    const glm::vec2 forward(hand->object->Rotation() * glm::vec3(0, 1, 0));
    // Probes from the centre of the hand along its own upward axis, at growing distances: for a
    // hand 100 high, 40, 60, 90 and 120 away. The first thing that can be pressed there is taken.
    for (const float ahead : {0.4f, 0.6f, 0.9f, 1.2f}) {
      auto* hit = PickAt(at.Center() + forward * at.Height() * ahead);
      if (!hit || !WhyNotPressable(hit).empty()) continue;
      pointed = hit;
      break;
    }
  }
  return pointed;
}

// Presses the magnifier, then whatever the hand is on.
Routine Bot::FollowGuide() {
  if (!Press("guideBtnobj")) co_return;
  // This raw pointer is used before the next wait only. The loop below fetches the mission again
  // each time, since another may have taken its place, and compares ids to notice that.
  const auto* mission = Data().user->guideMission.get();
  const int id = mission->id;
  if (mission->metaData->type == GuideMissionType::UPGRADE_STATS && mission->Max() > 20)
    co_return;  // growing does it
  if (mission->metaData->type == GuideMissionType::PINCH_ZOOM)
    Input::Scroll({0, 2}, {Screen::Width() / 2, Screen::Height() / 2});
  for (int i = 0;
       i < 8 && Data().user->guideMission->id == id && !Data().user->guideMission->IsDone(); ++i) {
    co_await WaitRealSeconds{1};
    if (Press("SkillRuneSelectPop/joinBtn")) continue;
    auto* target = Pointed();
    if (!target) continue;  // something still opens
    if (std::getenv("HANDS"))
      std::printf("    %d: %s/%s\n", id, target->Parent()->name.c_str(), target->name.c_str());
    if (target->name.find("Dis") != std::string::npos) break;  // it is grey
    PressObject(target);
  }
  co_await WaitRealSeconds{1};
}

Routine Bot::Play() {
  while (true) {
    // Stands at the top so that each `continue` below passes through it; a turn without a wait
    // would never give control back to the game.
    co_await WaitRealSeconds{0.5};
    if (!IsLoaded() || !TabUI::Instance()) continue;
    WriteDiary();
    if (UEPopup::HasPopup()) {
      co_await WaitRealSeconds{1};  // to read it
      co_await Leave();
      continue;
    }
    if (!OnTheRoad()) {
      const std::string mode = InGameManager::Instance()->mode.name;
      if (!seen[mode]++) Note("plays: " + mode);
      co_await GrowInSeason(mode);
      continue;
    }
    const double now = Clock::unscaledTime;
    // Asking is also taking: a true answer sets the time, whether or not the errand then succeeds.
    // So it belongs last in a condition, or an errand that isn't wanted would lose its turn. A
    // name asked for the first time is long overdue.
    const auto due = [&](const char* name, double minutes) {
      auto [entry, isNew] = last.try_emplace(name, -1e9);
      if (now < entry->second + 60 * minutes) return false;
      entry->second = now;
      return true;
    };
    if (Press("getBtnobj")) {
      co_await WaitRealSeconds{1};
      // Makes the guide due in the next turn, without the rest of its wait.
      last["guide"] = -1e9;
      continue;
    }
    const auto type = Data().user->guideMission->metaData->type;
    // Fighting gets these done rather than pressing, so the guide is asked every 3 minutes and not
    // every 18 seconds.
    const bool takesTime = type == GuideMissionType::REACH_REBIRTH_STAGE ||
                           type == GuideMissionType::CLEAR_STAGE ||
                           type == GuideMissionType::KILL_MINIONS;
    if (due("guide", takesTime ? 3 : 0.3)) {
      co_await FollowGuide();
      co_await Leave();
      continue;
    }
    // Stuck for long: a new run, at the hardest start that is open. The way back takes an hour.
    if ((now > raised + 60 * 120 || type == GuideMissionType::REBIRTH) && due("rebirth", 120)) {
      std::string steps = "rebirthBtnObj rebirthBtn";
      // Counts down from the last button. Each is optional, so one that can't be pressed only
      // costs its tries.
      for (int i = 7; i >= 0; --i)
        steps += " ?SelectDifficultyPop/buttons[" + std::to_string(i) + "]";
      co_await Run(steps + " 20");
      continue;
    }
    // Growing leaves no coins for the pieces.
    if (bestStage > kSettled && due("pieces", 10)) {
      // kFeed takes its slot from its own counter and not from `slot`, but eight runs in a row
      // still reach each of the eight once.
      for (int slot = 0; slot < 8; ++slot) {
        co_await Renew(slot);
        co_await Run(kFeed);
      }
      continue;
    }
    if (due("grow", 1)) {
      co_await Grow();
      continue;
    }
    for (const Errand& errand : kErrands)
      if (bestStage <= errand.until && due(errand.name, errand.minutes)) {
        co_await Run(errand.steps);
        break;
      }
  }
}

// Time runs from Start and isn't scaled with the game's speed: after 754 seconds the line begins
// with 12:34.
void Bot::Note(const std::string& text) {
  const int seconds = static_cast<int>(Clock::unscaledTime - begun);
  std::printf("%3d:%02d  stage %3d  level %3d  %s\n", seconds / 60, seconds % 60,
              Data().user->currentStage + 1, Data().user->level, text.c_str());
  // Flushed line by line, so the diary can be followed while the game runs.
  std::fflush(stdout);
}

void Bot::WriteDiary() {
  const auto& user = *Data().user;
  // Needs the old bestStage, so it comes before the update: from 39 to 40 the tens go from 3 to 4
  // and a line is written, from 40 to 41 none.
  if (user.GetCheckBestStage() / 10 > bestStage / 10) Note("");
  if (std::exchange(bestStage, user.GetCheckBestStage()) < bestStage) {
    const double minutes = (Clock::unscaledTime - raised) / 60;
    if (minutes > 10) Note("further after " + std::to_string(int(minutes)) + " minutes");
    raised = Clock::unscaledTime;
  }
  if (std::exchange(rebirths, user.rebirth) < user.rebirth) Note("reborn");
  // `seen[...]++` is zero the first time, so each mission, skill and tab is noted once in the life
  // of this player.
  if (const auto* mission = user.guideMission.get();
      mission && !seen[std::to_string(mission->id)]++)
    Note("mission " + std::to_string(mission->id) + " " + mission->metaData->GetName());
  for (const auto& skill : Data().skills)
    if (skill->lv > 0 && !seen["skill " + std::to_string(skill->id)]++)
      Note("learns: " + skill->GetName());
  static const char* kTabs[] = {"Growth", "Hero", "Skills", "Shop", "Runes", "Camp", "Party"};
  for (int tab = 0; tab < 7; ++tab) {
    // A tab without a lock object counts as open. For the buttons further down it is the other way
    // round: one that isn't found counts as closed.
    const auto* lock = FindByPath("buttons[" + std::to_string(tab) + "]/lockedObj");
    if ((!lock || !lock->ActiveSelf()) && !seen[kTabs[tab]]++)
      Note(std::string("opens: ") + kTabs[tab]);
  }
  for (const char* button :
       {"masteryBtnObj", "dungeonBtnObj", "rebirthBtnObj", "challengeBtnObj", "questBtnObj",
        "achievementBtnObj", "chestBtnObj", "collectionBtnObj", "eventBtnObj", "vipBtnObj",
        "stageRankingBtnObj", "arenaBtnObj", "videoBtnObj", "raidBtnObj", "mazeBtnObj",
        "forestBtnObj", "frozenBtnObj", "springBtnObj", "trainingBtnObj"}) {
    const auto* object = FindByPath(button);
    if (!object || !object->ActiveSelf() || seen[button]) continue;
    std::vector<Image*> images;
    object->CollectInChildren(images);
    if (std::any_of(images.begin(), images.end(),
                    [](const Image* image) { return image->sprite == "glyph_lock"; }))
      continue;
    // Counted after the search for a lock, so a locked button is looked at again in each turn
    // until it opens.
    ++seen[button];
    Note(std::string("opens: ") + button);
  }
}
