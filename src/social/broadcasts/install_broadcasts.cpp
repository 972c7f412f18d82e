/*
 * Registers the two broadcast managers with the game's container, and the components that show
 * their data with the types that scenes can use.
 */
#include "social/broadcasts/install_broadcasts.h"

#include "engine/object/scene_reader.h"
#include "social/broadcasts/broadcast_message_box.h"
#include "social/broadcasts/broadcast_message_runner.h"
#include "social/broadcasts/broadcast_message_views.h"
#include "social/broadcasts/gem_cost_views.h"

namespace tidewheel::social {

void InstallBroadcasts(Container& game) {
  game.Bind<BroadcastManager>().AtStart();
  // Its constructor registers the event handler, so it is wanted from the start: messages are then
  // queued before a ticker is there.
  game.Bind<BroadcastMessageRunnerMgr>().AtStart();
}

void AddBroadcastTypes(Types& types) {
  types.Add<BroadcastEntrance, BroadcastGemCostSetter, BroadcastListView, BroadcastMessageBoxView,
            BroadcastMessageComponent, BroadcastMessageRunner, BroadcastMessageView, GemCostHintDialogView,
            MessageRunnerItem, NotifyContainerView>();
}

}  // namespace tidewheel::social
