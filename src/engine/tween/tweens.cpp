/*
 * Keeps the game's tweens in one list and moves them on once a frame. Run first closes the holes,
 * then moves on those that are due, then looks for abandoned ones. A tween's `_place` is its index
 * in the list, so taking one out leaves a null behind and shifts nothing. While a Call is held,
 * removed tweens wait in `_gone`, and pointers to them stay good until the outermost one ends.
 */
#include "engine/tween/tweens.h"

#include <functional>
#include <stdexcept>
#include <utility>

#include "engine/tween/node.h"

namespace tidewheel {
namespace {

Tweens* running = nullptr;

}  // namespace

Tweens::Tweens(Loop& loop) : _step(loop.Add(Phase::Tweens, [this] { Run(); })) { running = this; }
Tweens::~Tweens() { running = nullptr; }

Tweens& Tweens::Get() {
  if (!running) throw std::logic_error("no set of tweens is there");
  return *running;
}

Tweens::Call::~Call() {
  // Destroying a tween may remove further ones. So each round moves the list out before clearing
  // it, and goes on until nothing new has come.
  if (--_tweens._calls > 0) return;
  while (!_tweens._gone.empty()) std::exchange(_tweens._gone, {}).clear();
}

Tween Tweens::Add(std::unique_ptr<TweenNode> tween) {
  tween->_place = static_cast<uint32_t>(_tweens.size());
  tween->_firstFrame = Time::Frame() + 1;
  _tweens.push_back(std::move(tween));
  return Tween(*_tweens.back());
}

std::unique_ptr<TweenNode> Tweens::Take(TweenNode& tween) {
  ++_holes;
  return std::move(_tweens[tween._place]);
}

void Tweens::Remove(TweenNode& tween) {
  tween._state = TweenNode::State::Gone;
  _gone.push_back(Take(tween));
}

void Tweens::Start(TweenNode& tween) { Add(Take(tween)); }

void Tweens::Run() {
  Call call;
  if (_holes > 0) {
    std::erase(_tweens, nullptr);
    for (uint32_t i = 0; i < _tweens.size(); ++i) _tweens[i]->_place = i;
    _holes = 0;
  }
  const int64_t frame = Time::Frame();
  const double game = Time::Delta(), real = Time::RealDelta();
  // The count is taken beforehand, so what is added meanwhile is not visited. An index is used
  // because adding may move the list's storage.
  for (size_t i = 0, count = _tweens.size(); i < count; ++i) {
    TweenNode* tween = _tweens[i].get();
    if (!tween || tween->_isPaused || !tween->IsActive() || tween->_firstFrame > frame) continue;
    double seconds = tween->isOnRealTime ? real : game;
    // A fresh tween that gets no time does not begin yet either.
    if (seconds <= 0) continue;
    if (tween->_state == TweenNode::State::Fresh) tween->Begin(false);
    tween->Go(seconds);
  }
  KillAbandoned();
}

// What would never end by itself, though nobody can see or hear of it any more. A few are looked at each
// frame.
void Tweens::KillAbandoned() {
  constexpr size_t part = 64;
  // Frame 130 looks at places 2, 66, 130 and so on.
  for (size_t i = Time::Frame() % part; i < _tweens.size(); i += part) {
    TweenNode* tween = _tweens[i].get();
    if (!tween || !tween->IsIdle()) continue;
    bool rests = tween->_isPaused || !tween->IsActive();
    if (rests ? tween->_scope->HasEnded() : tween->IsEndless()) tween->Kill();
  }
}

template <class Test, class Change>
void Tweens::ChangeThose(Test test, Change change) {
  // Must come before the Call, whose constructor throws when there is no set.
  if (!running) return;
  Call call;
  std::vector<TweenNode*> tweens;
  for (auto& tween : running->_tweens) {
    if (tween) tween->Collect(tweens);
  }
  // All are tested before the first is changed, since a change may add or remove tweens.
  std::erase_if(tweens, [&](TweenNode* tween) { return !test(*tween); });
  for (TweenNode* tween : tweens) change(*tween);
}

void Tweens::Complete(const TweenTag& tag, Callbacks skipped) {
  ChangeThose([&](TweenNode& tween) { return tween.HasTag(tag); },
              [&](TweenNode& tween) { tween.Complete(skipped); });
}

void Tweens::Kill(const TweenTag& tag) {
  ChangeThose([&](TweenNode& tween) { return tween.HasTag(tag); }, std::mem_fn(&TweenNode::Kill));
}

void Tweens::KillTarget(const TweenTarget& target) {
  ChangeThose([&](TweenNode& tween) { return tween.WritesTo(target); }, std::mem_fn(&TweenNode::Kill));
}

}  // namespace tidewheel
