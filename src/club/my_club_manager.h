#pragma once

#include "account/current_user.h"
#include "club/club_service.h"
#include "club/newest_records.h"
#include "engine/stream/id_list.h"
#include "engine/stream/subject.h"
#include "net/channel/action_cable_manager.h"
#include "net/events/renewal.h"

namespace tidewheel::club {

using ClubMemberList = IdList<ClubMember, &ClubMember::UserId>;

// The rules of the roles: what one may do to somebody of the other.
MemberPermissions PermissionsOf(RoleInClub actor, RoleInClub member);

// The player's own club, as the server tells of it. Once he has left it, that is still the last one.
class MyClubManager : public Scoped {
 public:
  MyClubManager(account::CurrentUser& user, ClubService& service, net::EventHandleMethodMap& events,
                const net::ActionCableManager& cable);

  const ReadOnlyProperty<bool>& IsInClub() const { return _isInClub; }
  const ReadOnlyProperty<std::optional<ClubDescription>>& Description() const { return _description; }
  const ReadOnlyProperty<std::optional<ClubMember>>& Myself() const { return _myself; }
  // The values of these two, but for none.
  Stream<ClubDescription> KnownDescription() const;
  Stream<ClubMember> KnownMyself() const;
  // In the server's order. A member is also replaced when his permissions change.
  const ClubMemberList& Members() const { return _members; }
  // The same by rank; the player before his equals.
  const ClubMemberList& RankedMembers() const { return _ranked; }

  // His line was broken, and he is still in a club: he may have missed what is told of it only once.
  const Signal& OnReturn() const { return _returned; }

  // Asks where he is now, for who has never heard what came of a call. Gives that club's id, or 0; none where
  // the server doesn't say. What it has told since it was asked wins.
  Task<std::optional<int64_t>> LookUpAsync();
  // The same for who has been told something of the club that may be older than what was told before.
  void AskAgain() { _renewal.Ask(); }
  // What the server has said then of the club that he is in.
  const Stream<ClubDescription>& LookedUp() const { return _lookedUp; }
  // Whether he is in that club then.
  Task<bool> JoinAsync(int64_t clubId);
  void Quit();

  // These send nothing while there is no club, or unless the player may do so now.
  Task<bool> UpdateAsync(ClubSettings settings);
  void PromoteMember(const ClubMember& member);
  void DemoteMember(const ClubMember& member);
  Task<bool> KickMemberAsync(ClubMember member);
  void Upgrade() { _service.Upgrade(); }

 private:
  Task<> ReturnAsync();
  ClubService::Callbacks LookFor(int64_t clubId);
  int64_t ClubId() const {
    return _isInClub.Current() && _description.Current() ? _description.Current()->ClubId : 0;
  }
  // What is still told of the last one comes late.
  bool IsOfMyClub(int64_t clubId) const {
    return clubId == 0 || !_description.Current() || clubId == _description.Current()->ClubId;
  }
  void Fill(ClubInfo club);
  void Change(int64_t userId, const Json& record, std::function<void()> change);
  void Put(ClubMember member);
  void NoteOwnMoney();
  MemberPermissions PermissionsOn(const ClubMember& member) const;

  account::CurrentUser& _user;
  ClubService& _service;
  Property<bool> _isInClub;
  Property<std::optional<ClubDescription>> _description;
  Property<std::optional<ClubMember>> _myself;
  ClubMemberList _members, _ranked;
  net::Newest _place;              // whether he is in a club
  NewestRecords<int64_t> _newest;  // of the members; the description is that of 0
  net::Renewal _renewal{{*this, [this] { return LookUpAsync(); }}};
  Subject<ClubDescription> _lookedUp;
  Signal _returned;
};

}  // namespace tidewheel::club
