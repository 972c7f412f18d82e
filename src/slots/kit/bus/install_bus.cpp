/*
 * One call gives a game's container both kinds of messaging: queued events by category, and plain
 * named messages.
 */
#include "slots/kit/bus/install_bus.h"

#include "engine/inject/container.h"
#include "slots/kit/bus/event_bus.h"
#include "slots/kit/bus/simple_message_center.h"

namespace tidewheel::legacy {

void InstallBus(Container& game) {
  game.Bind<EventBus>();
  game.Bind<SimpleMessageCenter>();
}

}  // namespace tidewheel::legacy
