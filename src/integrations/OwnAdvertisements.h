#pragma once

#include "sdk/Advertisements.h"

// Advertisements for the maker's other games. Nobody is asked for any before this is first called,
// so they are for places that the player opens to see them.
Orvelle::Ads::IAdvertisementsService& OwnAdvertisements();
// For a place that shows them: whatever failed before is tried again.
void PrepareOwnAdvertisements();
