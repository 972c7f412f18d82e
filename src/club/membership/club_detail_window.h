#pragma once

#include "club/membership/join_managers.h"
#include "club/membership/member_views.h"
#include "club/widgets/club_description_view.h"

namespace tidewheel::club {

// Shows any club with its members, and lets a player who has none join it, or ask to.
class ClubDetailWindow : public Component {
 public:
  static constexpr const char* prefab = "club/detail";
  static void Open(shell::GameObjectFactory& objects, int64_t clubId);

 private:
  void Created() override;
  void SetClubId(int64_t clubId);
  void Show(const ClubInfo& club);
  Task<> JoinAsync();

  Ref<ClubDescriptionView> description;
  Ref<ClubMemberListView> members;
  Ref<widgets::ListStatus> status;
  Ref<Button> join;
  Ref<Text> joinLabel;
  Injected<ClubService> _service;
  Injected<MyClubManager> _club;
  Injected<JoinClubManager> _clubs;
  Injected<ClubInvitationManager> _invitations;
  Injected<shell::DialogWindow::Factory> _dialogs;
  int64_t _clubId = 0;
  std::optional<ClubJoinType> _joinType;  // none until that club is shown
  core::AskedByKey<int64_t, ClubInfo> _infos{
      [this](int64_t clubId) { return _service->PullClubInfoByClubIdAsync(clubId); }, 0};
  Task<> _joining;

  BOOST_DESCRIBE_CLASS(ClubDetailWindow, (Component), (), (),
                       (description, members, status, join, joinLabel, _service, _club, _clubs, _invitations,
                        _dialogs))
};

// A club wherever the game names one. A tap opens its window. Any of its parts may be missing.
class ClubDetailEntrance : public Component, public account::IClubDetailEntrance {
 public:
  // With an id of 0 it is the empty crest, which leads nowhere.
  void Set(int64_t clubId, const std::optional<ClubCrest>& clubCrest, const std::string& clubName,
           const std::string& clubAnnouncement = {});
  void Set(int64_t clubId, const Json& clubCrest) override;

 private:
  void Created() override;

  Ref<Button> entrance;
  Ref<ClubCrestView> crest;
  Ref<Text> name, announcement;
  Injected<shell::GameObjectFactory> _objects;
  int64_t _clubId = 0;

  BOOST_DESCRIBE_CLASS(ClubDetailEntrance, (Component), (), (),
                       (entrance, crest, name, announcement, _objects))
};

}  // namespace tidewheel::club
