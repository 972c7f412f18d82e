#pragma once

#include <optional>

#include "engine/stream/subscription.h"
#include "engine/task/loop.h"
#include "engine/video/mp4_writer.h"
#include "engine/video/screen_copy.h"

namespace tidewheel {

// Films the whole screen from now on, by the real time of the game. It takes the frames that are drawn
// anyway; where none are, it draws those that it needs. When the writer falls behind, the real clock drops
// pictures, and the virtual one waits. One that goes before it has finished leaves no file.
class ScreenRecorder : public Scoped {
 public:
  ScreenRecorder(std::string path, FilmFormat format);

  // The film has no gap for the time of a pause.
  void SetPaused(bool paused) { _isPaused = paused; }
  // Takes no more pictures, and ends when the file is whole.
  Task<> FinishAsync();

 private:
  bool IsDue() const;
  void Copy();
  void EndFrame();
  void HandOver();

  const int _framesPerSecond;
  Owned<Mp4Writer> _writer;
  ScreenCopy _copy;
  std::optional<double> _copied;  // the time of the picture in it
  double _time = 0, _due = 0;     // of the film
  bool _isPaused = false;
  Subscription _drawn;
  std::unique_ptr<Loop::Step> _step;
};

}  // namespace tidewheel
