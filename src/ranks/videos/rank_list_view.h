#pragma once

#include "account/people/user_profile_entrance.h"
#include "club/membership/club_detail_window.h"
#include "engine/lists/recycling_list_view.h"
#include "video/video_replay_view_helper.h"
#include "widgets/looks/place_view.h"

namespace tidewheel::ranks {

using video::RankInfo;

// A ranked video with its owner, in any list. A tap on its picture plays it.
class RankListViewItem : public ListCell<RankInfo> {
 public:
  // One that holds no place has no prizes either.
  void SetData(const RankInfo& data) override;

 private:
  void Created() override;
  void ShowVideo(const RankInfo& data);

  Ref<widgets::PlaceView> place;
  Ref<account::UserProfileEntrance> userProfileEntrance;
  Ref<club::ClubDetailEntrance> clubDetailEntrance;
  Ref<Button> btnReplay;
  Ref<Image> imgReplay, videoRemainTime;
  Ref<Text> txtWin, txtWinUnit, txtRatio, score;
  std::string ratioSign;  // before the ratio
  Ref<Text> txtDate;      // may be missing: the time that it has left, in place of the prizes
  Ref<Object> _prizeContainer;
  Ref<Text> txtCoinPrize, txtGemPrize;
  Injected<video::VideoReplayViewHelper> _replayViewHelper;
  RankInfo _data;

  BOOST_DESCRIBE_CLASS(RankListViewItem, (ListCell<RankInfo>), (), (),
                       (place, userProfileEntrance, clubDetailEntrance, btnReplay, imgReplay, videoRemainTime,
                        txtWin, txtWinUnit, txtRatio, score, ratioSign, txtDate, _prizeContainer,
                        txtCoinPrize, txtGemPrize, _replayViewHelper))
};

class RankListView : public RecyclingListView<RankInfo> {
  BOOST_DESCRIBE_CLASS(RankListView, (RecyclingListView<RankInfo>), (), (), ())
};

// The pictures of the first players; those that are left show the placeholder.
class RankAvatarsView : public Component {
 public:
  void ShowTopRanks(const std::vector<RankInfo>& ranks);

 private:
  std::vector<Ref<Image>> avatars;
  Injected<shell::ResManager> _resources;

  BOOST_DESCRIBE_CLASS(RankAvatarsView, (Component), (), (), (avatars, _resources))
};

}  // namespace tidewheel::ranks
