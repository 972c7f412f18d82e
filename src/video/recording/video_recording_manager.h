#pragma once

#include "engine/platform/folder.h"
#include "engine/video/screen_recorder.h"
#include "video/recording/video_local_manager.h"

namespace tidewheel::video {

// The player's switch; on, until he says otherwise.
bool IsRecordingEnabled(const Preferences& preferences);
void SetIsRecordingEnabled(Preferences& preferences, bool isEnabled);

// The film for a screen of this size in pixels: 852 on its long side.
FilmFormat FormatFor(Vector2 screen);

// Films the screen, one recording at a time. Until a recording is saved its files lie in a folder of their
// own, which is emptied at each start.
class VideoRecordingManager : public Scoped {
 public:
  VideoRecordingManager(Preferences& preferences, VideoLocalManager& kept, const AppFolders& folders);

  // Switching off doesn't end a recording that runs.
  bool IsEnabled() const { return IsRecordingEnabled(_preferences); }
  void SetIsEnabled(bool isEnabled) { SetIsRecordingEnabled(_preferences, isEnabled); }

  bool IsRecording() const { return _isRecording.Current(); }
  Stream<bool> IsRecordingObservable() const { return _isRecording.Values(); }

  // Nothing happens while it is switched off, or records already.
  void StartRecording();
  // In place of the one before. A recording without one gets that of its last moment.
  void TakeThumbnail();
  // Whether the replay was saved; it has its guid and its files then. Without `data` the recording is thrown
  // away. The next one may begin at once.
  Task<bool> StopRecordingAsync(LocalReplay data);

 private:
  struct RecordingOperation {
    std::string guid;
    Owned<ScreenRecorder> recorder;
    std::optional<Pixels> thumbnail;
    Subscription pauses;
  };
  void Keep(const RecordingOperation& recording, LocalVideoReplay& data);

  Preferences& _preferences;
  VideoLocalManager& _kept;
  const Folder _data, _unfinished;
  std::optional<RecordingOperation> _current;
  Property<bool> _isRecording;
};

}  // namespace tidewheel::video
