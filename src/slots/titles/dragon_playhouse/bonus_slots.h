#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "slots/reel_set/render_nodes.h"
#include "slots/titles/dragon_playhouse/stagecraft.h"

namespace tidewheel::dragon_playhouse {

// Four meters. Each climbs "from" one multiple of the bet "to" another in its "delta_time", over and over,
// and out of step with the others. One that the server says nothing of is hidden, with its parent.
class BonusJackpotController : public Component {
 public:
  void Render(const Json& jackpot);

 private:
  Task<> RunAsync(Ref<Text> text, Json meter);

  Ref<Text> grand, lion, dragon, wolf;
  Injected<IStakes> _stakes;

  BOOST_DESCRIBE_CLASS(BonusJackpotController, (Component), (), (), (grand, lion, dragon, wolf, _stakes))
};

// The state "bonus". Each of its spins waits for the player, for 10 s at most.
class ZUVBonusSlots : public slots::SingleSlots {
 public:
  std::string Name() const override { return "bonus"; }
  // {"layout", "jackpot"}, or only the columns.
  void RenderInitial(const Json& initialData) override;

 private:
  Task<> BeforeSpinImp() override;

  Ref<Button> spinButton;
  Ref<Animator> animator;  // of that: "appear" and "vanish"
  Ref<BonusJackpotController> jackpotController;

  BOOST_DESCRIBE_CLASS(ZUVBonusSlots, (slots::SingleSlots), (), (), (spinButton, animator, jackpotController))
};

// A reel with a tall symbol on its second row lands half a cell lower, with that in the middle.
class BonusSlotsSetResultRenderNode : public slots::SingleSlotsSetResultNode {
 public:
  slots::RenderTaskRef Render(slots::SingleSlots& slots, const Json& data) override;

  BOOST_DESCRIBE_CLASS(BonusSlotsSetResultRenderNode, (slots::SingleSlotsSetResultNode), (), (), ())
};

}  // namespace tidewheel::dragon_playhouse
