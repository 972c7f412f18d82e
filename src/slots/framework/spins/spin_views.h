#pragma once

#include "core/scene/running_number.h"
#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "shell/scenes/game_leave_manager.h"
#include "slots/framework/spins/auto_spin_manager.h"

namespace tidewheel::slots {

// The button that starts a bet, and the one that hurries it, in each other's place. Held for a second, the
// first opens the choice of auto spins.
class SpinView : public Component {
 private:
  void Started() override;
  Task<> WaitForLongPress();
  void OnClickSpin();

  Ref<Button> spin, stop;
  Ref<Object> autoSpinView;
  Injected<GameManager> _gameManager;
  Task<> _press;
  bool _isLongPress = false;

  BOOST_DESCRIBE_CLASS(SpinView, (Component), (), (), (spin, stop, autoSpinView, _gameManager))
};

// The choice of auto spins, on its own object, and the button that ends them.
class AutoSpinView : public Component {
 public:
  // For the buttons of the scene.
  void EnableAutoSpin(int times);
  void SetIsStopWhenSpecial(bool isStop) { _manager->SpecialEventHasTimeoutToSkip = !isStop; }

 private:
  void Created() override;

  Ref<Button> button;
  Ref<Text> text;
  Ref<Toggle> stopWhenSpecial;
  Injected<AutoSpinManager> _manager;

  BOOST_DESCRIBE_CLASS(AutoSpinView, (Component), (EnableAutoSpin, SetIsStopWhenSpecial), (),
                       (button, text, stopWhenSpecial, _manager))
};

// Shows how fast the player wants it; a press is the next speed.
class FastSpinView : public Component {
 private:
  void Started() override;

  Ref<Button> mode;
  std::vector<Sprite> modeSprites;  // for each speed
  Injected<IFastSpinManager> _manager;

  BOOST_DESCRIBE_CLASS(FastSpinView, (Component), (), (), (mode, modeSprites, _manager))
};

// How many free spins have been played, and how many there are.
class FreeSpinView : public Component {
 private:
  void Started() override;

  Ref<Object> freeTimesPanel;  // only seen during free spins
  Ref<Text> text1;
  Injected<GameDataSource> _dataSource;

  BOOST_DESCRIBE_CLASS(FreeSpinView, (Component), (), (), (freeTimesPanel, text1, _dataSource))
};

// The win meter.
class LastWinView : public Component {
 private:
  void Started() override;
  void SetAmount(int64_t amount);
  void RunTo(const RunWinToData& data);

  Ref<Text> winDes;   // what the amount is: this win, or the last
  Ref<Text> lastWin;  // empty when there is none
  Injected<GameDataSource> _dataSource;
  core::CountedNumber _amount{lastWin};

  BOOST_DESCRIBE_CLASS(LastWinView, (Component), (), (), (winDes, lastWin, _dataSource))
};

// Hidden until a scene has a total to show.
class LastTotalWin : public Component {
 public:
  void ShowAndSetTotalWin(int64_t win);

 private:
  Ref<Text> _totalWin;

  BOOST_DESCRIBE_CLASS(LastTotalWin, (Component), (ShowAndSetTotalWin), (), (_totalWin))
};

class LeaveGameView : public Component {
 private:
  void Started() override {
    button->Clicked().Subscribe([this] { _manager->Leave(); }).EndWith(*this);
  }

  Ref<Button> button;
  Injected<shell::GameLeaveManager> _manager;

  BOOST_DESCRIBE_CLASS(LeaveGameView, (Component), (), (), (button, _manager))
};

}  // namespace tidewheel::slots
