#pragma once

#include "tests/whole_game.h"

namespace tidewheel {

// Whatever a server answers, the player is never trapped. A feature adds its calls in its own folder:
//
//   TEST_F(SpoiledAnswersTest, OfTheStore) {
//     Try({.path = "free_pack", .act = [this] { Tap("Store"); …; Tap("Free"); }});
//   }
class SpoiledAnswersTest : public WholeGameTest {
 protected:
  SpoiledAnswersTest();
  ~SpoiledAnswersTest() override;

  struct Call {
    std::string path;  // its end; a star there is any number
    std::string
        holding{};  // a text in its form or query, where several calls have that path: "perform=leave"
    std::function<void()> act;  // from the lobby, up to the tap that sends it
    bool leadsIn = false;       // there is no way to the lobby without it
    // For an answer that is all that tells the player of his money: what he has lost with it, the next
    // sign-in brings.
    bool needsSignIn = false;
  };
  // Makes the call again and again, and spoils its answer in another way each time: no JSON, empty, a bare
  // 401 or 429, an event without a type; one member missing, of another type, huge, or a very long text. With
  // an honest server again, taps on "Ok", "Close", "Collect" and "Leave" must lead back to the lobby, where
  // the balance is the server's; he restarts only where the game was never told its session. In the last two
  // ways the server goes on refusing, or is out of order, until he is there.
  //
  // Members are drawn by `seed`: SPOILS says how many for each of the four ways.
  void Try(const Call& call);
  // For the many calls that have little of their own. Each try is that of a new player on a new server, so
  // `act` may use things up; without one, the call is made on the way to the lobby. Unless SPOILS is set, a
  // call is only tried with an answer that is no good at all, one member spoiled, and in a way that lasts.
  void TryEach(const std::vector<Call>& calls);
  // To be set where they use nothing up: the tries of a call are then those of one player, in one run.
  bool keepsPlayer = false;
  // Has the game start anew, with the server that is there.
  void Reboot();

 private:
  class Web;
  struct Spoiling;
  void Interpose();
  bool ExpectNoTrap(const Call& call);  // gives whether it was made
  void TapOn(bool declines);
  bool IsLobbyWithinReach();
  testing::AssertionResult ComesBack(bool alsoDeclines = false);

  std::unique_ptr<Spoiling> _spoiling;
};

}  // namespace tidewheel
