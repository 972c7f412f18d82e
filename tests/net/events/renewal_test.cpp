#include "net/events/renewal.h"

#include <gtest/gtest.h>

namespace tidewheel::net {
namespace {

class RenewalTest : public testing::Test {
 protected:
  void Pass(double seconds) {
    for (double end = Time::Real() + seconds; Time::Real() < end;) loop.Advance(0.1);
  }

  Loop loop;
  int calls = 0;
  bool isDoubted = false;  // right behind each answer
  Renewal renewal{[this]() -> Task<> {
    ++calls;
    co_await Seconds(1);
    if (isDoubted) renewal.Ask();
  }};
};

TEST_F(RenewalTest, AsksOnceForAllThatIsInDoubtByThen) {
  renewal.Ask();
  renewal.Ask();
  Pass(0.5);
  EXPECT_EQ(calls, 1);
  renewal.Ask();  // that answer may not know of it
  renewal.Ask();
  Pass(20);
  EXPECT_EQ(calls, 2);
}

TEST_F(RenewalTest, DropsNoDoubtThatComesLast) {
  isDoubted = true;
  renewal.Ask();
  Pass(8);
  EXPECT_EQ(calls, 3);
  isDoubted = false;
  Pass(100);
  EXPECT_EQ(calls, 4);
}

TEST_F(RenewalTest, AsksAServerThatCastsDoubtOnEachAnswerEverMoreRarely) {
  isDoubted = true;
  renewal.Ask();
  Pass(100);
  const int first = calls;
  Pass(900);
  EXPECT_LT(calls, 2 * first);

  // What is new doesn't wait for that, nor what comes last behind it.
  renewal.Ask();
  Pass(8);
  isDoubted = false;
  const int before = calls;
  Pass(10);
  EXPECT_EQ(calls, before + 1);
}

}  // namespace
}  // namespace tidewheel::net
