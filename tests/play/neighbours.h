#pragma once

#include <random>
#include <string>
#include <vector>

#include "tests/play/running_server.h"

namespace tidewheel::play {

// Players who need no game, and always want something of the guests: friendship, a talk, a place in the club.
// They do so at any moment, also while an answer is on its way to one of them.
class Neighbours {
 public:
  static constexpr const char* groupName = "Neighbours";

  // All of them are friends of all guests, and one has a group with those.
  Neighbours(const RunningServer& server, const std::vector<Json>& guests);

  void Bother(const Json& guest, std::mt19937_64& luck) const;

 private:
  void AcceptAll(const Json& guest) const;  // the friendships that he has asked for
  Json Ask(const Json& player, const std::string& call, const Json& fields = Json::Object()) const;

  const RunningServer& _server;
  std::vector<Json> _ids;
  std::string _group;
};

}  // namespace tidewheel::play
