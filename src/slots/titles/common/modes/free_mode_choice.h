#pragma once

#include "engine/controls/button.h"
#include "slots/kit/bonus/coin_pick.h"

namespace tidewheel::legacy {

// The choice of free games that an event waits for. It stands on an object that is always shown.
class FreeModeChoice : public Component, public TimedChoice {
 public:
  // Shows the panel, and gives the mode that the server has accepted: 1 for the first button. One answer is
  // awaited at a time; after a refusal or an error the player chooses again. The panel then stays, with its
  // buttons off, until it is closed.
  Task<int> ChooseAsync();
  void Close() { panel->SetActive(false); }
  Button& ButtonOf(int mode) const { return *buttons.at(mode - 1); }

 private:
  Task<int> WishAsync();
  void SetButtons(bool areLive);

  Ref<Object> panel;
  std::vector<Ref<Button>> buttons;
  std::string tapSound = "free_clicked";
  int automaticMode = 1;  // when the clock has run out; 0: any

  Injected<slots::GameDataSource> _game;
  Subject<int> _wished;

  BOOST_DESCRIBE_CLASS(FreeModeChoice, (Component, TimedChoice), (), (),
                       (panel, buttons, tapSound, automaticMode, _game))
};

}  // namespace tidewheel::legacy
