/*
 * Declares the list of this device's replays and the cell that shows one of them. The list feeds
 * its cells from the local manager, and a cell combines the replay's facts with the progress of
 * its upload.
 */
#pragma once

#include "engine/lists/recycling_list_view.h"
#include "video/library/replay_views.h"
#include "video/recording/video_recording_manager.h"
#include "video/video_replay_view_helper.h"
#include "widgets/lists/status_list.h"

namespace tidewheel::video {

// A replay of this device: to be played, looked over for upload, or deleted.
class LocalVideoReplayListViewItem : public ListCell<LocalReplay> {
 public:
  void SetData(const LocalReplay& replay) override;
  // Play, Preview and Delete use the replay of the last SetData and must not be called before it.
  void Play();
  void Preview();
  void Delete();

 private:
  // Tells the player when the film's file is gone, and gives false. Delete doesn't ask it, so a
  // replay whose file is missing can still be removed.
  bool CheckFile();

  Ref<ReplayFactsView> facts;
  Ref<UploadProgressView> progress;
  Ref<Button> previewButton, deleteButton;
  Injected<VideoLocalManager> _videoLocalManager;
  Injected<VideoUploadHelper> _uploadHelper;
  Injected<VideoReplayViewHelper> _viewHelper;
  Injected<shell::DialogWindow::Factory> _dialogFactory;
  Injected<shell::GameObjectFactory> _objects;
  LocalReplay _replay;
  // Set together with `_replay`, so that the progress shown is that of the replay shown.
  Subscription _uploading;

  BOOST_DESCRIBE_CLASS(LocalVideoReplayListViewItem, (ListCell<LocalReplay>), (Play, Preview, Delete), (),
                       (facts, progress, previewButton, deleteButton, _videoLocalManager, _uploadHelper,
                        _viewHelper, _dialogFactory, _objects))
};

// Takes its rows from the manager by itself, but reads the recording switch only when it starts
// and in EnableRecording.
class LocalVideoReplayListView : public widgets::StatusList<LocalReplay> {
 public:
  void EnableRecording();

 private:
  void Started() override;
  // Must run again after each change of the switch, which it doesn't observe.
  void ShowSwitch();

  Ref<Object> notEnabled, tip;  // one of them shows, as the player's switch is
  Injected<VideoLocalManager> _videoLocalManager;
  Injected<VideoRecordingManager> _videoRecordingManager;

  BOOST_DESCRIBE_CLASS(LocalVideoReplayListView, (widgets::StatusList<LocalReplay>), (EnableRecording), (),
                       (notEnabled, tip, _videoLocalManager, _videoRecordingManager))
};

}  // namespace tidewheel::video
