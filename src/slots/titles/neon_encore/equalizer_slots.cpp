/*
 * Spins reels whose windows move with the music and then settle at a number of rows given
 * beforehand. RenderBeginEqualizer() has to come before the spin it is for, because it stores the
 * rows that DoReelStop() reads as each reel stops. The spin itself turns for a fixed time, then
 * stops the reels and waits until they have finished.
 */
#include "slots/titles/neon_encore/equalizer_slots.h"

#include <fmt/core.h>

#include "core/data/json_fields.h"
#include "core/scene/sequences.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::neon_encore {

using namespace legacy;

namespace {

// Six rows make the full height: 6 × 60.61 = 363.66.
constexpr float rowHeight = 60.610043f, fullHeight = 363.66025f;
constexpr double turning = 5;  // seconds until the first reel stops

}  // namespace

TweenSequence ZandrellesEqualizerSlots::RenderBeginEqualizer(const Json& data, bool onlyData) {
  const TweenSequence steps = MakeSequence();
  if (!onlyData) {
    steps.Append({*this, [this] { OpenFully(); }})
        .Wait(0.2)
        .Append({*this, [this] {
                   SetActive(_transitionObj, false);
                   // Outside the sequence, so the badge doesn't wait for this second.
                   core::Delay(1, {*this, Hiding(_equalizerEffect)});
                 }});
  }
  // Stored at once, while the sequence is being built, not when its steps run.
  _equalizerSpinData = core::ToIntegerList(data["reels_length"]);
  return steps.Append(
      {*this, [this, multiplier = core::GetIntegerAttr(data, "multiplier")] { ShowMultiplier(multiplier); }});
}

void ZandrellesEqualizerSlots::OpenFully() {
  for (const Objects& group : {_masks, _effects}) {
    for (const Ref<Object>& each : group) each->SetSize({each->Size().x, fullHeight});
  }
  SetActive(_equalizerEffect, true);
}

void ZandrellesEqualizerSlots::ShowMultiplier(int multiplier) {
  const Ref<Object> badge = &_multiplierObj->GetObject();
  badge->SetLocalPosition({});
  badge->SetLocalScale({1, 1, 1});
  badge->SetActive(false);
  badge->SetActive(true);
  _multiplierObj->Play("idle");
  // An older sequence would otherwise go on moving and shrinking the badge that was just put back.
  _badge.Kill();
  _badge =
      MakeSequence()
          .Wait(0.5)
          .Append({*this, [this, multiplier] { _multiplierObj->Play(fmt::format("Double-{}", multiplier)); }})
          .Wait(0.8)
          .Append(TweenLocalPosition(badge, _targetPos, 0.5))
          .Join(TweenScale(badge, Vector3(0.4f, 0.4f, 0.4f), 0.5));
}

void ZandrellesEqualizerSlots::Spin() {
  ZandrellesSlots::Spin();
  _audioVisualization->Render();
}

Slots::Steps ZandrellesEqualizerSlots::CreateSpinRenderTasks() {
  return {Step(&ZandrellesEqualizerSlots::New_RenderResult),
          Step(&ZandrellesEqualizerSlots::RenderWinBonusGame),
          Step(&ZandrellesEqualizerSlots::Next_RenderWin)};
}

RenderTaskRef ZandrellesEqualizerSlots::New_RenderResult() {
  return slots::render_task::Create({*this, [this] { return RenderToMusicAsync(); }}, [this] { Snap(); });
}

Task<> ZandrellesEqualizerSlots::RenderToMusicAsync() {
  co_await Seconds(turning);
  canSnap = true;
  // Taken before Stop(), so a finish that follows at once isn't missed.
  const Task<> finished = SpinFinishedTask();
  Stop();
  co_await finished;
}

Task<> ZandrellesEqualizerSlots::DoReelStop(int index) {
  _audioVisualization->Stop(index, index + 1 == std::ssize(reels));
  co_await FixedStep();
  const bool isKnown = index < std::ssize(_equalizerSpinData);
  // Three rows give a height of 3 × 60.61 = 181.83; a reel without an entry opens fully.
  const float height = isKnown ? static_cast<float>(_equalizerSpinData[index]) * rowHeight : fullHeight;
  for (const Ref<Object>& each : {_masks.at(index), _effects.at(index)})
    TweenSize(each, Vector2(each->Size().x, height), 0.3);
}

}  // namespace tidewheel::neon_encore
