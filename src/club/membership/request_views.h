#pragma once

#include "club/membership/join_managers.h"
#include "club/widgets/rows.h"
#include "engine/lists/recycling_list_view.h"
#include "shell/resources/game_object_entrance.h"
#include "widgets/hints/unread_hint.h"
#include "widgets/lists/status_list.h"

// Answering those who want to join.
namespace tidewheel::club {

class ClubRequestListViewItem : public ListCell<ClubRequest> {
 public:
  void SetData(const ClubRequest& request) override;

 private:
  void Created() override;

  Ref<account::UserProfileEntrance> profile;
  Ref<Button> accept, decline;
  Injected<ClubService> _service;
  int64_t _requestId = 0;

  BOOST_DESCRIBE_CLASS(ClubRequestListViewItem, (ListCell<ClubRequest>), (), (),
                       (profile, accept, decline, _service))
};

class ClubRequestView : public widgets::StatusList<ClubRequest> {
 private:
  void Created() override;

  Injected<ClubRequestManager> _requests;

  BOOST_DESCRIBE_CLASS(ClubRequestView, (widgets::StatusList<ClubRequest>), (), (), (_requests))
};

// It is there while somebody waits.
class ClubRequestEntrance : public shell::GameObjectEntrance {
 private:
  void Created() override;

  Ref<Text> text;
  Ref<widgets::UnreadHint> unreadHint;
  Injected<ClubRequestManager> _requests;

  BOOST_DESCRIBE_CLASS(ClubRequestEntrance, (shell::GameObjectEntrance), (), (),
                       (text, unreadHint, _requests))
};

}  // namespace tidewheel::club
