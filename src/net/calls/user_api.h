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

class UserApi : public Scoped {
 public:
  explicit UserApi(EventQueueHttpClient& client) : _client(client) {}

  // None after an error or a refusal.
  Task<std::optional<std::vector<UserInfo>>> GetBriefInfosAsync(std::vector<std::string> uuids,
                                                                CancelToken token = {});

 private:
  EventQueueHttpClient& _client;
};

}  // namespace tidewheel::net
