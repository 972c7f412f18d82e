#pragma once

#include <memory>
#include <optional>

#include "core/text/localize.h"
#include "social/records/broadcast_video.h"

namespace tidewheel::social {

// A message to all players: of the house about one of them, or written by one.
struct BroadcastMessage {
  static constexpr const char *ofSystem = "broadcast", *ofUser = "user_broadcast";

  std::string Type, Tag;
  int64_t UserId = 0;
  std::string Avatar, Nickname;

  // Of the house:
  core::MessageI18n Message;
  std::optional<BroadcastVideo> Video;
  std::vector<VideoLabel> Labels;

  // Of a player:
  std::string Content, Club;
  int VipLevel = 0;

  bool IsRead = false;  // it has been seen in the message box

  bool IsOfUser() const { return Type == ofUser; }

  static constexpr JsonKey JsonKeys[] = {
      {"Type", "type"},         {"Tag", "tag"},         {"UserId", "user_id"}, {"Avatar", "avatar"},
      {"Nickname", "nickname"}, {"Message", "message"}, {"Video", "video"},    {"Labels", "labels"},
      {"Content", "content"},   {"Club", "club"},       {"VipLevel", "vip"}};
};
BOOST_DESCRIBE_STRUCT(BroadcastMessage, (),
                      (Type, Tag, UserId, Avatar, Nickname, Message, Video, Labels, Content, Club, VipLevel))

using SharedBroadcast = std::shared_ptr<BroadcastMessage>;

}  // namespace tidewheel::social
