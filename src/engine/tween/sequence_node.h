#pragma once

#include "engine/tween/node.h"

namespace tidewheel {

enum class StepPlace : uint8_t { After, Beside, Before, At };

// The steps of a sequence, each with the time at which it is to begin if all before it keep theirs.
class SequenceNode : public TweenNode {
 public:
  SequenceNode() : TweenNode(Ease::Linear) {}

  void Add(std::unique_ptr<TweenNode> step, StepPlace place, double seconds = 0);

  bool IsEndless() const override;
  bool IsIdle() const override;
  void Place(bool atEnd) override;
  void Collect(std::vector<TweenNode*>& all) override;

 protected:
  double RoundLength() const override { return _length; }
  void OnBegin() override;
  void OnGo(double seconds) override;
  double OnNextEvent() override;
  void Hurry(Callbacks skipped) override;
  void KillSteps() override;

 private:
  struct Step {
    std::unique_ptr<TweenNode> node;
    double start, end;
    int rank;   // among steps that start together
    int group;  // those that were joined don't wait for one another
  };

  bool IsEmpty() const;  // or all of it is gone
  void BeginRound();
  bool NextRound();              // false when there is none yet, or none any more
  bool BeginDue(uint32_t turn);  // false when it is no longer this caller's turn
  // A callback may have paused or ended this sequence, or had it go on by itself.
  bool IsMine(uint32_t turn) const { return _turn == turn && _state == State::Playing && !_isPaused; }
  void PlaceSteps(bool atEnd);

  double StartOf(const Step& step) const { return _goesBack ? _roundLength - step.end : step.start; }
  double EndOf(const Step& step) const { return _goesBack ? _roundLength - step.start : step.end; }
  bool ComesBefore(const Step& a, const Step& b) const;
  bool HasRunning();
  double NextStart() const;  // of the next step, or the end of the round
  bool IsHeldBack() const;   // the next step: by one that should have ended before it
  double UntilNextEvent();
  double Bent(double seconds);

  std::vector<Step> _steps;  // as they were added
  double _length = 0;
  double _lastStart = 0;
  int _lastRank = 0, _firstRank = 0, _groups = 0;

  // The round under way. Its steps in their order: first those that have ended, then those of which some
  // still run, then those to come.
  std::vector<uint32_t> _order;
  size_t _running = 0, _next = 0;
  int _round = 0;
  bool _goesBack = false;
  double _roundLength = 0;
  double _clock = 0;    // in the time of the steps' starts
  double _reached = 0;  // the latest end among the steps that have begun
  double _lasted = 0;   // the time that the round really took
  double _given = 0;    // the time that it was given, before the ease
  double _rest = 0;     // until the round begins
  uint32_t _turn = 0;   // counts those who had it go on; the latest does
};

}  // namespace tidewheel
