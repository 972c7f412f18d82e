#pragma once

#include "ranks/awards/award_lists.h"
#include "ranks/awards/featured_display_stage.h"
#include "widgets/lists/list_status.h"

namespace tidewheel::ranks {

// The awards, the ranking of the chosen one, and a stage for its winners; on a second page the hall of fame.
// When they change, it begins again with the first.
class FeaturedAwardWindow : public Component {
 public:
  void Switch(bool isHallOfFame);

 private:
  void Started() override;
  void Destroyed() override;
  void Initialize();
  void ShowStage();

  Ref<Object> featuredPage, _hallOfFamePanel, _featuredVideoBtn, _hallOfFameBtn;
  Ref<AwardListView> _categoryListView, _rankListView;
  Ref<FeaturedDisplayStage> _displayStage;
  std::vector<Ref<HallofFameListView>> _hallofFameListViews;
  Ref<widgets::ListStatus> status;  // on the stage, while there are no awards
  Injected<FeaturedAwardService> _service;
  AwardRow _current;  // the chosen entry of the chosen award

  BOOST_DESCRIBE_CLASS(FeaturedAwardWindow, (Component), (Switch), (),
                       (featuredPage, _hallOfFamePanel, _featuredVideoBtn, _hallOfFameBtn, _categoryListView,
                        _rankListView, _displayStage, _hallofFameListViews, status, _service))
};

}  // namespace tidewheel::ranks
