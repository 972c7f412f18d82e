/*
 * Plays a slot game's shared room from the player's side and checks who is seen where. Some tests
 * feed hand-written events or canned answers to the client; others let the sample server and
 * further players act, so that both sides have to agree. Most compare the one-line text of
 * Seating() after letting test time pass, since walks, retries and late answers take time.
 * Server().Add and Answer prepare replies to later requests, so they have to come before the step
 * that sends those requests.
 */
#include "server/room/room.h"

#include "slots/room/neighbours.h"
#include "tests/plain_game.h"
#include "tests/slots/room/camp.h"

namespace tidewheel::slots {
namespace {

using testing::IsEmpty;

class RoomTest : public CampTest {
 protected:
  // Who sits on each seat, by uuid or "-", and who stands. The player is "a1"; "u7" has the id 7. Those of
  // `strangers` come without "user_info".
  static std::string SyncRoom(const std::vector<std::string>& seated, std::vector<std::string> standing,
                              const std::string& strangers = "") {
    // A const Json can still be appended to, and the code below relies on that for both lists.
    const Json players = Json::Array(), seats = Json::Array();
    for (const std::string& uuid : seated) {
      // Size() is read before the append, so the first seat gets index 0 and id 74, and the fourth
      // index 3 and id 77. After such a sync the events have to name these ids, not the 41100 and
      // up of the sample room.
      seats.Append(Json::Object(
          {{"index", seats.Size()}, {"id", 74 + seats.Size()}, {"user_uuid", uuid == "-" ? "" : uuid}}));
      // Who sits is listed among the players too. A uuid given in both arguments would therefore
      // appear twice.
      if (uuid != "-") standing.push_back(uuid);
    }
    for (const std::string& uuid : standing) {
      players.Append(Json::Object({{"user_uuid", uuid}, {"x", 0}, {"y", 0}}));
      // This looks for the uuid anywhere in the text, so with "u10" as a stranger "u1" would count
      // as one as well.
      if (strangers.find(uuid) != std::string::npos) continue;
      // Apart from "a1", a uuid needs one letter and then digits: "u7" gives 7, and std::stoi
      // throws where no number follows.
      const int id = uuid == "a1" ? 1001 : std::stoi(uuid.substr(1));
      players[players.Size() - 1].Set("user_info",
                                      Json::Object({{"id", id}, {"uuid", uuid}, {"vip_level", 4}}));
    }
    // The event is written without brackets around it, so several can be joined with commas and
    // played in one go.
    return Json::Object({{"type", "sync_room"}, {"players", players}, {"seats", seats}}).Write();
  }
  // Doesn't wait until the events are dealt with. Tests that need to know whether they are still
  // being worked on keep the Task from Play instead.
  void Happen(const std::string& events) { Play(events).Forget(); }
  void Does(const char* uuid, const char* what, int seatId = 0) {
    Happen(Json::Object({{"type", what}, {"user_uuid", uuid}, {"seat_id", seatId}}).Write());
  }

