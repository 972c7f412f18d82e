#include "club/my_club_manager.h"

#include "core/data/json_fields.h"
#include "engine/task/waits.h"

namespace tidewheel::club {
namespace {

template <class T>
Stream<T> Known(const ReadOnlyProperty<std::optional<T>>& property) {
  return property.Values()
      .Filter([](const std::optional<T>& value) { return value.has_value(); })
      .Map([](const std::optional<T>& value) { return *value; });
}

}  // namespace

MemberPermissions PermissionsOf(RoleInClub actor, RoleInClub member) {
  const bool leads = actor == RoleInClub::Leader;
  return {.CanBePromoted = leads && member != RoleInClub::Leader,
          .CanBeDemoted = member != RoleInClub::Member && member < actor,
          .CanBeKicked = member < actor,
          .CanBeEditedBankProperty = leads};
}

MyClubManager::MyClubManager(account::CurrentUser& user, ClubService& service,
                             net::EventHandleMethodMap& events, const net::ActionCableManager& cable)
    : _user(user), _service(service), _ranked([&user](const ClubMember& one, const ClubMember& other) {
        if (RanksHigher(other, one)) return false;
        return RanksHigher(one, other) || (one.UserId == user.UserId() && other.UserId != user.UserId());
      }) {
  auto on = [&](const char* type, const char* member, auto apply) {
    events.Register(type, {*this, [member, apply](const Json& event) {
                             if (Json record = event[member]; !record.IsNone()) apply(record);
                           }});
  };
  events.Register("set_club", {*this, [this](const Json& event) {
                                 const bool isNewest = _place.Take(), isIn = core::ToBool(event["in_club"]);
                                 if (isIn != _isInClub.Current() && _place.IsUnclear()) AskAgain();
                                 if (isNewest) _isInClub.Set(isIn);
                               }});
  on("sync_self_club", "club", [this](const Json& club) { Fill(FromJson<ClubInfo>(club)); });
  on("update_club_description", "club_description", [this](const Json& record) {
    Change(0, record, [this, club = FromJson<ClubDescription>(record)] {
      if (IsOfMyClub(club.ClubId)) _description.Set(club);
    });
  });
  on("add_club_member", "club_member", [this](const Json& record) {
    const auto member = FromJson<ClubMember>(record);
    Change(member.UserId, record, [=, this] { Put(member); });
  });
  on("update_club_member", "club_member", [this](const Json& record) {
    const auto member = FromJson<ClubMember>(record);
    const bool isKnown = _members.Find(member.UserId);
    Change(member.UserId, record, [=, this] {
      if (isKnown || _members.Find(member.UserId)) Put(member);
    });
  });
  // That the player himself is out, the server says otherwise.
  on("remove_club_member", "club_member", [this](const Json& record) {
    const auto userId = FromJson<int64_t>(record["user_id"]);
    if (userId == _user.UserId()) return;
    Change(userId, record["user_id"], [=, this] {
      for (ClubMemberList* list : {&_members, &_ranked}) list->Remove(userId);
    });
  });
  for (const auto* currency : {&user.Balance.Coin(), &user.Balance.Box()})
    currency->Values().Subscribe([this] { NoteOwnMoney(); }).EndWith(*this);
  cable.OnReturn().Subscribe(*this, [this] { return ReturnAsync(); }).EndWith(*this);
}

Stream<ClubDescription> MyClubManager::KnownDescription() const { return Known(_description); }

Stream<ClubMember> MyClubManager::KnownMyself() const { return Known(_myself); }

void MyClubManager::Change(int64_t userId, const Json& record, std::function<void()> change) {
  if (!_newest.Change(userId, std::move(change), record)) AskAgain();
}

void MyClubManager::Fill(ClubInfo club) {
  std::optional<ClubMember> myself;
  if (auto own = std::ranges::find(club.Members, _user.UserId(), &ClubMember::UserId);
      own != club.Members.end()) {
    for (ClubMember& each : club.Members) each.Permissions = PermissionsOf(own->Role, each.Role);
    myself = *own;
  }
  _newest.Fill([&] {
    _description.Set(club.Description);
    for (ClubMemberList* list : {&_members, &_ranked}) list->Fill(club.Members);
    NoteOwnMoney();
    _myself.Set(myself);
  });
}

// The server tells of his coins and boxes only now and then; and whether his chips count, only the server.
void MyClubManager::NoteOwnMoney() {
  const ClubMember* own = _members.Find(_user.UserId());
  const int64_t coins = _user.Balance.Coin().Current(), boxes = _user.Balance.Box().Current();
  if (!own || (own->Coins == coins && own->Coffers == boxes)) return;
  ClubMember now = *own;
  now.Coins = coins;
  now.Coffers = boxes;
  for (ClubMemberList* list : {&_members, &_ranked}) list->Update(now);
}

void MyClubManager::Put(ClubMember member) {
  if (!IsOfMyClub(member.ClubId)) return;
  const bool isOwn = member.UserId == _user.UserId();
  const std::optional<ClubMember> myself = isOwn ? member : _myself.Current();
  auto put = [&](ClubMember each) {
    if (myself) each.Permissions = PermissionsOf(myself->Role, each.Role);
    for (ClubMemberList* list : {&_members, &_ranked}) list->Put(each);
  };
  put(member);
  if (!isOwn) return;
  for (const ClubMember& each : std::vector(_members.Current())) {
    if (each.Permissions != PermissionsOf(member.Role, each.Role)) put(each);
  }
  NoteOwnMoney();
  _myself.Set(*_members.Find(member.UserId));
}

// Whoever asks may have kept his record while the player thought about it.
MemberPermissions MyClubManager::PermissionsOn(const ClubMember& member) const {
  const ClubMember* now = _members.Find(member.UserId);
  return now && now->Role == member.Role ? now->Permissions : MemberPermissions();
}

Task<bool> MyClubManager::UpdateAsync(ClubSettings settings) {
  if (!_description.Current()) co_return false;
  co_return co_await _service.UpdateAsync(_description.Current()->ClubId, settings);
}

void MyClubManager::PromoteMember(const ClubMember& member) {
  if (PermissionsOn(member).CanBePromoted) _service.Promote(member.Id);
}

void MyClubManager::DemoteMember(const ClubMember& member) {
  if (PermissionsOn(member).CanBeDemoted) _service.Demote(member.Id);
}

Task<bool> MyClubManager::KickMemberAsync(ClubMember member) {
  if (!PermissionsOn(member).CanBeKicked) co_return false;
  co_return co_await _service.KickAsync(member.Id);
}

Task<bool> MyClubManager::JoinAsync(int64_t clubId) { return _service.JoinAsync(clubId, LookFor(clubId)); }

void MyClubManager::Quit() {
  if (_myself.Current()) _service.Quit(_myself.Current()->Id, LookFor(0));
}

// Where that is where he is now, the call was done.
ClubService::Callbacks MyClubManager::LookFor(int64_t clubId) {
  auto isThere = [this, clubId]() -> Task<std::optional<bool>> {
    const auto own = co_await LookUpAsync();
    if (!own) co_return std::nullopt;
    co_return *own == clubId;
  };
  return ClubService::Callbacks().OnUnclear({*this, isThere});
}

Task<std::optional<int64_t>> MyClubManager::LookUpAsync() {
  const net::Booking asked;
  asked.Send();
  const auto club = co_await _service.PullClubDescriptionByUserIdAsync(_user.UserId());
  std::optional<ClubInfo> info;
  if (club && club->ClubId != 0) info = co_await _service.PullClubInfoByClubIdAsync(club->ClubId, false);
  asked.End();
  if (!_place.IsBefore(asked)) co_return ClubId();
  if (!club || (club->ClubId != 0 && club->ClubId != ClubId() && !info)) co_return std::nullopt;
  _place.Take(asked);
  asked.Do([&] {
    if (info) Fill(*info);
    if (info) _lookedUp.Send(info->Description);
    _isInClub.Set(club->ClubId != 0);
  });
  co_return club->ClubId;
}

Task<> MyClubManager::ReturnAsync() {
  co_await LookUpAsync();
  if (_isInClub.Current()) _returned.Send();
}

}  // namespace tidewheel::club
