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

}  // namespace tidewheel::fishing
