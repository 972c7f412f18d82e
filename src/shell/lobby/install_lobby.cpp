/*
 * Registers what the lobby consists of, in two scopes. InstallLobby binds the services that belong
 * to the whole game, such as the catalogue, while LobbyNodeInstaller binds those that belong to
 * one scene. AddLobbyTypes makes the components known by type, the installer among them, so that a
 * scene can carry it.
 */
#include "shell/lobby/install_lobby.h"

#include "engine/object/context.h"
#include "shell/lobby/entering/game_entrance_click_handler.h"
#include "shell/lobby/entering/game_level_selection_window.h"
#include "shell/lobby/entering/room_list_window.h"
#include "shell/lobby/entering/vip_lobby_window.h"
#include "shell/lobby/entrance_bar.h"
#include "shell/lobby/games/game_entrance_view.h"
#include "shell/lobby/games/game_machine_view.h"
#include "shell/lobby/lobby_chat_entrance.h"
#include "shell/lobby/nodes/entrance_loader.h"
#include "shell/lobby/nodes/lobby_container_page_view.h"
#include "shell/lobby/nodes/lobby_empty_view.h"
#include "shell/lobby/nodes/lobby_list_view.h"
#include "shell/lobby/nodes/render_scene_lobby_event_handler.h"

namespace tidewheel::shell {
namespace {

// Binds the services of the lobby's scene.
class LobbyNodeInstaller : public Component, public Installer {
 public:
  // Bound in the scene's container and not in the game's, so these two belong to the scene that
  // holds this component.
  void Install(Container& scene) override {
    scene.Bind<LobbyNodeViewFactory>();
    scene.Bind<LobbyNodeManager>();
  }

  BOOST_DESCRIBE_CLASS(LobbyNodeInstaller, (Component), (), (), ())
};

}  // namespace

void InstallLobby(Container& game) {
  game.Bind<GameAssetProvider>();
  game.Bind<GroupJackpotDataSource>();
  game.Bind<GameInfoDataSource>();
  game.Bind<LobbyNodeDataSource>();
  // Marked to be made at the start, unlike the services around it.
  game.Bind<RenderSceneLobbyEventHandler>().AtStart();
  game.Bind<GameEntranceManager>();
}

// A new component has to be added here before scenes can name it. LobbyNodeInstaller sits in the
// unnamed namespace, so it can be listed only from within this file.
void AddLobbyTypes(Types& types) {
  types.Add<DownloadView, EntranceBar, EntranceLoader, EntrancePlace, GameEntranceClickHandler,
            GameEntranceGroupView, GameEntranceJackpotView, GameEntranceView, GameEntrancesVerticalList,
            GameLevelSelectionButton, GameLevelSelectionWindow, GameMachineView, LobbyChatEntrance,
            LobbyContainerGridView, LobbyContainerLoopScrollView, LobbyContainerPageView,
            LobbyContainerRootView, LobbyEmptyView, LobbyNodeInstaller, NodeContainerView, NodeViewCollection,
            RoomList, RoomListItemView, RoomListWindow, VipLobbyEntrance, VipLobbyGameEntrance,
            VipLobbyWindow, VipLockView, VoteGameRoomListItemView>();
}

}  // namespace tidewheel::shell
