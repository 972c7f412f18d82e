#include "club/membership/join_managers.h"

#include "club/list_events.h"
#include "engine/platform/own_key.h"

namespace tidewheel::club {
namespace {

constexpr const char* lastSeenKey = "club_invitation_seen";  // its id: later ones have higher ids

}  // namespace

JoinClubManager::JoinClubManager(net::EventHandleMethodMap& events) {
  FollowEvents(_clubs, *this, events, {.fill = "sync_recommend_clubs", .records = "clubs"});
}

ClubRequestManager::ClubRequestManager(net::EventHandleMethodMap& events) {
  FollowEvents(_requests, *this, events,
               {.fill = "sync_club_requests",
                .records = "club_requests",
                .add = "new_club_request",
                .remove = "remove_club_request",
                .record = "club_request"});
}

ClubInvitationManager::ClubInvitationManager(net::EventHandleMethodMap& events, Preferences& preferences)
    : _preferences(preferences) {
  _invitations.Changes().Subscribe(*this, [this] { CountUnseen(); }).EndWith(*this);
  FollowEvents(_invitations, *this, events,
               {.fill = "sync_club_invitations",
                .records = "club_invitations",
                .add = "new_club_invitation",
                .remove = "accept_club_invitation",
                .record = "club_invitation"});
}

void ClubInvitationManager::CountUnseen() {
  const int64_t seen = _preferences.GetInteger(OwnKey(_preferences, lastSeenKey));
  _unseen.Set(static_cast<int>(std::ranges::count_if(
      _invitations.Current(), [seen](const ClubInvitation& each) { return each.InvitationId > seen; })));
}

void ClubInvitationManager::MarkSeen() {
  const std::string key = OwnKey(_preferences, lastSeenKey);
  for (const ClubInvitation& each : _invitations.Current()) {
    if (each.InvitationId > _preferences.GetInteger(key)) _preferences.SetInteger(key, each.InvitationId);
  }
  CountUnseen();
}

bool ClubInvitationManager::IsInvitedBy(int64_t clubId) const {
  return std::ranges::any_of(_invitations.Current(), [clubId](const ClubInvitation& each) {
    return each.Description.ClubId == clubId;
  });
}

}  // namespace tidewheel::club
