/*
 * Checks what tweens write to their values, frame by frame in steps of 0.1 seconds. Way runs one
 * tween and collects the value after each frame, while Move hands back a linear tween to be
 * nested, looped or completed. The values are local variables captured by reference, so no frame
 * may run after they are gone while a tween still writes to them.
 */
#include "engine/tween/value.h"

#include <limits>

#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/tween/motion.h"
#include "tests/engine/tween/stage.h"

namespace tidewheel {
namespace {

class ValueTest : public Stage {
 protected:
  // What a value is after each frame, from `start` on.
  template <class T>
  std::vector<T> Way(T start, const tidewheel::Way<T>& way, double seconds, Ease ease, int frames = 2) {
    T value = start;
    TweenValue<T>(
        target, [&] { return value; }, [&](T to) { value = to; }, way, seconds)
        .SetEase(ease);
    std::vector<T> values;
    for (int i = 0; i < frames; ++i) loop.Frame(0.1), values.push_back(value);
    return values;
  }
  Tween Move(float& x, const tidewheel::Way<float>& way, double seconds) {
    return TweenValue<float>(
               target, [&] { return x; }, [&](float to) { x = to; }, way, seconds)
        .SetEase(Ease::Linear);
  }

  Scoped target;
};

TEST_F(ValueTest, GoesToItsEndExactly) {
  using Floats = std::vector<float>;
  EXPECT_EQ(Way<float>(1, 3, 0.2, Ease::Linear), (Floats{2, 3}));
  EXPECT_EQ(Way<float>(1, 3, 0.2, defaultEase), (Floats{2.5, 3}));
  EXPECT_EQ(Way<float>(1, By(3), 0.2, Ease::Linear), (Floats{2.5, 4}));
  EXPECT_EQ(Way<float>(1, From(3), 0.2, Ease::Linear), (Floats{2, 1}));
  EXPECT_EQ(Way<float>(1, Between(4, 8), 0.2, Ease::Linear), (Floats{6, 8}));
  EXPECT_EQ(Way<double>(0.1, 0.7, 0.2, Ease::InCubic).back(), 0.7);
  EXPECT_EQ(Way<Vector2>({1, 2}, Vector2{3, 6}, 0.2, Ease::Linear), (std::vector<Vector2>{{2, 4}, {3, 6}}));
  EXPECT_EQ(Way<Vector3>({}, By(Vector3(0, 0, 720)), 0.2, Ease::Linear),
            (std::vector<Vector3>{{0, 0, 360}, {0, 0, 720}}));
  EXPECT_EQ(Way<Color>({0, 0, 0, 1}, Color{1, 0.5, 0, 0}, 0.2, Ease::Linear),
            (std::vector<Color>{{0.5, 0.25, 0, 0.5}, {1, 0.5, 0, 0}}));

  // odd is 2^53 + 1, which a double can't hold, so the ends must not pass through one. Its half,
  // 2^52 + 0.5, is rounded up to odd / 2 + 1; on the way down to 1, the middle is exactly that
  // number.
  constexpr int64_t odd = 9'007'199'254'740'993, most = std::numeric_limits<int64_t>::max();
  EXPECT_EQ(Way<int64_t>(0, odd, 0.2, Ease::Linear), (std::vector<int64_t>{odd / 2 + 1, odd}));
  EXPECT_EQ(Way<int64_t>(odd, 1, 0.2, Ease::Linear), (std::vector<int64_t>{odd / 2 + 1, 1}));
  EXPECT_EQ(Way<int64_t>(-most, most, 0.2, Ease::Linear), (std::vector<int64_t>{0, most}));

  auto about = [](float degrees) { return Quaternion::FromAngles({0, 0, degrees}); };
  // Turns take the shorter way round: from 10 to 350 it is 20 degrees through 0, not 340 through
  // 180.
  for (auto [from, to, middle] : {std::array{10, 350, 0}, {0, 90, 45}, {350, 20, 5}, {200, 100, 150}}) {
    auto turned = Way<Quaternion>(about(from), about(to), 0.2, Ease::Linear);
    EXPECT_NEAR(std::remainder(turned[0].Angles().z - middle, 360), 0, 0.01) << from << ' ' << to;
    EXPECT_EQ(turned[1], about(to));
  }
}

TEST_F(ValueTest, StartIsReadWhenTheStepBegins) {
  float x = 0, slid = 5;
  Tween late = Move(x, By(1), 0.1);
  // The step late is made while x is 0 but begins at 10, which the callback sets after 0.2
  // seconds. So it ends at 11 in the third frame, and the last step goes from there to 0.
  MakeSequence().Wait(0.2).Append([&] { x = 10; }).Append(late).Append(Move(x, 0, 0.1));
  Move(slid, From(1), 1).Pause();
  EXPECT_EQ(slid, 1);
  Play(3);
  EXPECT_EQ(x, 11);
  Play(1);
  EXPECT_EQ(x, 0);
}

TEST_F(ValueTest, LoopsStartOverOrGoBack) {
  // Where two rounds meet, the start of the new one is seen: restarting after 0.2 seconds shows 0
  // in the second frame, not 2. Only the last round keeps its end. Zero rounds leave x alone.
  struct {
    int rounds;
    LoopKind kind;
    std::vector<float> expected;
  } cases[] = {
      {2, LoopKind::Restart, {1, 0, 1, 2, 2}},
      {2, LoopKind::BackAndForth, {1, 2, 1, 0, 0}},
      {Tween::endless, LoopKind::BackAndForth, {1, 2, 1, 0, 1}},
      {0, LoopKind::Restart, {0, 0, 0, 0, 0}},
  };
  for (auto& c : cases) {
    for (bool inSequence : {false, true}) {
      float x = 0, y = 0;
      Tween tween = Move(x, By(2), 0.2);
      if (inSequence) tween = MakeSequence().Append(tween).Join(Move(y, 3, 0.1));
      tween.SetLoops(c.rounds, c.kind);
      std::vector<float> values;
      for (int i = 0; i < 5; ++i) loop.Frame(0.1), values.push_back(x);
      EXPECT_EQ(values, c.expected) << c.rounds << inSequence;
      // The endless one would go on writing to x and y after they are gone.
      tween.Kill();
    }
  }
  // A round begins with everything where it was, also what is only changed later in it.
  float x = 0, y = 0;
  MakeSequence().Append(Move(x, 1, 0.2)).Append(Move(y, 1, 0.2)).SetLoops(2);
  Play(5);
  EXPECT_EQ(x, 0.5);
  EXPECT_EQ(y, 0);
}

TEST_F(ValueTest, CompletedThereAndBackEndsWhereItBelongs) {
  for (int rounds : {1, 2, 3, 4}) {
    float x = 0;
    Tween tween = MakeSequence().Append(Move(x, 1, 0.2)).Append(Move(x, 2, 0.2));
    tween.SetLoops(rounds, LoopKind::BackAndForth);
    Play(1);
    tween.Complete();
    // An even number of rounds ends on a way back, at 0, and an odd one at 2.
    EXPECT_EQ(x, rounds % 2 == 0 ? 0 : 2) << rounds;
  }
}

TEST_F(ValueTest, NothingIsWrittenToWhatIsGone) {
  auto object = std::make_unique<Scoped>();
  float x = 0;
  auto step = [&](const TweenTarget& target) {
    return TweenValue<float>(
               target, [&] { return x; }, [&](float to) { x = to; }, 1, 0.4)
        .SetEase(Ease::Linear);
  };
  MakeSequence().Append(step(*object)).Append(step(*object)).Append(Log("resumed"));
  Play(2);
  // x is at 0.5 after two frames. Both steps still take their 0.4 seconds without writing, so the
  // callback comes at 0.8 seconds, six frames from here.
  object = nullptr;
  EXPECT_EQ(Play(8), "resumed6");
  EXPECT_EQ(x, 0.5);
  step(Ref<Scoped>());
  Play(5);
  EXPECT_EQ(x, 0.5);
}

TEST_F(ValueTest, FailureIsLoggedOnceAndTheSequenceGoesOn) {
  int errors = 0;
  auto listener = SetLogListener([&](LogLevel level, auto, auto) { errors += level == LogLevel::Error; });
  Ref<Scoped> none;
  auto write = [&](float) { none->EndScope(); };
  // The setter calls through an empty Ref and fails; the step still fills its 0.3 seconds before
  // the next one.
  MakeSequence().Append(TweenValue<float>(target, nullptr, write, Between(0, 1), 0.3)).Append(Log("next"));
  EXPECT_EQ(Play(4), "next3");
  EXPECT_EQ(errors, 1);
  // Takes the listener away before errors, to which it refers, goes out of scope.
  SetLogListener(std::move(listener));
}

// What would never end by itself is forgotten with the last one who could see it.
TEST_F(ValueTest, AbandonedOnesAreForgotten) {
  auto object = MakeOwned<Scoped>();
  float x = 0;
  auto pulse = [&] {
    return TweenValue<float>(
        *object, nullptr, [&](float to) { x = to; }, Between(0, 1), 1);
  };
  pulse().SetLoops(Tween::endless);
  // Its empty callback is made outside the object's scope, so it can still be run once the object
  // is gone, and this sequence stays.
  Tween heard = MakeSequence().Append(pulse()).Append([] {}).SetLoops(Tween::endless);
  {
    Scope::Enter enter(object->GetScope());
    pulse().Pause();
    MakeSequence().Append(pulse()).Append([] {}).Keep();
  }
  Play(100);
  EXPECT_EQ(tweens.Count(), 4);
  object = {};
  Play(100);
  EXPECT_EQ(tweens.Count(), 1);
  EXPECT_TRUE(heard.IsActive());
}

TEST_F(ValueTest, PathPassesItsPointsAtAnEvenSpeed) {
  Vector3 at;
  std::vector<Vector3> points = {{0, 0}, {3, 0}, {3, 1}};
  TweenPath(
      target, [&] { return at; }, [&](Vector3 to) { at = to; }, points, 2)
      .SetEase(Ease::Linear);
  float step = 0, nearest = 1;
  // The way is about 4 units long, so each of the 20 frames covers about 0.2, and one of them
  // lands within about 0.1 of the corner.
  for (int i = 0; i < 20; ++i) {
    Vector3 before = at;
    loop.Frame(0.1);
    float length = (at - before).Length();
    if (i > 0) EXPECT_NEAR(length, step, 0.02) << i;
    step = length;
    nearest = std::min(nearest, (at - points[1]).Length());
  }
  EXPECT_LT(nearest, 0.15);
  EXPECT_EQ(at, points[2]);
}

TEST_F(ValueTest, ShakeAndPunchComeBack) {
  auto run = [&](auto begin) {
    Vector3 at(1, 2, 3);
    std::vector<Vector3> way;
    begin([&] { return at; }, [&](Vector3 to) { at = to; });
    for (int i = 0; i < 10; ++i) loop.Frame(0.1), way.push_back(at - Vector3(1, 2, 3));
    EXPECT_EQ(way.back(), Vector3());
    return way;
  };
  auto shake = [&](auto read, auto write) { TweenShake(target, read, write, {.strength = {2, 1, 0}}, 1); };
  Random::Seed(7);
  auto first = run(shake), second = run(shake);
  Random::Seed(7);
  EXPECT_EQ(run(shake), first);
  EXPECT_NE(second, first);
  float farthest = 0;
  for (Vector3 off : first) {
    EXPECT_LE(std::abs(off.x), 2);
    EXPECT_LE(std::abs(off.y), 1);
    EXPECT_EQ(off.z, 0);
    farthest = std::max(farthest, off.Length());
  }
  EXPECT_GT(farthest, 0.5);

  for (float elasticity : {0.0f, 1.0f}) {
    auto punch = run([&](auto read, auto write) {
      TweenPunch(target, read, write, {.amount = {0, 1.5, 0}, .times = 2, .elasticity = elasticity}, 1);
    });
    // The swing out is near its full 1.5 at 0.3 seconds. The swing back, at 0.8 seconds, goes past
    // the start only as far as elasticity lets it, with 0 not at all.
    EXPECT_GT(punch[2].y, 1.4);
    EXPECT_NEAR(punch[7].y, -0.7 * elasticity, 0.05);
  }
}

TEST(Ease, Curves) {
  struct {
    Ease ease;
    double quarter, half;
  } cases[] = {
      {Ease::Linear, 0.25, 0.5},
      {Ease::InQuad, 0.0625, 0.25},
      {Ease::OutQuad, 0.4375, 0.75},
      {Ease::InOutQuad, 0.125, 0.5},
      {Ease::InCubic, 0.015625, 0.125},
      {Ease::OutCubic, 0.578125, 0.875},
      {Ease::InOutCubic, 0.0625, 0.5},
      {Ease::InQuart, 0.00390625, 0.0625},
      {Ease::OutQuart, 0.68359375, 0.9375},
      {Ease::InOutQuart, 0.03125, 0.5},
      {Ease::InSine, 0.07612, 0.29289},
      {Ease::OutSine, 0.38268, 0.70711},
      {Ease::InOutSine, 0.14645, 0.5},
      {Ease::InExpo, 0.00455, 0.0303},
      {Ease::OutExpo, 0.82403, 0.9697},
      {Ease::InOutExpo, 0.01515, 0.5},
      {Ease::InCirc, 0.03175, 0.13397},
      {Ease::OutCirc, 0.66144, 0.86603},
      {Ease::InOutCirc, 0.06699, 0.5},
      {Ease::InBounce, 0.02734, 0.23438},
      {Ease::OutBounce, 0.47266, 0.76563},
      {Ease::InOutBounce, 0.11719, 0.5},
      {Ease::Spring, 1.16145, 1.08839},
  };
  for (auto& c : cases) {
    int name = static_cast<int>(c.ease);
    EXPECT_NEAR(Eased(c.ease, 0.25), c.quarter, 1e-5) << name;
    EXPECT_NEAR(Eased(c.ease, 0.5), c.half, 1e-5) << name;
    // Both ends must be exact. For InExpo that takes shifting and scaling: halfway it is (2^-5 -
    // 2^-10) / (1 - 2^-10), about 0.0303, since a plain 2^-10 at the start wouldn't be 0.
    EXPECT_EQ(Eased(c.ease, 0), 0) << name;
    EXPECT_EQ(Eased(c.ease, 1), 1) << name;
    for (double t = 0; t < 1; t += 0.001) {
      EXPECT_LT(std::abs(Eased(c.ease, t + 0.001) - Eased(c.ease, t)), 0.05) << name << " leaps at " << t;
    }
  }
}

TEST_F(ValueTest, CurveOfOnesOwn) {
  float x = 0;
  // The curve ends at 0, so the tween ends at its start rather than at 10, which it touches
  // halfway.
  Move(x, 10, 0.4).SetEase([](double t) { return 4 * t * (1 - t); });
  Play(2);
  EXPECT_EQ(x, 10);
  Play(2);
  EXPECT_EQ(x, 0);
}

TEST_F(ValueTest, EaseOfASequenceBendsItsTime) {
  float x = 0;
  // Half the time is a quarter of the way, 0.25 of 1 second, which is halfway through the first
  // step. The callback is due where t * t = 0.5, at about 0.71 seconds, so in the eighth frame,
  // three after the fifth.
  MakeSequence().Append(Move(x, 1, 0.5)).Append(Log("half")).Append(Move(x, 2, 0.5)).SetEase(Ease::InQuad);
  Play(5);
  EXPECT_FLOAT_EQ(x, 0.5);
  EXPECT_EQ(Play(5), "half3");
  EXPECT_EQ(x, 2);
  EXPECT_EQ(tweens.Count(), 0);
}

}  // namespace
}  // namespace tidewheel
