#pragma once

#include <boost/describe.hpp>
#include <string_view>
#include <vector>

#include "engine/json/json.h"

namespace tidewheel::table {

enum class CardSuit { Clubs, Diamonds, Hearts, Spades };
enum class CardRank { Ace = 1, Two, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King };

// The server names a card by one number, rank × 10 + suit.
struct CardCode {
  CardSuit suit = CardSuit::Clubs;
  CardRank rank = CardRank::Ace;

  // Throws when there is no such card.
  static CardCode Read(int64_t code);
  // From 0 to 51: suit by suit, each from its ace to its king.
  size_t Index() const { return static_cast<size_t>(suit) * 13 + static_cast<size_t>(rank) - 1; }
};

enum class BaccaratWinType { Tie, PlayerWin, BankerWin };
BOOST_DESCRIBE_ENUM(BaccaratWinType, Tie, PlayerWin, BankerWin)
enum class BaccaratPairType { NoPair, PlayerPair, BankerPair, BothPair };
BOOST_DESCRIBE_ENUM(BaccaratPairType, NoPair, PlayerPair, BankerPair, BothPair)

// How a round has ended is one number too, pairs × 10 + winner. Digits that mean nothing stay as they are.
struct RoundResult {
  explicit RoundResult(int code) : win(BaccaratWinType(code % 10)), pairs(BaccaratPairType(code / 10)) {}
  // The names of the areas that have won.
  std::vector<std::string_view> WinningSides() const;

  BaccaratWinType win;
  BaccaratPairType pairs;
};

// Whether an event's "side" is the player's hand. Any other is the banker's.
bool IsOfPlayerHand(const Json& event);

// A member without which an event means nothing: these throw when it is absent.
Json Needed(const Json& event, std::string_view member);
int64_t NeededNumber(const Json& event, std::string_view member);

}  // namespace tidewheel::table
