/*
 * Spins a board so that a given or drawn prize stops at the selector. `_at` is the board's place
 * counted in elements; it runs on over whole turns, and rounded and wrapped it is the selected
 * prize. Spin works out where to end and starts a tween, whose steps go through Turn, which sets
 * the angle, flicks the selector and raises the knots passed.
 */
#include "engine/props/prize_wheel.h"

#include <fmt/core.h>

#include <cmath>

#include "engine/base/random.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel {
namespace {

// The remainder keeps the sign of the index: for -1 of 8 it is -1, and adding 8 makes it 7.
int Around(long index, int count) { return static_cast<int>((index % count + count) % count); }

// A short push, and a long way out.
double PushedAndBraked(double time) {
  // The second factor cancels the slope of the first at 0, so the wheel starts from rest, and at 1
  // the result is exactly 1.
  return 1 - std::pow(1 - time, 3.5) * (1 + 3.5 * time * std::exp(-8 * time));
}

}  // namespace

void PrizeWheel::ApplyLayout() {
  _elements.clear();
  for (Object* child : board->Children()) {
    if (auto* element = child->Get<PrizeWheelElement>()) _elements.emplace_back(element);
  }
  for (int i = 0; i < Count(); ++i) {
    // Clockwise from the top: turning the board by 360 / Count() brings the next element to where
    // the one before it was.
    auto turn = Quaternion::FromAngles({0, 0, -360.f * static_cast<float>(i) / static_cast<float>(Count())});
    Element(i).SetLocalRotation(turn);
    Element(i).SetLocalPosition(turn * Vector3(0, radius));
  }
  Reset();
}

int PrizeWheel::Selected() const { return Count() == 0 ? 0 : Around(std::lround(_at), Count()); }

void PrizeWheel::Reset() {
  _spin.Kill();
  _at = 0;
  board->SetLocalAngles({0, 0, -selectorAngle});
}

Tween PrizeWheel::Spin(std::optional<int> index) {
  if (IsSpinning()) return _spin;
  int prize = index ? *index : DrawByWeight();
  if (prize < 0 || prize >= Count()) throw std::out_of_range(fmt::format("the wheel has no prize {}", prize));
  int forward = clockwise ? -1 : 1;
  // With 8 prizes, 5 turns and clockwise from 0 to prize 3, this is 5 * 8 + Around(-3, 8) = 45,
  // and -45 wraps to 3.
  int way = turns * Count() + Around(forward * (prize - Selected()), Count());
  Between<double> between{_at, std::round(_at) + forward * way};
  _spin = TweenValue<double>(
              *this, {}, [this](double to) { Turn(to); }, between, seconds)
              .SetEase(PushedAndBraked)
              .OnComplete({*this, [this, prize] {
                             _spin = {};  // whoever hears of its end may spin again
                             spinFinished.Raise(prize);
                           }});
  spinStarted.Raise();
  return _spin;
}

int PrizeWheel::DrawByWeight() const {
  int64_t sum = 0;
  for (const auto& each : _elements) sum += each->weight;
  int64_t left = Random::Int(0, sum);
  // With weights 1, 3 and 6, a `left` of 0 takes the first, 1 to 3 the second and 4 to 9 the
  // third.
  for (int i = 0; i < Count(); ++i) {
    left -= _elements[i]->weight;
    if (left < 0) return i;
  }
  return 0;
}

void PrizeWheel::Turn(double to) {
  long from = std::lround(std::exchange(_at, to)), now = std::lround(to);
  board->SetLocalAngles({0, 0, static_cast<float>(std::fmod(to, Count()) * 360 / Count()) - selectorAngle});
  if (from == now) return;
  Flick(now < from);
  // A knot has the same number whichever way it is passed: from 2 to 4 raises 2 and 3, from 4 to 2
  // raises 3 and 2.
  for (long i = from; i != now; i += now > from ? 1 : -1)
    knotPassed.Raise(Around(now > from ? i : i - 1, Count()));
}

void PrizeWheel::Flick(bool isClockwise) {
  if (!selector) return;
  // The rest angle is read from the selector itself, so a flick under way has to end first, or its
  // leftover tilt would become the new rest.
  _flick.Complete();
  Vector3 rest = selector->LocalAngles();
  _flick = TweenAngles(selector, Between(rest + Vector3(0, 0, isClockwise ? 24 : -24), rest), 0.2);
}

}  // namespace tidewheel
