#include "shell/launcher.h"

#include "core/utils.h"
#include "engine/content/catalog.h"

namespace tidewheel::shell {

Launcher::~Launcher() {
  if (_services) World::Get().Restart(core::Utils::Services());
}

void Launcher::Start() {
  auto services = std::make_unique<Container>(&core::Utils::Services());
  services->BindInstance(*this);
  _game.install(*services);
  World::Get().Restart(*services);
  _services = std::move(services);
  _services->Start();
  _services->Get<Catalog>().LoadSceneAloneAsync(_game.firstScene).Forget();
}

void Launcher::Reboot() {
  if (std::exchange(_isRebooting, true)) return;
  Loop::Get().Post([self = Ref(*this)] {
    if (!self) return;
    self->_isRebooting = false;
    self->Start();
  });
}

}  // namespace tidewheel::shell
