#pragma once

#include "club/rewards/club_rewards.h"
#include "club/widgets/rows.h"
#include "shell/lobby/games/game_asset_provider.h"
#include "widgets/lists/status_list.h"

// The club's territories, their rewards, and each member's share of those.
namespace tidewheel::club {

class ClubLootListViewItem : public ListCell<ClubRankOccupiedGameInfo> {
 public:
  void SetData(const ClubRankOccupiedGameInfo& territory) override;

 private:
  Ref<ClubSpriteImage> frame;
  Ref<Text> level, gameTitle;
  Ref<Text> rank;  // may be missing
  Ref<Image> gameIcon;
  Ref<CurrencyAmountView> prize;
  std::vector<Ref<account::UserProfileEntrance>> topContributors;
  Injected<shell::GameAssetProvider> _games;
  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(ClubLootListViewItem, (ListCell<ClubRankOccupiedGameInfo>), (), (),
                       (frame, level, rank, gameTitle, gameIcon, prize, topContributors, _games, _resources))
};

// Asks for the territories each time that it is shown.
class ClubLootInfoView : public widgets::StatusList<ClubRankOccupiedGameInfo> {
 private:
  void Enabled() override;

  Injected<ClubLootManager> _loot;

  BOOST_DESCRIBE_CLASS(ClubLootInfoView, (widgets::StatusList<ClubRankOccupiedGameInfo>), (), (), (_loot))
};

class ClubLootRewardsView : public widgets::StatusList<SharedReward> {
 private:
  void Created() override;

  Injected<ClubLootManager> _loot;

  BOOST_DESCRIBE_CLASS(ClubLootRewardsView, (widgets::StatusList<SharedReward>), (), (), (_loot))
};

// Its `button` is the one to edit the share, which shows while the row is selected.
class ClubLootMemberListViewItem : public ListCell<ClubMember> {
 public:
  void SetData(const ClubMember& member) override;

 private:
  Ref<ClubPersonView> person;
  Ref<Text> share;

  BOOST_DESCRIBE_CLASS(ClubLootMemberListViewItem, (ListCell<ClubMember>), (), (), (person, share))
};

class ClubLootMemberListView : public RecyclingListView<ClubMember> {
 public:
  void SetEditable(bool isEditable) {
    Select([isEditable](const ClubMember&) { return isEditable; });
  }
  const Stream<ClubMember>& OnEdit() const { return Tapped(); }

 private:
  void Created() override;

  Injected<MyClubManager> _club;

  BOOST_DESCRIBE_CLASS(ClubLootMemberListView, (RecyclingListView<ClubMember>), (), (), (_club))
};

// Lets the player choose a share, in percent.
class ClubPrizeApportionmentEditWindow : public Component {
 public:
  void SetInit(int value, int max);
  const Stream<int>& OnFinish() const { return _finished; }

 private:
  void Created() override;
  void Show();

  Ref<Slider> slider;
  Ref<Text> share, tooltip, remaining;
  Ref<Button> confirm;
  Subject<int> _finished;

  BOOST_DESCRIBE_CLASS(ClubPrizeApportionmentEditWindow, (Component), (), (),
                       (slider, share, tooltip, remaining, confirm))
};

}  // namespace tidewheel::club
