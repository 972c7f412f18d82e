#include "slots/kit/bonus/decided_pick.h"

#include <algorithm>

#include "engine/base/log.h"

namespace tidewheel::legacy {

std::optional<size_t> JackpotNumber(std::string_view name) {
  constexpr std::string_view names[] = {"grand", "major", "minor", "mini"};
  auto found = std::ranges::find(names, name);
  return found == std::end(names) ? std::nullopt : std::optional<size_t>(found - names);
}

DecidedPick::DecidedPick(const Json& steps, size_t things) {
  for (const Json& each : steps) _steps.push_back(each.Text());
  if (_steps.empty()) LogError("DecidedPick", "the bonus has no steps");
  if (_steps.size() <= things) return;
  LogError("DecidedPick", "the bonus has {} steps, but there are only {} to pick", _steps.size(), things);
  _steps.erase(_steps.begin(), _steps.end() - static_cast<ptrdiff_t>(things));
}

std::optional<std::string> DecidedPick::Take(int thing) {
  if (IsOver() || std::ranges::find(_taken, thing) != _taken.end()) return {};
  _taken.push_back(thing);
  return _steps[_taken.size() - 1];
}

std::vector<int> DecidedPick::Winners() const {
  std::vector<int> winners;
  for (size_t i = 0; i < _taken.size(); ++i) {
    if (_steps[i] == Prize()) winners.push_back(_taken[i]);
  }
  return winners;
}

}  // namespace tidewheel::legacy
