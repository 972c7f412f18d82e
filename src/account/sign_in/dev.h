#pragma once

#include <string>
#include <string_view>

namespace tidewheel::account {

// The few switches of developers that ordinary code reads.
class Dev {
 public:
  // What the server is asked to bring, once, with the next request of a game.
  static void SetSpinFeature(std::string feature);
  static std::string GetSpinFeatureAndReset();

  // Logs the real time between the two.
  static void StartWatch();
  static void StopWatch(std::string_view message);
};

}  // namespace tidewheel::account
