#include "shell/install_shell.h"

#include "shell/game_object_entrance.h"
#include "shell/scene_loader_addressable.h"
#include "shell/scene_transition_animator_view.h"
#include "shell/sign_in.h"

namespace tidewheel::shell {

void InstallShell(Container& game) {
  game.Bind<ResourceDataSource>();
  game.Bind<ResManager>();
  game.Bind<DialogWindow::Factory>();
  game.Bind<SceneLoaderAddressable>().As<ISceneLoader>();
  game.Bind<GameObjectFactory>().IntoChildren();
}

void AddShellTypes(Types& types) {
  types.Add<DialogWindow, GameObjectEntrance, GameObjectEntranceSync, SceneTransitionAnimatorView, SignIn>();
}

}  // namespace tidewheel::shell
