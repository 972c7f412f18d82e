#pragma once

#include "engine/platform/preferences.h"
#include "net/calls/event_queue_http_client.h"
#include "video/recording/local_video_replay.h"

namespace tidewheel::video {

// The player's switch; on, until he says otherwise.
bool IsRecordingEnabled(const Preferences& preferences);
void SetIsRecordingEnabled(Preferences& preferences, bool isEnabled);

enum class VideoSubmitResult { AlreadyUploaded, NoEnoughStorage, Success, Error };

// What is stored of the replays of this device, and what the server is told of them.
class VideoLocalDataSource : public Scoped {
 public:
  VideoLocalDataSource(Preferences& preferences, net::EventQueueHttpClient& httpClient)
      : _preferences(preferences), _httpClient(httpClient) {}

  // The newest first. A list that can't be read is empty.
  std::vector<LocalReplay> GetLocalVideoReplays(int64_t userId) const;
  // On the disk when this returns.
  void SaveLocalVideoReplays(int64_t userId, const std::vector<LocalReplay>& replays);

  // Enters a replay whose files have been uploaded.
  Task<VideoSubmitResult> SubmitAsync(LocalReplay replay);
  // What the server thinks of its rank. Asks again and again, until that has something to say.
  Task<std::string> GetUploadTipAsync(LocalReplay replay, CancelToken token);

 private:
  Preferences& _preferences;
  net::EventQueueHttpClient& _httpClient;
};

}  // namespace tidewheel::video
