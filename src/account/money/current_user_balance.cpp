#include "account/money/current_user_balance.h"

#include <algorithm>
#include <cmath>

#include "core/data/amounts.h"

namespace tidewheel::account {
namespace {

constexpr std::pair<CurrencyType, const char*> currencies[] = {{CurrencyType::Coin, "coin"},
                                                               {CurrencyType::Gem, "gem"},
                                                               {CurrencyType::Box, "box"},
                                                               {CurrencyType::Chip, "chip"}};

net::Assets ToAssets(const BalanceData& amounts) {
  net::Assets assets;
  for (auto [type, name] : currencies) assets.emplace_back(name, amounts.Get(type));
  return assets;
}

}  // namespace

std::optional<CurrencyType> CurrencyOf(std::string_view assetName) {
  for (auto [type, name] : currencies) {
    if (assetName == name) return type;
  }
  return std::nullopt;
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
    : _listener(listener), _purse([this] {
        for (auto [type, name] : currencies) At(type).Set(_purse.Shown(name));
      }) {
  auto sync = [this](const BalanceData& balance) { _purse.Tell(ToAssets(balance)); };
  events.Register("sync_balance_values", {*this, sync});
  events.Register("sync_balance", {*this, sync});
  events.Register("change_balance", {*this, [this](const BalanceData& change) { return GainAsync(change); }});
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

bool CurrentUserBalance::ValidateEnough(const BalanceData& amounts) {
  return std::ranges::all_of(
      currencies, [&](const auto& each) { return ValidateEnough(amounts.Get(each.first), each.first); });
}

Purse::Entry CurrentUserBalance::Spend(const BalanceData& price, net::Booking booking) {
  return ValidateEnough(price) ? Charge(price, std::move(booking)) : Purse::Entry();
}

Purse::Entry CurrentUserBalance::Charge(const BalanceData& price, net::Booking booking) {
  return _purse.Take(ToAssets(price), std::move(booking));
}

void CurrentUserBalance::TakeBack(const BalanceData& win, net::Booking paid, net::Booking taken) {
  _purse.Add(ToAssets(win), std::move(paid))->isSeen = true;
  _purse.Take(ToAssets(win), std::move(taken));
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

Task<> CurrentUserBalance::GainAsync(BalanceData gain, Task<> show, net::Booking booking,
                                     BlastMachineRenderer renderBlastMachine) {
  const Purse::Entry coins = _purse.Add({{"coin", std::exchange(gain.coin, 0)}}, booking);
  const Purse::Entry others = _purse.Add(ToAssets(gain), booking);
  co_await show.WhenEnded();
  _purse.Show(others);
  co_await BlastAsync(coins, std::move(renderBlastMachine));
  _purse.Show(coins);
}

// The entry becomes what the machine does, so that a telling holds all of that or nothing.
Task<> CurrentUserBalance::BlastAsync(Purse::Entry coins, BlastMachineRenderer render) {
  if (!_purse.IsOpen(coins)) co_return;
  const int64_t gain = std::exchange(coins->amounts[0].second, 0), before = _purse.Has("coin");
  coins->amounts[0].second = gain;
  if (gain <= 0 || core::Sum(before, gain) < _config.blast_machine_threshold) co_return;
  const int boxes = _config.BoxesFor(before, gain);
  coins->amounts = {{"coin", core::Difference(_config.blast_after_coin, before)}, {"box", boxes}};
  if (!render) co_return;
  const Task<> show = render({.FromCoin = before,
                              .ToCoin = _config.blast_after_coin,
                              .ToBox = core::Sum(_box.Current(), boxes),
                              .FromBox = _box.Current(),
                              .BoxDelta = boxes});
  co_await show.WhenEnded();
  if (show.Status() == TaskStatus::Failed) co_await show;
}

}  // namespace tidewheel::account
