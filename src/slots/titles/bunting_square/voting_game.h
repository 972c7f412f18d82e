#pragma once

#include "shell/resources/game_object_factory.h"
#include "slots/titles/bunting_square/bonus.h"

namespace tidewheel::bunting_square {

// The grids of all groups. Hands the bonus to its view, and opens the window of its awards.
class VotingGame : public Component {
 private:
  void Started() override;
  void Show(const std::vector<VoteSlotData>& slots);
  Task<> ShowAwardsAsync(slots::BonusAwardsInfo info);

  std::vector<Ref<VoteSlot>> voteSlots;
  Ref<VotingGameBonus> bonus;
  std::string _bonusResultWindowPrefabName = "slots/room/award_window";
  Ref<slots::NewUnderseaAwardWindow> _awards;  // while they are shown
  Injected<VotingGameDataSource> _dataSource;
  Injected<account::CurrentUserInfo> _currentUserInfo;
  Injected<shell::GameObjectFactory> _gameObjectFactory;

  BOOST_DESCRIBE_CLASS(VotingGame, (Component), (), (),
                       (voteSlots, bonus, _bonusResultWindowPrefabName, _dataSource, _currentUserInfo,
                        _gameObjectFactory))
};

}  // namespace tidewheel::bunting_square
