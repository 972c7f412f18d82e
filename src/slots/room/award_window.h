#pragma once

#include <map>

#include "account/current_user_info.h"
#include "account/people/user_profile_entrance.h"
#include "engine/lists/list_view.h"
#include "engine/lists/scroll_area.h"
#include "net/session/game_sync_service.h"
#include "shell/dialogs/dialog_window.h"
#include "shell/resources/game_object_factory.h"

// What a room's bonus has brought to each who had a part in it.
namespace tidewheel::slots {

struct AwardInfo {
  std::string user_uuid;
  int64_t total_win = 0;
  std::vector<std::vector<double>> bets;  // each is a bet and its multiplier, which may be 2.5
};
BOOST_DESCRIBE_STRUCT(AwardInfo, (), (user_uuid, total_win, bets))

struct BonusAwardsInfo {
  std::vector<AwardInfo> result;                       // the best first
  std::map<std::string, std::string> pending_win_ids;  // by the players' uuids
};
BOOST_DESCRIBE_STRUCT(BonusAwardsInfo, (), (result, pending_win_ids))

class NewUnderseaAwardBetCellView : public Component {
 public:
  void SetData(const std::vector<double>& pair);

 private:
  Ref<Text> bet, multiplier;

  BOOST_DESCRIBE_CLASS(NewUnderseaAwardBetCellView, (Component), (), (), (bet, multiplier))
};

class NewUnderseaAwardBetCells : public ListView<NewUnderseaAwardBetCellView> {
  BOOST_DESCRIBE_CLASS(NewUnderseaAwardBetCells, (ListView<NewUnderseaAwardBetCellView>), (), (), ())
};

class NewUnderseaAwardListViewItem : public Component {
 public:
  void SetData(const AwardInfo& award);
  void ShowAsBest();

 private:
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<Text> totalWin;
  Ref<Image> background;
  Ref<Object> bestLabel;
  Ref<NewUnderseaAwardBetCells> cells;
  Sprite bestBg, myselfBg;
  Injected<account::CurrentUserInfo> _accountInfo;

  BOOST_DESCRIBE_CLASS(NewUnderseaAwardListViewItem, (Component), (), (),
                       (userProfileEntrance, totalWin, background, bestLabel, cells, bestBg, myselfBg,
                        _accountInfo))
};

class NewUnderseaAwardList : public ListView<NewUnderseaAwardListViewItem> {
  BOOST_DESCRIBE_CLASS(NewUnderseaAwardList, (ListView<NewUnderseaAwardListViewItem>), (), (), ())
};

// It stays until the server has paid the player's part: both buttons ask for that. Where it fails again and
// again, he may close it, and is told what he gives up.
class NewUnderseaAwardWindow : public Component {
 public:
  void RenderAward(const BonusAwardsInfo& info);
  // For who doesn't look at it. Who has pressed a button does.
  void ReceiveUnasked() {
    if (_tries == 0) Receive(false);
  }

 private:
  void Created() override;
  void Receive(bool isAsked = true);
  Task<> CloseAsync();
  void ScrollTo(int row);

  Ref<ScrollArea> scrollRect;
  Ref<NewUnderseaAwardList> awardList;
  Ref<Button> receive, close;
  Injected<net::GameSyncService> _gameSyncService;
  Injected<account::CurrentUserInfo> _currentUser;
  Injected<shell::DialogWindow::Factory> _dialogs;
  std::string _pendingWinId;
  int64_t _win = 0;
  int _tries = 0;

  BOOST_DESCRIBE_CLASS(NewUnderseaAwardWindow, (Component), (), (),
                       (scrollRect, awardList, receive, close, _gameSyncService, _currentUser, _dialogs))
};

// In a room's scene: opens the window for each "room_bonus_result", in place of the last one. Nothing waits
// for it.
class NewUnderseaAwardWindowInstaller : public Component {
 private:
  void Created() override;

  std::string newUnderseaAwardWindowPref = "slots/room/award_window";
  Ref<NewUnderseaAwardWindow> _last;
  Injected<net::EventHandleMethodMap> _events;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(NewUnderseaAwardWindowInstaller, (Component), (), (),
                       (newUnderseaAwardWindowPref, _events, _objects))
};

}  // namespace tidewheel::slots
