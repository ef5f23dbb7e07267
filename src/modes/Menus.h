#pragma once

// The buttons and the tabs of the main screen, which most side modes hide while they run.
void ShowMenus(bool show);
