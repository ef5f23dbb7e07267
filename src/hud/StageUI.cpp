/*
 * Shows the panel of the running mode and keeps it filled. StageUI swaps the panel when the mode's
 * name changes; StagePanel reads the map's Gauges about ten times a second and lets its bars glide
 * in between. Both get the map through RunningMap, which gives null until there is a hero, so each
 * caller tests for that. The exit question is shared by all, so that a change of mode can take it
 * away.
 */
#include "hud/StageUI.h"

#include "data/spec/SpecDataManager.h"
#include "dialogs/TooltipPop.h"
#include "engine/math/SmoothDamp.h"
#include "engine/ui/ui.h"
#include "foundation/core/SoundManager.h"
#include "foundation/tween/STweens.h"
#include "hud/Shown.h"
#include "ingame/Gauges.h"
#include "ingame/InGameManager.h"
#include "notices/MessagePop.h"
#include "rules/store/DataManager.h"

namespace {

constexpr float kReadSeconds = 0.1f;

const MapManager* RunningMap() {
  const auto* game = InGameManager::Instance();
  return game && game->hero ? game->mapManager.get() : nullptr;
}

// An empty or full bar is set at once: from 0.3 a target of 1 is there in the same frame, while
// 0.8 is glided to.
void Glide(Slider& bar, float target, float speed, float& velocity) {
  bar.value = target == 0 || target == 1
                  ? target
                  : SmoothDamp(bar.value, target, velocity, speed, Clock::delta);
}

}  // namespace

void StageUI::Tick() {
  const MapManager* map = RunningMap();
  // Without a map the old panel stays. The name decides, so two runs of the same mode keep one
  // panel.
  if (!map || map->mode.name == shown) return;
  shown = map->mode.name;
  if (asked) asked->Hide();
  if (panel) Destroy(panel.get());
  panel = Template::Instantiate(map->mode.panel, object);
}

void StageUI::AskExit(LanguageID question) {
  // The map is looked up when the answer comes, as the one that ran when the question was asked
  // may be gone by then.
  MessagePop::Ask(question, [] {
    const auto* game = InGameManager::Instance();
    if (game && game->mapManager) game->mapManager->FinishGamePrograss(true);
  });
  asked = MessagePop::Instance();
}

std::string StageUI::GetStageNameText(bool isSafeUI) const {
  const MapManager* map = RunningMap();
  if (!map) return {};
  const auto* data = DataManager::Instance();
  return map->mode.isHome
             ? data->GetStageText(data->user->currentStage, true, false, false, isSafeUI)
             : map->GetGauges().title;
}

void StagePanel::Awake() {
  shown = this;
  // Fills the panel before its first Tick. If there is no map yet, nextRead stays at 0 and Tick
  // tries again each frame.
  Read();
}

void StagePanel::Tick() {
  // Counts in unscaled time, so the texts keep up even while game time stands still and the bars
  // rest.
  if ((nextRead -= Clock::unscaledDelta) <= 0) Read();
  Glide(*partSlider, part, speed, velocity);
  Glide(*timeSlider, timePart, speed, timeVelocity);
}

void StagePanel::Read() {
  const MapManager* map = RunningMap();
  if (!map) return;
  nextRead = kReadSeconds;
  const Gauges gauges = map->GetGauges();
  titleText->text = gauges.title;
  SetShown(titleText->object, !gauges.title.empty());
  SetShown(partSlider->object, gauges.part.has_value());
  // A missing gauge hides its bar and sets the target to 0, so it starts empty when it comes back.
  part = gauges.part.value_or(0);
  speed = gauges.speed;
  partText->text = gauges.label;
  fillImage->sprite = gauges.color ? "gauge_fill_white" : "gauge_fill_red";
  fillImage->color = gauges.color.value_or(Color());
  SetShown(timeSlider->object, gauges.timePart.has_value());
  timePart = gauges.timePart.value_or(0);
  timeText->text = gauges.time;
  SetShown(exitObj, gauges.askExit != LanguageID{});
  SetShown(wonObj, !gauges.won.empty());
  wonImage->sprite = gauges.icon;
  // The rest runs only when the text changes, so the tween plays once per gain and not at each
  // read. Whatever must be set at every read belongs above this line.
  if (gauges.won == wonText->text) return;
  wonText->text = gauges.won;
  if (auto* tween = wonObj->Get<STweenScale>()) tween->Begin();
}

glm::vec3 StagePanel::CounterPlace() const { return wonObj->Position(); }

// The fill's end is measured from the pivot: with a width of 200, a pivot of 0.5 and a value of
// 0.75 it lies 50 to the right of the bar's position.
glm::vec3 StagePanel::GaugeEnd() const {
  const auto* rect = RectTransform::Of(partSlider->object);
  return partSlider->object->Position() +
         glm::vec3((partSlider->value - rect->pivot.x) * rect->Size().x, 0, 0);
}

void StagePanel::OnClickWon() {
  const MapManager* map = RunningMap();
  if (!map) return;
  PlayClick();
  for (const auto& row : SpecDataManager::Instance()->Chests())
    if (row.id == map->GetGauges().chest)
      TooltipPop::ShowPopup(row.GetName(), row.GetDesc(), wonObj->Position());
}

void StagePanel::OnClickExit() {
  if (const MapManager* map = RunningMap()) StageUI::AskExit(map->GetGauges().askExit);
}

UI_CLASS(StageUI, Component) {}
UI_CLASS(StagePanel, Component) {
  BIND_FIELDS(titleText, partText, timeText, wonText, partSlider, timeSlider, fillImage, wonImage,
              wonObj, exitObj)
  BIND_HANDLERS(OnClickWon, OnClickExit)
}
