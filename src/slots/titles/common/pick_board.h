#pragma once

#include <stdexcept>

#include "engine/base/log.h"
#include "slots/titles/common/tap_or_time_out.h"

namespace tidewheel::slots {

// Things to pick from, round after round, where the server has decided all: {"pick": […], "rest": […]} is
// what they show in the order of picking, and what those that are left over would have shown. Each has a
// GetButton().
template <class Thing>
class PickBoard {
 public:
  void SetThings(std::vector<Ref<Thing>> things) { _left = std::move(things); }

  // All are there again: first those that were left, then those that were picked, in that order.
  void Begin(Json round) {
    _round = std::move(round);
    for (const Ref<Thing>& each : std::exchange(_picked, {})) _left.push_back(each);
    for (const Ref<Thing>& each : _left) each->GetButton()->SetInteractable(false);
  }

  const std::vector<Ref<Thing>>& Left() const { return _left; }
  size_t PickedCount() const { return _picked.size(); }

  // Which of those that are left the player taps within so many seconds. Fails when none is left.
  Task<std::optional<size_t>> TapAsync(double seconds) const {
    if (_left.empty()) throw std::runtime_error("there are more picks than things to pick");
    std::vector<Ref<Button>> buttons;
    for (const Ref<Thing>& each : _left) buttons.push_back(each->GetButton());
    return TapOrTimeOutAsync(std::move(buttons), seconds);
  }

  // One of those that are left, and what it shows.
  std::pair<Ref<Thing>, Json> Take(size_t index) {
    const Json shown = _round["pick"][_picked.size()];
    _picked.push_back(_left.at(index));
    _left.erase(_left.begin() + static_cast<ptrdiff_t>(index));
    return {_picked.back(), shown};
  }

  // Those that are left, with what they held. Where the server hasn't said, that is logged.
  std::vector<std::pair<Ref<Thing>, Json>> Rest() const {
    const Json rest = _round["rest"];
    if (rest.Size() < _left.size())
      LogError("PickBoard", "{} are left over, but {} told", _left.size(), rest.Size());
    std::vector<std::pair<Ref<Thing>, Json>> pairs;
    for (size_t i = 0; i < std::min(_left.size(), rest.Size()); ++i) pairs.emplace_back(_left[i], rest[i]);
    return pairs;
  }

 private:
  std::vector<Ref<Thing>> _left, _picked;
  Json _round;
};

}  // namespace tidewheel::slots
