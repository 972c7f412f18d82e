#pragma once

#include <variant>
#include <vector>

#include "engine/json/json.h"
#include "engine/task/handler.h"

namespace tidewheel::legacy {

// What somebody does at an event of the bus. It has ended when it returns, or when the task or the tween that
// it gives has.
using BusAction = Handler<void(Json data)>;
// The same, but it has ended when it says so, once.
using EndAction = std::function<void()>;
using BlockAction = Handler<void(Json data, EndAction end)>;

// Runs actions one at a time, in the order of adding. One that fails has ended, and so has one whose owner
// goes.
class ActionBroadcaster {
 public:
  struct Entry {
    std::variant<BusAction, BlockAction> action;
    double blockDuration = 0;  // seconds that the next one waits besides
  };

  void AddAction(Entry entry);
  // The first that is a copy of this one; false when there is none.
  bool RemoveAction(const std::variant<BusAction, BlockAction>& action);
  bool IsEmpty() const;  // also when all their owners are gone

  // What is added or removed meanwhile counts. Once the token is cancelled, no further action begins. The
  // caller keeps the broadcaster until it has ended.
  Task<> Broadcast(Json data, CancelToken token = {}) const;

 private:
  std::vector<std::shared_ptr<const Entry>> _entries;
};

}  // namespace tidewheel::legacy
