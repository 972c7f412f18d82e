#pragma once

#include "engine/controls/button.h"
#include "engine/lists/recycling_list_view.h"
#include "engine/ui/graphics/image.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "shell/lobby/nodes/node_view.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::shell {

// A player's picture, which leads to his profile.
class IUserProfileEntrance {
 public:
  virtual ~IUserProfileEntrance() = default;
  virtual void SetData(const std::string& avatar, int64_t userId) = 0;
};

// A room, and the level of the game that is played there.
struct RoomItemData {
  std::string Game;
  GameRoomInfo Room;
  LobbyGameLevelInfo LevelInfo;
  bool IsLevelLock = false;
};

// Shows a room, and enters it.
class RoomListItemView : public ListCell<RoomItemData> {
 public:
  void SetData(const RoomItemData& data) override;

 protected:
  // All but who sits there, and the chests.
  void ShowRoom(const RoomItemData& data);

 private:
  void Created() override;

  Ref<Button> btnEnter;
  Ref<Text> txtRoomName, txtMinBet;
  Ref<Object> lock;
  Ref<Text> lockedUntil;  // on that, the player level that it takes
  Color lockedTint{0.55f, 0.55f, 0.55f};
  // These may be fewer than the room has: the others don't show.
  std::vector<Ref<Image>> chests;
  std::vector<Ref<Object>> userProfileEntrances;  // by seats; each has an IUserProfileEntrance
  Sprite closeSprite, openSprite;                 // of the chests
  Injected<GameEntranceManager> _manager;
  RoomItemData _data;

  BOOST_DESCRIBE_CLASS(RoomListItemView, (ListCell<RoomItemData>), (), (),
                       (btnEnter, txtRoomName, txtMinBet, lock, lockedUntil, lockedTint, chests,
                        userProfileEntrances, closeSprite, openSprite, _manager))
};

// A room of the game in which players vote: it shows nobody, and no chests.
class VoteGameRoomListItemView : public RoomListItemView {
 public:
  void SetData(const RoomItemData& data) override { ShowRoom(data); }

  BOOST_DESCRIBE_CLASS(VoteGameRoomListItemView, (RoomListItemView), (), (), ())
};

class RoomList : public RecyclingListView<RoomItemData> {
  BOOST_DESCRIBE_CLASS(RoomList, (RecyclingListView<RoomItemData>), (), (), ())
};

// Lets the player choose one of the rooms of a game that is played with others.
class RoomListWindow : public NodeView {
 public:
  void SetName(const std::string& game) override;

 private:
  void Show(const std::string& game, const std::vector<GameRoomInfo>& rooms);

  Ref<RoomList> list;
  Ref<widgets::ListStatus> status;
  Injected<GameInfoDataSource> _games;
  Injected<GameEntranceManager> _manager;
  core::AskedByKey<std::string, std::vector<GameRoomInfo>> _rooms{
      [this](std::string game) { return _games->RequestRoomInfosAsync(std::move(game)); }};

  BOOST_DESCRIBE_CLASS(RoomListWindow, (NodeView), (), (), (list, status, _games, _manager))
};

}  // namespace tidewheel::shell
