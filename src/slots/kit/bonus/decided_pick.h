#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/json/json.h"

namespace tidewheel::legacy {

// Which of "grand", "major", "minor" and "mini" it is, from 0.
std::optional<size_t> JackpotNumber(std::string_view name);

// A pick that the server has decided: the player chooses where a prize shows, not which one it is. The last
// is the one that he wins.
class DecidedPick {
 public:
  DecidedPick() = default;
  // Among so many things. Without steps it is over at once; of more steps than things the first are left out.
  // Both is logged.
  DecidedPick(const Json& steps, size_t things);

  // What this one shows. Nothing when it has been taken before, or when the pick is over.
  std::optional<std::string> Take(int thing);
  bool IsOver() const { return _taken.size() == _steps.size(); }
  size_t StepCount() const { return _steps.size(); }
  const std::string& Prize() const { return _steps.at(_steps.size() - 1); }
  std::vector<int> Winners() const;  // those that show it

 private:
  std::vector<std::string> _steps;
  std::vector<int> _taken;
};

}  // namespace tidewheel::legacy
