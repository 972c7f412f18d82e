#pragma once

#include "engine/object/object.h"

namespace tidewheel::fishing {

// Where the cursor of the operator's menus stands at an entry.
class CursorDimLocation : public Component {
 public:
  Vector3 Dimension{115.2f, 38.4f, 0};  // of its frame

  BOOST_DESCRIBE_CLASS(CursorDimLocation, (Component), (Dimension), (), ())
};

}  // namespace tidewheel::fishing
