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
    std::string path;  // its end
    std::string
        holding{};  // a text in its form or query, where several calls have that path: "perform=leave"
    std::function<void()> act;  // from the lobby, up to the tap that sends it
    // For an answer that is all that tells the player of his money: what he has lost with it, the next
    // sign-in brings.
    bool needsSignIn = false;
  };
  // Makes the call again and again, and spoils its answer in another way each time: no JSON, empty, a bare
  // 401 or 429, an event without a type; one member missing, of another type, huge, or a very long text. With
  // an honest server again, taps on "Ok", "Close", "Collect" and "Leave" must lead back to the lobby, where
  // the balance is the server's.
  //
  // Members are drawn by `seed`: SPOILS says how many for each of the four ways.
  void Try(const Call& call);
  // Has the game start anew, with the server that is there.
  void Reboot();

 private:
  class Web;
  struct Spoiling;
  void TapOn();
  testing::AssertionResult ComesBack();
  void ExpectTheServersBalance();

  std::unique_ptr<Spoiling> _spoiling;
};

}  // namespace tidewheel
