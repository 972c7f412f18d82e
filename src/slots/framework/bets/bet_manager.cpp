/*
 * Keeps the ladder of bets and judges whether the chosen one can be played. A step goes to the
 * game's data source as the origin bet and comes back through its stream as the bet in force.
 * Together with the balance and the maximum of the currency it is then judged by Check. The
 * verdict is kept, so that OnStartBetFailed can pick the fitting message later.
 */
#include "slots/framework/bets/bet_manager.h"

#include <fmt/core.h>

#include <cmath>

#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/stream/combine.h"

namespace tidewheel::slots {
namespace {

using core::Localized;
using net::CurrencyType;

constexpr float usualLimitPercent = 0.05f;

// A plain function for each tab, because TellLimit takes a function pointer, which a lambda with
// captures can't become.
template <account::StoreProductType tab>
void OpenStore(account::IStoreWindows& store) {
  store.OpenStore(tab);
}

}  // namespace

void BetManager::Initialize() {
  _events.Register("initialize_bet", {*this, [this](const Data& data) { OnInitialize(data); }});
}

void BetManager::OnInitialize(const Data& data) {
  // Checked before anything is changed, so a refused message leaves the old ladder in force. An
  // empty list has -1 as its top and refuses index 0, too.
  if (!BetLadder{data.bets}.Has(data.bet_index)) {
    throw std::out_of_range(fmt::format("bet_index {} of {} bets", data.bet_index, data.bets.size()));
  }
  _ladder.bets = data.bets;
  SetBetIndex(data.bet_index);
  _limitPercent = data.limit_percent > 0 ? data.limit_percent : usualLimitPercent;

  // Ends what an earlier "initialize_bet" has subscribed; otherwise both sets would run side by
  // side.
  _watching.Clear();
  _user.LevelExp.MaxBetObservable()
      .Skip(1)
      .Subscribe(*this, [this] { UpdateCanIncreaseBet(); })
      .EndWith(_watching);
  Stream<int64_t> maxBet = _betType == CurrencyType::Coin   ? _user.LevelExp.MaxBetObservable()
                           : _betType == CurrencyType::Chip ? _user.Vip.ChipMaxBetObservable()
                                                            : _user.Vip.GemMaxBetObservable();
  CombineLatest(_user.Balance.Get(_betType).Values(), BetObservable(), maxBet)
      .Subscribe(*this,
                 [this](int64_t balance, int64_t bet, int64_t maximum) {
                   // Maximum and verdict are stored before the property is set, so whoever reacts
                   // to it finds the reason that belongs to it.
                   _maxBet = maximum;
                   _validity = Check(balance, bet, maximum);
                   _isValidBet.Set(_validity == Validity::Valid);
                 })
      .EndWith(_watching);
}

void BetManager::SetBetIndex(int index) {
  // The index comes first: both flags below are worked out from it.
  _ladder.index = index;
  _game.SetOriginBet(_ladder.At(index));
  _canDecrease.Set(_ladder.CanGoDown());
  UpdateCanIncreaseBet();
}

void BetManager::UpdateCanIncreaseBet() {
  // The next step is compared as GetBet returns it, not as it stands on the ladder.
  _canIncrease.Set(_ladder.CanGoUp() && _game.GetBet(_ladder.At(_ladder.index + 1)) <= CoinMaxBet());
}

bool BetManager::IncreaseBet() {
  if (!_canIncrease.Current()) return false;
  SetBetIndex(_ladder.index + 1);
  return true;
}

bool BetManager::DecreaseBet() {
  if (!_canDecrease.Current()) return false;
  SetBetIndex(_ladder.index - 1);
  return true;
}

bool BetManager::SetMaxBet() {
  if (!_canIncrease.Current()) return false;
  // Walks down from the top to the first bet within the maximum. Where GetBet changes nothing,
  // 10,000, 20,000 and 50,000 with a maximum of 30,000 end at index 1. Index 0 is taken without a
  // comparison.
  int index = _ladder.Top();
  while (index > 0 && _game.GetBet(_ladder.At(index)) > CoinMaxBet()) --index;
  SetBetIndex(index);
  return true;
}

Task<> BetManager::AffordAsync() {
  const int64_t bet = Bet();
  if (_user.Balance.ValidateEnough(bet, _betType)) co_return;
  // Waits for the bet as it was at the call; a later change of bet doesn't move the goal.
  co_await _user.Balance.Get(_betType).Values().First([=](int64_t has) { return has >= bet; });
}

// Only the lowest bet of coins may take all that the player has.
BetManager::Validity BetManager::Check(int64_t balance, int64_t bet, int64_t maxBet) const {
  // At 5 percent, a balance of 100,000 allows 5,000: a bet of 20,000 on the second step is over
  // the limit, while 10,000 on the lowest passes.
  if (_betType == CurrencyType::Coin && _ladder.index == 0) {
    if (balance < bet) return Validity::NotEnough;
  } else if (_limitPercent * static_cast<float>(balance) < static_cast<float>(bet)) {
    return Validity::OverLimit;
  }
  // The maximum comes last, so a bet that fails both tests is explained by the balance.
  return maxBet < bet ? Validity::OverMaximum : Validity::Valid;
}

void BetManager::OnStartBetFailed() {
  switch (_validity) {
    case Validity::NotEnough:
      return _user.Balance.OnNotEnough(_betType);
    case Validity::OverLimit:
      // Hands itself over as the listener, whose OnNotEnough methods below show the limit instead
      // of a plain lack of money.
      return _user.Balance.OnNotEnough(_betType, *this);
    case Validity::OverMaximum:
      return TellMaximum();
    case Validity::Unknown:
    case Validity::Valid:
      return;
  }
}

void BetManager::TellMaximum() const {
  std::string maximum = core::ToShortNumber(static_cast<double>(_maxBet));
  if (_betType == CurrencyType::Coin) {
    _dialogs.CreateOk(Localized("Widgets/level_too_low"),
                      Localized("Widgets/your_max_bet_amount", {{"{N}", maximum}}), {});
    return;
  }
  const char* message = _betType == CurrencyType::Chip ? "vip_chip_max_bet" : "vip_gem_max_bet";
  std::string level = Localized(fmt::format("v2_vip_{}", _user.Vip.CurrentVip().Level));
  _dialogs.CreateOk("", Localized(message, {{"{N}", level}, {"{M}", maximum}}), {});
}

void BetManager::OnNotEnoughCoin_HasBox() {
  TellLimit("Dialog/bank", [](account::IStoreWindows& store) { store.OpenBank(); });
}
void BetManager::OnNotEnoughCoin_NoBox() {
  TellLimit("Dialog/store", OpenStore<account::StoreProductType::Coin>);
}
void BetManager::OnNotEnoughGem() { TellLimit("Dialog/store", OpenStore<account::StoreProductType::Gem>); }
void BetManager::OnNotEnoughChip() {
  TellLimit("Dialog/exchange_chips", [](account::IStoreWindows& store) { store.OpenBoxChip(); });
}
void BetManager::OnNotEnoughBox() { OnNotEnoughCoin_HasBox(); }  // boxes come from the bank, too

void BetManager::TellLimit(const char* ok, void (*open)(account::IStoreWindows& store)) {
  const Scope::Enter own(GetScope());  // whoever has asked may go when the phone is turned
  // Rounded to a whole number, so 0.05 reads as 5%.
  std::string percent = fmt::format("{}%", std::lround(_limitPercent * 100));
  _dialogs.CreateOkCancel(Localized("Dialog/limit_bet"),
                          Localized("Dialog/limit_bet_des", {{"{N1}", percent}}), Localized(ok),
                          [this, open] {
                            // The store is optional; without one the button opens nothing.
                            if (_store) open(*_store);
                          },
                          "", {});
}

}  // namespace tidewheel::slots
