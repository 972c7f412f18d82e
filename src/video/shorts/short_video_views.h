#pragma once

#include "engine/animate/animator.h"
#include "slots/legacy/scenery/scene_effects.h"
#include "video/shorts/video_info.h"
#include "video/video_replay_view_helper.h"
#include "widgets/motion/marquee.h"

namespace tidewheel::video {

// Shows a short video without sound, and goes by itself: after a while, or soon after the film's end, unless
// the player has asked for all of it.
class ShortVideoReplayWindow : public Component {
 public:
  // Ends when it has opened.
  Task<> PlayShortVideoAsync(VideoInfo videoInfo);
  // From the web, large, with sound and controls. It then stays until it is closed.
  void PlayFullVideo();
  virtual void Close() { GetObject().Destroy(); }

 protected:
  void Created() override;
  virtual Task<> RenderAsync() = 0;
  void Destroyed() override;
  void ShowClip();

  Ref<Button> _shrinkCloseBtn;
  Ref<Animator> _popupAnimator;
  VideoInfo _videoInfo;

 private:
  Task<> CloseAfterAsync(double seconds);

  Ref<VideoPlayerPanel> _videoPlayer;
  Ref<Text> _multipleTxt, _winTxt;
  Ref<Animator> _multipleAni;  // hidden until the clip begins
  Ref<account::UserProfileEntrance> _playerMini;
  float _standingTime = 2, _autoCloseInterval = 5;
  // For the full video; a view that doesn't offer it has none of these.
  Ref<Button> _fullBtn, _fullCloseBtn;
  Ref<account::UserProfileEntrance> _playerMax;
  Ref<Object> _playerGo, _hintPanel, _fullStateGo;
  Ref<VideoLabelsController> _videoLabelsController;
  Injected<VideoReplayViewHelper> _replayViewHelper;
  bool _isPlayingFullVideo = false;

  BOOST_DESCRIBE_CLASS(ShortVideoReplayWindow, (Component), (), (_shrinkCloseBtn, _popupAnimator),
                       (_videoPlayer, _multipleTxt, _winTxt, _multipleAni, _playerMini, _standingTime,
                        _autoCloseInterval, _fullBtn, _fullCloseBtn, _playerMax, _playerGo, _hintPanel,
                        _fullStateGo, _videoLabelsController, _replayViewHelper))
};

// Small, at the edge of the screen.
class CableShortVideoReplayView : public ShortVideoReplayWindow {
 private:
  Task<> RenderAsync() override;

  BOOST_DESCRIBE_CLASS(CableShortVideoReplayView, (ShortVideoReplayWindow), (), (), ())
};

// For the greatest wins: over all else, with a fanfare, shaking the screen and the phone.
class FullScreenSuperWinReplayView : public ShortVideoReplayWindow {
 public:
  void Close() override;

 private:
  void Created() override;
  Task<> RenderAsync() override;
  void Destroyed() override;
  Task<> OpenAsync();

  float _showCloseBtnInterval = 10;
  Ref<widgets::TextRoller> _textRoller;
  Ref<legacy::ShakeCamera> _shakeCamera;
  Injected<net::SystemStatus> _status;
  Task<> _opening;
  bool _isClosing = false;

  BOOST_DESCRIBE_CLASS(FullScreenSuperWinReplayView, (ShortVideoReplayWindow), (), (),
                       (_showCloseBtnInterval, _textRoller, _shakeCamera, _status))
};

}  // namespace tidewheel::video
