/*
 * Plays a slot machine by its rules. The constructor splits each strip into symbols once; Turn
 * then stops each reel at random, lets PayLine add what each line wins, and looks up the free
 * spins by the number of scatters. The machine itself doesn't change, so its spins depend on
 * nothing but the generator and isFree.
 */
#include "server/machine.h"

#include <algorithm>
#include <iterator>
#include <sstream>

namespace tidewheel::server {

Machine::Machine(const Json& rules) : _rules(FromJson<Rules>(rules)) {
  for (const std::string& strip : _rules.strips) {
    std::istringstream symbols(strip);
    _strips.emplace_back(std::istream_iterator<std::string>(symbols), std::istream_iterator<std::string>());
  }
}

Machine::Spin Machine::Turn(std::mt19937_64& random, bool isFree) const {
  Spin spin;
  for (const auto& strip : _strips) {
    auto& reel = spin.result.emplace_back();
    // The strip is a ring: from stop 30 of 32, three rows show symbols 30, 31 and 0.
    for (size_t stop = random() % strip.size(); reel.size() < _rules.rows; ++stop) {
      reel.push_back(strip[stop % strip.size()]);
      if (reel.back() != _rules.scatter) continue;
      spin.scatters.push_back({static_cast<int>(spin.result.size()) - 1, static_cast<int>(reel.size()) - 1});
    }
  }
  for (const std::string& line : _rules.lines) PayLine(line, spin);
  if (isFree) spin.win *= _rules.free_multiplier;
  spin.freeSpins = _rules.free_spins.at(spin.scatters.size());
  return spin;
}

void Machine::PayLine(const std::string& rows, Spin& spin) const {
  std::vector<Cell> cells;
  const std::string* first = nullptr;
  for (size_t reel = 0; reel < rows.size(); ++reel) {
    const int row = rows[reel] - '0';
    const std::string& symbol = spin.result[reel].at(row);
    // The first reel decides which symbol pays. With bell, wild, bell, cherry, three cells count.
    if (!first) first = &symbol;
    if (symbol != *first && symbol != _rules.wild) break;
    cells.push_back({static_cast<int>(reel), row});
  }
  const auto pays = _rules.pays.find(*first);
  if (pays == _rules.pays.end() || !pays->second.at(cells.size())) return;
  // Multiplying before dividing keeps the fraction: 10 times on one of 20 lines is 500,000.
  spin.win += pays->second[cells.size()] * standardBet / static_cast<int64_t>(_rules.lines.size());
  spin.lines.push_back(std::move(cells));
}

}  // namespace tidewheel::server
