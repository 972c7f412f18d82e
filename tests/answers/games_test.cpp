/*
 * Brings about the calls of entering, playing and leaving games, for TryEach to spoil their
 * answers: the lobby's entrances, the offers that follow a bet, seats and invitations in a room,
 * and games of other kinds. Several rows share a path such as perform or confirm and are told
 * apart by the text they hold. Shared acts like win, inCamp and spin bring the game to the state a
 * row needs, and the row may add a last step.
 */
#include "shell/lobby/entering/game_entrance_click_handler.h"
#include "shell/lobby/entering/game_entrance_manager.h"
#include "slots/room/room_service.h"
#include "tests/answers/regular.h"

namespace tidewheel::slots {
namespace {

TEST_F(AnswersTest, OfTheLobby) {
  keepsPlayer = true;
  // The regular is at level 20, so a lock until 99 keeps him out, while 5 of his 100000 gems can
  // open it.
  Change("server/games/lucky_harbor.json", [](const Json& game) {
    game["info"].Set("level_locked_until", 99);
    game["info"].Set("unlock_gem", 5);
  });
  TryEach({
      {.path = "baccarat/rooms"},
      {.path = "games/vip_hall", .act = [&] { Show("lobby/vip_lobby"); }},
      {.path = "firefly_camp/rooms",
       .act =
           [&] {
             World::Get().ActiveScene().FindFirst<shell::GameEntranceClickHandler>()->OnClick("firefly_camp");
           }},
      {.path = "games/unlock",
       .act =
           [&] {
             Get<shell::GameEntranceManager>().PayNormal(
                 *Get<shell::GameInfoDataSource>().GetLobbyGameInfo("lucky_harbor"));
           },
       .needsSignIn = true},
  });
}

TEST_F(AnswersTest, OfOffersAfterABet) {
  std::vector<Call> calls;
  for (const char* offer : {"double_win", "re_free", "re_spin"}) {
    // Captures by value, because the acts run after the loop, when the offer and win of that round
    // are gone.
    auto win = [=, this] {
      // The offer's name becomes a key: for re_spin the result holds "re_spin_offer":{"rounds":0}.
      Do(fmt::format(
          R"({{"do":"server","on":"results","game":"lucky_harbor","first":[{{"win":2,"bet_standard":1,
          "game":{{"freespins":0}}, "{}_offer":{{"rounds":0}}, "events":[{{"type":"bet_finish"}}]}}]}})",
          offer));
      Enter("lucky_harbor");
      Press({"SpinControls/Spin"});
    };
    calls.push_back({.path = offer, .holding = "bet=", .act = win});
    // Goes one step further than the row above: the spin brings the offer, and pressing its price
    // sends the second call.
    calls.push_back({.path = offer,
                     .holding = "chosen_cost=",
                     .act = [=, this] { win(), Press({"Price"}); },
                     .needsSignIn = true});
  }
  TryEach(calls);
}

TEST_F(AnswersTest, OfRooms) {
  keepsPlayer = true;
  auto inCamp = [this](std::function<void(IMultiplePlayerGameService&)> act) {
    return [=, this] {
      Enter("firefly_camp");
      // If no camper comes, the assertion returns from the act before the service is used.
      ASSERT_TRUE(Comes("Camper"));
      act(Get<IMultiplePlayerGameService>());
    };
  };
  // Two seconds for the seat to be taken, which LeaveSeat needs.
  auto sit = [this] { Press({"Seat3/Sit/Button"}), Pass(2); };
  TryEach({
      {.path = "perform", .holding = "perform=move", .act = inCamp([](auto& room) {
                                                       room.Move({1, 0});
                                                     })},
      {.path = "perform", .holding = "perform=take_seat", .act = inCamp([&](auto&) { sit(); })},
      {.path = "perform", .holding = "perform=leave_seat", .act = inCamp([&](auto& room) {
                                                             sit(), room.LeaveSeat();
                                                           })},
      {.path = "perform", .holding = "perform=invite", .act = inCamp([](auto& room) { room.Invite(felix); })},
      {.path = "perform", .holding = "perform=sync", .act = [&] { Enter("firefly_camp"); }},
  });
}

TEST_F(AnswersTest, OfOtherKindsOfGames) {
  keepsPlayer = true;
  auto spin = [this] {
    Enter("clover_hill"), Press({"Seat3/Sit/Button"}), Pass(2);
    Press({Find("SpinControls/Free") ? "SpinControls/Free" : "SpinControls/Spin"});  // he may have won some
  };
  TryEach({
      {.path = "game_session", .act = spin, .needsSignIn = true},
      {.path = "confirm", .holding = "bets=", .act = spin, .needsSignIn = true},
      {.path = "confirm",
       .holding = "shoot",
       .act =
           [&] {
             Enter("fishing");
             Pass(3);
             Do(R"({"do":"tap","on":{"path":"Water"},"hold":1})");
           },
       .needsSignIn = true},
      {.path = "enter",
       .act =
           [&] {
             // Enters the first level directly, without pressing anything in the lobby, so the
             // game must have at least one level.
             const auto game = Get<shell::GameInfoDataSource>().GetLobbyGameInfo("fishing");
             Get<shell::GameEntranceManager>().Enter(game->name, game->game_levels[0]);
           }},
      {.path = "perform", .holding = "perform=sync", .act = [&] { Press({"Baccarat"}); }},
  });
}

}  // namespace
}  // namespace tidewheel::slots
