/*
 * Deals whole bets for the game with several states, and holds the drawing and paying that those
 * states share. Deal picks an act, plays its visit to another state, if it has one, then the main
 * spin, and strings them together in playing order. TurnMain draws three boards, lets a feature
 * change them, sets scatters and then pays, so that the win is that of the boards as shown.
 */
#include "server/slots/playhouse.h"

#include <algorithm>
#include <array>
#include <set>

#include "server/base/casino.h"
#include "server/base/luck.h"
#include "server/slots/machine.h"

namespace tidewheel::server {
namespace {

// Rows above a line's lowest; it is laid at every height.
constexpr std::array<int, 5> lineShapes[] = {
    {0, 0, 0, 0, 0}, {0, 1, 2, 1, 0}, {2, 1, 0, 1, 2}, {0, 1, 0, 1, 0}, {1, 0, 1, 0, 1}};

// The upper machine hangs from the top: the lowest rows of its reels are those that it can gain.
constexpr int upperRows = 2;

std::string HouseName(int group) { return group == 0 ? "house_one" : "house_two"; }

// `next` is the state that it leads into, if any.
Json StateResult(const std::string& state, const Json& spin, int64_t win, int played, int left,
                 const std::string& next, const Json& layout) {
  // The spin has to be the first event: DealNest and MakeFirstResult read the reels from
  // events[0].
  const Json events = Json::Array({Event("spin", spin)});
  if (win) events.Append(Event("score"));
  if (!next.empty())
    events.Append(Event("switch_state", Json::Object({{"state", next}, {"layout", layout}})));
  if (!left) events.Append(Event("bet_finish"));
  return Json::Object(
      {{"win", win},
       {"bet_standard", Machine::standardBet},
       {"events", events},
       {"game", Json::Object({{"state", state}, {"freespins", left}, {"free_played", played}})}});
}

}  // namespace

Json Playhouse::Deal(std::string act) {
  if (act.empty()) act = Draw(_rules.acts);
  if (std::ranges::find(_rules.acts, act, &Weights::value_type::first) == _rules.acts.end()) {
    throw std::runtime_error("the playhouse has no act " + act);
  }
  const bool isNest = act == "dragon_nest";
  const Act visit = act == "bonus"        ? Bonus()
                    : act == "ice_wall"   ? IceWall()
                    : act == "bay_battle" ? BayBattle()
                                          : Act{Json::Object()};
  // The nest counts as one spin although its visit is empty: the main result then leaves the bet
  // open, and DealNest deals that spin once an egg is chosen. Plain bets and features have 0, so
  // their one result ends the bet.
  const int spins = isNest ? 1 : static_cast<int>(visit.spins.size());
  const Spin first = TurnMain(act, spins > 0);
  const Json run =
      Json::Array({StateResult("main", first.event, first.win, 0, spins, spins ? act : "", visit.layout)});
  if (isNest) run[0].Set("free_modes", "eggs");
  // With 8 spins the main result says 8 left and these say 7 down to 0. The last leads back to
  // "main" and brings the main spin's reels along as the layout.
  for (int played = 0; const Spin& spin : visit.spins) {
    const int left = spins - ++played;
    run.Append(
        StateResult(act, spin.event, spin.win, played, left, left ? "" : "main", first.event["result"]));
  }
  return Json::Object({{"run", run}});
}

Json Playhouse::DealNest(const std::string& egg, const Json& offer) {
  if (!_rules.eggs.contains(egg)) return {};
  const Spin spin = PickCoins(_rules.eggs.at(egg));
  const Json layout = offer["events"][0]["result"].Copy();
  return Json::Object(
      {{"run", Json::Array({StateResult("dragon_nest", spin.event, spin.win, 1, 0, "main", layout)})}});
}

// -- Luck and pay

int Playhouse::Between(int least, int most) { return std::uniform_int_distribution(least, most)(_random); }

std::string Playhouse::Draw(const Weights& weights) {
  int sum = 0;
  for (const auto& each : weights) sum += each.second;
  int left = Between(1, sum);
  // Weights 5, 3 and 2 with a draw of 7: 7 - 5 = 2, 2 - 3 = -1, so the second is taken. An entry
  // of weight 0 is never taken, and the weights must add up to at least 1.
  return std::ranges::find_if(weights, [&](const auto& each) { return (left -= each.second) <= 0; })->first;
}

Playhouse::Columns Playhouse::Turn(size_t reels, size_t rows, bool hasTall) {
  Columns columns(reels);
  for (auto& column : columns) {
    while (column.size() < rows) {
      const std::string name = Draw(_rules.symbols);
      // A tall symbol fills two cells, "_0" below "_1". With one cell left it is dropped and the
      // loop draws again, so the weights need a symbol that does not begin with "A".
      if (!hasTall || !name.starts_with('A')) {
        column.push_back(name);
      } else if (column.size() + 2 <= rows) {
        column.insert(column.end(), {name + "_0", name + "_1"});
      }
    }
  }
  return columns;
}

Playhouse::Board Playhouse::TurnBoard(size_t rows, bool hasTall, std::pair<int, int> open) {
  return {Turn(5, rows, hasTall), {5, open}};
}

int64_t Playhouse::Pay(const Board& board, const Json& lines, int64_t boost) const {
  int64_t win = 0;
  std::set<std::vector<Machine::Cell>> paid;
  for (int lowest = 0; lowest < std::ssize(board.names[0]); ++lowest) {
    for (const auto& shape : lineShapes) {
      std::vector<Machine::Cell> cells;
      std::string kind;
      int64_t times = 1;
      // Walks from the left and stops at the first closed row or other symbol. The row is checked
      // before the name is read, which keeps it inside the column. Two characters are compared, so
      // "A1_0" matches "A1_1"; leading wilds join the kind that follows.
      for (int reel = 0; reel < 5; ++reel) {
        const int row = lowest + shape[reel];
        if (row < board.open[reel].first || row >= board.open[reel].second) break;
        const std::string name = board.names[reel][row].substr(0, 2);
        if (!name.starts_with('W') && kind.empty()) kind = name;
        if (!name.starts_with('W') && name != kind) break;
        if (name == "W2") times = boost;
        cells.push_back({reel, row});
      }
      // Wilds alone pay as the first kind in the map's order.
      const auto pays = kind.empty() ? _rules.pays.begin() : _rules.pays.find(kind);
      if (cells.size() < 3 || pays == _rules.pays.end() || !paid.insert(cells).second) continue;
      // Entries 0, 1 and 2 are for 3, 4 and 5 cells. An entry of 50 with a boost of 2 pays 50 * 2
      // / 100, one standard bet; several "W2" on a line boost it just once.
      win += pays->second.at(cells.size() - 3) * times * Machine::standardBet / 100;
      lines.Append(ToJson(cells));
    }
  }
  return win;
}

// -- The main state

Playhouse::Spin Playhouse::TurnMain(const std::string& act, bool hasScatters) {
  std::vector<Board> boards{TurnBoard(5, false, {0, 3}), TurnBoard(5, false, {upperRows, 5}),
                            TurnBoard(1, false, {0, 1})};
  Spin spin;
  if (act == "copy_wild") spin.event.Set("feature", CopyWild(boards));
  if (act == "dragon_fire") spin.event.Set("feature", DragonFire(boards));
  if (act == "reels_battle") spin.event.Set("feature", ReelsBattle(boards));

  const Json scatters = Json::Array({Json::Array(), Json::Array()});
  for (int reel : {0, 2, 4}) {
    // Without a visit, only a plain bet gets scatters, on the first and third reels with a chance
    // of 0.2 each, so this loop cannot set three.
    if (!hasScatters && (act != "plain" || reel == 4 || !Happens(_random, 0.2))) continue;
    const int group = Between(0, 1), row = group * upperRows + Between(0, 2);
    boards[group].names[reel][row] = "S";
    scatters[group].Append(Json::Array({reel, row}));
  }
  if (hasScatters) spin.event.Set("scatters", scatters);

  spin.event.Set("result", Json::Array());
  spin.event.Set("lines", Json::Array());
  for (const Board& board : boards) {
    const Json lines = Json::Array();
    // The address tells the last board, the tower, from the others, so the loop must run over
    // references. The boost stays at 1, which makes "W2" an ordinary wild here.
    spin.win += Pay(board, lines) * (&board == &boards.back() ? _rules.tower_multiplier : 1);
    spin.event["result"].Append(ToJson(board.names));
    spin.event["lines"].Append(lines);
  }
  return spin;
}

Json Playhouse::CopyWild(std::vector<Board>& boards) {
  std::set<Machine::Cell> cells;
  // The set ignores repeated cells, so drawing goes on until there are `count` different ones.
  for (size_t count = Between(2, 4); cells.size() < count;) cells.insert({Between(0, 4), Between(0, 2)});
  const Json wilds = Json::Array();
  for (const Machine::Cell& cell : cells) {
    for (int group : {0, 1}) boards[group].names[cell[0]][cell[1] + group * upperRows] = "W3";
    wilds.Append(ToJson(cell));
  }
  return Json::Object({{"type", "copy_wild"}, {"from", HouseName(Between(0, 1))}, {"add_wild", wilds}});
}

Json Playhouse::DragonFire(std::vector<Board>& boards) {
  const Json rounds = Json::Array();
  // Two equal draws leave one round; different ones come in order from left to right.
  for (int reel : std::set{Between(0, 4), Between(2, 4)}) {
    const Json cells = Json::Array();
    for (int row = 0; row < 3; ++row) {
      for (int group : {0, 1}) boards[group].names[reel][row + group * upperRows] = "W2";
      cells.Append(Json::Array({reel, row}));
    }
    rounds.Append(Json::Array({cells, cells.Copy()}));
  }
  return Json::Object({{"type", "dragon_fire"}, {"add_wild", rounds}});
}

Json Playhouse::ReelsBattle(std::vector<Board>& boards) {
  const int victor = Between(0, 1);
  const Json extends = Json::Array(), wilds = Json::Array();
  for (int reel = 0; reel < 5; ++reel) {
    // `reel == 2` is 1 for the middle reel, so its border moves at least one row. If the upper
    // machine wins by 2, the lower keeps row 0 and the upper has rows 0 to 4; a move beyond
    // upperRows would leave the board.
    const int cells = Between(reel == 2, 2), upward = victor == 0 ? cells : -cells;
    boards[0].open[reel].second += upward;
    boards[1].open[reel].first += upward;
    extends.Append(cells);
    if (reel != 2 && !Happens(_random, 0.5)) continue;
    // Read after the border has moved, so that the wild can land in a gained row.
    const auto [lowest, end] = boards[victor].open[reel];
    const int row = Between(lowest, end - 1);
    boards[victor].names[reel][row] = "W1";
    wilds.Append(Json::Array({reel, row}));
  }
  return Json::Object(
      {{"type", "reels_battle"}, {"victor", HouseName(victor)}, {"extends", extends}, {"add_wild", wilds}});
}

}  // namespace tidewheel::server
