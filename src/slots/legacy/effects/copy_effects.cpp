/*
 * Renders effects on copies of scene objects, which are destroyed when the effect ends. CopyEffect
 * spawns one copy per render and hands its holder to AddSteps, where derived effects act on it.
 * CoinCollectEffect keeps its own list of clones and flies them to a target.
 */
#include "slots/legacy/effects/copy_effects.h"

#include "engine/object/world.h"
#include "engine/ui/canvas.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::legacy {

TweenSequence CopyEffect::Render(const Json&) {
  // Each render has a holder of its own, filled only when Spawn runs. Steps share the holder, so
  // they see null once the copy is removed.
  auto copy = std::make_shared<Ref<Object>>();
  TweenSequence steps = MakeSequence().Append({*this, [this, copy] { Spawn(copy); }});
  AddSteps(steps, copy);
  return steps.OnComplete({*this, [this, copy] {
                             // When a newer render has replaced _copy, the end of the older one
                             // must not remove the newer copy.
                             if (copy == _copy) RenderRestore();
                           }});
}

void CopyEffect::Spawn(OwnCopy copy) {
  RemoveCopy();
  Object& made = World::Get().Copy(Original(), &GetObject());
  // The image may have another parent, so its position is converted to this object's space, in
  // which the copy is placed.
  Vector3 place = GetObject().PointToLocal(symbolImage->Position());
  made.SetLocalPosition({place.x, place.y, -1});
  *copy = &made;
  _copy = std::move(copy);
}

void CopyEffect::RemoveCopy() {
  // The holder is emptied before the copy is destroyed, so a second call finds nothing to do.
  if (Ref<Object> copy = std::exchange(*_copy, nullptr)) copy->Destroy();
}

void CopyEffect::RenderRestore() { RemoveCopy(); }

void AnimationEffect::AddSteps(const TweenSequence& steps, OwnCopy) {
  steps.Append(Hiding(symbolImage)).Wait(Loop ? static_cast<float>(untilCompleted) : SecondsForOneLoop);
}

void AnimationEffect::RenderRestore() {
  symbolImage->SetActive(true);
  CopyEffect::RenderRestore();
}

void ShinningEffect::AddSteps(const TweenSequence& steps, OwnCopy copy) {
  steps.Append([copy] {
    if (*copy) (*copy)->SetLocalScale({1.4f, 1, 1.6f});
  });
  TweenSequence shine = MakeSequence().Append([copy] { SetActive(*copy, true); });
  if (Loop) {
    double half = SecondsForOneLoop / 2;
    // With SecondsForOneLoop at 1, the copy is shown for 0.5 s and hidden for 0.5 s, over and
    // over.
    shine.Wait(half).Append([copy] { SetActive(*copy, false); }).Wait(half).SetLoops(untilCompleted);
  } else {
    shine.Wait(untilCompleted);
  }
  steps.Append(shine);
}

TweenSequence CoinCollectEffect::Render(const Json&) {
  // While clones are still in flight, another render adds nothing.
  if (!_clones.empty()) return {};
  TweenSequence all = MakeSequence();
  const double seconds = SecondsForOneLoop;
  for (const Ref<Object>& coin : Coins) {
    if (!coin) continue;
    Ref<Object> clone = MakeClones(*coin);
    coin->SetActive(false);
    // Coins start 0.1 s apart, counted by the clones made so far: the third starts at 0.2 s, and
    // null entries take no slot.
    double start = 0.1 * static_cast<double>(_clones.size());
    _clones.push_back(clone);
    all.Insert(start, TweenPosition(clone, TargetPosition, seconds))
        .Insert(start, TweenAngles(clone, By{Vector3(0, 720, 0)}, seconds))
        .Insert(start, TweenScale(clone, Vector3(1.5f, 1.5f, 1.5f), seconds / 4))
        .Insert(start + seconds / 4, TweenScale(clone, Vector3(0.5f, 0.5f, 0.5f), seconds * 3 / 4));
  }
  // Completing and killing share this end; if both come, the second finds an empty list. The
  // original coins stay hidden.
  Handler<void()> end{*this, [this] { RenderRestore(); }};
  return all.OnComplete(end).OnKill(end);
}

Object& CoinCollectEffect::MakeClones(const Object& coin) {
  Object& clone = World::Get().Copy(coin, &GetObject());
  auto& canvas = clone.GetOrAdd<Canvas>();
  canvas.SetOwnOrder(true);
  canvas.SetOrder(32);  // over the machine and its bars, below windows
  return clone;
}

void CoinCollectEffect::RenderRestore() {
  for (const Ref<Object>& each : std::exchange(_clones, {})) {
    if (each) each->Destroy();
  }
}

TweenSequence ResetCoinEffect::Render(const Json&) {
  SetActive(Coins, true);
  return {};
}

}  // namespace tidewheel::legacy
