#include "engine/web/network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

namespace tidewheel {

bool Network::IsReachable() const {
  ifaddrs* first = nullptr;
  if (getifaddrs(&first) != 0) return true;
  bool found = false;
  for (ifaddrs* place = first; place && !found; place = place->ifa_next) {
    constexpr unsigned int working = IFF_UP | IFF_RUNNING;
    int family = place->ifa_addr ? place->ifa_addr->sa_family : AF_UNSPEC;
    found = (family == AF_INET || family == AF_INET6) && (place->ifa_flags & working) == working &&
            !(place->ifa_flags & IFF_LOOPBACK);
  }
  freeifaddrs(first);
  return found;
}

}  // namespace tidewheel
