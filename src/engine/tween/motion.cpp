/*
 * Moves a Vector3 along a path, shakes it or punches it. ReadStart notes where the value is and
 * prepares what the movement needs, so it has to run before the first Write. Write asks At for the
 * place that belongs to a part of the way and passes it on. At works from the noted start rather
 * than from the value last written, so steps don't add up errors, and a shake or punch ends where
 * it began.
 */
#include "engine/tween/motion.h"

#include <numbers>

#include "engine/base/random.h"
#include "engine/tween/timed_node.h"
#include "engine/tween/tweens.h"

namespace tidewheel {
namespace {

// Joins the timing of TimedNode to a value that is read once at the start and written at each
// step. Derived classes shape the movement through At; those that override ReadStart must call
// this one first, as it sets _start.
class MotionNode : public TimedNode {
 public:
  MotionNode(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write, double seconds,
             Ease ease)
      : TimedNode(seconds, target, ease), _read(std::move(read)), _write(std::move(write)) {}

 protected:
  virtual Vector3 At(double way) const = 0;
  void ReadStart() override { _start = _read(); }
  void Write(double way) final { _write(At(way)); }

  Vector3 _start;

 private:
  ReadValue<Vector3> _read;
  WriteValue<Vector3> _write;
};

class PathNode final : public MotionNode {
 public:
  PathNode(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
           std::vector<Vector3> points, double seconds)
      : MotionNode(target, std::move(read), std::move(write), seconds, defaultEase),
        _points(std::move(points)) {}

 protected:
  // The curve is cut into short pieces, which are then walked at an even speed.
  void ReadStart() override {
    MotionNode::ReadStart();
    // The value's own place becomes the first point, so the curve begins there without a jump.
    _points.insert(_points.begin(), _start);
    constexpr int pieces = 16;
    _line = {_start};
    for (size_t i = 0; i + 1 < _points.size(); ++i) {
      // Points that repeat add no length and are passed over.
      if (_points[i] == _points[i + 1]) continue;
      // Begins at 1, since the piece's beginning is already the last point of _line. Four
      // different points in a row give 1 + 3 * 16 = 49 entries.
      for (int piece = 1; piece <= pieces; ++piece) _line.push_back(Curve(i, piece / float(pieces)));
    }
    // The length of the line up to each of its points, so both lists are equally long.
    _distances = {0};
    for (size_t i = 1; i < _line.size(); ++i) {
      _distances.push_back(_distances.back() + (_line[i] - _line[i - 1]).Length());
    }
  }
  Vector3 At(double way) const override {
    double distance = way * _distances.back();
    // Finds the first point that is at least this far along. With distances 0, 3, 7 and half the
    // way, 3.5 lies before 7, and the part is 0.5 / 4 = 0.125. As the point before is nearer than
    // `distance`, the division below can't be by 0.
    size_t i = std::lower_bound(_distances.begin(), _distances.end(), distance) - _distances.begin();
    if (i == 0) return _line.front();
    if (i == _line.size()) return _line.back();
    double part = (distance - _distances[i - 1]) / (_distances[i] - _distances[i - 1]);
    return _line[i - 1] * static_cast<float>(1 - part) + _line[i] * static_cast<float>(part);
  }

 private:
  // Between point i and the next one, bent as their neighbours demand.
  Vector3 Curve(size_t i, float t) const {
    Vector3 b = _points[i], c = _points[i + 1];
    // At either end of the path a neighbour is missing, so the other point is mirrored to stand in
    // for it.
    Vector3 a = i > 0 ? _points[i - 1] : b * 2 - c;
    Vector3 d = i + 2 < _points.size() ? _points[i + 2] : c * 2 - b;
    // Hits the point exactly, without the rounding of the formula.
    if (t == 1) return c;
    // A Catmull-Rom curve: it passes through b and c, and its direction at each follows from the
    // points on both sides.
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
            (b * 3 - a - c * 3 + d) * (t * t * t)) *
           0.5f;
  }

  std::vector<Vector3> _points, _line;
  std::vector<double> _distances;
};

class ShakeNode final : public MotionNode {
 public:
  ShakeNode(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
            const Shaking& shaking, double seconds)
      : MotionNode(target, std::move(read), std::move(write), seconds, Ease::Linear), _shaking(shaking) {}

 protected:
  void ReadStart() override {
    MotionNode::ReadStart();
    float angle = Random::Float(0, 360);
    // The list begins and ends with no throw at all, which brings the value back to its start.
    _throws = {{}};
    for (int i = 0; i < _shaking.times; ++i) {
      // With 10 times, the throws shrink from 1 to 0.1 of the strength.
      float size = _shaking.fades ? 1 - i / float(_shaking.times) : 1;
      float radians = angle * std::numbers::pi_v<float> / 180;
      Vector3 direction(std::cos(radians), std::sin(radians), i % 2 == 0 ? 1 : -1);
      _throws.push_back(_shaking.strength * direction * size);
      angle += 180 + Random::Float(-_shaking.randomness, _shaking.randomness);
    }
    _throws.push_back({});
  }
  Vector3 At(double way) const override {
    double place = std::clamp(way, 0.0, 1.0) * (_throws.size() - 1);
    // Ten throws make 12 entries and 11 equal stretches, so half the way is 5.5, midway between
    // entries 5 and 6. At the very end i stays at 10 with a part of 1, which keeps i + 1 inside
    // the list.
    size_t i = std::min(static_cast<size_t>(place), _throws.size() - 2);
    float part = static_cast<float>(place - i);
    return _start + _throws[i] * (1 - part) + _throws[i + 1] * part;
  }

 private:
  Shaking _shaking;
  std::vector<Vector3> _throws;
};

class PunchNode final : public MotionNode {
 public:
  PunchNode(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
            const Punching& punching, double seconds)
      : MotionNode(target, std::move(read), std::move(write), seconds, Ease::Linear), _punching(punching) {}

 protected:
  Vector3 At(double way) const override {
    if (way <= 0 || way >= 1) return _start;
    int times = std::max(1, _punching.times), swing = static_cast<int>(way * times);
    // Each swing is half a sine wave, smaller than the one before. With 4 times and a way of
    // 0.375, swing 1 is at its peak with 0.75; being odd, it goes to the other side, multiplied by
    // the elasticity.
    double size = (1 - swing / double(times)) * std::sin((way * times - swing) * std::numbers::pi);
    if (swing % 2 == 1) size *= -_punching.elasticity;
    return _start + _punching.amount * static_cast<float>(size);
  }

 private:
  Punching _punching;
};

}  // namespace

Tween TweenPath(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
                std::vector<Vector3> points, double seconds) {
  return Tweens::Get().Add(
      std::make_unique<PathNode>(target, std::move(read), std::move(write), std::move(points), seconds));
}

Tween TweenShake(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
                 const Shaking& shaking, double seconds) {
  return Tweens::Get().Add(
      std::make_unique<ShakeNode>(target, std::move(read), std::move(write), shaking, seconds));
}

Tween TweenPunch(const TweenTarget& target, ReadValue<Vector3> read, WriteValue<Vector3> write,
                 const Punching& punching, double seconds) {
  return Tweens::Get().Add(
      std::make_unique<PunchNode>(target, std::move(read), std::move(write), punching, seconds));
}

}  // namespace tidewheel
