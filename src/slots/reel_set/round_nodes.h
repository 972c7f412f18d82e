#pragma once

#include "engine/inject/injected.h"
#include "slots/framework/game_data_source.h"
#include "slots/reel_set/single_slots.h"

// Cascades: a win falls away, and what falls into its place may win in the next round.
namespace tidewheel::slots {

// How many rounds a spin has won. Titles derive from it, and give it a look.
class RoundIndicator : public Component {
 public:
  virtual void Render(int delta) {}
  virtual void Set(int round) {}
  virtual void Reset() {}

  BOOST_DESCRIBE_CLASS(RoundIndicator, (Component), (), (), ())
};

// One that keeps the count, so that a title has only to show it.
class CountingRoundIndicator : public RoundIndicator {
 public:
  void Render(int delta) final { Set(_round + delta); }
  void Set(int round) final { Show(_round = round); }
  void Reset() final { Set(0); }

 private:
  virtual void Show(int round) = 0;

  int _round = 0;

  BOOST_DESCRIBE_CLASS(CountingRoundIndicator, (RoundIndicator), (), (), ())
};

// Resets the indicator; for a bought re-spin, sets it to the rounds already played. It stops no effects: the
// plain node stands beside it.
class SingleSlotsResetRoundIndicatorRenderNode : public SingleSlotsBeforeSpinRenderNode {
 public:
  RenderTaskRef Render(SingleSlots& slots, const Json& data) override;

 private:
  Ref<RoundIndicator> roundIndicator;
  InjectedIfBound<GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(SingleSlotsResetRoundIndicatorRenderNode, (SingleSlotsBeforeSpinRenderNode), (), (),
                       (roundIndicator, _gameDataSource))
};

// Plays "rounds", on reels that rest; it can't be hurried. In each, the cells and symbols of its "lines"
// render "winning" for 1 s, while the meter runs on by its "pay" times the bet; the cells render "dropping"
// for 0.3 s; then the symbols go, and those above them have 0.5 s to fall.
class SingleSlotsRoundWinningRenderNode : public SingleSlotsResultRenderNode {
 public:
  RenderTaskRef Render(SingleSlots& slots, const Json& data) override;

 private:
  void AppendRound(const TweenSequence& sequence, SingleSlots& slots, const Json& round);

  Ref<RoundIndicator> roundIndicator;
  InjectedIfBound<GameDataSource> _gameDataSource;

  BOOST_DESCRIBE_CLASS(SingleSlotsRoundWinningRenderNode, (SingleSlotsResultRenderNode), (), (),
                       (roundIndicator, _gameDataSource))
};

}  // namespace tidewheel::slots
