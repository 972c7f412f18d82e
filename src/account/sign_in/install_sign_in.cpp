/*
 * Puts the services of the sign-in into the game's container and its components among the types
 * that scenes can name.
 */
#include "account/sign_in/install_sign_in.h"

#include "account/sign_in/app_info_views.h"
#include "account/sign_in/dev_game_sources.h"
#include "account/sign_in/login_view.h"
#include "engine/object/scene_reader.h"

namespace tidewheel::account {

void InstallSignIn(Container& game) {
  game.BindValue(DeviceFacts::Read());
  // Settings that are bound already win over those of the content. The Catalog has to be bound
  // before, as it is read right here.
  game.BindValue(FromJson<LoginSettings>(game.Get<Catalog>().GetData("account/sign_in/settings")))
      .IfMissing();
  game.Bind<DeviceIdentity>();
  game.Bind<AccountDataSource>();
  game.Bind<LoginPresenter>().IntoChildren();
}

// A new component of this folder has to be added here before a scene can use it.
void AddSignInTypes(Types& types) {
  types.Add<AppInfoView, AvatarChooserWindow, DevLoginViewGameByJsonFile, DevLoginViewGameByLogicProject,
            LoginView, MockDeviceIdTrigger, SelectServerView, Version>();
}

}  // namespace tidewheel::account
