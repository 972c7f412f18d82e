/*
 * Keeps the recording switch and each player's list of replays as text in the preferences, and
 * tells the server about single replays. Entering a replay and asking for its likely rank send the
 * same fields, built in one place, so the server judges the very data that it would later store.
 * Failures come back as values: an unreadable list as an empty one, a refused entry as a
 * VideoSubmitResult.
 */
#include "video/recording/video_local_data_source.h"

#include <strings.h>

#include "engine/base/log.h"
#include "engine/task/waits.h"

namespace tidewheel::video {
namespace {

constexpr const char* switchKey = "___recording_is_enabled";

std::string ListKey(int64_t userId) { return fmt::format("___video_replays_{}", userId); }

// The ratio goes with exactly two decimals, so 12.346 is sent as "12.35". The paths on the device
// are not sent; the guid is what ties the entry to the uploaded files.
WebFields UploadReplayParameters(const LocalVideoReplay& replay) {
  return {{"game", replay.game},
          {"guid", replay.guid},
          {"date", replay.date},
          {"ratio", fmt::format("{:.2f}", std::round(replay.ratio * 100) / 100)},
          {"win", std::to_string(replay.win)},
          {"user_id", std::to_string(replay.user_id)},
          {"description", replay.description},
          {"game_sublevel_id", replay.subLevelId},
          {"bet", std::to_string(replay.bet)},
          {"time", std::to_string(replay.time)}};
}

}  // namespace

bool IsRecordingEnabled(const Preferences& preferences) {
  // Only "False", in whatever case, switches it off; any other text counts as on, as does a
  // missing one through the default.
  return strcasecmp(preferences.GetText(switchKey, "True").c_str(), "False") != 0;
}

void SetIsRecordingEnabled(Preferences& preferences, bool isEnabled) {
  preferences.SetText(switchKey, isEnabled ? "True" : "False");
}

std::vector<LocalReplay> VideoLocalDataSource::GetLocalVideoReplays(int64_t userId) const {
  try {
    // The default "[]" makes a player without a stored list come out as one with no replays,
    // without a warning.
    auto replays =
        FromJson<std::vector<LocalReplay>>(Json::Parse(_preferences.GetText(ListKey(userId), "[]")));
    // Whoever walks the list reads through each pointer unchecked, so null entries must not get
    // out.
    std::erase(replays, nullptr);
    return replays;
  } catch (const JsonError& error) {
    LogWarning("VideoLocalDataSource", "the list of replays can't be read: {}", error.what());
    return {};
  }
}

void VideoLocalDataSource::SaveLocalVideoReplays(int64_t userId, const std::vector<LocalReplay>& replays) {
  _preferences.SetText(ListKey(userId), ToJson(replays).Write());
  _preferences.Save();
}

Task<VideoSubmitResult> VideoLocalDataSource::SubmitAsync(LocalReplay replay) {
  using enum VideoSubmitResult;
  const Completion<VideoSubmitResult> result;  // the first outcome counts
  net::RunFromServerCallbacks callbacks;
  // Each refusal has an event of its own, which tells more than the plain yes or no of the call:
  // it separates a full storage from a replay that is already there.
  callbacks.On("render_insufficient_storage_error", [result] { result.Set(NoEnoughStorage); })
      .On("render_already_uploaded_error", [result] { result.Set(AlreadyUploaded); });
  const bool isDone = co_await _httpClient.RunFromServerAsync({.api = "/videos",
                                                               .httpMethod = "POST",
                                                               .parameters = UploadReplayParameters(*replay),
                                                               .isBusy = false,
                                                               .tellsOfRefusal = true},
                                                              callbacks);
  // Changes nothing if a refusal has already set the result: after
  // "render_insufficient_storage_error" it stays NoEnoughStorage, whatever isDone says. Without
  // this line a call that raised neither event would leave the await below waiting forever.
  result.Set(isDone ? Success : Error);
  co_return co_await result.GetTask();
}

Task<std::string> VideoLocalDataSource::GetUploadTipAsync(LocalReplay replay, CancelToken token) {
  const net::RunFromServerRequest request{.api = "videos/estimated_ranking",
                                          .parameters = UploadReplayParameters(*replay),
                                          .isBusy = false,
                                          .isAnswerText = true};
  // Ends in one of two ways besides the token: with a text, or with an empty tip when the status
  // is 400 or more and isError isn't set. An empty answer with status 200, for example, leads to
  // another round after half a second.
  for (;;) {
    const net::ServerResponse answer = co_await _httpClient.GetResponseAsync(request, false, token);
    if (std::string tip = answer.content.Text(); !tip.empty()) co_return tip;
    if (answer.status >= 400 && !answer.isError) co_return {};  // it won't tell
    co_await Seconds(0.5).With(token);
  }
}

}  // namespace tidewheel::video
