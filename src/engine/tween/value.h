#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/math.h"
#include "engine/tween/tween.h"
#include "engine/tween/way.h"

namespace tidewheel {

template <class T>
using ReadValue = std::function<T()>;
template <class T>
using WriteValue = std::function<void(T)>;

// Moves a value of the target: float, double, int64_t, Vector2, Vector3, Color or Quaternion.
//
//   TweenValue<int64_t>(*this, [this] { return _shown; }, [this](int64_t n) { Show(n); }, amount, 2);
//
// The start is read when the tween's step begins; Between needs no `read`. Once the target is gone nothing is
// read or written, and the time goes on. Whole numbers end exactly on theirs. A quaternion takes the shortest
// way; turns of half a circle and more are Vector3s of angles.
template <class T>
Tween TweenValue(const TweenTarget& target, ReadValue<T> read, WriteValue<T> write, const Way<T>& way,
                 double seconds);

}  // namespace tidewheel
