#include "engine/stream/timers.h"

#include "engine/task/waits.h"

namespace tidewheel {
namespace {

Task<> WaitOnce(Sink<Nothing> out, double seconds, bool real) {
  co_await Seconds(seconds, real);
  out.Send({});
  out.Complete();
}

Task<> WaitAgain(Sink<int64_t> out, double period, bool real) {
  auto now = [real] { return real ? Time::Real() : Time::Now(); };
  double due = now() + period;
  for (int64_t count = 0; !out.HasEnded(); ++count) {
    co_await Seconds(due - now(), real);
    // From when it was due, so that frames don't make it late little by little.
    due += period;
    if (due <= now()) due = now() + period;
    out.Send(count);
  }
}

Task<> WaitForFrames(Sink<Nothing> out) {
  while (!out.HasEnded()) {
    co_await NextFrame();
    out.Send({});
  }
}

// A stream whose values a task sends, which ends with the subscriber.
template <class T, class... Args>
Stream<T> Run(Task<> (*task)(Sink<T>, Args...), Args... args) {
  return Stream<T>([=](const Sink<T>& out) {
    Task<> running = task(out, args...);
    out.AtEnd([running] { running.Cancel(); });
  });
}

}  // namespace

Stream<Nothing> After(double seconds) { return Run(WaitOnce, seconds, false); }
Stream<Nothing> AfterReal(double seconds) { return Run(WaitOnce, seconds, true); }
Stream<int64_t> Every(double seconds) { return Run(WaitAgain, seconds, false); }
Stream<int64_t> EveryReal(double seconds) { return Run(WaitAgain, seconds, true); }
Stream<Nothing> EveryFrame() { return Run(WaitForFrames); }

}  // namespace tidewheel
