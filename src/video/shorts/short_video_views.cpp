/*
 * Runs the windows for short videos, from the silent clip to the full film. `PlayShortVideoAsync`
 * fills in the texts, starts the closing timer and leaves the entrance to the `RenderAsync` of the
 * derived window, which calls `ShowClip` when its time has come. `_isPlayingFullVideo` turns the
 * course: once `PlayFullVideo` has set it, neither the timers nor a late `ShowClip` touch the
 * window. `Close` is virtual, so buttons, errors and timers all go through the big window's
 * closing animation.
 */
#include "video/shorts/short_video_views.h"

#include "core/screen/layer_sorter.h"
#include "core/screen/screen_manager.h"
#include "core/sound/vibrate_manager.h"
#include "core/text/number_text.h"
#include "engine/platform/audio_manager.h"
#include "engine/stream/timers.h"
#include "engine/task/waits.h"

namespace tidewheel::video {

constexpr const char* fanfare = "show_full_win";

void ShortVideoReplayWindow::Created() {
  for (Button* close : {_shrinkCloseBtn.Get(), _fullCloseBtn.Get()}) {
    if (close) close->Clicked().Subscribe([this] { Close(); }).EndWith(*this);
  }
  if (_fullBtn) _fullBtn->Clicked().Subscribe([this] { PlayFullVideo(); }).EndWith(*this);
  _videoPlayer->OnError.Subscribe([this] { Close(); }).EndWith(*this);
  _videoPlayer->OnPlayFinished.Subscribe([this] { return CloseAfterAsync(_standingTime); }).EndWith(*this);
}

Task<> ShortVideoReplayWindow::PlayShortVideoAsync(VideoInfo videoInfo) {
  // Stored before `RenderAsync` runs, which reads it for the clip and for the rolling message.
  _videoInfo = std::move(videoInfo);
  _videoPlayer->PlayingPlayer().SetMuted(true);
  for (auto* badge : {_playerMini.Get(), _playerMax.Get()}) {
    if (badge) badge->SetData(_videoInfo.Avatar, _videoInfo.NickName, _videoInfo.UserId);
  }
  _multipleTxt->SetText("×" + core::ToFormatNumber(static_cast<double>(_videoInfo.Ratio)));
  _winTxt->SetText(core::ToShortNumber(static_cast<double>(_videoInfo.Win)));
  // Counts from here and not from the clip's first picture: with 5 seconds, the small window
  // leaves the clip about 4.7.
  CloseAfterAsync(_autoCloseInterval).Forget();
  co_await RenderAsync();
}

Task<> ShortVideoReplayWindow::CloseAfterAsync(double seconds) {
  co_await Seconds(seconds);
  // Looked at after the wait, so a timer that began before the player asked for the full film does
  // nothing.
  if (!_isPlayingFullVideo) Close();
}

void ShortVideoReplayWindow::ShowClip() {
  if (_isPlayingFullVideo) return;  // the player was quicker
  _multipleAni->GetObject().SetActive(true);
  _videoPlayer->ShowVideo(FileAddress(_videoInfo.ShortVideoPath),
                          _replayViewHelper->GetScaleMode(_videoInfo.GameName));
}

void ShortVideoReplayWindow::PlayFullVideo() {
  _isPlayingFullVideo = true;
  core::Utils::LayerSorter().Set(GetObject()).EndWith(*this);  // it was no window before
  core::Utils::AudioManager().FireCustomEvent("bgm_fade_out");
  _popupAnimator->PutBack();
  _popupAnimator->SetOn(false);
  for (Object* hidden : {&_playerMini->GetObject(), _hintPanel.Get(), &_shrinkCloseBtn->GetObject(),
                         &_fullBtn->GetObject(), &_multipleAni->GetObject()}) {
    hidden->SetActive(false);
  }
  for (Object* shown : {_fullStateGo.Get(), &_playerMax->GetObject(), &_fullCloseBtn->GetObject()}) {
    shown->SetActive(true);
  }
  _playerGo->SetBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});

  // The clip was muted; the full film is heard unless the game's own sound is off.
  _videoPlayer->PlayingPlayer().SetMuted(!core::Utils::AudioManager().IsEnabled());
  _videoPlayer->TakeSound();
  _videoPlayer->ControlPanelAvailable = true;
  _videoPlayer->ExpandToFullScreen();
  _videoPlayer->ShowVideo(_videoInfo.FullVideoUrl, _replayViewHelper->GetScaleMode(_videoInfo.GameName), {},
                          FileAddress(_videoInfo.ShortVideoPath));
  if (_videoLabelsController) _videoLabelsController->SetData(_videoInfo.Labels);
}

void ShortVideoReplayWindow::Destroyed() {
  // Answers the fade-out in `PlayFullVideo`; a window that only showed its clip never faded the
  // music.
  if (_isPlayingFullVideo) core::Utils::AudioManager().FireCustomEvent("bgm_fade_in");
}

Task<> CableShortVideoReplayView::RenderAsync() {
  _popupAnimator->Play(core::Utils::ScreenManager().IsPortrait() ? "popup_v" : "popup_h");
  // In this time the player may already ask for the full film, and `ShowClip` then does nothing.
  co_await Seconds(0.3);
  ShowClip();
}

void FullScreenSuperWinReplayView::Created() {
  ShortVideoReplayWindow::Created();
  _status->Cover().EndWith(*this);
}

Task<> FullScreenSuperWinReplayView::RenderAsync() {
  _textRoller->Render(core::GetMessage(_videoInfo.MessageI18N));
  _shrinkCloseBtn->GetObject().SetActive(false);
  After(_showCloseBtnInterval)
      .Subscribe(*this, [this] { _shrinkCloseBtn->GetObject().SetActive(true); })
      .EndWith(*this);
  _popupAnimator->SetTrigger("start");
  // Kept as well as returned, so that `Close` can cancel it.
  return _opening = OpenAsync();
}

Task<> FullScreenSuperWinReplayView::OpenAsync() {
  co_await Seconds(3);
  core::Utils::AudioManager().PlaySound(fanfare);
  ShowClip();
  // Three rounds of 1.5 seconds after the first 3: the opening ends after about 7.5 seconds.
  for (int i = 0; i < 3; ++i) {
    core::Utils::VibrateManager().Vibrate();
    _shakeCamera->DoShaking();
    co_await Seconds(0.75);
    _shakeCamera->PauseShakeAndRestore();
    co_await Seconds(0.75);
  }
}

void FullScreenSuperWinReplayView::Close() {
  // The button, an error and both timers may all call this; the first one counts.
  if (std::exchange(_isClosing, true)) return;
  // Cancelled first, so that no further round shakes the camera or starts the fanfare after they
  // have been stopped below.
  _opening.Cancel();
  _shakeCamera->PauseShakeAndRestore();
  core::Utils::AudioManager().StopPlay(fanfare);
  _popupAnimator->SetTrigger("close");
  After(0.6).Subscribe(*this, [this] { GetObject().Destroy(); }).EndWith(*this);
}

void FullScreenSuperWinReplayView::Destroyed() {
  ShortVideoReplayWindow::Destroyed();
  // For a window that is destroyed without `Close`, such as one whose opening failed. The camera
  // may be gone by then.
  if (_shakeCamera) _shakeCamera->RestoreCamera();
}

}  // namespace tidewheel::video
