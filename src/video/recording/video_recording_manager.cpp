/*
 * Films the screen into a folder for unfinished work and moves the film and its thumbnail into the
 * data folder when the replay is to be kept. `_current` holds the running recording from a
 * successful start until a stop takes it out, and `_isRecording` tells observers the same. A stop
 * finishes the film first, then lets `Keep` write the picture, fill in the replay and move both
 * files, and hands the replay to `VideoLocalManager` last, when its paths are good.
 */
#include "video/recording/video_recording_manager.h"

#include <strings.h>

#include <chrono>
#include <filesystem>
#include <random>

#include "core/time/date_time.h"
#include "engine/base/log.h"
#include "engine/draw/pictures.h"
#include "engine/object/world.h"
#include "engine/ui/stage.h"
#include "video/video_files.h"

namespace tidewheel::video {
namespace {

Vector2 ScreenSize() { return Stage::Get().GetScreen().Size().Current(); }

std::pair<int, int> Shrunk(Vector2 screen, float longSide) {
  const float scale = longSide / std::max(screen.x, screen.y);
  return {static_cast<int>(scale * screen.x), static_cast<int>(scale * screen.y)};
}

// Not by the game's own luck, which may be seeded.
std::string NewGuid() {
  std::random_device random;
  std::string guid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
  for (char& c : guid) {
    // Gives a random UUID of version 4: an x becomes any hex digit, the y one of 8, 9, a or b,
    // while the 4 and the dashes stay.
    if (c == 'x' || c == 'y') c = "0123456789abcdef"[c == 'x' ? random() % 16 : 8 + random() % 4];
  }
  return guid;
}

// By the device's time; one that no file there has yet.
std::string NewThumbnailName(const Folder& folder) {
  using namespace std::chrono;
  // Should the name be taken, `now` goes on by a millisecond: after one that ends in 007 comes
  // 008, and 999 runs over into the next second.
  for (auto now = duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();; ++now) {
    const std::tm local = core::ToDateTime(now / 1000);
    char time[32];
    std::strftime(time, sizeof time, "%Y_%m_%d_%H_%M_%S", &local);
    if (std::string name = fmt::format("thumbnail_{}_{:03}.jpg", time, now % 1000); !folder.Has(name))
      return name;
  }
}

constexpr const char* switchKey = "___recording_is_enabled";

}  // namespace

bool IsRecordingEnabled(const Preferences& preferences) {
  // Any stored text but "False", in whatever case, counts as on.
  return strcasecmp(preferences.GetText(switchKey, "True").c_str(), "False") != 0;
}

void SetIsRecordingEnabled(Preferences& preferences, bool isEnabled) {
  preferences.SetText(switchKey, isEnabled ? "True" : "False");
}

FilmFormat FormatFor(Vector2 screen) {
  const auto [width, height] = Shrunk(screen, 854);
  // Both sides are rounded down to a multiple of four, and a very narrow screen still gets 4. For
  // 1080 by 2400 pixels `Shrunk` gives about 384 by 854, which becomes 384 by 852.
  FilmFormat format{.width = std::max(4, width & ~3), .height = std::max(4, height & ~3)};
  format.bitRate = static_cast<int64_t>(format.width * format.height * format.framesPerSecond * 0.07);
  return format;
}

VideoRecordingManager::VideoRecordingManager(Preferences& preferences, VideoLocalManager& kept,
                                             const AppFolders& folders)
    : _preferences(preferences), _kept(kept), _data(folders.data), _unfinished(_data.Within("recording")) {
  // `_unfinished` is made from `_data`, so `_data` must stay declared before it in the class.
  DeleteFilesIn(_unfinished);
}

void VideoRecordingManager::StartRecording() {
  if (!IsEnabled() || _current) return;
  try {
    RecordingOperation recording{.guid = NewGuid()};
    const std::filesystem::path file = _unfinished.PathOf(recording.guid + ".mp4");
    std::filesystem::create_directories(file.parent_path());
    recording.recorder = MakeOwned<ScreenRecorder>(file, FormatFor(ScreenSize()));
    // The callback refers to the recorder itself and not to `recording`, which is moved below.
    // `pauses` is declared after `recorder`, so it is destroyed before it.
    recording.pauses =
        World::Get().AppPaused().Subscribe(*this, [&recorder = *recording.recorder](bool paused) {
          LogInfo("VideoRecordingManager", "recording pause {}", paused ? "True" : "False");
          recorder.SetPaused(paused);
        });
    // Only a recording that is complete gets here. After an exception `_current` is still empty,
    // and the next start can try again.
    _current = std::move(recording);
  } catch (const std::runtime_error& error) {
    return LogError("VideoRecordingManager", "start recording exception: {}", error.what());
  }
  _isRecording.Set(true);
}

void VideoRecordingManager::TakeThumbnail() {
  if (!_current) return;
  try {
    const auto [width, height] = Shrunk(ScreenSize(), 320);
    // If the picture can't be taken, the earlier thumbnail stays.
    _current->thumbnail = PictureOfScreen(width, height);
  } catch (const std::runtime_error& error) {
    LogError("VideoRecordingManager", "create thumbnail error {}", error.what());
  }
}

Task<bool> VideoRecordingManager::StopRecordingAsync(LocalReplay data) {
  if (!_current) co_return false;
  if (data && !_current->thumbnail) TakeThumbnail();
  // Taken out before the first wait, so that a new recording can begin while this one is being
  // finished. The local keeps the recorder alive until then.
  const RecordingOperation recording = *std::exchange(_current, std::nullopt);
  _isRecording.Set(false);
  if (!data || !recording.thumbnail) {
    LogWarning("VideoRecordingManager", "{}", data ? "no thumbnail file" : "no video replay data");
    co_return false;
  }
  try {
    co_await recording.recorder->FinishAsync();
    Keep(recording, *data);
  } catch (const std::runtime_error& error) {
    LogError("VideoRecordingManager", "stop recording exception: {}", error.what());
    // Either file may not exist yet, for instance the picture when `FinishAsync` has thrown.
    // `DeleteFile` takes that as no error.
    for (const char* ending : {".mp4", ".jpg"}) DeleteFile(_unfinished.PathOf(recording.guid + ending));
    co_return false;
  }
  _kept.SaveLocalVideoReplay(std::move(data));
  co_return true;
}

void VideoRecordingManager::Keep(const RecordingOperation& recording, LocalVideoReplay& data) {
  namespace fs = std::filesystem;
  const std::string film = recording.guid + ".mp4", picture = recording.guid + ".jpg";
  // The picture is written before anything is moved, so a failure here leaves the data folder as
  // it was.
  _unfinished.Write(picture, EncodeJpeg(*recording.thumbnail, 75));
  data.guid = recording.guid;
  data.VideoPath = fs::absolute(_data.PathOf("replay_" + film));
  data.ThumbnailPath = fs::absolute(_data.PathOf(NewThumbnailName(_data)));
  LogInfo("VideoRecordingManager", "save local video replay {}\n {} KB", data.VideoPath,
          static_cast<double>(_unfinished.Size(film)) / 1024);
  // Up to here the film lies in the unfinished folder, which is why its size is read there just
  // above.
  fs::rename(_unfinished.PathOf(film), data.VideoPath);
  fs::rename(_unfinished.PathOf(picture), data.ThumbnailPath);
}

}  // namespace tidewheel::video
