#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "widgets/hints/unread_hint.h"

namespace tidewheel::shell {

class IChat {
 public:
  virtual ~IChat() = default;
  virtual void Open() = 0;
  // What the player hasn't seen yet: how much now, then when that changes.
  virtual Stream<int> TotalUnhandledDataCount() const = 0;
};

// The lobby's way into the chat. There is none without one.
class LobbyChatEntrance : public Component {
 private:
  void Created() override;

  Ref<Button> button;
  Ref<widgets::UnreadHint> unreadHint;
  InjectedIfBound<IChat> _chat;

  BOOST_DESCRIBE_CLASS(LobbyChatEntrance, (Component), (), (), (button, unreadHint, _chat))
};

}  // namespace tidewheel::shell
