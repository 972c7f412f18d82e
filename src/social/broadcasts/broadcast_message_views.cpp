/*
 * Shows broadcasts in the rows of the message box and in pop-ups copied from a template. Both the
 * drawing and the measuring take their text from TextOf, so a row's height fits what is written in
 * it. A row sets the read flag on the shared message itself, where other holders of the same
 * message see it.
 */
#include "social/broadcasts/broadcast_message_views.h"

#include "core/pictures/sprite_manager.h"
#include "core/scene/scene_objects.h"

namespace tidewheel::social {

std::string BroadcastMessageView::TextOf(const BroadcastMessage& message) const {
  if (!message.IsOfUser()) return core::GetMessage(message.Message);
  return namesSender ? "[" + message.Nickname + "]: " + message.Content : message.Content;
}

void BroadcastMessageView::SetData(const SharedBroadcast& message) {
  profile->SetData(message->Avatar, message->UserId);
  text->SetText(TextOf(*message));
  if (!video) return;
  // Set in both cases, so that a view given a second message doesn't keep the button of the first.
  video->GetObject().SetActive(message->Video.has_value());
  if (!message->Video) return;

  core::Utils::SpriteManager().Set(*thumbnail, message->Video->Thumbnail);
  // The lambda holds its own share of the message, so the video's data is still there at the
  // click, whoever else has let go of it.
  auto play = [this, message] {
    _videos->PlayRemoteVideo(*message->Video, {message->UserId, message->Avatar, message->Nickname},
                             message->Labels);
  };
  core::SetOnClickListener(*video, {*this, play});
}

float BroadcastMessageView::ExtraHeightFor(const BroadcastMessage& message, float width) const {
  // A stretched text has a negative box size, by which it is smaller than its parent. A size of
  // -40 by -20 gives margins of 40 and 20. At a width of 400 the text gets 360; if it is then 90
  // high, 110 are needed, and a template of 80 yields 30 extra. Short texts yield 0.
  const Vector2 margin = text->GetObject().GetBox().size * -1.f;
  const float needed = SizeOfText(*text, TextOf(message), width - margin.x).y + margin.y;
  return std::max(needed - GetObject().GetBox().size.y, 0.f);
}

float BroadcastMessageComponent::HeightFor(const SharedBroadcast& message, float width) const {
  return ListCell::HeightFor(message, width) + view->ExtraHeightFor(*message, width);
}

void BroadcastMessageComponent::SetData(const SharedBroadcast& message) {
  _message = message;
  view->SetData(message);
}

void BroadcastMessageComponent::Update() {
  if (_message) _message->IsRead = true;
}

void NotifyContainerView::Enabled() {
  _listening = _manager->OnNewMessage().Subscribe([this](const SharedBroadcast& message) { Add(message); });
}

void NotifyContainerView::Add(const SharedBroadcast& message) {
  const auto& original = message->IsOfUser() ? userBroadcastNotifyTemplate : systemBroadcastNotifyTemplate;
  World::Get().Copy(*original, &GetObject()).SetData(message);
}

}  // namespace tidewheel::social
