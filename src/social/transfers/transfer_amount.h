#pragma once

#include <cstdint>
#include <vector>

#include "net/balance_data.h"

namespace tidewheel::social {

// How much of a currency the player is about to send: whole units, each of which costs a gem of tax.
class TransferAmount {
 public:
  static TransferAmount OfCoins();
  static TransferAmount OfGems();

  bool IsCoin() const { return _currency == net::CurrencyType::Coin; }

  int64_t SendUnitCount() const { return _count; }  // 0 until he chooses
  int64_t MinSendUnitCount() const { return _steps.front(); }
  int64_t MaxSendUnitCount() const;
  int64_t SendAmount() const { return _count * _unit; }
  int64_t Tax() const { return _count * taxPerUnit; }

  // Below 0 when he hasn't enough even for the least.
  int64_t RemainCoin() const;
  int64_t RemainGem() const;

  // What he has. The count falls to what that allows.
  void Set(int64_t coin, int64_t gem);
  void SetSendUnitCount(int64_t count);

  // These tell which limit he has run into.
  enum class Limit { None, Least, Most };
  Limit SetSendAmount(int64_t amount);
  Limit Decrease();
  Limit Increase();

 private:
  static constexpr int64_t taxPerUnit = 1;

  TransferAmount(net::CurrencyType currency, int64_t unit, std::vector<int64_t> steps)
      : _currency(currency), _unit(unit), _steps(std::move(steps)) {}

  net::CurrencyType _currency;
  int64_t _unit;
  std::vector<int64_t> _steps;  // counts, rising
  int64_t _coin = 0, _gem = 0, _count = 0;
};

}  // namespace tidewheel::social
