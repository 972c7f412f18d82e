#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "slots/framework/spins/auto_spin_manager.h"
#include "slots/legacy/machine/symbol.h"

// Small displays that titles put into their scenes.
namespace tidewheel::legacy {

// Counts down on a clock's face, and then acts for the player. It stands while he can't get at the game, and
// closes when he ends auto spin.
class CountDownClock : public Component {
 public:
  void StartTimer(int seconds, Handler<void()> onTimeUp);
  void CloseTimer();

 private:
  void Created() override;
  Task<> CountAsync(int seconds, Handler<void()> onTimeUp);
  void Show(int left, int total);

  Ref<Image> imgClock;  // fills up
  Ref<Text> txtTimeLeft;
  Ref<Object> panel;
  InjectedIfBound<net::SystemStatus> _status;
  InjectedIfBound<slots::AutoSpinManager> _autoSpin;
  Task<> _counting;

  BOOST_DESCRIBE_CLASS(CountDownClock, (Component), (), (),
                       (imgClock, txtTimeLeft, panel, _status, _autoSpin))
};

class FreeSpinIndicatorView;

// A count of the free spins that are left, for a title that wants one beside that of the bars.
class FreeSpinIndicator : public Scoped {
 public:
  int FreeLeft() const { return _freeLeft; }
  void SetFreeLeft(int value);
  void Show();
  void Hide();

  Ref<FreeSpinIndicatorView> View;  // the one that was created last; there may be none

 private:
  int _freeLeft = 0;
};

class FreeSpinIndicatorView : public Component {
 public:
  void Show() { _container->SetActive(true); }
  void Hide() { _container->SetActive(false); }
  void SetFreeLeft(int value) { _freeLeft->SetText(std::to_string(value)); }

 private:
  void Created() override;

  Ref<Object> _container;
  Ref<Text> _freeLeft;
  Injected<FreeSpinIndicator> _indicator;

  BOOST_DESCRIBE_CLASS(FreeSpinIndicatorView, (Component), (), (), (_container, _freeLeft, _indicator))
};

// Shows the boost for a few seconds when it changes, and an effect for each whole multiple.
class MagicReelBoostNotify : public Component {
 private:
  void Started() override;
  Task<> ShowAsync(double boost);

  Ref<Object> panel;
  std::vector<Ref<Object>> TopReelFlags, BottomReelFlags;  // each is seen while its effect isn't
  std::vector<Ref<Object>> topEffect;
  Ref<Text> txtBoost;
  float MaxShowTime = 5;  // seconds
  Injected<slots::GameDataSource> _gameDataSource;
  Task<> _showing;

  BOOST_DESCRIBE_CLASS(MagicReelBoostNotify, (Component), (), (),
                       (panel, TopReelFlags, BottomReelFlags, topEffect, txtBoost, MaxShowTime,
                        _gameDataSource))
};

// Writes on a symbol what it is worth: "coin&50" is 50 times the bet, and "coin&MINI" says MINI.
class AwardCaculator : public Component {
 private:
  void Enabled() override;

  InjectedIfBound<slots::GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(AwardCaculator, (Component), (), (), (_gameDataSource))
};

}  // namespace tidewheel::legacy
