#pragma once

#include "engine/ui/graphics/text.h"
#include "fishing/base/defines.h"

namespace tidewheel::fishing {

// While the operator holds Cancel for over three seconds, each screen shows the game's version: the name of
// the folder that it runs from.
class GameVersionView : public Component {
 private:
  void Started() override;
  void Handle_InputKey(YorInputKey key, bool isDown);
  Task<> ShowSoonAsync();

  Ref<Text> PrefabText;
  Task<> _holding;

  BOOST_DESCRIBE_CLASS(GameVersionView, (Component), (), (), (PrefabText))
};

// Where the cursor of the operator's menus stands at an entry.
class CursorDimLocation : public Component {
 public:
  Vector3 Dimension{115.2f, 38.4f, 0};  // of its frame

  BOOST_DESCRIBE_CLASS(CursorDimLocation, (Component), (Dimension), (), ())
};

}  // namespace tidewheel::fishing
