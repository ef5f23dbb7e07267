#pragma once

// All widgets, for the files of screens and dialogs.
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RawImage.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/template/Template.h"
#include "engine/ui/template/UiClass.h"
#include "engine/ui/text/Text.h"
