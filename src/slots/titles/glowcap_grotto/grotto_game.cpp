#include "core/sound/audio_manager.h"
#include "core/utils.h"
#include "engine/inject/container.h"
#include "engine/object/context.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/reel_set/single_slots.h"
#include "slots/titles/glowcap_grotto/grotto_looks.h"

namespace tidewheel::glowcap_grotto {
namespace {

// Five rolling reels whose wins fall away. It stands before slots/game, and so is the game that bets are
// played on; what a spin looks like is up to the nodes of its reel set, in main.scene.json.
class GrottoGame : public Component, public Installer, public slots::ISlotsGame {
 public:
  void Install(Container& scene) override { scene.BindInstance<slots::ISlotsGame>(*this); }

  void SetFastMode(slots::FastMode) override {}  // the stop node follows it
  Stream<bool> CanSpinObservable() const override { return Single(true); }
  void Initialize(const slots::SpinResult& last) override { slots->RenderInitial(last.SlotsLayout()); }
  Task<> StartSpinAsync() override {
    core::Utils::AudioManager().PlaySound("reels_start");
    return slots->StartRender();
  }
  slots::RenderTaskRef RenderSpinAsync(const Json& spinEvent) override {
    return slots->RenderResult(spinEvent);
  }

 private:
  Ref<slots::SingleSlots> slots;

  BOOST_DESCRIBE_CLASS(GrottoGame, (Component), (), (), (slots))
};

// A node of the title's own. The only "lines" that stay here are scatters: the player gets to see them before
// the free spins begin.
class ScatterNode : public slots::SingleSlotsResultRenderNode {
 public:
  slots::RenderTaskRef Render(slots::SingleSlots&, const Json& data) override {
    if (data["lines"].Size() == 0) return nullptr;
    core::Utils::AudioManager().PlaySound("Scatter_stop_3");
    return slots::render_task::Delay(1.5);
  }

  BOOST_DESCRIBE_CLASS(ScatterNode, (slots::SingleSlotsResultRenderNode), (), (), ())
};

}  // namespace

void AddTypes(Types& types) {
  types.Add<CrumbleEffect, Crumbling, GrottoGame, MultiplierLamps, ScatterNode>();
}

}  // namespace tidewheel::glowcap_grotto
