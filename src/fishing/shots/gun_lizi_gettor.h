#pragma once

#include "engine/object/curve.h"
#include "engine/object/object.h"

namespace tidewheel::fishing {

// On a seat: a card rises from a catch and flies to it, and its gun shoots particles for a while.
class GunLiziGettor : public Component {
 public:
  // Nothing happens while it has one.
  void GetLiziKaFrom(Vector3 worldPosition);
  bool UsingGunLizi() const { return _using.IsRunning(); }

 private:
  Task<> UseCardAsync(Vector2 from);

  Ref<Object> Preafab_TsLiziKa;
  float TimeGunLizi = 20;
  Curve Curve_PopUpY;
  Task<> _using;

  BOOST_DESCRIBE_CLASS(GunLiziGettor, (Component), (), (), (Preafab_TsLiziKa, TimeGunLizi, Curve_PopUpY))
};

// Hands the cards out.
class GunLiziGettorMain : public Component {
 public:
  float LiziRatio = 0.0033f;  // for each catch of a normal fish with a normal gun

 private:
  void Created() override;

  BOOST_DESCRIBE_CLASS(GunLiziGettorMain, (Component), (LiziRatio), (), ())
};

}  // namespace tidewheel::fishing
