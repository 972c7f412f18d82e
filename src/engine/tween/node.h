#pragma once

#include <algorithm>
#include <limits>
#include <memory>
#include <vector>

#include "engine/tween/tween.h"

namespace tidewheel {

// A tween as the engine keeps it. What drives it, the set of all tweens or the sequence that it is in, has it
// begin and gives it time.
//
// Any callback, setter or awaiting task may change any tween, also the one that runs it: what was known
// before such a call is asked anew after it. The memory of what is gone lasts until the outermost call has
// returned.
class TweenNode : public Tracked {
 public:
  enum class State : uint8_t { Fresh, Playing, Ended, Gone };
  static constexpr double forever = std::numeric_limits<double>::infinity();
  static constexpr double longest = 1e9;
  // Sums of frame times that fall short of a length by less than this have reached it.
  static constexpr double rounding = 1e-6;

  // Lengths are worked out, perhaps by a division by zero.
  static double Bounded(double seconds) { return std::min(std::max(0.0, seconds), longest); }

  static void* operator new(size_t size) { return TakeSmall(size); }
  static void operator delete(void* memory, size_t size) { GiveSmall(memory, size); }

  State GetState() const { return _state; }
  bool IsActive() const { return _state == State::Fresh || _state == State::Playing; }
  const TweenNode* Root() const { return _parent ? _parent->Root() : this; }
  virtual bool IsEndless() const { return rounds < 0; }
  // Of all rounds, in the time of what drives it.
  double Length() const { return IsEndless() ? longest : Bounded(RoundLength() * rounds / speed); }

  // Starts from the beginning, or goes back from the end.
  void Begin(bool backward);
  void Go(double seconds);
  // The time until it has something to tell others: a callback, or its end.
  double NextEvent();
  // Puts the values to where they are before the first round, or after the last one.
  virtual void Place(bool atEnd) = 0;

  void Pause();
  void Play();
  void Restart();
  void Complete(Callbacks skipped);
  void Kill();

  void SetEase(Ease ease) { _ease = ease; }
  void SetEase(std::function<double(double)> function) {
    Rare().curve = std::move(function);
    _ease = curve;
  }
  void SetTag(const TweenTag& tag) { Rare().tag = tag; }
  void OnComplete(Handler<void()> run) { Rare().completed.push_back(std::move(run)); }
  void OnKill(Handler<void()> run) { Rare().killed.push_back(std::move(run)); }
  void AddWait(TweenWait& wait) { Rare().waits.Add(wait); }

  bool HasTag(const TweenTag& tag) const { return _rare && !tag.IsEmpty() && _rare->tag == tag; }
  virtual bool WritesTo(const TweenTarget&) const { return false; }
  // Whatever it did from now on, nobody would notice.
  virtual bool IsIdle() const;
  // This one and all that it is made of.
  virtual void Collect(std::vector<TweenNode*>& all) { all.push_back(this); }

  LoopKind loopKind = LoopKind::Restart;
  bool isOnRealTime = false;
  bool isKept = false;
  int rounds = 1;
  double speed = 1;

 protected:
  explicit TweenNode(Ease ease) : _ease(ease) {}

  virtual double RoundLength() const = 0;
  virtual void OnBegin() = 0;
  virtual void OnGo(double seconds) = 0;
  virtual double OnNextEvent() = 0;
  // Only the end counts from here on: nothing pauses, and what repeats is in its last round.
  virtual void Hurry(Callbacks skipped);
  virtual void KillSteps() {}

  void End();
  bool IsLinear() const { return _ease == Ease::Linear; }
  double Eased(double time) const {
    return _ease == curve ? _rare->curve(time) : tidewheel::Eased(_ease, time);
  }
  const Scope& GetScope() const { return *_scope; }
  bool IsSilent() const { return _parent && _parent->_skipped == Callbacks::Skip; }

  State _state = State::Fresh;
  bool _isPaused = false;
  bool _isBackward = false;
  bool _isHurried = false;
  Callbacks _skipped = Callbacks::Run;  // what becomes of the callbacks in it

 private:
  friend class SequenceNode;
  friend class Tweens;

  static constexpr Ease curve{255};  // the one in the rarities

  // What most tweens do without.
  struct Rarities {
    TweenTag tag;
    std::function<double(double)> curve;
    std::vector<Handler<void()>> completed, killed;
    List<TweenWait> waits;
  };
  Rarities& Rare() {
    if (!_rare) _rare = std::make_unique<Rarities>();
    return *_rare;
  }
  double Speed() const { return _isHurried && speed == 0 ? 1 : speed; }

  Ease _ease;
  uint32_t _place = 0;      // in the set of all tweens
  int64_t _firstFrame = 0;  // plays from this one on
  TweenNode* _parent = nullptr;
  ScopeRef _scope;
  std::unique_ptr<Rarities> _rare;
};

}  // namespace tidewheel
