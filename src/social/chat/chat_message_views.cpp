/*
 * Fills the message cells and measures their bubbles. HeightFor and SetData share BubbleSize, so
 * the height reserved for a cell fits the bubble drawn in it, provided both work with the same
 * width.
 */
#include "social/chat/chat_message_views.h"

#include "core/time/server_time.h"
#include "core/time/time_text.h"
#include "core/utils.h"

namespace tidewheel::social {

Vector2 ChatMessageComponent::BubbleSize(const ChatMessage& message, float width) const {
  // The stretched content's box is smaller than the bubble by a negative size: -20 means a padding
  // of 20. With width 300 and margin 40, text then wraps at 240.
  Vector2 padding = content->GetObject().GetBox().size * -1.f;
  Vector2 text = SizeOfText(*content, message.Content, width - margin.x - padding.x);
  // Rounding must not break a line that just fits.
  return {std::ceil(text.x) + padding.x + 0.25f, std::max(text.y, content->size) + padding.y};
}

float ChatMessageComponent::HeightFor(const SharedMessage& message, float width) const {
  return BubbleSize(*message, width).y + margin.y;
}

void ChatMessageComponent::SetData(const SharedMessage& message) {
  _shown.Clear();
  profile->SetData(message->Avatar, message->SenderName, message->SenderId);
  content->SetText(message->Content);
  bubble->SetSize(BubbleSize(*message, GetObject().Size().x));
  core::Utils::ServerTime()
      .ObserveNow()
      .Subscribe([this, at = message->Timestamp](int64_t now) {
        time->SetText(core::ToAutoFormatPastTime(now - at));
      })
      .EndWith(_shown);
}

void ChatMessageOutgoingView::SetData(const SharedMessage& message) {
  // Must come first: it clears _shown, and would end the subscriptions made below.
  ChatMessageComponent::SetData(message);
  message->Status.Values()
      .Subscribe([this](ChatMessageStatus status) {
        sendingHint->SetActive(status == ChatMessageStatus::Sending);
        resend->GetObject().SetActive(status == ChatMessageStatus::SendFail);
      })
      .EndWith(_shown);
  resend->Clicked().Subscribe([message] { message->BelongsTo->PostMessage(message); }).EndWith(_shown);
}

}  // namespace tidewheel::social
