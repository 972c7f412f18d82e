#pragma once

#include <boost/describe/class.hpp>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/json/json.h"

namespace tidewheel::server {

// The "id" of a player's profile.
using PlayerId = int64_t;
constexpr PlayerId nobody = 0;

// Of what a client sends, in bytes. Only films, pictures and records of play may be longer.
constexpr size_t longestText = 16 << 10;

// What a client asks for, on the web or on a channel; or a script, or the clock.
struct Call {
  std::string method;  // GET, POST, or what the field _method of a POST says: PUT, DELETE; see also Features
  std::string path;    // in the API: "game_sessions/s1/confirm"; elsewhere with a slash: "/cable"
  int version = 0;     // of the API
  Json fields;         // of the query or form, as texts; of a message or script, as they are
  std::string bytes;   // of a POST outside of the API that has a query: its body, which is no form then
  Json channel;        // that it came on: {"channel": "RoomChannel", "room": "23"}
  PlayerId player = nobody;
  double time = 0;  // when it came, in seconds since 1970
  Json farewell;    // why nobody calls any more: an event for who had a key that was taken back

  // A part of the path: 1 is the "s1" of "game_sessions/s1/confirm".
  std::string Part(size_t index) const;
  // These refuse the call when it lacks the field, or when that is no whole number.
  std::string Field(std::string_view name) const;
  int64_t Number(std::string_view name) const;
};
BOOST_DESCRIBE_STRUCT(Call, (), (method, path, version, fields, player, time))

// What a call gives. As a rule that is JSON, which becomes an answer by itself.
struct Answer {
  Answer(Json value = {}) : value(std::move(value)) {}
  static Answer Text(std::string text) { return Bytes(std::move(text), "text/plain; charset=utf-8"); }
  static Answer Page(std::string html) { return Bytes(std::move(html), "text/html; charset=utf-8"); }
  static Answer Bytes(std::string bytes, std::string type);
  static Answer File(std::string path, std::string type);  // refuses what is no file

  Json value;
  std::string bytes, type;  // in place of the value
  std::string file;         // its path, in place of the bytes
  std::string key;          // that the client shows from now on, in a cookie
  int status = 200;         // a refusal that has to be remembered isn't thrown
};

// Thrown when a client is told no. `events`, one or an array of them, go with that.
struct Refusal : std::runtime_error {
  Refusal(int status, const std::string& why, Json events = {})
      : std::runtime_error(why), status(status), events(std::move(events)) {}
  int status;
  Json events;
};

// From a web request. Doubled slashes count as one.
Call ReadCall(std::string_view method, std::string_view target, std::string_view body);

// Whether a script that says `on` means this path: its end is enough, and nothing means all.
bool IsOn(std::string_view path, std::string_view on);

}  // namespace tidewheel::server
