#pragma once

// What scripts may look at and do in this game.
void TeachDriver();
