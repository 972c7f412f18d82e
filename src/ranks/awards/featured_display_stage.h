#pragma once

#include "account/levels/vip_grade_view.h"
#include "account/people/user_profile_entrance.h"
#include "ranks/awards/featured_award_service.h"
#include "video/video_replay_view_helper.h"

namespace tidewheel::ranks {

// One of the first three on their pedestal, with what the award counts.
class FeaturedRopThreeRankPlayer : public Component {
 public:
  void Set(const RankItem& data, std::string_view specialName);

 private:
  Ref<account::UserProfileEntrance> userProfileEntrance;
  // Each lies on an object that shows and hides with it, beside its icon.
  Ref<Text> _txtCoin, _txtBox, _txtGem, _txtVip, _txtLevel, _txtComment;
  Ref<account::VipGradeView> _vipImg;

  BOOST_DESCRIBE_CLASS(FeaturedRopThreeRankPlayer, (Component), (), (),
                       (userProfileEntrance, _txtCoin, _txtBox, _txtGem, _txtVip, _txtLevel, _txtComment,
                        _vipImg))
};

// Shows one of three things, each in place of the others; nothing where a film can't be played.
class FeaturedDisplayStage : public Component {
 public:
  void ShowComingSoon() { ShowOnly(_comeSoonPanel); }
  void ShowTopThreeInfo(const FeaturedCategory& category);
  void ChangeVedio(const RankItem& item);

 private:
  void Created() override;
  Task<> RetryAsync();
  void ShowOnly(const Ref<Object>& panel);

  Ref<video::VideoPlayerPanel> _videoPlayer;
  Ref<Object> _rankPanel, _comeSoonPanel, _replayPanel;
  std::vector<Ref<FeaturedRopThreeRankPlayer>> _players;
  Injected<video::VideoReplayViewHelper> _replayViewHelper;

  BOOST_DESCRIBE_CLASS(FeaturedDisplayStage, (Component), (), (),
                       (_videoPlayer, _rankPanel, _comeSoonPanel, _replayPanel, _players, _replayViewHelper))
};

}  // namespace tidewheel::ranks
