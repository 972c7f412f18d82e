/*
 * Shows the replays of this device and lets the player play, preview or delete them. The list
 * follows VideoLocalManager, and a cell keeps the replay it was given last, on which its actions
 * work.
 */
#include "video/library/local_replay_list.h"

#include <filesystem>

#include "core/text/localize_manager.h"
#include "video/library/replay_preview.h"

namespace tidewheel::video {

void LocalVideoReplayListViewItem::SetData(const LocalReplay& replay) {
  _replay = replay;
  facts->Show(*replay);
  // One field holds the subscription, so a reused cell replaces that of its previous replay.
  _uploading = _uploadHelper->ObserveUploadPercent(replay).Subscribe([this](UploadPercent percent) {
    progress->Show(percent);
    // The test is for a value, not for its size: an upload at 0 percent already blocks preview and
    // deletion.
    previewButton->GetObject().SetActive(!percent);
    deleteButton->SetInteractable(!percent);
  });
}

void LocalVideoReplayListViewItem::Play() {
  if (CheckFile())
    _viewHelper->PlayLocalVideo(FileAddress(_replay->VideoPath), {}, _replay->game, _replay->shown);
}

void LocalVideoReplayListViewItem::Preview() {
  if (CheckFile())
    LocalVideoReplayPreviewWindow::ShowAsync(_objects.Get(), "video/preview", _replay).Forget();
}

void LocalVideoReplayListViewItem::Delete() {
  VideoLocalManager& manager = *_videoLocalManager;
  // The callback takes the manager and a copy of the replay instead of `this`, as the cell may
  // show another replay by the time the player confirms.
  _dialogFactory->CreateOkCancel({}, core::Localized("Widgets/ensure_delete_local_video"),
                                 {manager, [&manager, replay = _replay] { manager.Delete(replay); }});
}

bool LocalVideoReplayListViewItem::CheckFile() {
  if (std::filesystem::exists(_replay->VideoPath)) return true;
  _dialogFactory->CreateOk(core::Localized("Widgets/video_cannot_play"));
  return false;
}

void LocalVideoReplayListView::Started() {
  ShowSwitch();
  Follow(_videoLocalManager->Replays());
}

void LocalVideoReplayListView::EnableRecording() {
  _videoRecordingManager->SetIsEnabled(true);
  ShowSwitch();
}

void LocalVideoReplayListView::ShowSwitch() {
  tip->SetActive(_videoRecordingManager->IsEnabled());
  notEnabled->SetActive(!_videoRecordingManager->IsEnabled());
}

}  // namespace tidewheel::video
