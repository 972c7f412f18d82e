#pragma once

#include "shell/resources/game_object_factory.h"

namespace tidewheel::social {

// Opens a window of which there is never more than one, also while it is still being loaded.
//
//   shell::BindFactory<SocialCenterWindow::Factory>(game, "social/center");
class SingleWindow : public Scoped {
 public:
  SingleWindow(shell::GameObjectFactory& objects, const std::string& name) : _objects(objects), _name(name) {}

  // Or brings it to the front.
  void Create();
  // Closes the one that is open first.
  void CreateAnew();
  void Close();

 private:
  Task<> CreateAsync();

  shell::GameObjectFactory& _objects;
  std::string _name;
  Ref<Object> _window;
  Task<> _loading;
};

}  // namespace tidewheel::social
