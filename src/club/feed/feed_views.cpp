#include "club/feed/feed_views.h"

#include "club/widgets/clock_labels.h"
#include "engine/stream/combine.h"

namespace tidewheel::club {

void ClubLogListViewItem::SetData(const ClubLog& log) {
  userProfileEntrance->GetObject().SetActive(log.UserInfo.has_value());
  systemImage->SetActive(!log.UserInfo);
  if (log.UserInfo)
    userProfileEntrance->SetData(log.UserInfo->Avatar, log.UserInfo->Nickname, log.UserInfo->Id);
  message->SetText(log.Message);
  _age = ShowAge(log.Timestamp, *timestamp);
}

void ClubLogView::Created() {
  List::Created();
  Follow(_log->Logs());
  OlderWanted().Subscribe([this] { _log->LoadMore(); }).EndWith(*this);
}

void ClubMessageView::Created() {
  List::Created();
  Follow(_feed->Messages());
  OlderWanted().Subscribe([this] { _feed->LoadMore(); }).EndWith(*this);
  CombineLatest(panel->IsIn().Values(), _chat->TotalUnreadCount().Values())
      .Subscribe([this](bool isIn, int unread) {
        if (isIn && unread > 0) _feed->MarkRead();
      })
      .EndWith(*this);
  _clubs->IsInClub().Changes().Subscribe([this] { panel->SlideOut(); }).EndWith(*this);
}

bool ClubMessageView::IsOwn(const ClubMessage& entry) const {
  const auto* text = std::get_if<social::SharedMessage>(&entry.content);
  return text && (*text)->Type == social::ChatMessageType::Outgoing;
}

}  // namespace tidewheel::club
