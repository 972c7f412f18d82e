#pragma once

#include "club/club_manager.h"
#include "engine/platform/preferences.h"
#include "engine/stream/id_list.h"

// The ways into a club: those that are recommended, requests to join, and invitations.
namespace tidewheel::club {

class JoinClubManager : public Scoped {
 public:
  using List = IdList<ClubDescription, &ClubDescription::ClubId>;

  explicit JoinClubManager(net::EventHandleMethodMap& events);
  const List& RecommendClubs() const { return _clubs; }

  // The player has asked to join that club.
  void NoteRequest(int64_t clubId) { _requested.Send(clubId); }
  const Stream<int64_t>& Requested() const { return _requested; }

 private:
  List _clubs;
  Subject<int64_t> _requested;
};

struct ClubRequest {
  int64_t RequestId = 0, ApplicantId = 0, CreatedAt = 0;
  std::string Avatar, Nickname, Nationality, Status;

  static constexpr JsonKey JsonKeys[] = {{"RequestId", "id"},         {"ApplicantId", "user_id"},
                                         {"CreatedAt", "created_at"}, {"Avatar", "avatar"},
                                         {"Nickname", "nickname"},    {"Nationality", "nationality"},
                                         {"Status", "status"}};
};
BOOST_DESCRIBE_STRUCT(ClubRequest, (),
                      (RequestId, ApplicantId, CreatedAt, Avatar, Nickname, Nationality, Status))

// Who wants to join the player's club.
class ClubRequestManager : public IInClubCountableUnread, public Scoped {
 public:
  using List = IdList<ClubRequest, &ClubRequest::RequestId>;

  explicit ClubRequestManager(net::EventHandleMethodMap& events);
  const List& Requests() const { return _requests; }
  const ReadOnlyProperty<int>& TotalUnreadCount() const override { return _requests.Count(); }

 private:
  List _requests;
};

struct ClubInvitation {
  int64_t InvitationId = 0;
  ClubDescription Description;

  static constexpr JsonKey JsonKeys[] = {{"InvitationId", "id"}, {"Description", "club_description"}};
};
BOOST_DESCRIBE_STRUCT(ClubInvitation, (), (InvitationId, Description))

// The clubs that want the player. It counts those that he hasn't looked at yet, on this device.
class ClubInvitationManager : public INotInClubCountableUnread, public Scoped {
 public:
  using List = IdList<ClubInvitation, &ClubInvitation::InvitationId>;

  ClubInvitationManager(net::EventHandleMethodMap& events, Preferences& preferences);
  const List& Invitations() const { return _invitations; }
  bool IsInvitedBy(int64_t clubId) const;
  const ReadOnlyProperty<int>& TotalUnreadCount() const override { return _unseen; }
  void MarkSeen();

 private:
  void CountUnseen();

  Preferences& _preferences;
  List _invitations;
  Property<int> _unseen;
};

}  // namespace tidewheel::club
