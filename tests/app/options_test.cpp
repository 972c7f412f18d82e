#include "app/options.h"

#include <gmock/gmock.h>

namespace tidewheel::app {
namespace {

using namespace testing;

TEST(Options, AFaultIsNamed) {
  struct {
    std::vector<const char*> given;
    const char* fault;
  } cases[] = {
      {{"--data", "--drive"}, "--data needs a value"},
      {{"--drive", "--clock"}, "--clock needs a value"},
      {{"--drive", "--clock", "slow"}, "--clock is fast or real, not \"slow\""},
      {{"--size", "1280"}, "--size needs two numbers, such as 1280x720"},
      {{"--size", "1280xb"}, "--size needs a number, not \"b\""},
      {{"--sound", "off"}, "unknown option: --sound"},
  };
  for (auto& c : cases) {
    c.given.insert(c.given.begin(), "tidewheel");
    EXPECT_THAT([&] { Options::Parse(static_cast<int>(c.given.size()), c.given.data()); },
                ThrowsMessage<std::invalid_argument>(c.fault));
  }
  const char* given[] = {"tidewheel", "--drive", "--clock", "fast", "--size", "720x1280", "--data", "here"};
  const Options options = Options::Parse(static_cast<int>(std::size(given)), given);
  EXPECT_TRUE(options.drive && options.fast);
  EXPECT_EQ(options.height, 1280);
  EXPECT_EQ(options.data, "here");
}

}  // namespace
}  // namespace tidewheel::app
