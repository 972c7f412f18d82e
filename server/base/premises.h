#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "server/base/features.h"
#include "server/base/ledger.h"
#include "server/line/cable.h"

namespace tidewheel::server {

// What Casino::data has, from this folder. Throws a JsonError that names the file.
Json ReadData(const std::string& folder);

// What lies behind the Casino of every player. Handlers don't see it.
class Premises {
 public:
  Premises(const std::string& content, const Folder& kept, uint64_t seed, Features features, Cable& cable);

  // Lets somebody act, and writes down what he has changed. When that throws, nothing has.
  Answer Act(PlayerId player, const std::function<Answer(Casino&)>& act);
  // The same for a part of that, whose failure must not be that of the whole: it is logged, and false.
  bool Try(std::string_view what, const std::function<void()>& act);
  Answer Run(const Call& call);
  // Sends what has been pushed in the acts that have succeeded.
  void Deliver();
  // Work that fails is logged. What the house does for all is tried again, for it may have failed over one of
  // them; a player's own isn't. Throws a Database::Failure when that can't be written down: then it is still
  // due.
  void RunDueTimers();

  Casino& For(PlayerId player);
  Json Deals(const std::string& game);
  bool Offers(const std::string& file) const;
  double Clock() const;
  void SetTime(double seconds);

  struct Letter {
    Json channel, events;
    PlayerId to;
    std::string part;  // of what is kept of him, to be forgotten when it has arrived; or none
  };

  const Json data;
  const Folder files;
  const Features features;
  Cable& cable;
  Ledger ledger;
  std::vector<Letter> outbox;
  std::string url;

 private:
  void ForgetHeard(PlayerId player, const std::string& part);

  std::string _content;
  std::map<std::string, Json> _deals;
  uint64_t _seed;
  std::map<PlayerId, Casino> _casinos;
  double _time = 0, _since = 0;
};

}  // namespace tidewheel::server
