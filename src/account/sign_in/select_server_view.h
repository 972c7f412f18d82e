#pragma once

#include <optional>

#include "engine/controls/button.h"
#include "engine/controls/toggle.h"
#include "engine/ui/graphics/text.h"
#include "net/server_settings.h"

namespace tidewheel::account {

// Lets the player choose a server; its object is hidden otherwise.
class SelectServerView : public Component {
 public:
  using Choice = std::optional<net::ServerInfo>;

  // `last`, if there is one, is taken by itself after three seconds, unless the player touches something.
  // Gives none when nothing can be chosen and he presses the button all the same.
  Task<Choice> ChooseAsync(net::ServerListInfo list, Choice last);

 private:
  std::vector<Ref<Toggle>> ShowServers(const net::ServerListInfo& list, const Choice& last);
  Task<> CountDownAsync(net::ServerInfo last, Completion<Choice> chosen);

  Ref<ToggleGroup> serverOptions;  // its children are the entries
  Ref<Toggle> serverOption;        // what they are made of, with a text "Label"
  Ref<Text> autoSelectText;
  Ref<Button> play;
  Color recommended{0.4f, 0.9f, 0.4f};
  Task<> _countDown;

  BOOST_DESCRIBE_CLASS(SelectServerView, (Component), (), (),
                       (serverOptions, serverOption, autoSelectText, play, recommended))
};

}  // namespace tidewheel::account
