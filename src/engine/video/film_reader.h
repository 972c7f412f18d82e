#pragma once

#include <atomic>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/pixels.h"

namespace tidewheel {

// Where a film comes from: a file of this device, or an address, which is http or https. It is an MP4 that
// names nothing else.
struct FilmSource {
  enum class Kind { File, Web };
  Kind kind = Kind::File;
  std::string place;
};

// A stretch of a film. Times are seconds. Its pictures have at most as many pixels as 1280 × 720.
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
// std::runtime_error when the film can't be had, is damaged, lasts for more than an hour, or has pictures
// that are larger than 1920 × 1088.
class FilmReader {
 public:
  FilmReader();
  ~FilmReader();

  // Gives its length.
  double Open(const FilmSource& source);
  // So many pictures, or fewer: when it ends before, or a second of sound has come.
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
