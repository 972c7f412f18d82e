#include "shell/install_shell.h"

#include "shell/common_event_handler.h"
#include "shell/game_object_entrance.h"
#include "shell/global_common_config_data_source.h"
#include "shell/low_memory_cleaner.h"
#include "shell/no_net_view.h"
#include "shell/rate_window.h"
#include "shell/scene_loader_addressable.h"
#include "shell/scene_transition_animator_view.h"
#include "shell/sign_in.h"
#include "shell/silent_assets_downloader.h"
#include "widgets/copy_button.h"
#include "widgets/tool_tip.h"

namespace tidewheel::shell {
namespace {

// Lets a factory copy this template.
template <class Factory>
void BindTemplate(Container& game, const char* key) {
  auto original = game.Get<Catalog>().GetTemplate(key);
  game.BindFrom<Object>([original](Container&) { return original.get(); }).template For<Factory>();
}

void InstallTools(Container& game) {
  for (const char* toolTip :
       {"widgets/tool_tip", "widgets/tool_tip_bottom_middle_left", "widgets/tool_tip_bottom_middle_right",
        "widgets/tool_tip_left_down", "widgets/tool_tip_left_up", "widgets/tool_tip_right_down",
        "widgets/tool_tip_right_up"}) {
    BindTemplate<widgets::ToolTip::Factory>(game, toolTip);
  }
  game.Bind<widgets::ToolTip::Factory>();
  BindTemplate<widgets::CopyHintDialog::Factory>(game, "widgets/copy_hint");
  game.Bind<widgets::CopyHintDialog::Factory>();
}

}  // namespace

void InstallShell(Container& game) {
  game.Bind<ResourceDataSource>();
  game.Bind<ResManager>();
  game.Bind<DialogWindow::Factory>();
  game.Bind<SceneLoaderAddressable>().As<ISceneLoader>();
  game.Bind<GameObjectFactory>().IntoChildren();
  game.Bind<CommonEventHandler>();
  game.Bind<GlobalCommonConfigDataSource>().AtStart();
  game.Bind<LowMemoryCleaner>().AtStart();
  game.Bind<RateManager>().AtStart();
  game.Bind<CustomerServiceStandIn>().As<ICustomerService>();
  InstallTools(game);
}

void AddShellTypes(Types& types) {
  types.Add<DialogWindow, GameObjectEntrance, GameObjectEntranceSync, NoNetView, RateWindow,
            SceneTransitionAnimatorView, SignIn, SilentAssetsDownloader>();
}

}  // namespace tidewheel::shell
