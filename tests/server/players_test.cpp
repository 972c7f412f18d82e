/*
 * Lets two signed-in players act on one server by HTTP, by cable and by direct calls, and checks
 * what each of them has, hears and may do. The fixture adds features to the options before the
 * server starts, so that one handler, `Give`, is reached by a request, a timer and a message.
 * Tests read balances with `Of` and events with `Heard`, which also empties the line, so the order
 * of these calls is part of a test. Time is moved by `loop.Advance` and `SetTime`. The later
 * fixtures build on this one, for votes and for accounts that move between devices.
 */
#include <gmock/gmock.h>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <csignal>

#include "engine/base/log.h"
#include "engine/json/record.h"
#include "server/account/accounts.h"
#include "server/account/player.h"
#include "server/base/events.h"
#include "server/giving/announcements.h"
#include "server/room/room.h"
#include "server/server.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/server/client.h"

namespace tidewheel::server {
namespace {

// The system gives this program less than it did.
class Scarcity {
 public:
  Scarcity(__rlimit_resource what, rlim_t most) : _what(what) {
    getrlimit(what, &_before);
    // Only the soft limit is lowered. The hard one stays as it was, or the destructor couldn't
    // raise the limit again without special rights. It holds for the whole process, the test
    // included.
    const rlimit now{most, _before.rlim_max};
    setrlimit(what, &now);
  }
  ~Scarcity() { setrlimit(_what, &_before); }

 private:
  const __rlimit_resource _what;
  rlimit _before;
};

// Two players, each on his own channel, and a feature that gives coins away.
class PlayersTest : public testing::Test {
 protected:
  PlayersTest() {
    // `Give` has already moved the gems when the refusal is thrown, so a test can see whether that
    // is taken back. The field `regret` may be empty; it only has to be there.
    options.features.Add("POST presents", [](Casino& casino, const Call& call) {
      Give(casino, call);
      if (!call.fields["regret"].IsNone()) throw Refusal(422, "regretted", ErrorEvent("no"));
      return Answer::Text("given");
    });
    options.features.Add("POST presents/later", [](Casino& casino, const Call& call) {
      casino.After(10, "present", call.fields);
      return Events({});
    });
    options.features.Add("timer present", Give);
    options.features.Add("message PlayerChannel/give", Give);
    server.emplace(options);
    for (const char* device : {"a", "b"}) clients.emplace_back(server->Url()).SignIn(device);
    for (size_t player : {0, 1}) {
      Connect(player);
      EXPECT_THAT(Heard(player), testing::HasSubstr("sync_balance")) << "where he stands";
    }
  }
  void Connect(size_t player) {
    // Only the next free place can be added, so players have to be connected in order. For one who
    // has a line already, `emplace` below replaces it.
    if (listeners.size() == player) listeners.emplace_back();
    Listener& listener = listeners[player].emplace(clients[player]);
    listener.Next();
    listener.Subscribe("PlayerChannel");
    listener.Next();
  }
  // The caller pays a gem and gets his thanks in the answer, while the other gets a gem and is
  // told on his own channel.
  static Json Give(Casino& casino, const Call& call) {
    Casino& other = FindPlayer(casino, call.Field("to"));
    Pay(casino, Json::Object({{"gem", 1}}));
    Award(other, Json::Object({{"gem", 1}}));
    casino.Push(other.player, Event("present"));
    return Events({Event("thanks")});
  }

  // One amount for each client in the order of `clients`, as in "[99,101]". A client that has
  // signed in as somebody else counts with the account it has now.
  std::string Of(const char* currency) {
    Json amounts = Json::Array();
    for (const Client& client : clients) {
      const Json kept = server->Script(Json::Object({{"kept", "player"}, {"player", client.id}}))["kept"];
      amounts.Append(kept["balance"][currency]);
    }
    return amounts.Write();
  }
  // The events that have come to him since the last call.
  std::vector<Json> EventsHeard(size_t player) {
    // An event of our own marks the end, so that reading can stop there instead of waiting for
    // more. The player needs an open line for this, or the mark never comes.
    server->Push(Json::Array({Event("end")}), "PlayerChannel", clients[player].id);
    std::vector<Json> heard;
    while (true) {
      for (Json event : Json::Parse(listeners[player]->Next())["message"]) {
        if (event["type"] == "end") return heard;
        heard.push_back(event);
      }
    }
  }
  std::string Heard(size_t player) {
    std::string types;
    for (const Json& event : EventsHeard(player)) types += event["type"].Text();
    return types;
  }

