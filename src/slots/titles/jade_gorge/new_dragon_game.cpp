/*
 * Binds the events of a game with a choice of free modes to what shows them. All bindings are made
 * once, in Started: the choice goes through `look`, the other two through the event map. Each
 * handler gives back a task.
 */
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/common/panels/counting_panel.h"

namespace tidewheel::jade_gorge {

namespace {

// Seven dragons to choose from for the free games. What these have of their own is data; this shows the
// events.
class NewDragonGame : public Component {
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    look->FollowFreeSpins({*this, [this](const Json& event) { return choice->RenderAsync(event); }});
    on("freespin_add", [this](const Json& event) { return RenderFreeSpinAdd(event); });
    on("red_packet", [this](const Json& event) { return legacy::RenderRedPacket(*slots, event); });
  }

  // The event is taken by value, because the coroutine outlives the call that hands it a
  // reference.
  Task<> RenderFreeSpinAdd(Json event) {
    legacy::FireAudioEventSafely("addfreespin");
    co_await addedFreeSpins.Show(core::GetLongAttr(event, "count"));
    co_await Seconds(0.5);
    // Comes last, so that the game takes over the new free spins only after the panel has shown
    // how many were added, and half a second more.
    _game->UpdateFreeFromSpinResult();
  }

  Ref<legacy::Slots> slots;
  Ref<legacy::FreeModeChoice> choice;
  Ref<legacy::PlayLook> look;
  legacy::CountingPanel addedFreeSpins;
  Injected<slots::GameDataSource> _game;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(NewDragonGame, (Component), (), (),
                       (slots, choice, look, addedFreeSpins, _game, _events))
};

}  // namespace

void AddTypes(Types& types) { types.Add<NewDragonGame>(); }

}  // namespace tidewheel::jade_gorge
