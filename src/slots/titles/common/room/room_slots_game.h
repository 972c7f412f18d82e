#pragma once

#include "engine/inject/injected.h"
#include "net/channel/action_cable_game_client.h"
#include "slots/reel_set/single_slots_game.h"
#include "slots/room/at_play.h"

namespace tidewheel::slots {

// Bets on a reel set in a room: the player can spin while his reels are ready for it and the room's channel
// stands. What a spin lets him collect is told with its confirmation.
class RoomSlotsGame : public SingleSlotsGame {
 public:
  void Install(Container& scene) override;
  // It is asked for before this component has its services.
  Stream<bool> CanSpinObservable() const override;

 protected:
  void Created() override;

  Property<bool> _areReelsReady;  // at the earliest while he is at play: see IsAtPlay

 private:
  Injected<net::ActionCableGameClient> _actionCableGameClient;
  Property<bool> _isReconnecting;

  BOOST_DESCRIBE_CLASS(RoomSlotsGame, (SingleSlotsGame), (), (), (_actionCableGameClient))
};

}  // namespace tidewheel::slots
