#include "net/calls/user_api.h"

#include <fmt/ranges.h>

#include "net/calls/server_calls.h"

namespace tidewheel::net {

Task<std::optional<std::vector<UserInfo>>> UserApi::GetBriefInfosAsync(std::vector<std::string> uuids,
                                                                       CancelToken token) {
  return GetObjectAsync<std::vector<UserInfo>>(
      _client,
      {.api = "users/brief_info",
       .parameters = {{"uuids", fmt::format("[{}]", fmt::join(uuids, ","))}},
       .isBusy = false},
      false, std::move(token));
}

}  // namespace tidewheel::net
