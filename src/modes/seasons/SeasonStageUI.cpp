/*
 * Keeps the display of a running season in step with its map. Tick reads the map anew, moves the
 * two bars and shows the auto-play state, but rewrites the wave and time texts only when one of
 * them has changed. The auto-play switch isn't kept here: the click handler saves a preference and
 * Tick reads it back.
 */
#include "modes/seasons/SeasonStageUI.h"

#include <algorithm>

#include "data/spec/LanguageManager.h"
#include "engine/math/SmoothDamp.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/settings/Preference.h"
#include "foundation/text/StringUtil.h"
#include "hud/Shown.h"
#include "hud/StageUI.h"
#include "ingame/InGameManager.h"
#include "modes/seasons/SeasonMapManager.h"
#include "modes/seasons/SpringRulePop.h"
#include "rules/store/DataManager.h"

namespace {

// Null outside a game, or when the running map isn't a season's, so callers must check.
SeasonMapManager* Map() {
  const auto* game = InGameManager::Instance();
  return game ? dynamic_cast<SeasonMapManager*>(game->mapManager.get()) : nullptr;
}

std::string Fill(LanguageID id, const StringUtil::Arg& value) {
  return StringUtil::Format(LanguageManager::GetText(id), value);
}

}  // namespace

void SeasonStageUI::Tick() {
  const auto* map = Map();
  if (!map || map->maxTime <= 0) return;
  const SeasonMode& mode = map->season;
  const float rate = std::clamp(map->GetStageProgressRate(), 0.0f, 1.0f);
  // The forest counts up to its giant's fall: its bar shows what is left.
  const float left = mode.type == GameType::Forest ? 1 - rate : rate;
  float& shown = stageProgressSlider->value;
  // A full bar is set at once, so a fresh wave doesn't creep up to it. Other values are eased,
  // with `velocity` carrying the speed from one frame to the next.
  shown = left == 1 ? 1 : SmoothDamp(shown, left, velocity, 3, Clock::delta);
  timeProgressSlider->value = std::clamp(map->leftTime / map->maxTime, 0.0f, 1.0f);
  SetShown(guideBtnObj, mode.type == GameType::Spring);
  autoToggle->isOn = Preference::LoadPreference(mode.autoPlay, false);
  autoLeftText->text = std::to_string((*Data().time).*mode.autoLeft);
  // Packs wave and whole seconds into one number to compare: wave 12 with 34.7 seconds left gives
  // 1200034. This holds while the time stays under 100000 seconds.
  const int second = map->waveLv * 100000 + static_cast<int>(map->leftTime);
  if (second == shownSecond) return;
  shownSecond = second;
  LanguageManager::SetText(levelText.get(), Fill(mode.waveName, map->waveLv));
  LanguageManager::SetText(timeText.get(),
                           Fill(LanguageID::COMMON_REMAIN_TIME, map->LeftTimeSpan()));
}

void SeasonStageUI::OnClickExit() {
  if (const auto* map = Map()) StageUI::AskExit(map->season.askExit);
}

void SeasonStageUI::OnClickGuide() { SpringRulePop::ShowPop(); }

void SeasonStageUI::OnClickAuto(bool isOn) {
  const auto* map = Map();
  if (!map) return;
  PlayClick();
  Preference::SavePreference(map->season.autoPlay, isOn);
}

UI_CLASS(SeasonStageUI, Component) {
  BIND_FIELDS(levelText, timeText, autoLeftText, stageProgressSlider, timeProgressSlider,
              autoToggle, guideBtnObj)
  BIND_HANDLERS(OnClickExit, OnClickGuide, OnClickAuto)
}
