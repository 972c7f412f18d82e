#pragma once

#include <boost/describe/enum.hpp>
#include <cstdint>

namespace tidewheel {

// How a tween moves from its start to its end: "In" sets off slowly, "Out" arrives slowly.
enum class Ease : uint8_t {
  Linear,
  InQuad,
  OutQuad,
  InOutQuad,
  InCubic,
  OutCubic,
  InOutCubic,
  InQuart,
  OutQuart,
  InOutQuart,
  InSine,
  OutSine,
  InOutSine,
  InExpo,
  OutExpo,
  InOutExpo,
  InCirc,
  OutCirc,
  InOutCirc,
  InBounce,
  OutBounce,
  InOutBounce,
  Spring  // goes beyond its end, then settles there
};
BOOST_DESCRIBE_ENUM(Ease, Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart,
                    OutQuart, InOutQuart, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc,
                    OutCirc, InOutCirc, InBounce, OutBounce, InOutBounce, Spring)

// What every tween of the game has that is given no other.
constexpr Ease defaultEase = Ease::OutQuad;

// The part of the way that is done after this part of the time; exactly 0 at 0 and 1 at 1.
double Eased(Ease ease, double time);

}  // namespace tidewheel
