/*
 * Builds sequences out of steps. MakeSequence puts an empty node into the set of all tweens and
 * returns a handle on it; Append, Join, Prepend, Insert and Wait then hand steps to that node. A
 * tween that is added leaves the set and belongs to the sequence from then on, while a callback or
 * an interval becomes a new node.
 */
#include "engine/tween/sequence.h"

#include "engine/tween/sequence_node.h"
#include "engine/tween/timed_node.h"
#include "engine/tween/tweens.h"

namespace tidewheel {
namespace {

class CallbackNode final : public TweenNode {
 public:
  explicit CallbackNode(Handler<void()> run) : TweenNode(Ease::Linear), _run(std::move(run)) {}

  bool IsIdle() const override { return _run.IsOver(); }
  void Place(bool atEnd) override {}

 protected:
  double RoundLength() const override { return 0; }
  void OnBegin() override {}
  void OnGo(double seconds) override {
    // Ended before the callback runs: one that has the sequence go on would otherwise find this
    // step still playing and run it again.
    End();
    if (!IsSilent()) _run().Forget();
  }
  double OnNextEvent() override { return 0; }

 private:
  Handler<void()> _run;
};

}  // namespace

TweenSequence::TweenSequence(SequenceNode& node) : Tween(node) {}

TweenSequence MakeSequence() {
  auto node = std::make_unique<SequenceNode>();
  TweenSequence sequence(*node);
  Tweens::Get().Add(std::move(node));
  return sequence;
}

TweenSequence TweenSequence::Add(const Tween& step, StepPlace place, double seconds) const {
  auto* sequence = static_cast<SequenceNode*>(Node(*this));
  TweenNode* node = Node(step);
  // Left out are a step that already sits in a sequence, and one that holds this sequence or is
  // it, as in s.Append(s), which would close a circle.
  if (sequence && node && node->Root() == node && sequence->Root() != node) {
    sequence->Add(Tweens::Get().Take(*node), place, seconds);
  }
  return *this;
}

TweenSequence TweenSequence::Add(Handler<void()> callback, StepPlace place, double seconds) const {
  auto* sequence = static_cast<SequenceNode*>(Node(*this));
  if (sequence && callback)
    sequence->Add(std::make_unique<CallbackNode>(std::move(callback)), place, seconds);
  return *this;
}

TweenSequence TweenSequence::Append(const Tween& step) const { return Add(step, StepPlace::After); }
TweenSequence TweenSequence::Append(Handler<void()> run) const {
  return Add(std::move(run), StepPlace::After);
}
TweenSequence TweenSequence::Join(const Tween& step) const { return Add(step, StepPlace::Beside); }
TweenSequence TweenSequence::Join(Handler<void()> run) const {
  return Add(std::move(run), StepPlace::Beside);
}
TweenSequence TweenSequence::Prepend(const Tween& step) const { return Add(step, StepPlace::Before); }
TweenSequence TweenSequence::Prepend(Handler<void()> run) const {
  return Add(std::move(run), StepPlace::Before);
}
TweenSequence TweenSequence::Insert(double seconds, const Tween& step) const {
  return Add(step, StepPlace::At, seconds);
}
TweenSequence TweenSequence::Insert(double seconds, Handler<void()> run) const {
  return Add(std::move(run), StepPlace::At, seconds);
}

TweenSequence TweenSequence::Wait(double seconds) const {
  if (auto* sequence = static_cast<SequenceNode*>(Node(*this))) {
    // Without a target it writes nothing and only takes time.
    sequence->Add(std::make_unique<TimedNode>(seconds), StepPlace::After);
  }
  return *this;
}

}  // namespace tidewheel
