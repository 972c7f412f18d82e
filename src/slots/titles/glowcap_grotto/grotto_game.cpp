#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "slots/reel_set/single_slots.h"
#include "slots/titles/glowcap_grotto/grotto_looks.h"

namespace tidewheel::glowcap_grotto {
namespace {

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

void AddTypes(Types& types) { types.Add<CrumbleEffect, Crumbling, MultiplierLamps, ScatterNode>(); }

}  // namespace tidewheel::glowcap_grotto
