/*
 * Pours timed streams of fish in from the top and bottom edges, each fish at a random spot of a
 * random lane. The streams run side by side and draw from one pool of free lanes, so the even
 * spread holds for all of them together. The script doesn't wait for the streams themselves but
 * for the sea to fill and then to empty.
 */
#include "fishing/preludes/flow.h"

#include <numeric>

#include "engine/task/waits.h"
#include "fishing/base/plane.h"
#include "fishing/game/fish_generator.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

Task<> ScenePrelude_UpDownFlow::RunAsync() {
  for (const StreamData& stream : GenData) PourAsync(stream).Forget();
  // A plain wait for an empty sea could end at once, while the streams are still in their delays.
  co_await FilledAndEmptySeaAsync();
}

Task<> ScenePrelude_UpDownFlow::PourAsync(StreamData stream) {
  co_await Seconds(stream.Delay);
  const float side = stream.IsUp ? 1 : -1;
  const float y =
      side * (Game().WorldDimension().height / 2 + stream.Prefab_Fish->swimmer().BoundCircleRadius);
  // Two screens halve the pause, so 0.2 becomes 0.1 seconds and each screen still gets about as
  // many fish.
  const float pause = stream.IntervalGenerate / static_cast<float>(Game().ScreenNumUsing());
  // Summed as floats: ten times 0.2 must reach 2, and in doubles it doesn't.
  for (float elapsed = 0; elapsed < stream.Elapse; elapsed += pause) {
    const float depth = Defines::GMDepth_Fish + Game().FishGenerator->ApplyFishDepth();
    SendFish(*stream.Prefab_Fish, FishMoveSpd, {GetRndLineX(), y, depth}, side * -90);
    co_await Seconds(pause);
  }
}

float ScenePrelude_UpDownFlow::GetRndLineX() {
  const int lanes = 10 * Game().ScreenNumUsing();
  if (_freeLanes.empty()) {
    _freeLanes.resize(lanes);
    std::iota(_freeLanes.begin(), _freeLanes.end(), 0);
  }
  const Rect world = Game().WorldDimension();
  const float width = (world.width - 2 * SpaceToLeftRight) / static_cast<float>(lanes);
  // The lane leaves the pool as it is drawn. Lane 3 then gives a place between three and four lane
  // widths from the left margin.
  const auto lane = static_cast<float>(TakeRandom(_freeLanes));
  return world.x + SpaceToLeftRight + width * Random::Float(lane, lane + 1);
}

}  // namespace tidewheel::fishing
