#include "net/events/event_queue.h"

#include <gmock/gmock.h>

#include "engine/task/waits.h"
#include "tests/net/logged.h"

namespace tidewheel::net {
namespace {

struct Vote {
  int slot = 0;
};
BOOST_DESCRIBE_STRUCT(Vote, (), (slot))

TEST(EventQueue, HandlesOneEventAfterTheOther) {
  Loop loop;
  Owned<EventQueue> queue = MakeOwned<EventQueue>();
  auto enqueue = [&](const char* event) { queue->Enqueue(Json::Parse(event)); };
  std::string log;
  queue->Subscribe("bonus", [&]() -> Task<> {
    log += "bonus… ";
    enqueue(R"({"type":"vote","slot":3})");
    co_await Seconds(1);
    log += "bonus ";
  });
  queue->Subscribe("vote", [&](const Vote& vote) { log += std::to_string(vote.slot) + " "; });
  queue->Subscribe("broken", [] { throw std::runtime_error("as it should"); });
  EXPECT_THROW(queue->Subscribe("vote", [&] { log += "another "; }), std::invalid_argument);

  enqueue(R"({"type":"vote","slot":1,"more":true})");
  EXPECT_EQ(log, "1 ") << "at once";
  Logged logged;
  for (const char* event : {R"({"type":"bonus"})", R"({"type":"nobody's"})", R"({"type":"broken"})", "{}",
                            R"({"type":"vote","slot":2})"}) {
    enqueue(event);
  }
  loop.Advance(0.9);
  EXPECT_EQ(log, "1 bonus… ");
  loop.Advance(0.2);
  EXPECT_EQ(log, "1 bonus… bonus 3 2 ");
  EXPECT_EQ(logged.errors, 1);
  enqueue(R"({"type":"vote","slot":4})");
  EXPECT_EQ(log, "1 bonus… bonus 3 2 4 ");
}

}  // namespace
}  // namespace tidewheel::net
