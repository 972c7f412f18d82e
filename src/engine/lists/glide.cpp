#include "engine/lists/glide.h"

#include <algorithm>
#include <cmath>

namespace tidewheel {
namespace {

constexpr float slowing = 0.5f;    // seconds in which the speed falls to a third
constexpr float stiffness = 12;    // of what draws it back, a second
constexpr float slowest = 10;      // units a second: it stands
constexpr float nearest = 0.5f;    // units from the end
constexpr float yielding = 0.55f;  // how much of a pull there is at its beginning

}  // namespace

void Glide::Advance(float seconds, float range) {
  while (seconds > 0) {
    float pull = position - std::clamp(position, 0.f, range);
    bool isLeaving = (position <= 0 && velocity < 0) || (position >= range && velocity > 0);
    // Thrown back into its range, it goes freely.
    bool isThrown = !isLeaving && std::abs(velocity) > stiffness * std::abs(pull);
    if (isLeaving || (pull != 0 && !isThrown)) {
      DrawBack(seconds, pull);
      break;
    }
    seconds = SlowDown(seconds, range);
  }
  float end = std::clamp(position, 0.f, range);
  if (std::abs(velocity) > slowest || std::abs(position - end) > nearest) return;
  position = end;
  velocity = 0;
}

// The time that is left once it has come to an end.
float Glide::SlowDown(float seconds, float range) {
  float way = (velocity < 0 ? 0 : range) - position, reach = velocity * slowing;
  if (std::abs(reach) > std::abs(way)) {
    float until = -slowing * std::log(1 - way / reach);
    if (until < seconds) {
      position += way;
      velocity -= way / slowing;
      return seconds - until;
    }
  }
  float left = std::exp(-seconds / slowing);
  position += reach * (1 - left);
  velocity *= left;
  return 0;
}

void Glide::DrawBack(float seconds, float pull) {
  float push = velocity + stiffness * pull, left = std::exp(-stiffness * seconds);
  position += (pull + push * seconds) * left - pull;
  velocity = (velocity - stiffness * push * seconds) * left;
}

float Pulled(float position, float range, float view) {
  float end = std::clamp(position, 0.f, range), pull = std::abs(position - end);
  if (pull == 0 || view <= 0) return end;
  return end + std::copysign((1 - 1 / (pull * yielding / view + 1)) * view, position - end);
}

float Unpulled(float position, float range, float view) {
  float end = std::clamp(position, 0.f, range), pull = std::min(std::abs(position - end), view * 0.99f);
  if (pull == 0 || view <= 0) return end;
  return end + std::copysign((1 / (1 - pull / view) - 1) * view / yielding, position - end);
}

}  // namespace tidewheel
