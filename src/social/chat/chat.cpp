/*
 * Keeps one conversation in step with the server: its members and title, its messages in order,
 * and the count of unread ones. Messages from the server enter by SyncMessages, directly or
 * through SyncLatest, and _confirmedIds keeps out those already here. The player's own text is
 * listed first as an unconfirmed object, which goes once its sending succeeds. When no answer
 * comes it is marked IsLost, and the newest page then tells whether the server has it.
 */
#include "social/chat/chat.h"

#include "core/text/localize_manager.h"
#include "core/text/text_length.h"
#include "core/time/server_time.h"
#include "core/utils.h"
#include "engine/stream/combine.h"
#include "social/chat/chat_event_dispatcher.h"

namespace tidewheel::social {
namespace {

// Within a second, the ids tell: a page of older messages may end in the second in which the next one began.
bool IsOlder(const SharedMessage& a, const SharedMessage& b) {
  // An unconfirmed id is -1 and would come first in its second. As INT64_MAX it comes last: at
  // second 100, ids 7 and 9, then the text still on its way.
  auto place = [](const ChatMessage& message) {
    return std::pair(message.Timestamp, message.Id == ChatMessage::unconfirmed ? INT64_MAX : message.Id);
  };
  return place(*a) < place(*b);
}

constexpr int64_t clockError = 2;  // seconds between the player's and the server's
constexpr int64_t newestPage = INT64_MAX;

struct ConversationData {
  int64_t launcher_id = 0, updated_at = 0, read_to = 0;
  ChatParticipants participants;
  std::string type, group_name;

