#pragma once

#include <atomic>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/pixels.h"

namespace tidewheel {

// Where a film comes from. A file is an MP4 that names nothing else; an address is http or https, and so is
// all that a playlist there names.
struct FilmSource {
  enum class Kind { File, Web };
  Kind kind = Kind::File;
  std::string place;
};

// A stretch of a film. Times are seconds.
struct FilmPiece {
  struct Picture {
    double time = 0;
    Pixels pixels;
  };
  std::deque<Picture> pictures;
  std::vector<int16_t> sound;  // as a SpeakerStream takes it
  bool isLast = false;
};

// Decodes a film. Every operation may wait for the network, so none is for the main thread. They throw a
// std::runtime_error when the film can't be had, or is damaged.
class FilmReader {
 public:
  FilmReader();
  ~FilmReader();

  // Gives its length.
  double Open(const FilmSource& source);
  // At least so many pictures, unless it ends before.
  FilmPiece Read(size_t pictures);
  // What is read next begins with the picture that shows at this time.
  void Seek(double seconds);

  // From any thread: whatever waits fails soon, and no more is read.
  std::atomic<bool> isGivenUp = false;

 private:
  class Decoder;
  std::unique_ptr<Decoder> _decoder;
};

}  // namespace tidewheel
