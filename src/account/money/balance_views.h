#pragma once

#include "account/money/current_user_balance.h"
#include "core/scene/running_number.h"
#include "engine/inject/injected.h"

// Labels that show what the player has. Gains are counted up to; what is spent is gone at once.
namespace tidewheel::account {

class BalanceView : public Component {
 protected:
  explicit BalanceView(const Ref<Text>& label) : _number(label) {}
  void Follow(CurrencyType type);

 private:
  core::CountedNumber _number;
  Injected<CurrentUserBalance> _balance;

  BOOST_DESCRIBE_CLASS(BalanceView, (Component), (), (), (_balance))
};

class CurrentUserCoinView : public BalanceView {
 public:
  CurrentUserCoinView() : BalanceView(coin) {}

 private:
  void Created() override { Follow(CurrencyType::Coin); }

  Ref<Text> coin;

  BOOST_DESCRIBE_CLASS(CurrentUserCoinView, (BalanceView), (), (), (coin))
};

class CurrentUserGemView : public BalanceView {
 public:
  CurrentUserGemView() : BalanceView(gem) {}

 private:
  void Created() override { Follow(CurrencyType::Gem); }

  Ref<Text> gem;

  BOOST_DESCRIBE_CLASS(CurrentUserGemView, (BalanceView), (), (), (gem))
};

class CurrentUserTypeBalanceView : public BalanceView {
 public:
  CurrentUserTypeBalanceView() : BalanceView(amount) {}

 private:
  void Created() override { Follow(type); }

  Ref<Text> amount;
  CurrencyType type = CurrencyType::Coin;

  BOOST_DESCRIBE_CLASS(CurrentUserTypeBalanceView, (BalanceView), (), (), (amount, type))
};

}  // namespace tidewheel::account
