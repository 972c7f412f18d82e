#pragma once

#include "shell/resources/game_object_factory.h"
#include "slots/room/current_player_controller.h"
#include "slots/room/neighbours.h"
#include "widgets/motion/slide.h"

namespace tidewheel::slots {

// Offers a free seat while the player stands.
class SeatIndicator : public Component {
 private:
  void Created() override;

  Ref<Seat> seat;
  Ref<Button> sitButton;
  Injected<CurrentPlayerController> _currentPlayerController;

  BOOST_DESCRIBE_CLASS(SeatIndicator, (Component), (), (), (seat, sitButton, _currentPlayerController))
};

// On a seat that is taken: invites a friend to the room.
class InviteIndicator : public Component {
 private:
  void Created() override;
  Task<> InviteAsync();

  Ref<Seat> seat;
  Ref<Button> inviteButton;  // hidden in a game without friends
  InjectedIfBound<IFriendSelector> _friends;
  Injected<IMultiplePlayerGameService> _gameService;

  BOOST_DESCRIBE_CLASS(InviteIndicator, (Component), (), (), (seat, inviteButton, _friends, _gameService))
};

// On the button by which the player gets up. It comes in from the right while he sits.
class LeaveSeatController : public Component {
 private:
  void Started() override;

  Injected<CurrentPlayerController> _currentPlayerController;
  widgets::Slide _slide;

  BOOST_DESCRIBE_CLASS(LeaveSeatController, (Component), (), (), (_currentPlayerController))
};

// Is there while the player stands, and tells him to sit down.
class StandingHint : public Component {
 private:
  void Created() override;

  Injected<CurrentPlayerController> _currentPlayerController;

  BOOST_DESCRIBE_CLASS(StandingHint, (Component), (), (), (_currentPlayerController))
};

// On the bottom bar, beside an AlphaGroup. The bar is up while the player sits and no bonus runs, and can be
// used only once it has arrived.
class BottomUiMoveView : public Component {
 private:
  void Started() override;

  float moveOffset = 0;  // how far down it is otherwise
  Injected<ISittingStatus> _sittingStatus;
  InjectedIfBound<IBonusStatus> _bonusStatus;
  widgets::Slide _slide;

  BOOST_DESCRIBE_CLASS(BottomUiMoveView, (Component), (), (), (moveOffset, _sittingStatus, _bonusStatus))
};

// Makes the room below itself, for the way that the screen is held at the start.
class GameRoomUI : public Component {
 private:
  void Started() override;

  Ref<Object> gameRoom, gameRoomV;  // templates: lying, standing
  Injected<shell::GameObjectFactory> _gameObjectFactory;

  BOOST_DESCRIBE_CLASS(GameRoomUI, (Component), (), (), (gameRoom, gameRoomV, _gameObjectFactory))
};

// Beside a canvas with an order of its own: what stands lower on the floor is drawn over what stands higher.
class FloorOrder : public Component {
 private:
  void LateUpdate() override;

  int order = 0;  // at the height 0; each hundredth of a unit is one more or less

  BOOST_DESCRIBE_CLASS(FloorOrder, (Component), (), (), (order))
};

}  // namespace tidewheel::slots
