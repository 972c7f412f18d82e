#pragma once

#include "net/events/event_handle_method_map.h"
#include "slots/framework/spins/spin_flow.h"
#include "slots/legacy/adapt_legacy_slot_game.h"
#include "slots/legacy/scenery/effect_sequences.h"
#include "slots/legacy/scenery/scene_effects.h"
#include "slots/titles/common/panels/counting_panel.h"
#include "slots/titles/common/rounds/hold_spin_slots.h"

namespace tidewheel::legacy {

// A title of hold and spin. When the rounds are over, a bolt strikes each held symbol and adds it to the
// total ("bolt_win"); a full board wins the "bolt_grand_jackpot".
class RiduradevEdezGame : public AdaptLegacySlotGame {
 protected:
  void Created() override;
  void Started() override;
  // On the turning strips. Those with a value, "S2&5", are rare.
  virtual int GetWeight(std::string_view symbolName) const;

  Ref<RiduradevEdezSlots> _slots;
  Injected<net::EventHandleMethodMap> _events;
  Injected<slots::IFastSpinManager> _fastSpin;

 private:
  TweenSequence RenderBoltWin(const Json& event);
  TweenSequence RenderGrandJackpot(const Json& event);

  std::vector<std::string> symbolNames{"A1",    "A2",     "A3",       "A4",      "B1",       "B2",
                                       "B3",    "B4",     "B5",       "S1",      "S2&1",     "S2&2",
                                       "S2&3",  "S2&4",   "S2&5",     "S2&10",   "S2&15",    "S2&20",
                                       "S2&50", "S2&100", "S2&MAJOR", "S2&MINI", "S2&MINOR", "W"};
  Ref<LightningEffect> _lightningEffect;
  Ref<Object> _riduradevEdezTotalWin;
  Ref<Text> _totalWinNumberText;
  CountingPanel _boltGrandJackpotWin, HoldSpinStartEffect;
  Ref<TDCoin> coinSpringPoint;  // of the jackpot
  float coinSpringRate = 0.1f;  // seconds from coin to coin

  BOOST_DESCRIBE_CLASS(RiduradevEdezGame, (AdaptLegacySlotGame), (), (_slots, _events, _fastSpin),
                       (symbolNames, _lightningEffect, _riduradevEdezTotalWin, _totalWinNumberText,
                        _boltGrandJackpotWin, HoldSpinStartEffect, coinSpringPoint, coinSpringRate))
};

}  // namespace tidewheel::legacy
