#pragma once

#include <memory>
#include <string>

#include "engine/base/pixels.h"
#include "engine/task/workers.h"

namespace tidewheel {

struct FilmFormat {
  int width = 0, height = 0;  // even numbers
  int framesPerSecond = 24;
  int64_t bitRate = 1'000'000;
  int keyFrameSeconds = 3;
};

// Makes an MP4 file without sound out of pictures, on a thread of its own. One that goes before it has
// finished, or that fails, leaves no file.
class Mp4Writer : public Scoped {
 public:
  Mp4Writer(std::string path, FilmFormat format);
  ~Mp4Writer() override;

  // Of the film's size. It shows from this time on, which is later than that of the one before.
  void Add(Pixels picture, double seconds);
  // Pictures come faster than they are written.
  bool IsBehind() { return _thread.Backlog() > 8; }

  // Fails with the first thing that went wrong, and when there was no picture.
  Task<> FinishAsync();

 private:
  class Encoder;
  std::unique_ptr<Encoder> _encoder;  // the thread's
  Workers _thread{"Mp4Writer"};
};

}  // namespace tidewheel
