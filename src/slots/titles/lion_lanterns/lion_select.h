#pragma once

#include "engine/animate/animator.h"
#include "engine/controls/button.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"
#include "slots/kit/bonus/coin_pick.h"

// The pick between two lions. It decides nothing but the side on which the card of the feature shows.
namespace tidewheel::lion_lanterns {

// Stands on an object that is always shown.
class LionSelectView : public Component, public legacy::TimedChoice {
 public:
  // Shows the lions, and gives whether the left one is tapped. They stay until Hide.
  Task<bool> ChooseAsync();
  void Hide();

 private:
  Ref<Object> panel, lionSelectHint;
  Ref<Button> leftLion, rightLion;  // each has an animator

  Subject<bool> _tapped;
  Tween _delayBkgTimer;

  BOOST_DESCRIBE_CLASS(LionSelectView, (Component, legacy::TimedChoice), (), (),
                       (panel, lionSelectHint, leftLion, rightLion))
};

// Gives the picture beside it one of several sprites.
class SpriteSelector : public Component {
 public:
  void Select(const std::string& key) { GetObject().Get<Image>()->SetSprite(_stringSpriteMap.at(key)); }

 private:
  std::map<std::string, Sprite> _stringSpriteMap;

  BOOST_DESCRIBE_CLASS(SpriteSelector, (Component), (), (), (_stringSpriteMap))
};

// The two cards. Each show ends when the card has been seen, and has gone.
class LionSelectResultView : public Component {
 public:
  Task<> ShowFreeGame(bool isLeftPos, int times, int wilds);
  Task<> ShowHoldSpin(bool isLeftPos) { return ShowAsync(HoldSpinResult, isLeftPos); }

 private:
  Task<> ShowAsync(Ref<Object> card, bool isLeftPos);

  Ref<Object> FreeGameResult, HoldSpinResult;
  Ref<Text> freeTimes, scatterNumber;
  float showDuration = 0.6f, durationForWaitCompleted = 2.5f;  // seconds: a card unrolls, and stays
  Vector3 RightPos, LeftPos;

  BOOST_DESCRIBE_CLASS(LionSelectResultView, (Component), (), (),
                       (FreeGameResult, HoldSpinResult, freeTimes, scatterNumber, showDuration,
                        durationForWaitCompleted, RightPos, LeftPos))
};

}  // namespace tidewheel::lion_lanterns
