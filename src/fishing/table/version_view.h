#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "fishing/base/defines.h"
#include "shell/app_info.h"

namespace tidewheel::fishing {

// While the operator holds Cancel for over three seconds, each screen shows which build of the game this is.
class GameVersionView : public Component {
 private:
  void Started() override;
  void Handle_InputKey(YorInputKey key, bool isDown);
  Task<> ShowSoonAsync();

  Ref<Text> PrefabText;
  Injected<shell::AppInfo> _app;
  Task<> _holding;

  BOOST_DESCRIBE_CLASS(GameVersionView, (Component), (), (), (PrefabText, _app))
};

}  // namespace tidewheel::fishing
