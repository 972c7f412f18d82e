#pragma once

#include "engine/controls/button.h"
#include "engine/controls/tab_bar.h"
#include "engine/inject/injected.h"
#include "shell/resources/game_object_factory.h"

namespace tidewheel::account {

// The terms of use and the privacy policy, each on a tab.
class TermsPrivacyWindow : public Component {
 public:
  static constexpr const char* prefab = "account/settings/terms_privacy";
  enum class Tab { TermsOfUse, PrivacyPolicy };

  // Which it opens with. For whoever makes it.
  void SetTab(Tab tab) { tabs->SetDefault(tabs->GetTabs().at(static_cast<size_t>(tab)).name); }

 private:
  void Created() override;

  Ref<TabBar> tabs;  // in the order of Tab; their names are terms

  BOOST_DESCRIBE_CLASS(TermsPrivacyWindow, (Component), (), (), (tabs))
};
BOOST_DESCRIBE_ENUM(TermsPrivacyWindow::Tab, TermsOfUse, PrivacyPolicy)

// A button that opens it on a tab.
class TermsPrivacyWindowEntrance : public Component {
 private:
  void Created() override;

  Ref<Button> entrance;
  TermsPrivacyWindow::Tab tab = TermsPrivacyWindow::Tab::TermsOfUse;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(TermsPrivacyWindowEntrance, (Component), (), (), (entrance, tab, _objects))
};

}  // namespace tidewheel::account
