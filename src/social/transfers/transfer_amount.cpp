/*
 * Works out how much of a currency can be sent, counted in units, and what is left after amount
 * and tax. Setters keep the count within what the balances allow, and the steps give the stops for
 * Decrease and Increase.
 */
#include "social/transfers/transfer_amount.h"

#include <algorithm>

#include "core/data/amounts.h"

namespace tidewheel::social {

TransferAmount TransferAmount::OfCoins() {
  return {
      net::CurrencyType::Coin, 100'000'000, {1, 5, 10, 50, 100, 500, 1000, 5000, 10'000, 50'000, 100'000}};
}

TransferAmount TransferAmount::OfGems() {
  return {net::CurrencyType::Gem, 20, {1, 5, 10, 50, 100, 250, 500, 1000, 2500, 5000}};
}

int64_t TransferAmount::MaxSendUnitCount() const {
  // Coins pay the amount and gems the tax, so the scarcer one decides; gems pay both. Were the tax
  // 5 on a unit of 20 gems, 100 gems would send 4 units.
  const int64_t most = IsCoin() ? std::min(_coin / _unit, _gem / taxPerUnit) : _gem / (_unit + taxPerUnit);
  return std::max<int64_t>(most, 0);
}

int64_t TransferAmount::RemainCoin() const { return core::Difference(_coin, IsCoin() ? SendAmount() : 0); }

int64_t TransferAmount::RemainGem() const {
  return core::Difference(_gem, Tax() + (IsCoin() ? 0 : SendAmount()));
}

void TransferAmount::Set(int64_t coin, int64_t gem) {
  _coin = coin;
  _gem = gem;
  // Fits the count to the new balances, which may allow less.
  SetSendUnitCount(_count);
}

void TransferAmount::SetSendUnitCount(int64_t count) { _count = std::min(count, MaxSendUnitCount()); }

TransferAmount::Limit TransferAmount::SetSendAmount(int64_t amount) {
  if (amount < MinSendUnitCount() * _unit) {
    _count = MinSendUnitCount();
    return Limit::Least;
  }
  // Rounds down to whole units: 50 gems make 2 units of 20.
  SetSendUnitCount(amount / _unit);
  return amount > MaxSendUnitCount() * _unit ? Limit::Most : Limit::None;
}

TransferAmount::Limit TransferAmount::Decrease() {
  if (_count <= MinSendUnitCount()) return Limit::Least;
  // Takes the nearest step below, also from between two: 7 goes to 5, and so does 10.
  _count = *std::prev(std::ranges::lower_bound(_steps, _count));
  return Limit::None;
}

TransferAmount::Limit TransferAmount::Increase() {
  if (_count >= MaxSendUnitCount()) return Limit::Most;
  // From 7 the next step is 10, but if 8 is the most he can send, it stops at 8. Past the last
  // step the count stays.
  if (auto above = std::ranges::upper_bound(_steps, _count); above != _steps.end()) SetSendUnitCount(*above);
  return Limit::None;
}

}  // namespace tidewheel::social
