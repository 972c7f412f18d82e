#pragma once

#include <map>

#include "account/people/user_data_source.h"
#include "shell/resources/game_object_factory.h"
#include "shell/scenes/game_leave_manager.h"
#include "slots/room/current_player_controller.h"

namespace tidewheel::slots {

// Mirrors a room of the server's: "sync_room" brings all of it, and "enter", "move", "take_seat",
// "leave_seat" and "leave" what changes. Events change its records, and the avatars of those who have one.
// Somebody gets his when it is known who he is, as his record then stands; "update_brief_user_infos" tells of
// a new name or picture, and the player's own are those of his account.
//
// In a scene without a CurrentPlayerController the player himself has no avatar, and while he sits the scene
// numbers its seats as if his weren't there.
class Room : public Component {
 public:
  // With the server's numbers for the seats.
  const RoomInfo& Info() const { return _info; }
  // By the user's id; none when he has no avatar here.
  Player* GetPlayer(int64_t id) const;

 private:
  struct Action {
    std::string user_uuid;
    int64_t seat_id = 0;
    float x = 0, y = 0;

    BOOST_DESCRIBE_CLASS(Action, (), (user_uuid, seat_id, x, y), (), ())
  };

  void Created() override;
  Task<> Sync(RoomInfo info);
  Task<> RenderPlayerEnter(InGamePlayerInfo record);
  void RenderPlayerMove(const Action& action);
  void RenderPlayerSit(const Action& action);
  void RenderPlayerLeaveSeat(const Action& action);
  void RenderPlayerLeave(const Action& action);
  void Rename(const std::string& uuid, const std::string& nickname, const std::string& avatar);

  void ShowAll();
  void Show(const InGamePlayerInfo& record);
  void Unseat(InGamePlayerInfo& record);
  Seat* SceneSeat(int serversIndex);
  bool IsHidden(const std::string& uuid) const {
    return !_currentPlayerController && uuid == _accountInfo->UuId();
  }
  InGamePlayerInfo* RecordOf(const std::string& uuid);
  Player* AvatarOf(const std::string& uuid) const;

  std::vector<std::string> Strangers() const;
  Task<> MeetAsync(std::vector<std::string> uuids);
  Task<bool> LookUpAsync(std::vector<std::string> uuids);
  Task<> KeepLookingUpAsync();

  Ref<Seats> seats;
  Ref<Player> player;       // the template of the avatars
  Ref<Object> playerGroup;  // where they stand; none: below the room
  Injected<shell::GameObjectFactory> _objects;
  Injected<net::EventHandleMethodMap> _events;
  Injected<shell::GameLeaveManager> _gameLeaveManager;
  Injected<account::CurrentUserInfo> _accountInfo;
  Injected<account::UserDataSource> _userDataSource;
  InjectedIfBound<CurrentPlayerController> _currentPlayerController;

  RoomInfo _info;
  std::map<std::string, Ref<Player>> _avatars;  // by uuid
  Completion<> _nextSync;
  Task<> _lookingUp;

  BOOST_DESCRIBE_CLASS(Room, (Component), (), (),
                       (seats, player, playerGroup, _objects, _events, _gameLeaveManager, _accountInfo,
                        _userDataSource, _currentPlayerController))
};

}  // namespace tidewheel::slots
