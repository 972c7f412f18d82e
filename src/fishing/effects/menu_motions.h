#pragma once

#include "engine/object/object.h"

namespace tidewheel::fishing {

// How an item of a menu comes and goes: it overshoots, and settles. One that is told to play while it moves
// does so afterwards, so it always ends in one of its two places.
class MenuMotion : public Component {
 public:
  void Play() { _motion = MoveAsync(_motion, Rise(), Settle()); }
  // Back again.
  void rePlay() { _motion = MoveAsync(_motion, Settle(), Rise()); }

 protected:
  struct Phase {
    float amount, seconds;
  };
  virtual Phase Rise() const = 0;
  virtual Phase Settle() const = 0;
  // The number that moves: its height, unless a kind says otherwise.
  virtual float Value() const { return GetObject().LocalPosition().y; }
  virtual void SetValue(float y) {
    GetObject().SetLocalPosition(GetObject().LocalPosition() + Vector3(0, y - Value()));
  }

 private:
  Task<> MoveAsync(Task<> before, Phase rise, Phase settle);

  float delayTime = 0;  // it rises so much longer, and so further
  Task<> _motion;

  BOOST_DESCRIBE_CLASS(MenuMotion, (Component), (Play, rePlay), (), (delayTime))
};

// Slides up.
class Move_UP : public MenuMotion {
 private:
  Phase Rise() const override { return {fupS, fupTime}; }
  Phase Settle() const override { return {fdownS, fdownTime}; }

  float fupS = 0, fupTime = 0, fdownS = 0, fdownTime = 0;

  BOOST_DESCRIBE_CLASS(Move_UP, (MenuMotion), (), (), (fupS, fupTime, fdownS, fdownTime))
};

// Stretches.
class Chain_zoom : public MenuMotion {
 private:
  Phase Rise() const override { return {fbigS, fbigTime}; }
  Phase Settle() const override { return {fsmallS, fsmallTime}; }
  float Value() const override { return GetObject().LocalScale().y; }
  void SetValue(float y) override {
    GetObject().SetLocalScale(GetObject().LocalScale() + Vector3(0, y - Value()));
  }

  float fbigS = 0, fbigTime = 0, fsmallS = 0, fsmallTime = 0;

  BOOST_DESCRIBE_CLASS(Chain_zoom, (MenuMotion), (), (), (fbigS, fbigTime, fsmallS, fsmallTime))
};

}  // namespace tidewheel::fishing
