#pragma once

#include <functional>

#include "engine/stream/property.h"
#include "net/current_user_balance.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::account {

using net::BalanceData;
using net::CurrencyType;

// Puts back what was spent, for when the server refuses. Empty where nothing was spent. It changes nothing
// the second time, nor after the server has told anew what the player has. As a rule, CurrentUser::PayAsync
// runs it.
using Restore = std::function<void()>;
// One that does this once, however often it and its copies are called.
Restore Once(std::function<void()> putBack);

// What happens when the player hasn't enough. He may have boxes in the bank that he can turn into coins.
class ICurrentUserBalanceListener {
 public:
  virtual ~ICurrentUserBalanceListener() = default;
  virtual void OnNotEnoughCoin_HasBox() = 0;
  virtual void OnNotEnoughCoin_NoBox() = 0;
  virtual void OnNotEnoughGem() = 0;
  virtual void OnNotEnoughBox() = 0;
  virtual void OnNotEnoughChip() = 0;
};

// What the player sees when his coins get too many, and some of them become boxes.
struct RenderBlastMachineData {
  int64_t FromCoin, ToCoin;
  int64_t ToBox, FromBox;
  int BoxDelta;
};

// What the player has. The server decides; what is spent here counts at once, until the server says
// otherwise.
class CurrentUserBalance : public net::ICurrentUserBalance, public Scoped {
 public:
  CurrentUserBalance(net::EventHandleMethodMap& events, ICurrentUserBalanceListener& listener);

  const ReadOnlyProperty<int64_t>& Coin() const { return _coin; }
  const ReadOnlyProperty<int64_t>& Gem() const { return _gem; }
  const ReadOnlyProperty<int64_t>& Box() const { return _box; }
  const ReadOnlyProperty<int64_t>& Chip() const { return _chip; }
  const ReadOnlyProperty<int64_t>& Get(CurrencyType type) const;

  // Whether he has so much. If not, he is told where to get more, or `onNotEnough` runs.
  bool ValidateEnough(int64_t amount, CurrencyType type, const std::function<void()>& onNotEnough = {});
  // The same, and takes it at once.
  Restore Spend(int64_t amount, CurrencyType type, const std::function<void()>& onNotEnough = {});
  // All or nothing: he is told of the first that he lacks.
  Restore Spend(const BalanceData& price);
  void OnNotEnough(CurrencyType type) { OnNotEnough(type, _listener); }
  void OnNotEnough(CurrencyType type, ICurrentUserBalanceListener& listener);

  // A gain that brings the coins to the machine's threshold sets it off: it leaves a fixed number of coins,
  // and gives boxes for the rest. Ends when that has been shown; what changes meanwhile is reckoned from the
  // coins after it, and stays.
  Task<> ChangeBalanceAsync(BalanceData change) override {
    return ChangeBalanceAsync(change, RenderBlastMachine);
  }
  using BlastMachineRenderer = std::function<Task<>(RenderBlastMachineData data)>;
  Task<> ChangeBalanceAsync(BalanceData change, BlastMachineRenderer renderBlastMachine);
  BlastMachineRenderer RenderBlastMachine;  // none: it works unseen

  Task<> GainAsync(BalanceData gain, Task<> show) override;

  // Boxes are no longer to be had for coins.
  bool IsTooManyCoinToWithdrawBox() const { return _coin.Current() >= _config.withdraw_threshold_coin; }
  int64_t BoxToCoinRatio() const { return _config.box_to_coin_ratio; }

 private:
  struct Config {
    int64_t blast_machine_threshold = 888'888'888'888'888;
    int64_t blast_after_coin = 88'888'888'888'888;
    int64_t withdraw_threshold_coin = 50'000'000'000'000;
    int64_t box_to_coin_ratio = 100'000'000'000'000;
    int blast_min_box = 10, blast_max_box = 30;

    int BoxesFor(int64_t coins, int64_t gain) const;

    BOOST_DESCRIBE_CLASS(Config, (),
                         (blast_machine_threshold, blast_after_coin, withdraw_threshold_coin,
                          box_to_coin_ratio, blast_min_box, blast_max_box),
                         (), ())
  };

  Property<int64_t>& At(CurrencyType type);
  void Add(int64_t amount, CurrencyType type);
  void Add(const BalanceData& change);
  Restore Take(const BalanceData& price);

  ICurrentUserBalanceListener& _listener;
  Property<int64_t> _coin, _gem, _box, _chip;
  Config _config;
  int _syncs = 0;
  int64_t _lastSync = 0;  // the list of events that has brought it
  int64_t _blasting = 0;  // what the blasts that are being shown will do to the coins
};

}  // namespace tidewheel::account
