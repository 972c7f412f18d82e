/*
 * Lets simulated time pass over small scenes and compares sprites, colours, positions and the
 * camera's view with numbers worked out beforehand. Most scenes come from a JSON fragment given to
 * Dive, whose leading comma makes it one more entry of a list. Within a test the times add up, so
 * its steps can't be reordered.
 */
#include "engine/ui/cameras/camera.h"
#include "fishing/effects/clip_effects.h"
#include "tests/fishing/sea.h"

namespace tidewheel::fishing {

namespace {

using FishingLooks = SeaTest;

TEST_F(FishingLooks, ASpecialClipComesBetweenTheDefaultOneAndItsEventsFade) {
  WriteContent("test/look.template.json",
               R"({"SpriteRenderer": {}, "fishing.Ef_DengAnimationFlash": {}, "SpriteAnimator": {"clips": [
    {"name": "swim", "frames": ["emoji:🐟", "emoji:🐠"], "events": [{"frame": 0, "value": 1}]},
    {"name": "wink", "fps": 2, "loops": false, "frames": ["emoji:🐡", "emoji:🦈", "emoji:🐙"], "events": [{"frame": 1, "value": 0.25}]}]}})");
  Dive(R"(, {"template": "games/fishing/fish/sprat/fish", "fishing.Fish": {"Prefab_GoAniSwim": "@test/look"},
    "fishing.Ef_FishPlaySpecAniInterval": {"Interval": 3, "AniName": "wink"}})");
  SpriteAnimator& look = First<Fish>().AniSprite();
  // Checked at 2.8, 3.0, 3.6, 4.6 and 7.6 seconds. The special clip starts at 3 and its three
  // frames at 2 a second last till 4.5. The next starts at 7.5, so the interval counts from the
  // end of the last one.
  for (auto [seconds, clip, alpha] : {std::tuple(2.8, "swim", 1.f),
                                      {0.2, "wink", 1.f},
                                      {0.6, "wink", 0.25f},
                                      {1.0, "swim", 1.f},
                                      {3.0, "wink", 1.f}}) {
    Pass(seconds);
    EXPECT_TRUE(look.IsPlaying(clip)) << seconds;
    EXPECT_EQ(look.GetRenderer().GetAlpha(), alpha) << seconds;
  }

  // One long frame skips neither an event nor the end.
  int ends = 0;
  Subscription counting = look.Completed.Subscribe([&] { ++ends; });
  First<Ef_FishPlaySpecAniInterval>().SetOn(false);
  look.Play("wink");
  // At this scale a frame of 0.05 seconds stands for 5, well over the 1.5 that the clip lasts.
  Time::SetScale(100);
  Loop::Get().Frame(0.05);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(look.GetRenderer().GetAlpha(), 0.25f);
  EXPECT_EQ(look.GetRenderer().GetSprite(), look.GetClip("wink").frames[2]);
}

TEST_F(FishingLooks, TheGlowOfAGunBlinksInWhite) {
  Dive(R"(, {"name": "Glow", "SpriteRenderer": {}, "fishing.GunEff": {}})");
  Graphic& glow = *World::Get().FindByName("Glow")->Get<Graphic>();
  auto turns = [&](float alpha) {
    return Until([&] { return glow.GetColor() == Color{1, 1, 1, alpha}; }, 0.6);
  };
  ASSERT_TRUE(turns(0) && turns(1) && turns(0));
  // Red, because the whole colour is compared: the blink has to bring back the white too, not just
  // the alpha.
  glow.SetColor({1, 0, 0, 0});
  const double began = Time::Now();
  EXPECT_TRUE(turns(1) && turns(0));
  EXPECT_NEAR(Time::Now() - began, 1, 0.06);
}

TEST_F(FishingLooks, AMarkFollowsTheFramesOfWhicheverClipPlays) {
  Dive(R"(, {"name": "Crab", "SpriteRenderer": {}, "SpriteAnimator": {"clips": [
    {"name": "rest", "frames": ["emoji:🦀"], "events": [{"frame": 0}]},
    {"name": "wave", "fps": 1, "frames": ["emoji:🦀", "emoji:🦞", "emoji:🦐", "emoji:🦑"], "events": [{"frame": 1}, {"frame": 3}]}]},
    "fishing.Ef_SprAniSpecPlayInterval": {"Interval": 5, "AniName": "wave"},
    "fishing.Ef_SprAniFramePos": {"goToChangePos": "Mark", "FramePositions": [[10, 0, 0], [20, 0, 0], [30, 0, 0]]},
    "children": [{"name": "Mark"}]})");
  Object& crab = *World::Get().FindByName("Crab");
  const SpriteAnimator& look = *crab.Get<SpriteAnimator>();
  ASSERT_TRUE(Until([&] { return look.IsPlaying("wave"); }, 5.1));
  // At 1.5 seconds the clip is at frame 1 and the second position; at 3.5 it is at frame 3, past
  // the three positions, and the mark is back at the first.
  for (auto [seconds, x] : {std::pair{1.5, 20}, {2, 10}}) {
    Pass(seconds);
    EXPECT_EQ(crab.FindChild("Mark")->LocalPosition().x, x);
  }

  // Hidden in the middle of the special clip, it comes back with the default one and a whole interval.
  crab.SetActive(false);
  crab.SetActive(true);
  EXPECT_FALSE(Until([&] { return !look.IsPlaying("rest"); }, 4.9));
  EXPECT_TRUE(Until([&] { return look.IsPlaying("wave"); }, 0.2));
}

TEST_F(FishingLooks, TheWholeSeaShowsInAWindowOfAnyShape) {
  // The world is 1366 by 768 units: the first window is wider in shape, the second narrower.
  for (auto [wide, high] : {std::pair(1600, 600), {800, 600}}) {
    width = wide;
    height = high;
    Dive();
    const View view = First<Camera>().GetView();
    EXPECT_NEAR(view.half.x, 683, 1);
    EXPECT_EQ(view.half.y, 384);
    EXPECT_TRUE(view.pixels.width == wide || view.pixels.height == high);
  }
}

TEST_F(FishingLooks, WhatDriftsTurnsBackAtTheEdges) {
  Dive(R"(, {"name": "Drifter", "fishing.Ef_RandomMoveAtScreen": {"BoundCircleRadius": 50, "Speed": 200}})");
  const Object& drifter = *World::Get().FindByName("Drifter");
  auto isWithin = [&](float margin) {
    return Grown(Game().WorldDimension(), margin).Contains(drifter.Position().XY());
  };
  // In 5 seconds it covers 1000 units, more than the 783 from the middle to a corner. Without this
  // check the next would also pass for something that never moves.
  EXPECT_TRUE(Until([&] { return !isWithin(-50); }, 5));
  EXPECT_FALSE(Until([&] { return !isWithin(0); }, 30));
}

}  // namespace

}  // namespace tidewheel::fishing
