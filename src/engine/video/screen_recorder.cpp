/*
 * Copies a drawn frame whenever the film is due for one and passes it to the writer when the next
 * is due, by which time reading it back rarely has to wait. The film's clock moves at the end of
 * each frame.
 */
#include "engine/video/screen_recorder.h"

#include <cmath>

#include "engine/ui/stage.h"

namespace tidewheel {

ScreenRecorder::ScreenRecorder(std::string path, FilmFormat format)
    : _framesPerSecond(format.framesPerSecond),
      _writer(MakeOwned<Mp4Writer>(std::move(path), format)),
      _copy(format.width, format.height),
      _drawn(Stage::Get().Drawn.Subscribe([this] { Copy(); })),
      _step(Loop::Get().Add(Phase::EndOfFrame, [this] { EndFrame(); })) {}

bool ScreenRecorder::IsDue() const { return !_isPaused && _time >= _due && !_writer->IsBehind(); }

void ScreenRecorder::Copy() {
  if (!IsDue()) return;
  HandOver();
  _copy.Begin();
  // At 24 a second and a time of 0.05, the next is due at 2/24, about 0.083.
  _copied = _time;
  // In the next of the film's frames, and not in the same millisecond.
  _due = std::max((std::floor(_time * _framesPerSecond) + 1) / _framesPerSecond, _time + 0.002);
}

void ScreenRecorder::EndFrame() {
  // Where this frame's drawing was already copied, _due lies ahead and nothing is drawn again.
  if (IsDue()) Stage::Get().Draw();
  if (!_isPaused) _time += Time::RealDelta();
}

void ScreenRecorder::HandOver() {
  if (auto time = std::exchange(_copied, {})) _writer->Add(_copy.Take(), *time);
}

Task<> ScreenRecorder::FinishAsync() {
  _drawn = {};
  _step.reset();
  HandOver();
  return _writer->FinishAsync();
}

}  // namespace tidewheel
