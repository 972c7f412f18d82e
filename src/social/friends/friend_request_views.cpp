#include "social/friends/friend_request_views.h"

#include "core/scene/scene_objects.h"
#include "core/text/localize_manager.h"
#include "core/text/text_length.h"
#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"

namespace tidewheel::social {
namespace {

constexpr int longestRemark = 50;

}  // namespace

void FriendRequestListViewItem::Created() {
  accept->Clicked().Subscribe([this] { _service->Accept(_requestId); }).EndWith(*this);
  decline->Clicked().Subscribe([this] { _service->Decline(_requestId); }).EndWith(*this);
}

void FriendRequestListViewItem::SetData(const FriendRequest& request) {
  _requestId = request.RequestId;
  profile->SetData(request.FriendInfo.Avatar, request.FriendInfo.Nickname, request.FriendInfo.Id);
  remark->SetText(request.Remark);
  time->SetText(core::ToAutoFormatPastTime(core::Utils::ServerTime().Now() - request.Time));
  accept->GetObject().SetActive(request.IsPending());
  decline->GetObject().SetActive(request.IsPending());
  core::SetTextAndVisible(*status, request.IsPending() ? "" : core::Localized("Widgets/" + request.Status));
}

void FriendRequestListView::Created() {
  RecyclingListView::Created();
  SetItems(_friends->ReceivedFriendRequests());
  status->Follow(*_friends, _friends->ReceivedFriendRequests().Count());
}

void FriendRequestPreviewPanel::Construct(const FriendRequest& request) {
  profile->SetData(request.FriendInfo.Avatar, request.FriendInfo.Id);
  description->SetText(request.FriendInfo.Nickname + " " + core::Localized("apply_to_be_friend"));
  remark->SetText(request.Remark);
  for (auto [button, answer] :
       {std::pair(accept, &FriendService::Accept), {decline, &FriendService::Decline}}) {
    button->Clicked()
        .Subscribe(*this,
                   [this, answer = answer, id = request.RequestId] {
                     std::invoke(answer, *_service, id);
                     GetObject().Destroy();
                   })
        .EndWith(*this);
  }
}

void FriendRequestSendPanel::Construct(int64_t userId) {
  send->Clicked().Subscribe(*this, [this, userId] { Send(userId); }).EndWith(*this);
}

void FriendRequestSendPanel::Send(int64_t userId) {
  if (core::Utf16Length(remark->GetText()) > longestRemark) {
    return _dialogs->CreateOk(core::Localized("messenger_content_too_long"));
  }
  _service->SendFriendRequest(std::to_string(userId), remark->GetText());
  GetObject().Destroy();
}

void AddFriendView::Created() {
  add->Clicked()
      .Subscribe([this] {
        if (id->GetText().empty()) return;
        _service->SendFriendRequest(id->GetText(), "Hello");
        id->SetText({});
      })
      .EndWith(*this);
}

}  // namespace tidewheel::social
