/*
 * Ties a room's conversation to the game's scene. The installer binds the manager to start with
 * the scene, and the view follows its current chat, sending each newly added message to the
 * passing display and the title to its text. What hangs on one chat sits in `_shown`, which is
 * cleared before the next is followed.
 */
#include "social/chat/game_channel_chat.h"

#include "core/scene/stream_binding.h"
#include "core/text/localize_manager.h"
#include "engine/tween/sequence.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::social {

void GameChannelChatInstaller::Install(Container& container) {
  ChatMessageListBaseInstaller::Install(container);
  container.Bind<GameChannelChatManager>().AtStart();
}

void GameChannelChatNewMessageDisplayView::SetNewMessage(const ChatMessage& message) {
  // Stops the fade of an earlier message, whose end would otherwise hide this one; the alpha is
  // reset because that fade may have begun.
  _display.Kill();
  GetObject().SetActive(true);
  group->SetAlpha(1);
  profile->SetData(message.Avatar, message.SenderName, message.SenderId);
  text->SetText(message.Content);
  _display =
      MakeSequence().Wait(10).Append(TweenAlpha(group, 0, 2)).OnComplete({*this, [this] {
                                                                            GetObject().SetActive(false);
                                                                          }});
}

void GameChannelChatView::Created() {
  entrance->Clicked().Subscribe([this] { panel->SlideIn(); }).EndWith(*this);
  _manager->CurrentChat()
      .Values()
      .Subscribe([this](const Ref<Chat>& chat) { Show(chat.Get()); })
      .EndWith(*this);
}

void GameChannelChatView::Show(Chat* chat) {
  _shown.Clear();
  entrance->SetInteractable(chat);
  if (!chat) return;
  auto orPlain = [](const std::string& name) {
    return name.empty() ? core::Localized("Entrance/chat") : name;
  };
  core::SubscribeToText(chat->Title().Values().Map(orPlain), *title).EndWith(_shown);
  chat->NewestAdded()
      .Subscribe([this](const SharedMessage& message) { newMessage->SetNewMessage(*message); })
      .EndWith(_shown);
}

}  // namespace tidewheel::social
