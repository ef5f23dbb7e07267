#pragma once

// One frame of a gliding value: a critically damped spring that never overshoots. `smoothTime` may
// be 0 (the game stands still), then nothing moves. At most `maxSpeed` a second.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float maxSpeed);
