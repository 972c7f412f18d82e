#include "tests/server/stranger.h"

#include <fmt/format.h>
#include <sys/socket.h>
#include <unistd.h>

#include <iterator>
#include <sstream>

#include "server/base/features.h"

namespace tidewheel::server {
namespace {

constexpr size_t mostSilentLines = 150;

std::vector<std::string> Words(const std::string& text) {
  std::istringstream words(text);
  return {std::istream_iterator<std::string>(words), {}};
}

const std::vector<std::string> names = Words(R"(
    amount avatar before bet bet_side bets card_index chosen_cost code coin coin_amount confirm_infos
    content cost cost_gems data date description email free_mode game game_sublevel_id game_zone_id gem gems
    group group_name guid icon id invite_code join_level join_type key_id box_id level_id locale match_id
    max_cache_id max_member_count migration_code min_level min_member_count mode name nickname num page part
    parts password pending_confirm_infos pending_win_id placement_id product_id purchase_info ratio read_to
    receipt remark seat_id send_to_players_count slogan specify_last_id sub_type tag task_ids to_id type
    upload user_id user_ids uuids win x y)");

// 1001 is the player whom he wants to disturb; the others are he, his friend and some of the house.
const std::vector<std::string> plain = Words(R"(
    1001 1002 1003 7 8 42 0 1 2 3 10 100 500 1000 10000 121 1701 23 50111 700 51 s121 s1701 s23 coin gem
    chip box player banker double same lucky_harbor device email facebook en zh-CN [1001,7] [1002] true {}
    [] coins_1 a1 [a1,p1002] [{"id":1,"bet":1000}] [1000]
    {"session_id":"s121","confirm_infos":[{"id":1,"bet":1000}]} [{"id":0,"event":"win","amount":900}]
    {"transaction_id":"t1","product_id":"coins_1"} 6f7c2f6e-0000-4000-8000-123456789abc)");

constexpr const char* odd[] = {
    "",
    "-1",
    "-9223372036854775808",
    "9223372036854775807",
    "18446744073709551615",
    "1e308",
    "-0.0",
    "nan",
    "%00",
    "%FF%FE",
    "%ED%A0%80",
    "%01%02",
    "../../server.db",
    "..",
    "*",
    "'; DROP TABLE parts; --",
    "{",
    "[[",
    "null",
    "[null]",
    "[{}]",
    "[[[[]]]]",
    "{\"a\":",
    "\"",
    "%E6%B5%B7%E6%B5%B7",
    "{\"id\":{\"id\":[]}}",
    "[9223372036854775807]",
    "[{\"id\":9223372036854775807,\"event\":\"win\",\"amount\":9223372036854775807}]",
    "a b+c"};

const std::vector<std::string> zones = Words("121 1701 23 50111 51 700");

}  // namespace

std::string Repeated(std::string_view text, size_t times) {
  std::string all;
  while (times-- > 0) all += text;
  return all;
}

Stranger::Stranger(std::string url, uint64_t seed)
    : _random(seed), _calls(AllFeatures().Calls()), _name(seed), _client(std::move(url)) {
  SignIn();
}

Stranger::~Stranger() {
  for (int line : _silent) close(line);
}

void Stranger::Act() {
  if (!_line || OneIn(100)) SignIn();
  if (OneIn(30)) {
    LeaveLineSilent();
  } else if (OneIn(50)) {
    SendBytes();
  } else if (OneIn(100)) {
    Upload();
  } else {
    Call();
  }
}

std::string Stranger::Device() { return fmt::format("stranger {}{}", _name, OneIn(10) ? " elsewhere" : ""); }

void Stranger::SignIn() {
  _client.SignIn(Device() + (OneIn(2) ? "" : "&" + Fields()));
  _line.emplace(_client);
  _line->Hears("welcome", 1);
}

std::string Stranger::Value() {
  if (OneIn(5000)) return Repeated(AnyOf(odd), 1 + _random() % 200'000);
  if (OneIn(1000)) return "%";
  if (OneIn(50)) return Repeated("[", _random() % 600) + Repeated("]", _random() % 600);
  return OneIn(4) ? AnyOf(odd) : AnyOf(plain);
}

std::string Stranger::Fields() {
  std::string fields;
  for (const std::string& name : names) {
    const bool isZone = name == "game_zone_id" && !OneIn(5);
    if (!OneIn(5)) fields += fmt::format("{}={}&", name, isZone ? AnyOf(zones) : Value());
  }
  return fields;
}

void Stranger::Call() {
  std::string method, path, action;
  std::istringstream(AnyOf(_calls)) >> method >> path >> action;
  const bool isOfAGame = path.starts_with("game_sessions/") && !OneIn(10);
  for (size_t star; (star = path.find('*')) != path.npos;)
    path.replace(star, 1, isOfAGame ? "s" + AnyOf(zones) : Value().substr(0, 500));
  if (method == "subscribe" || method == "message") return Speak(method, path);
  if (path == "session" || path == "users") return SignIn();
  const std::string fields = Fields() + (action.empty() ? "" : "perform=" + action);
  if (path.starts_with('/')) {
    method == "GET" ? _client.Get(path) : _client.Post(path + "?" + fields.substr(0, 4000), Value());
  } else if (method == "GET") {
    _client.Get("/api/v2/" + path + "?" + fields.substr(0, 4000));
  } else {
    _client.Post("/api/v2/" + path, fields + "&_method=" + method);
  }
}

void Stranger::Speak(const std::string& kind, const std::string& path) {
  const std::string channel = path.substr(0, path.find('/')), action = path.substr(path.find('/') + 1);
  const Json room = OneIn(10) ? Json(Value()) : Json(std::stoi(AnyOf(zones)));
  const Json data = Json::Object({{"action", action}}), frame = Json::Object({{"command", kind}});
  for (const std::string& name : names) data.Set(name, Value().substr(0, 2000));
  if (OneIn(2)) data.Set("card_index", static_cast<int>(_random() % 3));
  if (OneIn(2)) data.Set("data", Json::Parse("[[0,0,0,0,0,0,0,1,0]]"));
  frame.Set("identifier", Json::Object({{"channel", channel}, {"room", room}}).Write());
  frame.Set("data", OneIn(10) ? Value() : data.Write());
  _line->socket->Send(OneIn(20) ? Value() : frame.Write());
  _line->Hears("what nobody says", 0);
}

void Stranger::SendBytes() {
  constexpr const char* starts[] = {
      "GET / HTTP/1.1\r\n\r\n",
      "no request\r\n\r\n",
      "POST /api/v2/x HTTP/1.1\r\n\r\n",
      "POST / HTTP/1.1\r\nContent-Length: 99999999999\r\n\r\n",
      "\x16\x03\x01\r\n\r\n",
      "GET /cable HTTP/1.1\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n\r\n"};
  _client.SendRaw(AnyOf(starts));
}

void Stranger::LeaveLineSilent() {
  for (int i = 0; i < 10; ++i) {
    _silent.push_back(OpenLine(_client.url));
    const std::string start = "POST /api/v2/session HTTP/1.1\r\nContent-Length: 15000000\r\n\r\n" +
                              Repeated("x", _random() % 100'000);
    send(_silent.back(), start.data(), _random() % start.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
  }
  for (; _silent.size() > mostSilentLines; _silent.pop_front()) close(_silent.front());
}

// Of which most never end.
void Stranger::Upload() {
  const std::string key = fmt::format("/storage/replays/6f7c2f6e-0000-4000-8000-{:012}/{}",
                                      _random() % 1'000'000, OneIn(2) ? "video.mp4" : "thumbnail.jpg");
  const std::string number = _client.Post(key + "/begin?", "").body.substr(0, 10);
  for (int part = 1; part < 3; ++part) {
    _client.Post(fmt::format("{}/part?part={}&upload={}", key, part, number),
                 std::string(_random() % 5'000'000, 'x'));
  }
  if (OneIn(2)) _client.Post(key + "/complete?parts=2&upload=" + number, "");
}

}  // namespace tidewheel::server
