#pragma once

#include "club/rewards/club_rewards.h"
#include "engine/inject/injected.h"
#include "shell/dialogs/dialog_window.h"
#include "widgets/lists/status_list.h"

namespace tidewheel::club {

// A reward of the wall or of a territory, wherever it is listed. Its button collects that very one.
class ClubWallRewardsListViewItem : public ListCell<SharedReward> {
 public:
  void SetData(const SharedReward& reward) override;

 private:
  Ref<Text> description, prize, time, collectTime;
  Ref<Object> coinIcon, chipIcon, cofferIcon, gemIcon, remaining, collectedStatus, expiredStatus;
  Ref<Object> shared;  // says that the prize is for all members
  Ref<Button> collect;
  Injected<MyClubManager> _club;
  Injected<ClubWallRewardsManager> _wall;
  Injected<ClubLootManager> _loot;
  Subscriptions _shown;

  BOOST_DESCRIBE_CLASS(ClubWallRewardsListViewItem, (ListCell<SharedReward>), (), (),
                       (description, prize, time, collectTime, coinIcon, chipIcon, cofferIcon, gemIcon,
                        remaining, collectedStatus, expiredStatus, shared, collect, _club, _wall, _loot))
};

// The wall's rewards, what those that wait for the player come to, and the button that collects them all for
// gems.
class ClubWallRewardsView : public widgets::StatusList<SharedReward> {
 private:
  void Created() override;
  void ShowTotals(const std::vector<SharedReward>& rewards);
  Task<> CollectAllAsync();

  Ref<Text> count, coinPrize, gemPrize, cofferPrize, gemCost;
  Ref<Button> collectAll;
  Injected<ClubWallRewardsManager> _wall;
  Injected<shell::DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(ClubWallRewardsView, (widgets::StatusList<SharedReward>), (), (),
                       (count, coinPrize, gemPrize, cofferPrize, gemCost, collectAll, _wall, _dialogs))
};

// The wall's offer, which can't be bought yet.
class ClubWallPurchaseView : public Component {
 private:
  void Created() override;

  Ref<Text> content, coins, gems, vp, price;
  Ref<Button> purchase;
  Injected<ClubWallPurchaseManager> _manager;
  Injected<shell::DialogWindow::Factory> _dialogs;

  BOOST_DESCRIBE_CLASS(ClubWallPurchaseView, (Component), (), (),
                       (content, coins, gems, vp, price, purchase, _manager, _dialogs))
};

}  // namespace tidewheel::club
