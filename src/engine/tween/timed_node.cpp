/*
 * Turns the time given into rounds done, and these into a way from 0 to 1 that is eased and
 * written. The start is read once and kept for later rounds and restarts. When the target is gone,
 * time goes on and nothing is written.
 */
#include "engine/tween/timed_node.h"

#include <cmath>

#include "engine/task/guard.h"

namespace tidewheel {

// What fails once is not asked again; its time goes on.
template <class Run>
void TimedNode::Guarded(Run run) {
  if (_target.IsGone()) return;
  try {
    run();
  } catch (...) {
    LogFailure(GetScope().Name(), "a tween's value");
    _target = {};
  }
}

void TimedNode::OnBegin() {
  _elapsed = 0;
  if (_hasStart) return;
  Guarded([this] {
    ReadStart();
    _hasStart = true;
  });
}

void TimedNode::OnGo(double seconds) {
  _elapsed += seconds;
  double total = Total();
  bool ends = _elapsed >= total - rounding;
  if (ends) {
    _elapsed = total;
    // Set before Show, so that a setter that kills or restarts the tween is noticed below.
    _state = State::Ended;
  }
  double done = ends ? Rounds() : _elapsed / _seconds;
  Show(_isBackward ? Rounds() - done : done);
  if (ends && _state == State::Ended) End();
}

void TimedNode::Place(bool atEnd) { Show(atEnd ? Rounds() : 0); }

void TimedNode::Show(double done) {
  if (!_hasStart || rounds == 0) return;
  double way = done;
  if (rounds != 1) {
    // After the last of 2 rounds, done is 2: that is round 1 at way 1, not round 2 at way 0.
    double round = done == Rounds() && done > 0 ? done - 1 : std::floor(done);
    way -= round;
    if (loopKind == LoopKind::BackAndForth && std::fmod(round, 2) == 1) way = 1 - way;
  }
  Guarded([&] { Write(Eased(way)); });
}

}  // namespace tidewheel
