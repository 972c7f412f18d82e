#pragma once

#include <string>
#include <vector>

#include "engine/object/object.h"
#include "engine/stream/event.h"

namespace tidewheel {

class RoundBody;

// A body that sensors notice, casts find and round bodies hit, by the name of its group. It is a capsule
// along its object's x axis, and reaches through all depths: what is drawn over it meets it.
class Trigger : public Component {
 public:
  // Those of a group that a sphere meets on its way along z, the nearest first.
  static std::vector<Trigger*> SphereCast(const std::string& group, Vector2 center, float radius);
  static const std::vector<Trigger*>& InGroup(const std::string& group);

  bool Touches(Vector2 point, float radius) const { return SurfaceFrom(point).distance <= radius; }
  // Seen from a point of the world: which way it faces there, and how far it is; less than 0 inside.
  struct Surface {
    Vector2 normal;
    float distance;
  };
  Surface SurfaceFrom(Vector2 point) const;

  // A round body has begun to touch it.
  Event<RoundBody&> Hit;

 private:
  friend class Sensor;
  class Group;

  void Enabled() override;
  void Disabled() override;

  std::string group;
  Vector2 center;
  Vector2 size{1, 1};  // no higher than long; a circle when both are the same

  BOOST_DESCRIBE_CLASS(Trigger, (Component), (), (), (group, center, size))
};

// A circle around its object that notices the triggers of a group, once all have moved in a frame.
class Sensor : public Component {
 public:
  // Once for each contact, until the two have parted. A handler may switch off, hide or destroy either.
  Event<Trigger&> Entered;

 private:
  void Disabled() override { _touching.clear(); }
  void LateUpdate() override;

  std::string meets;
  float radius = 1;
  std::vector<Ref<Trigger>> _touching;

  BOOST_DESCRIBE_CLASS(Sensor, (Component), (), (), (meets, radius))
};

}  // namespace tidewheel
