/*
 * Plays the title's feature events: the start of free spins, more of them, their end, and a
 * jackpot. Each event type is registered with a coroutine that shows its panels one after another.
 * The look of the stage changes near the end of these sequences, so the old look stays while the
 * news is told. The reels are a separate component, used here to show the scatters.
 */
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/common_popups.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/modes/play_look.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"
#include "slots/titles/ember_keep/dragon_reels_slots.h"

namespace tidewheel::ember_keep {

namespace {

// What the title tells about its free spins, and its jackpot.
class DragonReelsGame : public Component {
  void Started() override {
    // Registers one renderer for one event type. The renderers take the event by value, because
    // they go on after the handler's reference may have ended.
    auto on = [this](const char* type, Task<> (DragonReelsGame::*render)(Json)) {
      _events->Register(type, {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("freespin_begin", &DragonReelsGame::RenderFreeSpinBegin);
    on("more_freespin", &DragonReelsGame::RenderFreeSpinMore);
    on("freespin_end", &DragonReelsGame::RenderFreeSpinEnd);
    on("jackpot", &DragonReelsGame::RenderJackpot);
  }

  Task<> AnnounceAsync(Json event) {
    // Without scatters in the event, their show and its 3 s are skipped and the window comes at
    // once.
    if (event["scatters"].Size() > 0) {
      _slots->RenderScatter(event["scatters"]);
      legacy::FireAudioEventSafely("scatter_collect");
      co_await Seconds(3);
    }
    core::Utils::AudioManager().PlaySound("dingding");
    co_await _freeSpinBegin->Create(event["times"].Text()).WhenEnded();
    // The free spins are brought up to date after the window has ended, and before either caller
    // changes the look.
    _game->UpdateFreeFromSpinResult();
  }

  Task<> RenderFreeSpinBegin(Json event) {
    co_await AnnounceAsync(event);
    // Hides the panel when the method is left, also when it is left early. On the normal path that
    // is after the look has changed, so the change happens with the panel still open.
    const slots::PutBack after(*this, [this] { _freespinBeginHintPanel->SetActive(false); });
    _freespinBeginHintPanel->SetActive(true);
    // A player who doesn't tap is taken on after 10 s.
    co_await slots::TapOrTimeOutAsync({_startFreespin}, 10);
    look->Show(legacy::anyFreeMode);
  }

  Task<> RenderFreeSpinMore(Json event) {
    // Goes on without the start panel, as the free spins are already under way.
    co_await AnnounceAsync(event);
    look->Show(legacy::anyFreeMode);
  }

  Task<> RenderFreeSpinEnd(Json event) {
    // The common view comes first and the title's own panel second; the normal look returns after
    // both.
    co_await _commonView->RenderFreeSpinEnd(event).WhenEnded();
    co_await _freespinEndHintPanel.Show();
    look->ShowNormal();
  }

  // The event counts as handled when the panel is done, not when it opens.
  Task<> RenderJackpot(Json event) { co_await _jackpot.Show(core::GetLongAttr(event, "win")); }

  Ref<DragonReelsSlots> _slots;
  Ref<legacy::PlayLook> look;
  Ref<Object> _freespinBeginHintPanel;  // until the player taps on
  Ref<Button> _startFreespin;
  legacy::CountingPanel _freespinEndHintPanel, _jackpot;
  Injected<slots::GameDataSource> _game;
  Injected<slots::ICommonView> _commonView;
  Injected<slots::FreeSpinBeginCommonUI::Factory> _freeSpinBegin;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(DragonReelsGame, (Component), (), (),
                       (_slots, look, _freespinBeginHintPanel, _startFreespin, _freespinEndHintPanel,
                        _jackpot, _game, _commonView, _freeSpinBegin, _events))
};

}  // namespace

// The game component is in the unnamed namespace, so it has to be registered from here.
void AddTypes(Types& types) {
  types.Add<DragonReelsSlots>();
  types.Add<DragonReelsGame>();
}

}  // namespace tidewheel::ember_keep
