#pragma once

#include <algorithm>
#include <type_traits>
#include <vector>

namespace tidewheel::slots {

// Puts it at the end of the list, if it isn't there yet.
template <class T>
void AddOnce(std::vector<T>& list, const std::type_identity_t<T>& item) {
  if (std::ranges::find(list, item) == list.end()) list.push_back(item);
}

}  // namespace tidewheel::slots
