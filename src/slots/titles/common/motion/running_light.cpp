/*
 * Runs a light along a list of places as one sequence, in which each step leaves the old place,
 * waits in the dark, lights the new one and waits again. Light and Leave are a pair around _place,
 * _isLit and _index: what one changes, the other takes back. A new run first puts out the one
 * before.
 */
#include "slots/titles/common/motion/running_light.h"

#include "engine/base/log.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

void RunningLight::Created() {
  // Taken before any place has grown, so that Leave has a size at rest to return to.
  for (const Ref<Object>& each : places) _scales.push_back(each->LocalScale());
}

TweenSequence RunningLight::Run(const std::vector<int>& way,
                                const std::function<LightStep(int step, int steps)>& pace) {
  const TweenSequence run = MakeSequence();
  const int steps = static_cast<int>(way.size());
  for (int step = 1; step <= steps; ++step) {
    const auto [dark, lit] = pace(step, steps);
    run.Append({*this,
                [this, isDark = dark > 0] {
                  Leave();
                  // Without a dark time the frame stays on and simply moves with the next Light.
                  if (isDark) SetActive(frame, false);
                }})
        .Wait(dark)
        .Append({*this, [this, place = way[step - 1], isEnd = step == steps] { Light(place, isEnd); }})
        .Wait(lit);
  }
  // Must come before _run is replaced, as it is the former run that has to be killed.
  PutOut();
  _run = run;
  return run;
}

void RunningLight::PutOut() {
  _run.Kill();
  Leave();
  SetActive(frame, false);
}

void RunningLight::Light(int place, bool isEnd) {
  if (place < 0 || place >= PlaceCount()) return LogError("RunningLight", "there is no place {}", place);
  _place = place;
  _isLit = true;
  FireAudioEventSafely(isEnd && !endSound.empty() ? endSound : stepSound);
  if (place < std::ssize(marks)) SetActive(marks[place], true);
  const Ref<Object>& lit = places[place];
  if (!lit) return;
  if (frame) {
    frame->SetPosition(lit->Position());
    frame->SetActive(true);
  }
  if (scale == 1) return;
  _index = lit->Index();
  // The last sibling is drawn over the others; Leave puts it back at _index.
  lit->SetIndex(lit->Parent()->Children().size() - 1);
  Grow(_scales[place] * scale, growSeconds);
}

void RunningLight::Leave() {
  // Leaving twice would move the place and start its tween again, so only the first call after a
  // Light counts.
  if (!std::exchange(_isLit, false)) return;
  if (_place < std::ssize(marks)) SetActive(marks[_place], false);
  if (scale == 1 || !places[_place]) return;
  places[_place]->SetIndex(_index);
  Grow(_scales[_place], shrinkSeconds);
}

// The place that the light is on, or leaves.
void RunningLight::Grow(Vector3 to, double seconds) {
  const Tween growing = TweenScale(places[_place], to, seconds);
  if (seconds <= 0) growing.Complete();
}

}  // namespace tidewheel::legacy
