/*
 * Plays the giving of gifts from both sides: the player buys through the windows and the server is
 * asked what it booked, or other guests give and the scene is watched. Choose and ChooseFor lead
 * from the gift list to the window with the send buttons. Give plays a giving event straight into
 * the game, without a call to the server, so nothing is paid; Resting then reads off where the
 * gifts hang. Times matter, since effects are looked for in the short span in which they must be
 * there or be gone.
 */
#include "account/settings/broadcast_settings.h"
#include "server/room/room.h"
#include "social/gifts/gift_effects.h"
#include "social/gifts/player_pop_up.h"
#include "tests/social/giving.h"

namespace tidewheel::social {
namespace {

class GiftsTest : public Giving<WholeGameTest> {
 protected:
  void Choose(std::string_view gift) {
    const std::string name = fmt::format(R"({{"path":"Tile/Name","text":"{}"}})", gift);
    ASSERT_TRUE(Comes("GiftListWindow", 5));
    // A gift that isn't on the tab in view is looked for under Valuables.
    if (!Find(name)) Press(R"({"text":"Valuables"})");
    Press(name);
    ASSERT_TRUE(Comes("SendGiftDetailWindow", 5));
    Pass(0.6);
  }

  void ChooseFor(int64_t player, std::string_view gift) {
    Get<GiftWindows>().OpenList(player);
    Choose(gift);
  }

  // Felix, the frog and Octavia sit on the seats 1, 2 and 4; the player stands.
  void EnterFullCamp() {
    SignIn();
    Enter("firefly_camp");
    for (auto [guest, seat] : {std::pair(felix, 1), {frog, 2}, {octavia, 4}}) {
      Server().Act(guest, [seat = seat](server::Casino& casino) {
        server::Room room(casino, 411);
        room.Enter();
        room.TakeSeat(seat);
      });
    }
    Pass(15);
  }

  // The ends of paths at which gifts are.
  std::string Resting() {
    // Compares each flying gift with six ends and adds the last character of the end it lies on,
    // so Own/0 gives 0. Depth is left out of the distance, and a gift still on its way adds
    // nothing. The guests on seats 1, 2 and 4 have the ends 2, 3 and 5, one above the seat, so a
    // gift for all three reads 235.
    std::string places;
    for (Object* gift : Find("Room/Gifts")->Children()) {
      if (gift->Name() != "FlyingGift") continue;
      for (const char* end : {"Own/0", "1", "2", "3", "4", "5"}) {
        const Vector3 way = gift->Position() - Find("Room/Gifts")->FindChild(end)->Position();
        if (std::hypot(way.x, way.y) < 0.001) places += std::string_view(end).back();
      }
    }
    return places;
  }

