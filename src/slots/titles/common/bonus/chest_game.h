#pragma once

#include "engine/animate/animator.h"
#include "net/events/event_handle_method_map.h"
#include "slots/kit/bonus/treasure_bonus_game.h"
#include "slots/titles/common/modes/play_look.h"

namespace tidewheel::legacy {

// A chest whose pile of coins rises with a level from 0 to 60.
class JackpotController : public Component {
 public:
  static constexpr int topLevel = 60;

  void ShowCoinsStaus(int level);
  void ShowAnimation();  // it opens, and the pile may sink into it
  void Reset();          // closed, and empty

  SceneEvent<int> OnLevel;  // each that is shown, for what shakes or sounds then

 private:
  Task<> SinkAsync();

  Ref<Object> CoinsTransform;
  float minCoinPos = -38, maxCoinPos = 0;  // its height when empty, and when full
  float riseTime = 0;                      // seconds
  float sinkDelay = -1, sinkTime = 1;      // seconds from the opening on; below 0 the pile stays
  Ref<Animator> tresureboxAnimator;        // off while the chest rests; it moves the lid and lights the gold
  Ref<Object> coinHighlight;
  Objects goldEffets;
  Tween _rising;
  Task<> _sinking;

  BOOST_DESCRIBE_CLASS(JackpotController, (Component), (OnLevel), (),
                       (CoinsTransform, minCoinPos, maxCoinPos, riseTime, sinkDelay, sinkTime,
                        tresureboxAnimator, coinHighlight, goldEffets))
};

// A title with such a chest: each spin that collects fills it a little, and "bonus_game" opens it for the
// coin pick. The level isn't kept: each visit begins at 1. Its free spins have the common screens.
class ChestGame : public Component {
 protected:
  void Started() override;

  Ref<Slots> slots;
  Ref<PlayLook> look;
  Injected<net::EventHandleMethodMap> _events;

 private:
  void AdjustJackpotStatus();
  Task<> RenderBonusGame(Json event);

  Ref<TreasureBonusGame> _treasureBonusGame;
  Ref<JackpotController> _jackpotController;
  float DelayAfterAnimation = 4;  // seconds from the opening of the chest to the pick
  std::string soundAfterBonus;
  Injected<slots::BonusGameCommonUI::Factory> _factory;
  int _wildCollected = 0;

  BOOST_DESCRIBE_CLASS(ChestGame, (Component), (), (slots, look, _events),
                       (_treasureBonusGame, _jackpotController, DelayAfterAnimation, soundAfterBonus,
                        _factory))
};

}  // namespace tidewheel::legacy
