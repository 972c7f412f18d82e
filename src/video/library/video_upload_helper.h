#pragma once

#include "shell/dialogs/dialog_window.h"
#include "video/library/video_local_manager.h"

namespace tidewheel::video {

// An upload as the player starts it, with what he is told of its end.
class VideoUploadHelper : public Scoped {
 public:
  VideoUploadHelper(VideoLocalManager& manager, shell::DialogWindow::Factory& dialogs)
      : _videoLocalManager(manager), _dialogFactory(dialogs) {}

  Task<> UploadAsync(LocalReplay replay, Vector3 uploadButtonPosition);
  // Where the button was that has started one, in pixels of the screen.
  const Stream<Vector3>& UploadStarted() const { return _started; }

  // A success doesn't interrupt the game: it is told only while this handle lives, or when the next does.
  Subscription EnableUploadSucceededHandle();

 private:
  VideoLocalManager& _videoLocalManager;
  shell::DialogWindow::Factory& _dialogFactory;
  Subject<Vector3> _started;
  Property<bool> _hasUntoldSuccess;
};

}  // namespace tidewheel::video
