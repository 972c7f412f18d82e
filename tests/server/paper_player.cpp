/*
 * Plays bets against a server over HTTP, where an answer may be lost and the player may be cut off
 * at many points. `Start` comes first, then `PlayBet` as often as one likes; after `Killed` it has
 * to be `Start` again, which builds the game's memory anew. Results arrive in batches in `_queue`,
 * go to `_pending` when they are played, and leave it once the server has answered for them.
 * `_purse` and `_real` are kept by separate sums, so that a booking made twice or not at all shows
 * as a difference.
 */
#include "tests/server/paper_player.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/json/record.h"

namespace tidewheel::server {
namespace {

// Gives an empty value when there is none; callers test for it or read on from it, and a missing
// number then counts as 0.
Json FindEvent(const Json& events, const std::string& type) {
  for (Json event : events) {
    if (event["type"].Text() == type) return event;
  }
  return {};
}

int64_t FreeSpins(const Json& result) { return FromJson<int64_t>(result["game"]["freespins"]); }
bool IsBought(const Json& result) { return result["paid_re_spin"] == true || result["paid_re_free"] == true; }
Json Coins(int64_t amount) { return Json::Object({{"coin", amount}}); }

// The counters that the client shows, and the events that it waits for.
void CheckFreeSpins(const Json& before, const Json& result) {
  const Json events = result["events"], game = result["game"];
  const bool isFree = FreeSpins(before) > 0;
  const Json won = FindEvent(events, isFree ? "more_freespin" : "freespin_begin")["times"];
  // Of 3 free spins, one that wins 5 more leaves 3 - 1 + 5 = 7; a paid spin takes none away.
  const int64_t left = FreeSpins(before) - isFree + FromJson<int64_t>(won);
  EXPECT_EQ(FreeSpins(result), left);
  EXPECT_EQ(game["free_played"].Integer(), isFree ? before["game"]["free_played"].Integer() + 1 : 0);
  EXPECT_EQ(!FindEvent(events, "freespin_end").IsNone(), isFree && !left);
  EXPECT_EQ(events[events.Size() - 1]["type"].Text() == "bet_finish", !left);
}

}  // namespace

void Purse::Add(const Json& amounts, int sign) {
  // A currency is entered even with an amount of 0, and a purse with such an entry doesn't equal
  // one without it.
  for (auto [name, amount] : amounts.Members()) balance[std::string(name)] += sign * amount.Integer();
}

void Purse::AddExp(int64_t gain, const std::map<int64_t, Json>& levels) {
  const int64_t needed = levels.at(level)["level_up_exp"].Integer();
  // A small bet still brings a ten-thousandth of the level: where 5'000'000 are needed, a bet of
  // 100 counts as 500. What is left over stays in `exp`, even if it would do for a further level.
  exp += std::max(gain, needed / 10'000);
  if (needed == 0 || exp < needed) return;  // the last level leads nowhere
  exp -= needed;
  const Json reached = levels.at(++level);
  Add(Json::Object({{"coin", reached["coin"]}, {"gem", reached["gem"]}}));
}

void PrintTo(const Purse& purse, std::ostream* out) {
  *out << ToJson(purse.balance) << ", level " << purse.level << " and " << purse.exp;
}

void PaperPlayer::MayDie(unsigned oneIn) {
  if (!isMortal || !OneIn(oneIn)) return;
  ++seen["death"];
  throw Killed();
}

Json PaperPlayer::Ask(const std::string& path, const std::string& fields) {
  while (true) {
    const WebResponse answer =
        fields.empty() ? _client.Get("/api/v2/" + path) : _client.Post("/api/v2/" + path, fields);
    // He is cut off after the request has gone out, so the server may have done what he never
    // hears of. Status 0 stands for a lost answer, and the same call is sent again.
    MayDie();
    if (answer.status == 0) continue;
    EXPECT_EQ(answer.status, 200) << path << ' ' << fields << '\n' << answer.body;
    Json content = Json::Parse(answer.body);
    return content["_data"].IsNone() ? content : Client::Decrypt(answer);
  }
}

void PaperPlayer::Start() {
  const std::string pending =
      _pending.Size() ? Json::Object({{"session_id", _session}, {"confirm_infos", _pending}}).Write() : "";
  const bool isStillThere = !_session.empty() && OneIn(3);
  Greet(isStillThere ? Ask("game_sessions/" + _session + "/perform",
                           "_method=PUT&perform=leave&pending_confirm_infos=" + pending)["events"]
                     : Ask("session", "device_id=a%20phone&pending_confirm_infos=" + pending)["events"]);
  // `Enter` checks the purse that `Greet` has just filled. An interrupted bet is played out before
  // `Compare`, because `_win` is missing from `_purse` until then.
  Enter();
  PlayDue();
  Compare();
}

void PaperPlayer::Greet(const Json& events) {
  if (_pending.Size()) EXPECT_FALSE(FindEvent(events, "clear_pending_confirm_infos").IsNone());
  _pending = Json::Array();

  const Json level = FindEvent(events, "sync_level_values");
  _purse = {.level = level["level"].Integer(), .exp = level["exp"].Integer()};
  int64_t number = _purse.level;
  for (Json each : level["level_config"]) _levels[number++] = each;
  if (const Json profile = FindEvent(events, "sync_self_profile"); !profile.IsNone()) _id = profile["id"];
  Json balance = FindEvent(events, "sync_balance_values");
  // Otherwise `Purse::Add` would take the type for a currency.
  balance.RemoveMember("type");
  _purse.Add(balance);
  // Only the first balance is taken over; after that, `_real` follows from the player's own sums.
  if (_real.balance.empty()) _real = _purse;
}

void PaperPlayer::Enter() {
  const Json entered = Ask("game_sessions/enter", "game_zone_id=" + _zone + "&user_uuid=a1");
  const Json confirmed = FindEvent(entered["events"], "last_confirmed");
  _session = FindEvent(entered["events"], "set_game_session_id")["id"].Text();
  _bets = FromJson<std::vector<int64_t>>(FindEvent(entered["events"], "initialize_bet")["bets"]);
  _last = confirmed["data"];
  if (!_wins.empty()) EXPECT_EQ(_last["id"], _wins.rbegin()->first);
  _win = confirmed["pending_win"].Integer();
  _bet = FromJson<int64_t>(confirmed["force_bet_amount"]);
  _queue = FromJson<std::deque<Json>>(entered["batch"]);

  // The sale went through, but he was cut off before `Sell`, so it is booked now. `_sold` keeps a
  // sale that is already booked from being booked again.
  if (IsBought(_last) && _sold != _last["id"].Integer()) {
    ++seen["play sold without an answer"];
    Sell();
  }
  Purse expected = _real;
  expected.Add(Coins(-_win));
  EXPECT_EQ(_purse, expected);
}

void PaperPlayer::PlayBet() {
  ++seen["bet"];
  _bet = _bets[_random() % 3];
  _win = 0;
  Spin(_bet);
  PlayDue();
  if (OneIn(5)) Compare();
}

void PaperPlayer::PlayDue() {
  while (IsBought(_last) || FreeSpins(_last)) Spin(IsBought(_last) ? _bet : 0);
}

void PaperPlayer::Spin(int64_t price) {
  _purse.Add(Coins(-price));
  // Cut off here, he has written nothing down, and `_real` hasn't paid the price either.
  MayDie();
  while (_queue.empty()) Confirm();
  const Json before = std::exchange(_last, _queue.front());
  _queue.pop_front();
  CheckFreeSpins(before, _last);
  const bool isFree = FreeSpins(before) > 0;
  if (isFree) ++seen["free spin"];

  // Results are given for a bet of a million: a win of 3'000'000 is 3'000 at a bet of 1'000.
  const int64_t win = std::llround(static_cast<double>(_bet) * _last["win"].Real() / 1e6);
  _win += win;
  // This and the sums on `_real` belong together, with no `MayDie` between them, since what is in
  // `_pending` will still reach the server.
  _pending.Append(Json::Object({{"id", _last["id"]}, {"bet", _bet}}));
  _wins[_last["id"].Integer()] = win;
  _real.Add(Coins(win - price));
  if (!isFree) _real.AddExp(_bet, _levels);
  MayDie();

  if (OneIn(2)) Confirm();
  if (!isFree) _purse.AddExp(_bet, _levels);
  if (!FindEvent(_last["events"], "bet_finish").IsNone()) FinishBet();
}

void PaperPlayer::FinishBet() {
  auto isOffered = [this](const char* what) { return !_last[what].IsNone() && OneIn(2); };
  if (isOffered("double_win_offer")) BuyDraw();
  // With play bought, the bet goes on, so `_win` is kept and paid out when that play is over.
  if (isOffered("re_free_offer") && BuyPlay("re_free")) return;
  if (isOffered("re_spin_offer") && BuyPlay("re_spin")) return;
  _purse.Add(Coins(_win));
}

// Without an answer, nobody can know what he has won: so he asks until there is one.
void PaperPlayer::BuyDraw() {
  ConfirmAll();
  const Json price = FindEvent(Ask("double_win?bet=1&win=1", "")["events"], "set_double_win_cost")["cost"][0];
  const bool wasMortal = std::exchange(isMortal, false);
  const Json prize = Ask("double_win", "chosen_cost=" + price.Write())["prize"];
  isMortal = wasMortal;
  ++seen[prize.Size() ? "draw won" : "draw lost"];
  _purse.Add(price["cost"], -1);
  _win += FromJson<int64_t>(prize["coin"]);
  _real.Add(price["cost"], -1);
  _real.Add(prize);
}

bool PaperPlayer::BuyPlay(const std::string& offer) {
  ConfirmAll();
  const Json price = Ask(offer + "?bet=1", "")[0];
  _price = price["cost"];
  while (true) {
    _purse.Add(_price, -1);
    const WebResponse answer =
        _client.Post("/api/v2/" + offer, "id=" + _session + "&chosen_cost=" + price.Write());
    MayDie(8);
    if (answer.status) {
      EXPECT_EQ(answer.status, 200) << answer.body;
      const Json bought = Client::Decrypt(answer);
      _last = FindEvent(bought["events"], "result")["data"];
      _queue = FromJson<std::deque<Json>>(bought["batch"]);
      ++seen[offer];
      Sell();
      return true;
    }
    // He can't know whether it was sold, so he takes the price back and either asks again or gives
    // up.
    _purse.Add(_price);
    if (OneIn(2)) break;
  }
  ++seen["given up"];
  return false;
}

void PaperPlayer::Sell() {
  _sold = _last["id"].Integer();
  _real.Add(_price, -1);
}

void PaperPlayer::Confirm() {
  if (!_pending.Size()) throw std::runtime_error("the server has let the player run out of results");
  const int64_t newest = (_queue.empty() ? _last : _queue.back())["id"].Integer();
  const WebResponse answer = _client.Post(
      "/api/v2/game_sessions/" + _session + "/confirm",
      "_method=PUT&feature=&max_cache_id=" + std::to_string(newest) + "&confirm_infos=" + _pending.Write());
  // Cut off here, he keeps `_pending` although the server may have booked it, and sends it again
  // at the next `Start`. Without an answer it stays as well.
  MayDie();
  if (!answer.status) return;
  EXPECT_EQ(answer.status, 200) << answer.body;
  const Json opened = Client::Decrypt(answer), details = opened["account_change"]["details"];
  for (size_t i = 0; i < _pending.Size(); ++i) {
    EXPECT_EQ(details[i]["win"], _wins.at(_pending[i]["id"].Integer())) << _pending[i];
  }
  _pending = Json::Array();
  for (Json result : opened["batch"]) {
    EXPECT_GT(result["id"].Integer(), newest);
    _queue.push_back(result);
  }
}

void PaperPlayer::ConfirmAll() {
  while (_pending.Size()) Confirm();
}

void PaperPlayer::Compare() {
  ConfirmAll();
  ++seen["comparison"];
  const Json asked = Json::Object({{"kept", "player"}, {"player", _id}});
  const Json kept = Json::Parse(_client.Post("/script", asked.Write()).body)["kept"];
  Purse servers{.level = kept["level"]["level"].Integer(), .exp = kept["level"]["exp"].Integer()};
  servers.Add(kept["balance"]);
  EXPECT_EQ(_purse, _real);
  EXPECT_EQ(servers, _real);
}

}  // namespace tidewheel::server
