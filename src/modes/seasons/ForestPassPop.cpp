/*
 * Opens the pass popup for two seasons that share one class. Each ShowPop picks its season, and
 * OpenFor passes that season's products and places on to the common PassPop, while progress is
 * read through the season's own getter.
 */
#include "modes/seasons/ForestPassPop.h"

#include "data/records/progress/PassEventData.h"
#include "data/spec/LanguageManager.h"
#include "engine/ui/ui.h"
#include "foundation/text/StringUtil.h"
#include "rules/SeasonMode.h"
#include "rules/store/DataManager.h"

ForestPassPop* ForestPassPop::ShowPop(std::shared_ptr<PassEventData> pass, OnRefresh onRefresh) {
  // Without a pass nothing is opened and the caller gets null.
  auto* pop = pass ? GetInstantiateComponent<ForestPassPop>() : nullptr;
  if (pop) pop->OpenFor(SeasonMode::Of(GameType::Forest), std::move(pass), std::move(onRefresh));
  return pop;
}

FrozenForestPassPop* FrozenForestPassPop::ShowPop(std::shared_ptr<PassEventData> pass,
                                                  OnRefresh onRefresh) {
  auto* pop = pass ? GetInstantiateComponent<FrozenForestPassPop>() : nullptr;
  if (pop) pop->OpenFor(SeasonMode::Of(GameType::Frozen), std::move(pass), std::move(onRefresh));
  return pop;
}

void ForestPassPop::OpenFor(const SeasonMode& season, std::shared_ptr<PassEventData> pass,
                            OnRefresh onRefresh) {
  // Set before Open, because Progress reads through this pointer. Only the address is kept, so the
  // season must outlive the popup.
  mode = &season;
  Open({season.vip, season.vvip, season.location, season.passLocation}, std::move(pass),
       std::move(onRefresh));
}

int64_t ForestPassPop::Progress() const { return (Data().*mode->gained)(); }

// Each paid row adds the souls of every run once more.
std::string ForestPassPop::NoteOf(PassTrack) const {
  return StringUtil::Format(LanguageManager::GetText(LanguageID::COMMON_FOREST_VVIP_BOOST), 100);
}

UI_CLASS(ForestPassPop, PassPop) {}
// Registered on top of ForestPassPop, so it shares its behaviour and differs only in the season
// given to it.
UI_CLASS(FrozenForestPassPop, ForestPassPop) {}
