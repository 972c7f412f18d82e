#pragma once

#include "engine/ui/layout/arranger.h"

namespace tidewheel {

// Which sides follow the aspect: the width the height, the height the width, or both the parent, of which the
// object then lies inside, or all of which it covers.
enum class AspectKind { Width, Height, Inside, Cover };
BOOST_DESCRIBE_ENUM(AspectKind, Width, Height, Inside, Cover)

// Keeps the aspect of its object, whatever the size of what it lies in.
class AspectFit : public Arranger {
 public:
  // Width through height.
  void SetAspect(float value) { aspect = value; }

  void Arrange(Axis axis) override;

 private:
  AspectKind kind = AspectKind::Inside;
  float aspect = 1;

  BOOST_DESCRIBE_CLASS(AspectFit, (Arranger), (SetAspect), (), (kind, aspect))
};

}  // namespace tidewheel
