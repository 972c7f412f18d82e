#pragma once

#include "club/membership/join_managers.h"
#include "club/widgets/rows.h"
#include "club/widgets/window_entrance.h"
#include "engine/lists/recycling_list_view.h"
#include "widgets/hints/unread_hint.h"
#include "widgets/lists/list_status.h"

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

class ClubRequestView : public RecyclingListView<ClubRequest> {
 private:
  void Created() override;

  Ref<widgets::ListStatus> status;
  Injected<ClubRequestManager> _requests;

  BOOST_DESCRIBE_CLASS(ClubRequestView, (RecyclingListView<ClubRequest>), (), (), (status, _requests))
};

// It is there while somebody waits.
class ClubRequestEntrance : public WindowEntrance {
 private:
  void Created() override;

  Ref<Text> text;
  Ref<widgets::UnreadHint> unreadHint;
  Injected<ClubRequestManager> _requests;

  BOOST_DESCRIBE_CLASS(ClubRequestEntrance, (WindowEntrance), (), (), (text, unreadHint, _requests))
};

}  // namespace tidewheel::club
