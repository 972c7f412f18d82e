/*
 * Two reels that change how a spin lands. HorizontalReel replaces the final move with its own
 * sequence, while OneScatterReel keeps that of Reel and picks the sounds around it from what it
 * was told beforehand.
 */
#include "slots/kit/reel_variants.h"

#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

// Null if what was placed is not a Symbol.
Symbol* HorizontalReel::PlaceFloatingSymbol(int row, std::string name) {
  return dynamic_cast<Symbol*>(PlaceFloating(row, name));
}

std::string HorizontalReel::GeneratePlaceholderName() { return symbolPool->GetRandomName(SymbolWeights()); }

void HorizontalReel::RenderFinalMove() {
  MakeSequence()
      .Append(Overshoot())
      .Append([] { FireAudioEventSafely("reel_stop"); })
      .Append(SwingBack())
      .OnComplete({*this, [this] { FinishSpin(); }});
}

void OneScatterReel::SetAppeared(int scatters, bool playNextExpectSound) {
  _scatterCount = scatters;
  _playNextExpectSound = playNextExpectSound;
}

void OneScatterReel::Restore() {
  SetAppeared(0, false);
  SetWillAppear(false);
  SetScatterSounds({});
}

void OneScatterReel::RenderFinalMove() {
  // With differentScatterStop, index 2 plays "Scatter_stop_3"; without it, each reel plays
  // "Scatter_stop_5".
  StopSound =
      _willAppear ? "Scatter_stop_" + std::to_string(differentScatterStop ? Index() + 1 : 5) : "reel_stop";
  // The first sound replaces the stop sound, and the others are fired below, beside it.
  if (!_scatterSounds.empty()) StopSound = _scatterSounds[0];
  Reel::RenderFinalMove();
  for (size_t i = 1; i < _scatterSounds.size(); ++i) FireAudioEventSafely(_scatterSounds[i]);
}

void OneScatterReel::FinishSpin() {
  // Decided before Reel::FinishSpin, so nothing that call changes can sway it.
  bool letsWait = Index() < _maxIndex && !IsSnapping() && _scatterCount > 1 && _playNextExpectSound;
  Reel::FinishSpin();
  FireAudioEventSafely("stop_wait_scatter");
  if (letsWait) FireAudioEventSafely("wait_scatter");
}

}  // namespace tidewheel::legacy
