#pragma once

#include <functional>

#include "account/settings/broadcast_settings.h"
#include "engine/inject/injected.h"
#include "engine/object/object.h"

namespace tidewheel::account {

// Where the player sets the game to his liking. What else there is to do opens from buttons of its own.
class SettingsWindow : public Component {
 private:
  void Created() override;
  void Add(const std::string& setting, bool isOn, std::function<void(bool)> set);

  Ref<Object> itemRoot;  // has a child for each setting, by its name, with a "Switch"
  Injected<BroadcastSettings> _broadcasts;

  BOOST_DESCRIBE_CLASS(SettingsWindow, (Component), (), (), (itemRoot, _broadcasts))
};

}  // namespace tidewheel::account
