#pragma once

#include "engine/controls/touch/second_tap.h"
#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "engine/lists/feed_view.h"
#include "engine/object/context.h"
#include "shell/dialogs/dialog_window.h"
#include "social/chat/chat.h"
#include "widgets/lists/list_status.h"

// What shows a conversation, wherever that is: the current one of the IChatDataSource that is bound there.
namespace tidewheel::social {

// For a view's root: below it, that is the service T.
template <class T>
class ChatMessageListBaseInstaller : public Component, public ContainerContext, public Installer {
 public:
  void Install(Container& container) override {
    container.BindFrom<IChatDataSource>([](Container& own) { return &own.Get<T>(); });
  }

  BOOST_DESCRIBE_CLASS(ChatMessageListBaseInstaller, (Component), (), (), ())
};

// The messages. While it is shown they count as read; a pull at the top asks for older ones.
class ChatMessageListView : public FeedView<SharedMessage> {
 private:
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  bool IsOwn(const SharedMessage& message) const override {
    return message->Type == ChatMessageType::Outgoing;
  }

  void Show(Chat* chat);

  Ref<widgets::ListStatus> status;
  Injected<IChatDataSource> _source;
  Subscription _current;
  Subscriptions _shown;

  BOOST_DESCRIBE_CLASS(ChatMessageListView, (FeedView<SharedMessage>), (), (), (status, _source))
};

// The line in which the player writes. What he has begun to write to one never goes to another.
class ChatMessagePostView : public Component {
 private:
  void Created() override;
  void Follow(Chat* chat);
  bool Post();
  Task<> SubmitAsync();

  Ref<InputField> input;
  Ref<Button> send;
  Injected<IChatDataSource> _source;
  Injected<shell::DialogWindow::Factory> _dialogs;
  std::optional<int64_t> _chatId;
  double _postedAt = -secondTap;

  BOOST_DESCRIBE_CLASS(ChatMessagePostView, (Component), (), (), (input, send, _source, _dialogs))
};

}  // namespace tidewheel::social