  Task<> Give(int64_t sender, std::string_view receivers, std::string_view name) {
    // Doubled braces are literal ones for fmt. The receivers go in as they are, so 43,9 makes a
    // list of two ids.
    return Play(fmt::format(
        R"({{"type":"render_gift_giving","sender_id":{},"receiver_ids":[{}],"gift_info":{{"name":"{}","display_interval":2}}}})",
        sender, receivers, name));
  }
};

TEST_F(GiftsTest, ATreatForEveryone) {
  // Three guests at 200 coins a Rose make 600. The first try is refused after two seconds; one
  // second in, the coins are already gone from view, 1,000,000 - 600 = 999,400, and they must come
  // back once the refusal arrives. The second try goes through, and the server's books must agree
  // with the game.
  EnterFullCamp();
  Tap("Seat2/Place/Camper/Gift");
  Choose("Rose");
  EXPECT_EQ(TextOf("Everyone/Amount/Text"), "600");
  Server().Add({.on = "send_around", .delay = 2, .answer = 422});
  Tap("Everyone");
  Pass(1);
  EXPECT_FALSE(Find("SendGiftDetailWindow"));
  EXPECT_EQ(Shown().first, 999'400);
  EXPECT_FALSE(Comes("SendGiftSucceedHint", 3));
  EXPECT_EQ(Shown().first, 1'000'000);
  // A dialog about the refusal may come or not. The errors are taken away here so that the check
  // at the end sees only those of the second try.
  if (Find("DialogWindow")) ConfirmDialog();
  TakeErrors();

  ChooseFor(frog, "Rose");
  Tap("Everyone");
  ASSERT_TRUE(Comes("SendGiftSucceedHint", 2));
  EXPECT_EQ(Calls("send_around").back(), R"(POST gifts/send_around {"id":"1","send_to_players_count":"3"})");
  // Waiting in vain for two seconds also gives the gifts time to reach their ends. No effect fills
  // the screen, because the player is the giver here.
  EXPECT_FALSE(Comes("GiftScreenEffect", 2));
  EXPECT_EQ(Resting(), "235");
  EXPECT_FALSE(Find("SendGiftSucceedHint"));
  EXPECT_TRUE(Goes("FlyingGift", 4));
  EXPECT_EQ(Shown().first, 999'400);
  EXPECT_EQ(Booked(), Shown());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(GiftsTest, ATreatForEveryoneCostsWhatItsButtonSays) {
  EnterFullCamp();
  ChooseFor(frog, "Rose");
  // Guests who only stand count too: 3 + 1 make 4 x 200 = 800, and one more makes 1,000, written
  // 1K. The price has to follow even while the coins in view, 100, would not pay for it.
  for (auto [guest, price] : {std::pair(217, "800"), {218, "1K"}}) {
    Await(Play(R"({"type":"sync_balance_values","coin":100})"));  // as long as a bet is under way
    Server().Act(guest, [](server::Casino& casino) { server::Room(casino, 411).Enter(); });
    EXPECT_TRUE(Until([&, price = price] { return TextOf("Everyone/Amount/Text") == price; }, 5)) << price;
    Await(Play(R"({"type":"sync_balance_values","coin":1000000})"));
    Pass(0.1);
  }
  Tap("Everyone");
  ASSERT_TRUE(Comes("SendGiftSucceedHint", 2));
  EXPECT_EQ(Shown().first, 999'000);
}

TEST_F(GiftsTest, InARoomItFillsTheReceiversScreenAndThenFlies) {
  EnterFullCamp();
  // Felix gives to the player. After 2.3 seconds the effect still fills the screen; then the gift
  // sets out from his end, 2, and reaches the player's own, 0.
  As(felix, "POST gifts/send_to_user", R"({"user_id":"1001","id":"1"})");
  Pass(2.3);
  EXPECT_TRUE(Find("GiftScreenEffect"));
  EXPECT_FALSE(Find("FlyingGift"));
  ASSERT_TRUE(Comes("FlyingGift", 0.5));
  EXPECT_EQ(Resting(), "2");
  Pass(1.2);
  EXPECT_EQ(Resting(), "0");
  EXPECT_TRUE(Goes("FlyingGift", 4));

  // An unknown receiver is skipped and the others still get theirs: of 43 and 9, only Octavia's
  // end, 5, is reached. An unknown sender or gift puts nothing in the room. Each case must log
  // just its own error.
  struct {
    int64_t sender;
    const char *receivers, *gift, *resting, *error;
  } cases[] = {
      {felix, "43,9", "gift_rose", "5", "Can not find receiver (receiver_id = 43)."},
      {43, "7", "gift_rose", "", "Can not find sender (sender_id = 43)."},
      {felix, "1001", "pebble", "", "Can not find gift prefab. Name = pebble"},
  };
  for (auto& c : cases) {
    Await(Give(c.sender, c.receivers, c.gift));
    Pass(1.5);
    EXPECT_EQ(Resting(), c.resting) << c.error;
    EXPECT_FALSE(Find("GiftScreenEffect"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(c.error)));
    // Lets the gift go before the next case, or Resting would count it again.
    Pass(2);
  }
}

TEST_F(GiftsTest, InEveryRoomItLandsWhereTheReceiverSitsOrStands) {
  for (auto [game, zone] : {std::pair("clover_hill", 51), {"coral_party", 21}, {"baccarat", 1701}}) {
    SCOPED_TRACE(game);
    SignIn();
    if (game == std::string_view("baccarat")) {
      Tap("Baccarat");
    } else {
      Enter(game);
    }
    ASSERT_TRUE(Comes("Room/Gifts"));
    // Felix takes a seat and the other guest stays standing, so both kinds of place are tried in
    // each room.
    Server().Act(felix, [zone = zone](server::Casino& casino) {
      server::Room room(casino, zone);
      room.Enter();
      room.TakeSeat(4);
    });
    constexpr int64_t pippa = 217;  // who goes for no walks here
    Server().Act(pippa, [zone = zone](server::Casino& casino) { server::Room(casino, zone).Enter(); });
    Pass(10);
    for (int64_t each : {felix, pippa}) {
      const slots::Player* receiver = World::Get().ActiveScene().FindFirst<slots::Room>()->GetPlayer(each);
      ASSERT_TRUE(receiver);
      Await(Give(marina, std::to_string(each), "gift_tea"));
      Pass(1.5);
      ASSERT_TRUE(Find("FlyingGift"));
      const Vector3 way = Find("FlyingGift")->Position() - receiver->GetObject().Position();
      EXPECT_LT(std::hypot(way.x, way.y), 0.8) << each;
      ASSERT_TRUE(Goes("FlyingGift", 4));
    }
    EXPECT_THAT(TakeErrors(), IsEmpty());
  }
}

TEST_F(GiftsTest, InTheLobbyEachIsSeen) {
  SignIn();
  std::vector<std::string> names;
  // The names come from the server's own catalogue, so a gift added there is tried here too, and
  // the count below has to be raised with it.
  Server().Act(marina, [&](server::Casino& casino) {
    for (auto [kind, gifts] : casino.data["giving"]["gifts"].Members()) {
      for (Json gift : gifts) names.push_back(gift["name"].Text());
    }
  });
  EXPECT_EQ(names.size(), 10u);
  for (const std::string& name : names) {
    const Task<> shown = Give(felix, "1001", name);
    EXPECT_TRUE(Comes("GiftScreenEffect", 1)) << name;
    // Lets the effect end, so that the one found in the next round is its own.
    Pass(3);
  }
}

// Sent while he was away, they come in one list. The next one later is seen again.
TEST_F(GiftsTest, OfManyThatComeAtOnceHeSeesThree) {
  SignIn();
  std::string roses;
  // Forty roses and a change of balance go in as one list. Three are shown in turn and the other
  // 37 passed over, so the list must be through a tenth of a second after the third has gone. A
  // rose that comes a second later is shown again.
  for (int i = 0; i < 40; ++i) {
    roses += fmt::format(R"({{"type":"render_gift_giving","sender_id":{},"receiver_ids":[1001],
                             "gift_info":{{"name":"gift_rose"}}}},)",
                         i);
  }
  const Task<> list = Play(roses + R"({"type":"change_balance","gem":1})");
  for (int shown = 0; shown < 3; ++shown) {
    ASSERT_TRUE(Comes("GiftScreenEffect", 1)) << shown;
    ASSERT_TRUE(Goes("GiftScreenEffect", 4));
  }
  Pass(0.1);
  EXPECT_FALSE(list.IsRunning());
  Pass(1);
  const Task<> next = Give(felix, "1001", "gift_rose");
  EXPECT_TRUE(Comes("GiftScreenEffect", 1));
}

TEST_F(GiftsTest, InTheLobbyOnlyTheReceiverSeesIt) {
  SignIn();
  Await(Give(felix, "8", "gift_rose"));
  Await(Give(felix, "1001", "unknown"));
  EXPECT_FALSE(Comes("GiftScreenEffect", 1));
  // The event runs as long as its effect is up: both are there at two seconds and both gone at
  // three. One receiver id among several is enough.
  const Task<> shown = Give(felix, "8,1001", "gift_rose");
  Pass(2);
  EXPECT_TRUE(shown.IsRunning() && Find("GiftScreenEffect"));
  Pass(1);
  EXPECT_FALSE(shown.IsRunning() || Find("GiftScreenEffect"));

  // This gift is worth something to its receiver: the purse goes from 1,000,000 to 1,800,000
  // coins, and the gems stay at 100.
  As(felix, "POST gifts/send_to_user", R"({"user_id":"1001","id":"13"})");
  EXPECT_TRUE(Comes("GiftScreenEffect", 1));
  Pass(1);
  EXPECT_EQ(Shown(), Purse(1'800'000, 100));
  EXPECT_EQ(Booked(), Shown());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(GiftsTest, ATaxedGiftIsPaidOnce) {
  SignIn();
  // Prices are tried at their limit and one below it: a Purse takes 5,000 coins and 10 gems, a
  // Ring 60 gems, a Rose 200 coins. With 4,999 coins or with 9 gems, the Purse can't be sent.
  struct {
    const char* gift;
    int64_t coins, gems;
    bool canSend;
  } cases[] = {{"Purse", 5000, 9, false}, {"Purse", 4999, 10, false}, {"Purse", 5000, 10, true},
               {"Ring", 0, 59, false},    {"Ring", 0, 60, true},      {"Rose", 199, 99, false},
               {"Rose", 200, 0, true}};
  for (auto& c : cases) {
    Await(Play(fmt::format(R"({{"type":"sync_balance_values","coin":{},"gem":{}}})", c.coins, c.gems)));
    ChooseFor(felix, c.gift);
    EXPECT_EQ(Find("Buttons/Send")->Get<Button>()->IsInteractable(), c.canSend)
        << c.gift << c.coins << ' ' << c.gems;
    EXPECT_FALSE(Find("Everyone"));
    Tap("SendGiftDetailWindow/Panel/Close");
  }

  // The balances above were only played into the game; signing in again brings back the server's.
  SignIn();
  ChooseFor(felix, "Purse");
  Tap("Buttons/Send");
  EXPECT_TRUE(Comes("SendGiftSucceedHint", 2));
  EXPECT_EQ(Shown(), Purse(995'000, 90));
  EXPECT_EQ(Booked(), Shown());

  ChooseFor(felix, "Purse");
  // The server books this gift, but its answer is lost. However the game recovers, just one more
  // Purse may be paid: 995,000 - 5,000 = 990,000 coins and 90 - 10 = 80 gems.
  Server().Add({.on = "send_to_user", .cut = server::Cut::after});
  Tap("Buttons/Send");
  ConfirmDialog();
  EXPECT_EQ(Booked(), Purse(990'000, 80));
}

TEST_F(GiftsTest, TheListFollowsTheCatalogueAndTheRegion) {
  SignIn();
  Get<net::ServerSettings>().SetCurrentRegion(net::Region::Cn);
  OpenProfile(felix);
  Press("Friendship/Gift");
  ASSERT_TRUE(Comes(R"({"text":"Rose"})", 2));
  EXPECT_FALSE(Shows("Valuables"));
  // A new catalogue replaces the old one while the list is open, so Rose must go, and the only
  // gift left shows its own price.
  Await(
      Play(R"({"type":"sync_gift_repo","treat_gifts":[{"name":"gift_tea","icon":"none","gem_cost":1234}]})"));
  Pass(0.1);
  EXPECT_FALSE(Shows("Rose"));
  EXPECT_EQ(TextOf("Tile/Price/Amount/Text"), "1,234");
}

TEST_F(GiftsTest, ReceivedOnesAreAskedForOnceAMinuteAndWhenOneHasCome) {
  SignIn();
  Do(R"({"do":"server","kept":"player","player":8,"set":{"profile":{"nickname":"<b>Frog"}}})");
  As(frog, "POST gifts/send_to_user", R"({"user_id":"7","id":"1"})");
  // The first call is refused to bring up Retry, which then makes the second.
  Answer("received_gifts", "", 403);
  OpenProfile(felix);
  ASSERT_TRUE(Comes("ReceivedGifts/Status/Failed/Retry", 5));
  Find("ReceivedGifts/Status/Failed/Retry")->Get<Button>()->Clicked().Raise();
  // Counted from the retry, the profile is opened after about 1, 57 and 63 seconds, so only the
  // last opening lies beyond the minute and makes a third call. The nickname has to appear with
  // its markup as plain text.
  for (auto [seconds, calls] : {std::pair(1, 2), {55, 2}, {5, 3}}) {
    Pass(seconds);
    OpenProfile(felix);
    Pass(1);
    EXPECT_TRUE(Shows("From <b>Frog"));
    EXPECT_EQ(Calls("received_gifts").size(), calls);
  }
  Server().Add({.on = "received_gifts", .answer = 500});
  // Felix's profile is open, so a gift for the player asks for nothing new, while one for Felix
  // asks at once. That call fails with 500, and no dialog may come of it.
  for (auto [receiver, calls] : {std::pair("1001", 3), {"7", 4}}) {
    Give(frog, receiver, "gift_rose").Forget();
    Pass(1);
    EXPECT_EQ(Calls("received_gifts").size(), calls) << receiver;
  }
  EXPECT_FALSE(Find("DialogWindow")) << "he has asked for nothing";
}

TEST_F(GiftsTest, PricesThatHaveWaitedBehindAWindowAreOld) {
  SignIn();
  auto prices = [](int gems) {
    return fmt::format(
        R"({{"type":"sync_gift_repo","treat_gifts":[{{"id":1,"gem_cost":{0}}}]}},
           {{"type":"sync_notification_config","personal_notification_gem":{0}}})",
        gems);
  };
  // The transfer's window holds up its list, so the prices of 50 behind it wait while the newer
  // list with 150 runs through. Once the window is destroyed the old list goes on, and its 50 must
  // not replace the 150.
  const Task<> old = Play(
      R"({"type":"add_pending_transfer","pending_transfer":{"id":"1","category":"transfer_from_player"}},)" +
      prices(50));
  ASSERT_TRUE(Comes("TransferReceiveWindow"));
  Await(Play(prices(150)));
  Find("TransferReceiveWindow")->Destroy();
  Await(old);
  EXPECT_EQ(Get<GiftManager>().TreatGifts().Current().at(0).Cost().amount, 150);
  EXPECT_EQ(Get<account::BroadcastSettings>().GemCost, 150);
}

TEST_F(GiftsTest, APopUpLeadsToAGift) {
  SignIn();
  auto original = Get<Catalog>().GetTemplate("social/gifts/pop_up");
  auto& panel = Get<shell::GameObjectFactory>().Create<PlayerPopUpPanel>(*original, Find("Broadcasts"));
  panel.PopUp(frog, "4", Find("Broadcasts")->Position());
  Press("Card/Gift");
  Choose("Rose");
  Tap("Buttons/Send");
  Pass(1);
  EXPECT_THAT(Calls("send_to_user"), ElementsAre(HasSubstr(R"("user_id":"8")")));

  // One that pops up anew while it hides stays.
  panel.Hide();
  Pass(0.3);
  panel.PopUp(felix, "1", {});
  Pass(1);
  EXPECT_TRUE(Find("PlayerPopUp"));
  panel.Hide();
  EXPECT_TRUE(Goes("PlayerPopUp", 0.6));
}

using SpoiledGiftsTest = Giving<SpoiledAnswersTest>;

TEST_F(SpoiledGiftsTest, NoAnswerTrapsThePlayer) {
  Try({.path = "send_to_user",
       .act =
           [this] {
             Get<GiftWindows>().OpenDetail(Get<GiftManager>().TreatGifts().Current().at(0), true, felix);
             Press("Buttons/Send");
           },
       .needsSignIn = true});
  Try({.path = "send_around",
       .act =
           [this] {
             Enter("firefly_camp");
             Server().Act(felix, [](server::Casino& casino) { server::Room(casino, 411).Enter(); });
             // Felix is the one guest who was let in, so the round is for one.
             Get<GiftManager>().SendRound(1, Get<GiftManager>().TreatGifts().Current().at(0));
           },
       .needsSignIn = true});
  Try({.path = "received_gifts", .act = [this] {
         As(octavia, "POST gifts/send_to_user", R"({"user_id":"7","id":"1"})");
         // More than a minute goes by, so that opening the profile makes the call again.
         Pass(61);
         OpenProfile(felix);
       }});
}

}  // namespace
}  // namespace tidewheel::social
