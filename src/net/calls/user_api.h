#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "net/calls/event_queue_http_client.h"

namespace tidewheel::net {

// A player, as others see him. A brief one has only the first five.
struct UserInfo {
  std::string uuid;
  int64_t id = 0;
  std::string avatar, nickname, nationality;
  std::string gender;
  int vip_level = 0, level = 0;
  int64_t coin = 0, gem = 0, box = 0, chip = 0;
  std::string slogan;
  Json replays;  // of big wins
};
BOOST_DESCRIBE_STRUCT(UserInfo, (),
                      (uuid, id, avatar, nickname, nationality, gender, vip_level, level, coin, gem, box,
                       chip, slogan, replays))

class IUserApi {
 public:
  virtual ~IUserApi() = default;

  // None after an error or a refusal.
  virtual Task<std::optional<std::vector<UserInfo>>> GetBriefInfosAsync(std::vector<std::string> uuids,
                                                                        CancelToken token = {}) = 0;
};

class UserApi : public IUserApi, public Scoped {
 public:
  explicit UserApi(IEventQueueHttpClient& client) : _client(client) {}

  Task<std::optional<std::vector<UserInfo>>> GetBriefInfosAsync(std::vector<std::string> uuids,
                                                                CancelToken token = {}) override;

 private:
  IEventQueueHttpClient& _client;
};

}  // namespace tidewheel::net
