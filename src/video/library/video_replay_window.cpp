#include "video/library/video_replay_window.h"

#include "core/text/localize_manager.h"
#include "engine/stream/combine.h"
#include "engine/ui/show_tweens.h"
#include "engine/ui/stage.h"
#include "widgets/windows/close_able.h"

namespace tidewheel::video {

void VideoReplayWindow::Started() {
  _uploadHelper->UploadStarted()
      .Subscribe([this] { GetObject().GetNeeded<widgets::CloseAble>().Close(); })
      .EndWith(*this);
  _uploadHelper->EnableUploadSucceededHandle().EndWith(*this);
  tabs->SetLabel(0, core::Localized("Widgets/video_local"));
  CombineLatest(_manager->Replays().Values(), _manager->Storage())
      .Subscribe([this](const VideoUploadedManager::List& replays, int64_t storage) {
        tabs->SetLabel(1, fmt::format("{}({}/{})", core::Localized("Widgets/video_uploaded_best"),
                                      replays.size(), storage));
      })
      .EndWith(*this);
}

void VideoReplayEntrance::Started() {
  entrance->Clicked()
      .Subscribe([this] { _objects->ShowTaskAsync<VideoReplayWindow>().Forget(); })
      .EndWith(*this);
  _videoRecordingManager->IsRecordingObservable()
      .Subscribe([this](bool isRecording) {
        if (idleIcon) idleIcon->SetActive(!isRecording);
        if (recordingIcon) recordingIcon->SetActive(isRecording);
      })
      .EndWith(*this);
  _uploadHelper->ObserveLatestUploadPercent()
      .Subscribe([this](UploadPercent percent) { uploadProgress->Show(percent); })
      .EndWith(*this);
  _uploadHelper->UploadStarted()
      .Subscribe([this](Vector3 from) { return ShowFlyEffectAsync(from); })
      .EndWith(*this);
}

// From a place of the screen.
Task<> VideoReplayEntrance::ShowFlyEffectAsync(Vector3 beginPos) {
  if (!IsRunning()) co_return;
  Ref<Object> effect = &World::Get().Copy(*flyEffectPrefab, &GetObject());
  const Vector3 from = Stage::Get().ViewOf(GetObject()).ToWorld(beginPos);
  effect->SetPosition({from.x, from.y, effect->Position().z});
  co_await TweenPosition(effect, GetObject().Position(), 1);
  effect->Destroy();
}

}  // namespace tidewheel::video
