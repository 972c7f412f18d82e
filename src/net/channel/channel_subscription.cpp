#include "net/channel/channel_subscription.h"

#include "net/channel/consumer.h"

namespace tidewheel::net {

void ChannelSubscription::Perform(std::string_view action, const Json& data) const {
  Json all = data.Copy();
  all.Set("action", action);
  _consumer.Send("message", _identifier, all);
}

}  // namespace tidewheel::net
