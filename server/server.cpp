#include "server/server.h"

#include <chrono>
#include <system_error>

#include "engine/base/log.h"
#include "engine/json/record.h"
#include "engine/task/waits.h"
#include "server/cipher.h"

namespace tidewheel::server {
namespace {

constexpr double secondsBetweenPings = 3;
constexpr size_t mostRemembered = 100;
constexpr std::string_view contentPath = "/content/";

std::string BodyOf(const Fault& fault) {
  if (fault.body.IsNone()) return R"({"events":[]})";
  return fault.body.Kind() == JsonKind::Text ? fault.body.Text() : fault.body.Write();
}

std::string NoEvents(const std::string& error) {
  return Json::Object({{"events", Json::Array()}, {"error", error}}).Write();
}

}  // namespace

Server::Server(const Options& options)
    : _casino(options.content, options.data),
      _offered(Folder(options.content + "/" + std::string(Casino::offered))),
      _cable([this](const Cable::Command& command) { return OnCommand(command); }),
      _lose(options.lose),
      _random(options.seed) {
  _casino.random.seed(options.seed);
  AddSignIn(_calls);
  AddGameSessions(_calls);
  AddOffers(_calls);
  AddLobby(_calls);
  AddFreeBonus(_calls);
  AddPeople(_calls);
  AddSettings(_calls);

  auto serve = [this](std::shared_ptr<Exchange> exchange) { ServeAsync(std::move(exchange)).Forget(); };
  Json line = _casino.Kept("line");
  const auto kept = FromJson<uint16_t>(line["port"]);
  try {
    _wire.emplace(options.port ? options.port : kept, serve);
  } catch (const std::system_error&) {
    if (options.port || !kept) throw;
    LogWarning("Server", "port {} is no longer free", kept);
    _wire.emplace(0, serve);
  }
  line.Set("port", _wire->Port());
  _casino.Save();
  _casino.url = "http://127.0.0.1:" + std::to_string(_wire->Port());
  PingAsync().Forget();
}

Server::~Server() { EndScope(); }

Task<> Server::ServeAsync(std::shared_ptr<Exchange> exchange) {
  try {
    co_await ActAsync(exchange);
  } catch (const Refusal& refusal) {
    _casino.Restore();
    exchange->Answer(refusal.status, NoEvents(refusal.what()));
  } catch (const JsonError& error) {
    _casino.Restore();
    exchange->Answer(400, NoEvents(error.what()));
  } catch (const std::exception& error) {
    _casino.Restore();
    LogError("Server", "{} {} failed: {}", exchange->method, exchange->target, error.what());
    exchange->Answer(500, NoEvents(error.what()));
  }
}

Task<> Server::ActAsync(std::shared_ptr<Exchange> exchange) {
  if (exchange->target == "/script") {
    Json command = Json::Parse(exchange->body);
    if (!command["pass"].IsNone()) {
      _isTold = true;
      co_await PassAsync(FromJson<double>(command["pass"]), {});
      co_return exchange->Answer(200, "{}");
    }
    co_return exchange->Answer(200, Script(command).Write());
  }

  Call call = ReadCall(exchange->method, exchange->target, exchange->body);
  Remember(call);
  Fault fault = TakeFault(call.path);
  if (call.version && Loses()) fault.cut = _random() % 2 ? Cut::before : Cut::after;
  if (fault.delay > 0) {
    Loop::Unhold waiting;
    co_await PassAsync(fault.delay, exchange->gone.Token());
  }
  if (fault.cut == Cut::before) co_return;
  if (fault.answer) co_return exchange->Answer(fault.answer, BodyOf(fault));
  if (call.path == "/cable") co_return Connect(*exchange);
  if (call.path.starts_with(contentPath)) {
    co_return exchange->Answer(200, _offered.Read(call.path.substr(contentPath.size())),
                               "application/octet-stream");
  }
  const std::string answer = _calls.Run(_casino, call).Write();
  _casino.Save();
  if (fault.cut == Cut::never) exchange->Answer(200, answer);
}

Task<> Server::PassAsync(double seconds, CancelToken token) {
  auto passing = _passing;
  co_await RealSeconds(seconds).With(token);
}

Task<> Server::PingAsync() {
  while (true) {
    co_await RealSeconds(secondsBetweenPings);
    if (_pings) _cable.Ping(_casino.Now());
  }
}

// The address ends with the player's sign, which isn't escaped.
void Server::Connect(Exchange& exchange) {
  const std::string prefix = _casino.data["settings"]["cable_prefix"].Text();
  const std::string id = _casino.Kept("player")["profile"]["id"].Text();
  if (!exchange.target.ends_with("?id=" + Base64(prefix + id))) throw Refusal(401, "nobody has this id");
  _cable.Join(exchange.OpenSocket());
}

bool Server::OnCommand(const Cable::Command& command) {
  std::string channel = command.channel["channel"].Text();
  Call call{.method = command.command, .path = channel, .fields = command.channel};
  if (command.command == "message") {
    call.path += "/" + command.data["action"].Text();
    call.fields = command.data;
  }
  Remember(call);
  return !channel.empty() && !(command.command == "subscribe" && TakeFault(channel).answer);
}

void Server::Remember(Call call) {
  call.time = _casino.Clock();
  _received.push_back(std::move(call));
  if (_received.size() > mostRemembered) _received.pop_front();
}

std::vector<Call> Server::Received(std::string_view on) const {
  std::vector<Call> received;
  for (const Call& call : _received) {
    if (IsOn(call.path, on)) received.push_back(call);
  }
  return received;
}

void Server::Add(const Fault& fault) {
  if (fault.answer && (fault.answer < 200 || fault.answer > 599)) {
    throw JsonError("no answer has the status " + std::to_string(fault.answer));
  }
  _faults.push_back(fault);
}

Fault Server::TakeFault(std::string_view path) {
  for (size_t i = 0; i < _faults.size(); ++i) {
    if (!IsOn(path, _faults[i].on)) continue;
    Fault fault = _faults[i];
    if (--_faults[i].times <= 0) _faults.erase(_faults.begin() + static_cast<ptrdiff_t>(i));
    return fault;
  }
  return {};
}

bool Server::Loses() { return _lose > 0 && _random() % static_cast<unsigned>(_lose) == 0; }

void Server::SendText(const std::string& text) {
  _cable.ForEach([&](Socket& socket) { socket.Send(text); });
}
void Server::CloseCable() {
  _cable.ForEach([](Socket& socket) { socket.Close(); });
}
void Server::BreakCable() {
  _cable.ForEach([](Socket& socket) { socket.Break(); });
}

Json Server::Script(const Json& command) {
  auto has = [&](std::string_view name) { return !command[name].IsNone(); };
  if (has("received")) return Json::Object({{"received", ToJson(Received(command["received"].Text()))}});
  if (has("kept")) {
    return Json::Object({{"kept", _casino.Kept(command["kept"].Text()).Copy()}});
  }
  if (has("push")) return Json::Object({{"reached", Push(command["push"], command["on"].Text())}});
  if (has("pings")) {
    SetPings(command["pings"].Boolean());
  } else if (has("time")) {
    SetTime(command["time"].Real());
  } else if (has("send")) {
    std::string text, part = command["send"].Text();
    for (int times = has("times") ? FromJson<int>(command["times"]) : 1; times > 0; --times) text += part;
    SendText(text);
  } else if (command["cable"] == Json("close")) {
    CloseCable();
  } else if (command["cable"] == Json("break")) {
    BreakCable();
  } else if (has("answer") || has("delay") || has("cut")) {
    Add(FromJson<Fault>(command));
  } else {
    throw JsonError("the server knows no such command: " + command.Write());
  }
  return Json::Object();
}

void Server::Run() {
  using Clock = std::chrono::steady_clock;
  Loop& loop = Loop::Get();
  for (auto last = Clock::now();;) {
    loop.AwaitPost(_isTold ? 1 : 1.0 / 60);
    const auto now = Clock::now();
    loop.Frame(_isTold ? 0 : std::chrono::duration<double>(now - last).count());
    last = now;
    if (_isTold) loop.RunUntil([this] { return _passing.use_count() == 1; }, 1e9);
  }
}

}  // namespace tidewheel::server
