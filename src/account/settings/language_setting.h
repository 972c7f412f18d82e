#pragma once

#include <vector>

#include "account/current_user_info.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

// Names the player's language, in that language.
class LanguageSettingView : public Component {
 private:
  void Created() override;

  Ref<Text> currentLanguage;

  BOOST_DESCRIBE_CLASS(LanguageSettingView, (Component), (), (), (currentLanguage))
};

struct CodeButton {
  std::string languageCode;
  Ref<Button> button;
  Ref<Object> mark;  // shown with the current language
};
BOOST_DESCRIBE_STRUCT(CodeButton, (), (languageCode, button, mark))

// Lets the player choose a language, and closes.
class LanguageSettingWindow : public Component {
 public:
  // The game changes at once; the server is told, if it is a change.
  void ChangeLanguage(const std::string& languageCode);

 private:
  void Created() override;

  std::vector<CodeButton> languageCodeButtons;
  Injected<CurrentUserInfo> _player;

  BOOST_DESCRIBE_CLASS(LanguageSettingWindow, (Component), (), (), (languageCodeButtons, _player))
};

}  // namespace tidewheel::account
