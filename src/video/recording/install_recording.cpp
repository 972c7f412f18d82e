/*
 * Binds the list of films and the recorder in the game's container, and hands GameRecordingManager
 * down to the children, as it needs the game of one scene.
 */
#include "video/recording/install_recording.h"

#include "video/recording/game_recording_manager.h"
#include "video/recording/video_recording_setting_view.h"

namespace tidewheel::video {

void InstallRecording(Container& game) {
  game.Bind<VideoLocalManager>();
  game.Bind<VideoRecordingManager>().AtStart();
  game.Bind<GameRecordingManager>().IntoChildren();
}

void AddRecordingTypes(Types& types) { types.Add<VideoRecordingSettingView>(); }

}  // namespace tidewheel::video
