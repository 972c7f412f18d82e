#pragma once

#include <map>
#include <string>

#include "net/calls/decryptor.h"
#include "net/session/session_limits.h"

namespace tidewheel::net {

// What a player does in a game session, beside playing results:
//
//   {.name = "take_seat", .parameters = {{"seat_id", id}}, .isBusy = true}
struct GameAction {
  std::string name;
  std::map<std::string, std::string> parameters{};
  // See RunFromServerRequest. What moves money is sent once.
  Stated isBusy;
  bool isSentOnce = false;
  std::optional<bool> tellsOfRefusal{};
};

// The calls of a game session. They give what the server answers, opened: none when it refuses, gives an
// error or can't be reached.
class IGameRemoteApi {
 public:
  virtual ~IGameRemoteApi() = default;

  virtual Task<ServerResponse> EnterAsync(std::string gameZoneId, std::string userUuid) = 0;
  // For an array of records; the player sees nothing of it, nor of errors.
  virtual Task<ServerResponse> ConfirmAsync(std::string id, Json confirmInfos,
                                            std::map<std::string, std::string> parameters) = 0;
  // Of what he hasn't asked for, he sees no errors either, unless it moves money.
  virtual Task<ServerResponse> PerformAsync(std::string id, GameAction action) = 0;
  virtual Task<ServerResponse> LeaveAsync(std::string id, std::string pendingConfirmInfosJson) = 0;
};

class GameRemoteApi : public IGameRemoteApi, public Scoped {
 public:
  GameRemoteApi(EventQueueHttpClient& client, const Decryptor& decryptor, const SessionLimits& limits)
      : _client(client), _decryptor(decryptor), _limits(limits) {}

  Task<ServerResponse> EnterAsync(std::string gameZoneId, std::string userUuid) override;
  Task<ServerResponse> ConfirmAsync(std::string id, Json confirmInfos,
                                    std::map<std::string, std::string> parameters) override;
  Task<ServerResponse> PerformAsync(std::string id, GameAction action) override;
  Task<ServerResponse> LeaveAsync(std::string id, std::string pendingConfirmInfosJson) override;

 private:
  EventQueueHttpClient& _client;
  const Decryptor& _decryptor;
  const SessionLimits& _limits;
};

}  // namespace tidewheel::net