  // For each seat who is on it, "?" where it offers itself, or "-".
  std::string Seating() {
    // Lets what was just played take effect. Each call thus moves the time on by 0.05 s, which
    // counts in tests with tight timing.
    Pass(0.05);
    std::string text;
    for (Seat* seat : TheRoom().GetObject().GetAllInChildren<Seat>()) {
      const Ref<Player> player = seat->Occupant().Current();
      const Object* offer = Find(seat->GetObject().Name() + "/Sit/Button");
      // A taken seat gives "u7 ", a free one on offer "? ", and a free one without its button "-
      // ". A seat that is taken and still on offer would give "u7? " and so fail the comparison.
      text += (player ? player->PlayerInfo().user_uuid : offer ? "" : "-") + (offer ? "? " : " ");
      // Each look also checks that whoever sits is exactly at his seat, not still on his way.
      if (player) EXPECT_EQ(player->GetObject().Position(), seat->SeatTransform().Position());
    }
    return text;
  }
  float BarY() { return Find("Bars/Bottom")->AnchoredPosition().y; }
  bool BarTakesTaps() { return Find("Bars/Bottom")->Get<AlphaGroup>()->IsInteractable(); }
};

TEST_F(RoomTest, ThePlayerWalksToASeatAndTakesIt) {
  EnterCamp();
  Happen(SyncRoom({"-", "-", "-", "-", "-"}, {"a1"}));
  EXPECT_EQ(BarY(), -200);
  EXPECT_TRUE(Find("StandingHint"));
  // Two answers are laid ready, one for the walk and one for the seat. The second names 77, which
  // is the fourth seat in the sync above.
  Answer("perform", R"({"type":"move","user_uuid":"a1","x":1.7,"y":0})");
  Answer("perform", R"({"type":"take_seat","user_uuid":"a1","seat_id":77})");
  Tap("Seat3/Sit/Button");
  ASSERT_TRUE(Until([&] { return !Performed("move").IsNone(); }));
  EXPECT_EQ(Performed("move")["x"].Text() + " " + Performed("move")["y"].Text(), "1.7000 0.0000");
  ASSERT_TRUE(Until([&] { return !Performed("take_seat").IsNone(); }));
  const auto calls = Server().Received("perform");
  // The last two requests are the walk and the seat. They lie a second apart, so the seat is asked
  // for only after the time of the walk, not with the tap.
  EXPECT_NEAR(calls.back().time - calls[calls.size() - 2].time, 1, 0.05);
  EXPECT_EQ(Performed("take_seat")["seat_id"], "77");

  ASSERT_TRUE(Comes("Seat3/Place/Camper"));
  // Once he sits, no other seat offers itself, hence "-" and not "?".
  EXPECT_EQ(Seating(), "- - - a1 - ");
  // The bar must not take taps while it is still coming in. It refuses them here, and 0.15 s later
  // it is at 0 and takes them.
  Pass(0.35);
  EXPECT_FALSE(BarTakesTaps());
  Pass(0.15);
  EXPECT_TRUE(BarY() == 0 && BarTakesTaps());
  EXPECT_FALSE(Find("StandingHint"));

  Get<CurrentPlayerController>().Move({1, 1, 0});
  Pass(1);
  // Compares with the count taken before the move, so any request sent for it would show.
  EXPECT_EQ(Server().Received("perform").size(), calls.size()) << "who sits doesn't walk";
  Answer("perform", R"({"type":"leave_seat","user_uuid":"a1"})");
  Tap("LeaveSeat");
  Pass(0.6);
  EXPECT_EQ(Seating(), "? ? ? ? ? ");
  EXPECT_TRUE(BarY() == -200 && !BarTakesTaps());
  EXPECT_TRUE(Find("StandingHint"));
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(RoomTest, ATapOnTheFloorLeadsThereAndForgetsTheSeat) {
  EnterCamp();
  Tap("Seat0/Sit/Button");
  Pass(0.5);
  // Gives the tap a target at a known point of the floor: (-270, 206) there is (0, -1) in the
  // room.
  World::Get().Make("Spot", Find("Clearing/Floor")).SetBox({.position = {-270, 206}, .size = {10, 10}});
  Tap("Floor/Spot");
  Pass(10);
  const Vector3 place = TheRoom().GetPlayer(1001)->GetObject().Position();
  EXPECT_NEAR(place.x, 0, 0.02);
  EXPECT_NEAR(place.y, -1, 0.02);
  // Ten seconds are far more than the walk to the seat needed, so the request for it was dropped
  // and is not merely late.
  EXPECT_TRUE(Performed("take_seat").IsNone());

  Get<IMultiplePlayerGameService>().Move({1234.5f, -3.25f});
  Pass(10);
  // The request carries the place as it was asked for, with four decimals and a comma for
  // thousands, while the figure itself stops at x = 3.
  EXPECT_EQ(Performed("move")["x"].Text() + " " + Performed("move")["y"].Text(), "1,234.5000 -3.2500");
  EXPECT_NEAR(TheRoom().GetPlayer(1001)->GetObject().Position().x, 3, 0.01) << "where the floor ends";
}

TEST_F(RoomTest, StrangersAppearAsTheyAreWhenTheyAreKnown) {
  EnterCamp();
  Happen(SyncRoom({"-", "-", "-", "-", "-"}, {"a1"}));
  // Two at once, and then after 3, 6 and 9 s.
  Server().Add({.on = "brief_info", .times = 5, .answer = 200, .body = Json::Array()});
  const Task<> first = Play(R"({"type":"enter","user_uuid":"u7"})"),
               second = Play(R"({"type":"enter","user_uuid":"u8"})");
  Pass(0.1);
  // Neither event waits until the player is known, or the events after it would be held up.
  EXPECT_FALSE(first.IsRunning() || second.IsRunning());
  Pass(4.9);
  // Both events concern players who aren't shown yet. They have to be remembered, so that u7 never
  // appears and u8 appears on his seat at once.
  Does("u7", "leave");
  Does("u8", "take_seat", 75);
  // About 11.5 s have passed by now. The five empty answers went at 0, 0, 3, 6 and 9 s, so the
  // sixth request, at 12 s, is the first to learn who u8 is, and the next look is just after it.
  Pass(6.5);
  EXPECT_EQ(Seating(), "? ? ? ? ? ");
  Pass(0.7);
  EXPECT_EQ(Seating(), "? u8 ? ? ? ");
  Pass(10);
  EXPECT_FALSE(TheRoom().GetPlayer(7));
  // Two first requests and four repeats, one for each 3 s and not one per player; none follows
  // once u8 is known.
  EXPECT_EQ(Calls("brief_info").size(), 6u);
}

TEST_F(RoomTest, ASyncShowsWhomItKnowsAndGivesWayToANewerOne) {
  EnterCamp();
  Server().Add({.on = "brief_info", .delay = 20});
  // Only u8 comes without his data. The sync shows u7 straight away and stays running for the 20 s
  // that the answer about u8 takes.
  const Task<> older = Play(SyncRoom({"u7", "u8", "-", "-", "-"}, {"a1"}, "u8"));
  EXPECT_EQ(Seating(), "u7 ? ? ? ? ");
  EXPECT_TRUE(older.IsRunning());
  Happen(SyncRoom({"-", "-", "u7", "-", "-"}, {"a1"}));
  // The newer sync ends the older one. Otherwise the late answer would put u8 on a seat that the
  // newer sync shows as free.
  EXPECT_FALSE(older.IsRunning());
  Pass(25);
  EXPECT_EQ(Seating(), "? ? u7 ? ? ");
  EXPECT_FALSE(TheRoom().GetPlayer(8));
}

TEST_F(RoomTest, ANewNameIsSeenAtOnceWhereverHeIs) {
  EnterCamp();
  Happen(SyncRoom({"a1", "u7"}, {}));
  Pass(0.1);
  // u9 isn't in the room, so his entry has to pass without effect and without keeping u7 from
  // getting his.
  Happen(R"({"type":"update_brief_user_infos","infos":[{"uuid":"u7","id":7,"avatar":"2","nickname":"Otter"},
            {"uuid":"u9","id":9,"nickname":"Nobody"}]})");
  // His own change comes by way of the account, not as an event of the room, and has to reach his
  // figure there all the same.
  Await(Get<account::CurrentUserInfo>().UpdateProfile({{"nickname", "Heron"}, {"avatar", "3"}}));
  Pass(0.1);
  for (auto [id, name, avatar] : {std::tuple(Me(), "Heron", "3"), {int64_t{7}, "Otter", "2"}}) {
    const Player* player = TheRoom().GetPlayer(id);
    ASSERT_TRUE(player);
    EXPECT_EQ(player->PlayerInfo().user_info->nickname, name);
    EXPECT_EQ(player->PlayerInfo().user_info->avatar, avatar);
    EXPECT_TRUE(player->IsSitting().Current());
  }
  EXPECT_TRUE(Shows("Heron"));
}

TEST_F(RoomTest, WalksEndAsTheServerSays) {
  EnterCamp();
  const std::string standing = SyncRoom({"-", "-", "-", "-", "-"}, {"a1", "u7"});
  struct {
    // What arrives while u7 is walking to the fifth seat. A sync that seats him elsewhere wins,
    // and so does word that he got up; a sync that merely shows him standing lets the walk go on
    // to its end.
    std::string midway;
    const char* seating;
  } cases[] = {
      {SyncRoom({"u7", "-", "-", "-", "-"}, {"a1"}), "u7 ? ? ? ? "},
      {R"({"type":"leave_seat","user_uuid":"u7"})", "? ? ? ? ? "},
      {standing, "? ? ? ? u7 "},
      {SyncRoom({"-", "u7", "-", "-", "-", "u9"}, {"a1"}), "? u7 ? ? ? "},  // the scene has no sixth
  };
  for (const auto& c : cases) {
    // The first sync takes him off the seat of the case before, and the second sets him at (0, 0),
    // so each walk starts from the same place.
    Happen(standing + "," + standing);  // he gets up, and is put in his place
    Does("u7", "take_seat", 78);
    Pass(0.5);
    Happen(c.midway);
    Pass(3);
    EXPECT_EQ(Seating(), c.seating) << c.midway;
  }
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(RoomTest, AllIsRightAgainAfterTheLineWasBroken) {
  EnterCamp();
  // Acts in another player's name straight at the server, so the client learns of it only over its
  // line.
  auto act = [&](server::PlayerId who, const char* action, int seat = 0) {
    Server().Ask(who, "PUT game_sessions/s411/perform",
                 Json::Object({{"perform", action}, {"seat_id", 41100 + seat}}));
  };
  for (int seat : {0, 1, 2}) {
    Server().Ask(7 + seat, "POST game_sessions/enter", Json::Object({{"game_zone_id", 411}}));
    act(7 + seat, "take_seat", seat);
  }
  Pass(8);
  EXPECT_EQ(Seating(), "u7 u8 u9 ? ? ");

  Server().BreakCable();
  // An empty push reaches nobody once the line is really gone. Only then are the next changes sure
  // to go unheard.
  ASSERT_TRUE(Until([&] { return Server().Push(Json::Array(), "RoomChannel") == 0; }));
  // Both get up before either sits down again, as each wants the seat that the other had.
  for (server::PlayerId who : {7, 8}) act(who, "leave_seat");
  act(7, "take_seat", 1);
  act(8, "take_seat", 0);
  act(9, "leave");
  EXPECT_EQ(Seating(), "u7 u8 u9 ? ? ");
  // Drops the errors about the broken line itself, so that the check below sees only those from
  // catching up.
  TakeErrors();
  Pass(8);
  EXPECT_EQ(Seating(), "u8 u7 ? ? ? ");
  EXPECT_THAT(TakeErrors(), testing::Not(testing::Contains(testing::HasSubstr("Seat"))));

  Pass(20);
  EXPECT_EQ(Seating(), "? ? ? ? ? ") << "these two have never had a line";
}

// The answer to what he asked before that comes later.
TEST_F(RoomTest, WhoGetsUpWhileAnAnswerIsOnItsWaySitsNowhere) {
  EnterCamp();
  const server::PlayerId others[] = {Server().Admit("one"), Server().Admit("another")};
  for (const bool isRefusal : {false, true}) {
    SCOPED_TRACE(isRefusal ? "he wants a seat that is taken" : "he asks how the room stands");
    for (int seat : {0, 1}) {
      Server().Act(others[seat], [&](server::Casino& casino) {
        server::Room room(casino, 411);
        room.Enter();
        room.TakeSeat(seat);
      });
    }
    Pass(5);
    const size_t calls = Server().Received("perform").size();
    // The request is dealt with at once and only its answer is held back, so that answer still
    // tells of the second player as seated.
    Server().Add({.on = "perform", .late = 1});
    isRefusal ? Get<IMultiplePlayerGameService>().Sit(41100) : Happen(R"({"type":"need_sync"})");
    // He may get up only after the server has the request; earlier, the answer would already know
    // of it and the test would show nothing.
    ASSERT_TRUE(Until([&] { return Server().Received("perform").size() > calls; }));
    Server().Act(others[1], [](server::Casino& casino) { server::Room(casino, 411).LeaveSeat(); });
    Pass(5);
    // The uuid of an admitted player isn't known here, so the pattern takes any name on the first
    // seat and wants the other four free.
    EXPECT_THAT(Seating(), testing::MatchesRegex("[^ ]+ [?] [?] [?] [?] "));
  }
}

// A guest has sat there before him, and word of that is late.
TEST_F(RoomTest, ASeatIsHisWhoeverIsSaidToComeAndGo) {
  EnterCamp();
  Happen(SyncRoom({"-", "-", "-", "a1", "-"}, {"u7"}));
  // The events call the player's own seat someone else's, then free it, then give it to him again.
  // He has to keep it through all three.
  Does("u7", "take_seat", 77);
  Pass(3);
  Does("u7", "leave_seat");
  Does("a1", "take_seat", 77);
  EXPECT_EQ(Seating(), "- - - a1 - ");
}

TEST_F(RoomTest, ALineThatTheServerHasClosedIsOpenedForTheNextRoom) {
  SignIn();
  Server().CloseCable();
  Pass(5);
  Enter("firefly_camp");
  ASSERT_TRUE(Comes("Camper", 5));
  // Sitting down needs events to arrive in the room, so it proves that the new line works.
  SitDown();
}

TEST_F(RoomTest, WhoWasAwayTooLongIsLedOut) {
  EnterCamp();
  Server().Add({.on = "cable", .times = 5, .answer = 503});
  Server().BreakCable();
  ASSERT_TRUE(Comes(R"({"text":"Away too long"})", 90));
  Pass(1);
  Tap("Buttons/Ok");
  EXPECT_TRUE(Comes("TopBar"));
}

// What he has asked before may hear that he is gone.
TEST_F(RoomTest, WhoLeavesHasNoPlaceToLoseUnlessHeHasToStay) {
  struct {
    const char* what;
    std::function<void()> lose;
  } cases[] = {{"the room's word", [this] { Happen(R"({"type":"render_player_expire"})"); }},
               {"any game's", [this] { Happen(R"({"type":"force_leave_machine"})"); }},
               {"the channel's", [this] {
                  Server().Add({.on = "RoomChannel", .answer = 403});
                  Server().BreakCable();
                }}};
  for (auto& c : cases) {
    for (const bool hasToStay : {false, true}) {
      SCOPED_TRACE(fmt::format("{}, {}", c.what, hasToStay));
      EnterCamp();
      // The answer to leaving takes 8 s. The look after 7 s thus falls before it, when no window
      // may be open yet; only the refusal with 422 lets one come.
      Server().Add({.on = "perform", .delay = 8, .answer = hasToStay ? 422 : 0});
      Tap("Top/Leave");
      c.lose();
      Pass(7);
      EXPECT_FALSE(Find("DialogWindow"));
      if (hasToStay) {
        ASSERT_TRUE(Comes(R"({"text":"Away too long"})", 5));
        Pass(0.5);
        Tap(R"({"path":"Buttons/Ok","index":1})");  // it lies over the word that he can't leave
      }
      ASSERT_TRUE(Comes("TopBar"));
      EXPECT_FALSE(Find("DialogWindow"));
    }
  }
}

TEST_F(RoomTest, WithoutAnAvatarOfHisOwnHisSeatIsLeftOut) {
  addTypes = [](Types& types) { types.Add<shell::PlainGame>(); };
  WriteContent("games/firefly_camp/main.scene.json", shell::PlainGame::SceneWith(R"(,
    {"name": "Session", "slots.MultiplePlayerGameInstaller": {}},
    {"name": "Room", "slots.Seats": {}, "slots.Room": {"seats": ".", "player": "Model"},
      "children": [{"name": "Model", "active": true, "slots.Player": {}},
        {"name": "A", "slots.Seat": {"index": 0}}, {"name": "B", "slots.Seat": {"index": 1}},
        {"name": "C", "slots.Seat": {"index": 2}}, {"name": "D", "slots.Seat": {"index": 3}}]})"));
  SignIn();
  Enter("firefly_camp");
  Pass(1);
  for (int twice = 0; twice < 2; ++twice) {
    Happen(SyncRoom({"u7", "u8", "a1", "u9", "-"}, {"u5"}));
    // The third seat is his and is skipped, and those after it move up: u9, on the fourth, is
    // shown on C. The second round checks that a repeated sync doesn't move them again.
    EXPECT_EQ(Seating(), "u7 u8 u9 - ");
  }
  // 78 is the fifth seat, which moves up to D, the last of the scene.
  Does("u5", "take_seat", 78);
  Pass(10);
  EXPECT_EQ(Seating(), "u7 u8 u9 u5 ");
  // With his seat given up there is nothing to skip. C stands for the third seat again, u9 is back
  // on D, and the fifth seat, where u5 is, has no place in the scene.
  Does("a1", "leave_seat");
  EXPECT_EQ(Seating(), "u7 u8 - u9 ");
  EXPECT_FALSE(TheRoom().GetPlayer(1001));
}

TEST_F(RoomTest, ADevelopersServiceStaysTheOne) {
  addTypes = [](Types& types) { types.Add<shell::PlainGame>(); };
  // The scene has both a service and the installer, which must not put its own in the place of the
  // one that is there.
  WriteContent("games/firefly_camp/main.scene.json", shell::PlainGame::SceneWith(R"(,
      {"name": "Session", "slots.MockMultiplePlayerGameService": {}, "slots.MultiplePlayerGameInstaller": {}})"));
  SignIn();
  Enter("firefly_camp");
  Json heard;
  Get<net::EventHandleMethodMap>().Register("render_player_sit", [&](const Json& event) { heard = event; });
  Get<IMultiplePlayerGameService>().Sit(3);
  EXPECT_EQ(heard.Write(), R"({"type":"render_player_sit","user_id":1001,"seat_index":3})");
}

TEST_F(RoomTest, AFriendIsInvitedAndABonusTakesTheBarAway) {
  struct Neighbours : IFriendSelector, IBonusStatus {
    Task<std::optional<int64_t>> SelectFriendAsync() override { co_return 42; }
    const ReadOnlyProperty<bool>& IsRendering() const override { return isRendering; }
    Property<bool> isRendering;
  };
  const auto neighbours = std::make_shared<Neighbours>();
  // Has to be set before the game is entered, since its container is filled then. The captured
  // pointer keeps the object alive for as long as this function is kept.
  installMore = [neighbours](Container& game) {
    game.BindInstance(*neighbours).As<IFriendSelector, IBonusStatus>();
  };
  EnterCamp();
  SitDown();
  EXPECT_FALSE(Find("Seat2/Invite"));
  Tap("Seat3/Invite");
  EXPECT_TRUE(Until([&] { return TheRoom().GetPlayer(42) != nullptr; }, 1));
  for (bool isInBonus : {true, false}) {
    // He stays seated all the while, so here the bonus alone sends the bar away and brings it
    // back.
    neighbours->isRendering.Set(isInBonus);
    Pass(0.6);
    EXPECT_EQ(BarY(), isInBonus ? -200 : 0);
    EXPECT_EQ(BarTakesTaps(), !isInBonus);
  }
}

TEST_F(RoomTest, GuestsComeSitAndGoAndLeaveSeatsFree) {
  SignIn();
  const auto game = Get<shell::GameInfoDataSource>().GetLobbyGameInfo("firefly_camp");
  EXPECT_EQ(Server().Ask(1001, "GET firefly_camp/rooms")[0]["roommates"].Size(), 2u);
  Get<shell::GameEntranceManager>().EnterRoom("firefly_camp", game->game_levels[0], "412");
  ASSERT_TRUE(Comes("Camper"));
  std::set<std::string> seen;
  std::set<size_t> present;
  for (int look = 0; look < 100; ++look) {
    Pass(3);
    const std::string seating = *seen.insert(Seating()).first;
    present.insert(TheRoom().Info().players.size());
    EXPECT_GE(std::ranges::count(seating, '?'), 2);
    const Json places = Server().Script(Json::Object({{"shared", "rooms/412"}}))["shared"]["places"];
    ASSERT_GT(places.Size(), 0u);
    for (size_t a = 0; a < places.Size(); ++a) {
      // Takes each pair once: with three places these are (1,0), (2,0) and (2,1).
      for (size_t b = 0; b < a; ++b) {
        auto apart = [&](const char* axis) {
          return std::abs(places[a][axis].Real() - places[b][axis].Real());
        };
        // Two who both sit are as far apart as their seats, so only pairs with someone standing
        // (seat -1) are measured.
        if (places[a]["seat"] != -1 && places[b]["seat"] != -1) continue;
        EXPECT_TRUE(apart("x") > 1.3 || apart("y") > 0.35) << "their name tags touch: " << places.Write();
      }
    }
  }
  EXPECT_GT(seen.size(), 5u);
  EXPECT_GT(present.size(), 1u);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(RoomTest, NoGuestTakesTheSeatThatAPlayerIsBoundFor) {
  SignIn();
  const auto game = Get<shell::GameInfoDataSource>().GetLobbyGameInfo("firefly_camp");
  Get<shell::GameEntranceManager>().EnterRoom("firefly_camp", game->game_levels[0], "413");
  ASSERT_TRUE(Comes("Camper"));
  std::set<int> taken;
  Server().Act(Me(), [&](server::Casino& casino) {
    // The player only walks to where the fourth seat is and doesn't ask for it. That alone has to
    // keep the guests off it.
    server::Room(casino, 413).Move(1.7, 0);
    for (server::PlayerId guest : {42, 43}) server::Room(casino.As(guest), 413).LeaveSeat();
    for (int step = 0; step < 300; ++step) {
      server::LetGuestsAct(casino, 413);
      for (server::PlayerId guest : {42, 43}) taken.insert(server::Room(casino, 413).SeatOf(guest));
    }
  });
  // A set is sorted, so this is the full list: -1 for standing and every seat but 3. It also shows
  // that the guests did use all the others.
  EXPECT_THAT(taken, testing::ElementsAre(-1, 0, 1, 2, 4));
}

TEST_F(RoomTest, AGuestGivesUpASeatThatStillLookedFree) {
  EnterCamp();
  Server().Act(7, [](server::Casino& casino) { server::Room(casino, 411).Enter(); });
  Pass(1);
  Server().Act(7, [](server::Casino& casino) { server::Room(casino, 411).TakeSeat(3); });
  // The guest already has the seat at the server but is still walking in the client's view, so its
  // button is there to be tapped.
  Pass(0.5);
  Tap("Seat3/Sit/Button");
  Pass(10);
  const Seat* seat = TheRoom().GetPlayer(Me())->CurrentSeat();
  EXPECT_TRUE(seat && seat->Index() == 3);
  EXPECT_FALSE(TheRoom().GetPlayer(7)->CurrentSeat());
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(RoomTest, WhoComesSecondToASeatStepsOffTheFirst) {
  EnterCamp();
  const server::PlayerId other = Server().Admit("another");
  Server().Act(other, [](server::Casino& casino) { server::Room(casino, 411).Enter(); });
  Tap("Seat3/Sit/Button");
  // The server gives the other player the seat at once, while this one is still on his way to it
  // and asks only on arrival.
  Server().Act(other, [](server::Casino& casino) { server::Room(casino, 411).TakeSeat(3); });
  Pass(10);
  const Player &first = *TheRoom().GetPlayer(other), &second = *TheRoom().GetPlayer(Me());
  EXPECT_TRUE(first.CurrentSeat() && !second.CurrentSeat());
  // He ends more than 0.5 below the one who sits, so the two figures don't cover each other.
  EXPECT_LT(second.GetObject().Position().y, first.GetObject().Position().y - 0.5);
  EXPECT_NE(first.PlayerInfo().user_info->nickname, second.PlayerInfo().user_info->nickname);
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

}  // namespace
}  // namespace tidewheel::slots