  TemporaryFolder folder;
  Loop loop;
  Options options{.data = folder.path, .seed = 1};
  std::optional<Server> server;
  std::deque<Client> clients;
  std::deque<std::optional<Listener>> listeners;
};

TEST_F(PlayersTest, HearOnlyWhatIsForThemAndHasHappened) {
  const WebResponse refused = clients[0].Post("/api/v2/presents", "to=1002&regret=");
  EXPECT_EQ(refused.status, 422);
  const Json told = Json::Parse(refused.body)["events"];
  EXPECT_EQ(told[0].Write(), R"({"type":"error","msg":"no"})");
  EXPECT_EQ(told[1]["gem"], 100) << "who is refused gets what he has";
  EXPECT_EQ(Of("gem") + Heard(1), "[100,100]");

  EXPECT_EQ(clients[0].Post("/api/v2/presents", "to=1002").body, "given");
  EXPECT_EQ(Of("gem") + Heard(0), "[99,101]");
  EXPECT_EQ(Heard(1), "present");

  // Identifier and data are JSON texts inside JSON, hence the escaped quotes. Now the second
  // player gives the gem back, so both end with 100.
  listeners[1]->socket->Send(R"({"command":"message","identifier":"{\"channel\":\"PlayerChannel\"}",)"
                             R"("data":"{\"action\":\"give\",\"to\":1001}"})");
  EXPECT_THAT(listeners[1]->Next(), testing::HasSubstr("thanks"));
  EXPECT_EQ(Heard(0), "present");
  EXPECT_EQ(Of("gem"), "[100,100]");
}

TEST_F(PlayersTest, HearNothingFromWhomTheyHaveBlocked) {
  size_t others = 0;  // in the room, beside the first
  for (size_t player : {0, 1}) {
    clients[player].Post("/api/v2/game_sessions/enter", "game_zone_id=51");
    listeners[player]->socket->Send(
        R"({"command":"subscribe","identifier":"{\"channel\":\"RoomChannel\",\"room\":51}"})");
    listeners[player]->Next();
  }
  server->Act(clients[0].id, [&](Casino& casino) {
    others = Room(casino, 51).Players().size() - 1;
    Award(casino, Json::Object({{"gem", 200}}));
  });
  // He has words and a gift for all, and withdraws a film, so that all are told anew what there was.
  auto act = [&] {
    server->Ask(clients[0].id, "POST notifications", Json::Object({{"content", "hi"}}));
    server->Ask(clients[0].id, "POST gifts/send_around",
                Json::Object({{"id", 1}, {"send_to_players_count", others}}));
    server->Act(clients[0].id, [](Casino& casino) {
      const Json film = casino.Shared("announcements")["broadcast"][0]["video"];
      WithdrawVideo(casino, film["id"].Copy());
    });
  };
  auto heardOfHim = [&](size_t player) {
    std::string types;
    for (const Json& event : EventsHeard(player)) {
      if (event.Write().find(R"(_id":1001)") != std::string::npos) types += event["type"].Text() + " ";
    }
    return types;
  };
  const std::string all = "user_broadcast render_gift_giving init_history_notifications ";
  clients[1].Post("/api/v2/users/1001/block", "");
  // In the first round he is blocked, and the second player hears nothing of him. The block is
  // lifted at the end of that round, so in the next one all three kinds arrive. He himself hears
  // them both times.
  for (const std::string& heard : {std::string(), all}) {
    act();
    EXPECT_EQ(heardOfHim(0), all);
    EXPECT_EQ(heardOfHim(1), heard);
    clients[1].Post("/api/v2/users/1001/cancel_block", "_method=DELETE");
  }
  server->Act(clients[1].id, [](Casino& casino) {
    EXPECT_EQ(casino.Kept("gifts")["received"].Size(), 2) << "which the other has paid for";
  });
}

// His game sends the name along with a new slogan.
TEST_F(PlayersTest, HearOfANameOnlyWhenItIsNew) {
  for (const char* heard : {"update_brief_user_infos", ""}) {
    // The loop variable is also the slogan, so the second request does change something, but not
    // the name.
    server->Ask(clients[0].id, "PUT users/1001", Json::Object({{"nickname", "Heron"}, {"slogan", heard}}));
    EXPECT_EQ(Heard(1), heard);
  }
}

TEST_F(PlayersTest, CannotPassForEachOther) {
  const Json entered = Client::Decrypt(clients[0].Post("/api/v2/game_sessions/enter", "game_zone_id=121"));
  const std::string path = "/api/v2/game_sessions/" + entered["events"][2]["id"].Text() + "/confirm";
  const std::string records =
      R"(_method=PUT&confirm_infos=[{"bet":1000,"id":)" + entered["batch"][0]["id"].Text() + "}]";
  Client stranger(server->Url());
  // The same records are sent three times: without signing in, which gives 401, by a player
  // without such a session, which gives 404, and by one who has entered himself. The last gets
  // 200, yet nothing is booked, as the check on the coins shows.
  EXPECT_EQ(stranger.Post(path, records).status, 401);
  EXPECT_EQ(clients[1].Post(path, records).status, 404);
  clients[1].Post("/api/v2/game_sessions/enter", "game_zone_id=121");
  EXPECT_EQ(clients[1].Post(path, records).status, 200)
      << "that is his own session now, which has no such result";
  EXPECT_EQ(stranger.Post("/api/v2/present", "_method=timer&to=1002").status, 405);
  EXPECT_EQ(stranger.Post("/script", R"({"kept":"player"})").status, 403);
  EXPECT_EQ(stranger.Post("/script", R"({"pass":60})").status, 403) << "all play by one clock";
  EXPECT_EQ(Of("coin"), "[1000000,1000000]");

  // He takes over the id alone. Neither the cable address of the other player nor one with nothing
  // added lets him in with it. `substr(4)` drops "http" and leaves "://" and the rest.
  stranger.id = clients[0].id;
  for (const std::string& url : {clients[1].cableUrl, "ws" + server->Url().substr(4) + "/cable"}) {
    stranger.cableUrl = url;
    EXPECT_EQ(Listener(stranger).Next(), "failed 401");
  }
  EXPECT_EQ(clients[0].Post(path, records).status, 200);
  EXPECT_NE(Of("coin"), "[1000000,1000000]");
}

TEST_F(PlayersTest, HaveWorkDoneOnceAndInTimeAlsoOverARestart) {
  server->SetTime(4e9);
  loop.Advance(0.1);
  Heard(1);  // all that was due until then
  for (int twice = 0; twice < 2; ++twice) clients[0].Post("/api/v2/presents/later", "to=1002");
  loop.Advance(9.9);
  EXPECT_EQ(Of("gem"), "[100,100]");
  loop.Advance(0.2);
  // Asked for twice with the same fields, the work is done once; twice would give [98,102]. It
  // hasn't come after 9.9 seconds and is there after 10.1.
  EXPECT_EQ(Of("gem") + Heard(1), "[99,101]present");

  clients[0].Post("/api/v2/presents/later", "to=1002");
  server.reset();
  server.emplace(options);  // whose clock is years behind
  // What outlived the restart has to come after the ten seconds that were asked for, although by
  // the old clock it would lie years ahead.
  loop.Advance(10.1);
  EXPECT_EQ(Of("gem"), "[98,102]");
}

TEST_F(PlayersTest, HaveWorkDoneOnceTheDiskHasRoomAgain) {
  // Writing beyond the limit raises this signal, which ends the process unless it is ignored; then
  // the write merely fails.
  std::signal(SIGXFSZ, SIG_IGN);
  clients[0].Post("/api/v2/presents/later", "to=1002");
  {
    // With a limit of 0, no write to a file gets through, so the work due at ten seconds fails and
    // the balances stay. Sockets aren't files in this sense, and the request still gets its 500.
    const Scarcity room(RLIMIT_FSIZE, 0);
    loop.Advance(12);
    EXPECT_EQ(clients[0].Post("/api/v2/presents", "to=1002").status, 500);
    EXPECT_EQ(Of("gem"), "[100,100]");
  }
  // The work that failed is tried again within this time. The request that got 500 isn't, or there
  // would be [98,102].
  loop.Advance(1.1);
  EXPECT_EQ(Of("gem"), "[99,101]");
}

TEST_F(PlayersTest, AreLetInAgainAfterTooManyFilesWereOpen) {
  std::atomic<bool> isShut = false;
  const LogListener before = SetLogListener([&](auto, auto, auto) { isShut = true; });
  // Opened before the limit is set, because this socket needs a file number itself.
  const int line = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{.sin_family = AF_INET};
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port =
      htons(static_cast<uint16_t>(std::stoi(server->Url().substr(server->Url().rfind(':') + 1))));
  {
    // File numbers from 3 up can't be given out any more, while those in use stay open. The system
    // completes the connection by itself, so `connect` succeeds although the server can't accept
    // it yet. The loop below runs until something is logged.
    const Scarcity files(RLIMIT_NOFILE, 3);
    EXPECT_EQ(connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    while (!isShut) loop.AwaitPost(0.01);
  }
  close(line);
  SetLogListener(before);
  EXPECT_EQ(clients[0].SendRaw("GET /api/v2/x HTTP/1.1\r\n\r\n"), "HTTP/1.1 401 Unauthorized");
}

// All others get to see it.
TEST_F(PlayersTest, ShowOnlyWhatTheHouseAllows) {
  auto repeat = [](int times, const char* text) {
    std::string all;
    while (times-- > 0) all += text;
    return all;
  };
  // Blanks at the ends don't count, so " a " is a single character and too short. Length is
  // measured in characters, not in bytes: fifteen dice take 60 bytes and pass, and one letter more
  // is refused.
  struct {
    std::string fields;
    bool isTaken;
  } cases[] = {{"avatar=12", true},
               {"avatar=http://127.0.0.1:80/me.png", false},
               {"avatar=", false},
               {"nickname=%20ab%e3%80%80", true},
               {"nickname=%20a%20", false},
               {"nickname=" + repeat(15, "🎲"), true},
               {"nickname=" + repeat(15, "🎲") + "a", false},
               {"slogan=", true},
               {"slogan=" + repeat(41, "海"), false}};
  for (auto& c : cases) {
    EXPECT_EQ(clients[0].Post("/api/v2/users/1001", "_method=PUT&" + c.fields).status, c.isTaken ? 200 : 422)
        << c.fields;
  }
  const Json seen = Json::Parse(clients[1].Get("/api/v2/users/brief_info?uuids=[a1]").body)[0];
  EXPECT_EQ(seen["avatar"], "12");
  EXPECT_EQ(seen["nickname"], repeat(15, "🎲"));
  EXPECT_EQ(clients[1].Post("/api/v2/users", "device_id=new&avatar=https://me.example").status, 422);
}

TEST_F(PlayersTest, AreAskedIntoRooms) {
  const Json entered = Client::Decrypt(clients[0].Post("/api/v2/game_sessions/enter", "game_zone_id=51"));
  ASSERT_TRUE(entered["events"].Size());
  auto invite = [&] {
    return clients[0]
        .Post("/api/v2/game_sessions/s51/perform", "_method=PUT&perform=invite&user_id=1002")
        .body;
  };
  EXPECT_THAT(invite(), testing::HasSubstr("Guest 1002 has been invited."));
  EXPECT_THAT(listeners[1]->Next(), testing::HasSubstr("Marina invites you to play: Clover Hill"));
  // Without an open cable he counts as absent, even though he is still signed in.
  server->CloseCable(clients[1].id);
  EXPECT_THAT(invite(), testing::HasSubstr("Guest 1002 isn't here now."));
}

// One player lets his game stand; the line of the other is broken each time.
TEST_F(PlayersTest, HaveANewDayAtMidnightWithoutSigningIn) {
  const double midnight = (std::floor(server->Clock() / secondsOfDay) + 1) * secondsOfDay;
  std::vector<Json> wheels;
  for (int day = 0; day < 3; ++day) {
    SCOPED_TRACE(day);
    server->BreakCable(clients[0].id);
    loop.Advance(0.1);
    server->SetTime(midnight + day * secondsOfDay + 1);
    loop.Advance(0.1);
    Connect(0);
    for (size_t player : {0, 1}) {
      std::map<std::string, int> told;
      for (const Json& event : EventsHeard(player)) {
        // The name is joined to the type, so that events of one type with different names are
        // counted apart.
        ++told[event["type"].Text() + event["name"].Text()];
        if (player == 1 && event["type"] == "render_wheel_game") wheels.push_back(event["coin"]);
        for (const Json& task : event["tasks"]) EXPECT_GT(task["expired_at"].Real(), server->Clock());
      }
      EXPECT_EQ(told["render_wheel_game"], 1) << player;
      EXPECT_EQ(told["sync_daily_tasks"], 1) << player;
      EXPECT_EQ(told["update_iap_giftdaily_offer"], 1) << player;
    }
  }
  for (; !wheels.empty(); wheels.pop_back())  // the latest lies over the others
    EXPECT_EQ(server->Ask(clients[1].id, "PUT free_bonus/get_wheel_bonus")["events"][0]["coin"],
              wheels.back());
}

// Money that comes from play may still be the first.
TEST_F(PlayersTest, KeepTheirFirstGemsForThemselvesAndGiveAnyOthers) {
  // Each begins with 100 gems. Where gems came from and went decides, not how many there are: with
  // 100 - 100 + 60 = 60 he can give, with 100 + 60 - 60 + 30 = 130 he can't.
  struct {
    const char* what;
    std::vector<std::pair<const char*, int64_t>> gems;
    bool canGive;
  } cases[] = {{"has only the first", {}, false},
               {"bought more", {{"purchases", 60}}, true},
               {"spent the first, then bought", {{"prices", -100}, {"purchases", 60}}, true},
               {"spent what he had bought", {{"purchases", 60}, {"prices", -60}, {"purchases", 30}}, false},
               {"has bet them all and won", {{"bets", -100}, {"wins", 100}, {"awards", 1}}, false},
               {"has lost them all", {{"bets", -100}, {"purchases", 60}}, true}};
  const Json ring = Json::Object({{"id", 12}, {"user_id", clients[0].id}});
  for (const auto& c : cases) {
    const PlayerId player = server->Admit(c.what);
    for (auto [reason, amount] : c.gems)
      server->Act(player, [&, reason = reason, amount = amount](Casino& casino) {
        Add(casino, "gem", reason, amount);
      });
    bool hasGiven = true;
    try {
      server->Ask(player, "POST gifts/send_to_user", ring);
    } catch (const Refusal&) {
      hasGiven = false;
    }
    EXPECT_EQ(hasGiven, c.canGive) << c.what;
  }
}

TEST_F(PlayersTest, ShareTheRewardsOfTheirClubWithWhoComesAndGoes) {
  const Json club = Json::Parse(
      R"({"name":"Owls","description":"-","icon":"{}","guard_day":7,"join_type":0,"join_level":1})");
  const Json founded = server->Ask(clients[0].id, "POST clubs", club)["events"];
  auto reward = [](const Json& events) {
    return FindBy(events, "type", "sync_club_tasks")["club_tasks"][0]["reward_coins"].Integer();
  };
  const int64_t alone = reward(founded);
  const std::string id = FindBy(founded, "type", "sync_self_club")["club"]["club_description"]["id"].Text();
  EventsHeard(0);
  const Json joined = server->Ask(clients[1].id, "POST clubs/" + id + "/club_memberships")["events"];
  EXPECT_EQ(reward(joined), alone / 2);
  EXPECT_EQ(reward(ToJson(EventsHeard(0))), alone / 2);
  // Leaving takes the id of the membership, not that of the player, so it is looked up among the
  // members.
  for (Json member : FindBy(joined, "type", "sync_self_club")["club"]["club_members"]) {
    if (member["user_id"] == clients[1].id)
      server->Ask(clients[1].id, "DELETE club_memberships/" + member["id"].Text() + "/leave");
  }
  EXPECT_EQ(reward(ToJson(EventsHeard(0))), alone);
}

// In the voting room, where the house's players do as they are told.
class VotersTest : public PlayersTest {
 protected:
  Json Enter(size_t player) {
    return Client::Decrypt(
        clients[player].Post("/api/v2/game_sessions/enter", "game_zone_id=50111"))["events"];
  }
  Json Perform(PlayerId player, const char* what, const Json& fields = Json::Object()) {
    // A `Json` refers to content that others may share, so without the copy the caller's fields
    // would get the new member too.
    const Json call = fields.Copy();
    call.Set("perform", what);
    return server->Ask(player, "PUT game_sessions/s50111/perform", call)["events"];
  }
  // One of the votes that fill a grid is this player's.
  void WinWithAVoteOf(size_t player) {
    // `free` lists the cells that stay open, and the others are filled with votes for one group.
    // With two open, the round can't end yet. One cell is then made the player's, with a bet of
    // 1000, and filling the grid with none left open ends the round.
    auto fill = [&](const char* free) {
      server->Script(
          Json::Parse(fmt::format(R"({{"on":"votes","zone":50111,"group":"bakers","free":{}}})", free)));
    };
    fill("[0,1]");
    server->Act(nobody, [&](Casino& casino) {
      const Json cell = casino.Shared("votes/50111")["vote_slots"][0];
      cell.Set("player", clients[player].id);
      cell.Set("bet", 1000);
    });
    fill("[]");
  }
};

TEST_F(VotersTest, ArePaidAndToldAtOnceWhereverTheyAre) {
  Enter(0);
  Perform(clients[0].id, "leave");
  Heard(0);
  WinWithAVoteOf(0);
  EXPECT_NE(Of("coin"), "[1000000,1000000]");
  EXPECT_EQ(Heard(0), "change_balancerender_dialog");
  Enter(1);
  // This player is in the room, so the win isn't in his balance yet and nothing comes on his own
  // channel, unlike for the first, who had left.
  WinWithAVoteOf(1);
  EXPECT_THAT(Of("coin"), testing::HasSubstr(",1000000]")) << "once he has seen it";
  EXPECT_EQ(Heard(1), "");
}

TEST_F(VotersTest, HoldUpNobodyWhoseWinCannotBeBooked) {
  server->Act(clients[0].id, [](Casino& casino) {
    // With the sum of wins at the largest number there is, any further win overflows it, which
    // makes the booking fail.
    casino.Kept("totals").Set("coin", Json::Object({{"wins", INT64_MAX}}));
  });
  WinWithAVoteOf(0);
  const Json cell = server->Script(Json::Parse(R"({"shared":"votes/50111"})"))["shared"]["vote_slots"][0];
  EXPECT_TRUE(cell["player"].IsNone()) << "the next round has begun";
}

TEST_F(VotersTest, WhoEnterAgainHaveWhatTheyHaveWonMeanwhile) {
  Enter(0);  // and the answer is lost
  WinWithAVoteOf(0);
  const Json told = FindBy(Enter(0), "type", "sync_balance_values");
  EXPECT_GT(told["coin"].Integer(), 1'000'000);
}

TEST_F(VotersTest, ChooseASideThatHasASeatForThem) {
  const PlayerId last = clients[1].id;
  std::vector<PlayerId> players{clients[0].id, server->Admit("c"), server->Admit("d"), server->Admit("e"),
                                last};
  auto choose = [&](PlayerId player, const char* group) {
    return Perform(player, "choose_group", Json::Object({{"group", group}}));
  };
  for (PlayerId player : players) {
    server->Ask(player, "POST game_sessions/enter", Json::Object({{"game_zone_id", 50111}}));
    if (player != last) choose(player, "bakers");
  }
  // He has a seat there already, so this must not fail for want of a free one.
  choose(players[0], "bakers");  // once more
  EXPECT_THROW(choose(last, "bakers"), Refusal);
  choose(last, "sailors");

  // Who was away for long has no place any more, and may find his side taken.
  server->Act(players[0], [](Casino& casino) { Room(casino, 50111).Leave(); });
  // This takes the seat that was given up, so the side is full again, and the first player comes
  // back to find himself without one.
  choose(last, "bakers");
  server->Act(players[0], [](Casino& casino) {
    Room room(casino, 50111);
    room.Enter();
    EXPECT_TRUE(room.SyncEvent()["group"].IsNone());
  });
}

// A move takes several calls: the old device unlocks a code, the new one looks whose it is and
// takes the account over, and then has it from its next sign-in on.
class MovesTest : public PlayersTest {
 protected:
  std::string GetCode(Client& client) {
    return Json::Parse(client.Post("/api/v2/migration_codes/unlock", "_method=PUT").body)["events"][0]["code"]
        .Text();
  }
  // Whose it is; 0 when nobody's.
  int64_t Look(Client& client, const std::string& code) {
    const std::string path = "/api/v2/migration_codes/render_migration_user?migration_code=" + code;
    return FromJson<int64_t>(Json::Parse(client.Get(path).body)["events"][0]["old_id"]);
  }
  bool Migrate(Client& client, const std::string& code) {
    const std::string fields = "_method=PUT&migration_code=" + code;
    return Json::Parse(
               client.Post("/api/v2/migration_codes/active_migrate", fields).body)["events"][0]["type"] ==
           "migration_completed";
  }
};

TEST_F(MovesTest, TakeAnAccountToAnotherDeviceOnce) {
  for (const auto& [code, id] : {std::pair(GetCode(clients[0]), 1001), {std::string("MOON-88"), 8800}}) {
    SCOPED_TRACE(code);
    for (int twice = 0; twice < 2; ++twice) {  // the first answer was lost
      EXPECT_EQ(Look(clients[1], code), id);
      EXPECT_TRUE(Migrate(clients[1], code));
      // He has moved but not signed in anew, so in the first pass no other code shows him an
      // account. In the second, it is this very code that he has used.
      EXPECT_EQ(Look(clients[1], "MOON-88"), id == 8800 ? 8800 : 0) << "he has given up his account";
    }
    clients[1].SignIn("b");
    EXPECT_EQ(clients[1].id, id);
    EXPECT_EQ(clients[0].Get("/api/v2/redemptions").status, id == 1001 ? 401 : 200);
    clients[0].SignIn("a");
    // The first account has left this device, which therefore gets the next free id. In the second
    // pass it finds the same account again.
    EXPECT_EQ(clients[0].id, 1003);
    EXPECT_FALSE(Migrate(clients[0], code));
  }
}

// Who signs in by a login gives up the account that this led to, and no other.
TEST_F(MovesTest, LeaveTheDevicesOwnAccountWhereItIs) {
  const std::string login = "&type=email&email=marina@b.c&password=secret1";
  Client& tablet = clients.emplace_back(server->Url());
  tablet.SignIn("tablet");
  const int64_t own = tablet.id;
  clients[1].SignIn("b" + login);
  tablet.SignIn("tablet" + login);
  EXPECT_EQ(tablet.id, 1002);
  // What moves is the login, which led to 1002 and now leads to 1001. The tablet's own account and
  // the one on the second device stay where they are, as the sign-ins below show.
  EXPECT_TRUE(Migrate(tablet, GetCode(clients[0])));
  tablet.SignIn("tablet" + login);
  EXPECT_EQ(tablet.id, 1001);
  tablet.SignIn("tablet");
  EXPECT_EQ(tablet.id, own);
  clients[1].SignIn("b");
  EXPECT_EQ(clients[1].id, 1002) << "which he can still open there";
  clients[0].SignIn("a");
  EXPECT_NE(clients[0].id, 1001);
}

// They lie on the device until it signs in anew, then as somebody else: he brings them, but takes nothing
// away.
TEST_F(MovesTest, AreFollowedByWhatWasWonAndNotConfirmed) {
  for (const auto& [event, gain] : {std::pair("win", 500), {"shoot", 0}}) {
    SCOPED_TRACE(event);
    Client& phone = clients.emplace_back(server->Url());
    phone.SignIn(event);
    const Json account = phone.id;
    const Json entered = Client::Decrypt(phone.Post("/api/v2/game_sessions/enter", "game_zone_id=700"));
    EXPECT_TRUE(Migrate(clients[1], GetCode(phone)));
    // While it signs in, the phone reports a result of its old session. A win has to go to the
    // account that has moved, not to the new one that the phone gets. `{0}` is both the device id
    // and the name of the event.
    phone.SignIn(fmt::format(
        R"({0}&pending_confirm_infos={{"session_id":"{1}","confirm_infos":[{{"id":0,"event":"{0}","amount":500}}]}})",
        event, entered["events"][1]["id"].Text()));
    EXPECT_NE(account, phone.id);
    clients[1].SignIn("b");
    EXPECT_EQ(account, clients[1].id);
    // The clients are the first two, then the phone of each pass so far. The second client holds
    // the account that moved last, so the gain shows in the second amount.
    EXPECT_EQ(Of("coin"), gain ? "[1000000,1000500,1000000]" : "[1000000,1000000,1000000,1000000]");
  }
}

}  // namespace
}  // namespace tidewheel::server
