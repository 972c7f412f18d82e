/*
 * Allows spins while the reels are ready and the channel isn't reconnecting, and binds the setter
 * that adds "collect" to confirmations.
 */
#include "slots/titles/common/room/room_slots_game.h"

#include "slots/titles/common/room/collect_confirm_setter.h"

namespace tidewheel::slots {

void RoomSlotsGame::Install(Container& scene) {
  SingleSlotsGame::Install(scene);
  scene.Bind<KeyBoxGameConfirmSetter>().As<IConfirmInfoSetter>();
}

void RoomSlotsGame::Created() {
  _actionCableGameClient->IsReconnecting()
      .Values()
      .Subscribe([this](bool isReconnecting) { _isReconnecting.Set(isReconnecting); })
      .EndWith(*this);
}

Stream<bool> RoomSlotsGame::CanSpinObservable() const {
  // Uses just the component's own properties, since the injected client may not be there yet;
  // Created passes its state on later.
  return CombineLatest(_areReelsReady.Values(), _isReconnecting.Values())
      .Map([](bool areReady, bool isReconnecting) { return areReady && !isReconnecting; });
}

}  // namespace tidewheel::slots
