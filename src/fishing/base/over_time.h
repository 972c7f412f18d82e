#pragma once

#include <functional>

#include "engine/object/object.h"
#include "engine/task/waits.h"

namespace tidewheel::fishing {

// Of this frame, in game time.
inline float FrameTime() { return static_cast<float>(Time::Delta()); }

// Calls `step` with the part of the time that has passed: with 0 at once, then in each frame, and last with
// exactly 1.
Task<> OverTime(float seconds, std::function<void(float part)> step);

// Of all pictures and texts from this object down.
void SetAlphaBelow(const Object& object, float alpha);

}  // namespace tidewheel::fishing
