#pragma once

#include "account/money/currency_represent_view.h"
#include "club/rewards/loot_views.h"
#include "ranks/clubs/club_occupation.h"
#include "ranks/clubs/game_rank_views.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_entrance.h"

// The ranking of clubs over all games.
namespace tidewheel::ranks {

// A level that a club holds, as its own members see it among their territories; without that view, a gap.
class ClubRankGameIconCellView : public ListCell<HeldLevel> {
 public:
  bool Shows(const HeldLevel& level) const override {
    return level.has_value() == static_cast<bool>(territory);
  }
  float HeightFor(const HeldLevel&, float) const override { return GetObject().GetBox().size.x; }
  void SetData(const HeldLevel& level) override;

 private:
  Ref<club::ClubLootListViewItem> territory;

  BOOST_DESCRIBE_CLASS(ClubRankGameIconCellView, (ListCell<HeldLevel>), (), (), (territory))
};

class HeldLevelListView : public RecyclingListView<HeldLevel> {
  BOOST_DESCRIBE_CLASS(HeldLevelListView, (RecyclingListView<HeldLevel>), (), (), ())
};

// A club, and under it the levels that it holds. A tap on one of these shows its players there.
class ClubRankListViewItem : public ListCell<ClubRankGameOccupationInfo> {
 public:
  float HeightFor(const ClubRankGameOccupationInfo& item, float width) const override;
  void SetData(const ClubRankGameOccupationInfo& item) override;

 private:
  Ref<widgets::PlaceView> place;
  Ref<club::ClubDetailEntrance> clubDetailEntrance;
  Ref<Text> memberCount;
  Ref<account::CurrencyRepresentView> totalMemberAssets, totalPrize;
  std::vector<Ref<Text>> placeCounts;  // of first, second and third places
  Ref<HeldLevelListView> levels;
  Injected<shell::GameObjectFactory> _objects;
  Subscription _taps;

  BOOST_DESCRIBE_CLASS(ClubRankListViewItem, (ListCell<ClubRankGameOccupationInfo>), (), (),
                       (place, clubDetailEntrance, memberCount, totalMemberAssets, totalPrize, placeCounts,
                        levels, _objects))
};

class ClubRankListView : public RecyclingListView<ClubRankGameOccupationInfo> {
  BOOST_DESCRIBE_CLASS(ClubRankListView, (RecyclingListView<ClubRankGameOccupationInfo>), (), (), ())
};

// Shows the rules for as long as no club is ranked, and when the player asks.
class ClubAllRankWindow : public Component {
 public:
  void ShowRules() { Switch(true); }
  void ShowRanks() { Switch(false); }

 private:
  void Started() override;
  void Switch(bool showsRules);

  Ref<ClubRankListView> clubsListView;
  Ref<widgets::ListStatus> status;
  Ref<Object> content, rules, infoButton;
  Injected<ClubSimplifiedRankManager> _manager;

  BOOST_DESCRIBE_CLASS(ClubAllRankWindow, (Component), (ShowRules, ShowRanks), (),
                       (clubsListView, status, content, rules, infoButton, _manager))
};

// The crests of those that lead.
class ClubAllRankTopClubs : public Component {
 private:
  void Started() override;
  void Show(const std::vector<ClubRankGameOccupationInfo>& clubs);

  std::vector<Ref<club::ClubCrestView>> topCrests;
  Injected<ClubSimplifiedRankManager> _manager;

  BOOST_DESCRIBE_CLASS(ClubAllRankTopClubs, (Component), (), (), (topCrests, _manager))
};

// Asks for the rankings when it comes, which also fills the tiles of the lobby. It opens once they are there.
class ClubRankEntranceAll : public shell::GameObjectEntrance {
 private:
  void Created() override;
  void Open() override;

  Injected<ClubSimplifiedRankManager> _manager;
  Injected<shell::DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(ClubRankEntranceAll, (shell::GameObjectEntrance), (), (), (_manager, _dialogs))
};

}  // namespace tidewheel::ranks
