/*
 * Fills the list of a game's rooms. LoadAsync joins the requested rooms with the game's levels and
 * hands finished rows to the list; SetData then draws one row, and the row's button enters the
 * room that was set last.
 */
#include "shell/lobby/room_list_window.h"

#include "core/localize_manager.h"
#include "core/number_text.h"
#include "core/scene_objects.h"

namespace tidewheel::shell {

void RoomListItemView::Created() {
  // Reads _data at the click, so one subscription serves however often SetData is called.
  btnEnter->Clicked()
      .Subscribe([this] { _manager->EnterRoom(_data.Game, _data.LevelInfo, _data.Room.game_zone_id); })
      .EndWith(*this);
}

void RoomListItemView::SetData(const RoomItemData& data) {
  _data = data;
  lock->SetActive(data.IsLevelLock);
  lockedUntil->SetText(core::Localized("level_N", {{"{N}", std::to_string(data.LevelInfo.locked_until)}}));
  core::GetNeeded<Image>(btnEnter->GetObject()).SetColor(data.IsLevelLock ? lockedTint : Color());
  txtRoomName->SetText(core::Localized(data.Room.name));
  txtMinBet->SetText(core::Localized("min_bet") + ": " +
                     core::ToShortNumber(static_cast<double>(data.LevelInfo.MinBet())));

  // All chests are closed and all seats hidden first, as the row may have shown another room
  // before.
  for (const Ref<Image>& chest : chests) chest->SetSprite(closeSprite);
  for (size_t index : data.Room.progress) {
    if (index < chests.size()) chests[index]->SetSprite(openSprite);
  }
  for (const Ref<Object>& seat : userProfileEntrances) seat->SetActive(false);
  for (const Roommate& mate : data.Room.roommates) {
    // The cast turns a negative seat into a huge number, so -1 is skipped just like seat 4 of a
    // row with four.
    if (static_cast<size_t>(mate.seat) >= userProfileEntrances.size()) continue;
    Object& seat = *userProfileEntrances[mate.seat];
    seat.SetActive(true);
    core::GetNeeded<IUserProfileEntrance>(seat).SetData(mate.avatar, mate.id);
  }
}

Task<> RoomListWindow::LoadAsync(std::string name) {
  auto rooms = co_await _games->RequestRoomInfosAsync(name);
  auto game = _games->GetLobbyGameInfo(name);
  std::vector<RoomItemData> rows;
  for (GameRoomInfo& room : rooms.value_or(std::vector<GameRoomInfo>())) {
    // A room of a level that the game doesn't have can't be entered.
    if (const LobbyGameLevelInfo* level = game ? game->GetLevelInfo(room.level_id) : nullptr) {
      // The level was looked up before this, since the room is moved away here.
      rows.push_back({name, std::move(room), *level, _manager->IsLevelLock(*level)});
    }
  }
  // Has to come before the move, which takes the rows out.
  empty->SetActive(rows.empty());
  list->Set(std::move(rows));
}

}  // namespace tidewheel::shell
