#pragma once

#include <boost/describe/enum.hpp>
#include <optional>

#include "engine/inject/injected.h"
#include "engine/platform/audio_manager.h"
#include "engine/stream/subject.h"
#include "engine/ui/film.h"
#include "engine/ui/graphics/graphic.h"
#include "engine/video/film_reader.h"

namespace tidewheel {

// A picture fills its box, and loses what is beyond; or all of it shows.
enum class VideoScale { Crop, Fit };
BOOST_DESCRIBE_ENUM(VideoScale, Crop, Fit)

enum class VideoEvent { FirstFrameReady, Stalled, Unstalled, FinishedPlaying, Error };
BOOST_DESCRIBE_ENUM(VideoEvent, FirstFrameReady, Stalled, Unstalled, FinishedPlaying, Error)

// Plays a film in its box, by real time. Its sound follows the player's switch, but not the master volume.
// Hidden, it pauses. Times are seconds.
//
// With a film of its own it plays that while it is shown, each time from the beginning, and keeps nothing of
// it while it is hidden:
//
//   "VideoPlayer": {"film": "games/derby/gallop", "repeats": true}
class VideoPlayer : public Graphic {
 public:
  VideoPlayer();
  ~VideoPlayer() override;

  // In place of the one before. A film that can't be played is logged, and told as an Error.
  void Open(FilmSource source, bool starts = true);
  void Close();

  // One that has finished begins again.
  void Play();
  void Pause();
  // It goes on playing from there, or stays paused and shows that picture.
  void Seek(double seconds);

  bool IsPlaying() const { return _isPlaying; }
  bool IsFinished() const { return _isFinished; }
  double Duration() const { return _duration; }  // 0 until it is known
  double Position() const { return _position; }
  double Buffered() const;  // up to where it can play without reading on
  // None before the first.
  const Pixels* Picture() const { return _picture ? &*_picture : nullptr; }
  Stream<VideoEvent> Events() const { return _events; }

  // From the sound that is read next on.
  void SetMuted(bool muted) { _isMuted = muted; }
  bool IsMuted() const { return _isMuted; }
  void SetScale(VideoScale value) { scale = value; }
  void SetFilm(Film value);
  // At its end it goes on from its beginning, without a gap, and never finishes.
  void SetRepeats(bool value) { repeats = value; }
  // Shows until the first picture does.
  void SetPoster(std::shared_ptr<const Texture> value) { poster = std::move(value); }

  void Draw(Brush& brush) override;

 private:
  struct OpenFilm;

  void Enabled() override;
  void Update() override;
  void Disabled() override;

  Task<> ReadAsync(FilmSource source);
  void Take(FilmPiece piece);
  void BeginAnew();
  void ShowWhatIsDue();
  void SetStalled(bool stalled);
  void RunSound();

  Film film;
  bool repeats = false;
  VideoScale scale = VideoScale::Fit;
  std::shared_ptr<const Texture> poster;
  InjectedIfBound<AudioManager> _audio;

  std::unique_ptr<OpenFilm> _film;
  Task<> _reading;
  double _duration = 0, _position = 0;
  bool _isPlaying = false, _isFinished = false, _isMuted = false;
  std::optional<Pixels> _picture;
  std::unique_ptr<Texture> _texture;
  bool _isInTexture = false;
  Subject<VideoEvent> _events;

  BOOST_DESCRIBE_CLASS(VideoPlayer, (Graphic), (), (), (film, repeats, scale, poster, _audio))
};

void AddVideoTypes(Types& types);

}  // namespace tidewheel
