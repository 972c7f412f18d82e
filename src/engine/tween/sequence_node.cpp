/*
 * Plays steps along a clock. Add gives each step its start, end, rank and group; BeginRound sorts
 * their indices into _order, where _running and _next mark how far the round has come. OnGo cuts
 * its seconds into slices that reach to the next event at most, and before each slice BeginDue
 * begins what is due. When a round is over, NextRound starts another or ends the sequence. As
 * callbacks may pause, end or drive this same sequence, OnGo and BeginDue ask IsMine before they
 * go on.
 */
#include "engine/tween/sequence_node.h"

#include <algorithm>
#include <numeric>

namespace tidewheel {

void SequenceNode::Add(std::unique_ptr<TweenNode> node, StepPlace place, double seconds) {
  node->_parent = this;
  node->_state = State::Fresh;
  node->_isPaused = false;
  double length = node->Length();
  double start = place == StepPlace::After    ? _length
                 : place == StepPlace::Beside ? _lastStart
                                              : Bounded(seconds);
  // With 1 second put before it, a step from 0 to 2 moves to 1 to 3. While playing, nothing is
  // moved, since the clock is already under way along these starts.
  if (place == StepPlace::Before && _state != State::Playing) {
    for (Step& step : _steps) step.start += length, step.end += length;
    _length += length;
  }
  if (place != StepPlace::Beside) ++_groups;
  // Ranks settle equal starts: two appended steps get 1 and 2, one put before them -1, the next
  // before that -2.
  int rank = place == StepPlace::Before ? --_firstRank : ++_lastRank;
  _steps.push_back({std::move(node), start, start + length, rank, _groups});
  _length = std::max(_length, start + length);
  _lastStart = start;
  if (_state == State::Playing) {
    // Only the part still to come is searched, so that a step whose start has passed already still
    // gets its turn.
    auto next = std::upper_bound(_order.begin() + _next, _order.end(), _steps.size() - 1,
                                 [this](size_t a, size_t b) { return ComesBefore(_steps[a], _steps[b]); });
    _order.insert(next, _steps.size() - 1);
  }
}

bool SequenceNode::ComesBefore(const Step& a, const Step& b) const {
  if (StartOf(a) != StartOf(b)) return StartOf(a) < StartOf(b);
  return _goesBack ? a.rank > b.rank : a.rank < b.rank;
}

void SequenceNode::OnBegin() {
  _round = 0;
  _rest = 0;
  BeginRound();
}

void SequenceNode::BeginRound() {
  // Backward through 2 rounds of BackAndForth, the first to play is round 1, and that one runs
  // forward.
  int round = _isBackward ? rounds - 1 - _round : _round;
  _goesBack = _isBackward != (loopKind == LoopKind::BackAndForth && round % 2 == 1);
  _roundLength = _length;
  _order.resize(_steps.size());
  std::iota(_order.begin(), _order.end(), 0);
  std::sort(_order.begin(), _order.end(),
            [this](size_t a, size_t b) { return ComesBefore(_steps[a], _steps[b]); });
  _running = _next = 0;
  _clock = _reached = _lasted = _given = 0;
}

void SequenceNode::OnGo(double seconds) {
  if (rounds == 0 || IsEmpty()) return End();
  if (_rest > 0) {
    double rest = std::min(_rest, seconds);
    _rest -= rest;
    seconds -= rest;
    if (_rest > rounding) return;
    _rest = 0;
  }
  const uint32_t turn = ++_turn;
  seconds = Bent(seconds);
  while (BeginDue(turn)) {
    if (_next == _order.size() && !HasRunning() && _clock >= _roundLength - rounding) {
      if (!NextRound()) return;
      continue;
    }
    double until = UntilNextEvent(), slice = std::min(seconds, until);
    if ((seconds <= 0 && until > 0) || slice == forever) return;
    seconds -= slice;
    _lasted += slice;
    // The clock stops at the next start, so that a step that is held back keeps its distance to
    // those after it.
    _clock = std::max(_clock, std::min(_clock + slice, NextStart()));
    for (size_t i = _running; i < _next; ++i) {
      _steps[_order[i]].node->Go(slice);
      if (!IsMine(turn)) return;
    }
  }
}

bool SequenceNode::BeginDue(uint32_t turn) {
  while (IsMine(turn)) {
    // The time of steps that ended before it was over is not waited for.
    if (!HasRunning()) _clock = std::max(_clock, std::min(_reached, NextStart()));
    if (_next == _order.size() || NextStart() > _clock + rounding || IsHeldBack()) return true;
    const Step& step = _steps[_order[_next]];
    // Counted before it begins, so that a callback that has the sequence go on does not begin it a
    // second time.
    ++_next;
    _reached = std::max(_reached, EndOf(step));
    TweenNode& node = *step.node;
    if (node.GetState() == State::Gone) continue;
    node.Begin(_goesBack);
    node.Go(0);
  }
  return false;
}

bool SequenceNode::HasRunning() {
  while (_running < _next && _steps[_order[_running]].node->GetState() != State::Playing) ++_running;
  return _running < _next;
}

double SequenceNode::NextStart() const {
  return _next < _order.size() ? StartOf(_steps[_order[_next]]) : _roundLength;
}

bool SequenceNode::IsHeldBack() const {
  const Step& next = _steps[_order[_next]];
  return std::any_of(_order.begin() + _running, _order.begin() + _next, [&](uint32_t i) {
    const Step& step = _steps[i];
    // A step that ends at 2 holds back one that starts at 2, but not one that was inserted at 1.
    return step.node->GetState() == State::Playing && step.group != next.group &&
           EndOf(step) <= StartOf(next) + rounding;
  });
}

double SequenceNode::UntilNextEvent() {
  double until = forever;
  for (size_t i = _running; i < _next; ++i) {
    TweenNode& node = *_steps[_order[i]].node;
    if (node.GetState() == State::Playing) until = std::min(until, node.NextEvent());
  }
  // For a step that is held back the distance may be 0 already, and slices of 0 seconds would keep
  // OnGo turning without end.
  if (_next < _order.size() ? IsHeldBack() : HasRunning()) return until;
  return std::min(until, std::max(0.0, NextStart() - _clock));
}

bool SequenceNode::NextRound() {
  ++_round;
  if (_isHurried || _round == rounds) {
    bool endsAtStart = _isBackward || (loopKind == LoopKind::BackAndForth && rounds % 2 == 0);
    // Completed in the first of 2 rounds of BackAndForth, the steps stand at their end, though the
    // whole ends at the start.
    if (_goesBack != endsAtStart) PlaceSteps(!endsAtStart);
    if (_state == State::Playing) End();
    return false;
  }
  // What takes no time is repeated once a frame.
  constexpr double frame = 1.0 / 60;
  // Without this rest, endless rounds of callbacks alone would never let OnGo return.
  if (_lasted == 0) _rest = frame;
  if (loopKind == LoopKind::Restart) PlaceSteps(_isBackward);
  BeginRound();
  return _rest == 0;
}

void SequenceNode::Place(bool atEnd) {
  PlaceSteps(atEnd && !(loopKind == LoopKind::BackAndForth && rounds % 2 == 0));
}

// In the order in which they would get there.
void SequenceNode::PlaceSteps(bool atEnd) {
  for (size_t i = 0; i < _order.size(); ++i) {
    // On the way to the start, steps are placed last to first, so that of two on one target the
    // earlier has the final word.
    _steps[_order[atEnd != _goesBack ? i : _order.size() - 1 - i]].node->Place(atEnd);
  }
}

// With a round of 2 seconds and a curve that squares, the first second given becomes 0.5 and the
// next 1.5. Where a curve swings back the result is 0, so steps never get negative time.
double SequenceNode::Bent(double seconds) {
  if (IsLinear() || _isHurried || _roundLength >= longest) return seconds;
  auto clock = [this](double time) {
    if (time >= _roundLength) return time;
    double part = time / _roundLength;
    return _roundLength * (_goesBack ? 1 - Eased(1 - part) : Eased(part));
  };
  double before = clock(_given);
  _given += seconds;
  return std::max(0.0, clock(_given) - before);
}

double SequenceNode::OnNextEvent() {
  if (_rest > 0) return _rest;
  if (!IsLinear() && !_isHurried && _given < _roundLength - rounding) return _roundLength - _given;
  return UntilNextEvent();
}

void SequenceNode::Hurry(Callbacks skipped) {
  TweenNode::Hurry(skipped);
  _rest = 0;
  for (size_t i = _running; i < _next; ++i) _steps[_order[i]].node->Hurry(skipped);
}

void SequenceNode::KillSteps() {
  for (size_t i = 0; i < _steps.size(); ++i) _steps[i].node->Kill();
}

bool SequenceNode::IsEmpty() const {
  return std::all_of(_steps.begin(), _steps.end(),
                     [](const Step& step) { return step.node->GetState() == State::Gone; });
}

bool SequenceNode::IsEndless() const {
  return !IsEmpty() && (rounds < 0 || std::any_of(_steps.begin(), _steps.end(), [](const Step& step) {
                          return step.node->GetState() != State::Gone && step.node->IsEndless();
                        }));
}

bool SequenceNode::IsIdle() const {
  return TweenNode::IsIdle() && std::all_of(_steps.begin(), _steps.end(), [](const Step& step) {
           return step.node->GetState() == State::Gone || step.node->IsIdle();
         });
}

void SequenceNode::Collect(std::vector<TweenNode*>& all) {
  TweenNode::Collect(all);
  for (Step& step : _steps) step.node->Collect(all);
}

}  // namespace tidewheel
