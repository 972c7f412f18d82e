/*
 * Keeps the player's conversations in step with the server. Events and answers pass through
 * `SyncConversations`, which makes or updates chats, and `HandleQuitChat`, which takes them out.
 * `_chats` owns them, while `_repo` and `_current` only refer to them, so a removal has to reach
 * all three. `_left` remembers the groups he is out of, so that a late event can't bring one back
 * unasked. `LoadAsync` compares the groups with a whole list, and `Check` asks about a single one
 * where that leaves doubt.
 */
#include "social/conversations/chat_manager.h"

#include "core/data/json_fields.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"

namespace tidewheel::social {

ChatManager::ChatManager(net::EventHandleMethodMap& events, ChatService& service, Chat::Factory& chats,
                         account::CurrentUserInfo& player, const net::ActionCableManager& cable,
                         shell::DialogWindow::Factory& dialogs, const net::EventQueueHttpClient& httpClient)
    : _service(service),
      _factory(chats),
      _player(player),
      _dialogs(dialogs),
      _repo([](const Ref<Chat>& a, const Ref<Chat>& b) {
        return a->UpdatedAt().Current() > b->UpdatedAt().Current();
      }) {
  FollowBreaks(cable);
  httpClient.Lost().Subscribe(*this, [this] { AskAgain(); }).EndWith(*this);
  auto opened = [this](const Json& event) { SyncConversations(event, true); };
  auto left = [this](const Json& event) { HandleQuitChat(core::GetLongAttr(event, "conversation_id")); };
  auto listed = [this](const Json& event) {
    Compare();
    SyncConversations(event, false);
  };
  events.Register("render_conversations", {*this, listed});
  events.Register("render_personal_conversation", {*this, opened});
  events.Register("render_launch_multi_chat_ok", {*this, opened});
  events.Register("leave_multi_chat_ok", {*this, left});
  events.AddOnFinish("kick_multi_chat_ok", {*this, [this, left](const Json& event) {
                                              const auto gone =
                                                  FromJson<std::vector<int64_t>>(event["user_ids"]);
                                              // The event may name others only: with user ids 3
                                              // and 7, player 7 loses the conversation and player
                                              // 5 keeps it.
                                              if (std::ranges::count(gone, _player.Id()) > 0) left(event);
                                            }});
  for (const char* change :
       {"invite_user_to_chat_ok", "kick_multi_chat_ok", "update_conversation_title", "leave_multi_chat_ok"})
    events.AddOnStart(change, {*this, [this] { Compare(); }});
}

// A list in that answer names all of his groups; a conversation of two may be left out until something is
// said in it. One that has come meanwhile may be younger. When the list comes by the channel, nothing tells
// it from others that name some.
Task<> ChatManager::LoadAsync() {
  // Taken before the request, so a group that comes while it is under way can't count as missing.
  std::set<int64_t> groups;
  for (const auto& [id, chat] : _chats) {
    if (chat->Type().Current() == ChatType::Group) groups.insert(id);
  }
  auto isListed = std::make_shared<bool>(false);
  auto leaveOthers = [=, this](const Json& event) {
    // With groups 4 and 9 known and a list of 4 and 12, 9 is left over and dropped.
    std::set<int64_t> missing = groups;
    for (Json record : event["conversations"]) missing.erase(core::GetLongAttr(record, "id"));
    // An answer without a list proves nothing: no group is dropped, and `isListed` stays false.
    if (!event["conversations"].IsArray()) return;
    *isListed = true;
    std::ranges::for_each(missing, [this](int64_t id) { HandleQuitChat(id); });
  };
  const auto callbacks = LoadCallbacks().OnFinish("render_conversations", {*this, leaveOthers});
  if (!co_await _service.GetChats(callbacks)) co_return;
  SetReady();
  // Done, but no list came with the answer, so each group is asked about by itself.
  if (!*isListed) std::ranges::for_each(groups, [this](int64_t id) { Check(id); });
}

void ChatManager::Compare() {
  if (!_told.Take() || _told.IsUnclear()) AskAgain();
}

void ChatManager::Check(int64_t chatId) {
  auto isIn = [=, this](const Json& event) {
    if (!_chats.contains(chatId)) SyncConversations(event, false);  // otherwise it has been told since
  };
  auto isOut = [=, this] { HandleQuitChat(chatId); };
  _service.CheckChat(chatId, Unnoticed().On("render_conversations", {*this, isIn}).OnFailed({*this, isOut}));
}

void ChatManager::SelectFirst() { _current.Set(_repo.Current().empty() ? nullptr : _repo.Current().front()); }

void ChatManager::SyncConversations(const Json& event, bool opensIt) {
  Ref<Chat> first;
  for (Json record : event["conversations"]) {
    int64_t id = core::GetLongAttr(record, "id");
    if (auto known = _chats.find(id); known != _chats.end()) {
      known->second->SyncFromRawData(record);
    } else if (auto left = _left.find(id);
               left != _left.end() && !left->second.IsBefore(net::Booking::OfTelling())) {
      Check(id);  // it may have been told before he left
      continue;
    } else {
      Owned<Chat> made = _factory.Create(id);
      // Filled before it is added, because `_repo` sorts by the time of the last update.
      made->SyncFromRawData(record);
      Chat& chat = *(_chats[id] = std::move(made));
      chat.UnreadMessageCount().Changes().Subscribe([this] { CountUnread(); }).EndWith(chat);
      _repo.Add(chat);
    }
    if (!first) first = *_chats.at(id);
  }
  // After the conversations, so that messages find a chat made by this same event. For a group he
  // has left they are dropped without an error, as they may simply be late.
  for (auto& [id, messages] : ReadMessagesByChat(event["messages"])) {
    if (auto known = _chats.find(id); known != _chats.end()) {
      known->second->SyncLatest(std::move(messages));
    } else if (!_left.contains(id)) {
      LogError("ChatManager", "can not match conversation for messages! conversation id = {}", id);
    }
  }
  if (opensIt && first) _current.Set(first);
  // An open chat stays open; the first is chosen only when there is none.
  if (!_current.Current()) SelectFirst();
}

void ChatManager::HandleQuitChat(int64_t chatId) {
  net::Booking left;  // however he has heard of it, a message may still come that was written before
  left.Send();
  left.End();
  // Noted even for a chat that isn't known here, since news of it may still come.
  _left[chatId] = left;
  auto gone = _chats.extract(chatId);  // lives until nobody shows it any more
  if (!gone) return;
  const Chat* chat = gone.mapped().Get();
  _repo.RemoveAll([chat](const Ref<Chat>& each) { return each == chat; });
  // Only after the removal from `_repo`, or the first could be the very chat that is gone.
  if (_current.Current() == chat) SelectFirst();
  CountUnread();
}

void ChatManager::CountUnread() {
  int total = 0;
  // Added up afresh each time, so chats that come or go can't leave the total wrong.
  for (const auto& [id, chat] : _chats) total += chat->UnreadMessageCount().Current();
  SetUnhandledCount(total);
}

Task<> ChatManager::BuildGroupAsync(std::vector<int64_t> userIds) {
  // What was there already can't be the group founded now, even with the same members.
  std::set<int64_t> before;
  for (const auto& [id, chat] : _chats) before.insert(id);
  bool isLost = false;
  while (true) {
    if (!isLost) {
      // Any answer ends it, a refusal too; only silence leads on to the list.
      co_await _service.BuildGroupChat(userIds, {*this, [&isLost] { isLost = true; }});
      if (!isLost) co_return;
    }
    Expire();
    // Without the list nobody knows whether the group exists. `isLost` then stays true, and a
    // retry asks only for the list again, so no second group is founded. Once the list has come
    // without the group, a retry sends the request anew.
    isLost = !co_await GetDataReadyAsync();
    if (Chat* made = FindNewGroup(before, userIds)) co_return _current.Set(made);
    if (!co_await _dialogs.CreateOkCancelAsync(core::Localized("no_answer_title"),
                                               core::Localized("messenger_group_not_made"),
                                               core::Localized("retry")))
      co_return;
  }
}

Chat* ChatManager::FindNewGroup(const std::set<int64_t>& before, const std::vector<int64_t>& userIds) const {
  for (const auto& [id, chat] : _chats) {
    if (before.contains(id) || chat->Type().Current() != ChatType::Group) continue;
    // More members than asked for do no harm: for 3 and 5, a new group of his with 3, 5 and 6
    // fits.
    if (chat->LauncherId() == _player.Id() &&
        std::ranges::all_of(userIds, [&](int64_t user) { return chat->HasParticipant(user); }))
      return chat.Get();
  }
  return nullptr;
}

Task<ChatManager::Outcome> ChatManager::FindOrBuildPrivateChat(std::string targetUserId) {
  if (targetUserId.empty()) co_return Outcome::NoTarget;
  const int64_t userId = core::ToLong(targetUserId);
  if (userId == _player.Id()) {
    _dialogs.CreateOk(core::Localized("messenger_cannot_conntact_self"));
    co_return Outcome::Refused;
  }
  // Only a number in its plain form is looked up here: "007" becomes 7, which is written back as
  // "7", so that goes to the server first.
  if (std::to_string(userId) == targetUserId && SelectPrivate(userId)) co_return Outcome::Opened;
  co_await _service.BuildPrivateChat(userId);
  co_return SelectPrivate(userId) ? Outcome::Opened : Outcome::Refused;  // it may come by another event
}

bool ChatManager::SelectPrivate(int64_t userId) {
  // The size matters: a group of three with that player in it isn't the private conversation.
  const int index = _repo.FindIndex([=](const Ref<Chat>& chat) {
    return chat->Participants().Current().size() == 2 && chat->HasParticipant(userId);
  });
  if (index >= 0) _current.Set(_repo.Current()[index]);
  return index >= 0;
}

}  // namespace tidewheel::social
