#include "tests/spoiled_answers.h"
#include "tests/store/store.h"

namespace tidewheel::store {
namespace {

TEST_F(SpoiledAnswersTest, OfFreeCoins) {
  Try({.path = "get_free_coins",
       .act =
           [this] {
             Server().Script(Json::Parse(R"({"kept":"free_coins","set":{"collected_at":0}})"));
             Pass(2);  // right behind an answer, it might be the older one
             Await(Play(R"({"type":"set_free_bonus"})"));
             Tap("FreeCoins/Chest");
           },
       .needsSignIn = true});
}

TEST_F(SpoiledAnswersTest, OfAReceipt) {
  Try({.path = "process_iap",
       .act =
           [this] {
             Tap("store/Store");
             Pass(1);
             TapText("Bundles");
             TapText("US$0.99");
             Pass(1);
             Tap("Buttons/Ok");
           },
       .needsSignIn = true});
}

}  // namespace
}  // namespace tidewheel::store
