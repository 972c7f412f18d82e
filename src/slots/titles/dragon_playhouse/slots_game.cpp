/*
 * Ties the title to the slots framework and to its own states. Install binds the services that the
 * states and win shows take by interface. Initialize turns the last result into the data with
 * which the manager enters a state. After that a spin reaches the current state in two calls,
 * first its start and then its result.
 */
#include "slots/titles/dragon_playhouse/slots_game.h"

#include "core/data/json_fields.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {
namespace {

class RealStakes : public IStakes, public Scoped {
 public:
  explicit RealStakes(slots::GameDataSource& game) : _game(game) {}

  int64_t GetRealWinFromPays(double pays) const override { return _game.GetRealWinFromPays(pays); }
  Task<std::optional<int>> SetFreeModeAsync(int freeMode, bool isByClock) override {
    return _game.SetFreeModeAsync(freeMode, isByClock);
  }

 private:
  slots::GameDataSource& _game;
};

Json EntryAfter(const slots::SpinResult& last) {
  // A switch in the last result already has the shape {"state", "layout"}, and it goes before the
  // state that the result itself names.
  if (Json change = last.FindEvent("switch_state"); !change.IsNone()) return change;
  const std::string state = core::GetString(last.Game(), "state", "main");
  const Json spin = last.FindEvent("spin");
  // These two states are drawn from the whole spin event, the others from the layout of the reels.
  Json layout = state == "ice_wall" || state == "bay_battle" ? spin : last.SlotsLayout();
  // The bonus state gets an object: a bare layout is wrapped together with the jackpot of the
  // spin, while a layout that is an object already stays as it is.
  if (state == "bonus" && !layout.IsObject())
    layout = Json::Object({{"layout", layout}, {"jackpot", spin["jackpot"]}});
  return Json::Object({{"state", state}, {"layout", layout}});
}

}  // namespace

void ZuvSlotsGame::Install(Container& scene) {
  scene.BindInstance<slots::ISlotsGame>(*this);
  // Bound for this one class, whose constructor takes the prefab.
  scene.BindValue(_zuvSuperWinPrefab).For<ZuvSuperWinRenderer>();
  scene.Bind<ZuvSuperWinRenderer>().As<slots::ISuperWinRenderer>();
  scene.Bind<ZuvWinningRenderer>().As<IWinningRenderer>();
  scene.Bind<RealStakes>().As<IStakes>();
}

void ZuvSlotsGame::Initialize(const slots::SpinResult& last) {
  _gameStateRendererManager->EnterRenderer(EntryAfter(last));
}

Task<> ZuvSlotsGame::StartSpinAsync() {
  if (auto* state = _gameStateRendererManager->CurrentStateRenderer()) co_await state->StartRender();
}

slots::RenderTaskRef ZuvSlotsGame::RenderSpinAsync(const Json& spinEvent) {
  auto* state = _gameStateRendererManager->CurrentStateRenderer();
  return state ? state->RenderResult(spinEvent) : nullptr;
}

}  // namespace tidewheel::dragon_playhouse
