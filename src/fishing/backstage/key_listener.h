#pragma once

#include <functional>

#include "engine/object/object.h"
#include "engine/stream/subscription.h"
#include "fishing/base/defines.h"

namespace tidewheel::fishing {

// Base of the pages and controls that take the operator's keys, which they do while they are shown.
class KeyListener : public Component {
 protected:
  virtual void Shown() {}
  virtual void Hidden() {}
  virtual void Pressed(YorInputKey key) = 0;
  virtual void Released(YorInputKey key) {}

 private:
  void Enabled() final;
  void Disabled() final;

  Subscription _keys;

  BOOST_DESCRIBE_CLASS(KeyListener, (Component), (), (), ())
};

// -1 for Up and 1 for Down; the same for Left and Right. 0 for other keys.
int StepDown(YorInputKey key);
int StepRight(YorInputKey key);

void PlayKeySound();

// What a held key does: a step with the key sound after the first pause, if any, and again after each
// interval. It takes the place of what the owner repeated before, and ends when he is hidden.
void StartRepeating(Component& owner, float interval, std::function<void()> step, float firstPause = 0);
void StopRepeating(Component& owner);

}  // namespace tidewheel::fishing
