#pragma once

#include "engine/controls/button.h"
#include "engine/inject/injected.h"
#include "engine/ui/graphics/text.h"
#include "shell/bridges/ads/watch_ad_view.h"
#include "store/free_coin_manager.h"

namespace tidewheel::store {

// The button that collects free coins, the time until the next, and their flight to the balance.
class FreeCoinCollectorCommon : public Component {
 public:
  // Ends when the last has landed.
  Task<> FlyCoinsAsync();
  FreeCoinManager::Effect Flight() {
    return {*this, [this](net::BalanceData) { return FlyCoinsAsync(); }};
  }
  void Test() { FlyCoinsAsync().Forget(); }

  Ref<Button> collectButton;
  Ref<Text> timeLeft;

 private:
  void Started() override;
  Task<> FlyCoinAsync(double delay);

  Ref<Object> coin;  // what each is copied from
  std::vector<Ref<Object>> flyPathPoints;
  Injected<FreeCoinManager> _manager;

  BOOST_DESCRIBE_CLASS(FreeCoinCollectorCommon, (Component), (Test, collectButton, timeLeft), (),
                       (coin, flyPathPoints, _manager))
};

// In the lobby. While the coins aren't ready, a video is offered; its reward flies the same way.
class FreeCoinCollectorLobby : public Component {
 private:
  void Started() override;

  Ref<FreeCoinCollectorCommon> common;
  Ref<shell::WatchAdView> watchAdView;  // its parent is the offer; may be missing
  Ref<Object> readyLook;                // may be missing
  Injected<FreeCoinManager> _manager;

  BOOST_DESCRIBE_CLASS(FreeCoinCollectorLobby, (Component), (), (),
                       (common, watchAdView, readyLook, _manager))
};

// In the store, with their amount.
class FreeCoinCollectorStore : public Component {
 private:
  void Started() override;

  Ref<FreeCoinCollectorCommon> common;
  Ref<Object> freeCollectIcon;
  Ref<Text> amount;
  Injected<FreeCoinManager> _manager;

  BOOST_DESCRIBE_CLASS(FreeCoinCollectorStore, (Component), (), (),
                       (common, freeCollectIcon, amount, _manager))
};

}  // namespace tidewheel::store
