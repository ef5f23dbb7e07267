#pragma once

// Tells the play driver what goes on in the battle: "fighters", "hero.curHp", "game.type",
// "game.wave" and more.
void RegisterBattleValues();
