#pragma once

#include <deque>
#include <memory>
#include <utility>
#include <vector>

#include "engine/stream/subscription.h"
#include "net/events/booking.h"
#include "net/events/event_handle_method_map.h"

namespace tidewheel::net {

// Plays lists of server events. A list is a JSON array; none is an empty one that never runs.
class EventQueueRunner : public Scoped {
 public:
  explicit EventQueueRunner(EventHandleMethodMap& common) : _common(common) {}

  // Starts at once, beside the lists that run. Ends when the list has ended, and whatever was queued and
  // could run then. Handlers in `special` come before the app's, for this list only.
  //
  // A failing handler is logged and the list goes on; an event without a type ends it with that failure.
  //
  // `booking` is that of what its events give or take.
  Task<> RunAsync(Json events, std::shared_ptr<const EventHandleMethodMap> special = nullptr,
                  Booking booking = Booking::Present());

  // Starts when no list runs any more, and the player is not on his way to another scene.
  void QueueRun(Json events);

  // Every running list stops when its current handler is done, unless it outlives scenes: of what is left,
  // only the player's money is handled. What is queued stays so until the next list has ended.
  void CancelRunningTask();

  // For whoever asks the server for another scene, from then on: until that is being loaded, or this ends.
  // What lists that outlive scenes show the player waits, and then for the scene.
  Subscription BeginWay();
  // For what opens a window by itself: where the player is on such a way, ends when he has arrived.
  Task<> OnceThereAsync() const;

 private:
  bool IsOnWay() const { return _way.IsRunning() || _load.IsRunning(); }
  Task<> RunListAsync(Json events, std::shared_ptr<const EventHandleMethodMap> special, Booking booking);

  // Plays those that are kept and can be shown now. What has been told again is dropped.
  void RunKept(const Json& told);

  EventHandleMethodMap& _common;
  int _runningCount = 0;
  int _cancellations = 0;  // a list that has seen another number is cancelled
  Task<> _way, _load;      // to the next scene, and of it
  std::deque<std::pair<Json, Booking>> _waiting;
  std::vector<std::pair<Json, Booking>> _kept;  // a list each
};

// Starts a list at once, and calls back when it has ended; not when it has failed.
void Run(EventQueueRunner& runner, Json events, Handler<void()> onCompleted = {},
         std::shared_ptr<const EventHandleMethodMap> special = nullptr);

}  // namespace tidewheel::net
