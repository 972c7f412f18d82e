#pragma once

#include "club/life/league_widgets.h"
#include "club/membership/club_detail_window.h"
#include "club/window/club_window.h"
#include "engine/stream/id_list.h"

namespace tidewheel::club {

// A button that leads to a page of the club window.
class ClubPageEntrance : public Component {
 private:
  void Created() override;

  Ref<Button> button;
  std::string page, argument;
  Injected<widgets::PageNavigator> _navigator;

  BOOST_DESCRIBE_CLASS(ClubPageEntrance, (Component), (), (), (button, page, argument, _navigator))
};

// Opened with "current" or "master", it asks for that table; otherwise it shows the one that it had.
class ClubLeaderboardView : public ClubPage {
 public:
  void Open(const Json& arguments) override;
  void ToggleTooltip();

 private:
  void Created() override;
  void Show(const ClubLeaderboard& table);

  Ref<LeaderboardClubListView> clubs;
  Ref<widgets::ListStatus> status;
  Ref<ClubSpriteImage> badge;
  Ref<Text> divisionName;
  Ref<LeagueRewardsView> rewards, tooltip;
  Ref<Object> info;
  Injected<ClubLeaderboardManager> _leagues;
  Injected<shell::GameObjectFactory> _objects;
  std::string _league;  // that it was last opened with
  IdList<LeaderboardClubDescription, &LeaderboardClubDescription::ClubId> _shown;

  BOOST_DESCRIBE_CLASS(ClubLeaderboardView, (ClubPage), (ToggleTooltip), (),
                       (clubs, status, badge, divisionName, rewards, tooltip, info, _leagues, _objects))
};

// All divisions, and the way into the master league once that is open.
class AllRanksView : public ClubPage {
 public:
  void Open(const Json& arguments) override;

 private:
  void Created() override;
  void Show();

  std::vector<Ref<AllRankItem>> items;
  Ref<Object> masterLeaderboard, masterLeaderboardComingSoon;
  Injected<ClubLeaderboardManager> _leagues;

  BOOST_DESCRIBE_CLASS(AllRanksView, (ClubPage), (), (),
                       (items, masterLeaderboard, masterLeaderboardComingSoon, _leagues))
};

}  // namespace tidewheel::club
