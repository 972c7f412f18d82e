#include "engine/base/random.h"

#include <random>

namespace tidewheel {
namespace {

uint64_t& State() {
  static uint64_t state = std::random_device()() | uint64_t{std::random_device()()} << 32;
  return state;
}

// splitmix64: any state is a good one, and each number comes once in a round of 2^64.
uint64_t Next() {
  uint64_t bits = State() += 0x9e3779b97f4a7c15;
  bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
  bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
  return bits ^ bits >> 31;
}

}  // namespace

void Random::Seed(uint64_t seed) { State() = seed; }

int64_t Random::Int(int64_t from, int64_t to) {
  uint64_t range = from < to ? uint64_t(to) - uint64_t(from) : uint64_t(from) - uint64_t(to);
  uint64_t distance = static_cast<unsigned __int128>(Next()) * range >> 64;
  return from < to ? from + distance : from - distance;
}

float Random::Float(float from, float to) {
  constexpr int bits = 24;  // as many as a float tells apart
  double part = static_cast<double>(Next() >> (64 - bits)) / ((1 << bits) - 1);
  return static_cast<float>(from + (static_cast<double>(to) - from) * part);
}

}  // namespace tidewheel
