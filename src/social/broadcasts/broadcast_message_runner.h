#pragma once

#include "account/settings/broadcast_settings.h"
#include "core/text/localize.h"
#include "engine/inject/injected.h"
#include "engine/stream/subject.h"
#include "engine/tween/tween.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "net/events/event_handle_method_map.h"

// The ticker: a strip through which messages of the house pass, each once.

namespace tidewheel::social {

// Keeps them until a ticker takes them. While the player wants none, new ones are dropped and none is due.
class BroadcastMessageRunnerMgr : public Scoped {
 public:
  BroadcastMessageRunnerMgr(net::EventHandleMethodMap& events, account::BroadcastSettings& settings);

  const Signal& OnReceiveMessageAction() const { return _received; }
  bool IsAnyDue() const;

  // All official ones; where there are none, all others.
  std::vector<core::MessageI18n> TakeNext();

 private:
  void Receive(const Json& messages);

  account::BroadcastSettings& _settings;
  std::vector<core::MessageI18n> _messages, _trumpetMessages;
  Signal _received;
};

class MessageRunnerItem : public Component {
 public:
  void Set(const core::MessageI18n& message);

 private:
  Ref<Text> _txt;
  Ref<Object> _officialIcon;

  BOOST_DESCRIBE_CLASS(MessageRunnerItem, (Component), (), (), (_txt, _officialIcon))
};

// Shows its strip for one pass after the other, while there are messages. Hidden, it ends the pass.
class BroadcastMessageRunner : public Component {
 private:
  void Created() override;
  void Enabled() override { Move(); }
  void Disabled() override;

  void Move();
  Task<> RunAsync();
  Task<> PassAsync();

  Ref<Image> _bg;
  Color _trumpetColor{1, 1, 0.0513973f, 0.1647059f}, _normalColor{0, 0, 0, 0.2352941f};
  Ref<Object> _parent;     // the strip
  Ref<Object> _container;  // as wide as its items; at 0 it lies just beyond the strip's right end
  Ref<MessageRunnerItem> _item;
  float _speed = 250;  // units a second
  Injected<BroadcastMessageRunnerMgr> _manager;
  Task<> _running;
  Tween _scroll;

  BOOST_DESCRIBE_CLASS(BroadcastMessageRunner, (Component), (), (),
                       (_bg, _trumpetColor, _normalColor, _parent, _container, _item, _speed, _manager))
};

}  // namespace tidewheel::social
