/*
 * Ties a toggle to the stored recording switch: it shows the value at the start and passes the
 * player's changes on.
 */
#pragma once

#include "engine/controls/toggle.h"
#include "engine/inject/injected.h"
#include "video/recording/video_recording_manager.h"

namespace tidewheel::video {

// The switch for filming big wins.
class VideoRecordingSettingView : public Component {
 private:
  void Started() override {
    // Set before the subscription, so that showing the stored value isn't taken for a change by
    // the player.
    recordingEnable->SetStatus(_videoRecordingManager->IsEnabled());
    recordingEnable->ValueChanged()
        .Subscribe([this](bool isOn) { _videoRecordingManager->SetIsEnabled(isOn); })
        .EndWith(*this);
  }

  Ref<Toggle> recordingEnable;
  Injected<VideoRecordingManager> _videoRecordingManager;

  BOOST_DESCRIBE_CLASS(VideoRecordingSettingView, (Component), (), (),
                       (recordingEnable, _videoRecordingManager))
};

}  // namespace tidewheel::video
