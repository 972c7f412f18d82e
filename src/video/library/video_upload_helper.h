#pragma once

#include "shell/dialogs/dialog_window.h"
#include "video/library/upload_utility.h"
#include "video/library/video_uploaded_manager.h"
#include "video/recording/video_local_manager.h"

namespace tidewheel::video {

enum class UploadResult { Success, UploadFileFailed, UploadNoEnoughStorageFailed, AlreadyUploaded, Error };

// 0 to 99; none while nothing uploads.
using UploadPercent = std::optional<int>;

// What goes up: takes replays from this device to the server. Several may be on their way.
class VideoUploadHelper : public Scoped {
 public:
  VideoUploadHelper(VideoLocalManager& kept, VideoUploadedManager& uploaded, UploadUtility& storage,
                    net::EventQueueHttpClient& httpClient, shell::DialogWindow::Factory& dialogs)
      : _kept(kept),
        _uploaded(uploaded),
        _storage(storage),
        _httpClient(httpClient),
        _dialogFactory(dialogs) {}

  // What the server thinks of its rank. Asks again and again, until that has something to say.
  Task<std::string> GetUploadTipAsync(LocalReplay replay, CancelToken token);

  // Thumbnail, film, then the word to the server. The device keeps the replay unless the server has it. For
  // one that is on its way already, this is an Error.
  Task<UploadResult> SendAsync(LocalReplay replay);
  // The same, for a player who has pressed a button there, in pixels of the screen: he is told of its end. A
  // success doesn't interrupt the game: it is told only while the handle lives, or when the next does.
  Task<> UploadAsync(LocalReplay replay, Vector3 uploadButtonPosition);
  const Stream<Vector3>& UploadStarted() const { return _started; }
  Subscription EnableUploadSucceededHandle();

  // Now, then each change: of one replay, and of the latest of those that upload.
  Stream<UploadPercent> ObserveUploadPercent(LocalReplay replay) const;
  Stream<UploadPercent> ObserveLatestUploadPercent() const;

 private:
  Subscription MarkAsUploading(const LocalReplay& replay);
  Task<bool> UploadFileAsync(LocalReplay replay, std::string name, std::string path, int from, int to);
  Task<UploadResult> SubmitAsync(LocalReplay replay);

  VideoLocalManager& _kept;
  VideoUploadedManager& _uploaded;
  UploadUtility& _storage;
  net::EventQueueHttpClient& _httpClient;
  shell::DialogWindow::Factory& _dialogFactory;
  std::vector<LocalReplay> _uploading;  // in the order of starting
  Signal _progressed;
  Subject<Vector3> _started;
  Property<bool> _hasUntoldSuccess;
};

}  // namespace tidewheel::video
