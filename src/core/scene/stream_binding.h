#pragma once

#include "engine/controls/button.h"
#include "engine/controls/typing/input_field.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

// These show in the scene what a stream sends, until the subscription ends or the object is gone.
namespace tidewheel::core {

Subscription SubscribeToActive(const Stream<bool>& isActive, Object& object);
inline Subscription SubscribeToActive(const Stream<bool>& isActive, Component& component) {
  return SubscribeToActive(isActive, component.GetObject());
}
Subscription SubscribeToText(const Stream<std::string>& text, Text& label);
Subscription SubscribeToText(const Stream<std::string>& text, InputField& field);
Subscription SubscribeToImage(const Stream<Sprite>& sprite, Image& image);

// The button is there while the command can be given, and a click gives it.
Subscription BindToActive(const Stream<bool>& canExecute, Handler<void()> execute, Button& button);

}  // namespace tidewheel::core
