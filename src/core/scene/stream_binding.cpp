/*
 * Passes the values of streams on to objects, labels, fields, images and buttons, for as long as
 * the returned subscription is kept. Bind does this for setters that take a const T&.
 */
#include "core/scene/stream_binding.h"

namespace tidewheel::core {
namespace {

template <class T, class Target>
Subscription Bind(const Stream<T>& values, Target& target, void (Target::*set)(const T&)) {
  // The target is held as a Ref and checked for each value, since it may go before the stream
  // does.
  return values.Subscribe([target = Ref(target), set](const T& value) {
    if (target) ((*target).*set)(value);
  });
}

}  // namespace

Subscription SubscribeToActive(const Stream<bool>& isActive, Object& object) {
  return isActive.Subscribe([object = Ref(object)](bool value) {
    if (object) object->SetActive(value);
  });
}

Subscription SubscribeToText(const Stream<std::string>& text, Text& label) {
  return Bind(text, label, &Text::SetText);
}

Subscription SubscribeToText(const Stream<std::string>& text, InputField& field) {
  return Bind(text, field, &InputField::SetText);
}

Subscription SubscribeToImage(const Stream<Sprite>& sprite, Image& image) {
  return Bind(sprite, image, &Image::SetSprite);
}

Subscription BindToActive(const Stream<bool>& canExecute, Handler<void()> execute, Button& button) {
  // Both subscriptions share one handle, so they end together. A click doesn't ask canExecute
  // again: that only sets whether the button is active.
  auto both = std::make_shared<Subscriptions>();
  SubscribeToActive(canExecute, button).EndWith(*both);
  button.Clicked().Subscribe([execute] { return execute(); }).EndWith(*both);
  return Subscription::AtEnd([both] { both->Dispose(); });
}

}  // namespace tidewheel::core
