/*
 * Plays a slot machine by the rules of its game. Turn makes a whole spin from TryTurn, which fills
 * the columns from the strips, lets Pay find the lines that win and, with round multipliers, drops
 * these symbols and fills up again until nothing wins. A spin whose columns get too long is thrown
 * away and tried anew. Wins are integers at the standard bet. The machine itself doesn't change,
 * so all randomness comes from the caller's generator.
 */
#include "server/slots/machine.h"

#include <algorithm>
#include <iterator>
#include <sstream>
#include <utility>

#include "server/base/luck.h"

namespace tidewheel::server {

Machine::Machine(const Json& rules) : _rules(FromJson<Rules>(rules)) {
  for (const std::string& strip : _rules.strips) {
    std::istringstream symbols(strip);
    _strips.emplace_back(std::istream_iterator<std::string>(symbols), std::istream_iterator<std::string>());
  }
}

Machine::Spin Machine::Turn(std::mt19937_64& random, bool isFree) const {
  for (int tries = 0; tries < 100; ++tries) {
    std::optional<Spin> spin = TryTurn(random, isFree ? _rules.free_multiplier : 1);
    if (!spin) continue;
    if (!isFree && _rules.wheels.chance > 0 && Happens(random, _rules.wheels.chance)) {
      spin->wheels = TurnWheels(random);
      spin->win += spin->wheels->Win();
    }
    return *spin;
  }
  throw std::runtime_error("the wins of this machine never stop falling");
}

std::optional<Machine::Spin> Machine::TryTurn(std::mt19937_64& random, int64_t multiplier) const {
  Spin spin;
  spin.result.resize(_strips.size());
  Columns seen(_strips.size());
  std::vector<size_t> stops;
  for (const auto& strip : _strips) stops.push_back(random() % strip.size());

  while (true) {
    for (size_t reel = 0; reel < seen.size(); ++reel) {
      // The lowest symbol is first, so erasing the emptied cells lets those above fall, and new
      // ones are added on top. Each stop runs on around its strip: from 28 on a strip of 30, three
      // rows show 28, 29 and 0, and the next to fall is 1.
      std::erase(seen[reel], "");
      while (seen[reel].size() < _rules.rows) {
        seen[reel].push_back(_strips[reel][stops[reel]++ % _strips[reel].size()]);
        spin.result[reel].push_back(seen[reel].back());
      }
      if (!spin.rounds.empty() && spin.result[reel].size() > _rules.longest_column) return {};
    }
    const int64_t win = Pay(seen, spin.lines) * multiplier;
    if (win == 0 || _rules.round_multipliers.empty()) {
      spin.win += win;
      break;
    }
    // With multipliers 1, 2, 3 and 5, the sixth round still pays five times.
    const int64_t times =
        _rules.round_multipliers[std::min(spin.rounds.size(), _rules.round_multipliers.size() - 1)];
    spin.win += win * times;
    // Cells are only emptied here, not erased, as lines may share them and their rows must hold
    // until all are marked.
    for (const auto& line : spin.lines) {
      for (const Cell& cell : line) seen[cell[0]][cell[1]].clear();
    }
    spin.rounds.push_back({static_cast<double>(win * times) / standardBet, std::exchange(spin.lines, {})});
  }

  for (int reel = 0; reel < std::ssize(seen); ++reel) {
    for (int row = 0; row < std::ssize(seen[reel]); ++row) {
      if (seen[reel][row] == _rules.scatter) spin.scatters.push_back({reel, row});
    }
  }
  // More scatters than the list knows count as its last entry: with 0, 0, 0, 10, four bring 10.
  spin.freeSpins = _rules.free_spins.at(std::min(spin.scatters.size(), _rules.free_spins.size() - 1));
  if (spin.freeSpins && !_rules.round_multipliers.empty()) spin.lines = {spin.scatters};
  return spin;
}

Machine::Wheels Machine::TurnWheels(std::mt19937_64& random) const {
  constexpr int count = 3, items = 8;
  Wheels wheels;
  size_t rows = 0;
  // Indexes 2, 0 and 7 climb 3 + 1 + 8 = 12 steps, to reward 11. Three steps are the least and 24
  // the most, so the ladder needs 24 entries.
  for (int i = 0; i < count; ++i) rows += wheels.result.emplace_back(random() % items) + 1;
  wheels.reward_index = rows - 1;
  for (double times : _rules.wheels.ladder) wheels.paytable.push_back(TimesTheBet(times));
  return wheels;
}

int64_t Machine::Pay(const Columns& seen, Lines& lines) const {
  int64_t win = 0;
  for (const std::string& rows : _rules.lines) {
    std::vector<Cell> cells;
    const std::string& first = seen[0].at(rows[0] - '0');
    for (size_t reel = 0; reel < rows.size(); ++reel) {
      const int row = rows[reel] - '0';
      const std::string& symbol = seen[reel].at(row);
      if (symbol != first && symbol != _rules.wild) break;
      cells.push_back({static_cast<int>(reel), row});
    }
    const auto pays = _rules.pays.find(first);
    // The list for a symbol is indexed by how many count, from 0, so five reels need six entries;
    // a shorter one can throw here.
    if (pays == _rules.pays.end() || !pays->second.at(cells.size())) continue;
    // Multiplied before it is divided, so that only the last fraction is lost: 5 on one of 30
    // lines pays 166,666.
    win += pays->second[cells.size()] * standardBet / static_cast<int64_t>(_rules.lines.size());
    lines.push_back(std::move(cells));
  }
  return win;
}

}  // namespace tidewheel::server
