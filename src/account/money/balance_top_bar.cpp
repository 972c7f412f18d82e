#include "account/money/balance_top_bar.h"

#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::account {

void BalanceTopBar::Created() {
  Initialize(0, 0);
  SetIsHide(isHide);
  if (toggleBtn) toggleBtn->Clicked().Subscribe([this] { Toggle(); }).EndWith(*this);
}

void BalanceTopBar::Destroyed() { Tweens::Complete(*this, Callbacks::Skip); }

void BalanceTopBar::Initialize(int64_t coinAmount, int64_t gemAmount) {
  coins->SetText(core::ToThousandFormatString(coinAmount ? coinAmount : _balance->Coin().Current()));
  gems->SetText(core::ToThousandFormatString(gemAmount ? gemAmount : _balance->Gem().Current()));
}

TweenSequence BalanceTopBar::RenderWinning() {
  return Display(core::RenderRunningNumber(coins, _balance->Coin().Current())
                     .Join(core::RenderRunningNumber(gems, _balance->Gem().Current())));
}

TweenSequence BalanceTopBar::RenderWinCoins(int64_t amount, const TweenSequence& joinActions) {
  if (_showing.IsActive()) return MakeSequence().SetTag(*this);
  return Display(MakeSequence().Append(joinActions).Append(core::RenderRunningNumber(coins, amount, 1)));
}

TweenSequence BalanceTopBar::RenderWinGems(int64_t amount, const TweenSequence& joinActions) {
  if (_showing.IsActive()) return MakeSequence().SetTag(*this);
  return Display(MakeSequence().Append(joinActions).Append(core::RenderRunningNumber(gems, amount)));
}

TweenSequence BalanceTopBar::RenderWinWithEffect(std::string_view type,
                                                 const TweenSequence& joinEffectActions) {
  auto contains = [type](std::string_view name) { return type.find(name) != type.npos; };
  if (contains("coin")) return RenderWinCoins(_balance->Coin().Current(), joinEffectActions);
  if (contains("gem")) return RenderWinGems(_balance->Gem().Current(), joinEffectActions);
  if (contains("dice")) return joinEffectActions;
  return {};
}

void BalanceTopBar::Toggle() {
  if (!_showing.IsActive()) _showing = Slide(!isHide, 0.5).SetTag(*this);
}

void BalanceTopBar::SetIsHide(bool value) {
  isHide = value;
  if (toggleImage) toggleImage->SetSprite(indicatorSprites.at(isHide ? 0 : 1));
}

TweenSequence BalanceTopBar::Slide(bool out, double seconds) {
  return MakeSequence()
      .Append(TweenAnchoredY(GetObject(), out ? HidePosY : showPosY, seconds))
      .Append({*this, [this, out] { SetIsHide(out); }});
}

TweenSequence BalanceTopBar::Display(const Tween& counting) {
  TweenSequence display = Slide(false, showIntervalTime)
                              .Append(counting)
                              .Wait(1)
                              .Append(Slide(true, showIntervalTime))
                              .SetTag(*this);
  _showing = display;
  return display;
}

}  // namespace tidewheel::account
