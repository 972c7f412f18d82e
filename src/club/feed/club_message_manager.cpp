/*
 * Merges the log, wall rewards, loot and chat into one sorted timeline. Each source is an
 * observable list, and Merge copies its changes into _messages, touching only entries of that
 * source. LoadMore reaches back in the chat and the log.
 */
#include "club/feed/club_message_manager.h"

namespace tidewheel::club {

namespace {

// What an item has that no other of its list has.
int64_t IdentityOf(const ClubLog& log) { return log.Id; }
template <class T>
const T* IdentityOf(const std::shared_ptr<T>& item) {
  // Texts on their way share the id -1, so the object itself has to tell them apart.
  return item.get();
}

const ClubLog& RecordOf(const ClubLog& log) { return log; }
template <class T>
const T& RecordOf(const std::shared_ptr<T>& item) {
  return *item;
}

// Within a second the ids tell, of what comes from one source. That of a text which is on its way, -1, is the
// largest.
bool IsOlder(const ClubMessage& one, const ClubMessage& other) {
  auto place = [](const ClubMessage& entry) {
    // As an unsigned number, -1 becomes the largest there is, which puts an unsent text after the
    // others of its second.
    return std::tuple(entry.timestamp, entry.source, static_cast<uint64_t>(entry.id));
  };
  return place(one) < place(other);
}

}  // namespace

template <class T>
Subscription ClubMessageManager::Merge(ClubMessage::Source source, const ObservableList<T>& items) {
  auto isOfSource = [source](const ClubMessage& each) { return each.source == source; };
  // Without this, the texts of the former chat would stay when another is merged.
  _messages.RemoveAll(isOfSource);
  return items.Values().Subscribe(*this, [=, this](const ListChange<T>& change) {
    auto entry = [&] {
      const auto& record = RecordOf(change.item);
      return ClubMessage{record.Timestamp, source, record.Id, change.item};
    };
    auto holds = [&](const T& item) {
      return [&](const ClubMessage& each) {
        return isOfSource(each) && IdentityOf(std::get<T>(each.content)) == IdentityOf(item);
      };
    };
    if (change.kind == ChangeKind::Added) _messages.Add(entry());
    // Looks for the item as it was before, since the new one may be another object.
    if (change.kind == ChangeKind::Replaced)
      _messages.Replace(_messages.FindIndex(holds(change.before)), entry());
    if (change.kind == ChangeKind::Removed) _messages.RemoveAll(holds(change.item));
    if (change.kind == ChangeKind::Reset) _messages.RemoveAll(isOfSource);
  });
}

ClubMessageManager::ClubMessageManager(ClubGroupChatManager& chat, ClubLogManager& log,
                                       ClubWallRewardsManager& wall, ClubLootManager& loot)
    : _chat(chat), _log(log), _messages(IsOlder) {
  using enum ClubMessage::Source;
  Merge(Log, log.Logs()).EndWith(*this);
  Merge(Wall, wall.Rewards()).EndWith(*this);
  Merge(Loot, loot.Rewards()).EndWith(*this);
  chat.CurrentChat()
      .Values()
      .Subscribe(*this,
                 [this](const Ref<social::Chat>& current) {
                   // Kept apart from the other subscriptions, because each new chat replaces it.
                   if (current) _talk = Merge(Chat, current->Messages());
                 })
      .EndWith(*this);
}

void ClubMessageManager::LoadMore() {
  if (Ref<social::Chat> chat = _chat.CurrentChat().Current()) chat->FetchMoreMessages();
  _log.LoadMore();
}

void ClubMessageManager::MarkRead() {
  if (Ref<social::Chat> chat = _chat.CurrentChat().Current()) chat->MarkReadAll();
}

}  // namespace tidewheel::club
