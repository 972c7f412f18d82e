#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <random>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/task/scope.h"
#include "engine/task/task.h"
#include "server/base/premises.h"
#include "server/fault.h"
#include "server/lobby/offered_content.h"

namespace tidewheel::server {

struct Options {
  std::string data;                        // where it keeps port, players and sessions from run to run
  uint16_t port = 0;                       // 0: that of the last run, or any free one
  std::string content = "content/server";  // the data of the house, and what games can download in offered/
  int lose = 0;                            // one call to the API in so many, before or after it has acted
  double lag = 0;                          // each answer and message takes up to so many ms, see Lag
  uint64_t seed = std::random_device()();  // which these are, and what the machines bring
  double time = 0;                         // when its clock begins, in seconds since 1970; 0: now
  bool takesScripts = false;               // by POST /script, from anybody who can reach it
  Features features = AllFeatures();
};

// The small game server that play and tests talk to, over real lines on this machine.
//
// It acts on the main thread and has no clock but the loop's: pings, timers and delays follow game time, and
// on the virtual clock that passes while a client waits for a delayed answer, and doesn't while a message is
// on its way to one.
class Server : public Scoped {
 public:
  explicit Server(const Options& options);
  ~Server() override;

  const std::string& Url() const { return _premises.url; }  // "http://127.0.0.1:4711"
  // That of its first run. The port changes when another program has taken it, but this stays.
  const std::string& FirstUrl() const { return _firstUrl; }

  // Faults of the same call happen one after the other, in the order of adding.
  void Add(const Fault& fault);
  // The last hundred calls, subscriptions and messages to channels, or those on a path that ends so. Those
  // that were very long are without their fields.
  std::vector<Call> Received(std::string_view on = {}) const;
  double Clock() const { return _premises.Clock(); }
  void SetTime(double secondsSince1970) { _premises.SetTime(secondsSince1970); }

  // The owner of a device, who is new if that is: somebody to play with, who needs no game.
  PlayerId Admit(const std::string& deviceId);
  // As if he had called: Ask(7, "POST transfers", fields). Throws the Refusal, if there is one.
  Json Ask(PlayerId player, std::string_view call, const Json& fields = Json::Object());
  // Anything that a handler could do in his call.
  void Act(PlayerId player, const std::function<void(Casino&)>& act);

  // The websocket. Push gives how many subscriptions got the events; without a channel or a player, all do.
  int Push(const Json& events, std::string_view channel = {}, PlayerId to = nobody);
  void SetPings(bool on) { _pings = on; }
  void SetLag(double milliseconds) { _lag.Set(milliseconds / 1000); }
  void SendText(const std::string& text);  // as it stands, in one frame
  void CloseCable(PlayerId of = nobody);
  void BreakCable(PlayerId of = nobody);  // in the middle of a frame

  // The same as one operation, for the driver and for web requests (POST /script):
  //   {"on": "session", "answer": 503, "times": 2}         a fault; also delay, late, cut and body
  //   {"received": "session"}                              gives {"received": [{"method", "path", …}]}
  //   {"push": [{"type": …}], "on": "RoomChannel"}         gives {"reached": 1}
  //   {"cable": "close"}    {"cable": "break"}
  //   {"send": "x", "times": 10000000}                     a text, so many times over, in one frame
  //   {"pings": false}    {"lag": 400}    {"lose": 10}    {"time": 1700000000}
  //   {"losses": true}                                     gives {"calls": 200, "lost": 19}, by Options::lose
  //   {"admit": "a device"}                                gives {"player": 1002}
  // A fault, a push and "cable" are for all, unless they name a "player". These are for him, or else for who
  // has signed in last:
  //   {"kept": "player"}                                   gives {"kept": {"balance": {"coin": 1000}, …}};
  //                                                        "totals" is how that came about: see player.h
  //   {"kept": "player", "set": {"vip": {"vip_level": 4}}} changes these members first
  //   {"shared": "rooms/23"}                               the same for what belongs to all
  //   {"call": "POST transfers", "fields": {…}}            gives {"answer": …}
  //   {"on": "baccarat", …}                                what a feature has added as "script baccarat"
  // Throws a JsonError for anything else.
  Json Script(const Json& command);

  // For a server with a program of its own: never returns. Real time passes, for all who play there. With
  // `takesScripts`, a client can tell how much game time has passed, by {"pass": 1} to /script; from then on
  // only that does, and what delays take.
  [[noreturn]] void Run();

 private:
  void Listen(uint16_t port);
  Task<> ServeAsync(std::shared_ptr<Exchange> exchange);
  Task<> SendAsync(std::shared_ptr<Exchange> exchange, Answer answer);
  Task<> ActAsync(std::shared_ptr<Exchange> exchange);
  Task<> TakeScriptAsync(std::shared_ptr<Exchange> exchange);
  Task<> PassAsync(double seconds, CancelToken token);
  Task<> PingAsync();
  Task<> KeepTimeAsync();
  Call Identify(const Exchange& exchange);
  void KeepHost(Casino& casino, std::string host);
  void Connect(Exchange& exchange, PlayerId player);
  bool OnCommand(const Cable::Command& command);
  void Remember(Call call);
  Fault TakeFault(const Call& call);
  bool IsRepeat(const Call& call) const;
  bool Loses();
  PlayerId MeantBy(const Json& command);

  Lag _lag;
  Cable _cable;
  Premises _premises;
  OfferedContent _offered;
  std::vector<Fault> _faults;
  int _lose;
  int64_t _calls = 0, _lost = 0;
  bool _takesScripts;
  std::mt19937_64 _random;
  std::deque<Call> _received;
  Call _unheard;  // the last that was done and got no answer
  bool _pings = true;

  bool _isTold = false;                                     // how much time has passed
  std::shared_ptr<int> _passing = std::make_shared<int>();  // also kept by each wait for time to pass

  std::optional<Wire> _wire;
  std::set<std::string> _hosts;  // by which players have called it, "127.0.0.1:4711"; as Shared("hosts")
  std::string _firstUrl;
};

}  // namespace tidewheel::server
