/*
 * Drives the popups of a slot game through CommonView and waits for the tasks it returns. The
 * fixture seats a player, then builds a container under that of the active scene with the popup
 * factories, the registry of bonus games and the view. Tests call a Render method with the JSON of
 * an event, run the loop until a popup appears or the task ends, and look at what is left in the
 * world.
 */
#include "slots/legacy/common_view.h"

#include "tests/net/logged.h"
#include "tests/slots/framework/bars.h"

namespace tidewheel::legacy {
namespace {

class CommonViewTest : public slots::BarsTest {
 protected:
  CommonViewTest() {
    SitDown(R"("coin":1000000)", "[]");
    // The container is optional because its parent is the active scene's container, which is taken
    // only after SitDown.
    views.emplace(&world.ActiveScene().GetContainer());
    slots::BindFactory<slots::FreeSpinBeginCommonUI::Factory>(*views, "slots/free_spin_begin");
    slots::BindFactory<slots::FreeSpinOrBonusGameEndCommonUI::Factory>(*views, "slots/free_spin_end");
    slots::BindFactory<slots::BonusGameCommonUI::Factory>(*views, "slots/bonus_game");
    views->Bind<BonusGames>();
    views->Bind<CommonView>();
  }
  CommonView& View() { return views->Get<CommonView>(); }

  std::optional<Container> views;
};

TEST_F(CommonViewTest, ABonusGameIsAnnouncedAndPlayed) {
  std::string played;
  views->Get<BonusGames>().Register("pick", [&](const Json& event) -> Task<> {
    // By the time the game itself starts, its announcement must have gone.
    EXPECT_FALSE(world.FindByName("BonusGame"));
    co_await Seconds(1);
    played = event["prize"].Text();
  });
  Task<> shown = View().RenderBonusGame(Json::Parse(R"({"game_type":"pick","prize":"mini"})"));
  EXPECT_TRUE(Until("BonusGame"));
  EXPECT_TRUE(Until([&] { return !shown.IsRunning(); }));
  // The handler sets this only after its second of waiting, so the value also proves that the task
  // lasts until the game is over.
  EXPECT_EQ(played, "mini");
}

// It isn't announced either.
TEST_F(CommonViewTest, AnUnknownBonusGameIsLeftOut) {
  net::Logged logged;
  Task<> shown = View().RenderBonusGame(Json::Parse(R"({"game_type":"nothing"})"));
  // The task has ended before the loop moves at all, so an unknown type holds up nothing that
  // awaits it.
  EXPECT_FALSE(shown.IsRunning());
  loop.Advance(1);
  EXPECT_FALSE(world.FindByName("BonusGame"));
  EXPECT_EQ(logged.errors, 1);
}

TEST_F(CommonViewTest, FreeSpinsBeginAndEnd) {
  Task<> begun = View().RenderFreeSpinBegin(Json::Parse(R"({"times":10})"));
  ASSERT_TRUE(Until("FreeSpinBegin"));
  // The popup gets one frame after it is found before its text is read.
  loop.Frame(0.01);
  EXPECT_EQ(Find("Times").Get<Text>()->GetText(), "10");
  EXPECT_TRUE(Until([&] { return !begun.IsRunning(); }));
  EXPECT_TRUE(Gone("FreeSpinBegin"));
  Task<> ended = View().RenderFreeSpinEnd(Json::Parse(R"({"total_win":12345})"));
  ASSERT_TRUE(Until("FreeSpinEnd"));
  // The total is read after 2.5 seconds, while the popup is still there; it is the last text in it
  // and has its thousands separated.
  loop.Advance(2.5);
  EXPECT_EQ(Find("FreeSpinEnd").GetAllInChildren<Text>().back()->GetText(), "12,345");
  EXPECT_TRUE(Until([&] { return !ended.IsRunning(); }));
}

}  // namespace
}  // namespace tidewheel::legacy
