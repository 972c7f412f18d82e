#pragma once

#include "account/people/profile_parts.h"
#include "engine/stream/id_list.h"
#include "net/events/event_queue_runner.h"
#include "net/events/newest.h"
#include "shell/resources/game_object_factory.h"
#include "social/data_container.h"
#include "social/friends/friend_service.h"

namespace tidewheel::social {

struct FriendInfo {
  int64_t Id = 0;
  std::string Avatar, Nickname, Nationality;
  int32_t Level = 0;

  static constexpr JsonKey JsonKeys[] = {{"Id", "id"},
                                         {"Avatar", "avatar"},
                                         {"Nickname", "nickname"},
                                         {"Nationality", "nationality"},
                                         {"Level", "level"}};
  friend bool operator==(const FriendInfo&, const FriendInfo&) = default;
};
BOOST_DESCRIBE_STRUCT(FriendInfo, (), (Id, Avatar, Nickname, Nationality, Level))

struct FriendRequest {
  int64_t RequestId = 0, Time = 0;
  std::string Remark, Status;
  social::FriendInfo FriendInfo;  // the other one of the two

  bool IsPending() const { return Status == "pending"; }

  static constexpr JsonKey JsonKeys[] = {{"RequestId", "id"},
                                         {"Time", "time"},
                                         {"Remark", "remark"},
                                         {"Status", "status"},
                                         {"FriendInfo", "friend_info"}};
  friend bool operator==(const FriendRequest&, const FriendRequest&) = default;
};
BOOST_DESCRIBE_STRUCT(FriendRequest, (), (RequestId, Time, Remark, Status, FriendInfo))

using FriendList = IdList<FriendInfo, &FriendInfo::Id>;
using FriendRequestList = IdList<FriendRequest, &FriendRequest::RequestId>;

// The player's friends, and who has asked whom. It counts the requests that he has still to answer, and shows
// each new one at once.
class FriendManager : public DataContainer, public account::IFriends {
 public:
  FriendManager(net::EventHandleMethodMap& events, const net::EventQueueRunner& runner,
                FriendService& service, shell::GameObjectFactory& objects,
                const net::ActionCableManager& cable, const net::EventQueueHttpClient& httpClient);

  const FriendList& FriendRepo() const { return _friends; }
  // Those that are pending first; then the latest first.
  const FriendRequestList& ReceivedFriendRequests() const { return _received; }
  const FriendRequestList& SentFriendRequests() const { return _sent; }

  bool IsFriend(int64_t userId) const override { return _friends.Find(userId); }
  // Whether the player waits for his answer.
  bool IsAsked(int64_t userId) const;
  void Unfriend(int64_t userId) override { _service.Unfriend(userId); }

 private:
  Task<> LoadAsync() override;
  Task<> ShowAsync(FriendRequest request);
  void NoteChange();
  void SyncFriends(const Json& event);
  void SyncFriendRequest(const Json& event);

  const net::EventQueueRunner& _runner;
  FriendService& _service;
  shell::GameObjectFactory& _objects;
  FriendList _friends;
  FriendRequestList _received, _sent;
  net::Newest _changed;
};

}  // namespace tidewheel::social
