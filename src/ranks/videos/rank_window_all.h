#pragma once

#include "engine/controls/tab_bar.h"
#include "ranks/videos/rank_list_view.h"
#include "video/library/video_replay_window.h"
#include "video/rank_manager.h"
#include "widgets/lists/list_status.h"

// The ranking of videos over all games.
namespace tidewheel::ranks {

// Under a list: where the player stands, or how he gets there.
class RankPersonalView : public Component {
 public:
  // His row; without a place, with how far he is from one.
  void ShowUserRankInfo(const RankInfo& userRankInfo);
  void ShowJumpToUserRankList(const std::string& jumpToTabName, Handler<void()> onJump);
  void ShowNoUserRankInfo();

 private:
  void ShowHint(const std::string& text, std::string_view buttonTerm, Handler<void()> onTap);

  Ref<RankListViewItem> item;
  Ref<Object> notOnRankListTag, hint;
  Ref<Text> gapDescription, hintTxt, jumpLabel;
  Ref<Button> jumpButton;
  Injected<shell::GameObjectFactory> _objects;

  BOOST_DESCRIBE_CLASS(RankPersonalView, (Component), (), (),
                       (item, notOnRankListTag, hint, gapDescription, hintTxt, jumpLabel, jumpButton,
                        _objects))
};

// A tab for each list. It opens on the one that the player is in, else on the last. When lists come anew, he
// stays where he is.
class RankWindowAll : public Component {
 private:
  void Started() override;
  void Show(const video::RankLists& ranks);
  void ShowList(size_t index);

  Ref<TabBar> tabs;
  Ref<RankListView> list;
  Ref<RankPersonalView> personal;
  Ref<widgets::ListStatus> status;
  Injected<video::RankManager> _manager;
  video::RankLists _ranks;

  BOOST_DESCRIBE_CLASS(RankWindowAll, (Component), (), (), (tabs, list, personal, status, _manager))
};

// Those who lead it, in the lobby.
class RankTopAvatarsAll : public RankAvatarsView {
 private:
  void Started() override;

  Injected<video::RankManager> _manager;

  BOOST_DESCRIBE_CLASS(RankTopAvatarsAll, (RankAvatarsView), (), (), (_manager))
};

}  // namespace tidewheel::ranks
