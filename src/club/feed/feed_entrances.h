#pragma once

#include "club/my_club_manager.h"
#include "club/widgets/club_crest_view.h"
#include "club/window/club_window.h"
#include "widgets/windows/sliding_panel.h"

namespace tidewheel::club {

// Leads a member to the feed, and everybody else to the club window.
class ClubQuickEntrance : public ClubEntrance {
 private:
  void Open() override;
  Task<> SlideInAsync();

  Ref<widgets::SlidingPanel> _feed;  // made when it is first wanted
  Task<> _opening;

  BOOST_DESCRIBE_CLASS(ClubQuickEntrance, (ClubEntrance), (), (), ())
};

// On the feed: shows the player's club, and leads on to its window.
class ClubHomeEntrance : public Component {
 private:
  void Created() override;

  Ref<ClubCrestView> clubCrest;
  Ref<Text> clubName;
  Ref<Button> entrance;
  Ref<widgets::SlidingPanel> feed;
  Injected<MyClubManager> _club;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(ClubHomeEntrance, (Component), (), (),
                       (clubCrest, clubName, entrance, feed, _club, _objects))
};

}  // namespace tidewheel::club
