/*
 * Steers rings of fish round a spinning one by setting their places afresh from the elapsed time,
 * then lets them swim off by themselves. RunAsync starts one task for each middle fish and one for
 * each ring, and then only waits for the sea to empty. The subclasses supply the centres, and
 * their manner decides whether a ring grows or is whole at once.
 */
#include "fishing/preludes/rings.h"

#include "fishing/base/over_time.h"
#include "fishing/base/plane.h"
#include "fishing/game/game_main.h"

namespace tidewheel::fishing {

Task<> RingFormation::RunAsync() {
  for (size_t circle = 0; const Vector3& center : Centers()) {
    SpinAsync(circle, center).Forget();
    // The index moves on here, once for each centre, after SpinAsync has used it. Each centre thus
    // needs its entry in all three lists.
    for (const RingData& ring : DataGenFishs.at(circle++).GDs) TurnAsync(ring, center).Forget();
  }
  co_await EmptySeaAsync();
}

Task<> RingFormation::SpinAsync(size_t circle, Vector3 center) {
  const Ref<Fish> fish = MakeFish(*Prefabs_FishCenter.at(circle), FishRunoutSpeed * 0.7f);
  fish->GetObject().SetLocalPosition(center + Vector3(0, 0, _manner.centerDepth));
  // Two and a half turns of 12 seconds make 30, and the circle's own delay is added.
  const float seconds = OneCircleTime * turns + CenterFishRunoutTime.at(circle);
  co_await OverTime(seconds, [&](float part) {
    // The fish may be caught while it spins, so it is tested each time, and again before it is let
    // go.
    if (fish) fish->GetObject().SetLocalRotation(AboutZ(AngleAfter(seconds * part)));
  });
  if (fish) fish->swimmer().Go();
}

Task<> RingFormation::TurnAsync(RingData ring, Vector3 center) {
  std::vector<Ref<Fish>> places;  // one that is caught leaves a gap
  // Twelve fish in a turn of 12 seconds follow each other by one second. At least 1 is taken, so
  // an empty ring doesn't divide by zero.
  const float gap = OneCircleTime / static_cast<float>(std::max(ring.NumToGenerate, 1));
  auto dueOf = [&](size_t place) { return gap * static_cast<float>(place); };
  const float seconds = std::max(OneCircleTime * turns + ring.RunOutDelay, 0.f);
  co_await OverTime(seconds, [&](float part) {
    const float now = seconds * part;
    // A growing ring adds a fish when it is due; any other is filled in the first pass.
    while (std::ssize(places) < ring.NumToGenerate && (!_manner.grows || dueOf(places.size()) <= now)) {
      places.push_back(MakeFish(*ring.Prefab_Fish, FishRunoutSpeed));
      if (_manner.grows) places.back()->AniSprite().PlayDefault(now);
    }
    for (size_t place = 0; place < places.size(); ++place) {
      if (!places[place]) continue;
      // In a growing ring of twelve, place 3 starts at angle 0 after 3 seconds and is at -90 after
      // 6. In a whole ring it stands at 90 from the start, since its time is still negative.
      const float angle = AngleAfter(now - dueOf(place));
      const Vector2 out = DirectionOf(angle) * Vector2{ring.EllipseA, ring.EllipseA * _manner.flatness};
      Object& fish = places[place]->GetObject();
      fish.SetLocalPosition(center +
                            AtDepth(out, _manner.ringDepth + _manner.depthStep * static_cast<float>(place)));
      // A quarter turn less than its place on the ring points the fish clockwise along it: at the
      // right end it looks down.
      fish.SetLocalRotation(AboutZ(angle - 90));
    }
  });
  for (const Ref<Fish>& fish : places) {
    if (fish) fish->swimmer().Go();
  }
}

std::vector<Vector3> ScenePrelude_TwoCircleRotate::Centers() const {
  std::vector<Vector3> centers;
  for (const Rect& screen : Game().Screens())
    centers.push_back(AtDepth(screen.Center(), Defines::GMDepth_Fish));
  return centers;
}

std::vector<Vector3> ScenePrelude_TwoCircleRotateSin::Centers() const {
  std::vector<Vector3> centers = Locals_Center;
  for (Vector3& center : centers) center.x *= static_cast<float>(Game().ScreenNumUsing());
  if (RandomBool()) std::swap(centers.at(0), centers.at(1));
  // This comes after the swap, so that a single middle fish can get either of the first two
  // places.
  centers.resize(Prefabs_FishCenter.size());
  return centers;
}

}  // namespace tidewheel::fishing
