#pragma once

#include "account/money/current_user_balance.h"
#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/tween/sequence.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/graphics/text.h"

namespace tidewheel::account {

// A bar with the player's coins and gems. It slides in to show what he has won, and out again; he can also
// keep it there.
class BalanceTopBar : public Component {
 public:
  // 0 stands for what he has now.
  void Initialize(int64_t coinAmount, int64_t gemAmount);

  // The bar comes, counts, and goes. The sequence has the bar as its tag; when that goes, it jumps to its
  // end.
  TweenSequence RenderWinning();
  // These do nothing while the bar is moving or shows a win. `joinActions` play before it counts.
  TweenSequence RenderWinCoins(int64_t amount, const TweenSequence& joinActions);
  TweenSequence RenderWinGems(int64_t amount, const TweenSequence& joinActions);
  // By the name of what he has won: coins or gems, up to what he has now. Of dice only the actions play.
  TweenSequence RenderWinWithEffect(std::string_view type, const TweenSequence& joinEffectActions);

 private:
  void Created() override;
  void Destroyed() override;
  void Toggle();
  void SetIsHide(bool value);
  TweenSequence Slide(bool out, double seconds);
  TweenSequence Display(const Tween& counting);

  Ref<Button> toggleBtn;   // may be none
  Ref<Image> toggleImage;  // may be none
  Ref<Text> coins, gems;
  float showPosY = 325, HidePosY = 390;
  float showIntervalTime = 1;
  bool isHide = false;
  std::vector<Sprite> indicatorSprites;  // hidden, shown
  Injected<CurrentUserBalance> _balance;

  Tween _showing;

  BOOST_DESCRIBE_CLASS(BalanceTopBar, (Component), (), (),
                       (toggleBtn, toggleImage, coins, gems, showPosY, HidePosY, showIntervalTime, isHide,
                        indicatorSprites, _balance))
};

}  // namespace tidewheel::account
