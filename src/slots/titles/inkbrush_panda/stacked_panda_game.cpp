/*
 * Starts the spins of this game and plays the events that follow a result: winning lines, jackpot
 * and free spins. A spin starts only with its result at hand, because StartSpinAsync reads the
 * stacked symbol and its reels from it. The handlers registered in Started await their animations
 * one by one, so an event is over when its last panel or effect is.
 */
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/inkbrush_panda/stacked_panda_jackpot.h"

namespace tidewheel::inkbrush_panda {

namespace {

// Plays a bet once its result is there, for the strips go by that.
class StackedPandaGame : public legacy::AdaptLegacySlotGame {
 public:
  // StartSpinAsync reads the result of the spin it starts, so it can't run before that is there.
  bool WaitsForResult() const override { return true; }

  Task<> StartSpinAsync() override {
    const Json next = DataSource->SpinResult().Data();
    const Json reels = next["stack_reels"];
    // Has to come before StartSpin, as the strips go by these values. A result without
    // "stack_reels" gives an empty list instead of being parsed.
    _slots->SetNextSpinSymbolWeights(next["stack_symbol"].Text(),
                                     reels.IsNone() ? std::vector<int>() : FromJson<std::vector<int>>(reels));
    _slots->StartSpin();
    // The task is over as soon as the reels have been started; it doesn't wait for them to stop.
    co_return;
  }

 private:
  void Started() override {
    // The handlers take their Json by value, so each coroutine keeps its own copy while it waits.
    auto on = [this](const char* type, Task<> (StackedPandaGame::*render)(Json)) {
      _events->Register(type, {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("win_lines", &StackedPandaGame::RenderWinningLines);
    on("jackpot", &StackedPandaGame::RenderJackpot);
    on("freespin_begin", &StackedPandaGame::RenderFreeSpinBegin);
    on("more_freespin", &StackedPandaGame::RenderFreeSpinAdd);
    // When free spins are already on at the start, RenderFreeSpinBegin hasn't run to play this.
    if (DataSource->IsInFree().Current()) legacy::FireAudioEventSafely("freespin_start");
  }

  Task<> RenderWinningLines(Json event) {
    legacy::FireAudioEventSafely("coin_increase");
    co_await _fastSpinManager->RunAsync(_slots->PerformWinningLines(event["result"]["lines"]));
  }

  Task<> RenderJackpot(Json event) {
    const Json result = event["result"];
    co_await _jackpot->PerformJackpot(result["select_result"], result["back_symbol"].Text());
  }

  // The scatters are shown first, then the ribbon, and the panel with the number of spins comes
  // last, each after the one before has ended.
  Task<> RenderFreeSpinBegin(Json event) {
    core::Utils::AudioManager().PlaySound("dingding");
    co_await _slots->PerformScatter(event["scatters"]);
    co_await _ribbon.Show();
    legacy::FireAudioEventSafely("freespin_start");
    co_await _freeSpinBeginPanel.Show(core::GetLongAttr(event, "times"));
  }

  Task<> RenderFreeSpinAdd(Json event) {
    co_await _slots->PerformScatter(event["scatters"]);
    co_await _freeSpinAddPanel.Show(core::GetLongAttr(event, "times"));
  }

  Ref<StackedPandaSlots> _slots;
  Ref<StackedPandaJackpot> _jackpot;
  legacy::CountingPanel _ribbon, _freeSpinBeginPanel, _freeSpinAddPanel;
  Injected<net::EventHandleMethodMap> _events;
  Injected<slots::IFastSpinManager> _fastSpinManager;

  BOOST_DESCRIBE_CLASS(StackedPandaGame, (legacy::AdaptLegacySlotGame), (), (),
                       (_slots, _jackpot, _ribbon, _freeSpinBeginPanel, _freeSpinAddPanel, _events,
                        _fastSpinManager))
};

}  // namespace

// StackedPandaGame is in the unnamed namespace, so it can only be added from here.
void AddTypes(Types& types) {
  types.Add<StackedPandaSlots>();
  types.Add<StackedPandaJackpot>();
  types.Add<StackedPandaGame>();
}

}  // namespace tidewheel::inkbrush_panda
