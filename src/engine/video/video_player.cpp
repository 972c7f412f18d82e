/*
 * Plays a film as a graphic: it reads ahead in the background and shows the pictures by the game's
 * clock. ReadAsync asks for piece after piece while too little is ahead, and Take queues the
 * pictures and passes the sound to a stream. Update moves the position, handles stalls and
 * repeats, and lets ShowWhatIsDue choose the picture, which Draw uploads and paints. The open
 * film's state lies in OpenFilm; Close drops it as a whole. Jobs touch nothing but its Work, which
 * they share, so they can outlast the player.
 */
#include "engine/video/video_player.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/object/type_of.h"
#include "engine/task/waits.h"
#include "engine/task/workers.h"
#include "engine/ui/graphics/brush.h"

namespace tidewheel {
namespace {

constexpr size_t picturesAtOnce = 3, picturesAhead = 6;
// Where pictures are rare, so much of the sound is read ahead; the film stalls when there is less than a
// second.
constexpr double secondsAhead = 10, leastAhead = 1;

}  // namespace

// What is there while a film is open.
struct VideoPlayer::OpenFilm {
  // A film of this device is read on workers, so that many can open and close at once. One of the web may
  // wait for its network, and has a thread.
  explicit OpenFilm(bool isOfWeb) {
    if (isOfWeb) thread.emplace("VideoPlayer");
  }
  // A job may still be running with its own share of the work; the flag makes it stop soon.
  ~OpenFilm() { work->reader.isGivenUp = true; }

  // Once the film is given up, nobody is left to hear that a job has failed.
  Task<> RunAsync(std::function<void()> job) {
    return (thread ? *thread : Loop::Get().Workers()).RunAsync([work = work, job = std::move(job)] {
      try {
        job();
      } catch (const std::runtime_error&) {
        if (!work->reader.isGivenUp) throw;
      }
    });
  }

  // The job's, while there is one; it may outlast the rest.
  struct Work {
    FilmReader reader;
    FilmPiece read;
    double duration = 0;
  };
  const std::shared_ptr<Work> work = std::make_shared<Work>();

