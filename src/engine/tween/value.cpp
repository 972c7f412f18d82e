/*
 * Changes a value over time through a pair of functions that read and write it. TweenValue puts a
 * ValueNode into the set of tweens; the node settles its two ends, partly when it is made and
 * partly in ReadStart, and Write then sets the value for a given way between them. Mix and Sum
 * hold what differs from type to type. The templates are defined here, so other files can use only
 * the types instantiated at the end.
 */
#include "engine/tween/value.h"

#include <limits>

#include "engine/tween/timed_node.h"
#include "engine/tween/tweens.h"

namespace tidewheel {
namespace {

template <class T>
T Mix(const T& from, const T& to, double way) {
  return static_cast<T>(from + (to - from) * static_cast<float>(way));
}
template <>
float Mix(const float& from, const float& to, double way) {
  return static_cast<float>(from + (static_cast<double>(to) - from) * way);
}
template <>
double Mix(const double& from, const double& to, double way) {
  return from + (to - from) * way;
}
template <>
int64_t Mix(const int64_t& from, const int64_t& to, double way) {
  using Limits = std::numeric_limits<int64_t>;
  // The difference is taken as long double, so that ends far apart don't overflow int64_t. Halves
  // are rounded away from zero: from 0 to 10, a way of 0.25 gives 2.5 and so 3.
  long double value = from + (static_cast<long double>(to) - from) * way;
  return std::llround(std::clamp<long double>(value, Limits::min(), Limits::max()));
}
template <>
Color Mix(const Color& from, const Color& to, double way) {
  return {Mix(from.r, to.r, way), Mix(from.g, to.g, way), Mix(from.b, to.b, way), Mix(from.a, to.a, way)};
}
template <>
Quaternion Mix(const Quaternion& from, const Quaternion& to, double way) {
  double cosine = from.x * to.x + from.y * to.y + from.z * to.z + from.w * to.w;
  double side = cosine < 0 ? -1 : 1;  // both of a quaternion and its negative are the same rotation
  // Rounding can lift the cosine just above 1, where acos would give NaN.
  double angle = std::acos(std::min(1.0, std::abs(cosine))), sine = std::sin(angle);
  double a = 1 - way, b = way;
  // Nearly equal rotations keep the plain weights, as the sine to divide by goes to 0. With a
  // cosine of 0, half way gives both a weight of 0.707.
  if (sine > 1e-4) a = std::sin(a * angle) / sine, b = std::sin(b * angle) / sine;
  auto mix = [&](float x, float y) { return static_cast<float>(x * a + y * b * side); };
  return {mix(from.x, to.x), mix(from.y, to.y), mix(from.z, to.z), mix(from.w, to.w)};
}

template <class T>
T Sum(const T& a, const T& b) {
  return a + b;
}
template <>
Color Sum(const Color& a, const Color& b) {
  return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a};
}
template <>
Quaternion Sum(const Quaternion& a, const Quaternion& b) {
  return a * b;
}

template <class T>
class ValueNode final : public TimedNode {
 public:
  ValueNode(const TweenTarget& target, ReadValue<T> read, WriteValue<T> write, const Way<T>& way,
            double seconds)
      : TimedNode(seconds, target), _write(std::move(write)), _way(way), _read(std::move(read)) {
    // Only From acts at once. It has to read its end before it writes the start, which replaces
    // the value.
    if (way.kind != Way<T>::Kind::From || target.IsGone()) return;
    _way.end = _read();
    _write(_way.start);
  }

 protected:
  void ReadStart() override {
    if (_way.kind == Way<T>::Kind::To || _way.kind == Way<T>::Kind::By) _way.start = _read();
    // The amount becomes the end: 5 from a start of 10 turns into 15.
    if (_way.kind == Way<T>::Kind::By) _way.end = Sum(_way.start, _way.end);
  }
  void Write(double way) override {
    // The ends are written as they are, since mixing could miss them by a rounding error.
    _write(way == 0 ? _way.start : way == 1 ? _way.end : Mix(_way.start, _way.end, way));
  }

 private:
  WriteValue<T> _write;
  Way<T> _way;
  ReadValue<T> _read;
};

}  // namespace

template <class T>
Tween TweenValue(const TweenTarget& target, ReadValue<T> read, WriteValue<T> write, const Way<T>& way,
                 double seconds) {
  return Tweens::Get().Add(
      std::make_unique<ValueNode<T>>(target, std::move(read), std::move(write), way, seconds));
}

#define TWEEN_VALUE(T) \
  template Tween TweenValue(const TweenTarget&, ReadValue<T>, WriteValue<T>, const Way<T>&, double)
TWEEN_VALUE(float);
TWEEN_VALUE(double);
TWEEN_VALUE(int64_t);
TWEEN_VALUE(Vector2);
TWEEN_VALUE(Vector3);
TWEEN_VALUE(Color);
TWEEN_VALUE(Quaternion);
#undef TWEEN_VALUE

}  // namespace tidewheel
