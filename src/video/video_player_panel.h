#pragma once

#include "engine/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "engine/web/web_client.h"
#include "video/seeking.h"
#include "video/video_social_share.h"
#include "video/video_volume.h"

namespace tidewheel::video {

// Where every film of the game plays: the picture, and controls that hide by themselves.
class VideoPlayerPanel : public Component {
 public:
  // Starts by itself. Addresses are of the web, or "file://…"; the last two may be empty. `shared` is what
  // the share button hands on; without one it is hidden.
  void ShowVideo(const std::string& url, VideoScale scaleMode, const std::string& thumbnail = {},
                 std::string shared = {});
  void PlayVideo();
  void PauseVideo();
  // While it shows, the game is quieter; other films pause now, and this one when another takes the sound.
  void TakeSound();
  // For a film that has failed: what is gone says so, all else can be tried again. Whether it is.
  Task<bool> RetryAsync();
  VideoPlayer& PlayingPlayer() const { return *_mediaPlayer; }

  void ExpandToFullScreen();
  void ShrinkToNormalScreen();
  const ReadOnlyProperty<bool>& IsFullScreen() const { return _isFullScreen; }

  void VideoSliderDown();
  void VideoSeekSlider();
  void VideoSliderUp();
  void ToggleControlPanelVisibleWithAnimation();

  // 62:05
  static std::string SetVideoTime(int64_t seconds);

  Signal OnPlayFinished, OnError;
  bool ControlPanelAvailable = false;  // otherwise it stays as its template has it

 private:
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Update() override;

  void OnEvent(VideoEvent event);
  void Open();
  Task<bool> AskToRetryAsync();
  Task<bool> IsGoneAsync() const;
  Task<> ShowPosterAsync(std::string thumbnail);
  void ShowLoader(bool isLoading);
  void ShowControls(bool isShown);
  void ShowControlsForAWhile();
  void ShowBuffered(double part);
  void ShapeDisplay();
  void ShowScreenButtons();
  void FillScreen(bool isLandscape);

  Ref<Button> _fullScreenBtn, _normalScreenBtn, _playControlBtn, _showContolPanelBtn;
  Ref<Button> _shareBtn;  // may be missing
  Ref<Slider> _videoProgressBar;
  Ref<VideoPlayer> _mediaPlayer;
  Ref<Object> _bufferedSliderRect;  // may be missing
  Ref<Image> _playControlIcon;
  Sprite _videoPauseIcon, _videoPlayIcon;
  Ref<Object> _loadingObj, _controlPanel;
  Ref<Text> _totalTimeText, _currentTimeText;
  bool _canControlAudio = true;  // it takes the sound as soon as it shows
  bool _canExpand = false, _canShrink = false;
  // Its corners on the full screen, from its anchors: lying and standing.
  Vector2 _fullVideoMaxOffsetH{-314.43f, -124.48f}, _fullVideoMinOffsetH{-319.15f, -253.2f};
  Vector2 _fullVideoMaxOffsetV{62, 233}, _fullVideoMinOffsetV{-58, -130};
  Injected<VideoSocialShareManager> _videoSocialShare;
  Injected<VideoVolume> _volume;
  Injected<shell::DialogWindow::Factory> _dialogs;
  Injected<IWebClient> _web;

  Property<bool> _isFullScreen;
  CanvasBox _normalBox;
  float _aspect = 16 / 9.f;
  std::string _url, _shared;
  float _setVideoSeekSliderValue = 0;  // by the panel itself, last
  bool _wasPlayingOnScrub = false;
  Subscription _lowered, _others, _hiding, _filling;
  Task<> _poster;
  Task<bool> _retrying;

  BOOST_DESCRIBE_CLASS(VideoPlayerPanel, (Component),
                       (VideoSliderDown, VideoSeekSlider, VideoSliderUp, ControlPanelAvailable), (),
                       (_fullScreenBtn, _normalScreenBtn, _playControlBtn, _showContolPanelBtn, _shareBtn,
                        _videoProgressBar, _mediaPlayer, _bufferedSliderRect, _playControlIcon,
                        _videoPauseIcon, _videoPlayIcon, _loadingObj, _controlPanel, _totalTimeText,
                        _currentTimeText, _canControlAudio, _canExpand, _canShrink, _fullVideoMaxOffsetH,
                        _fullVideoMinOffsetH, _fullVideoMaxOffsetV, _fullVideoMinOffsetV, _videoSocialShare,
                        _volume, _dialogs, _web))
};

}  // namespace tidewheel::video
