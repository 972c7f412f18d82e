#include "table/base/codes.h"

#include <stdexcept>

#include "engine/json/record.h"

namespace tidewheel::table {

CardCode CardCode::Read(int64_t code) {
  const int64_t suit = code % 10, rank = code / 10;
  if (rank < 1 || rank > 13 || suit > 3) throw std::out_of_range("there is no card " + std::to_string(code));
  return {static_cast<CardSuit>(suit), static_cast<CardRank>(rank)};
}

std::vector<std::string_view> RoundResult::WinningSides() const {
  using enum BaccaratWinType;
  using enum BaccaratPairType;
  std::vector<std::string_view> sides;
  if (win == Tie) sides.push_back("tie");
  if (win == PlayerWin) sides.push_back("player");
  if (win == BankerWin) sides.push_back("banker");
  if (pairs == PlayerPair || pairs == BothPair) sides.push_back("player_pair");
  if (pairs == BankerPair || pairs == BothPair) sides.push_back("banker_pair");
  return sides;
}

bool IsOfPlayerHand(const Json& event) { return Needed(event, "side").Text() == "player"; }

Json Needed(const Json& event, std::string_view member) {
  if (event[member].IsNone()) throw JsonError("\"" + std::string(member) + "\" is missing");
  return event[member];
}

int64_t NeededNumber(const Json& event, std::string_view member) {
  return FromJson<int64_t>(Needed(event, member));
}

}  // namespace tidewheel::table
