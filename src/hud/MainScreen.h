#pragma once

class GameUI;

// The screen over the battle, into the scene that is being built.
GameUI* BuildMainScreen();
