// The states that are played as free spins.
#include <algorithm>
#include <array>

#include "server/base/luck.h"
#include "server/slots/machine.h"
#include "server/slots/playhouse.h"

namespace tidewheel::server {
namespace {

// As the client's boards have them.
constexpr size_t sigilCount = 8, sigilPicks = 3, coinCount = 8, mostCoinPicks = 6;
// These are counts of open rows, not row numbers: the boards have highestIce + 1 = 10 rows, so the
// top one stays closed.
constexpr int lowestIce = 5, highestIce = 9;

}  // namespace

// Up to two spins that may pay on the middle row, then one that lands a beast three times.
Playhouse::Act Playhouse::Bonus() {
  auto turn = [this] {
    Columns columns = Turn(3, 4, false);
    for (auto& column : columns) {
      for (std::string& name : column) {
        // Leaves "A" to the beasts below, and takes out wilds because the middle row is compared
        // by plain equality. "A2" becomes "B2".
        if (name.starts_with('A') || name.starts_with('W')) name = "B" + name.substr(1);
      }
    }
    return columns;
  };
  Act act{Json::Object({{"layout", ToJson(turn())}, {"jackpot", _rules.jackpot.Copy()}})};
  for (int left = Between(1, 3); left > 0; --left) {
    Spin& spin = act.spins.emplace_back();
    Columns columns = turn();
    const int beast = Between(0, 2);
    if (left == 1) {
      const std::string name = "A" + std::to_string(beast + 1);
      for (auto& column : columns) column = {column[0], name + "_0", name + "_1", column[3]};
      const Json pick = Json::Array(), rest = Json::Array();
      // The first three sigils add to the spin's win. The other five are shown in "rest" and add
      // to `missed`, which is dropped.
      for (int64_t missed = 0; pick.Size() + rest.Size() < sigilCount;) {
        pick.Size() < sigilPicks ? pick.Append(DrawSigil(beast, spin.win))
                                 : rest.Append(DrawSigil(beast, missed));
      }
      spin.event.Set("progressive", Json::Object({{"pick", pick}, {"rest", rest}}));
    } else if (Happens(_random, 0.5)) {
      columns[1][1] = columns[2][1] = columns[0][1];
    }
    // The beast's spin gets here too, as its row 1 is the same on all reels; `left > 1` keeps its
    // win from the sigils from being overwritten.
    if (columns[0][1] == columns[1][1] && columns[1][1] == columns[2][1]) {
      spin.event.Set("lines", Json::Parse("[[[0,1],[1,1],[2,1]]]"));
      if (left > 1)
        spin.win = _rules.pays.at(columns[0][1]).at(0) * _rules.bonus_multiplier * Machine::TimesTheBet(0.01);
    }
    spin.event.Set("result", ToJson(columns));
    spin.event.Set("jackpot", _rules.jackpot.Copy());
  }
  return act;
}

Json Playhouse::DrawSigil(int beast, int64_t& win) {
  const std::string drawn = Draw(_rules.sigils);
  // "jackpot" means the meter of the landed beast, 0 being "lion"; "grand" is looked up under its
  // own name. Text that names no meter is read as a number: "5" is a credit of five bets.
  const Json meter =
      _rules.jackpot[drawn == "jackpot" ? std::array{"lion", "dragon", "wolf"}.at(beast) : drawn];
  const double ratio = meter.IsNone() ? FromJson<double>(drawn)
                                      : Between(FromJson<int>(meter["from"]), FromJson<int>(meter["to"]));
  win += Machine::TimesTheBet(ratio);
  return Json::Object({{"type", meter.IsNone() ? "credit" : "jackpot"}, {"win", ratio}});
}

// The ice gives way, and the elevator, which is wild, climbs and multiplies.
Playhouse::Act Playhouse::IceWall() {
  std::vector<int> line(5, lowestIce);
  int row = 0, multiplier = 2;
  auto stand = [&](const char* key, const Board& board) {
    return Json::Object({{key, ToJson(board.names)},
                         {"ice_line", ToJson(line)},
                         {"elevator_pos", row},
                         {"wild_multiplier", multiplier}});
  };
  Act act{stand("symbols", TurnBoard(highestIce + 1, true, {}))};
  while (std::ssize(act.spins) < _rules.wall_spins) {
    if (Happens(_random, 0.6)) {
      for (int& ice : line) ice = std::min(ice + Between(0, 2), highestIce);
    }
    // The elevator fills `row` and the row above it, and both must be under the ice: with 5 open
    // rows it stops at 3. The ice does not sink, so neither does the elevator. A climb of one or
    // two rows raises the multiplier by 1.
    const int reached = std::min(row + Between(0, 2), line[2] - 2);
    if (std::exchange(row, reached) < reached) ++multiplier;
    Board board = TurnBoard(highestIce + 1, true, {});
    for (int reel = 0; reel < 5; ++reel) board.open[reel] = {0, line[reel]};
    // Must come after the climb and before the wilds: the event shows the reels without the
    // elevator and gives its position apart, while Pay sees the "W2" cells.
    Spin& spin = act.spins.emplace_back(Spin{stand("result", board)});
    board.names[2][row] = board.names[2][row + 1] = "W2";
    spin.event.Set("lines", Json::Array());
    spin.win = Pay(board, spin.event["lines"], multiplier);
  }
  return act;
}

// Fire wilds gather in three rows over the reels. The boat "F" on the middle reel lets those of one row fall.
Playhouse::Act Playhouse::BayBattle() {
  std::vector<std::vector<int>> wilds(3);
  auto gather = [&](int count) {
    for (; count > 0; --count) {
      // `count` is the number of tries: a reel that already waits in the drawn row is not added
      // again.
      std::vector<int>& reels = wilds[Between(0, 2)];
      if (int reel = Between(0, 4); std::ranges::find(reels, reel) == reels.end()) reels.push_back(reel);
    }
    return ToJson(wilds);
  };
  Act act{Json::Object({{"symbols", ToJson(Turn(5, 6, true))}, {"fire_wilds", gather(5)}})};
  while (std::ssize(act.spins) < _rules.bay_spins) {
    Spin& spin = act.spins.emplace_back();
    Board board = TurnBoard(6, true, {0, 6});
    const int topRow = Between(0, 2);
    const bool drops = !wilds[topRow].empty() && Happens(_random, 0.7);
    if (drops) {
      // Drawn without tall symbols, since the boat's two cells could cut one in half. An "A" in a
      // single cell would be such a half too, so "A1" becomes "C1".
      board.names[2] = Turn(1, 6, false)[0];
      for (std::string& name : board.names[2]) {
        if (name.starts_with('A')) name[0] = 'C';
      }
      // Row 0 is the top one: it puts the boat on cells 4 and 5, row 2 on cells 0 and 1.
      board.names[2][4 - 2 * topRow] = "F_0";
      board.names[2][5 - 2 * topRow] = "F_1";
    }
    spin.event.Set("result", ToJson(board.names));
    if (drops) {
      const Json rows = Json::Array();
      // "result" was stored before the fall, so the event has the reels without these wilds, and
      // Pay still counts them. The row is emptied here, before gather(3) adds wilds for later
      // spins.
      for (int reel : std::exchange(wilds[topRow], {})) {
        const int row = Between(0, 5);
        board.names[reel][row] = "W2";
        rows.Append(row);
      }
      spin.event.Set("drop_wild", Json::Object({{"drop_row", topRow}, {"drop_pos", rows}}));
    }
    spin.event.Set("fire_wilds", gather(3));
    spin.event.Set("lines", Json::Array());
    spin.win = Pay(board, spin.event["lines"], _rules.bay_multiplier);
  }
  return act;
}

// A dragon is never the last pick of a stage: it grants one more.
Playhouse::Spin Playhouse::PickCoins(const Egg& egg) {
  Spin spin{Json::Object({{"multiplier_sequence", ToJson(egg.multipliers)}, {"result", Json::Array()}})};
  size_t reached = 0;
  for (int stage = 0; stage < 3; ++stage) {
    const Json pick = Json::Array(), rest = Json::Array();
    for (size_t left = egg.picks; left > 0; --left) {
      // There must be a further multiplier, and room for this dragon and the `left` coins: with 3
      // picks made and 2 coins left, 3 + 2 < 6 allows it and makes six.
      if (reached + 1 < egg.multipliers.size() && pick.Size() + left < mostCoinPicks &&
          Happens(_random, egg.dragons)) {
        pick.Append("D");
        ++reached;
      }
      const std::string ratio = Draw(_rules.coins);
      pick.Append(ratio);
      // The dragon comes before its coin, so with multipliers 1, 2 and 5 the coin after the first
      // dragon pays double. `reached` carries over from stage to stage.
      spin.win += Machine::TimesTheBet(FromJson<double>(ratio)) * egg.multipliers[reached];
    }
    while (pick.Size() + rest.Size() < coinCount)
      rest.Append(Happens(_random, egg.dragons) ? "D" : Draw(_rules.coins));
    spin.event["result"].Append(Json::Object({{"pick", pick}, {"rest", rest}}));
  }
  return spin;
}

}  // namespace tidewheel::server
