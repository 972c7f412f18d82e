#pragma once

#include "club/life/club_leaderboard_manager.h"
#include "club/widgets/club_description_view.h"
#include "engine/inject/injected.h"
#include "engine/lists/recycling_list_view.h"

// What the pages of the league are made of.
namespace tidewheel::club {

class SeasonCountdownView : public Component {
 private:
  void Created() override;

  Ref<Text> label;
  Injected<ClubLeaderboardManager> _leagues;

  BOOST_DESCRIBE_CLASS(SeasonCountdownView, (Component), (), (), (label, _leagues))
};

class LeaderboardClubListItemView : public ListCell<LeaderboardClubDescription> {
 public:
  void SetData(const LeaderboardClubDescription& row) override;

 private:
  Ref<ClubDescriptionView> description;
  Ref<Text> rank, changeText;
  Ref<Image> changeImage;
  Sprite rankNew, rankStay, rankUp, rankDown;

  BOOST_DESCRIBE_CLASS(LeaderboardClubListItemView, (ListCell<LeaderboardClubDescription>), (), (),
                       (description, rank, changeText, changeImage, rankNew, rankStay, rankUp, rankDown))
};

class LeaderboardClubListView : public RecyclingListView<LeaderboardClubDescription> {
  BOOST_DESCRIBE_CLASS(LeaderboardClubListView, (RecyclingListView<LeaderboardClubDescription>), (), (), ())
};

class LeagueBandView : public Component {
 public:
  void Set(const std::string& ranks, int64_t coins);

 private:
  Ref<Text> rank, reward;

  BOOST_DESCRIBE_CLASS(LeagueBandView, (Component), (), (), (rank, reward))
};

// What the bands of ranks earn, as far as there is room, and whether there is a division above and below.
class LeagueRewardsView : public Component {
 public:
  void Set(const ClubLeaderboard& table);

 private:
  std::vector<Ref<LeagueBandView>> bands;
  Ref<Object> up, down;
  Ref<Text> upName, downName;  // may be missing

  BOOST_DESCRIBE_CLASS(LeagueRewardsView, (Component), (), (), (bands, up, down, upName, downName))
};

// A division among all: dimmed, unless it is the club's.
class AllRankItem : public Component {
 public:
  void ShowFor(const std::string& currentDivision);

 private:
  std::string divisionName;
  std::vector<Ref<Graphic>> graphics;
  Ref<Object> activeName, plainName;
  bool _isCurrent = true;

  BOOST_DESCRIBE_CLASS(AllRankItem, (Component), (), (), (divisionName, graphics, activeName, plainName))
};

}  // namespace tidewheel::club
