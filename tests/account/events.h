#pragma once

#include <fmt/core.h>
#include <gmock/gmock.h>

#include "net/events/event_queue_runner.h"
#include "tests/core/services.h"

namespace tidewheel::account {

// Server events for services that a test makes by itself, without a game around them.
class EventsTest : public testing::Test {
 protected:
  // What doesn't wait has happened when this returns.
  void Run(const std::string& event) { runner->RunAsync(Json::Parse("[" + event + "]")).Forget(); }

  core::Services services;
  Loop& loop = services.loop;
  net::EventHandleMethodMap events;
  Owned<net::EventQueueRunner> runner = MakeOwned<net::EventQueueRunner>(events);
};

}  // namespace tidewheel::account
