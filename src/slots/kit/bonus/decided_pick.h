#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/json/json.h"

namespace tidewheel::legacy {

// Which of "grand", "major", "minor" and "mini" it is, from 0. Some titles call the highest "maxi".
std::optional<size_t> JackpotNumber(std::string_view name);

// A pick that the server has decided: the player chooses where a prize shows, not which one it is. The things
// that he picks from go by their numbers, from 0.
class DecidedPick {
 public:
  // `steps` is what shows, in the order of picking. Without any it is over at once; of more than there are
  // things, the first are left out. Both is logged.
  void Begin(const Json& steps, size_t things);

  const std::vector<Json>& Steps() const { return _steps; }
  size_t TakenCount() const { return _taken.size(); }
  bool IsOver() const { return _taken.size() == _steps.size(); }
  // Begun anew, it has first those that were left, then those that were taken.
  const std::vector<int>& Left() const { return _left; }

  // What this one shows. Nothing when it has been taken before, or when the pick is over.
  std::optional<Json> Take(int thing);

  // Where the last step is what he wins: that, and the things that show it.
  std::string Prize() const { return _steps.at(_steps.size() - 1).Text(); }
  std::vector<int> Winners() const;
  // Those that are left, each with its entry of `rest`: what it would have shown. Too few are logged.
  std::vector<std::pair<int, Json>> Rest(const Json& rest) const;

 private:
  std::vector<Json> _steps;
  std::vector<int> _left, _taken;
};

}  // namespace tidewheel::legacy
