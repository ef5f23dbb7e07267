#include "hud/BeginerUI.h"

#include "foundation/core/NotBuilt.h"

void BeginerUI::Show() { NotBuilt("lead a beginner to what helps"); }
