#pragma once

#include "shell/resources/game_object_entrance.h"

namespace tidewheel::store {

// Opens the window that tells what boxes are.
class BoxInfoWindowEntrance : public Component {
 private:
  void Started() override;

  Ref<Button> button;
  std::string window = "store/bank/box_info";
  net::SystemStatus::Type status = net::SystemStatus::Type::All;
  bool showEnterBankBtn = true;  // the one on it
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(BoxInfoWindowEntrance, (Component), (), (),
                       (button, window, status, showEnterBankBtn, _objects))
};

}  // namespace tidewheel::store
