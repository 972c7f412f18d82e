#pragma once

#include "engine/controls/typing/input_field.h"
#include "engine/inject/injected.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::social {

// The words that players may not type, as the server lists them.
class SensitiveWordsMgr : public Scoped {
 public:
  using Words = std::shared_ptr<const std::vector<std::string>>;

  explicit SensitiveWordsMgr(net::EventHandleMethodMap& events);

  // None until the server has told.
  Words GetWords() const { return _words; }

 private:
  Words _words;
};

// Turns them into asterisks in the input field beside it, while the player types. It goes by the list that
// there is when it starts.
class SensitiveWordsShieldTool : public Component {
 private:
  void Started() override;

  Injected<SensitiveWordsMgr> _manager;

  BOOST_DESCRIBE_CLASS(SensitiveWordsShieldTool, (Component), (), (), (_manager))
};

}  // namespace tidewheel::social
