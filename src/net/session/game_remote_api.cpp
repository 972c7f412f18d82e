#include "net/session/game_remote_api.h"

namespace tidewheel::net {
namespace {

RunFromServerRequest Put(const std::string& id, const char* call,
                         const std::map<std::string, std::string>& parameters, bool isBusy) {
  return {.api = "game_sessions/" + PathSegment(id) + "/" + call,
          .httpMethod = "PUT",
          .parameters = WebFields(parameters.begin(), parameters.end()),
          .isBusy = isBusy};
}

}  // namespace

Task<ServerResponse> GameRemoteApi::EnterAsync(std::string gameZoneId, std::string userUuid) {
  RunFromServerRequest request = {
      .api = "game_sessions/enter",
      .httpMethod = "POST",
      .parameters = {{"game_zone_id", std::move(gameZoneId)}, {"user_uuid", std::move(userUuid)}},
      .isBusy = true,
      .timeoutSeconds = _limits.enter_time_out,
      .tellsOfRefusal = false};
  return _decryptor.HandleRequest(_client.GetResponseAsync(std::move(request)));
}

Task<ServerResponse> GameRemoteApi::ConfirmAsync(std::string id, Json confirmInfos,
                                                 std::map<std::string, std::string> parameters) {
  parameters["confirm_infos"] = confirmInfos.Write();
  RunFromServerRequest request = Put(id, "confirm", parameters, false);
  request.timeoutSeconds = _limits.confirm_time_out;
  request.tellsOfRefusal = true;  // each time: it is of what he has played
  return _decryptor.HandleRequest(_client.GetResponseAsync(std::move(request), false));
}

Task<ServerResponse> GameRemoteApi::PerformAsync(std::string id, GameAction action) {
  action.parameters["perform"] = action.name;
  RunFromServerRequest request = Put(id, "perform", action.parameters, action.isBusy);
  request.isSentOnce = action.isSentOnce;
  request.tellsOfRefusal = action.tellsOfRefusal;
  const bool tellsOfErrors = action.isBusy || action.isSentOnce;
  return _decryptor.HandleRequest(_client.GetResponseAsync(std::move(request), tellsOfErrors));
}

Task<ServerResponse> GameRemoteApi::LeaveAsync(std::string id, std::string pendingConfirmInfosJson) {
  RunFromServerRequest request =
      Put(id, "perform",
          {{"perform", "leave"}, {"pending_confirm_infos", std::move(pendingConfirmInfosJson)}}, true);
  co_return co_await _client.GetResponseAsync(std::move(request), false);
}

}  // namespace tidewheel::net
