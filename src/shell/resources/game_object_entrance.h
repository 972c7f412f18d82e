#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::shell {

// A button that opens a window, anew at each click.
class GameObjectEntrance : public Component {
 protected:
  virtual void Open() { _gameObjectFactory->CreateTaskAsync(prefab, status).Forget(); }

  Ref<Button> entrance;

 private:
  void Started() final;

  std::string prefab;  // the name of its template, which may have to be downloaded
  net::SystemStatus::Type status = net::SystemStatus::Type::Busy;
  Injected<GameObjectFactory> _gameObjectFactory;

  BOOST_DESCRIBE_CLASS(GameObjectEntrance, (Component), (), (entrance), (prefab, status, _gameObjectFactory))
};

// The same for a template that comes with the button.
class GameObjectEntranceSync : public Component {
 private:
  void Started() override;

  Ref<Button> entrance;
  Ref<Object> prefab;
  Injected<GameObjectFactory> _gameObjectFactory;

  BOOST_DESCRIBE_CLASS(GameObjectEntranceSync, (Component), (), (), (entrance, prefab, _gameObjectFactory))
};

}  // namespace tidewheel::shell
