/*
 * Plays the bets and events of a title whose symbols drop instead of turning. The game binds
 * itself as the scene's ISlotsGame and does nothing when a spin starts, since RenderSpinAsync
 * shows the drop once there is a result; later events go to the handlers registered in Started.
 * Shows that can be hurried are wrapped in Hurried and begin at _timeScale. Where an event brings
 * pays, they are added to the win only after the show of them.
 */
#include "core/data/json_fields.h"
#include "engine/inject/container.h"
#include "engine/object/context.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/game_data_source.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/blossom_teahouse/slots.h"
#include "slots/titles/common/panels/counting_panel.h"

namespace tidewheel::blossom_teahouse {

namespace {

// A sequence that is played faster by whoever hurries it.
class Hurried {
 public:
  Hurried(TweenSequence sequence, double speed) : _sequence(sequence.SetSpeed(speed)), _speed(speed) {}
  slots::RenderTaskRef ToTask() const {
    // Each hurry doubles the speed: from 1 to 2, then to 4. The lambda raises its own copy, so
    // _speed keeps the starting value and another task begins from there.
    auto hurry = [sequence = _sequence, speed = _speed]() mutable { sequence.SetSpeed(speed *= 2); };
    return slots::render_task::Create(_sequence, hurry);
  }

 private:
  TweenSequence _sequence;
  double _speed;
};

// Its reels are no machine of the usual kinds, so it plays the bets itself, and what each event looks like.
class BlossomDropGame : public Component, public Installer, public slots::ISlotsGame {
 public:
  void Install(Container& scene) override { scene.BindInstance<slots::ISlotsGame>(*this); }

  // Mode value 0 plays at speed 1, and 1 at speed 2. The scale is read when a show is built, so a
  // change counts from the next one on.
  void SetFastMode(slots::FastMode mode) override { _timeScale = mode + 1; }
  bool WaitsForResult() const override { return true; }
  void Initialize(const slots::SpinResult& last) override { slots->SetSymbols(last.SlotsLayoutList()); }
  Task<> StartSpinAsync() override { co_return; }
  slots::RenderTaskRef RenderSpinAsync(const Json& spin) override {
    return Hurried(slots->RenderSpinResult(slots::ToLayout(spin["result"])), _timeScale).ToTask();
  }

 private:
  void Started() override {
    auto on = [this](const char* type, Task<> (BlossomDropGame::*render)(Json)) {
      // The handler is given its own copy of the event, which its coroutine can still read after a
      // wait, when the reference passed here may be gone.
      _eventMap->Register(type,
                          {*this, [this, render](const Json& event) { return (this->*render)(event); }});
    };
    on("winning_lines", &BlossomDropGame::RenderWinningLines);
    on("exploding_reels", &BlossomDropGame::RenderExplodingReels);
    on("respin", &BlossomDropGame::RenderRespin);
    on("revealed_rewards", &BlossomDropGame::RenderRevealedRewards);
    on("max_respin_jackpot", &BlossomDropGame::RenderMaxRespinJackpot);
    on("freespin_begin", &BlossomDropGame::RenderFreeSpinBegin);
    on("freespin_end", &BlossomDropGame::RenderFreeSpinEnd);
  }

  Task<> RunFast(TweenSequence sequence) {
    return _fastSpinManager->RunAsync(Hurried(sequence, _timeScale).ToTask());
  }

  Task<> RenderWinningLines(Json event) {
    legacy::FireAudioEventSafely("coin_increase");
    co_await RunFast(slots->RenderWinningLines(event["lines"]));
    _dataSource->AddRealWinFromPays(core::GetDouble(event, "pays", 0));
  }

  Task<> RenderExplodingReels(Json event) {
    // Awaited directly and not through RunFast, so neither _timeScale nor a hurry is applied here.
    co_await slots->RenderExplodingReels(core::ToIntegerList(event["cols"]));
  }

  Task<> RenderRespin(Json event) {
    co_await RunFast(slots->RenderRespinResult(slots::ToLayout(event["result"])));
  }

  Task<> RenderRevealedRewards(Json event) {
    const double pays = core::GetDouble(event, "pays", 0);
    // The panel needs the converted amount, while AddRealWinFromPays takes the pays as they came.
    // Adding them last keeps the win from growing before the reveal.
    co_await RunFast(slots->RenderRewards(_dataSource->GetRealWinFromPays(pays)));
    _dataSource->AddRealWinFromPays(pays);
  }

  Task<> RenderMaxRespinJackpot(Json event) {
    const double pays = core::GetDouble(event, "pays", 0);
    co_await maxRespinsAchievedPanel.Show();
    co_await slots->RenderExplodingReels(core::ToIntegerList(event["exploding_reels"]));
    co_await slots->RenderRewards(_dataSource->GetRealWinFromPays(pays));
    _dataSource->AddRealWinFromPays(pays);
  }

  Task<> RenderFreeSpinBegin(Json event) {
    core::Utils::AudioManager().PlaySound("scatters");
    // The scatters are wrapped in an array of one, so that they pass for a list with a single
    // winning line.
    co_await slots->RenderWinningLines(Json::Array({event["scatters"]}));
    _dataSource->AddRealWinFromPays(core::GetDouble(event, "pay", 0));
    // Winning symbols stay lit until they are cleared, so this comes before the panel.
    slots->ClearEffects();
    legacy::FireAudioEventSafely("free_spin");
    co_await freeSpinBeginPanel.Show();
  }

  Task<> RenderFreeSpinEnd(Json event) {
    co_await freeSpinEndPanel.Show(core::GetLongAttr(event, "total_win"));
    legacy::FireAudioEventSafely("normal_spin");
  }

  Ref<BlossomDropSlots> slots;
  legacy::CountingPanel freeSpinBeginPanel, freeSpinEndPanel, maxRespinsAchievedPanel;
  Injected<net::EventHandleMethodMap> _eventMap;
  Injected<slots::GameDataSource> _dataSource;
  Injected<slots::IFastSpinManager> _fastSpinManager;
  int _timeScale = 1;

  BOOST_DESCRIBE_CLASS(BlossomDropGame, (Component), (), (),
                       (slots, freeSpinBeginPanel, freeSpinEndPanel, maxRespinsAchievedPanel, _eventMap,
                        _dataSource, _fastSpinManager))
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<BlossomDropGame, BlossomDropReel, BlossomDropRewardsPanel, BlossomDropSlots>();
}

}  // namespace tidewheel::blossom_teahouse
