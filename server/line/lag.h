#pragma once

#include <cstdint>
#include <random>

namespace tidewheel::server {

// How long what the server writes is under way, by chance: one in ten may take five times as long.
class Lag {
 public:
  explicit Lag(uint64_t seed) : _random(seed) {}

  void Set(double longest) { _longest = longest; }  // seconds; 0: no time at all
  double Longest() const { return _longest; }
  double Next() {
    if (_longest <= 0) return 0;
    return std::uniform_real_distribution<double>(0, _longest * (_random() % 10 == 0 ? 5 : 1))(_random);
  }

 private:
  std::mt19937_64 _random;
  double _longest = 0;
};

}  // namespace tidewheel::server
