#pragma once

#include "engine/stream/property.h"
#include "net/balance_data.h"
#include "net/calls/event_queue_http_client.h"

namespace tidewheel::account {

// The player's own code, which others can redeem, and what that gives.
struct RedemptionInfo {
  bool redemption_allowed = false;
  std::string redeem_code;   // what its QR code says
  int redemption_count = 0;  // how many have redeemed it
  net::Assets assets;
};
BOOST_DESCRIBE_STRUCT(RedemptionInfo, (), (redemption_allowed, redeem_code, redemption_count, assets))

class CurrentUserRedeemCodeInfo : public Scoped {
 public:
  CurrentUserRedeemCodeInfo(net::EventQueueHttpClient& httpClient, net::EventHandleMethodMap& events);

  // Empty until the server has told.
  const ReadOnlyProperty<RedemptionInfo>& Info() const { return _info; }
  // As it is typed: what stands behind the last "=". Empty when there is no such thing.
  std::string RedeemCode() const;

  // Ask the server to tell anew, unseen, and to redeem somebody else's code.
  Task<bool> GetData();
  void GetAward(std::string code);

 private:
  net::EventQueueHttpClient& _httpClient;
  Property<RedemptionInfo> _info;
};

}  // namespace tidewheel::account
