#include "club/membership/request_views.h"

#include "core/text/localize_manager.h"

namespace tidewheel::club {

void ClubRequestListViewItem::Created() {
  accept->Clicked().Subscribe([this] { _service->Accept(_requestId); }).EndWith(*this);
  decline->Clicked().Subscribe([this] { _service->Decline(_requestId); }).EndWith(*this);
}

void ClubRequestListViewItem::SetData(const ClubRequest& request) {
  _requestId = request.RequestId;
  profile->SetData(request.Avatar, request.Nickname, request.ApplicantId, request.Nationality);
}

void ClubRequestView::Created() {
  RecyclingListView::Created();
  Follow(_requests->Requests());
}

void ClubRequestEntrance::Created() {
  _requests->TotalUnreadCount()
      .Values()
      .Subscribe([this](int count) {
        unreadHint->SetUnreadCount(count);
        text->SetText(fmt::format("<size=34>{}</size> <size=28>{}</size>", count,
                                  core::Localized("Club/request_to_join")));
        entrance->GetObject().SetActive(count != 0);
      })
      .EndWith(*this);
}

}  // namespace tidewheel::club
