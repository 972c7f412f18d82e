#pragma once

#include <boost/describe/class.hpp>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/json/json.h"

namespace tidewheel::server {

// What a client asks for.
struct Call {
  std::string method;  // GET, POST, or what the field _method of a POST says: PUT, DELETE
  std::string path;    // in the API: "game_sessions/s1/confirm"; elsewhere with a slash: "/cable"
  int version = 0;     // of the API
  Json fields;         // of the query or form, as texts
  double time = 0;     // when it came, in seconds since 1970

  // A part of the path: 1 is the "s1" of "game_sessions/s1/confirm".
  std::string Part(size_t index) const;
  // Refuses the call when it lacks the field.
  std::string Field(std::string_view name) const;
};
BOOST_DESCRIBE_STRUCT(Call, (), (method, path, version, fields, time))

// Thrown when a client is told no.
struct Refusal : std::runtime_error {
  Refusal(int status, const std::string& why) : std::runtime_error(why), status(status) {}
  int status;
};

// From a web request. Doubled slashes count as one.
Call ReadCall(std::string_view method, std::string_view target, std::string_view body);

// Whether a script that says `on` means this path: its end is enough, and nothing means all.
bool IsOn(std::string_view path, std::string_view on);

}  // namespace tidewheel::server
