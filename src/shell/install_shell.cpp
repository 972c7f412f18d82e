#include "shell/install_shell.h"

#include "core/screen/fps_setting.h"
#include "core/utils.h"
#include "engine/base/log.h"
#include "engine/content/remote_content.h"
#include "shell/app_info.h"
#include "shell/common_event_handler.h"
#include "shell/competition_status_view.h"
#include "shell/dialogs/connection_notices.h"
#include "shell/dialogs/important_update_checker.h"
#include "shell/dialogs/no_net_view.h"
#include "shell/dialogs/rate_window.h"
#include "shell/global_common_config_data_source.h"
#include "shell/resources/game_object_entrance.h"
#include "shell/resources/low_memory_cleaner.h"
#include "shell/resources/silent_assets_downloader.h"
#include "shell/scenes/scene_loader_addressable.h"
#include "shell/scenes/scene_transition_animator_view.h"
#include "widgets/buttons/copy_button.h"
#include "widgets/hints/tool_tip.h"

namespace tidewheel::shell {
namespace {

// Lets a factory copy this template.
template <class Factory>
void BindTemplate(Container& game, const char* key) {
  auto original = game.Get<Catalog>().GetTemplate(key);
  game.BindFrom<Object>([original](Container&) { return original.get(); }).template For<Factory>();
}

// What an older version has downloaded goes, once.
void ClearAssetBundleCache(Container& game) {
  auto& preferences = game.Get<Preferences>();
  std::string key = "__" + game.Get<AppInfo>().Version + "_cache_cleared";
  if (preferences.GetInteger(key) != 0) return;
  preferences.SetInteger(key, 1);
  try {
    game.Get<RemoteContent>().Clear();
  } catch (const std::exception& failure) {
    LogError("AppInitialize", "unable to clear asset bundle cache: {}", failure.what());
  }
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
  core::Utils::FpsSetting().Init();
  ClearAssetBundleCache(game);

  game.Bind<ResourceDataSource>();
  game.Bind<ResManager>();
  game.Bind<DialogWindow::Factory>();
  game.Bind<SceneLoaderAddressable>().As<ISceneLoader>();
  game.Bind<GameObjectFactory>().IntoChildren();
  game.Bind<CommonEventHandler>();
  game.Bind<ConnectionNotices>().As<net::IConnectionNotices>();
  game.Bind<GlobalCommonConfigDataSource>().AtStart();
  game.Bind<LowMemoryCleaner>().AtStart();
  game.Bind<RateManager>().AtStart();
  InstallTools(game);
}

void AddShellTypes(Types& types) {
  types.Add<CompetitionStatusView, DialogWindow, GameObjectEntrance, GameObjectEntranceSync,
            ImportantUpdateChecker, NoNetView, RateWindow, SceneTransitionAnimatorView,
            SilentAssetsDownloader>();
}

}  // namespace tidewheel::shell
