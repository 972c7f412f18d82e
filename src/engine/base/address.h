#pragma once

#include <string_view>

namespace tidewheel {

// Whom an address leads to: "house.example:8443", of "https://me@house.example:8443/api?a=b". One without
// its "https://" begins with that.
inline std::string_view HostOf(std::string_view address) {
  const size_t scheme = address.find("://");
  if (scheme != address.npos) address.remove_prefix(scheme + 3);
  address = address.substr(0, address.find_first_of("/?#"));
  return address.substr(address.rfind('@') + 1);
}

}  // namespace tidewheel
