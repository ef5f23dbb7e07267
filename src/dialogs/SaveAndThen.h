#pragma once

#include <functional>
#include <string>

// Saves all, behind a loading overlay, before the game starts anew. What the server doesn't take
// would be lost with that: then the game goes on, and says why.
void SaveAndThen(std::function<void()> next);

// What to tell the player while nothing can be saved.
std::string WhyNotSaved();
