#include "server/baccarat/table.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>

#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/people.h"
#include "server/account/player.h"
#include "server/base/call.h"
#include "server/base/events.h"
#include "server/line/unheard.h"
#include "server/lobby/lobby.h"

namespace tidewheel::server {
namespace {

// Shared("baccarat/<zone>") has the phase as "status" and "end_at"; the "chips" on the table and those
// "before", each {"player", "seat", "side", "value"}; the "cards" on it; the "shoe", whose last card comes
// first; the "road"; and of the round under way its "result", the "steps" still to come, the "squeeze", and
// the places of its cards that are "open".

constexpr size_t longestRoad = 240, mostChipsOfOne = 200, deck = 52, decks = 8;

Json ChipsWhere(const Json& chips, const char* member, int64_t value) {
  const Json found = Json::Array();
  for (Json chip : chips) {
    if (chip[member].Integer() == value) found.Append(chip);
  }
  return found;
}

int64_t WorthOf(const Json& chips) {
  int64_t sum = 0;
  for (Json chip : chips) sum += chip["value"].Integer();
  return sum;
}

// [{"side": "tie", "values": {"100": 3}}]
Json Packed(const Json& chips) {
  const Json sides = Json::Array();
  for (Json chip : chips) {
    const std::string side = chip["side"].Text(), value = chip["value"].Text();
    if (FindBy(sides, "side", side).IsNone())
      sides.Append(Json::Object({{"side", side}, {"values", Json::Object()}}));
    const Json values = FindBy(sides, "side", side)["values"];
    Raise(values, value, 1);
  }
  return sides;
}

Json CardEvent(const char* type, const std::string& side, int slot) {
  return Event(type, Json::Object({{"side", side}, {"slot", slot}}));
}

// The event that begins a squeeze, as he gets it: he drags the cards, or he watches.
Json SqueezeFor(PlayerId player, const Json& squeeze) {
  const Json event = squeeze.Copy();
  event.Set("mode", squeeze["user_id"] == Json(player) ? 0 : 1);
  return event;
}

Json StateOf(Casino& casino, int64_t zone) { return casino.Shared("baccarat/" + std::to_string(zone)); }

// All others' games take them as they are.
void CheckFrames(const Json& frames) {
  constexpr size_t mostInASecond = 1000, numbers = 9;
  const auto read = FromJson<std::vector<std::vector<double>>>(frames);
  if (read.size() > mostInASecond ||
      std::ranges::any_of(read, [](const auto& frame) { return frame.size() != numbers; }))
    throw Refusal(400, "these are no frames");
}

// How the house's players squeeze a card that lies at `x`: a wait, a slow peep from below, and over.
Json GuestFrames(double x, int waits) {
  constexpr double halfWidth = 1.25, height = 3.5, radius = 0.3, whole = height + std::numbers::pi * radius;
  const Json frames = Json::Array();
  auto add = [&](double right, double up, double flipped) {
    frames.Append(Json::Array({0, x - halfWidth, -height / 2, x - halfWidth + right, up - height / 2, 0,
                               -whole * flipped, 2 * radius * flipped, 0}));
  };
  for (int i = 0; i < waits; ++i) add(0, 0, 0);
  for (int i = 1; i <= 60; ++i) add(0.5 * std::sin(i / 40.), 1.9 * std::sin(i / 40.), 0);
  for (int i = 1; i <= 20; ++i) add(0.5 * (1 - i / 20.), 1.9 + (whole - 1.9) * i / 20, i / 20.);
  return frames;
}

}  // namespace

BaccaratTable::BaccaratTable(Casino& casino, int64_t zone)
    : _casino(casino),
      _zone(zone),
      _room(casino, zone),
      _rules(casino.data["games"]["baccarat"]["table"]),
      _state(StateOf(casino, zone)) {}

void BaccaratTable::Open() {
  if (_state["status"].IsNone()) BeginBetting();
}

void BaccaratTable::GoOn() {
  if (_state["status"] == "betting") PlanRound();
  const Json steps = ListIn(_state, "steps");
  if (steps.Size()) {
    const Json step = steps[0];
    steps.RemoveAt(0);
    return Perform(step);
  }
  if (_state["status"] == "dealing") return Settle();
  _state.RemoveMember("status");
  if (!std::ranges::all_of(_room.Players(), [this](PlayerId each) { return IsOfTheHouse(_casino, each); }))
    BeginBetting();
}

void BaccaratTable::Wait(double seconds) { _casino.As(nobody).After(seconds, "baccarat/step", _zone); }

Json BaccaratTable::PhaseEvent() const {
  return Event("render_baccarat_match_status", Pick(_state, {"status", "end_at"}));
}

void BaccaratTable::SetPhase(const char* status, double seconds) {
  _state.Set("status", status);
  _state.Set("end_at", _casino.Now() + std::llround(seconds));
  Tell(PhaseEvent());
}

void BaccaratTable::BeginBetting() {
  const double seconds = _rules["betting_seconds"].Real();
  SetPhase("betting", seconds);
  Wait(seconds);
  for (Json id : _rules["guests"]) {
    _casino.Try("a guest can't come to the table", [&] {
      Casino& guest = _casino.As(id.Integer());
      Room room(guest, _zone);
      if (room.FreeSeats().size() > 1) room.Enter();
      if (room.FreeSeats().empty()) room.Leave();  // for a real player
      if (room.Has(guest.player)) {
        guest.After(std::uniform_real_distribution(0.1, 0.7)(guest.random) * seconds, "baccarat/guest",
                    _zone);
      }
    });
  }
}

// A game takes the chips of its player's seat for his own, and seats may have changed hands since the bets.
Json BaccaratTable::BetsBySeat() const {
  const int64_t seats = _room.Rules()["seats"].Size(), own = _room.SeatOf(_casino.player);
  const Json chips = ListIn(_state, "chips").Copy(), bets = Json::Array();
  for (Json chip : chips) {
    if (chip["player"].Integer() == _casino.player && own >= 0) {
      chip.Set("seat", own);
    } else if (chip["seat"].Integer() == own) {
      chip.Set("seat", (own + 1) % seats);
    }
  }
  for (int64_t seat = 0; seat < seats; ++seat) {
    const Json ofSeat = ChipsWhere(chips, "seat", seat);
    if (ofSeat.Size()) bets.Append(Json::Object({{"seat_index", seat}, {"bets", Packed(ofSeat)}}));
  }
  return bets;
}

// The phase comes behind the table: when betting begins, a game puts away what still lies there with cards.
void BaccaratTable::Describe(const Json& events) const {
  const Json values = ToJson(FindZone(_casino, std::to_string(_zone)).bets), bets = BetsBySeat();
  events.Append(
      Event("sync_baccarat_bet_config", Json::Object({{"max_bet", _rules["max_bet"]}, {"bets", values}})));
  events.Append(
      Event("sync_baccarat_game", Json::Object({{"bets", bets}, {"cards", ListIn(_state, "cards")}})));
  if (!_state["status"].IsNone()) events.Append(PhaseEvent());
  events.Append(Event("set_baccarat_road_data", Json::Object({{"data", ListIn(_state, "road")}})));
  if (!_state["squeeze"].IsNone()) events.Append(SqueezeFor(_casino.player, _state["squeeze"]));
}

int64_t BaccaratTable::SmallestBet() const {
  return std::ranges::min(FindZone(_casino, std::to_string(_zone)).bets);
}

void BaccaratTable::HelpOut() {
  const Json kept = _casino.Kept("baccarat"), today = _casino.Today();
  if (AmountOf(_casino, "chip") >= SmallestBet() || kept["given_on"] == today) return;
  GiveFirstMoneyAgain(_casino, "chip", _rules["first_chips"].Integer());
  kept.Set("given_on", today);
}

// Boxes can be exchanged, if he has enough of them.
Json BaccaratTable::LackOfChips() const {
  if (AmountOf(_casino, "box") > _casino.data["vip_hall"]["min_box"].Integer())
    return Event("render_no_enough_chip");
  return ErrorEvent(AmountOf(_casino, "chip") < SmallestBet() ? "table_chips_tomorrow" : "table_few_chips");
}

void BaccaratTable::Place(const Json& chips) {
  const int seat = _room.SeatOf(_casino.player);
  if (_state["status"] != "betting" || seat < 0) throw Refusal(422, "he can't bet now");
  const Json lying = ChipsWhere(_state["chips"], "player", _casino.player);
  const int64_t price = WorthOf(chips);
  if (WorthOf(lying) + price > _rules["max_bet"].Integer() || lying.Size() + chips.Size() > mostChipsOfOne) {
    throw Refusal(422, "that is over the table's limit", ErrorEvent("table_over_limit"));
  }
  if (!IsOfTheHouse(_casino, _casino.player)) {
    if (AmountOf(_casino, "chip") < price) {
      HelpOut();
      _casino.PushOn(_room.Channel(), BalanceEvent(_casino, "sync_balance_values"), _casino.player);
    }
    if (AmountOf(_casino, "chip") < price) throw Refusal(422, "not enough chips", LackOfChips());
    Add(_casino, "chip", "bets", -price);
  }
  for (Json chip : chips.Copy()) {
    chip.Set("player", _casino.player);
    chip.Set("seat", seat);
    ListIn(_state, "chips").Append(chip);
  }
}

void BaccaratTable::Bet(const std::string& side, int64_t value) {
  if (!IsBaccaratSide(side) ||
      std::ranges::count(FindZone(_casino, std::to_string(_zone)).bets, value) == 0) {
    throw Refusal(400, "there is no such bet");
  }
  Place(Json::Array({Json::Object({{"side", side}, {"value", value}})}));
  Tell(Event("render_bet", Json::Object({{"user_id", _casino.player},
                                         {"seat_index", _room.SeatOf(_casino.player)},
                                         {"bet_side", side},
                                         {"bet", value},
                                         {"chips", _state["chips"].Size()}})));
}

void BaccaratTable::BetPacked(const std::string& mode) {
  if (mode != "same" && mode != "double") throw Refusal(400, "there is no such mode: " + mode);
  const Json chips = ChipsWhere(_state[mode == "same" ? "before" : "chips"], "player", _casino.player);
  if (!chips.Size())
    throw Refusal(422, "he has no such bets",
                  ErrorEvent("table_no_bet_to_" + std::string(mode == "same" ? "repeat" : "double")));
  Place(chips);
  Tell(Event("render_packed_bets", Json::Object({{"user_id", _casino.player},
                                                 {"seat_index", _room.SeatOf(_casino.player)},
                                                 {"bets", Packed(chips)},
                                                 {"chips", _state["chips"].Size()}})));
}

void BaccaratTable::BetAsGuest() {
  if (_state["status"] != "betting" || _room.SeatOf(_casino.player) < 0) return;
  const std::vector<int64_t> values = FindZone(_casino, std::to_string(_zone)).bets;
  auto& random = _casino.random;
  const char* hand = random() % 2 ? "player" : "banker";
  for (auto left = 1 + random() % 3; left > 0; --left)
    Bet(hand, values[random() % ((values.size() + 1) / 2)]);
  if (random() % 3 == 0) Bet(std::array{"tie", "player_pair", "banker_pair"}[random() % 3], values.front());
}

void BaccaratTable::Stack(const Json& cards) const {
  Shuffle();
  for (size_t left = cards.Size(); left > 0; --left) ListIn(_state, "shoe").Append(cards[left - 1].Integer());
}

// A new shoe, once the last deck of the old one is reached: what is left there never tells what comes.
void BaccaratTable::Shuffle() const {
  if (ListIn(_state, "shoe").Size() > deck) return;
  std::vector<int> cards;
  for (int i = 0; i < static_cast<int>(decks * deck); ++i) cards.push_back((i % 13 + 1) * 10 + i % 4);
  std::ranges::shuffle(cards, _casino.random);
  _state.Set("shoe", ToJson(cards));
}

int BaccaratTable::Draw() {
  const Json shoe = _state["shoe"], card = shoe[shoe.Size() - 1];
  shoe.RemoveAt(shoe.Size() - 1);
  return FromJson<int>(card);
}

// Each step is one message, and the next waits for as long as the games need to show it.
void BaccaratTable::Plan(const Json& events, double seconds) {
  ListIn(_state, "steps").Append(Json::Object({{"events", EventList(events)}, {"seconds", seconds}}));
}

void BaccaratTable::PlanRound() {
  Shuffle();
  const Coup coup = Coup::Deal([this] { return Draw(); });
  const std::pair<std::string, std::vector<int>> hands[] = {{"player", coup.player}, {"banker", coup.banker}};
  auto deal = [this](const auto& hand, int slot) {
    const Json event = CardEvent("render_deal_card", hand.first, slot);
    event.Set("card", hand.second[slot]);
    Plan(event, 1);
  };
  for (int slot : {0, 1}) {
    for (const auto& hand : hands) deal(hand, slot);
  }
  for (const auto& hand : hands) PlanShowing(hand.first, {0, 1});
  for (const auto& hand : hands) {
    if (hand.second.size() < 3) continue;
    deal(hand, 2);
    PlanShowing(hand.first, {2});
  }
  Plan(Event("render_winners", Json::Object({{"sides", coup.Result()}})), 2);
  _state.Set("result", coup.Result());
  SetPhase("dealing", SecondsPlanned());
}

double BaccaratTable::SecondsPlanned() const {
  double seconds = 0;
  for (Json step : _state["steps"]) seconds += step["seconds"].Real();
  return seconds;
}

PlayerId BaccaratTable::HighestBettor(const std::string& side) const {
  std::map<PlayerId, int64_t> stakes{{nobody, 0}};
  for (Json chip : _state["chips"]) {
    const PlayerId player = chip["player"].Integer();
    if (chip["side"].Text() == side && _room.Has(player)) stakes[player] += chip["value"].Integer();
  }
  return std::ranges::max_element(stakes, {}, [](const auto& stake) { return stake.second; })->first;
}

void BaccaratTable::PlanShowing(const std::string& side, const std::vector<int>& slots) {
  const Json events = Json::Array();
  const PlayerId squeezer = HighestBettor(side);
  if (squeezer != nobody && !_rules["squeeze_seconds"].IsNone()) {
    const double cards = static_cast<double>(slots.size());
    Plan(Event("start_squeeze_card",
               Json::Object({{"side", side}, {"hand", slots.size() == 1 ? 1 : 0}, {"user_id", squeezer}})),
         IsOfTheHouse(_casino, squeezer) ? 1.8 + 1.4 * cards
                                         : _rules["squeeze_seconds"].Real() * (cards + 1) / 3);
    events.Append(Event("end_squeeze_card"));
  }
  for (int slot : slots) events.Append(CardEvent("render_flip_card", side, slot));
  Plan(events, 0.8);
}

void BaccaratTable::Perform(const Json& step) {
  Wait(step["seconds"].Real());
  _state.RemoveMember("squeeze");
  if (const Json first = step["events"][0]; first["type"] == "start_squeeze_card") {
    return _room.Has(first["user_id"].Integer()) ? BeginSqueeze(first) : GoOnIn(0);
  }
  for (Json event : step["events"]) {
    if (event["type"] == "render_deal_card")
      ListIn(_state, "cards").Append(Pick(event, {"side", "slot", "card"}));
    for (Json card : _state["cards"]) {
      if (card["side"] == event["side"] && card["slot"] == event["slot"])
        card.Set("is_flipped", event["type"] == "render_flip_card");
    }
  }
  Tell(step["events"]);
}

void BaccaratTable::BeginSqueeze(const Json& event) {
  const PlayerId squeezer = event["user_id"].Integer();
  _state.Set("squeeze", event);
  _state.Set("open", Json::Array());
  for (PlayerId player : _room.Players()) _casino.PushOn(_room.Channel(), SqueezeFor(player, event), player);
  if (!IsOfTheHouse(_casino, squeezer)) return;
  BaccaratTable guest(_casino.As(squeezer), _zone);
  if (event["hand"] == 1) return guest.Squeeze(0, GuestFrames(0, 0));
  guest.Squeeze(0, GuestFrames(-2, 0));
  guest.Squeeze(1, GuestFrames(2, 80));
}

void BaccaratTable::Squeeze(const Json& cardIndex, const Json& frames) {
  if (_state["squeeze"]["user_id"] != Json(_casino.player)) return;
  if (cardIndex != 0 && cardIndex != 1) throw Refusal(400, "there is no such card");
  CheckFrames(frames);
  _casino.Relay(_room.Channel(),
                Event("squeeze", Json::Object({{"card_index", cardIndex}, {"data", frames}})));
  if (!IsOfTheHouse(_casino, _casino.player) && frames.Size())
    NoteSqueezed(cardIndex, frames[frames.Size() - 1]);
}

// Once a card flips, nothing holds it. When all do, nobody waits any longer for the rest of the time.
void BaccaratTable::NoteSqueezed(const Json& cardIndex, const Json& lastFrame) {
  constexpr size_t lift = 7;  // of the card over the table; only a flip has it
  const Json open = ListIn(_state, "open");
  const size_t cards = _state["squeeze"]["hand"] == 1 ? 1 : 2;
  if (open.Size() == cards) return;
  open.RemoveElement(cardIndex);
  if (FromJson<double>(lastFrame[lift]) > 0) open.Append(cardIndex);
  if (open.Size() == cards) GoOnIn(1);
}

void BaccaratTable::EndSqueezeOfWhoIsGone() {
  const Json squeeze = _state["squeeze"];
  if (!squeeze.IsNone() && !_room.Has(squeeze["user_id"].Integer())) GoOnIn(0);
}

// With the round's next step, sooner than planned.
void BaccaratTable::GoOnIn(double seconds) {
  Wait(seconds);
  SetPhase("dealing", seconds + SecondsPlanned());
}

// Who has left is paid as well.
void BaccaratTable::PayWin(PlayerId player, int64_t win) {
  Casino& winner = _casino.As(player);
  if (!_room.Has(player)) return PayWhoIsAway(winner, "chip", win);
  Add(winner, "chip", "wins", win);
  _casino.PushOn(_room.Channel(), BalanceEvent(winner, "sync_balance_values"), player);
}

void BaccaratTable::Settle() {
  const int result = FromJson<int>(_state["result"]);
  std::map<PlayerId, int64_t> wins;
  for (Json chip : _state["chips"])
    wins[chip["player"].Integer()] += Payout(result, chip["side"].Text(), chip["value"].Integer());
  const Json bonus = Json::Array();
  for (auto [player, win] : wins) {
    if (win == 0) continue;
    bonus.Append(Json::Object({{"user_id", player}, {"seat_index", _room.SeatOf(player)}, {"win", win}}));
    if (IsOfTheHouse(_casino, player)) continue;
    _casino.Try("can't pay a win at the table", [&, player = player, win = win] { PayWin(player, win); });
  }
  _state = StateOf(_casino, _zone);  // anew, for a try may have failed
  const Json before = ListIn(_state, "chips");
  for (Json chip : ListIn(_state, "before")) {  // who sits out a round can still repeat his last bet
    const PlayerId player = chip["player"].Integer();
    if (_room.Has(player) && !wins.contains(player)) before.Append(chip);
  }
  _state.Set("before", before);
  _state.Set("chips", Json::Array());
  _state.Set("cards", Json::Array());
  const Json road = ListIn(_state, "road");
  if (road.Size() == 2 * longestRoad) KeepLast(road, longestRoad);
  road.Append(result);
  SetPhase("settling", 4);
  Tell(Json::Array(
      {Event("add_baccarat_road_data", Json::Object({{"data", result}, {"results", road.Size()}})),
       Event("render_settle_accounts", Json::Object({{"bonus", bonus}}))}));
  Wait(4);
}

}  // namespace tidewheel::server
