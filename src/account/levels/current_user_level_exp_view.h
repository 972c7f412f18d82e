#pragma once

#include "account/levels/current_user_level_exp.h"
#include "engine/controls/slider.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

// The player's level, and a bar of how far he is on the way to the next. After each gain, the percentage
// shows in place of the level for a moment.
class CurrentUserLevelExpView : public Component {
 private:
  void Created() override;
  void ShowExp(float fraction);

  Ref<Slider> expProgress;  // from 0 to 1
  Ref<Text> expProgressText, level;
  Injected<CurrentUserLevelExp> _levelExp;

  bool _isShown = false;  // what he had when this view came is no gain
  Tween _gain;

  BOOST_DESCRIBE_CLASS(CurrentUserLevelExpView, (Component), (), (),
                       (expProgress, expProgressText, level, _levelExp))
};

}  // namespace tidewheel::account
