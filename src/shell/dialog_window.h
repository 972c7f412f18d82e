#pragma once

#include "engine/content/catalog.h"
#include "engine/controls/button.h"
#include "engine/ui/text.h"

namespace tidewheel::shell {

// A message to the player, over all else.
class DialogWindow : public Component {
 public:
  class Factory : public Scoped {
   public:
    explicit Factory(Catalog& catalog) : _template(catalog.GetTemplate("shell/dialog_window")) {}

    // Ends when the player presses OK, whose label says so unless it is given; as cancelled when the window
    // goes before.
    Task<> CreateOkAsync(std::string title, std::string message, std::string ok = {});

   private:
    std::shared_ptr<Object> _template;
  };

 private:
  Task<> ShowOkAsync(std::string title, std::string message, std::string ok);

  Ref<Text> titleText, messageText, okText, cancelText;
  Ref<Button> okButton, cancelButton;

  BOOST_DESCRIBE_CLASS(DialogWindow, (Component), (), (),
                       (titleText, messageText, okText, cancelText, okButton, cancelButton))
};

}  // namespace tidewheel::shell
