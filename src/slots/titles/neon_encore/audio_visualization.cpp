/*
 * Makes bars follow a sound by computing its spectrum from the decoded samples at the time since
 * Render. Decoding runs on a worker, and until it is done the bands are zero. A loop then sets new
 * sizes every 0.3 seconds, until Stop with `stopAll` or disabling the component sets `_stopped`.
 * Bars stopped one by one are remembered in a set that the next Render empties.
 */
#include "slots/titles/neon_encore/audio_visualization.h"

#include <cmath>
#include <complex>
#include <numbers>

#include "core/utils.h"
#include "engine/content/catalog.h"
#include "engine/platform/speaker.h"
#include "engine/task/waits.h"
#include "engine/task/worker.h"
#include "engine/ui/show_tweens.h"
#include "engine/video/sound_samples.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::neon_encore {
namespace {

constexpr double refreshEvery = 0.3;  // seconds

Color HSVtoRGB(float hue, float saturation, float value) {
  const float h = std::clamp(hue, 0.001f, 0.999f) * 6, all = std::clamp(value, 0.f, 1.f);
  // Hue 0.5 with full saturation and value gives h = 3, and k = 2, 0 and 4 for the three channels:
  // red 0, green 1, blue 1, which is cyan.
  auto channel = [&](float shift) {
    const float k = std::fmod(shift + h, 6.f);
    return all * (1 - std::clamp(saturation, 0.f, 1.f) * std::clamp(std::min(k, 4 - k), 0.f, 1.f));
  };
  return {channel(5), channel(3), channel(1), 1};
}

// How loud the lowest bands are at this moment of a sound that repeats: so many of the `length` that it has.
std::vector<float> SpectrumAt(const std::vector<float>& samples, double seconds, int count, int length) {
  std::vector<float> bands(count);
  if (samples.empty()) return bands;
  using namespace std::numbers;
  const int window = 2 * length;
  const auto first = static_cast<size_t>(seconds * SpeakerStream::rate);
  // A plain Fourier sum for the bands that have a bar, so the cost is bars times window: 10 bars
  // with a length of 64 take 1280 steps. The Blackman weights fade the ends of the window, which
  // keeps a tone from spilling far into other bands.
  for (int band = 0; band < count; ++band) {
    std::complex<double> sum;
    for (int i = 0; i < window; ++i) {
      const double turn = 2 * pi * i / window;
      const double blackman = 0.42 - 0.5 * std::cos(turn) + 0.08 * std::cos(2 * turn);
      sum += std::polar(blackman * samples[(first + i) % samples.size()], -turn * band);
    }
    // The weights add up to 0.42 times the window, so a constant signal of 1 gives exactly 1 in
    // band 0, whatever the length.
    bands[band] = static_cast<float>(std::abs(sum) / (0.42 * window));
  }
  return bands;
}

}  // namespace

Task<> AudioVisualization::LoadAsync() {
  std::string bytes = core::Utils::Services().Get<Catalog>().GetSound(clip.key);
  // The worker owns the bytes and touches no member; `_samples` is filled after the await.
  _samples = co_await OnWorker([bytes = std::move(bytes)] { return DecodeSound(bytes); });
}

void AudioVisualization::Render() {
  if (_samples.empty() && !_loading.IsRunning()) _loading = LoadAsync();
  _stopped = false;
  _stoppingBars.clear();
  _begun = Time::Now();
  core::Utils::AudioManager().PlaySound(sound);
  legacy::SetActive(effects, true);
  // A loop that is still in its pause after a stop finds `_stopped` false again and goes on, so
  // there are not two at once.
  if (!_refreshing.IsRunning()) _refreshing = RenderAudio();
}

Task<> AudioVisualization::RenderAudio() {
  while (!_stopped) {
    Visualization();
    co_await Seconds(refreshEvery);
  }
}

void AudioVisualization::Visualization() {
  const int bars = static_cast<int>(barsSprites.size());
  const std::vector<float> bands = SpectrumAt(_samples, Time::Now() - _begun, bars, Length);
  for (int i = 0; i < bars; ++i) {
    if (_stoppingBars.contains(i)) continue;
    const Ref<Object> bar = &barsSprites[i]->GetObject();
    const float wanted = Lerp(bar->Size().y, bands[i] * height * heightMultiplier, lerpTime);
    // `height` caps the moving part and the base is added after. With height 200, multiplier 2 and
    // lerpTime 1, a band of 0.25 gives 100 + 363.66; one of 0.8 would give 320 and is cut to 200.
    const Vector2 size{bar->Size().x, std::min(wanted, height) + baseHeight};
    // At 0.25 seconds the tweens are over before the next refresh. They are kept so that Stop can
    // kill them.
    _moves[i] = {TweenSize(bar, size, 0.25), TweenSize(barsRects.at(i), size, 0.25)};
    if (_colorChange) barsSprites[i]->SetColor(HSVtoRGB(bands[i] * colorMultiplier, s, v));
  }
}

void AudioVisualization::Stop(int barIndex, bool stopAll) {
  // The entry keeps later refreshes off this bar, and killing its tweens freezes it at its present
  // size.
  _stoppingBars.insert(barIndex);
  const auto& [bar, other] = _moves[barIndex];
  bar.Kill();
  other.Kill();
  if (!stopAll) return;
  _stopped = true;
  legacy::StopAudioEventSafely(sound);
}

void AudioVisualization::Disabled() {
  legacy::SetActive(effects, false);
  // The exchange marks the end and tells whether it had come already, so a sound that Stop has
  // ended is not stopped again.
  if (!std::exchange(_stopped, true)) legacy::StopAudioEventSafely(sound);
}

}  // namespace tidewheel::neon_encore
