/*
 * Passes a message from code that knows only a key to the view in the scene. The view owns its
 * notifier, sets itself as the notifier's View and registers it when created.
 */
#include "slots/kit/message_notifier.h"

#include "widgets/message_resolver.h"

namespace tidewheel::legacy {

void MessageNotifier::SetMessage(std::string message) {
  _message = std::move(message);
  if (View) View->SetMessage(_message);
}

void MessageNotifier::Show() {
  if (View) View->Show();
}

void MessageNotifier::Hide() {
  if (View) View->Hide();
}

void MessageNotifierView::Created() {
  _notifier.View = this;
  _widgets->Register(_notifier, _key);
}

void MessageNotifierView::Destroyed() {
  // Another notifier may stand under the same key by now, and that one must stay registered.
  bool isFound = _widgets && _widgets->ContainsKey<MessageNotifier>(_key) &&
                 &_widgets->Resolve<MessageNotifier>(_key) == &_notifier;
  if (isFound) _widgets->UnRegister<MessageNotifier>(_key);
}

void MessageNotifierView::SetMessage(const std::string& message) {
  if (_message) _message->SetText(message);
  for (auto* each : GetObject().GetAll<widgets::IMessageResolver>()) each->Resolve(message);
}

}  // namespace tidewheel::legacy
