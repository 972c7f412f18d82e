/*
 * Shows the rooms of one game and lets the player enter one. The window follows the request for
 * the game's rooms, joins each room with its level into a row and hands the rows to the list. A
 * cell draws its row and keeps a copy in _data, which the click reads.
 */
#include "shell/lobby/entering/room_list_window.h"

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"

namespace tidewheel::shell {

void RoomListItemView::Created() {
  // Subscribed once for each cell, while _data changes with every row it shows, so the click must
  // read _data then and not capture a room here.
  btnEnter->Clicked()
      .Subscribe([this] { _manager->EnterRoom(_data.Game, _data.LevelInfo, _data.Room.game_zone_id); })
      .EndWith(*this);
}

void RoomListItemView::ShowRoom(const RoomItemData& data) {
  _data = data;
  lock->SetActive(data.IsLevelLock);
  lockedUntil->SetText(core::Localized("level_N", {{"{N}", std::to_string(data.LevelInfo.locked_until)}}));
  btnEnter->GetObject().GetNeeded<Image>().SetColor(data.IsLevelLock ? lockedTint : Color());
  txtRoomName->SetText(data.Room.name);
  txtMinBet->SetText(core::Localized("min_bet") + ": " +
                     core::ToShortNumber(static_cast<double>(data.LevelInfo.MinBet())));
  // A cell is used for one room after another: seats are cleared here, and SetData turns on those
  // that are taken.
  for (const Ref<Object>& seat : userProfileEntrances) seat->SetActive(false);
}

void RoomListItemView::SetData(const RoomItemData& data) {
  ShowRoom(data);
  for (const Ref<Image>& chest : chests) chest->SetSprite(closeSprite);
  for (size_t index : data.Room.progress) {
    if (index < chests.size()) chests[index]->SetSprite(openSprite);
  }
  for (const Roommate& mate : data.Room.roommates) {
    // The cast makes a negative seat huge, so with 4 places both -1 and 4 are skipped.
    if (static_cast<size_t>(mate.seat) >= userProfileEntrances.size()) continue;
    Object& seat = *userProfileEntrances[mate.seat];
    seat.SetActive(true);
    seat.GetNeeded<IUserProfileEntrance>().SetData(mate.avatar, mate.id);
  }
}

void RoomListWindow::SetName(const std::string& game) {
  status->Follow(_rooms[game], [=, this](const std::vector<GameRoomInfo>& rooms) { Show(game, rooms); });
}

void RoomListWindow::Show(const std::string& name, const std::vector<GameRoomInfo>& rooms) {
  auto game = _games->GetLobbyGameInfo(name);
  std::vector<RoomItemData> rows;
  for (const GameRoomInfo& room : rooms) {
    // A room of a level that the game doesn't have can't be entered.
    if (const LobbyGameLevelInfo* level = game ? game->GetLevelInfo(room.level_id) : nullptr) {
      rows.push_back({name, room, *level, _manager->IsLevelLock(*level)});
    }
  }
  // Counts the rows that are left, not the rooms received.
  status->ShowCount(static_cast<int>(rows.size()));
  list->SetItems(rows);
}

}  // namespace tidewheel::shell
