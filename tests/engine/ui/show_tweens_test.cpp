/*
 * Runs tweens on objects without a stage, by advancing the loop by hand, and reads back the values
 * that they change. The first test starts many tweens on one object at once and looks at them
 * halfway and at the end. The second starts shakes and punches one after the other, each of which
 * has to leave its value as it was.
 */
#include "engine/ui/show_tweens.h"

#include <gtest/gtest.h>

#include "engine/object/world.h"
#include "engine/tween/tweens.h"

namespace tidewheel {
namespace {

TEST(ShowTweens, ChangeWhatTheySay) {
  Loop loop;
  Tweens tweens(loop);
  Container app;
  World world(loop, app);
  // The parent stands at x = 10, so a tween that mixed up local and world places would miss its
  // numbers.
  Object& object = world.Make("Object", &world.Make("Parent"));
  object.Parent()->SetPosition({10, 0, 0});
  object.SetBox({.size = {10, 10}});
  Image& image = object.Add<Image>();
  AlphaGroup& group = object.Add<AlphaGroup>();

  // All of these run at the same time, so each must leave alone what the others change, such as x,
  // y and z of one position. The turn goes through 810 degrees: halfway it is at 405, which reads
  // as 45, and at the end it reads as 90.
  struct {
    const char* what;
    Tween tween;
    std::function<float()> value;
    float half, end;
  } cases[] = {
      {"x", TweenLocalX(object, 4, 1), [&] { return object.AnchoredPosition().x; }, 2, 4},
      {"y beside it", TweenAnchoredY(object, By{8}, 1), [&] { return object.Position().y; }, 4, 8},
      {"z", TweenLocalZ(object, -2, 1), [&] { return object.Position().z; }, -1, -2},
      {"size", TweenSize(object, Vector2{10, 30}, 1), [&] { return object.Size().y; }, 20, 30},
      {"scale", TweenScale(object, Vector3(3, 1, 1), 1), [&] { return object.LocalScale().x; }, 2, 3},
      {"several turns", TweenAngles(object, Vector3(0, 0, 720 + 90), 1),
       [&] { return object.LocalAngles().z; }, 45, 90},
      {"colour", TweenColor(image, Color{0, 1, 1}, 1), [&] { return image.GetColor().r; }, 0.5f, 0},
      {"alpha of a group", TweenAlpha(group, 0, 1), [&] { return group.GetAlpha(); }, 0.5f, 0},
      {"fill", TweenFill(image, Between{0.0f, 0.5f}, 1), [&] { return image.GetFillAmount(); }, 0.25f, 0.5f},
  };
  // Only an even pace makes the value at half the time the middle one. It has to be set before the
  // loop advances.
  for (auto& c : cases) c.tween.SetEase(Ease::Linear);
  loop.Advance(0.5);
  for (auto& c : cases) EXPECT_NEAR(c.value(), c.half, 0.01) << c.what;
  loop.Advance(0.5);
  for (auto& c : cases) EXPECT_NEAR(c.value(), c.end, 0.001) << c.what;

  // Completing goes straight to the end, with no time passing.
  TweenPosition(object, Vector3(1, 2, 3), 1).Complete();
  EXPECT_NEAR((object.Position() - Vector3(1, 2, 3)).Length(), 0, 0.001);
  // A tween of an empty reference must get through this as well.
  TweenAlpha(Ref<Graphic>(), 0, 1).Complete();
}

TEST(ShowTweens, ThrowThingsAbout) {
  Loop loop;
  Tweens tweens(loop);
  Container app;
  World world(loop, app);
  Object& object = world.Make("Object");
  struct {
    const char* what;
    // A function, so that the tween begins when its turn comes; two of them change the position
    // and two the scale.
    std::function<Tween()> begin;
    std::function<Vector3()> value;
  } cases[] = {
      {"shaken",
       [&] {
         return TweenShakePosition(object, {.strength = {10, 15, 0}}, 1);
       },
       [&] { return object.LocalPosition(); }},
      {"its size",
       [&] {
         return TweenShakeScale(object, {.strength = {1, 1, 0}}, 1);
       },
       [&] { return object.LocalScale(); }},
      {"pushed",
       [&] {
         return TweenPunchPosition(object, {.amount = {0, 9, 0}}, 1);
       },
       [&] { return object.LocalPosition(); }},
      {"its size",
       [&] {
         return TweenPunchScale(object, {.amount = {0, 1.5f, 0}}, 1);
       },
       [&] { return object.LocalScale(); }},
  };
  for (auto& c : cases) {
    Vector3 before = c.value();
    c.begin();
    loop.Advance(0.25);
    EXPECT_GT((c.value() - before).Length(), 0.01f) << c.what;
    // Now 1.25 seconds have passed, more than the tween takes. The value must be exactly the old
    // one, or repeated shakes would make things drift.
    loop.Advance(1);
    EXPECT_EQ(c.value(), before) << c.what;
  }
  // The way leads from the origin up through (5, 5) and down again, so only a path that visits the
  // middle point has any height on the way.
  TweenLocalPath(object, {{5, 5}, {10, 0}}, 1);
  loop.Advance(0.5);
  EXPECT_GT(object.LocalPosition().y, 1);
  loop.Advance(1);
  EXPECT_EQ(object.LocalPosition(), Vector3(10, 0));
}

}  // namespace
}  // namespace tidewheel
