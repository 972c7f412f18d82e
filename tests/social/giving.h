/*
 * Gives a test game a player with a purse, and the means to compare what the game shows with what
 * the server has booked. Shown reads the one and Booked the other, so a test can tell a debit that
 * is only in view from one that was paid. Members of Game are reached through this->, because the
 * base depends on the template parameter.
 */
#pragma once

#include <fmt/format.h>

#include "account/current_user.h"
#include "account/people/user_profile_window_factory.h"
#include "server/server.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::social {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// The whole game, with a player who has something to give.
template <class Game>
class Giving : public Game {
 protected:
  static constexpr int64_t felix = 7, frog = 8, octavia = 9, marina = 1001;

  Giving() { this->LetThemGiveAll(); }

  void Endow(int64_t player, int64_t coins, int64_t gems, int vipLevel = 0) {
    this->Do(fmt::format(
        R"({{"do":"server","kept":"player","player":{},"set":{{"balance":{{"coin":{},"gem":{}}},"vip":{{"vip_level":{}}}}}}})",
        player, coins, gems, vipLevel));
  }

  // Endow sets the purse on the server only, so a second sign-in has to fetch it.
  void SignInWith(int64_t coins, int64_t gems, int vipLevel = 0) {
    this->SignIn();
    Endow(marina, coins, gems, vipLevel);
    this->SignIn();
    this->Pass(1);
  }

  // Coins and gems: as the game has them, and as the server has.
  using Purse = std::pair<int64_t, int64_t>;
  Purse Shown() {
    auto& balance = this->template Get<account::CurrentUserBalance>();
    return {balance.Coin().Current(), balance.Gem().Current()};
  }
  Purse Booked(int64_t player = marina) {
    const Json balance = this->ServerKeeps("player", player)["balance"];
    return {balance["coin"].Integer(), balance["gem"].Integer()};
  }

  void As(int64_t player, std::string_view call, std::string_view fields) {
    this->Server().Ask(player, call, Json::Parse(fields));
  }

  // Gives its message.
  std::string ConfirmDialog() {
    // EXPECT rather than ASSERT, because gtest's ASSERT needs a function that returns void.
    EXPECT_TRUE(this->Comes("DialogWindow", 10));
    const std::string message = this->TextOf("DialogWindow/Panel/Body/Message");
    this->Press("DialogWindow/Panel/Buttons/Ok");
    this->Pass(0.1);
    return message;
  }

  void OpenProfile(int64_t player) { this->template Get<account::UserProfileWindowFactory>().Create(player); }
};

}  // namespace tidewheel::social
