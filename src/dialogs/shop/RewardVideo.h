#pragma once

#include <functional>

enum class RewardVideoType : int;

// What every button that offers a reward for a video does: it stops the fight, plays the video and
// reports it. Answers once, and only when it was watched to its end; says why when it wasn't.
void WatchRewardVideo(RewardVideoType type, std::function<void()> onEarned);