  BOOST_DESCRIBE_CLASS(ConversationData, (),
                       (launcher_id, updated_at, read_to, participants, type, group_name), (), ())
};

}  // namespace

Owned<Chat> Chat::Factory::Create(int64_t chatId) {
  Owned<Chat> chat = MakeOwned<Chat>(chatId, _player, _service);
  _dispatcher.Register(*chat);
  return chat;
}

Chat::Chat(int64_t chatId, const account::CurrentUserInfo& player, ChatService& service)
    : _chatId(chatId), _player(player), _service(service), _messages(IsOlder) {}

void Chat::SyncFromRawData(const Json& conversation) {
  auto data = FromJson<ConversationData>(conversation);
  _launcherId = data.launcher_id;
  _updatedAt.Set(data.updated_at);
  _participants.Set(std::move(data.participants));
  _readTo.Set(std::max(data.read_to, _readTo.Current()));  // he may just have read more
  _type.Set(data.type == "personal" ? ChatType::Private : ChatType::Group);
  // Needs the participants set above, since an empty group name is replaced by the others'
  // nicknames.
  UpdateTitle(std::move(data.group_name));
  CountUnread();
}

void Chat::UpdateTitle(std::string title) {
  if (core::TrimWhiteSpace(title).empty()) {
    title.clear();
    for (const ChatParticipant& each : Others()) title += " " + each.Nickname;
    // With Ann and Bo the text is " Ann Bo", and the first space goes. With no names,
    // find_first_not_of gives npos, which leaves the title empty for the fallback below.
    title.erase(0, title.find_first_not_of(' '));
    if (title.empty()) title = core::Localized("messenger_group");
  }
  _title.Set(std::move(title));
}

bool Chat::HasParticipant(int64_t userId) const {
  return std::ranges::count(_participants.Current(), userId, &ChatParticipant::Id) > 0;
}

ChatParticipants Chat::Others() const {
  ChatParticipants others = _participants.Current();
  std::erase_if(others, [this](const ChatParticipant& each) { return each.Id == _player.Id(); });
  return others;
}

Stream<ChatParticipants> Chat::Members() const {
  return CombineLatest(_participants.Values(), _type.Values())
      .Map([this](const ChatParticipants& all, ChatType type) {
        return type == ChatType::Group ? all : Others();
      });
}

void Chat::HandleAddParticipants(const ChatParticipants& joined) {
  ChatParticipants all = _participants.Current();
  for (const ChatParticipant& each : joined) {  // some may have been told before
    if (std::ranges::count(all, each.Id, &ChatParticipant::Id) == 0) all.push_back(each);
  }
  _participants.Set(std::move(all));
}

void Chat::HandleKickUsers(const std::vector<int64_t>& userIds) {
  ChatParticipants left = _participants.Current();
  std::erase_if(left, [&](const ChatParticipant& each) { return std::ranges::count(userIds, each.Id) > 0; });
  _participants.Set(std::move(left));
}

Stream<SharedMessage> Chat::NewestAdded() const {
  using Change = ListChange<SharedMessage>;
  return _messages.Changes()
      .Filter([this](const Change& change) {
        return change.kind == ChangeKind::Added && change.index + 1 == std::ssize(_messages.Current());
      })
      .Map([](const Change& change) { return change.item; });
}

void Chat::SyncMessages(std::vector<SharedMessage> messages) {
  // The insert both checks and claims an id, so one that is twice in a batch passes once. The chat
  // is compared first, or a foreign message would leave its id in _confirmedIds.
  std::erase_if(messages, [this](const SharedMessage& each) {
    return each->ChatId != _chatId || !_confirmedIds.insert(each->Id).second;
  });
  for (const SharedMessage& each : messages) {
    each->Status.Set(ChatMessageStatus::Sent);
    each->Type = each->SenderId == _player.Id() ? ChatMessageType::Outgoing : ChatMessageType::Incoming;
    each->BelongsTo = this;
    bool isFound = false;  // that is, one which got no answer
    // Each copy from the server takes away at most one lost text, so two equal ones need two
    // copies. A copy stamped 100 matches a lost text stamped up to 102, not one at 103.
    _messages.RemoveAll([&](const SharedMessage& own) {
      if (isFound || !own->IsLost || own->SenderId != each->SenderId || own->Content != each->Content)
        return false;
      return isFound = own->Timestamp <= each->Timestamp + clockError;
    });
  }
  _messages.AddRange(std::move(messages));
  CountUnread();
}

void Chat::SyncLatest(std::vector<SharedMessage> page) {
  if (page.empty()) return;
  std::ranges::sort(page, {}, [](const SharedMessage& each) { return each->Id; });
  const int64_t oldest = page.front()->Id, newest = page.back()->Id;
  if (newest < _pagedTo && !_confirmedIds.contains(newest)) return;  // it is late, and joins nothing
  // His own texts are answered also while he hears nothing: until a page has told them, they join nothing.
  const auto first = std::ranges::find_if(page, [this](const SharedMessage& each) {
    return each->SenderId != _player.Id() || each->Id <= _pagedTo;
  });
  // With ids 1 to 20 here, a page of 15 to 34 joins at 15. A page of 31 to 50 doesn't, so 1 to 20
  // go, and their ids too, or SyncMessages would refuse them when they are fetched again.
  if (first == page.end() || !_confirmedIds.contains((*first)->Id)) {
    _messages.RemoveAll(
        [=](const SharedMessage& each) { return each->Id != ChatMessage::unconfirmed && each->Id < oldest; });
    _confirmedIds.erase(_confirmedIds.begin(), _confirmedIds.lower_bound(oldest));
  }
  _pagedTo = newest;
  SyncMessages(std::move(page));
}

// The message objects are shared with the earlier chat, not copied. BelongsTo has to move here,
// because the resend button posts through it.
void Chat::TakeOver(const Chat& earlier) {
  _readTo.Set(earlier._readTo.Current());
  for (const SharedMessage& each : earlier._messages.Current()) {
    if (each->Id != ChatMessage::unconfirmed) continue;
    // Its answer would go to the other.
    if (each->Status.Current() == ChatMessageStatus::Sending) each->IsLost = true;
    each->Status.Set(ChatMessageStatus::SendFail);
    each->BelongsTo = this;
    _messages.Add(each);
  }
}

void Chat::PostMessage(std::string content) {
  auto message = std::make_shared<ChatMessage>();
  message->ChatId = _chatId;
  message->Timestamp = core::Utils::ServerTime().Now();
  // A clock that is a little behind the server's doesn't put the answer above the question.
  if (const auto& all = _messages.Current(); !all.empty()) {
    // With the clock at 98 and the last message at 100 it takes 100, and IsOlder puts it after the
    // confirmed ones of that second.
    message->Timestamp = std::max(message->Timestamp, all.back()->Timestamp);
  }
  message->SenderId = _player.Id();
  message->Content = std::move(content);
  message->Avatar = _player.Avatar().Current();
  message->SenderName = _player.Nickname().Current();
  message->BelongsTo = this;
  message->Type = ChatMessageType::Outgoing;
  _messages.Add(message);
  PostMessage(message);
}

void Chat::PostMessage(const SharedMessage& message) {
  message->Status.Set(ChatMessageStatus::Sending);
  message->IsLost ? LookUpAsync(message, true).Forget() : Send(message);
}

void Chat::Send(const SharedMessage& message) {
  auto sent = [this, message] {
    message->Status.Set(ChatMessageStatus::Sent);
    _messages.RemoveAll([&](const SharedMessage& each) { return each == message; });
  };
  auto failed = [message] { message->Status.Set(ChatMessageStatus::SendFail); };
  // Taken before sending: if it is 40, an equal text with id 38 is an earlier one, while 41 may be
  // this one. The message itself, with id -1, can't match.
  const int64_t newest = _confirmedIds.empty() ? 0 : *_confirmedIds.rbegin();
  auto lost = [=, this] {
    // After a break of the line, the list of conversations may have brought it before.
    const bool isThere = std::ranges::any_of(_messages.Current(), [&](const SharedMessage& each) {
      return each->Id > newest && each->SenderId == message->SenderId && each->Content == message->Content;
    });
    if (isThere) return sent();
    message->IsLost = true;
    LookUpAsync(message, false).Forget();
  };
  // Cleared while an answer is awaited, or SyncMessages could remove the message as a lost one in
  // the meantime.
  message->IsLost = false;
  _service.PostMessage(_chatId, message->Content, {*this, sent}, {*this, failed}, {*this, lost});
}

// Where the server can't tell, it is sent again all the same.
Task<> Chat::LookUpAsync(SharedMessage message, bool sendsAgain) {
  const bool isMissing = co_await FetchPage(newestPage, {});
  if (std::ranges::count(_messages.Current(), message) == 0) co_return;  // it was there
  if (sendsAgain) co_return Send(message);
  message->Status.Set(ChatMessageStatus::SendFail);
  // A page without it settles the matter, and the next try sends at once. After a failed fetch it
  // stays lost and is looked up again.
  message->IsLost = !isMissing;
}

void Chat::FetchMoreMessages() {
  if (_confirmedIds.empty() || _fetching.IsRunning()) return;
  _fetching = FetchPage(*_confirmedIds.begin(), {});
}

void Chat::FetchLatest() { FetchPage(newestPage, Unnoticed()).Forget(); }

Task<bool> Chat::FetchPage(int64_t end, net::RunFromServerCallbacks callbacks) {
  auto take = [end, chat = Ref<Chat>(*this)](const Json& event) {
    for (auto& [chatId, page] : ReadMessagesByChat(event["messages"])) {
      if (!chat || chatId != chat->_chatId) continue;
      if (end == newestPage) {
        chat->SyncLatest(std::move(page));
      } else if (chat->_confirmedIds.contains(end)) {  // otherwise there would be a gap: see SyncLatest
        // If this was asked for what lies before 21, and a latest page of 61 to 80 has since
        // removed 21, then 1 to 20 would stand directly before 61.
        chat->SyncMessages(std::move(page));
      }
    }
  };
  const Scope::Enter apart(Scope::Root());  // nobody else is to wonder whose they are
  return _service.FetchMoreMessages(_chatId, end, callbacks.On("render_messages", take));
}

void Chat::MarkReadAll() {
  if (_confirmedIds.empty() || *_confirmedIds.rbegin() <= _readTo.Current()) return;
  _readTo.Set(*_confirmedIds.rbegin());
  _service.MarkRead(_chatId, _readTo.Current());
  CountUnread();
}

// Counts among the loaded messages, not the whole history. SyncFromRawData, SyncMessages and
// MarkReadAll call it after they have changed _readTo or the list.
void Chat::CountUnread() {
  _unreadCount.Set(
      static_cast<int>(std::ranges::count_if(_messages.Current(), [this](const SharedMessage& each) {
        return each->Id > _readTo.Current() && each->Type == ChatMessageType::Incoming;
      })));
}

}  // namespace tidewheel::social
