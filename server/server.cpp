#include "server/server.h"

#include <fmt/format.h>

#include <cerrno>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <system_error>

#include "engine/base/log.h"
#include "engine/base/utf8.h"
#include "engine/json/record.h"
#include "engine/task/waits.h"
#include "server/account/accounts.h"
#include "server/account/lone_player.h"
#include "server/base/cipher.h"
#include "server/base/events.h"
#include "server/lobby/collisions.h"

namespace tidewheel::server {
namespace {

constexpr double secondsBetweenPings = 3, secondsUntilNextTry = 1;
constexpr size_t mostRemembered = 100, longestRemembered = 100'000, mostHosts = 100, longestHost = 255;
constexpr std::string_view contentPath = "/content/", cablePath = "/cable/", cookieStart = "tidewheel_key=";

std::string BodyOf(const Fault& fault) {
  if (fault.body.IsNone()) return R"({"events":[]})";
  return fault.body.Kind() == JsonKind::Text ? fault.body.Text() : fault.body.Write();
}

Answer RefusalOf(int status, const std::string& error, const Json& events = {}) {
  Answer answer = Json::Object({{"events", EventList(events)}, {"error", error}});
  answer.status = status;
  return answer;
}

std::string KeyIn(std::string_view cookies) {
  const size_t start = cookies.find(cookieStart);
  if (start == cookies.npos) return {};
  cookies.remove_prefix(start + cookieStart.size());
  return std::string(cookies.substr(0, cookies.find(';')));
}

// "bytes=100-" and "bytes=100-199"; for any other range, as for none, all is sent.
void SendFile(Exchange& exchange, const std::string& path, Exchange::Headers headers) {
  headers.emplace_back("Accept-Ranges", "bytes");
  auto file = std::make_shared<std::ifstream>(path, std::ios::binary | std::ios::ate);
  if (!*file) throw std::system_error(errno, std::generic_category(), "can't read " + path);
  const auto size = static_cast<size_t>(file->tellg());
  size_t first = 0, last = SIZE_MAX;
  if (exchange.range.find(',') != std::string::npos || exchange.range.starts_with("bytes=-") ||
      std::sscanf(exchange.range.c_str(), "bytes=%18zu-%18zu", &first, &last) < 1 || last < first) {
    return exchange.Answer(200, {}, std::move(headers), {file, 0, size});
  }
  if (first >= size) return exchange.Answer(416, {}, {{"Content-Range", fmt::format("bytes */{}", size)}});
  last = std::min(last, size - 1);
  headers.emplace_back("Content-Range", fmt::format("bytes {}-{}/{}", first, last, size));
  exchange.Answer(206, {}, std::move(headers), {file, first, last - first + 1});
}

void SendAnswer(Exchange& exchange, Answer answer) {
  Exchange::Headers headers{{"Content-Type", answer.type.empty() ? "application/json" : answer.type}};
  if (!answer.key.empty()) {
    headers.emplace_back("Set-Cookie",
                         std::string(cookieStart) + answer.key + "; Path=/; HttpOnly; SameSite=Strict");
  }
  if (answer.type.empty()) return exchange.Answer(answer.status, answer.value.Write(), std::move(headers));
  if (!answer.file.empty()) return SendFile(exchange, answer.file, std::move(headers));
  exchange.Answer(answer.status, std::move(answer.bytes), std::move(headers));
}

}  // namespace

Server::Server(const Options& options)
    : _lag(options.seed),
      _cable([this](const Cable::Command& command) { return OnCommand(command); },
             [this] { _premises.Deliver(); }, _lag),
      _premises(options.content, Folder(options.data), options.seed, options.features, _cable),
      _offered(Folder(options.content + "/" + std::string(Casino::offered))),
      _lose(options.lose),
      _takesScripts(options.takesScripts),
      _random(options.seed) {
  if (const auto collisions = FindCollisions(_premises.data["games"]); !collisions.empty())
    throw std::runtime_error(fmt::format("{}: {}", options.content, fmt::join(collisions, "\n")));
  SetLag(options.lag);
  SetTime(options.time > 0 ? options.time : static_cast<double>(std::time(nullptr)));
  Act(nobody, [&](Casino& casino) {
    TakeOverLonePlayer(casino, Folder(options.data));
    Listen(options.port);
    casino.features.Tell(Moment::start, casino, {});
  });
  PingAsync().Forget();
  KeepTimeAsync().Forget();
}

Server::~Server() {
  _cable.EndScope();
  EndScope();
}

void Server::Listen(uint16_t port) {
  auto serve = [this](std::shared_ptr<Exchange> exchange) { ServeAsync(std::move(exchange)).Forget(); };
  const Json line = _premises.For(nobody).Shared("line");
  const auto kept = FromJson<uint16_t>(line["port"]);
  try {
    _wire.emplace(port ? port : kept, serve);
  } catch (const std::system_error&) {
    if (port || !kept) throw;
    LogWarning("Server", "port {} is no longer free", kept);
    _wire.emplace(0, serve);
  }
  auto address = [](int64_t at) { return "http://127.0.0.1:" + std::to_string(at); };
  if (line["first_port"].IsNone()) line.Set("first_port", kept ? kept : _wire->Port());
  line.Set("port", _wire->Port());
  _premises.url = address(_wire->Port());
  _firstUrl = address(line["first_port"].Integer());
}

Task<> Server::ServeAsync(std::shared_ptr<Exchange> exchange) {
  try {
    co_await (exchange->target == "/script" ? TakeScriptAsync(exchange) : ActAsync(exchange));
  } catch (const Refusal& refusal) {
    SendAsync(exchange, RefusalOf(refusal.status, refusal.what(), refusal.events)).Forget();
  } catch (const JsonError& error) {
    SendAsync(exchange, RefusalOf(400, error.what())).Forget();
  } catch (const std::exception& error) {
    const std::string& target = exchange->target;  // which may hold a key or a device id
    LogError("Server", "{} {} failed: {}", exchange->method,
             target.starts_with(cablePath) ? cablePath : target.substr(0, target.find('?')), error.what());
    SendAsync(exchange, RefusalOf(500, error.what())).Forget();
  }
}

Task<> Server::SendAsync(std::shared_ptr<Exchange> exchange, Answer answer) {
  if (exchange->late > 0) {
    const Loop::Unhold waiting;
    // Without a lag, a client that tells how much time has passed waits for the answer first.
    const auto passing = _lag.Longest() > 0 ? nullptr : _passing;
    co_await RealSeconds(exchange->late).With(exchange->gone.Token());
  }
  SendAnswer(*exchange, std::move(answer));
}

Task<> Server::TakeScriptAsync(std::shared_ptr<Exchange> exchange) {
  if (!_takesScripts) throw Refusal(403, "this server was started without --scripts on");
  const Json command = Json::Parse(exchange->body);
  if (command["pass"].IsNone()) co_return exchange->Answer(200, Script(command).Write());
  _isTold = true;
  co_await PassAsync(FromJson<double>(command["pass"]), {});
  exchange->Answer(200, Json::Object({{"lags", _lag.Longest() > 0}}).Write());
}

Task<> Server::ActAsync(std::shared_ptr<Exchange> exchange) {
  Call call = Identify(*exchange);
  Remember(call);
  Fault fault = TakeFault(call);
  if (call.version && Loses()) fault.cut = _random() % 2 ? Cut::before : Cut::after;
  exchange->late = fault.late + (call.version ? _lag.Next() : 0);
  if (fault.delay > 0) {
    Loop::Unhold waiting;
    co_await PassAsync(fault.delay, exchange->gone.Token());
  }
  if (fault.cut == Cut::before) co_return;
  if (fault.answer) co_return exchange->Answer(fault.answer, BodyOf(fault));
  if (call.path == "/cable") co_return Connect(*exchange, call.player);
  if (call.path.starts_with(contentPath)) {
    co_return SendAnswer(*exchange, _offered.Find(call.path.substr(contentPath.size())));
  }
  if (IsRepeat(call) && _premises.For(call.player).IsStrict())
    throw Refusal(422, "this is done already", ErrorEvent("refused"));
  Answer answer = _premises.Run(call);
  Task<> sending;
  if (fault.cut == Cut::never) {
    sending = SendAsync(exchange, std::move(answer));
  } else {
    _unheard = std::move(call);
    _unheard.time = _premises.Clock();
  }
  _premises.Deliver();
  if (fault.cut == Cut::never) co_await std::move(sending);
}

// What a game sends again by itself, soon after it got no answer. What was played comes until it is
// acknowledged, a GET changes nothing, and nobody is kept out because he comes twice.
bool Server::IsRepeat(const Call& call) const {
  constexpr double longestPause = 5;
  return call.version && call.player != nobody && call.player == _unheard.player && call.method != "GET" &&
         call.method == _unheard.method && call.path == _unheard.path && call.fields == _unheard.fields &&
         !call.path.starts_with("game_sessions/") && call.path != "session" &&
         _premises.Clock() - _unheard.time < longestPause;
}

// The call with who makes it, and without his key.
Call Server::Identify(const Exchange& exchange) {
  Call call = ReadCall(exchange.method, exchange.target, exchange.body);
  const bool isCable = call.path.starts_with(cablePath);
  Act(nobody, [&](Casino& casino) {
    const std::string key = isCable ? call.Part(1) : KeyIn(exchange.cookies);
    call.player = OwnerOfKey(casino, isCable ? Door::cable : Door::api, key);
    if (call.player == nobody && !isCable) call.farewell = FarewellFor(casino, key);
    if (call.player != nobody && exchange.host.size() <= longestHost) KeepHost(casino, exchange.host);
  });
  if (call.path == "/cable") call.player = nobody;
  if (isCable) call.path = "/cable";
  return call;
}

// Of too many the oldest goes, and comes back when a player calls by it again.
void Server::KeepHost(Casino& casino, std::string host) {
  MendUtf8(host);
  if (!_hosts.insert(host).second) return;
  const Json hosts = casino.Shared("hosts");
  hosts.Set(host, true);
  while (hosts.Size() > mostHosts) {
    const std::string oldest((*hosts.Members()).name);
    hosts.RemoveMember(oldest);
    _hosts.erase(oldest);
  }
}

Task<> Server::PassAsync(double seconds, CancelToken token) {
  auto passing = _passing;
  co_await RealSeconds(seconds).With(token);
}

Task<> Server::PingAsync() {
  while (true) {
    co_await RealSeconds(secondsBetweenPings);
    if (_pings) _cable.Ping(static_cast<int64_t>(_premises.Clock()));
  }
}

Task<> Server::KeepTimeAsync() {
  while (true) {
    co_await NextFrame();
    bool isDone = false;
    try {
      _premises.RunDueTimers();
      isDone = true;
    } catch (const std::exception& failure) {
      LogError("Server", "what is due has to wait: {}", failure.what());
    }
    if (!isDone) co_await RealSeconds(secondsUntilNextTry);
  }
}

// The address ends with the player's sign, which isn't escaped.
void Server::Connect(Exchange& exchange, PlayerId player) {
  const std::string prefix = _premises.data["settings"]["cable_prefix"].Text();
  if (player == nobody || !exchange.target.ends_with("?id=" + Base64(prefix + std::to_string(player)))) {
    throw Refusal(401, "nobody has this key and id");
  }
  _cable.Join(exchange.OpenSocket(), player);
}

bool Server::OnCommand(const Cable::Command& command) {
  const bool isEnd = command.command == "ended";
  Call call{.method = isEnd ? "unsubscribe" : command.command,
            .path = command.channel["channel"].Text(),
            .fields = command.channel,
            .channel = command.channel,
            .player = command.player};
  const bool isNamed = !call.path.empty();
  if (call.method == "message") {
    call.path += "/" + command.data["action"].Text();
    call.fields = command.data;
  }
  if (!isEnd) Remember(call);
  if (!isNamed || (call.method == "subscribe" && TakeFault(call).answer)) return false;
  auto tell = [&](const Json& events) {
    if (EventList(events).Size())
      _premises.outbox.push_back({call.channel, EventList(events), call.player, {}});
  };
  try {
    if (_premises.features.Has(call)) tell(_premises.Run(call).value["events"]);
    return true;
  } catch (const Refusal& refusal) {
    tell(refusal.events);
  } catch (const JsonError&) {  // as a web request that makes no sense
  } catch (const std::exception& error) {
    LogError("Server", "{} {} failed: {}", call.method, call.path, error.what());
  }
  return false;
}

void Server::Remember(Call call) {
  call.time = _premises.Clock();
  std::string().swap(call.bytes);  // emptied, it would keep its room
  if (call.fields.Write().size() > longestRemembered) call.fields = Json::Object();
  _received.push_back(std::move(call));
  if (_received.size() > mostRemembered) _received.pop_front();
}

Fault Server::TakeFault(const Call& call) {
  for (auto each = _faults.begin(); each != _faults.end(); ++each) {
    if (!IsOn(call.path, each->on) || (each->player != nobody && each->player != call.player)) continue;
    const Fault fault = *each;
    if (--each->times <= 0) _faults.erase(each);
    return fault;
  }
  return {};
}

bool Server::Loses() {
  const bool loses = _lose > 0 && _random() % static_cast<unsigned>(_lose) == 0;
  ++_calls;
  _lost += loses;
  return loses;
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
