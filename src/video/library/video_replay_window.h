#pragma once

#include "engine/controls/tab_bar.h"
#include "shell/resources/game_object_factory.h"
#include "video/library/replay_views.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::video {

// The library: the replays of this device, and the uploaded ones. It closes when an upload starts.
class VideoReplayWindow : public Component {
 public:
  static constexpr const char* prefab = "video/library";

 private:
  void Started() override;

  Ref<TabBar> tabs;  // in that order
  Injected<VideoUploadHelper> _uploadHelper;
  Injected<VideoUploadedManager> _manager;

  BOOST_DESCRIBE_CLASS(VideoReplayWindow, (Component), (), (), (tabs, _uploadHelper, _manager))
};

// Opens the library, and shows that a film is being made or uploaded.
class VideoReplayEntrance : public Component {
 private:
  void Started() override;
  Task<> ShowFlyEffectAsync(Vector3 beginPos);

  Ref<Button> entrance;
  Ref<Object> idleIcon, recordingIcon;  // both may be missing
  Ref<UploadProgressView> uploadProgress;
  Ref<Object> flyEffectPrefab;
  Injected<VideoUploadHelper> _uploadHelper;
  Injected<shell::GameObjectFactory> _objects;
  Injected<VideoRecordingManager> _videoRecordingManager;

  BOOST_DESCRIBE_CLASS(VideoReplayEntrance, (Component), (), (),
                       (entrance, idleIcon, recordingIcon, uploadProgress, flyEffectPrefab, _uploadHelper,
                        _objects, _videoRecordingManager))
};

}  // namespace tidewheel::video
