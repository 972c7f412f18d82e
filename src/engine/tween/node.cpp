/*
 * Moves a tween through its states, from Fresh over Playing to Ended or Gone. Whatever drives it
 * calls Begin and then Go, which hand on to the hooks of the derived node; that node calls End
 * when its time is up. End and Kill set the state before they run handlers and resume waits, so
 * that these find the tween as it now is.
 */
#include "engine/tween/node.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/tween/tweens.h"

namespace tidewheel {
namespace {

// Those that are added meanwhile wait for the next time.
void RunAll(const std::vector<Handler<void()>>& handlers) {
  for (size_t i = 0, count = handlers.size(); i < count; ++i) {
    // Copied, since a handler that adds another may reallocate the vector while it runs.
    Handler<void()> run = handlers[i];
    run().Forget();
  }
}

}  // namespace

void TweenNode::Begin(bool backward) {
  _state = State::Playing;
  _isBackward = backward;
  _isHurried = _parent && _parent->_isHurried;
  _skipped = _parent ? _parent->_skipped : Callbacks::Run;
  OnBegin();
}

void TweenNode::Go(double seconds) {
  if (_state == State::Playing && !_isPaused) OnGo(seconds * Speed());
}

// OnNextEvent counts in the tween's own time: 3 seconds at speed 2 are 1.5 for its driver.
double TweenNode::NextEvent() { return _isPaused || Speed() == 0 ? forever : OnNextEvent() / Speed(); }

void TweenNode::Pause() {
  if (!_isHurried) _isPaused = true;
}

void TweenNode::Play() {
  if (!std::exchange(_isPaused, false)) return;
  if (_state == State::Fresh && !_parent) Tweens::Get().Start(*this);
}

void TweenNode::Restart() {
  if (_parent || _state == State::Gone || (_state == State::Ended && !isKept)) return;
  _state = State::Fresh;
  _isPaused = false;
  Place(false);
  if (_state == State::Fresh && !_parent) Tweens::Get().Start(*this);
}

void TweenNode::Complete(Callbacks skipped) {
  if (!IsActive() || IsEndless()) return;
  if (_state == State::Fresh) {
    if (_parent) return;  // its turn is still to come
    Begin(false);
  }
  // Hurry comes first: it lifts the pause and has a speed of 0 count as 1, since forever times 0
  // is not a number.
  Hurry(skipped);
  Go(forever);
}

void TweenNode::Hurry(Callbacks skipped) {
  _isHurried = true;
  _isPaused = false;
  _skipped = skipped;
}

void TweenNode::End() {
  _state = State::Ended;
  if (_rare) {
    List<TweenWait> waits;
    // Taken before the handlers run, so that a wait begun by one that restarts the tween is left
    // for the next end.
    waits.Take(_rare->waits);
    if (!IsSilent()) RunAll(_rare->completed);
    while (TweenWait* wait = waits.First()) wait->Resume();
  }
  if (_state == State::Ended && !_parent && !isKept) Tweens::Get().Remove(*this);
}

void TweenNode::Kill() {
  if (_state == State::Gone) return;
  // A kept tween that has ended already goes without its kill handlers.
  bool wasActive = IsActive();
  _state = State::Gone;
  KillSteps();
  if (_rare) {
    if (wasActive) RunAll(_rare->killed);
    while (TweenWait* wait = _rare->waits.First()) wait->Resume();
  }
  if (!_parent) Tweens::Get().Remove(*this);
}

bool TweenNode::IsIdle() const {
  if (!_rare) return true;
  auto areOver = [](const std::vector<Handler<void()>>& handlers) {
    return std::all_of(handlers.begin(), handlers.end(), std::mem_fn(&Handler<void()>::IsOver));
  };
  return areOver(_rare->completed) && areOver(_rare->killed) && _rare->waits.IsEmpty();
}

}  // namespace tidewheel
