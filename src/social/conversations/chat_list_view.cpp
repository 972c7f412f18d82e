/*
 * Draws the list of conversations and keeps it in step with the manager. A cell subscribes to its
 * chat's properties, so it redraws by itself while it shows that chat; a tap only sets the current
 * chat, and the selection follows from there, whoever changed it.
 */
#include "social/conversations/chat_list_view.h"

#include "core/data/collections.h"
#include "core/scene/stream_binding.h"
#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"

namespace tidewheel::social {

void ChatAvatarGroup::SetAvatarGroup(const ChatParticipants& members) {
  std::vector<Image*> images;
  for (Object* child : grid->GetObject().Children()) images.push_back(child->Get<Image>());
  for (size_t i = 0; i < images.size(); ++i) {
    // Members beyond the number of images aren't drawn, and images beyond the number of members
    // are hidden.
    images[i]->GetObject().SetActive(i < members.size());
    if (i < members.size()) _resources->SetAvatar(*images[i], members[i].Avatar);
  }
  // One member fills the square, 2 to 4 make two columns, 5 or more make three.
  int columns = members.size() <= 1 ? 1 : members.size() <= 4 ? 2 : 3;
  float room = GetObject().Size().x - 2 * grid->GetPadding().left - grid->GetSpacing().x * (columns - 1);
  // Rounded down so that a row never outgrows the square: a width of 100, left padding 5 and
  // spacing 2 leave 86 for three columns, so the side is 28.
  float side = std::trunc(room / columns);
  grid->SetColumns(columns);
  grid->SetCellSize({side, side});
}

void ChatListItemView::SetData(const Ref<Chat>& chat) {
  // Cells are used again for other chats; without this the former chat would go on writing here.
  _shown.Clear();
  chat->Members()
      .Subscribe([this](const ChatParticipants& all) { avatars->SetAvatarGroup(all); })
      .EndWith(_shown);
  core::SubscribeToText(chat->Title().Values(), *title).EndWith(_shown);
  chat->Messages()
      .Count()
      .Values()
      .Subscribe([this, chat] {
        const auto& messages = chat->Messages().Current();
        newest->SetText(messages.empty() ? "" : messages.back()->Content);
      })
      .EndWith(_shown);
  chat->UpdatedAt()
      .Values()
      .Subscribe([this](int64_t at) {
        time->SetText(core::ToAutoFormatPastTime(core::Utils::ServerTime().Now() - at));
      })
      .EndWith(_shown);
  chat->UnreadMessageCount()
      .Values()
      .Subscribe([this](int count) { unreadHint->SetUnreadCount(count); })
      .EndWith(_shown);
}

void ChatListItemView::SetSelected(bool isSelected) {
  ListCell::SetSelected(isSelected);
  constexpr Color normal{0.93f, 0.30f, 0.37f}, bright{0.97f, 0.96f, 0.82f}, warm{0.99f, 0.87f, 0.56f};
  title->SetColor(isSelected ? bright : normal);
  newest->SetColor(isSelected ? warm : normal);
  time->SetColor(isSelected ? warm : normal);
}

void ChatListView::Created() {
  RecyclingListView::Created();
  SetItems(_chats->ChatRepo());
  status->Follow(*_chats, _chats->ChatRepo().Count());
  Tapped().Subscribe([this](const Ref<Chat>& chat) { _chats->SetCurrentChat(chat); }).EndWith(*this);
  _chats->CurrentChat()
      .Values()
      .Subscribe([this](const Ref<Chat>& current) {
        Select([current](const Ref<Chat>& each) { return each == current; });
        // Only marked here; `LateUpdate` scrolls once, after the base class has done its own
        // update, and then leaves the player's scrolling alone until the current chat changes
        // again.
        _showsCurrent = false;
      })
      .EndWith(*this);
}

void ChatListView::LateUpdate() {
  RecyclingListView::LateUpdate();
  if (std::exchange(_showsCurrent, true)) return;
  ScrollIntoView(core::FindIndex(
      _chats->ChatRepo(), [this](const Ref<Chat>& each) { return each == _chats->CurrentChat().Current(); }));
}

}  // namespace tidewheel::social
