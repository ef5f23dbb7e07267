#pragma once

#include <functional>

#include "data/spec/LanguageID.h"

enum class AssetBundleType : int;

// Loads what a mode needs and starts it. A mode that can't start costs nothing: what it costs is
// taken by `start`. The presets that the hero has on stay on meanwhile.
void WithBundle(AssetBundleType bundle, std::function<void()> start,
                LanguageID failure = LanguageID::MSG_TRY_AGAIN_LATER);
