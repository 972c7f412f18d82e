#pragma once

#include "engine/object/curve.h"
#include "engine/object/object.h"

namespace tidewheel::fishing {

// A coin on its way to the origin of its parent.
class FlyingCoin : public Component {
 public:
  // Gives the seconds that it will take; meanwhile its scale follows the curve from 0 to 1.
  float FlytoPosZero(const Curve& scale);

  float FlySpeed = 1;

  BOOST_DESCRIBE_CLASS(FlyingCoin, (Component), (FlySpeed), (), ())
};

// Stands where a seat's coins arrive.
class FlyingCoinManager : public Component {
 public:
  // After the delay, a row of coins sets off from there: a small one for each of up to 9 odds, else a big one
  // for each 5, and at most 11.
  void FlyFrom(Vector3 worldPosition, int oddsTotal, float delay) {
    FlyAsync(worldPosition, oddsTotal, delay).Forget();
  }

 private:
  Task<> FlyAsync(Vector3 worldPosition, int oddsTotal, float delay);

  Ref<FlyingCoin> Prefab_Gold, Prefab_GoldBig;
  float AppearOffsetX = 38.4f, AppearOffsetY = 3.84f;  // from one coin of a row to the next
  float AppearInterval = 0.05f;
  float FlySpeed = 1920;
  Curve Curve_Scale{{{0, 1}}};

  BOOST_DESCRIBE_CLASS(FlyingCoinManager, (Component), (), (),
                       (Prefab_Gold, Prefab_GoldBig, AppearOffsetX, AppearOffsetY, AppearInterval, FlySpeed,
                        Curve_Scale))
};

}  // namespace tidewheel::fishing
