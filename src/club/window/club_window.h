#pragma once

#include "club/club_manager.h"
#include "engine/inject/injected.h"
#include "engine/object/context.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"
#include "social/data_views.h"
#include "widgets/windows/page_navigator.h"
#include "widgets/windows/sliding_panel.h"

namespace tidewheel::club {

// One of the pages of the club window: it is shown while it is open.
class ClubPage : public Component, public widgets::IPage {
 public:
  std::string Name() const override { return GetObject().Name(); }
  void Open(const Json&) override { GetObject().SetActive(true); }
  void Close() override { GetObject().SetActive(false); }

 private:
  BOOST_DESCRIBE_CLASS(ClubPage, (Component), (), (), ())
};

// Shows the player's club, or the ways into one, and changes between the two as he does. All on it find its
// navigator, which knows each ClubPage by the name of its object.
class ClubWindow : public Component, public ContainerContext, public Installer {
 public:
  static constexpr const char* prefab = "club/window";

  void Install(Container& container) override;
  // A page back; from the first, out of the window.
  void Back();

 private:
  void Created() override;

  Ref<widgets::SlidingPanel> talk;  // of the club, over the pages
  Injected<widgets::PageNavigator> _navigator;
  Injected<ClubManager> _clubs;

  BOOST_DESCRIBE_CLASS(ClubWindow, (Component), (Back), (), (talk, _navigator, _clubs))
};

class ClubEntrance : public social::DataEntrance {
 protected:
  social::IDataContainer& Source() override { return *_clubs; }
  void Open() override { _objects->ShowOnlyTaskAsync<ClubWindow>().Forget(); }

  Injected<ClubManager> _clubs;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(ClubEntrance, (social::DataEntrance), (), (_clubs, _objects), ())
};

}  // namespace tidewheel::club
