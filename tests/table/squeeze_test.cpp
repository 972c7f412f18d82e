#include "tests/table/table.h"

namespace tidewheel::table {
namespace {

using State = ActiveSqueezableCard::PaperState;

class SqueezeTest : public TableTest {
 protected:
  // The only bet is his, so the cards of its side are his to open.
  testing::AssertionResult BetsAndSqueezes() {
    PickChip(0);
    Tap("Areas/Banker");
    return Comes("Squeezed");
  }
  // The first card lies from 315 to 565 on the screen; this is from its lower left quarter.
  void DragRight(int pixels, double hold) {
    Do(fmt::format(
        R"({{"do": "drag", "on": {{"path": "Table"}}, "from": [350, 480], "to": [{}, 480], "hold": {}}})",
        350 + pixels, hold));
  }
  void Watch() {
    Hear(R"({"type": "start_squeeze_card", "side": "banker", "hand": 0, "mode": 1})");
    Pass(1.1);
  }
  std::vector<Json> Sent() {
    std::vector<Json> sent;
    for (const server::Call& call : Server().Received("squeeze")) sent.push_back(call.fields.Copy());
    return sent;
  }
};

TEST_F(SqueezeTest, WhoBetMostPeelsHisCardsAndWatchersSeeTheSame) {
  SitDown(R"("betting_seconds": 8, "squeeze_seconds": 999)");
  ASSERT_TRUE(BetsAndSqueezes());
  ActiveSqueezableCard& card = *All<ActiveSqueezableCard>().at(0);
  card.AutoFlip();
  EXPECT_EQ(card.State(), State::Normal) << "it is still on its way";
  Pass(1.1);
  EXPECT_NEAR(card.GetPaper().Bounds().width, 2.24, 0.001);

  DragRight(240, 0.5);
  Pass(1.2);
  EXPECT_EQ(card.State(), State::Normal);
  EXPECT_EQ(card.GetPaper().Shown().MouseCurPos, Vector2());
  const size_t springing = Sent().size();
  EXPECT_THAT(springing, testing::AnyOf(1, 2));

  DragRight(252, 0.5);
  Pass(1.2);
  EXPECT_EQ(card.State(), State::Flipped);
  const SqueezeFrame open = card.GetPaper().Shown();
  EXPECT_NEAR(open.Offset.x, -3.1825, 0.001);
  const size_t flipping = Sent().size();

  card.Reset();
  card.Rotate();
  Pass(2);
  EXPECT_NEAR(card.GetPaper().Bounds().width, 3.14, 0.001);

  const std::vector<Json> sent = Sent();
  Watch();
  const Paper& watched = All<PassiveSqueezableCard>().at(0)->GetPaper();
  auto relay = [&](size_t from, size_t to) {
    for (size_t i = from; i < to; ++i) {
      for (Json frame : sent[i]["data"]) EXPECT_EQ(frame.Size(), 9);
      sent[i].Set("type", "squeeze");
      Hear(sent[i].Write());
    }
    Pass(2);
  };
  relay(0, springing);
  EXPECT_EQ(watched.Shown().MouseCurPos, Vector2());
  relay(springing, flipping);
  EXPECT_EQ(watched.Shown().ToFrameData(), open.ToFrameData());
  relay(flipping, sent.size());
  EXPECT_EQ(watched.Shown().Offset, Vector3());
  EXPECT_EQ(watched.Shown().EulerAngleZ, 270);

  DragRight(280, 1.2);
  EXPECT_EQ(watched.Shown().MouseCurPos, Vector2());
  EXPECT_EQ(Sent().size(), sent.size());
  Hear(R"({"type": "end_squeeze_card"})");
  Pass(0.1);
  EXPECT_THAT(All<Paper>(), testing::IsEmpty());
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(SqueezeTest, OnceAllItsCardsAreOpenNobodyWaits) {
  SitDown(R"("betting_seconds": 5, "squeeze_seconds": 999)");
  Do(R"({"do": "server", "on": "baccarat", "shoe": [22, 131, 53, 93]})");
  ASSERT_TRUE(BetsAndSqueezes());
  Pass(1.1);
  All<ActiveSqueezableCard>().at(0)->AutoFlip();
  Pass(5);
  ASSERT_EQ(All<ActiveSqueezableCard>().size(), 2);
  All<ActiveSqueezableCard>().at(1)->AutoFlip();
  EXPECT_TRUE(Goes("Squeezed", 3.5));
  const int left = std::stoi(TextOf("Clock/Seconds"));
  EXPECT_TRUE(left > 0 && left < 10) << left;
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(SqueezeTest, TheLastFlipOfItsHandEndsIt) {
  SitDown();
  Await(Play(Deal(93, "banker", 0) + "," + Deal(82, "banker", 1) + "," + Deal(22, "player", 0)));
  Watch();
  for (const auto& [flip, papers] :
       {std::pair(Flip("banker", 0), 2), {Flip("player", 0), 2}, {Flip("banker", 1), 0}}) {
    Await(Play(flip));
    Pass(0.1);
    EXPECT_EQ(All<Paper>().size(), papers) << flip;
  }
}

TEST_F(SqueezeTest, WhoComesBackInTheMiddleOfItGoesOnWithIt) {
  SitDown(R"("betting_seconds": 5, "squeeze_seconds": 999)");
  ASSERT_TRUE(BetsAndSqueezes());
  Tap("Leave");
  ASSERT_TRUE(Comes("BottomBar") && Goes("Transition"));
  Tap("Baccarat");
  ASSERT_TRUE(Comes("Squeezed"));
  ASSERT_EQ(All<ActiveSqueezableCard>().size(), 2);

  const Ref<ActiveSqueezableCard> card = All<ActiveSqueezableCard>()[0];
  const size_t calls = Server().Received("perform").size();
  Hear(R"({"type": "need_sync"})");
  ASSERT_TRUE(Until([&] { return Server().Received("perform").size() > calls; }, 5));
  Pass(1);
  EXPECT_TRUE(card) << "it begins anew";
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(SqueezeTest, TheHousesPlayersBetAndSqueeze) {
  SitDown(R"("betting_seconds": 4, "squeeze_seconds": 9, "guests": [7, 8, 42])");
  ASSERT_TRUE(Comes("Watched"));
  EXPECT_THAT(All<Chip>(), testing::Not(testing::IsEmpty()));
  EXPECT_TRUE(
      Until([&] { return All<Paper>().size() == 2 && All<Paper>()[1]->Shown().Offset.y < -4.4f; }, 5));
  EXPECT_TRUE(Until([&] { return All<Piece>().empty(); }));
  EXPECT_EQ(Chips(), 1000);
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

TEST_F(SqueezeTest, WhoLeavesInTheMiddleOfItIsPaidInTheLobby) {
  SitDown(R"("betting_seconds": 5, "squeeze_seconds": 999)");
  Do(R"({"do": "server", "on": "baccarat", "shoe": [22, 131, 53, 93]})");
  PickChip(0);
  Tap("Areas/Player");
  ASSERT_TRUE(BetsAndSqueezes());
  const server::PlayerId other = Server().Admit("other");
  Server().Ask(other, "POST rooms/enter_baccarat", Json::Object({{"level_id", "1"}}));
  Tap("Leave");
  ASSERT_TRUE(Comes("BottomBar"));
  Pass(3);
  Server().Ask(other, "PUT game_sessions/s1701/perform", Json::Object({{"perform", "leave"}}));
  const int64_t coins = Get<account::CurrentUserBalance>().Coin().Current();
  EXPECT_TRUE(Until([&] { return Chips() == 995; }, 7)) << "nobody waits for either of his squeezes";
  EXPECT_EQ(Get<account::CurrentUserBalance>().Coin().Current(), coins);

  // The table has stood still meanwhile, and begins anew for him.
  Pass(10);
  EXPECT_TRUE(Shows("You won 195 chips while you were away."));
  Tap("Buttons/Ok");
  Pass(1);
  Tap("Baccarat");
  ASSERT_TRUE(Comes("Seat0/Guest"));
  EXPECT_TRUE(Comes("Cards/Card"));
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
}

}  // namespace
}  // namespace tidewheel::table
