#pragma once

#include "engine/ui/graphics/text.h"

namespace tidewheel::widgets {

// A component that does something with the messages for its object.
class IMessageResolver {
 public:
  virtual ~IMessageResolver() = default;
  virtual void Resolve(const std::string& message) = 0;
};

// Writes them into the text beside it.
class TextMessageResolver : public Component, public IMessageResolver {
 public:
  void Resolve(const std::string& message) override { GetObject().GetNeeded<Text>().SetText(message); }

  BOOST_DESCRIBE_CLASS(TextMessageResolver, (Component), (Resolve), (), ())
};

}  // namespace tidewheel::widgets
