/*
 * The services of the small pipeline are bound to a scene, and the server's events are led into
 * them. Each handler reads what it needs from the event and passes it to one service; the handlers
 * keep no state of their own.
 */
#include "slots/small_spin/install_small_spin.h"

#include "engine/object/scene_reader.h"
#include "slots/small_spin/mock_spin_ui.h"
#include "slots/small_spin/presenters.h"

namespace tidewheel::slots {
namespace {

// What the server tells the pipeline.
class SmallSpinEvents : public Scoped {
 public:
  // The handlers hold references, so the services must live for as long as events can reach them.
  SmallSpinEvents(net::EventHandleMethodMap& events, GameService& game, BetManagerV2& bets,
                  LastWinManagerV2& lastWin, SpinManagerV2& spins, FutureResultsRepo& results) {
    auto on = [&](const char* type, auto handle) { events.Register(type, {*this, handle}); };
    on("set_game_session", [&game](const Json& event) { game.SetId(event["id"].Text()); });
    on("set_bets", [&bets](const Json& event) {
      bets.InitBets(FromJson<std::vector<int64_t>>(event["bets"]), FromJson<int>(event["bet_index"]));
    });
    on("set_last_win", [&lastWin](const Json& event) { lastWin.Init(FromJson<int64_t>(event["last_win"])); });
    on("set_free_spins", [&spins](const Json& event) {
      spins.SetFreeSpins(FromJson<int>(event["free_spins"]), FromJson<int>(event["free_played"]));
    });
    // This event drops the results that still wait; the one below puts more behind them.
    on("set_future_results",
       [&results](const Json& event) { results.SetFutureResults(event["future_results"]); });
    on("add_future_results",
       [&results](const Json& event) { results.AddFutureResults(event["future_results"]); });
  }
};

}  // namespace

void SlotsGameCommonInstallerV2::Install(Container& scene) {
  scene.Bind<GameService>();
  scene.Bind<SlotsService>();
  scene.Bind<FutureResultsRepo>();
  scene.Bind<BetManagerV2>();
  scene.Bind<LastWinManagerV2>();
  scene.Bind<SpinManagerV2>();
  // No other file can name this class, so none can ask for it: without AtStart, no handler would
  // be registered.
  scene.Bind<SmallSpinEvents>().AtStart();
}

void AddSmallSpinTypes(Types& types) {
  types.Add<AutoStopPresenter, BetPresenter, LastWinPresenter, MockSpinUI, SlotsGameCommonInstallerV2,
            SpinPresenter>();
}

}  // namespace tidewheel::slots
