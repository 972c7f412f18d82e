#pragma once

#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "net/calls/user_api.h"

// What the server tells of a room.
namespace tidewheel::slots {

struct SeatInfo {
  int index = 0;
  std::string user_uuid;  // empty when it is free
  int64_t id = 0;         // by which it is taken
};
BOOST_DESCRIBE_STRUCT(SeatInfo, (), (index, user_uuid, id))

struct InGamePlayerInfo {
  std::string user_uuid;
  float x = 0, y = 0;                      // on the floor, in units of the world
  std::optional<net::UserInfo> user_info;  // where the server sends none, it is looked up

  int SeatIndex = -1;  // by the list of seats; -1 while he stands

  bool IsSitting() const { return SeatIndex >= 0; }
  // Units a second.
  float MoveSpeed() const {
    return user_info ? static_cast<float>(std::max(user_info->vip_level, 0)) * 0.25f + 0.7f : 0;
  }
};
BOOST_DESCRIBE_STRUCT(InGamePlayerInfo, (), (user_uuid, x, y, user_info))

struct RoomInfo {
  std::vector<InGamePlayerInfo> players;
  std::vector<SeatInfo> seats;
};
BOOST_DESCRIBE_STRUCT(RoomInfo, (), (players, seats))

}  // namespace tidewheel::slots
