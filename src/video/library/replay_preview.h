#pragma once

#include "video/library/replay_views.h"
#include "video/video_replay_view_helper.h"

namespace tidewheel::video {

// Plays a replay of this device, tells where it would rank, and offers to upload it; or, while there is no
// room for it, to make some.
class LocalVideoReplayPreviewPanel : public Component {
 public:
  void SetLocalReplay(LocalReplay replay);

 private:
  void Created() override;
  void Upload();
  Task<> ShowTipAsync();

  Ref<VideoPlayerPanel> videoPlayer;
  Ref<ReplayFactsView> facts;
  Ref<Object> upload, notEnoughStorage, expanding;  // one of them shows
  Ref<Button> uploadButton;
  Ref<Object> tipLoading;
  Ref<Text> tip;
  SceneEvent<> updated;  // the upload has begun
  SceneEvent<> uploadTipReady;
  Injected<VideoUploadedManager> _manager;
  Injected<VideoUploadHelper> _uploadHelper;
  Injected<VideoReplayViewHelper> _playHelper;
  LocalReplay _localVideoReplay;
  std::shared_ptr<void> _shown;

  BOOST_DESCRIBE_CLASS(LocalVideoReplayPreviewPanel, (Component), (), (),
                       (videoPlayer, facts, upload, notEnoughStorage, expanding, uploadButton, tipLoading,
                        tip, updated, uploadTipReady, _manager, _uploadHelper, _playHelper))
};

// A window around the panel: in the library, and after a big win.
class LocalVideoReplayPreviewWindow : public Component {
 public:
  // Opens the template of this name, and ends when the window has gone; at once when it can't be had.
  static Task<> ShowAsync(Ref<shell::GameObjectFactory> objects, std::string name, LocalReplay replay);

 private:
  Ref<LocalVideoReplayPreviewPanel> previewPanel;

  BOOST_DESCRIBE_CLASS(LocalVideoReplayPreviewWindow, (Component), (), (), (previewPanel))
};

}  // namespace tidewheel::video
