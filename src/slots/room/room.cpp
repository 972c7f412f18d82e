/*
 * Applies the server's events to the records in _info first, then brings seats and avatars in line
 * with them, so an avatar made later starts from the current state. A full sync goes through
 * ShowAll; other events touch one record and its avatar, or go through ShowAll when they concern
 * the player who has no avatar here. A record without user_info is a stranger: MeetAsync has him
 * looked up, and LookUpAsync shows him once he is known. _nextSync cuts that waiting short, and
 * _lookingUp keeps the repeated look-up to one at a time.
 */
#include "slots/room/room.h"

#include "core/retry.h"
#include "engine/stream/combine.h"

namespace tidewheel::slots {
namespace {

constexpr double betweenLookUps = 3;  // seconds

}  // namespace

void Room::Created() {
  _events->Register("sync_room", {*this, [this](const RoomInfo& info) { return Sync(info); }});
  _events->Register("enter",
                    {*this, [this](const InGamePlayerInfo& record) { return RenderPlayerEnter(record); }});
  _events->Register("move", {*this, [this](const Action& action) { RenderPlayerMove(action); }});
  _events->Register("take_seat", {*this, [this](const Action& action) { RenderPlayerSit(action); }});
  _events->Register("leave_seat", {*this, [this](const Action& action) { RenderPlayerLeaveSeat(action); }});
  _events->Register("leave", {*this, [this](const Action& action) { RenderPlayerLeave(action); }});
  _events->Register("render_player_expire", {*this, [this] { return _gameLeaveManager->LosePlaceAsync(); }});

  _events->AddOnFinish("update_brief_user_infos",
                       {*this, [this](const Json& event) {
                          for (const auto& user : FromJson<std::vector<net::UserInfo>>(event["infos"]))
                            Rename(user.uuid, user.nickname, user.avatar);
                        }});
  CombineLatest(_accountInfo->Nickname().Values(), _accountInfo->Avatar().Values())
      .Subscribe(*this, [this](const std::string& nickname,
                               const std::string& avatar) { Rename(_accountInfo->UuId(), nickname, avatar); })
      .EndWith(*this);
}

Player* Room::GetPlayer(int64_t id) const {
  for (const auto& [uuid, avatar] : _avatars) {
    // An avatar has user_info, since Show makes none for a record without it.
    if (avatar && avatar->PlayerInfo().user_info->id == id) return avatar.Get();
  }
  return nullptr;
}

Task<> Room::Sync(RoomInfo info) {
  for (InGamePlayerInfo& record : info.players) {
    const auto seat = std::ranges::find(info.seats, record.user_uuid, &SeatInfo::user_uuid);
    // The list of seats overrules the record's own number. A record without a uuid is left out, as
    // it would match the first free seat.
    if (seat != info.seats.end() && !record.user_uuid.empty()) record.SeatIndex = seat->index;
    // Still searches the old records, so this has to come before _info is replaced. Who was known
    // stays known without another look-up.
    const InGamePlayerInfo* before = RecordOf(record.user_uuid);
    if (before && !record.user_info) record.user_info = before->user_info;
  }
  _info = std::move(info);
  ShowAll();
  // A new completion is in place before the old one is set, so the MeetAsync below waits for the
  // next sync and isn't ended by this one.
  std::exchange(_nextSync, {}).Set();
  return MeetAsync(Strangers());
}

Task<> Room::RenderPlayerEnter(InGamePlayerInfo record) {
  InGamePlayerInfo* known = RecordOf(record.user_uuid);
  if (known) {
    Unseat(*known);
    if (!record.user_info) record.user_info = known->user_info;
    *known = record;
  } else {
    _info.players.push_back(record);
  }
  // The hidden player's seat decides how the scene numbers the others, so all are placed anew.
  IsHidden(record.user_uuid) ? ShowAll() : Show(record);
  return MeetAsync(record.user_info ? std::vector<std::string>() : std::vector{record.user_uuid});
}

void Room::RenderPlayerMove(const Action& action) {
  InGamePlayerInfo* record = RecordOf(action.user_uuid);
  if (!record || record->IsSitting()) return;
  // Recorded even without an avatar, so that one made later stands at the goal.
  record->x = action.x;
  record->y = action.y;
  if (Player* avatar = AvatarOf(action.user_uuid)) avatar->Move({action.x, action.y, 0});
}

void Room::RenderPlayerSit(const Action& action) {
  InGamePlayerInfo* record = RecordOf(action.user_uuid);
  Player* avatar = AvatarOf(action.user_uuid);
  const auto info = std::ranges::find(_info.seats, action.seat_id, &SeatInfo::id);
  if (!record || info == _info.seats.end()) return;
  // Who is on a seat must leave it before he takes another: from seat 2, a request for 4 is
  // dropped, while one for 2 goes on and claims it again. An avatar still walking to 2 has no
  // current seat, and turns to 4.
  if (avatar && avatar->CurrentSeat() && record->SeatIndex != info->index) return;
  // Has to precede the next line, as it clears each seat that bears his uuid.
  Unseat(*record);
  info->user_uuid = record->user_uuid;
  record->SeatIndex = info->index;
  if (IsHidden(action.user_uuid)) return ShowAll();
  if (Seat* seat = SceneSeat(info->index); seat && avatar) avatar->Move(*seat);
}

void Room::RenderPlayerLeaveSeat(const Action& action) {
  InGamePlayerInfo* record = RecordOf(action.user_uuid);
  if (!record) return;
  Unseat(*record);
  if (IsHidden(action.user_uuid)) return ShowAll();
  if (Player* avatar = AvatarOf(action.user_uuid)) avatar->LeaveSeat();
}

void Room::RenderPlayerLeave(const Action& action) {
  // Frees the seat while the record still exists, without which this call does nothing.
  RenderPlayerLeaveSeat(action);
  std::erase_if(_info.players,
                [&](const InGamePlayerInfo& each) { return each.user_uuid == action.user_uuid; });
  if (Player* avatar = AvatarOf(action.user_uuid)) avatar->Leave();
  _avatars.erase(action.user_uuid);
}

void Room::Rename(const std::string& uuid, const std::string& nickname, const std::string& avatar) {
  InGamePlayerInfo* record = RecordOf(uuid);
  if (!record || !record->user_info) return;
  record->user_info->nickname = nickname;
  record->user_info->avatar = avatar;
  if (Player* shown = AvatarOf(uuid)) shown->SetUser(*record->user_info);
}

// Every seat that changes is freed before any is taken.
void Room::ShowAll() {
  for (const Ref<Seat>& seat : seats->AllSeats()) seat->Sync({});
  for (const SeatInfo& info : _info.seats) {
    if (Seat* seat = SceneSeat(info.index)) {
      seat->Sync(info);
    } else if (!IsHidden(info.user_uuid)) {
      LogWarning("Room", "the scene has no seat for the number {}", info.index);
    }
  }
  std::erase_if(_avatars, [this](const auto& each) {
    const auto& [uuid, avatar] = each;
    if (avatar && !RecordOf(uuid)) avatar->Leave();
    return !RecordOf(uuid);
  });
  // The first pass shows those who stand and gets up those whose seat changes; the second seats
  // them. When two swap seats 0 and 1, both are thus up before either sits down.
  std::vector<InGamePlayerInfo> seated;
  for (const InGamePlayerInfo& record : _info.players) {
    Seat* seat = SceneSeat(record.SeatIndex);
    seat ? seated.push_back(record) : Show(record);
    if (Player* avatar = AvatarOf(record.user_uuid); seat && avatar && avatar->CurrentSeat() != seat)
      avatar->LeaveSeat();
  }
  for (const InGamePlayerInfo& record : seated) Show(record);
}

void Room::Show(const InGamePlayerInfo& record) {
  if (!record.user_info || IsHidden(record.user_uuid)) return;
  Ref<Player>& avatar = _avatars[record.user_uuid];
  if (!avatar) {
    // SceneSeat shifts the numbers by the hidden player's record; without it, they are used as the
    // server counts them.
    if (!_currentPlayerController && !RecordOf(_accountInfo->UuId())) {
      LogError("Room", "Must assign PlayerInfo of myself before instantiate others!");
    }
    avatar = &_objects->Create<Player>(player->GetObject(), playerGroup ? playerGroup.Get() : &GetObject());
  }
  avatar->Sync(record, SceneSeat(record.SeatIndex));
  // The controller exists here, since without one this record is hidden and has returned above.
  // Set after Sync, so that whoever follows Myself finds the avatar in its place.
  if (record.user_uuid == _accountInfo->UuId()) _currentPlayerController->Myself.Set(avatar);
}

// He then stands where he has sat.
void Room::Unseat(InGamePlayerInfo& record) {
  for (SeatInfo& info : _info.seats) {
    if (info.user_uuid == record.user_uuid) info.user_uuid.clear();
  }
  // Needs the old SeatIndex, so it is reset only afterwards. A seat that the scene doesn't have
  // leaves x and y as they were.
  if (const Seat* seat = SceneSeat(record.SeatIndex)) {
    record.x = seat->SeatTransform().Position().x;
    record.y = seat->SeatTransform().Position().y;
  }
  record.SeatIndex = -1;
}

// From the server's number to the scene's seat. With the hidden player on 2, the server's 0 and 1
// stay, 2 gives none, 3 becomes 2 and 4 becomes 3. While he stands, or has an avatar, the numbers
// are the same.
Seat* Room::SceneSeat(int serversIndex) {
  const InGamePlayerInfo* own = _currentPlayerController ? nullptr : RecordOf(_accountInfo->UuId());
  if (serversIndex < 0 || (own && serversIndex == own->SeatIndex)) return nullptr;
  return seats->Find(own && own->IsSitting() && serversIndex > own->SeatIndex ? serversIndex - 1
                                                                              : serversIndex);
}

// Points into the vector, so it holds only until players are added, removed or replaced; look it
// up again after a co_await.
InGamePlayerInfo* Room::RecordOf(const std::string& uuid) {
  const auto found = std::ranges::find(_info.players, uuid, &InGamePlayerInfo::user_uuid);
  return found == _info.players.end() ? nullptr : &*found;
}

Player* Room::AvatarOf(const std::string& uuid) const {
  const auto found = _avatars.find(uuid);
  return found == _avatars.end() ? nullptr : found->second.Get();
}

std::vector<std::string> Room::Strangers() const {
  std::vector<std::string> uuids;
  for (const InGamePlayerInfo& record : _info.players) {
    if (!record.user_info && !IsHidden(record.user_uuid)) uuids.push_back(record.user_uuid);
  }
  return uuids;
}

// Ends with the first answer, whatever that is, or with the next sync.
Task<> Room::MeetAsync(std::vector<std::string> uuids) {
  if (uuids.empty()) co_return;
  co_await WhenAny({Ignore(LookUpAsync(std::move(uuids))), _nextSync.GetTask()});
  // Somebody may still be unknown after a failed or partial answer. One repeated look-up is
  // enough, as it asks for all strangers.
  if (!_lookingUp.IsRunning() && !Strangers().empty()) _lookingUp = KeepLookingUpAsync();
}

// Whether everybody is known then.
Task<bool> Room::LookUpAsync(std::vector<std::string> uuids) {
  const auto answer = _userDataSource->GetBriefInfosAsync(std::move(uuids));
  co_await answer.WhenEnded();
  // A failed look-up still counts as finished when nobody is unknown any more, for instance
  // because they have left.
  if (answer.Status() != TaskStatus::Done || !answer.Value()) co_return Strangers().empty();
  for (const net::UserInfo& user : *answer.Value()) {
    InGamePlayerInfo* record = RecordOf(user.uuid);
    // The room may have changed during the wait: he may have left, or an event may have told who
    // he is.
    if (!record || record->user_info) continue;
    record->user_info = user;
    Show(*record);
  }
  co_return Strangers().empty();
}

Task<> Room::KeepLookingUpAsync() {
  // Waits first, because MeetAsync has only just tried. Strangers() is then read anew at each
  // attempt, so newcomers are included.
  co_await Seconds(betweenLookUps);
  co_await core::RetryAsync([this] { return LookUpAsync(Strangers()); }, betweenLookUps);
}

}  // namespace tidewheel::slots
