#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/json/json.h"

namespace tidewheel {

// What the server has of each game, by its name.
const Json& HouseGames();
// In English, as its tile says it.
std::string TitleOf(std::string_view game);

// A player who goes from the lying lobby into any game of the house, bets there and comes back. He only gives
// commands of the driver, so the game may be a program of its own. Where he can't go on, he throws a
// std::runtime_error.
class Tour {
 public:
  // Has a command done, and gives its answer.
  explicit Tour(std::function<Json(const Json& command)> drive) : _drive(std::move(drive)) {}

  // From his next sign-in on, he has played up to the last level, and all trials are over.
  void BecomeARegular();

  // Goes along the shelf until the game's tile is in reach. `name` is that of the shelf's tiles, if they have
  // one.
  void TapTile(std::string_view game, const std::string& shelf = "loop_scroll_container",
               const std::string& name = {});
  // By its tile, into its first level or room; downloads it first if need be.
  void Enter(std::string_view game);
  void BetUntilItIsBooked();
  // As soon as the bet lets him; meanwhile he presses what a bonus or a choice offers.
  void Leave();

  void Pass(double seconds);

 private:
  Json Do(const Json& command);
  bool Shows(const Json& selector);
  void Tap(const Json& selector);
  bool TryTap(std::string_view path, int index = 0);
  void TakeAnOffer(size_t turn);
  void AwaitEndOf(const char* path, double seconds = 60);
  int64_t Funds();

  std::function<Json(const Json&)> _drive;
};

}  // namespace tidewheel
