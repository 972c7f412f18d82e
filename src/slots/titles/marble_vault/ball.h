#pragma once

#include "engine/physics/round_body.h"
#include "engine/props/ball_image.h"
#include "engine/tween/sequence.h"

namespace tidewheel::marble_vault {

// A ball of the wheels: held by one of them, falling, or at rest in a bucket. There its trigger is on, so
// that others come to rest on it. What rolls and turns is the sphere below it; its own object stays in the
// plane.
class DurizOdirOdozevaBall : public Component {
 public:
  // Falls from where it is held, until it touches the "Bottom" of a bucket or another ball, and stays there.
  // One that meets neither for 5 s is put into the middle of its bucket.
  Task<> Drop(Ref<Object> bucket);
  // It no longer falls, and no other meets it.
  void ResetPhysics();
  // None: it is plain.
  void SetFace(const Sprite& face) { Sphere().SetSprite(face); }
  void SetAngles(Vector3 degrees) { Sphere().GetObject().SetLocalAngles(degrees); }

 private:
  void Update() override;
  void OnCollisionEnter(const Trigger& other);
  RoundBody& Body() const { return *GetObject().Get<RoundBody>(); }
  BallImage& Sphere() const { return *GetObject().GetInChildren<BallImage>(true); }

  float sideways = 40;  // its speed at first, at most, to either side
  Tween _settling;

  BOOST_DESCRIBE_CLASS(DurizOdirOdozevaBall, (Component), (), (), (sideways))
};

}  // namespace tidewheel::marble_vault
