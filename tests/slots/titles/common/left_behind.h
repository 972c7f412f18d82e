#pragma once

#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <string>
#include <vector>

namespace tidewheel::legacy {

// The lobby's own come and go.
inline std::string WithoutTweens(const std::string& counts) {
  return std::regex_replace(counts, std::regex(", \\d+ tweens"), "");
}

// What there is after each of several visits to a game, the first left out, for that fills caches. The lobby
// changes now and then, with the time and with his wins. What a title leaves is more each time.
class LeftBehind {
 public:
  void Note(const std::string& counts) {
    const std::string text = WithoutTweens(counts);
    const std::regex count("(\\d+) ([a-z ]+)");
    for (std::sregex_iterator each(text.begin(), text.end(), count), end; each != end; ++each)
      _counts[(*each)[2]].push_back(std::stoi((*each)[1]));
  }
  void ExpectNothing() const {
    for (const auto& [what, after] : _counts) {
      size_t grown = 0;
      for (size_t visit = 1; visit < after.size(); ++visit) grown += after[visit] > after[visit - 1];
      EXPECT_LE(grown * 2, after.size() - 1) << what << ": " << testing::PrintToString(after);
    }
  }

 private:
  std::map<std::string, std::vector<int>> _counts;
};

}  // namespace tidewheel::legacy
