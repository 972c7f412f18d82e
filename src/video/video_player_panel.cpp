/*
 * Drives one film's player and the controls around it. ShowVideo sets the times and the slider
 * back to zero and opens the address; after that the player's events switch the loader and are
 * passed on as signals, while Update copies position, length and buffered part to the controls.
 * Showing the controls for a while starts the timer in _hiding, and pausing ends it. The hold on
 * the game's volume lasts until the panel is disabled.
 */
#include "video/video_player_panel.h"

#include "core/pictures/sprite_manager.h"
#include "core/pictures/web_request_wrapper.h"
#include "core/screen/screen_manager.h"
#include "core/text/localize_manager.h"
#include "core/utils.h"
#include "engine/stream/timers.h"
#include "engine/ui/layout/aspect_fit.h"

namespace tidewheel::video {

void VideoPlayerPanel::Created() {
  auto on = [this](Button& button, auto act) { button.Clicked().Subscribe(act).EndWith(*this); };
  on(*_showContolPanelBtn, [this] { ToggleControlPanelVisibleWithAnimation(); });
  on(*_playControlBtn, [this] { _mediaPlayer->IsPlaying() ? PauseVideo() : PlayVideo(); });
  on(*_fullScreenBtn, [this] { ExpandToFullScreen(); });
  on(*_normalScreenBtn, [this] { ShrinkToNormalScreen(); });
  if (_shareBtn) on(*_shareBtn, [this] { _videoSocialShare->ShareVideoAsync(_shared).Forget(); });
  _mediaPlayer->Events().Subscribe([this](VideoEvent event) { OnEvent(event); }).EndWith(*this);
  ShowScreenButtons();
}

void VideoPlayerPanel::Enabled() {
  if (_canControlAudio) TakeSound();
}

void VideoPlayerPanel::TakeSound() {
  _lowered = _volume->Lower();
  // Lower sends its signal before it returns. By subscribing only afterwards, a panel that wasn't
  // listening yet doesn't pause itself.
  _others = _volume->Lowered().Subscribe([this] {
    PauseVideo();
    ShowControls(true);
  });
}

void VideoPlayerPanel::Disabled() {
  _lowered.End();
  _others.End();
  _retrying.Cancel();
}

void VideoPlayerPanel::ShowVideo(const std::string& url, VideoScale scaleMode, const std::string& thumbnail,
                                 std::string shared) {
  _mediaPlayer->SetScale(scaleMode);
  _aspect = scaleMode == VideoScale::Crop ? 16 / 9.f : 9 / 16.f;
  for (Text* time : {_currentTimeText.Get(), _totalTimeText.Get()}) time->SetText(SetVideoTime(0));
  // The value is remembered as it is written, since VideoSeekSlider tells a drag by its distance
  // from it.
  _videoProgressBar->SetSilently(_setVideoSeekSliderValue = 0);
  ShowBuffered(0);
  _shared = std::move(shared);
  if (_shareBtn) _shareBtn->GetObject().SetActive(!_shared.empty());
  // A poster still on its way for the film before must not arrive over the new one.
  _poster.Cancel();
  if (!thumbnail.empty()) _poster = ShowPosterAsync(thumbnail);

  // Has to come before _url changes: a retry that was still waiting for its answer would otherwise
  // open the new film again.
  _retrying.Cancel();
  _url = url;
  Open();
}

void VideoPlayerPanel::Open() {
  const std::optional<std::string> file = FilePathOf(_url);
  _mediaPlayer->Open({file ? FilmSource::Kind::File : FilmSource::Kind::Web, file.value_or(_url)});
  ShowControlsForAWhile();
  ShowLoader(true);
}

// Keeps the task, so that ShowVideo and Disabled can cancel it while the dialog waits.
Task<bool> VideoPlayerPanel::RetryAsync() { return _retrying = AskToRetryAsync(); }

// True means that the film was opened again, not that it plays: another failure comes as a new
// OnError.
Task<bool> VideoPlayerPanel::AskToRetryAsync() {
  if (co_await IsGoneAsync()) {
    _dialogs->CreateOk(core::Localized("Widgets/video_cannot_play"));
    co_return false;
  }
  if (!co_await _dialogs->CreateOkCancelAsync({}, core::Localized("Widgets/video_not_now"),
                                              core::Localized("retry")))
    co_return false;
  Open();
  co_return true;
}

// A failed file counts as gone without further checks. Of a web film only the first byte is asked
// for, as the status is all that matters: 404 is gone, while a 500, say, leads to the offer to try
// again.
Task<bool> VideoPlayerPanel::IsGoneAsync() const {
  if (!core::IsWebAddress(_url)) co_return true;
  const WebResponse first = co_await _web->SendAsync(
      {.url = _url, .headers = {{"Range", "bytes=0-0"}}, .timeout = 10, .largest = 100'000});
  co_return first.status == 404;
}

// Takes the address by value, because the task can go on after ShowVideo has returned and its
// reference has ended.
Task<> VideoPlayerPanel::ShowPosterAsync(std::string thumbnail) {
  auto poster = co_await core::Utils::SpriteManager().GetTextureAsync(std::move(thumbnail));
  _mediaPlayer->SetPoster(std::move(poster));
}

void VideoPlayerPanel::PlayVideo() {
  _mediaPlayer->Play();
  ShowControlsForAWhile();
}

void VideoPlayerPanel::PauseVideo() {
  _mediaPlayer->Pause();
  _hiding.End();
}

void VideoPlayerPanel::OnEvent(VideoEvent event) {
  LogInfo("VideoPlayerPanel", "Event: {}", ToJson(event).Text());
  switch (event) {
    case VideoEvent::FirstFrameReady:
    case VideoEvent::Unstalled:
      return ShowLoader(false);
    case VideoEvent::Stalled:
      return ShowLoader(true);
    case VideoEvent::FinishedPlaying:
      ShowControlsForAWhile();
      return OnPlayFinished.Send();
    case VideoEvent::Error:
      return OnError.Send();
  }
}

void VideoPlayerPanel::Update() {
  const VideoPlayer& player = *_mediaPlayer;
  // A drag pauses the film, but the icon stays that of a playing one, since VideoSliderUp will
  // play on.
  _playControlIcon->SetSprite(player.IsPlaying() || _wasPlayingOnScrub ? _videoPauseIcon : _videoPlayIcon);
  ShapeDisplay();
  const double duration = player.Duration();
  // Without a length there is nothing to divide by, and the zeros from ShowVideo stay. With one,
  // 30 seconds into 120 put the slider at 0.25.
  if (duration <= 0) return;
  _videoProgressBar->SetSilently(_setVideoSeekSliderValue = static_cast<float>(player.Position() / duration));
  _totalTimeText->SetText(SetVideoTime(static_cast<int64_t>(duration)));
  _currentTimeText->SetText(SetVideoTime(static_cast<int64_t>(player.Position())));
  ShowBuffered(player.Buffered() / duration);
}

// As the film is, so that all of it shows: any game may have been played standing. Until it has come, as the
// game's screen is.
void VideoPlayerPanel::ShapeDisplay() {
  auto* shape = _mediaPlayer->GetObject().Get<AspectFit>();
  const Pixels* picture = _mediaPlayer->Picture();
  // The cast keeps the fraction: 1080 by 1920 gives 0.5625, where whole numbers would give 0.
  if (shape) shape->SetAspect(picture ? static_cast<float>(picture->width) / picture->height : _aspect);
}

std::string VideoPlayerPanel::SetVideoTime(int64_t seconds) {
  // Minutes aren't split into hours: 3725 seconds are 62 minutes and 5 seconds.
  return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}

void VideoPlayerPanel::ShowBuffered(double part) {
  if (!_bufferedSliderRect) return;
  CanvasBox box = _bufferedSliderRect->GetBox();
  box.anchorMax.x = static_cast<float>(part);
  _bufferedSliderRect->SetBox(box);
}

void VideoPlayerPanel::ShowLoader(bool isLoading) {
  _loadingObj->SetActive(isLoading);
  _playControlBtn->GetObject().SetActive(!isLoading);
}

void VideoPlayerPanel::ShowControls(bool isShown) {
  // A timer from an earlier call would otherwise hide the controls too soon.
  _hiding.End();
  if (ControlPanelAvailable) _controlPanel->SetActive(isShown);
}

void VideoPlayerPanel::ShowControlsForAWhile() {
  ShowControls(true);
  _hiding = AfterReal(3).Subscribe(*this, [this] { ShowControls(false); });
}

void VideoPlayerPanel::ToggleControlPanelVisibleWithAnimation() {
  _controlPanel->IsActive() ? ShowControls(false) : ShowControlsForAWhile();
}

// The controls stay under the finger for as long as it holds them.
void VideoPlayerPanel::VideoSliderDown() {
  _wasPlayingOnScrub = _mediaPlayer->IsPlaying();
  PauseVideo();
}

void VideoPlayerPanel::VideoSeekSlider() {
  const float value = _videoProgressBar->GetValue();
  // Smaller differences from the panel's own last value aren't taken for a drag; in a film of 100
  // seconds the limit is 0.1 seconds.
  if (std::abs(value - _setVideoSeekSliderValue) > 0.001f)
    _mediaPlayer->Seek(value * _mediaPlayer->Duration());
}

void VideoPlayerPanel::VideoSliderUp() {
  // The flag is cleared even if the film can't go on, or the icon would stay wrong. A film that
  // was paused before the drag stays paused.
  if (std::exchange(_wasPlayingOnScrub, false) && _mediaPlayer->IsRunning()) PlayVideo();
}

void VideoPlayerPanel::ExpandToFullScreen() {
  if (!_canExpand || _isFullScreen.Current()) return;
  // Has to be taken before FillScreen changes the box: each turn of the screen starts from it, and
  // ShrinkToNormalScreen goes back to it.
  _normalBox = GetObject().GetBox();
  _filling = core::Utils::ScreenManager().IsLandscape().Subscribe(
      *this, [this](bool isLandscape) { FillScreen(isLandscape); });
  _isFullScreen.Set(true);
  ShowScreenButtons();
}

void VideoPlayerPanel::FillScreen(bool isLandscape) {
  const Vector2 min = isLandscape ? _fullVideoMinOffsetH : _fullVideoMinOffsetV;
  CanvasBox box = _normalBox;
  // The offsets are two opposite corners, while a box has a size and the place of its pivot.
  // Standing, (-58, -130) and (62, 233) give a size of 120 by 363; with the pivot in the middle,
  // the position is (2, 51.5).
  box.size = (isLandscape ? _fullVideoMaxOffsetH : _fullVideoMaxOffsetV) - min;
  box.position = min + Vector2(box.size.x * box.pivot.x, box.size.y * box.pivot.y);
  GetObject().SetBox(box);
}

void VideoPlayerPanel::ShrinkToNormalScreen() {
  if (!_isFullScreen.Current()) return;
  // Without this, the next turn of the screen would fill it again.
  _filling.End();
  GetObject().SetBox(_normalBox);
  _isFullScreen.Set(false);
  ShowScreenButtons();
}

void VideoPlayerPanel::ShowScreenButtons() {
  _fullScreenBtn->GetObject().SetActive(_canExpand && !_isFullScreen.Current());
  _normalScreenBtn->GetObject().SetActive(_canShrink && _isFullScreen.Current());
}

}  // namespace tidewheel::video
