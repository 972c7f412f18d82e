/*
 * Puts one guest at a baccarat table and writes the server's messages for a round as JSON text.
 * SitDown replaces the game's content, signs in and taps through to the seat, so it has to run
 * before a test looks at the table. The static builders just return text, and nothing happens at
 * the table until a test plays it.
 */
#pragma once

#include <fmt/core.h>
#include <gmock/gmock.h>

#include "account/money/current_user_balance.h"
#include "app/app.h"
#include "server/server.h"
#include "table/dealer.h"
#include "tests/whole_game.h"

namespace tidewheel::table {

// The player alone at the sample table, on seat 0, with 1,000 chips.
class TableTest : public WholeGameTest {
 protected:
  // `rules` are the server's. With the usual ones betting never ends, and a test plays the rounds itself.
  void SitDown(std::string_view rules = R"("betting_seconds": 99999)") {
    // `rules` is spliced in behind the comma after `first_chips`, so it has to be one or more JSON
    // members without braces around them; an empty text would leave that comma hanging.
    WriteContent("server/games/baccarat.json", R"({"kind": "baccarat",
      "info": {"id": "170", "bet_type": "chip",
               "game_levels": [{"id": "1", "game_zone_id": "1701", "bets": [5000, 100, 1000]}]},
      "room": {"seats": [[0, 0], [0, 0], [0, 0], [0, 0], [0, 0]], "seats_at_once": true},
      "table": {"max_bet": 50000, "first_chips": 1000, )" +
                                                   std::string(rules) + "}}");
    SignIn();
    Tap("Baccarat");
    ASSERT_TRUE(Comes("Seat0/Guest"));
    Pass(2);
  }

  // One message of the server's, beside those that run.
  void Hear(std::string_view events) { Play(events).Forget(); }
  // Doubled braces are fmt's way to write single ones: index 2 gives {"path": "TrayChip", "index":
  // 2}.
  void PickChip(int index) { Tap(fmt::format(R"({{"path": "TrayChip", "index": {}}})", index)); }
  int64_t Chips() { return Get<account::CurrentUserBalance>().Chip().Current(); }

  // Those that show.
  template <class T>
  std::vector<T*> All() {
    return Find("Table")->GetAllInChildren<T>();
  }

  static std::string Deal(int card, std::string_view side, int slot) {
    return fmt::format(R"({{"type": "render_deal_card", "card": {}, "side": "{}", "slot": {}}})", card, side,
                       slot);
  }
  static std::string Flip(std::string_view side, int slot) {
    return fmt::format(R"({{"type": "render_flip_card", "side": "{}", "slot": {}}})", side, slot);
  }
  // Of somebody else.
  static std::string BetOf(int seat, int value, std::string_view side) {
    return fmt::format(
        R"({{"type": "render_bet", "user_id": 7, "seat_index": {}, "bet": {}, "bet_side": "{}"}})", seat,
        value, side);
  }
  static std::string Settlement() {
    return R"({"type": "render_settle_accounts", "bonus": [{"seat_index": 0, "win": 1250}, {"seat_index": -1, "win": 5}]})";
  }
  // A whole round as messages joined by commas, without brackets around them. Cards are dealt in
  // turn to both sides, then the player's two are flipped before the banker's, and the settlement
  // comes last.
  static std::string Round() {
    return fmt::format(R"({},{},{},{},{},{},{},{},{{"type": "render_winners", "sides": 2}},{})",
                       Deal(22, "player", 0), Deal(131, "banker", 0), Deal(53, "player", 1),
                       Deal(93, "banker", 1), Flip("player", 0), Flip("player", 1), Flip("banker", 0),
                       Flip("banker", 1), Settlement());
  }
};

}  // namespace tidewheel::table
