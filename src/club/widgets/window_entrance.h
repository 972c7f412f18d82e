#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::club {

// A button that opens a window which fills itself.
class WindowEntrance : public Component {
 protected:
  void Created() override {
    button->Clicked().Subscribe([this] { Open(); }).EndWith(*this);
  }
  virtual void Open() { _objects->CreateTaskAsync(window, net::SystemStatus::Type::All).Forget(); }

  Ref<Button> button;

 private:
  std::string window;  // its template
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(WindowEntrance, (Component), (), (button), (window, _objects))
};

}  // namespace tidewheel::club
