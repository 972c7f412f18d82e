#include "account/money/current_user_balance.h"

#include <cmath>

#include "core/data/amounts.h"
#include "net/playing_list.h"

namespace tidewheel::account {
namespace {

constexpr CurrencyType allCurrencies[] = {CurrencyType::Coin, CurrencyType::Gem, CurrencyType::Box,
                                          CurrencyType::Chip};

}  // namespace

Restore Once(std::function<void()> putBack) {
  return [left = std::make_shared<Restore>(std::move(putBack))] {
    if (Restore restore = std::exchange(*left, {})) restore();
  };
}

// Halves go to the even neighbour. Compared before it becomes an int, which may be too small for it.
int CurrentUserBalance::Config::BoxesFor(int64_t coins, int64_t gain) const {
  if (box_to_coin_ratio <= 0) return blast_min_box;
  double excess =
      static_cast<double>(coins) + static_cast<double>(gain) - static_cast<double>(blast_after_coin);
  float boxes = std::nearbyint(static_cast<float>(excess) / static_cast<float>(box_to_coin_ratio));
  if (boxes <= static_cast<float>(blast_min_box)) return blast_min_box;
  return boxes < static_cast<float>(blast_max_box) ? static_cast<int>(boxes) : blast_max_box;
}

CurrentUserBalance::CurrentUserBalance(net::EventHandleMethodMap& events,
                                       ICurrentUserBalanceListener& listener)
    : _listener(listener) {
  auto sync = [this](const BalanceData& balance) {
    ++_syncs;
    _lastSync = net::PlayingList();
    _blasting = 0;
    for (CurrencyType each : allCurrencies) At(each).Set(balance.Get(each));
  };
  events.Register("sync_balance_values", {*this, sync});
  events.Register("sync_balance", {*this, sync});
  events.Register("change_balance",
                  {*this, [this](const BalanceData& change) { return ChangeBalanceAsync(change); }});
  events.Register("sync_blast_machine_config", {*this, [this](const Config& config) { _config = config; }});
  events.Register("render_not_enough_coins", {*this, [this] { OnNotEnough(CurrencyType::Coin); }});
  events.Register("render_not_enough_gems", {*this, [this] { OnNotEnough(CurrencyType::Gem); }});
}

const ReadOnlyProperty<int64_t>& CurrentUserBalance::Get(CurrencyType type) const {
  return const_cast<CurrentUserBalance&>(*this).At(type);
}

Property<int64_t>& CurrentUserBalance::At(CurrencyType type) {
  switch (type) {
    case CurrencyType::Coin:
      return _coin;
    case CurrencyType::Gem:
      return _gem;
    case CurrencyType::Box:
      return _box;
    case CurrencyType::Chip:
      return _chip;
  }
  throw std::out_of_range("type: there is no such currency");
}

bool CurrentUserBalance::ValidateEnough(int64_t amount, CurrencyType type,
                                        const std::function<void()>& onNotEnough) {
  if (Get(type).Current() >= amount) return true;
  if (onNotEnough) {
    onNotEnough();
  } else {
    OnNotEnough(type);
  }
  return false;
}

Restore CurrentUserBalance::Spend(int64_t amount, CurrencyType type,
                                  const std::function<void()>& onNotEnough) {
  if (!ValidateEnough(amount, type, onNotEnough)) return {};
  return Take(BalanceData::From(type, amount));
}

Restore CurrentUserBalance::Spend(const BalanceData& price) {
  for (CurrencyType each : allCurrencies) {
    if (!ValidateEnough(price.Get(each), each)) return {};
  }
  return Take(price);
}

Restore CurrentUserBalance::Take(const BalanceData& price) {
  for (CurrencyType each : allCurrencies) Add(core::Difference(0, price.Get(each)), each);
  return Once([=, this, syncs = _syncs] {
    if (syncs == _syncs) Add(price);
  });
}

void CurrentUserBalance::OnNotEnough(CurrencyType type, ICurrentUserBalanceListener& listener) {
  switch (type) {
    case CurrencyType::Coin:
      return _box.Current() > 0 ? listener.OnNotEnoughCoin_HasBox() : listener.OnNotEnoughCoin_NoBox();
    case CurrencyType::Gem:
      return listener.OnNotEnoughGem();
    case CurrencyType::Box:
      return listener.OnNotEnoughBox();
    case CurrencyType::Chip:
      return listener.OnNotEnoughChip();
  }
  throw std::out_of_range("type: there is no such currency");
}

Task<> CurrentUserBalance::ChangeBalanceAsync(BalanceData change, BlastMachineRenderer renderBlastMachine) {
  for (CurrencyType each : {CurrencyType::Gem, CurrencyType::Box, CurrencyType::Chip}) {
    Add(change.Get(each), each);
  }
  int64_t coins = core::Sum(_coin.Current(), _blasting);
  if (change.coin <= 0 || core::Sum(coins, change.coin) < _config.blast_machine_threshold) {
    Add(change.coin, CurrencyType::Coin);
    co_return;
  }

  const int boxes = _config.BoxesFor(coins, change.coin);
  const int64_t difference = core::Difference(_config.blast_after_coin, coins);
  if (renderBlastMachine) {
    const int syncs = _syncs;
    _blasting = core::Sum(_blasting, difference);
    const Subscription shown = Subscription::AtEnd([&] {
      if (syncs == _syncs) _blasting = core::Difference(_blasting, difference);
    });
    co_await renderBlastMachine({.FromCoin = coins,
                                 .ToCoin = _config.blast_after_coin,
                                 .ToBox = core::Sum(_box.Current(), boxes),
                                 .FromBox = _box.Current(),
                                 .BoxDelta = boxes});
    if (syncs != _syncs) co_return;
  }
  Add(boxes, CurrencyType::Box);
  Add(difference, CurrencyType::Coin);
}

Task<> CurrentUserBalance::GainAsync(BalanceData gain, Task<> show) {
  const bool isTold = net::IsNewerThanPlaying(_lastSync);
  const int syncs = _syncs;
  co_await show.WhenEnded();
  if (!isTold && syncs == _syncs) co_await ChangeBalanceAsync(gain);
}

void CurrentUserBalance::Add(int64_t amount, CurrencyType type) {
  Property<int64_t>& balance = At(type);
  balance.Set(core::Sum(balance.Current(), amount));
}

void CurrentUserBalance::Add(const BalanceData& change) {
  for (CurrencyType each : allCurrencies) Add(change.Get(each), each);
}

}  // namespace tidewheel::account