  std::deque<FilmPiece::Picture> ahead;
  double soundTo = 0;     // up to where the sound is read
  double readBefore = 0;  // the length of the rounds that are read, but haven't ended yet
  // A place that the next job has to go to first. If it is set while a job runs, what that job
  // reads is out of date.
  std::optional<double> sought;
  bool isAllRead = false, isStalled = false;
  bool needsPicture = true;  // the one at its position hasn't come yet
  std::unique_ptr<SpeakerStream> sound;
  std::optional<Workers> thread;
};

VideoPlayer::VideoPlayer() = default;
VideoPlayer::~VideoPlayer() = default;

void VideoPlayer::Open(FilmSource source, bool starts) {
  Close();
  _film = std::make_unique<OpenFilm>(source.kind == FilmSource::Kind::Web);
  _isPlaying = starts;
  _reading = ReadAsync(std::move(source));
}

void VideoPlayer::Close() {
  // Cancelled before the film goes, because the reading holds a reference to it.
  _reading.Cancel();
  _film.reset();
  _picture.reset();
  _duration = _position = 0;
  _isPlaying = _isFinished = false;
}

void VideoPlayer::Play() {
  if (_isFinished) Seek(0);
  _isPlaying = _film != nullptr;
  RunSound();
}

void VideoPlayer::Pause() {
  _isPlaying = false;
  RunSound();
}

void VideoPlayer::SetFilm(Film value) {
  film = std::move(value);
  Close();
  if (IsRunning() && !film.path.empty()) Open({.place = film.path});
}

void VideoPlayer::Enabled() {
  Graphic::Enabled();
  if (!film.path.empty()) Open({.place = film.path});
}

void VideoPlayer::Disabled() {
  Graphic::Disabled();
  // A film with a path is opened again by Enabled. One that was given to Open couldn't be, so it
  // is merely paused.
  film.path.empty() ? Pause() : Close();
}

void VideoPlayer::Seek(double seconds) {
  // The length is above 0 only while a film is open, so this also covers having none.
  if (_duration <= 0) return;
  _film->sought = _position = std::clamp(seconds, 0.0, _duration);
  _film->ahead.clear();
  _film->readBefore = 0;
  _film->soundTo = _position;
  _film->isAllRead = _isFinished = false;
  // Holds the clock and the sound until the picture of the new place is there.
  _film->needsPicture = true;
  if (_film->sound) _film->sound->Clear();
  RunSound();
}

double VideoPlayer::Buffered() const {
  if (_film && _film->isAllRead) return _duration;
  return _film && !_film->ahead.empty() ? std::clamp(_film->ahead.back().time, _position, _duration)
                                        : _position;
}

Task<> VideoPlayer::ReadAsync(FilmSource source) {
  OpenFilm& film = *_film;
  try {
    // The job gets the work and the source but not the player, which may be gone before it ends.
    co_await film.RunAsync([work = film.work, source] { work->duration = work->reader.Open(source); });
    _duration = film.work->duration;
    for (;;) {
      co_await Until([&] {
        return !film.isAllRead && film.ahead.size() < picturesAhead &&
               film.soundTo < _position + secondsAhead;
      });
      // The sought place is taken out as the job is made. If there is one again afterwards, Seek
      // was called meanwhile, and the piece is thrown away below.
      co_await film.RunAsync([work = film.work, sought = std::exchange(film.sought, {})] {
        if (sought) work->reader.Seek(*sought);
        work->read = work->reader.Read(picturesAtOnce);
      });
      if (!film.sought) Take(std::move(film.work->read));
    }
  } catch (const std::runtime_error& failure) {
    LogWarning("VideoPlayer", "{}", failure.what());
  }
  // Reached only after a failure, as the loop has no other way out. The last picture stays, so
  // Draw goes on showing it.
  _film.reset();
  _duration = 0;
  _isPlaying = false;
  _events.Send(VideoEvent::Error);
}

void VideoPlayer::Take(FilmPiece piece) {
  _film->soundTo += static_cast<double>(piece.sound.size()) / 2 / SpeakerStream::rate;
  // Gives up on a film that has brought sound for more than 10 seconds, or has ended, without a
  // single picture. ReadAsync catches the throw.
  const bool isDark = piece.pictures.empty() && _film->ahead.empty() && !_picture;
  if (isDark && (piece.isLast || _film->soundTo > secondsAhead))
    throw std::runtime_error("the film has no picture");
  // Lets the times of a repeated film run on: at a length of 8 seconds, the picture at 0.5 of the
  // second round gets 8.5. This has to happen before readBefore grows below, since this piece
  // belongs to the round that ends.
  for (FilmPiece::Picture& each : piece.pictures) each.time += _film->readBefore;
  std::ranges::move(piece.pictures, std::back_inserter(_film->ahead));
  _film->isAllRead = piece.isLast;
  if (piece.isLast && repeats && _duration > 0) {
    _film->isAllRead = false;
    _film->sought = 0;
    _film->readBefore += _duration;
  }
  if (piece.sound.empty() || !_audio) return;
  if (!_film->sound) _film->sound = _audio->OpenStream();
  // Silence takes the place of muted sound, so the stream still gets the same number of samples.
  if (_isMuted || _audio->IsMixerMuted()) std::ranges::fill(piece.sound, 0);
  _film->sound->Add(piece.sound);
}

// Whoever hears an event may close the film, so each is the last thing that its function does.
void VideoPlayer::Update() {
  if (!_film) return;
  // Having no picture ahead is no reason to wait by itself: where pictures are rare, a second of
  // sound read ahead shows that none is due yet. After a seek the picture is needed in any case.
  const bool waits = _film->ahead.empty() && !_film->isAllRead &&
                     (_film->needsPicture || _film->soundTo < _position + leastAhead);
  if (_picture && (waits && _isPlaying) != _film->isStalled) return SetStalled(!_film->isStalled);
  if (waits) return;
  if (_isPlaying && !_film->needsPicture) _position += Time::RealDelta();
  if (_film->readBefore > 0 && _position >= _duration) BeginAnew();
  if (_duration > 0) _position = std::min(_position, _duration);
  ShowWhatIsDue();
}

// Moves everything back by one round. At a length of 8, the position 8.02 becomes 0.02, and a
// picture waiting at 8.5 is due at 0.5.
void VideoPlayer::BeginAnew() {
  _position -= _duration;
  _film->readBefore -= _duration;
  _film->soundTo -= _duration;
  for (FilmPiece::Picture& each : _film->ahead) each.time -= _duration;
}

void VideoPlayer::ShowWhatIsDue() {
  const bool isFirst = !_picture, isAtEnd = _duration > 0 && _position >= _duration;
  auto& ahead = _film->ahead;
  // Goes through all that is due and keeps the last, so a slow frame skips pictures. After a seek
  // the first one shows whatever its time, and at the end of the film those left over are used up.
  for (; !ahead.empty() && (_film->needsPicture || isAtEnd || ahead.front().time <= _position);
       ahead.pop_front()) {
    _picture = std::move(ahead.front().pixels);
    _isInTexture = _film->needsPicture = false;
  }
  // Without a picture this point is reached only when all is read. The clock then has to run on,
  // or the film would never finish.
  _film->needsPicture = false;
  // The first picture never finishes the film in the same update, so its event isn't lost to the
  // other one.
  _isFinished =
      _isFinished || (_isPlaying && !isFirst && ahead.empty() && _film->isAllRead && _position >= _duration);
  const bool finishes = _isFinished && std::exchange(_isPlaying, false);
  RunSound();
  if (isFirst) return _events.Send(VideoEvent::FirstFrameReady);
  if (finishes) _events.Send(VideoEvent::FinishedPlaying);
}

void VideoPlayer::SetStalled(bool stalled) {
  _film->isStalled = stalled;
  RunSound();
  _events.Send(stalled ? VideoEvent::Stalled : VideoEvent::Unstalled);
}

void VideoPlayer::RunSound() {
  if (_film && _film->sound)
    _film->sound->SetRunning(_isPlaying && !_film->isStalled && !_film->needsPicture);
}

void VideoPlayer::Draw(Brush& brush) {
  // Uploads each picture once, however often it is drawn, and keeps the texture while the size
  // stays the same.
  if (_picture && !std::exchange(_isInTexture, true)) {
    if (!_texture || _texture->Width() != _picture->width || _texture->Height() != _picture->height)
      _texture = std::make_unique<Texture>(_picture->width, _picture->height);
    _texture->Update(*_picture);
  }
  const Texture* shown = _picture ? _texture.get() : poster.get();
  const Rect box = GetObject().LocalRect();
  if (!shown || box.width <= 0 || box.height <= 0) return;

  const Vector2 own{static_cast<float>(shown->Width()), static_cast<float>(shown->Height())};
  // For 1280 × 720 in a box of 400 × 400 the ratios are 0.3125 and about 0.556. Fit shows 400 ×
  // 225 with room above and below; otherwise the film is about 711 × 400, and cutX takes 0.21875
  // of it away on either side.
  const auto [fits, fills] = std::minmax({box.width / own.x, box.height / own.y});
  const Vector2 whole = own * (scale == VideoScale::Fit ? fits : fills);
  const Vector2 seen{std::min(whole.x, box.width), std::min(whole.y, box.height)};
  const Vector2 corner = box.Center() - seen * 0.5f;
  const float cutX = (1 - seen.x / whole.x) / 2, cutY = (1 - seen.y / whole.y) / 2;

  std::vector<Quad>& quads = brush.Quads();
  SimpleShape(quads, {}, {corner.x, corner.y, seen.x, seen.y});
  const Vector2 uv[] = {{cutX, 1 - cutY}, {cutX, cutY}, {1 - cutX, cutY}, {1 - cutX, 1 - cutY}};
  std::ranges::copy(uv, quads[0].uv);
  brush.Draw(quads, color, shown);
}

void AddVideoTypes(Types& types) { types.Add<VideoPlayer>(); }

}  // namespace tidewheel
