/*
 * Chooses the sprite whenever the object is enabled; until the data is loaded, it is the
 * clapperboard.
 */
#include "hud/VideoMark.h"

#include "engine/ui/ui.h"
#include "rules/store/DataManager.h"

void VideoMark::OnEnable() {
  const auto* data = DataManager::Instance();
  const bool isMember = data && data->IsDataLoaded() && data->GetRoyalGrade() != 0;
  Get<Image>()->sprite = isMember ? "glyph_queen-crown" : "glyph_clapperboard";
}

UI_CLASS(VideoMark, Component) {}
