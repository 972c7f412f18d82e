/*
 * Moves, shakes and copies scene objects over time. The two shakes store a resting pose when they
 * are enabled and write every offset from it, so errors don't pile up and the way back is exact.
 * Lightning and wilds are copies of given objects, placed under the component's own object and
 * destroyed when their time is over. The mask effect is an endless coroutine that awaits one size
 * tween after another until it is cancelled.
 */
#include "slots/legacy/scenery/scene_effects.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/base/random.h"
#include "engine/object/world.h"
#include "engine/task/loop.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/effect_sequences.h"

namespace tidewheel::legacy {
namespace {

constexpr float pi = std::numbers::pi_v<float>;

Vector3 RandomIn(Vector3 from, Vector3 to) {
  return {Random::Float(from.x, to.x), Random::Float(from.y, to.y), Random::Float(from.z, to.z)};
}

}  // namespace

void CamShakeEffect::Enabled() {
  _startPosition = GetObject().LocalPosition();
  _startAngles = GetObject().LocalAngles();
  _angles = RandomIn(angleShakeFrom, angleShakeTo);
  _cycleTime = Random::Float(cycleTimeFrom, cycleTimeTo);
  _cycles = static_cast<int>(Random::Int(cycleCountFrom, cycleCountTo));
  // Takes the place of the random count. A value that rounds to 0, such as 0.4, leaves no cycles,
  // so the first Update already ends the effect.
  if (fCycleCount > 0) _cycles = static_cast<int>(std::nearbyint(fCycleCount));
  _time = 0;
  _cycle = 0;
}

void CamShakeEffect::Disabled() { PutBack(); }

void CamShakeEffect::PutBack() {
  GetObject().SetLocalPosition(_startPosition);
  GetObject().SetLocalAngles(_startAngles);
}

// While it is on, it starts over from the same rest pose with the angles and cycle time that
// Enabled drew.
void CamShakeEffect::Restart() {
  if (!IsOn()) return SetOn(true);
  PutBack();
  _time = 0;
  _cycle = 0;
}

void CamShakeEffect::Update() {
  if (_cycle >= _cycles) {
    if (autoDisable) SetOn(false);
    return;
  }
  _time += static_cast<float>(unscaleTime ? Time::RealDelta() : Time::Delta());
  // A long frame may cover several cycles: 0.25 s at 0.1 s a cycle counts two and keeps 0.05 s.
  while (_time >= _cycleTime) {
    _time -= _cycleTime;
    if (++_cycle == _cycles) return PutBack();
  }
  // With 4 cycles the strengths are 1, 0.75, 0.5 and 0.25.
  float strength = fixShake ? 1 : static_cast<float>(_cycles - _cycle) / static_cast<float>(_cycles);
  // Half a sine wave stays on one side, a whole one swings to both. Either is 0 where cycles meet,
  // so the drop in strength doesn't show as a jump.
  float swing = strength * std::sin(_time * (bothDir ? 2 : 1) * pi / _cycleTime);
  GetObject().SetLocalPosition(_startPosition + positionShake * swing);
  GetObject().SetLocalAngles(_startAngles + _angles * swing);
}

void ShakeCamera::Enabled() {
  if (!_cameraTf) _cameraTf = World::Get().FindByName("Main Camera");
  if (_cameraTf) _origin = _cameraTf->LocalPosition();
}

void ShakeCamera::Update() {
  if (!_isShaking || !_cameraTf) return;
  constexpr float reach = 1.0f / 7;
  Vector3 away = RandomIn({-reach, -reach, -reach}, {reach, reach, reach});
  // Pulls offsets from the corners of the cube back to a ball of radius 1/7.
  _cameraTf->SetLocalPosition(_origin + away * std::min(1.0f, reach / away.Length()));
}

void ShakeCamera::PauseShakeAndRestore() {
  _isShaking = false;
  RestoreCamera();
}

void ShakeCamera::RestoreCamera() {
  if (_cameraTf) _cameraTf->SetLocalPosition(_origin);
}

// The place is asked for when the step runs, not when the sequence is built.
TweenSequence LightningEffect::RenderLightning(std::function<Vector3()> place) {
  return MakeSequence().Append({*this, [this, place] { Strike(place()); }}).Wait(secondForOneLoop + 0.1);
}

void LightningEffect::Strike(Vector3 point) {
  const Object& original = *lightnings[Random::Int(0, static_cast<int64_t>(lightnings.size()))];
  Object& bolt = World::Get().Copy(original, &GetObject());
  bolt.SetPosition(originPoint->Position());
  Vector3 from = GetObject().PointToLocal(originPoint->Position()), to = GetObject().PointToLocal(point);
  Vector3 way = from - to;
  // The picture points down: a target straight below gives 0 degrees, one level to the right gives
  // 90.
  bolt.SetLocalAngles({0, 0, -std::atan2(way.x, way.y) * 180 / pi});
  float scale = way.Length() / bolt.Size().y;
  bolt.SetLocalScale({scale, scale, 1});
  FireAudioEventSafely("lightning_effect");
  BlinkEffect(&bolt, secondForOneLoop, 1).OnComplete([bolt = Ref<Object>(&bolt)] {
    if (bolt) bolt->Destroy();
  });
}

void WildCollectTrigger::StartWild(const std::vector<Vector3>& positions) {
  FinishWild();
  for (size_t i = 0; i < positions.size(); ++i) {
    Object& wild = World::Get().Copy(*Prefab, &GetObject());
    wild.SetName("Wild" + std::to_string(i));
    wild.SetPosition(positions[i]);
    wild.SetActive(true);
    _wildSymbols.emplace_back(&wild);
  }
}

void WildCollectTrigger::FinishWild() {
  for (const Ref<Object>& each : std::exchange(_wildSymbols, {})) {
    if (each) each->Destroy();
  }
}

TweenSequence WildCollectTrigger::RenderWild(std::vector<Vector3> positions) {
  return MakeSequence()
      .Append({*this, [this, positions = std::move(positions)] { StartWild(positions); }})
      .Wait(3)
      .Append({*this, [this] { FinishWild(); }});
}

void ChangeReelMaskHeightEffect::Render() {
  RenderRestory();
  _wandering = WanderAsync();
}

void ChangeReelMaskHeightEffect::RenderRestory() {
  // The loop goes before its tween, so that it can't begin another change.
  _wandering.Cancel();
  _change.Kill();
}

Task<> ChangeReelMaskHeightEffect::WanderAsync() {
  for (;;) {
    Vector2 size = _mask->Size();
    // The factor is -1, 0 or 1, so the mask sometimes rests for a step. The clamp needs _minHeight
    // <= _maxHeight.
    float way = Random::Float(100, 500) * static_cast<float>(Random::Int(-1, 2));
    _change = TweenSize(_mask, Vector2(size.x, std::clamp(size.y + way, _minHeight, _maxHeight)), 0.083);
    co_await _change;
  }
}

}  // namespace tidewheel::legacy
