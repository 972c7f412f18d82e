#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "engine/task/scope.h"
#include "engine/task/task.h"
#include "server/cable.h"
#include "server/calls.h"
#include "server/fault.h"
#include "server/offered_content.h"
#include "server/wire.h"

namespace tidewheel::server {

struct Options {
  std::string data;                        // where it keeps port, player and sessions from run to run
  uint16_t port = 0;                       // 0: that of the last run, or any free one
  std::string content = "content/server";  // the data of the house, and what games can download in offered/
  int lose = 0;                            // one call to the API in so many, before or after it has acted
  uint64_t seed = std::random_device()();  // which these are, and what the machines bring
};

// The small game server that play and tests talk to, over real lines on this machine.
//
// It acts on the main thread and has no clock but the loop's: pings and delays follow game time, and on the
// virtual clock that passes while a client waits for a delayed answer, and doesn't while a message is on its
// way to one.
class Server : public Scoped {
 public:
  explicit Server(const Options& options);
  ~Server() override;

  const std::string& Url() const { return _casino.url; }  // "http://127.0.0.1:4711"

  // Faults of the same call happen one after the other, in the order of adding.
  void Add(const Fault& fault);
  // The last hundred calls, subscriptions and messages to channels, or those on a path that ends so.
  std::vector<Call> Received(std::string_view on = {}) const;
  void SetTime(double secondsSince1970) { _casino.SetTime(secondsSince1970); }

  // The websocket. Push gives how many subscriptions got the events; without a channel, all do.
  int Push(const Json& events, std::string_view channel = {}) { return _cable.Push(channel, events); }
  void SetPings(bool on) { _pings = on; }
  void SendText(const std::string& text);  // as it stands, in one frame
  void CloseCable();
  void BreakCable();  // in the middle of a frame

  // The same as one operation, for the driver and for web requests (POST /script):
  //   {"on": "session", "answer": 503, "times": 2}         a fault; also delay, cut and body
  //   {"received": "session"}                              gives {"received": [{"method", "path", …}]}
  //   {"kept": "player"}                                   gives {"kept": {"balance": {"coin": 1000}, …}};
  //                                                        "totals" is how that came about: see player.h
  //   {"push": [{"type": …}], "on": "RoomChannel"}         gives {"reached": 1}
  //   {"pings": false}    {"time": 1700000000}
  //   {"send": "x", "times": 10000000}                     a text, so many times over, in one frame
  //   {"cable": "close"}    {"cable": "break"}
  // Throws a JsonError for anything else.
  Json Script(const Json& command);

  // For a server with a program of its own: never returns. Real time passes until a client tells how much
  // game time has, by {"pass": 1} to /script; from then on only that does, and what delays take.
  [[noreturn]] void Run();

 private:
  Task<> ServeAsync(std::shared_ptr<Exchange> exchange);
  Task<> ActAsync(std::shared_ptr<Exchange> exchange);
  Task<> PassAsync(double seconds, CancelToken token);
  Task<> PingAsync();
  void Connect(Exchange& exchange);
  bool OnCommand(const Cable::Command& command);
  void Remember(Call call);
  Fault TakeFault(std::string_view path);
  bool Loses();

  Casino _casino;
  Calls _calls;
  OfferedContent _offered;
  Cable _cable;
  std::vector<Fault> _faults;
  int _lose;
  std::mt19937_64 _random;
  std::deque<Call> _received;
  bool _pings = true;

  bool _isTold = false;                                     // how much time has passed
  std::shared_ptr<int> _passing = std::make_shared<int>();  // also kept by each wait for time to pass

  std::optional<Wire> _wire;
};

}  // namespace tidewheel::server
