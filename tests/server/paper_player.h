#pragma once

#include <deque>
#include <map>
#include <random>

#include "tests/server/client.h"

namespace tidewheel::server {

// What somebody has.
struct Purse {
  std::map<std::string, int64_t> balance;
  int64_t level = 0, exp = 0;

  void Add(const Json& amounts, int sign = 1);
  // At most one level up, which brings an award.
  void AddExp(int64_t gain, const std::map<int64_t, Json>& levels);
  friend bool operator==(const Purse&, const Purse&) = default;
  friend void PrintTo(const Purse& purse, std::ostream* out);
};

// Plays a machine by the rules of the game's client, on paper. The server hears of each result later, maybe
// more than once, maybe only when the player comes back. `_real` is what he would have if no call were ever
// lost: all that was written down, and what is known to be sold.
class PaperPlayer {
 public:
  PaperPlayer(std::string url, std::string zone, uint64_t seed)
      : _client(std::move(url)), _zone(std::move(zone)), _random(seed) {}

  // Thrown by all that follows, in the midst of it, while `isMortal`.
  struct Killed {};
  bool isMortal = true;

  // Begins where the last game has ended, however it has, and plays an interrupted bet to its end.
  void Start();
  void PlayBet();
  // Between two bets: what the player sees, what the server has kept, and what is right.
  void Compare();

  std::map<std::string, int> seen;  // how often something has happened

 private:
  void MayDie(unsigned oneIn = 40);
  bool OneIn(unsigned times) { return _random() % times == 0; }
  // Sends again until there is an answer.
  Json Ask(const std::string& path, const std::string& fields);

  void Greet(const Json& events);
  void Enter();
  void PlayDue();
  void Spin(int64_t price);
  void Sell();
  void FinishBet();
  void BuyDraw();
  bool BuyPlay(const std::string& offer);
  void Confirm();
  void ConfirmAll();

  Client _client;
  std::string _zone;
  std::mt19937_64 _random;

  // Written down: stays when the game ends.
  Json _pending = Json::Array();

  // The account beside the game.
  Json _id;
  Purse _real;
  std::map<int64_t, int64_t> _wins;  // by the ids of the results
  Json _price;                       // of the play that was asked for last
  int64_t _sold = 0;                 // the last result after which play was sold

  // The memory of the game.
  Purse _purse;
  std::map<int64_t, Json> _levels;
  std::string _session;
  std::vector<int64_t> _bets;
  Json _last;
  std::deque<Json> _queue;
  int64_t _bet = 0, _win = 0;
};

}  // namespace tidewheel::server
