#pragma once

#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "slots/legacy/widget_locator.h"

namespace tidewheel::legacy {

class MessageNotifierView;

// A notice that a title finds by its key, in the WidgetLocator.
class MessageNotifier : public Tracked {
 public:
  const std::string& Message() const { return _message; }
  void SetMessage(std::string message);
  void Show();
  void Hide();

  Ref<MessageNotifierView> View;  // there may be none

 private:
  std::string _message;
};

// Brings one into a scene. It stands on an object that is shown, or nobody finds it: only its container
// hides.
class MessageNotifierView : public Component {
 public:
  void Show() { _container->SetActive(true); }
  void Hide() { _container->SetActive(false); }
  // On its label, and to each widgets::IMessageResolver beside it.
  void SetMessage(const std::string& message);

 private:
  void Created() override;
  void Destroyed() override;

  Ref<Object> _container;
  Ref<Text> _message;  // there may be none
  std::string _key;
  Injected<WidgetLocator> _widgets;
  MessageNotifier _notifier;

  BOOST_DESCRIBE_CLASS(MessageNotifierView, (Component), (), (), (_container, _message, _key, _widgets))
};

}  // namespace tidewheel::legacy
