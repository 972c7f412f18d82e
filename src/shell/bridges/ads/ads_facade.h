#pragma once

#include "net/calls/event_queue_http_client.h"
#include "net/current_user_balance.h"
#include "shell/bridges/ads/ads_sdk.h"
#include "shell/dialogs/dialog_window.h"

namespace tidewheel::shell {

// Shows ads when the server wants it, by its events "ad" and "ad_video": what comes behind these waits until
// the ad has ended. And lets players earn rewards by them.
class AdsFacade : public Scoped, public IInitializable {
 public:
  AdsFacade(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events, IAdsSdk& ads,
            DialogWindow::Factory& dialogs, Lazy<net::ICurrentUserBalance> balance, net::SystemStatus& status)
      : _httpClient(httpClient),
        _events(events),
        _ads(ads),
        _dialogs(dialogs),
        _balance(balance),
        _status(status) {}

  void Initialize() override;

  // What shows the player his reward. The balance changes after that, also when it fails.
  using RewardEffect = Handler<void(net::BalanceData)>;
  // Shows a video, then asks the server for the reward. Ends when the player has it; whether he has got it.
  Task<bool> ShowRewardedVideoAndGetRewardAsync(std::string placement, RewardEffect effect = {});

 private:
  Task<bool> WatchAsync(Task<bool> ad);
  Task<bool> GetRewardAsync(std::string placement, RewardEffect effect);

  net::EventQueueHttpClient& _httpClient;
  net::EventHandleMethodMap& _events;
  IAdsSdk& _ads;
  DialogWindow::Factory& _dialogs;
  Lazy<net::ICurrentUserBalance> _balance;
  net::SystemStatus& _status;
};

}  // namespace tidewheel::shell
