#include "cabinet/control/hoppers.h"

#include <algorithm>
#include <utility>

namespace tidewheel::cabinet {

void Hoppers::Change(int at, std::optional<uint32_t> contents, std::optional<double> pace) {
  if (contents) _hoppers.at(at).contents = *contents;
  if (pace) _hoppers.at(at).pace = *pace;
}

void Hoppers::Order(int at, uint32_t pieces) {
  if (at < 0 || at >= std::ssize(_hoppers)) return;
  uint32_t& ordered = _hoppers[at].ordered;
  ordered += std::min(pieces, UINT32_MAX - ordered);
}

void Hoppers::ForgetOrders() {
  for (Hopper& hopper : _hoppers) hopper.ordered = 0;
}

void Hoppers::Run(double seconds) {
  for (int at = 0; at < std::ssize(_hoppers); ++at) {
    Hopper& hopper = _hoppers[at];
    if (hopper.ordered == 0) hopper.running = 0;
    if (hopper.ordered == 0 || (hopper.running += seconds) < hopper.pace) continue;
    hopper.running = 0;
    if (hopper.contents == 0) {
      _lacks(at, std::exchange(hopper.ordered, 0));
    } else {
      --hopper.contents;
      --hopper.ordered;
      _paid(at);
    }
  }
}

}  // namespace tidewheel::cabinet
