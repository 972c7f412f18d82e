/*
 * Checks the bounds, the spread and the repeatability of the random numbers. The draws are counted
 * in large numbers, so the tolerances leave chance hardly any room to fail a test.
 */
#include "engine/base/random.h"

#include <gtest/gtest.h>

#include <limits>
#include <set>

namespace tidewheel {
namespace {

TEST(Random, DrawsBetweenItsBounds) {
  struct {
    // The first bound can be drawn, the second can't, even when they count down: 3 to 0 gives 3, 2
    // and 1. Equal bounds give that number.
    int64_t from, to;
    std::set<int64_t> drawn;
  } cases[] = {{0, 3, {0, 1, 2}}, {-1, 2, {-1, 0, 1}}, {3, 0, {3, 2, 1}}, {5, 5, {5}}, {0, -1, {0}}};
  for (auto& c : cases) {
    std::set<int64_t> drawn;
    for (int i = 0; i < 200; ++i) drawn.insert(Random::Int(c.from, c.to));
    EXPECT_EQ(drawn, c.drawn) << c.from << ' ' << c.to;
  }
  // The distance between these two doesn't fit in int64_t.
  constexpr int64_t least = std::numeric_limits<int64_t>::min(), most = std::numeric_limits<int64_t>::max();
  int negative = 0;
  for (int i = 0; i < 1000; ++i) negative += Random::Int(least, most) < 0;
  EXPECT_NEAR(negative, 500, 100);

  for (auto [from, to] : {std::pair{1.5f, 2.5f}, {2.5f, 1.5f}, {0.1f, 0.1f}, {-1e30f, 1e30f}}) {
    double sum = 0;
    for (int i = 0; i < 10'000; ++i) {
      float value = Random::Float(from, to);
      EXPECT_TRUE(value >= std::min(from, to) && value <= std::max(from, to)) << value;
      sum += value / 10'000;
    }
    EXPECT_NEAR(sum, (from + to) / 2, std::abs(to - from) / 20 + 1e-6);
  }
}

TEST(Random, SameSeedGivesTheSameNumbers) {
  std::vector<int64_t> first, second;
  for (auto* numbers : {&first, &second}) {
    Random::Seed(7);
    for (int i = 0; i < 5; ++i) numbers->push_back(Random::Int(0, 1000));
  }
  EXPECT_EQ(first, second);
  // Fixed numbers also notice a change of the generator, which two equal runs would not.
  EXPECT_EQ(first, (std::vector<int64_t>{389, 16, 900, 582, 452}));
}

}  // namespace
}  // namespace tidewheel
