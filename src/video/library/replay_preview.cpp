/*
 * Runs the preview of a local replay, from opening its window to starting its upload. ShowAsync
 * hands the replay to the panel through SetLocalReplay, which has to come before the tip or the
 * upload, as both work on the stored replay.
 */
#include "video/library/replay_preview.h"

#include "engine/stream/combine.h"
#include "engine/ui/stage.h"

namespace tidewheel::video {

void LocalVideoReplayPreviewPanel::Created() {
  uploadButton->Clicked().Subscribe([this] { Upload(); }).EndWith(*this);
  CombineLatest(_manager->IsUploadStorageEnough(), _manager->IsExpanding())
      .Subscribe([this](bool hasRoom, bool isExpanding) {
        // Room comes first: with it, only `upload` shows, even while an expansion runs. The three
        // conditions exclude each other and leave no gap.
        upload->SetActive(hasRoom);
        expanding->SetActive(!hasRoom && isExpanding);
        notEnoughStorage->SetActive(!hasRoom && !isExpanding);
      })
      .EndWith(*this);
}

void LocalVideoReplayPreviewPanel::SetLocalReplay(LocalReplay replay) {
  _localVideoReplay = replay;
  _shown = replay->shown;
  videoPlayer->ShowVideo(FileAddress(replay->VideoPath), _playHelper->GetScaleMode(replay->game));
  facts->Show(*replay);
  ShowTipAsync().Forget();
}

Task<> LocalVideoReplayPreviewPanel::ShowTipAsync() {
  // Cleared first, so that the tip of an earlier replay isn't read as this one's.
  tip->SetText({});
  tipLoading->SetActive(true);
  const std::string text = co_await _uploadHelper->GetUploadTipAsync(_localVideoReplay, GetScope().Token());
  uploadTipReady.Raise();
  tipLoading->SetActive(false);
  tip->SetText(text);
}

void LocalVideoReplayPreviewPanel::Upload() {
  // Not awaited, so `updated` goes out while the upload may still be running.
  _uploadHelper->UploadAsync(_localVideoReplay, Stage::Get().ViewOf(*upload).ToScreen(upload->Position()))
      .Forget();
  updated.Raise();
}

Task<> LocalVideoReplayPreviewWindow::ShowAsync(Ref<shell::GameObjectFactory> objects, std::string name,
                                                LocalReplay replay) {
  return objects->ShowTaskAsync<LocalVideoReplayPreviewWindow>(
      std::move(name), [replay](auto& window) { window.previewPanel->SetLocalReplay(replay); });
}

}  // namespace tidewheel::video
