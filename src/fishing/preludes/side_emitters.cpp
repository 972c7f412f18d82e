/*
 * Sends fish one by one across the world from a side that is drawn once for the whole run.
 * CrossAsync keeps the time and takes the kinds in turn, while NextCourse of the prelude gives
 * each fish its height, depth and deviation. One prelude adds pairs from above and below as long
 * as the crossing lasts. Both end when no fish is left.
 */
#include "fishing/preludes/side_emitters.h"

#include "engine/task/waits.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

Task<> SideEmitter::CrossAsync(std::vector<Ref<Fish>> kinds) {
  const Rect world = Game().WorldDimension();
  const bool isFromLeft = RandomBool();
  float elapsed = 0;
  for (size_t sent = 0; elapsed < TimeEmitShark; ++sent) {
    // Three kinds come in the order 0, 1, 2, 0 and so on. With an empty list the divisor is 1, so
    // at() throws instead of a division by zero.
    const Fish& kind = *kinds.at(sent % std::max<size_t>(kinds.size(), 1));
    const float x = (world.width / 2 + kind.swimmer().BoundCircleRadius) * (isFromLeft ? -1 : 1);
    const Course course = NextCourse();
    // The course is relative to the prelude's object, so it is turned into a place of the world.
    // The deviation turns the fish from straight right or straight left.
    SendFish(kind, SpeedShark, GetObject().PointToWorld({x, course.y, course.depth}),
             (isFromLeft ? 0 : 180) + course.deviation);
    const float pause = Random::Float(IntervalGenerateSharkMin, IntervalGenerateSharkMax);
    elapsed += pause;
    co_await Seconds(pause);
  }
  // Gives the last fish time to cross: a world 1920 wide takes 10 seconds at a speed of 192.
  co_await Seconds(world.width / SpeedShark);
}

Task<> ScenePrelude_SharkEmitLR::RunAsync() {
  const Task<> pairs = SendPairsAsync();
  co_await CrossAsync(Prefab_Sharks);
  // The pairs come in an endless loop, so it must stop before the wait, or new fish would keep the
  // sea from emptying.
  pairs.Cancel();
  co_await EmptySeaAsync();
}

SideEmitter::Course ScenePrelude_SharkEmitLR::NextCourse() {
  return {0, NextDepth(), RandomWithin(AngleGenerateShark)};
}

float ScenePrelude_SharkEmitLR::NextDepth() {
  // Uses the present offset and leaves a smaller one for the next call. The crossing fish and the
  // pairs both draw from it, so each new fish lies before the last of either sort.
  return Defines::GlobleDepth_FishBase +
         std::exchange(_depthOffset, _depthOffset - Defines::OffsetAdv_FishGlobleDepth);
}

Task<> ScenePrelude_SharkEmitLR::SendPairsAsync() {
  co_await Seconds(EmitLaJiaoDelay);
  const Rect world = Game().WorldDimension();
  const float outside = world.height / 2 + Prefab_LaJiao->swimmer().BoundCircleRadius;
  for (;;) {
    for (float side : {1.f, -1.f}) {
      const float x = RandomWithin(world.width / 2 - RoadToLeftRightSpace);
      // The side is 1 for the top and -1 for the bottom, so the fish swims down at -90 or up at
      // 90.
      SendFish(*Prefab_LaJiao, SpeedLaJiao, {x, side * outside, NextDepth()}, side * -90);
    }
    co_await Seconds(IntervalEmitLaJiao);
  }
}

Task<> ScenePrelude_BigFishLineLR::RunAsync() {
  co_await CrossAsync(Prefab_Fish);
  co_await EmptySeaAsync();
}

SideEmitter::Course ScenePrelude_BigFishLineLR::NextCourse() {
  // These swim straight across, at a random height between the two limits.
  return {Random::Float(EmitLineUpLimit, EmitLineDownLimit),
          Defines::GlobleDepth_FishBase + Game().FishGenerator->ApplyFishDepth(), 0};
}

}  // namespace tidewheel::fishing
