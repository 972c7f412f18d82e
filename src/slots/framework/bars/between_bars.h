#pragma once

#include "engine/ui/layout/arranger.h"
#include "slots/framework/bars/game_ui_view.h"

namespace tidewheel::slots {

// On a machine: makes it as large as fits between the bars of its game, and puts it into the middle there.
class BetweenBars : public Arranger {
 public:
  void Arrange(Axis axis) override;

 private:
  float largest = 1;  // of the size that it is made in
  float margin = 6;
  float above = 0, below = 0;  // how far its signs and counters reach beyond it on a standing screen
  float aside = 0;     // what it leaves free on the right of a lying screen, where SPIN stands out of the bar
  Ref<Object> beside;  // gets the width that is left there
  bool fills = false;  // it takes all of the room instead, for parts that find their own place in it

  Ref<GameUiView> _bars;

  BOOST_DESCRIBE_CLASS(BetweenBars, (Arranger), (), (), (largest, margin, above, below, aside, beside, fills))
};

}  // namespace tidewheel::slots
