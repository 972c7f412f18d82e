/*
 * Plays the clips of a state machine on the object and its children. Each frame Advance moves the
 * time within the state, writes the values, calls the events passed and then takes the changes
 * whose conditions hold. Bind, run on first need, finds what the clips move and gives each such
 * member one place in _moved; the track lists of all states share these indexes. The conditions
 * read _values, which SetValue and SetTrigger change.
 */
#include "engine/animate/animator.h"

#include "engine/base/log.h"

namespace tidewheel {
namespace {

constexpr size_t none = -1;
constexpr int mostChanges = 10;  // in one frame: states may lead to each other in a circle

Numbers Mix(const Numbers& from, const Numbers& to, float part) {
  Numbers mixed;
  for (size_t i = 0; i < mixed.size(); ++i) mixed[i] = Lerp(from[i], to[i], part);
  return mixed;
}

}  // namespace

void Animator::Enabled() {
  if (states.empty()) return;
  if (!_hasBegun) Enter(_state, 0);
  _step = Loop::Get().Add(Phase::Animators, [this] {
    // The frame in which a state begins shows its first moment; time passes from the next one on.
    if (_begun != Time::Frame()) Advance(Time::Delta());
  });
}

void Animator::Disabled() {
  _step.reset();
  // With IsOn() false, the state, its time and the values are kept, and Enabled goes on from
  // there. Otherwise the next start is from the first state.
  if (!IsOn()) return;
  _state = 0;
  _hasBegun = false;
  SetFirstValues();
}

void Animator::Bind() {
  if (!_tracks.empty()) return;
  _tracks.resize(states.size());
  for (size_t i = 0; i < states.size(); ++i) Bind(states[i].second, _tracks[i]);
  // Lists made early are shorter than _moved is now. Null entries fill them up, so that each index
  // works for each state.
  for (auto& tracks : _tracks) tracks.resize(_moved.size());
  SetFirstValues();
}

void Animator::Bind(const AnimatorState& state, std::vector<const ClipTrack*>& tracks) {
  if (!state.clip) return;
  for (const auto& [path, members] : state.clip->tracks) {
    Object* object = path == "." ? &GetObject() : GetObject().FindChild(path);
    if (!object) LogWarning(LogName(), "a clip moves \"{}\", which is not there", path);
    if (!object) continue;
    for (const auto& [member, track] : members) {
      try {
        ClipTarget target(*object, member);
        if (track.Size() > target.Size())
          throw std::runtime_error(member + " has fewer numbers than the clip");
        size_t place = std::ranges::find(_moved, target, &Moved::target) - _moved.begin();
        // Read before this animator writes to it: the value that PutBack restores and that states
        // without a track for it show.
        if (place == _moved.size()) _moved.push_back({target, target.Read()});
        tracks.resize(_moved.size());
        tracks[place] = &track;
      } catch (const std::runtime_error& failure) {
        LogWarning(LogName(), "a clip can't be played in whole: {}", failure.what());
      }
    }
  }
}

// Makes an entry for each value that a condition or speedBy names, so CanTake may look them up
// without a check. A speedBy value begins at 1, which leaves the speed as it is; the entries in
// values come last and win.
void Animator::SetFirstValues() {
  _values.clear();
  auto ask = [this](const std::vector<AnimatorChange>& changes) {
    for (const AnimatorChange& change : changes) {
      for (const AnimatorCondition& condition : change.when) _values[condition.value];
    }
  };
  ask(fromAny);
  for (const auto& [name, state] : states) {
    ask(state.next);
    if (!state.speedBy.empty()) _values[state.speedBy].number = 1;
  }
  for (const auto& [name, value] : values) _values[name].number = value;
}

void Animator::SetValue(std::string_view name, float value) {
  Bind();
  auto found = _values.find(name);
  if (found == _values.end()) return LogWarning(LogName(), "no state asks for \"{}\"", name);
  found->second = {value};
}

void Animator::SetTrigger(std::string_view name) {
  SetValue(name, 1);
  // SetValue replaces the whole entry, so the mark comes after it.
  if (auto found = _values.find(name); found != _values.end()) found->second.isTrigger = true;
}

size_t Animator::Find(std::string_view state) const {
  for (size_t i = 0; i < states.size(); ++i) {
    if (states[i].first == state) return i;
  }
  return none;
}

float Animator::SpeedOf(const AnimatorState& state) const {
  auto by = _values.find(state.speedBy);
  return state.speed * (by == _values.end() ? 1 : by->second.number);
}

// Leaves out the animator's own speed. A clip of 2 seconds at speed -0.5 takes 4; at speed 0 it
// counts as 2.
double Animator::LengthOf(std::string_view state) const {
  size_t index = Find(state);
  if (index == none || !ClipOf(index)) return 0;
  float own = std::abs(SpeedOf(states[index].second));
  return ClipOf(index)->length / (own > 0 ? own : 1);
}

void Animator::CrossFade(std::string_view state, double seconds) {
  size_t index = Find(state);
  if (index == none) return LogWarning(LogName(), "there is no state \"{}\"", state);
  Enter(index, seconds);
}

void Animator::Enter(size_t state, double seconds) {
  Bind();
  _state = state;
  _hasBegun = true;
  _hasEnded = false;
  _begun = Time::Frame();
  bool isBackwards = SpeedOf(states[state].second) * speed < 0;
  _time = isBackwards && ClipOf(state) ? ClipOf(state)->length : 0;
  _nextEvent = 0;
  _fade = seconds;
  _faded = 0;
  // ValueOf needs the new _state and _time, so this comes after them. The fade starts from what is
  // shown now, even in the middle of another one.
  for (size_t i = 0; seconds > 0 && i < _moved.size(); ++i) {
    Moved& moved = _moved[i];
    if (!moved.target.IsGone()) moved.from = moved.target.ReadNear(ValueOf(i));
  }
  Show(true);
}

void Animator::Evaluate(double seconds) {
  if (states.empty()) return;
  if (!_hasBegun) Enter(_state, 0);
  Advance(seconds);
  if (_hasBegun) Show(true);
}

void Animator::Advance(double seconds) {
  // Kept, because Show clears _fade: the last step of a fade must still write the members that the
  // state doesn't move.
  bool isFading = _fade > 0;
  double before = _time;
  std::vector<const ClipEvent*> events = Move(seconds * speed);
  if (isFading || _time != before) Show(isFading);
  Raise(events);
  // One of them may have hidden it.
  for (int i = 0; i < mostChanges && _hasBegun && Change(); ++i) {
  }
}

// The events that it has come past.
std::vector<const ClipEvent*> Animator::Move(double seconds) {
  std::vector<const ClipEvent*> passed;
  // Without the state's own speed: a fade goes on when that is 0.
  _faded += std::abs(seconds);
  const Clip* clip = ClipOf(_state);
  double step = seconds * SpeedOf(states[_state].second), length = clip ? clip->length : 0;
  if (step == 0) return passed;
  auto pass = [&](double until) {
    while (clip && _nextEvent < clip->events.size() && clip->events[_nextEvent].at <= until)
      passed.push_back(&clip->events[_nextEvent++]);
  };
  _time += step;
  bool repeats = clip && clip->repeats && length > 0, isOver = step > 0 ? _time >= length : _time <= 0;
  _hasEnded = _hasEnded || isOver;
  // A clip of 1 second at 0.9, moved by 0.3, raises what is left up to 1, goes on at 0.2 and
  // raises what is up to there. Backwards, -0.3 becomes 0.7, without events. _hasEnded stays true
  // after the first round.
  if (isOver && repeats) {
    if (step > 0) pass(length);
    _nextEvent = 0;
    _time -= std::floor(_time / length) * length;
  }
  _time = std::clamp(_time, 0., length);
  if (step > 0) pass(_time);
  return passed;
}

// What the state makes of it now.
Numbers Animator::ValueOf(size_t moved) const {
  const auto& [target, before, from] = _moved[moved];
  const ClipTrack* track = _tracks[_state][moved];
  return track ? target.With(track->At(static_cast<float>(_time)), track->Size()) : before;
}

void Animator::Show(bool all) {
  float part = _fade > 0 ? static_cast<float>(std::min(1., _faded / _fade)) : 1;
  if (part == 1) _fade = 0;
  for (size_t i = 0; i < _moved.size(); ++i) {
    const Moved& moved = _moved[i];
    // Outside a fade, members without a track are left alone, so other code can move them.
    if (moved.target.IsGone() || (!_tracks[_state][i] && !all)) continue;
    Numbers value = ValueOf(i);
    moved.target.Write(part < 1 ? Mix(moved.from, value, part) : value);
  }
}

void Animator::PutBack() {
  Bind();
  for (const Moved& moved : _moved) {
    if (!moved.target.IsGone()) moved.target.Write(moved.before);
  }
}

void Animator::Raise(const std::vector<const ClipEvent*>& events) {
  // A called function may destroy the animator, which makes self empty.
  Ref<Animator> self = this;
  for (const ClipEvent* event : events) {
    if (!self) return;
    bool isKnown =
        event->with.IsNone() ? GetObject().Call(event->call) : GetObject().Call(event->call, event->with);
    if (!isKnown) LogWarning(LogName(), "a clip calls {}, which is not there", event->call);
  }
}

bool Animator::CanTake(const AnimatorChange& change) const {
  // A change without conditions waits for the end of the clip, or of its first round.
  if (change.when.empty() && !_hasEnded) return false;
  bool isTriggered = false;
  for (const AnimatorCondition& condition : change.when) {
    const Value& value = _values.find(condition.value)->second;
    if (!condition.Holds(value.number)) return false;
    isTriggered = isTriggered || value.isTrigger;
  }
  size_t to = Find(change.to);
  // What goes on to hold doesn't begin the same state over and over.
  return to != none && (to != _state || isTriggered);
}

bool Animator::Change() {
  // Those from any state go first, and the first that can be taken wins. Its triggers are used up,
  // the others stay set.
  for (const auto* changes : {&fromAny, &states[_state].second.next}) {
    for (const AnimatorChange& change : *changes) {
      if (!CanTake(change)) continue;
      for (const AnimatorCondition& condition : change.when) {
        Value& value = _values.find(condition.value)->second;
        if (value.isTrigger) value = {};
      }
      Enter(Find(change.to), change.seconds);
      return true;
    }
  }
  return false;
}

}  // namespace tidewheel
