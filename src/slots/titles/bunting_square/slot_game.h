#pragma once

#include "slots/reel_set/round_nodes.h"
#include "slots/titles/bunting_square/game_data_source.h"
#include "slots/titles/common/room/room_slots_game.h"
#include "widgets/motion/slide.h"

namespace tidewheel::bunting_square {

// Binds the title's services.
class VotingGameInstaller : public Component, public Installer {
 public:
  void Install(Container& scene) override;

  BOOST_DESCRIBE_CLASS(VotingGameInstaller, (Component), (), (), ())
};

// The game that bets are played on. Its reels are up while the player sits, and he can spin unless a bonus
// runs.
class VotingSlotGame : public slots::RoomSlotsGame {
 private:
  void Started() override;

  Injected<VotingRoomDataSource> _roomDataSource;
  Injected<VotingGameDataSource> _votingGameDataSource;
  widgets::Slide _slide;

  BOOST_DESCRIBE_CLASS(VotingSlotGame, (slots::RoomSlotsGame), (), (),
                       (_roomDataSource, _votingGameDataSource))
};

// A bar that fills with the rounds that a spin has won, and a mark at its end.
class VotingSlotGameRoundIndicator : public slots::RoundIndicator {
 public:
  void Render(int delta) override;
  void Set(int round) override;
  void Reset() override { ShowAtOnce(0); }

 private:
  // How far that fills it. More rounds than it has values for leave it full.
  float ValueOf(int round) const;
  void ShowAtOnce(int round);
  void MoveHead(float value);

  Ref<Image> progress;
  Ref<Object> progressHead;
  std::vector<float> roundProgressValue;  // by the number of rounds, from 0
  int _currentRound = 0;
  Tween _move;

  BOOST_DESCRIBE_CLASS(VotingSlotGameRoundIndicator, (slots::RoundIndicator), (), (),
                       (progress, progressHead, roundProgressValue))
};

}  // namespace tidewheel::bunting_square
