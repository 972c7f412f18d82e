/*
 * Connects the current chat of the data source to a message list and an input line. The list
 * follows that chat while enabled and marks what arrives as read; the input line checks a text and
 * hands it to Chat::PostMessage, whose new message then appears through the chat's own list.
 */
#include "social/chat/chat_message_list.h"

#include "core/text/localize_manager.h"
#include "core/text/text_length.h"
#include "engine/task/waits.h"

namespace tidewheel::social {
namespace {

constexpr int longestMessage = 150;

}  // namespace

void ChatMessageListView::Created() {
  FeedView::Created();
  OlderWanted()
      .Subscribe([this] {
        if (Ref<Chat> chat = _source->CurrentChat().Current()) chat->FetchMoreMessages();
      })
      .EndWith(*this);
}

void ChatMessageListView::Enabled() {
  _current = _source->CurrentChat().Values().Subscribe([this](const Ref<Chat>& chat) { Show(chat.Get()); });
}

void ChatMessageListView::Disabled() {
  // Ended before the list is emptied, so that a change of chat can't fill it again while disabled.
  _current.End();
  Show(nullptr);
  FeedView::Disabled();
}

void ChatMessageListView::Show(Chat* chat) {
  // Stops watching the former chat first, or messages arriving there would still be marked as
  // read.
  _shown.Clear();
  if (!chat) {
    if (status) status->Hide();
    return Clear();
  }
  SetItems(chat->Messages());
  status->Follow(chat->Messages().Count());
  chat->UnreadMessageCount()
      .Values()
      .Subscribe([chat](int count) {
        if (count > 0) chat->MarkReadAll();
      })
      .EndWith(_shown);
}

void ChatMessagePostView::Created() {
  send->Clicked().Subscribe([this] { Post(); }).EndWith(*this);
  input->Submitted().Subscribe([this] { return SubmitAsync(); }).EndWith(*this);
  _source->CurrentChat()
      .Values()
      .Subscribe([this](const Ref<Chat>& chat) { Follow(chat.Get()); })
      .EndWith(*this);
}

void ChatMessagePostView::Follow(Chat* chat) {
  std::optional<int64_t> before = std::exchange(_chatId, chat ? std::optional(chat->ChatId()) : std::nullopt);
  // Compares ids, not objects: a draft survives when a new Chat object replaces one of the same
  // conversation.
  if (before != _chatId) input->SetText({});
  input->SetInteractable(chat);
  send->SetInteractable(chat);
}

bool ChatMessagePostView::Post() {
  Ref<Chat> chat = _source->CurrentChat().Current();
  if (!chat) return false;
  std::string text(core::TrimWhiteSpace(input->GetText()));
  // _postedAt starts at -secondTap, so an empty text at time 0 is not below the limit and gets the
  // dialog.
  if (text.empty() && Time::Real() - _postedAt < secondTap) return true;  // the first tap has sent it
  if (text.empty() || core::Utf16Length(text) > longestMessage) {
    _dialogs->CreateOk(
        core::Localized(text.empty() ? "messenger_content_too_short" : "messenger_content_too_long"));
    return false;
  }
  chat->PostMessage(std::move(text));
  _postedAt = Time::Real();
  input->SetText({});
  return true;
}

// Who sends by the keyboard goes on writing.
Task<> ChatMessagePostView::SubmitAsync() {
  if (!Post()) co_return;
  co_await NextFrame();
  input->BeginEdit();
}

}  // namespace tidewheel::social
