#pragma once

#include <deque>
#include <optional>
#include <random>

#include "tests/server/client.h"

namespace tidewheel::server {

std::string Repeated(std::string_view text, size_t times);

// A player who sends whatever comes to his mind: every call that the server answers, with numbers, names and
// texts that may be right, another's or none at all; bytes that are no request; lines that say nothing.
class Stranger {
 public:
  // He keeps to a few accounts of his own.
  Stranger(std::string url, uint64_t seed);
  ~Stranger();

  void Act();

 private:
  bool OneIn(unsigned times) { return _random() % times == 0; }
  template <class List>
  auto AnyOf(const List& list) {
    return std::string(list[_random() % std::size(list)]);
  }
  std::string Device();
  std::string Value();
  std::string Fields();
  void SignIn();
  void Call();
  void Speak(const std::string& kind, const std::string& path);
  void SendBytes();
  void LeaveLineSilent();
  void Upload();

  std::mt19937_64 _random;
  const std::vector<std::string> _calls;
  const uint64_t _name;
  Client _client;
  std::optional<Listener> _line;
  std::deque<int> _silent;
};

}  // namespace tidewheel::server
