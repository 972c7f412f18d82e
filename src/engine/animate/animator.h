#pragma once

#include <map>

#include "engine/animate/animator_state.h"
#include "engine/animate/clip_target.h"
#include "engine/task/loop.h"

namespace tidewheel {

// Plays clips on its object and what lies below: one state at a time, the first of the scene from the moment
// on when it is shown.
//
//   "Animator": {"fromAny": [{"to": "Open", "when": ["open"], "seconds": 0.1}],
//   "states": {"Closed": {}, "Open": {"clip": "box/open", "next": [{"to": "Closed", "when": ["!open"]}]}}}
//
// What the clip of a state doesn't move, but others do, goes back to what it was before any of them played. A
// clip that has ended leaves its objects to others. Switched off, it stays where it is; hidden, it begins
// anew.
class Animator : public Component {
 public:
  // From its start, which shows at once. A state that isn't there changes nothing, and is logged.
  void Play(std::string_view state) { CrossFade(state, 0); }
  // The same, while all that moves comes over from where it is, in so many seconds.
  void CrossFade(std::string_view state, double seconds);
  // Goes on by so much game time now, also when it is switched off. By 0, what was asked for shows at once.
  void Evaluate(double seconds);
  // All that its clips move is as it was before any of them played, until it plays on.
  void PutBack();

  const std::string& State() const { return states.at(_state).first; }
  // Seconds that the current state takes, at its own speed: known as soon as it has been asked for.
  double Length() const { return states.empty() ? 0 : LengthOf(State()); }
  // 0 when there is no such state.
  double LengthOf(std::string_view state) const;

  // For all states: 100 is as good as at its end.
  void SetSpeed(float value) { speed = value; }

  // What the conditions of the scene ask for: whole numbers, others, or true and false. A trigger holds until
  // a change has been taken because of it.
  void SetValue(std::string_view name, float value);
  void SetTrigger(std::string_view name);
  void ResetTrigger(std::string_view name) { SetValue(name, 0); }

 private:
  struct Value {
    float number = 0;
    bool isTrigger = false;
  };
  struct Moved {
    ClipTarget target;
    Numbers before;
    Numbers from{};  // when the cross-fade began
  };

  void Enabled() override;
  void Disabled() override;
  void Bind();
  void Bind(const AnimatorState& state, std::vector<const ClipTrack*>& tracks);
  void SetFirstValues();
  void Enter(size_t state, double seconds);
  void Advance(double seconds);
  std::vector<const ClipEvent*> Move(double seconds);
  Numbers ValueOf(size_t moved) const;
  void Show(bool all);
  void Raise(const std::vector<const ClipEvent*>& events);
  bool Change();
  bool CanTake(const AnimatorChange& change) const;
  size_t Find(std::string_view state) const;
  const Clip* ClipOf(size_t state) const { return states[state].second.clip.get(); }
  float SpeedOf(const AnimatorState& state) const;

  std::vector<std::pair<std::string, AnimatorState>> states;
  std::vector<AnimatorChange> fromAny;
  std::map<std::string, float> values;  // those that don't begin with 0
  float speed = 1;

  std::map<std::string, Value, std::less<>> _values;  // all that the states ask for
  std::vector<Moved> _moved;
  std::vector<std::vector<const ClipTrack*>> _tracks;  // of each state, for each that is moved; some are none

  size_t _state = 0;
  bool _hasBegun = false, _hasEnded = false;  // the state, its clip
  int64_t _begun = 0;                         // in which frame
  double _time = 0;                           // in the clip
  size_t _nextEvent = 0;
  double _fade = 0, _faded = 0;  // seconds of the cross-fade, and how many have gone
  std::unique_ptr<Loop::Step> _step;

  BOOST_DESCRIBE_CLASS(Animator, (Component), (Play, PutBack, SetSpeed, SetTrigger, ResetTrigger), (),
                       (states, fromAny, values, speed))
};

}  // namespace tidewheel
