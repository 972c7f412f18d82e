/*
 * Windows for seeing, inviting and removing the members of the conversation that was open when
 * they were created. `OpenedForChat` takes that chat first and then calls `Begin`, where each
 * window subscribes, so `GetChat` may be used from there on. Ticks are kept by user id apart from
 * the list cells, and the lists are told anew which cells are selected after each flip. Requests
 * go to the service, whose events bring the result.
 */
#include "social/conversations/chat_manage_windows.h"

#include "core/text/localize_manager.h"
#include "engine/stream/combine.h"

namespace tidewheel::social {

void OpenedForChat::Created() {
  _chat = _chats->CurrentChat().Current();
  // Without an open chat `Begin` never runs, so the windows needn't test for null.
  if (!_chat) return Close();
  // At once: the chat may be gone before the frame ends, and a tap may come in between.
  _chats->CurrentChat().Changes().Subscribe([this] { GetObject().DestroyNow(); }).EndWith(*this);
  Begin();
}

Task<bool> OpenedForChat::ConfirmAsync(const std::string& term) {
  return _dialogs->CreateOkCancelAsync(core::Localized(term), core::Localized(term + "_hint"));
}

void ChatManageWindow::Begin() {
  quit->Clicked().Subscribe([this] { return QuitAsync(); }).EndWith(*this);
  GetChat()
      .Members()
      .Subscribe([this](const ChatParticipants& all) {
        // Run again for each change of members, so the kick entry goes when nobody else is left in
        // the group.
        members->SetMembers(all, GetChat().LauncherId());
        kick->SetActive(IsOfGroup() && !GetChat().Others().empty());
        quit->GetObject().SetActive(IsOfGroup());
      })
      .EndWith(*this);
}

Task<> ChatManageWindow::QuitAsync() {
  if (!co_await ConfirmAsync("Widgets/quit_chat")) co_return;
  _service->Leave(GetChat().ChatId());
  Close();
}

void ChatInviteFriendListViewItem::SetData(const FriendInfo& info) {
  FriendListViewItem::SetData(info);
  Ref<Chat> chat = _chats->CurrentChat().Current();
  // Without a current chat nobody can be ticked.
  tick->SetInteractable(chat && !chat->HasParticipant(info.Id));
}

void ChatInviteView::Begin() {
  selectedList->SetItems(_ticked);
  // A tap in either list flips the same tick, so a friend can also be taken out from the list of
  // those selected.
  Merge(friendList->Tapped(), selectedList->Tapped())
      .Subscribe([this](const FriendInfo& info) { Flip(info); })
      .EndWith(*this);
  ok->Clicked().Subscribe([this] { Invite(); }).EndWith(*this);
  ShowTicks();
  // Somebody else may bring one of them in meanwhile.
  GetChat()
      .Participants()
      .Changes()
      .Subscribe([this] {
        // Whoever has come in is no longer to be invited; the reload lets the cells work out anew
        // whether they can be ticked.
        _ticked.RemoveAll([this](const FriendInfo& each) { return GetChat().HasParticipant(each.Id); });
        friendList->Reload();
      })
      .EndWith(*this);
}

void ChatInviteView::Flip(const FriendInfo& info) {
  // Removing tells whether he was ticked: the first tap puts him in, the second takes him out.
  if (!_ticked.Remove(info.Id)) _ticked.Put(info);
  ShowTicks();
}

void ChatInviteView::ShowTicks() {
  // Members are shown as ticked too, though they aren't in `_ticked` and so are never sent.
  friendList->Select([this, chat = Ref<Chat>(GetChat())](const FriendInfo& each) {
    return _ticked.Find(each.Id) || (chat && chat->HasParticipant(each.Id));
  });
}

void ChatInviteView::Invite() {
  Close();
  std::vector<int64_t> ids;
  for (const FriendInfo& each : _ticked.Current()) ids.push_back(each.Id);
  if (ids.empty()) return;
  if (IsOfGroup()) return _service->Invite(GetChat().ChatId(), ids);
  // The partner has to be named as well, since this founds a new group: ticking 3 and 5 in a
  // conversation with 7 asks for 3, 5 and 7.
  for (const ChatParticipant& each : GetChat().Others()) ids.push_back(each.Id);
  _chats->BuildGroupAsync(ids).Forget();
}

void ChatKickView::Begin() {
  GetChat()
      .Participants()
      .Values()
      .Subscribe([this] { members->SetItems(GetChat().Others()); })
      .EndWith(*this);
  members->Tapped().Subscribe([this](const ChatParticipant& member) { Flip(member.Id); }).EndWith(*this);
  ok->Clicked().Subscribe([this] { return KickAsync(); }).EndWith(*this);
}

void ChatKickView::Flip(int64_t userId) {
  if (!_ticked.erase(userId)) _ticked.insert(userId);
  members->Select([this](const ChatParticipant& each) { return _ticked.contains(each.Id); });
}

Task<> ChatKickView::KickAsync() {
  std::vector<int64_t> ids;
  // Goes by the present members, since a tick outlasts its member: with 4 and 9 ticked and 9 gone,
  // only 4 is sent.
  for (const ChatParticipant& each : GetChat().Others()) {
    if (_ticked.contains(each.Id)) ids.push_back(each.Id);
  }
  if (ids.empty()) co_return;
  if (!co_await ConfirmAsync("Widgets/kick_chat")) co_return;
  _service->Kick(GetChat().ChatId(), ids);
  Close();
}

}  // namespace tidewheel::social
