/*
 * Sets up the services of a small slot scene and passes control between the spin manager, the
 * server's events and the reels. A spin starts as soon as the manager reports it, and its result
 * comes separately as an event. The handler of the result waits for the task of the start, the one
 * piece of state that both sides share, before it lands the reels. Free spins only put up popups
 * at their beginning and end.
 */
#include "core/data/json_fields.h"
#include "core/utils.h"
#include "engine/animate/animator.h"
#include "engine/object/scene_reader.h"
#include "engine/platform/audio_manager.h"
#include "shell/bridges/install_bridges.h"
#include "shell/scenes/game_leave_manager.h"
#include "slots/framework/common_popups.h"
#include "slots/framework/spins/fast_spin_manager.h"
#include "slots/reel_set/single_slots.h"
#include "slots/room/current_player_controller.h"
#include "slots/small_spin/spin_manager_v2.h"

namespace tidewheel::small_room {
namespace {

// Joins a room, the small pipeline and a reel set: who sits may spin, and the reels show the server's events
// "initial_layout" and "spin".
class ZevezOzovSlotsController : public Component, public Installer {
 public:
  void Install(Container& scene) override {
    shell::InstallGameSession(scene);
    shell::InstallGameWebPages(scene);
    // Bound under its interface, which is the type that _fastSpin asks for.
    scene.Bind<slots::FastSpinManager>().As<slots::IFastSpinManager>();
    slots::BindFactory<slots::FreeSpinBeginCommonUI::Factory>(scene, "slots/free_spin_begin_emblem");
    slots::BindFactory<slots::FreeSpinOrBonusGameEndCommonUI::Factory>(scene, "slots/free_spin_end_emblem");
  }

 private:
  void Created() override {
    _events->Register("initial_layout",
                      {*this, [this](const Json& event) { slots->RenderInitial(event["layout"]); }});
    _events->Register("spin", {*this, [this](const Json& event) { return ShowAsync(event); }});
    _events->Register("freespin_begin", {*this, [this](const Json& event) {
                                           core::Utils::AudioManager().PlaySound("dingding");
                                           return _freeSpinBegin->Create(event["times"].Text());
                                         }});
    _events->Register("freespin_end", {*this, [this](const Json& event) {
                                         // Without a "total_win" the popup is made with 0.
                                         return _freeSpinEnd->Create(core::GetLong(event, "total_win", 0));
                                       }});
    // The leading false keeps spins locked until the room has told whether the player sits.
    _controller->IsSitting()
        .StartWith(false)
        .Subscribe([this](bool sits) { _spins->CanSpin.Set(sits); })
        .EndWith(*this);
    // The filter lets only true through, so Start runs when a spin begins and not when it ends.
    _spins->IsSpinning().Values().Filter(std::identity()).Subscribe([this] { Start(); }).EndWith(*this);
  }
  void Started() override { core::Utils::AudioManager().FireCustomEvent("normal_spin"); }

  // Doesn't wait for the server: the reels turn at once, and the task of their start is kept for
  // ShowAsync.
  void Start() {
    core::Utils::AudioManager().PlaySound("reels_start");
    _lastWin->Reset();
    _starting = slots->Spin();
  }

  // Takes the event by value, since it is read again after the waits.
  Task<> ShowAsync(Json spin) {
    // The result can arrive while the reels are still starting, and landing them then would cut
    // into that.
    co_await _starting.WhenEnded();
    co_await _fastSpin->RunAsync(slots->RenderResult(spin));
    // A spin without winning lines ends here. Otherwise the cheer comes after the landing, which
    // has been awaited above.
    if (spin["lines"].Size() == 0) co_return;
    core::Utils::AudioManager().PlaySound("w002");
    cheer->Play("Cheer");
  }

  Ref<slots::SingleSlots> slots;
  Ref<Animator> cheer;
  Injected<net::EventHandleMethodMap> _events;
  Injected<slots::CurrentPlayerController> _controller;
  Injected<slots::SpinManagerV2> _spins;
  Injected<slots::LastWinManagerV2> _lastWin;
  Injected<slots::IFastSpinManager> _fastSpin;
  Injected<slots::FreeSpinBeginCommonUI::Factory> _freeSpinBegin;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _freeSpinEnd;
  // Replaced by each Start, so ShowAsync waits for the latest one.
  Task<> _starting;

  BOOST_DESCRIBE_CLASS(ZevezOzovSlotsController, (Component), (), (),
                       (slots, cheer, _events, _controller, _spins, _lastWin, _fastSpin, _freeSpinBegin,
                        _freeSpinEnd))
};

}  // namespace

void AddTypes(Types& types) { types.Add<ZevezOzovSlotsController>(); }

}  // namespace tidewheel::small_room
