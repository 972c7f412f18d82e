#pragma once

#include "engine/object/object.h"

namespace tidewheel {

struct PanelLook {
  float textSize = 14;
  Color text{0.93f, 0.95f, 0.98f};
  Color box{0.08f, 0.1f, 0.15f, 0.85f};  // behind boxed groups, and windows
  Color button{0.2f, 0.33f, 0.52f};
  Color field{0.01f, 0.02f, 0.04f, 0.9f};  // behind text fields and areas
  Color mark{1, 0.78f, 0.25f};             // of a toggle that is on, and the handle of a scroll bar
};
BOOST_DESCRIBE_STRUCT(PanelLook, (), (textSize, text, box, button, field, mark))

// A look that the panels of a scene can name.
class PanelSkin : public Component, public PanelLook {
  BOOST_DESCRIBE_CLASS(PanelSkin, (Component, PanelLook), (), (), ())
};

}  // namespace tidewheel
