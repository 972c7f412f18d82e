/*
 * Plays a pick whose prizes are settled beforehand: whichever thing is taken, the next step is its
 * prize. Begin sets the steps and what is left, and must come first. Take moves a thing from the
 * left ones to the taken, so that both lists stay in step with the prizes for Winners and Rest.
 */
#include "slots/kit/bonus/decided_pick.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "engine/base/log.h"

namespace tidewheel::legacy {

std::optional<size_t> JackpotNumber(std::string_view name) {
  constexpr std::string_view names[] = {"grand", "major", "minor", "mini"};
  // "maxi" counts as "grand", number 0; an unknown name has no number.
  auto found = std::ranges::find(names, name == "maxi" ? names[0] : name);
  return found == std::end(names) ? std::nullopt : std::optional<size_t>(found - names);
}

void DecidedPick::Begin(const Json& steps, size_t things) {
  // What was taken goes back to the end, not to its old place: of 0, 1, 2 with 1 taken, the order
  // is now 0, 2, 1. It is renumbered only when the count changes.
  for (int each : std::exchange(_taken, {})) _left.push_back(each);
  if (_left.size() != things) {
    _left.resize(things);
    std::iota(_left.begin(), _left.end(), 0);
  }

  _steps.clear();
  for (const Json& each : steps) _steps.push_back(each);
  if (_steps.empty()) LogError("DecidedPick", "the bonus has no steps");
  if (_steps.size() <= things) return;
  LogError("DecidedPick", "the bonus has {} steps, more picks than its {} things", _steps.size(), things);
  // The surplus goes from the front: of 5 steps for 3 things, the last 3 stay.
  _steps.erase(_steps.begin(), _steps.end() - static_cast<ptrdiff_t>(things));
}

std::optional<Json> DecidedPick::Take(int thing) {
  // Erasing is the test as well: a thing taken before, or unknown, removes nothing and uses up no
  // step.
  if (IsOver() || std::erase(_left, thing) == 0) return {};
  _taken.push_back(thing);
  return _steps[_taken.size() - 1];
}

std::vector<int> DecidedPick::Winners() const {
  std::vector<int> winners;
  for (size_t i = 0; i < _taken.size(); ++i) {
    if (_steps[i].Text() == Prize()) winners.push_back(_taken[i]);
  }
  return winners;
}

std::vector<std::pair<int, Json>> DecidedPick::Rest(const Json& rest) const {
  if (rest.Size() < _left.size())
    LogError("DecidedPick", "{} are left over, but {} told", _left.size(), rest.Size());
  std::vector<std::pair<int, Json>> pairs;
  for (size_t i = 0; i < std::min(_left.size(), rest.Size()); ++i) pairs.emplace_back(_left[i], rest[i]);
  return pairs;
}

}  // namespace tidewheel::legacy
