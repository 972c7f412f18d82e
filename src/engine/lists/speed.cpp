/*
 * Keeps a short trail of timed positions and takes the mean speed between its two ends, so one
 * uneven frame counts for little.
 */
#include "engine/lists/speed.h"

#include <algorithm>

namespace tidewheel {
namespace {

constexpr double counted = 0.07, rest = 0.05;  // seconds
constexpr float fastest = 10'000;

}  // namespace

void Speed::Add(float position, double time) {
  if (_steps.size() > 1 && _steps.back().time == time) _steps.pop_back();
  _steps.push_back({position, time});
  // The last one before that time still counts.
  while (_steps.size() > 2 && time - _steps[1].time >= counted) _steps.erase(_steps.begin());
}

void Speed::Shift(float way) {
  for (Step& step : _steps) step.position += way;
}

float Speed::At(double time) const {
  if (_steps.size() < 2 || time - _steps.back().time > rest) return 0;
  const Step &first = _steps.front(), &last = _steps.back();
  double seconds = last.time - first.time;
  if (seconds <= 0) return 0;
  return std::clamp(static_cast<float>((last.position - first.position) / seconds), -fastest, fastest);
}

}  // namespace tidewheel
