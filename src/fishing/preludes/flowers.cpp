/*
 * Lets one flower of fish bloom on each screen at the same time, and ends when all have bloomed
 * and no fish is left. The two kinds differ only in their script: one sends three leading fish and
 * then scattered bursts, the other sends even rings. Both make their fish through SendPetal and
 * turn their base angle on after each entry.
 */
#include "fishing/preludes/flowers.h"

#include "engine/object/world.h"
#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

Task<> FlowerFormation::RunAsync() {
  std::vector<Task<>> flowers;
  for (const Rect& screen : Game().Screens()) flowers.push_back(BloomAsync(screen.Center()));
  // All flowers were started above, so waiting for one after the other takes only as long as the
  // longest.
  for (const Task<>& flower : flowers) co_await flower;
  co_await EmptySeaAsync();
}

void FlowerFormation::SendPetal(const Fish& prefab, float speed, Vector2 center, float angle, float offset) {
  // A fish with angle 0 swims right, so its offset is measured upwards, and a negative one puts it
  // below. The flowers of all screens share the depth counter.
  SendFish(prefab, speed, AtDepth(center + DirectionOf(angle + 90) * offset, _depth += 0.001f), angle);
}

Task<> ScenePrelude_FlowerEmit::BloomAsync(Vector2 center) {
  constexpr float scatter = 15;
  Object& opening = World::Get().Copy(*AniSpr_YunMu, &GetObject());
  opening.SetPosition(AtDepth(center, Defines::GMDepth_Fish - 1));
  co_await Seconds(1);
  std::vector<float> compass{0, 45, 90, 135, 180, 225, 270, 315};
  for (int lead = 0; lead < 3; ++lead) {
    // Taking from the compass keeps the three directions apart. Only the third is turned, say from
    // 45 to 30 degrees.
    SendPetal(*Prefab_FirstFish, SpeedFirstFish, center, TakeRandom(compass) - (lead == 2 ? scatter : 0));
    co_await Seconds(1);
  }
  FadeAsync(opening).Forget();
  float base = firstAngle;
  for (const BurstData& data : FlowerEmitDatas) {
    // An entry with the default times gives five bursts, at 0, 0.1, 0.2, 0.3 and 0.4 seconds,
    // which makes 30 fish.
    for (float elapsed = 0; elapsed < data.EmitUseTime; elapsed += data.EmitInterval) {
      for (float angle = 0; angle < 360; angle += 60)
        SendPetal(*data.PrefabFish, data.SwimSpd, center, base + angle + RandomWithin(scatter));
      co_await Seconds(data.EmitInterval);
    }
    base += angleStep;
    co_await Seconds(1);
  }
}

Task<> ScenePrelude_FlowerEmit::FadeAsync(Ref<Object> opening) {
  co_await OverTime(0.5f, [&](float part) { SetAlphaBelow(*opening, 1 - part); });
  opening->Destroy();
}

Task<> ScenePrelude_FlowerEmitCircle::BloomAsync(Vector2 center) {
  float base = firstAngle;
  for (const WreathData& data : FlowerEmitDatas) {
    for (int line = 0; line < data.NumLine; ++line) {
      // Five lines from a base of 90 point to 90, 162, 234, 306 and 378 degrees.
      const float angle = base + 360 * static_cast<float>(line) / static_cast<float>(data.NumLine);
      SendPetal(*data.PrefabFish, data.SwimSpd, center, angle, OffsetYInitPos);
    }
    base += angleStep;
    co_await Seconds(data.EmitCooldown + 1);
  }
}

}  // namespace tidewheel::fishing
