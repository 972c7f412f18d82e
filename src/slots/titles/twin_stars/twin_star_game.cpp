/*
 * Joins the jackpot show, the choice of free spins and the reels of a game whose spins start only
 * with their result at hand. The free mode is read from each result and handed to the slots, which
 * plan their stops by it. The last result sets it too, before the first spin.
 */
#include "core/data/json_fields.h"
#include "net/events/event_handle_method_map.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/titles/common/modes/free_mode_choice.h"
#include "slots/titles/twin_stars/jackpot_show.h"
#include "slots/titles/twin_stars/twin_star_slots.h"

namespace tidewheel::twin_stars {

namespace {

// A result without the field counts as normal play, 0.
int FreeModeOf(const slots::SpinResult& result) { return core::GetInt(result.Game(), "free_mode", 0); }

// Either star. The player chooses one of two kinds of free spins; the strips go by the result that is to
// come, so a spin waits until there is one.
class TwinStarGame : public legacy::AdaptLegacySlotGame {
  void Started() override {
    auto on = [this](const char* type, auto render) {
      _eventMap->Register(type, {*this, std::move(render)});
    };
    on("jackpot", [this](const Json& event) { return _jackpot->RenderJackpot(event); });
    _look->FollowFreeSpins({*this, [this](const Json& event) { return _choice->RenderAsync(event); }});
  }

  bool WaitsForResult() const override { return true; }

  void Initialize(const slots::SpinResult& lastRunSpinResult) override {
    AdaptLegacySlotGame::Initialize(lastRunSpinResult);
    _slots->FreeMode = FreeModeOf(lastRunSpinResult);
  }

  Task<> StartSpinAsync() override {
    const slots::SpinResult& result = DataSource->SpinResult();
    // Set before StartSpin, so that the stops are planned for this spin and not for the one
    // before.
    _slots->FreeMode = FreeModeOf(result);
    const std::vector<int> stacked = core::ToIntegerList(result.FindEvent("spin")["stack_reels"]);
    // Only in the star mode do the strips get a hint, and only for the reels that the "spin" event
    // lists.
    if (_slots->FreeMode > 1 && !stacked.empty()) _look->HintOnStrips({{.reels = stacked, .only = "W"}});
    _slots->StartSpin();
    // Nothing is awaited, but this makes the method a coroutine, as its return type needs.
    co_return;
  }

  Ref<TwinStarSlots> _slots;
  Ref<TwinStarJackpotShow> _jackpot;
  Ref<legacy::FreeModeChoice> _choice;
  Ref<legacy::PlayLook> _look;
  Injected<net::EventHandleMethodMap> _eventMap;

  BOOST_DESCRIBE_CLASS(TwinStarGame, (legacy::AdaptLegacySlotGame), (), (),
                       (_slots, _jackpot, _choice, _look, _eventMap))
};

}  // namespace

void AddTypes(Types& types) { types.Add<TwinStarGame, TwinStarJackpotShow, TwinStarSlots>(); }

}  // namespace tidewheel::twin_stars
