#pragma once

#include "club/my_club_manager.h"
#include "club/widgets/club_description_view.h"
#include "club/window/club_window.h"
#include "engine/controls/tab_bar.h"

// The two pages that the club window begins with.
namespace tidewheel::club {

// A page of tabs, whose names are terms. It opens with the one that its first argument names.
class ClubTabsPanel : public ClubPage {
 public:
  void Open(const Json& arguments) override;

 protected:
  void Created() override;
  // Shows all others. The one that is chosen stays so, if it is among them.
  void ExcludeTabs(const std::vector<std::string>& names);

 private:
  Ref<TabBar> tabs;
  std::vector<Tab> _all;

  BOOST_DESCRIBE_CLASS(ClubTabsPanel, (ClubPage), (), (), (tabs))
};

// Plain members have no tab of requests.
class InClubPanel : public ClubTabsPanel {
 private:
  void Created() override;

  Injected<MyClubManager> _club;

  BOOST_DESCRIBE_CLASS(InClubPanel, (ClubTabsPanel), (), (), (_club))
};

// Shows the player's own club.
class ClubTitleView : public ClubDescriptionView {
 private:
  void Created() override;

  Injected<MyClubManager> _club;

  BOOST_DESCRIBE_CLASS(ClubTitleView, (ClubDescriptionView), (), (), (_club))
};

// What the player can do about his club as a whole, as far as he may.
class ClubActionsView : public Component {
 private:
  void Created() override;

  Ref<Button> edit, settings;
  Ref<Object> upgrade, settingPanel;
  Injected<MyClubManager> _club;
  Injected<widgets::PageNavigator> _navigator;

  BOOST_DESCRIBE_CLASS(ClubActionsView, (Component), (), (),
                       (edit, settings, upgrade, settingPanel, _club, _navigator))
};

// The ways out: of the club, and of its window.
class ClubSettingPanel : public Component {
 private:
  void Created() override;
  Task<> QuitAsync();

  Ref<Button> quit, backToLobby, dimmer;
  Injected<MyClubManager> _club;
  Injected<shell::DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(ClubSettingPanel, (Component), (), (), (quit, backToLobby, dimmer, _club, _dialogs))
};

}  // namespace tidewheel::club
