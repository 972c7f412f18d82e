/*
 * Passes what is asked of a handle on to the tween behind it. The operations first look the node
 * up with Node and do nothing without one, so a handle may outlive its tween. Restart, Complete
 * and Kill, which may run callbacks, hold a Tweens::Call until they return.
 */
#include "engine/tween/tween.h"

#include "engine/tween/node.h"
#include "engine/tween/tweens.h"

namespace tidewheel {

Tween::Tween(TweenNode& node) : _node(node) {}

TweenNode* Tween::Node(const Tween& tween) {
  TweenNode* node = tween._node.Get();
  // A tween that is gone may still be in memory, so its state is asked too.
  return node && node->GetState() != TweenNode::State::Gone ? node : nullptr;
}

bool Tween::IsActive() const {
  TweenNode* node = Node(*this);
  // A kept tween that has ended still has a node, but is not active.
  return node && node->IsActive();
}

Tween Tween::SetEase(Ease ease) const {
  if (TweenNode* node = Node(*this)) node->SetEase(ease);
  return *this;
}

Tween Tween::SetEase(std::function<double(double)> curve) const {
  if (TweenNode* node = Node(*this)) node->SetEase(std::move(curve));
  return *this;
}

Tween Tween::SetLoops(int rounds, LoopKind kind) const {
  if (TweenNode* node = Node(*this)) node->rounds = rounds, node->loopKind = kind;
  return *this;
}

Tween Tween::SetSpeed(double speed) const {
  // A negative speed counts as 0, at which the tween stands still.
  if (TweenNode* node = Node(*this)) node->speed = std::max(0.0, speed);
  return *this;
}

Tween Tween::SetRealTime() const {
  if (TweenNode* node = Node(*this)) node->isOnRealTime = true;
  return *this;
}

Tween Tween::SetTag(const TweenTag& tag) const {
  if (TweenNode* node = Node(*this)) node->SetTag(tag);
  return *this;
}

Tween Tween::Keep() const {
  if (TweenNode* node = Node(*this)) node->isKept = true;
  return *this;
}

Tween Tween::OnComplete(Handler<void()> run) const {
  if (TweenNode* node = Node(*this); node && run) node->OnComplete(std::move(run));
  return *this;
}

Tween Tween::OnKill(Handler<void()> run) const {
  if (TweenNode* node = Node(*this); node && run) node->OnKill(std::move(run));
  return *this;
}

void Tween::Pause() const {
  if (TweenNode* node = Node(*this)) node->Pause();
}

void Tween::Play() const {
  if (TweenNode* node = Node(*this)) node->Play();
}

void Tween::Restart() const {
  TweenNode* node = Node(*this);
  if (!node) return;
  Tweens::Call call;
  node->Restart();
}

void Tween::Complete(Callbacks skipped) const {
  TweenNode* node = Node(*this);
  if (!node) return;
  Tweens::Call call;
  node->Complete(skipped);
}

void Tween::Kill() const {
  TweenNode* node = Node(*this);
  if (!node) return;
  Tweens::Call call;
  node->Kill();
}

// await_ready has just found the tween active, or the coroutine would not be suspended, so there
// is a node.
void TweenWait::Begin() { Tween::Node(_tween)->AddWait(*this); }

}  // namespace tidewheel
