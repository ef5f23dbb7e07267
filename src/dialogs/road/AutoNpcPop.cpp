/*
 * Counts down and then lets a helper act, unless the player cancels. A derived class calls Open
 * with the helper and supplies Begin; the countdown and the enter button both lead to Enter, which
 * closes the popup and calls Begin only if a ticket is left.
 */
#include "dialogs/road/AutoNpcPop.h"

#include <algorithm>
#include <cmath>

#include "data/records/NpcData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "hud/company/HeroUI.h"
#include "ingame/InGameManager.h"
#include "rules/GameManager.h"
#include "rules/store/DataManager.h"

void AutoNpcPop::Open(const std::shared_ptr<NpcData>& helper, const std::string& what) {
  data = helper;
  PlaySound(SoundFX::sfx_popup);
  Show(DEFAULT_TWEEN_DURATION, true);
  LanguageManager::SetText(descText.get(), what);
  npcUI->InitWithType(data->metaData->type, NPCState::TALK);
  tokenText->text = std::to_string(data->ticket);
}

void AutoNpcPop::Tick() {
  UEPopup::Tick();
  if (!showing) return;
  const auto* game = InGameManager::Instance();
  // Leaving home closes the popup without starting anything.
  if (!game || !game->mode.isHome) return Hide();
  // Rounded up, so 5.2 seconds left reads 6 and zero is not shown early; max keeps a negative rest
  // from showing.
  timeLeftText->text = std::to_string(std::max(0, int(std::ceil(leftTimeSec))));
  leftTimeSec -= Clock::unscaledDelta;
  if (leftTimeSec <= 0) Enter();
}

void AutoNpcPop::OnClickEnter() {
  PlayClick();
  Enter();
}

void AutoNpcPop::Enter() {
  // Keeps a click during the hiding from beginning a second time.
  if (!showing) return;
  Hide();
  if (data->ticket > 0) Begin();
}

void AutoNpcPop::OnClickCancel() {
  PlayClick();
  data->on = false;
  Data().SaveData(DataType::Npc);
  Hide();
  GameManager::RefreshUI();
}

UI_CLASS(AutoNpcPop, UEPopup) {
  BIND_FIELDS(descText, timeLeftText, tokenText, npcUI, leftTimeSec)
  BIND_HANDLERS(OnClickEnter, OnClickCancel)
}
