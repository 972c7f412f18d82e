/*
 * Shows how free spins begin, grow and end, each on its own panel. Beginning and growing share a
 * routine and differ just in the panel handed to it. Panels and the scatters' prelude go through
 * PlayAsync, so the fast spin manager runs them all and the player can hurry them. When a panel is
 * done, the data source takes over the result, and then the look of the game changes.
 */
#include "core/data/json_fields.h"
#include "engine/controls/button.h"
#include "engine/task/waits.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/mended_sky/dadu_duv_ado_slots.h"

namespace tidewheel::mended_sky {

namespace {

// Its free spins have panels of their own, which a tap takes away.
class DaDuDuvAdoGame : public Component {
  void Started() override {
    auto on = [this](const char* type, auto render) { _events->Register(type, {*this, std::move(render)}); };
    on("freespin_begin", [this](const Json& event) { return RenderFreeSpinBegin(event, _freeSpinWin); });
    on("more_freespin", [this](const Json& event) { return RenderFreeSpinBegin(event, _freeSpinWinAdd); });
    on("freespin_end", [this](const Json& event) { return RenderFreeSpinEnd(event); });
  }

  Task<> RenderFreeSpinBegin(Json event, legacy::CountingPanel panel) {
    auto hush = [this, reels = event["replace_to_free_reels"]] {
      _slots->RenderScatter(reels);
      legacy::FireAudioEventSafely("bgm_fade_out");
    };
    auto sound = [] { core::Utils::AudioManager().PlaySound("free_game_start"); };
    // The scatters' sequence is started inside `hush` and not appended, so it plays beside this
    // one. This one takes 0.5 seconds, the sound, and 3 seconds more: 3.5 in all if nobody hurries
    // it.
    co_await PlayAsync(MakeSequence().Append({*this, hush}).Wait(0.5).Append(sound).Wait(3));
    // Ends the display of wins before the panel comes up.
    _slots->StopWinRendering();
    co_await ShowAsync(panel, core::GetLongAttr(event, "times"));
    _game->UpdateFreeFromSpinResult();
    legacy::FireAudioEventSafely("bgm_fade_in");
    _look->Show(legacy::anyFreeMode);
    co_await Seconds(1);
  }

  Task<> RenderFreeSpinEnd(Json event) {
    co_await ShowAsync(_freeSpinWinEnd, core::GetLongAttr(event, "total_win"));
    _game->UpdateFreeFromSpinResult();
    _look->ShowNormal();
  }

  Task<> ShowAsync(legacy::CountingPanel panel, int64_t number) {
    const TweenSequence show = panel.Show(number);
    // The subscription is a local of this coroutine, so the tap belongs to this one show. The
    // lambda's copy of `show` has to stand for the same running sequence, as completing it is what
    // ends the wait below.
    const Subscription skip = panel.panel->GetObject().GetInChildren<Button>(true)->Clicked().Subscribe(
        [show] { show.Complete(); });
    co_await PlayAsync(show);
  }
  // The player can hurry it.
  Task<> PlayAsync(TweenSequence show) {
    return _fastSpin->RunAsync(slots::render_task::CreateSpeedUpByComplete(show));
  }

  Ref<DaDuDuvAdoSlots> _slots;
  Ref<legacy::PlayLook> _look;
  legacy::CountingPanel _freeSpinWin, _freeSpinWinAdd, _freeSpinWinEnd;
  Injected<slots::IFastSpinManager> _fastSpin;
  Injected<net::EventHandleMethodMap> _events;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(DaDuDuvAdoGame, (Component), (), (),
                       (_slots, _look, _freeSpinWin, _freeSpinWinAdd, _freeSpinWinEnd, _fastSpin, _events,
                        _game))
};

}  // namespace

void AddTypes(Types& types) { types.Add<DaDuDuvAdoGame, DaDuDuvAdoSlots>(); }

}  // namespace tidewheel::mended_sky
