#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "slots/framework/game_data_source.h"
#include "slots/legacy/machine/reel.h"

// Both only show what the server has decided. Each is a panel of its own, hidden until it is played.
namespace tidewheel::cloud_terraces {

// One of two things to pick from.
struct BonusSide {
  Ref<Button> pick;
  Ref<Object> won, lost;  // its looks afterwards
  Ref<Text> score;
};
BOOST_DESCRIBE_STRUCT(BonusSide, (), (pick, won, lost, score))

// Heaven and earth whirl around each other. Whichever the player picks has what he has won, and the other
// something that he hasn't.
class HeavenEarthBonusGame : public Component {
 public:
  // Without a valid result there is nothing to pick.
  Task<> RenderAsync(Json event);

 private:
  Task<> OfferAsync();
  void Reveal(size_t picked, int64_t won, int64_t other);
  void Reset();

  std::vector<BonusSide> sides;
  Ref<Object> _selectHintTitle;
  Ref<Text> _lastWin;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(HeavenEarthBonusGame, (Component), (), (), (sides, _selectHintTitle, _lastWin, _game))
};

// A single reel multiplies the bet.
class HeavenEarthSpecialBonusGame : public Component {
 public:
  Task<> RenderAsync(Json event);

 private:
  void Reset();

  Ref<Button> _startBtn;
  Ref<legacy::Reel> _reel;  // its symbols are "N" with a number
  Ref<Object> _startHint;
  Ref<Text> _betScore, _win;
  Injected<slots::GameDataSource> _game;

  BOOST_DESCRIBE_CLASS(HeavenEarthSpecialBonusGame, (Component), (), (),
                       (_startBtn, _reel, _startHint, _betScore, _win, _game))
};

}  // namespace tidewheel::cloud_terraces
