/*
 * Binds the services of a scene with a room, and registers the room's component types.
 */
#include "slots/room/install_room.h"

#include "engine/object/scene_reader.h"
#include "net/channel/action_cable_game_client.h"
#include "slots/room/award_window.h"
#include "slots/room/in_frame.h"
#include "slots/room/outfit.h"
#include "slots/room/room.h"
#include "slots/room/room_widgets.h"

namespace tidewheel::slots {

void MultiplePlayerGameInstaller::Install(Container& scene) {
  // A service that the scene has bound already stays in place.
  scene.Bind<MultiplePlayerGameService>().As<IMultiplePlayerGameService>().IfMissing();
  if (shouldCreateMyself) {
    // The controller is looked up in the scene, not created, so that those who ask for
    // ISittingStatus get the one whose Myself the room sets. Room takes a missing binding to mean
    // that the player himself has no avatar.
    scene
        .BindFrom<CurrentPlayerController>([own = GetObject().GetScene()](Container&) {
          return own->FindFirst<CurrentPlayerController>(true);
        })
        .As<ISittingStatus>();
  }
  scene.Bind<net::ActionCableGameClient>();
}

void AddRoomTypes(Types& types) {
  types.Add<BottomUiMoveView, CurrentPlayerController, FloorOrder, GameRoomUI, InFrame, InviteIndicator,
            LeaveSeatController, MockMultiplePlayerGameService, MultiplePlayerGameInstaller, Player, Room,
            Seat, SeatIndicator, Seats, StandingHint, TapDetector>();
  types.Add<NewUnderseaAwardBetCells, NewUnderseaAwardBetCellView, NewUnderseaAwardList,
            NewUnderseaAwardListViewItem, NewUnderseaAwardWindow, NewUnderseaAwardWindowInstaller, Outfit>();
}

}  // namespace tidewheel::slots
