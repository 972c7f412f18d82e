/*
 * Binds the services of slot games into two containers. The game's gets the common data source and
 * its limits. The scene's is filled in layers: InstallSlotsGame calls InstallSpinFlow, which calls
 * InstallResults, and adds bets, offers and win shows. Before that, a trial read of the entry data
 * decides whether FailedGameStart is bound as well.
 */
#include "slots/framework/install_slots.h"

#include "engine/base/log.h"
#include "engine/object/scene_reader.h"
#include "shell/bridges/install_bridges.h"
#include "shell/scenes/failed_game_start.h"
#include "slots/framework/bars/between_bars.h"
#include "slots/framework/bars/game_ui_view.h"
#include "slots/framework/bars/wide_bar.h"
#include "slots/framework/bets/bet_views.h"
#include "slots/framework/bets/cache_mode_manager_boost.h"
#include "slots/framework/common_popups.h"
#include "slots/framework/game_listener.h"
#include "slots/framework/spins/free_spin_light.h"
#include "slots/framework/spins/spin_views.h"
#include "slots/framework/wins/jackpot_meters.h"
#include "slots/framework/wins/new_super_win.h"
#include "slots/framework/wins/render_win_manager.h"
#include "slots/framework/wins/title_stage.h"

namespace tidewheel::slots {
namespace {

// Leaves the JSON as it is, for a title that has nothing to put into it.
class ConfirmInfoSetterEmpty : public IConfirmInfoSetter, public Scoped {
 public:
  void Set(Json&, const SpinResult&) override {}
};

// Whether the game was entered, and the server has told how it stands.
bool CanStart(Container& scene) {
  const auto* data = scene.Find<shell::InitializeGameData>();
  if (!data || !scene.Has<shell::GameInfo>()) return false;
  try {
    // The values are dropped: these calls only show whether the data can be read. A JsonError from
    // one of them makes the start fail here, before the services are bound; other exceptions pass
    // through.
    SpinResult last(data->LastRunSpinResult());
    last.IsEndBet();
    data->PendingWin();
    data->ResumeBet();
    return true;
  } catch (const JsonError& fault) {
    LogError("InstallSlotsGame", "how the game stands can't be read: {}", fault.what());
    return false;
  }
}

}  // namespace

void InstallSlots(Container& game) {
  game.Bind<GameCommonDataSource>().AtStart();
  // Gives the address of the data source's own limits, so that both bindings share one state
  // instead of keeping two that could differ.
  game.BindFrom<net::SessionLimits>(
      [](Container& found) { return &found.Get<GameCommonDataSource>().Limits(); });
}

void InstallResults(Container& scene) {
  scene.BindValue(SpinResultProcessor());
  // IfMissing lets a title's own binding stand, so the title has to make it before this runs; the
  // same holds for each default below.
  scene.Bind<CacheModeManagerBoost>().As<ICacheModeManager>().IfMissing();
  scene.Bind<ConfirmInfoSetterEmpty>().As<IConfirmInfoSetter>().IfMissing();
  scene.Bind<GameDataSource>();
  scene.Bind<FastSpinManager>().As<IFastSpinManager>();
}

void InstallSpinFlow(Container& scene) {
  InstallResults(scene);
  scene.Bind<GameManager>();
  scene.Bind<AutoSpinManager>();
}

void InstallSlotsGame(Container& scene) {
  // A failed start is bound beside the services, not in their place: everything below is bound in
  // either case.
  if (!CanStart(scene)) scene.Bind<shell::FailedGameStart>();
  InstallSpinFlow(scene);
  shell::InstallGameWebPages(scene);
  scene.Bind<BetManager>();
  scene.Bind<DoubleWinManager>();
  scene.Bind<ReFreeManager>();
  scene.Bind<ReSpinManager>();
  scene.Bind<GameListener>().As<IGameListener>();
  scene.Bind<SuperWinRendererDefault>().As<ISuperWinRenderer>().IfMissing();
  scene.Bind<WinBoostRendererEmpty>().As<IWinBoostRenderer>().IfMissing();
  scene.Bind<RenderWinManager>();
}

// A new component of this folder has to be added here before a scene can name it.
void AddSlotsTypes(Types& types) {
  types.Add<AutoSpinView, BetweenBars, BetTypeVisibleView, BetView, BonusGameCommonUI, BoostSelectView,
            ConvertedAmounts, DoubleWinWindow, FastSpinView, FreeSpinBeginCommonUI, FreeSpinLight,
            FreeSpinOrBonusGameEndCommonUI, FreeSpinView, GameUiView, JackpotValueSetter, LastTotalWin,
            LastWinView, LeaveGameView, NewSuperWin, NewSuperWinDemo, OfferWindow, ReSpinWindow,
            SpendButtonGroup, SpinView, TitleEmblem, TitleStage, TitleStageView, WideBar>();
}

}  // namespace tidewheel::slots
