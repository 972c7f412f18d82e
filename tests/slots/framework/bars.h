/*
 * Seats a player at a slot machine whose bars, windows and services are real, while the session,
 * the offers and the reels are fakes that belong to the fixture. SitDown has to come first: it
 * sends his balance and limits as server events, binds the fakes into the next scene, loads it and
 * puts the bars on its canvas. The other helpers then read the state or let time pass until
 * something is so.
 */
#pragma once

#include "engine/ui/canvas.h"
#include "shell/bridges/web/web_view_url_mgr.h"
#include "shell/resources/game_object_factory.h"
#include "shell/scenes/game_leave_manager.h"
#include "tests/account/game.h"
#include "tests/slots/framework/game.h"

namespace tidewheel::slots {

// The whole game, with the player at a slot machine: its bars and windows are real, its reels, its session
// and its results are of paper.
class BarsTest : public account::AccountTest {
 protected:
  // He comes with this balance, to play these results. The last one was 4.
  void SitDown(const std::string& balance, const char* batch, const char* currency = "coin",
               const char* last = R"({"data":{"id":4,"events":[{"type":"bet_finish"}]}})") {
    Open(R"("nodes":[], "games":[])");
    Run(R"({"type":"sync_resources_data","data":)" + catalog->GetData("server/resources").Write() + "}");
    Run(R"({"type":"sync_balance",)" + balance + "}");
    Run(R"({"type":"sync_level_values","level":1,"level_config":[{"level_up_exp":1000000000,"max_bet":20000}]})");
    Run(R"({"type":"sync_self_vip_info","vip_level":2,"chip_max_bet":20000,"gem_max_bet":20000})");
    // Runs when Load makes the scene. The pointers are copied but not their text, so batch,
    // currency and last must live until then.
    world.ForNextScene([=, this](Container& scene) {
      scene.BindInstance(session).As<net::IGameRemoteApi>();
      scene.BindInstance(offers).As<net::IGameRemoteApiOther>();
      scene.BindInstance(reels).As<ISlotsGame>();
      scene.BindValue(shell::GameInfo{.name = "sample", .bet_type = currency});
      scene.BindValue(shell::EnteredGame{"sample"});
      scene.BindValue(shell::InitializeGameData{.event = Json::Parse(last), .Batch = Json::Parse(batch)});
      shell::InstallGameSession(scene);
      InstallSlotsGame(scene);
    });
    Load("");
    Find("Canvas").Get<Canvas>()->SetReferenceSize({720, 720});
    bars = catalog->GetTemplate("slots/bars");
    Of<shell::GameObjectFactory>().Create(*bars, &Find("Canvas"));
    // Begins at 10000. The third step, 50000, is above the max_bet of 20000 given before, so it is
    // out of reach until a higher level comes.
    Run(R"({"type":"initialize_bet","bets":[10000,20000,50000],"bet_index":0})");
    loop.Advance(0.1);
  }
  template <class T>
  T& Of() {
    // Looks in the scene that is active now. A reference taken before another SitDown belongs to
    // the former scene.
    return world.ActiveScene().GetContainer().Get<T>();
  }
  // Up to this moment, within a minute.
  testing::AssertionResult Until(const std::function<bool()>& done) {
    // The word "never" is added to the failure alone, because << binds tighter than the
    // conditional.
    return loop.RunUntil(done, 60) ? testing::AssertionSuccess() : testing::AssertionFailure() << "never";
  }
  testing::AssertionResult Until(std::string_view object) {
    return Until([=, this] { return world.FindByName(object) != nullptr; });
  }
  testing::AssertionResult Gone(std::string_view object) {
    return Until([=, this] { return world.FindByName(object) == nullptr; });
  }
  bool IsBetting() { return Of<GameManager>().IsBetting().Current(); }
  int64_t Coins() { return Get<account::CurrentUserBalance>().Coin().Current(); }
  int64_t Gems() { return Get<account::CurrentUserBalance>().Gem().Current(); }

  std::vector<std::string> log;
  FakeSession session;
  FakeOffers offers;
  // Is given log, which therefore has to be declared before it.
  FakeReels reels{log};
  std::shared_ptr<Object> bars;
};

}  // namespace tidewheel::slots
