/*
 * Checks the club feed, one list by time made of chat texts, log entries and rewards from separate
 * sources. Some tests feed it events directly through Tell; others let Felix act on the server and
 * watch what reaches the player, also over a broken line or a change of club. Entries flattens the
 * feed to plain texts in its order, and the counts from Calls show what was asked of the server.
 */
#include "club/feed/feed_views.h"
#include "server/club/life.h"
#include "tests/club/life/life.h"

namespace tidewheel::club {

namespace {

class ClubFeedTest : public ClubLifeTest {
 protected:
  std::vector<std::string> Entries() {
    std::vector<std::string> texts;
    // A message holds one kind of content, so one of the three branches adds its text.
    for (const ClubMessage& each : Get<ClubMessageManager>().Messages().Current()) {
      if (auto* text = std::get_if<social::SharedMessage>(&each.content)) texts.push_back((*text)->Content);
      if (auto* log = std::get_if<ClubLog>(&each.content)) texts.push_back(log->Message);
      if (auto* reward = std::get_if<SharedReward>(&each.content)) texts.push_back((*reward)->Messages.EN);
    }
    return texts;
  }
  // Goes to the conversation that the player has open, so the player must already have one.
  void FelixSays(const std::string& text) {
    As(felix,
       fmt::format("POST conversations/{}/messages",
                   Get<ClubGroupChatManager>().CurrentChat().Current()->ChatId()),
       {{"content", text}});
  }
};

TEST_F(ClubFeedTest, AllSourcesStandByTimeAndARefillReplacesOnlyItsOwn) {
  const std::string wall = fmt::format(R"({{"type":"sync_club_wall_rewards","club_wall_rewards":[{},{}]}})",
                                       Reward(1, "odd", 20, 0), Reward(2, "public", 20, 0));
  Tell(
      R"({"type":"set_club_conversation","conversation":{"id":900},"messages":[{"id":1,"conversation_id":900,"created_at":30,"sender_id":7,"content":"text"}]},
          {"type":"sync_club_activity_logs","club_activity_logs":[{"id":900,"time":10,"message":"log"}]},)" +
      wall);
  // The told entries have times of 10 to 30 and so stand before those of the club's real life,
  // which are cut off here.
  auto first = [&](size_t count) {
    std::vector<std::string> all = Entries();
    all.resize(count);
    return all;
  };
  // By time: the log at 10, both wall rewards at 20, the text at 30. The two of equal time keep
  // the order of their ids.
  EXPECT_THAT(first(4), ElementsAre("log", "r1", "r2", "text"));
  // The wall is told a second time and its first reward a third time. Neither may appear twice,
  // nor may the refill drop r3, which came from the territories.
  Tell(fmt::format(
      R"({{"type":"sync_club_territory_rewards","club_territory_rewards":[{}]}}, {}, {{"type":"update_club_wall_reward","club_wall_reward":{}}})",
      Reward(3, "personal", 15, 0), wall, Reward(1, "odd", 20, 0)));
  EXPECT_THAT(first(5), ElementsAre("log", "r3", "r1", "r2", "text"));
}

TEST_F(ClubFeedTest, TextsOfOneSecondStandInTheOrderInWhichTheyWereSaid) {
  auto text = [](int id) {
    return fmt::format(R"({{"id":{0},"conversation_id":900,"created_at":30,"sender_id":7,"content":"{0}"}})",
                       id);
  };
  // The newest comes first and the older two later, all with the same second, so time and arrival
  // cannot order them; their ids do.
  Tell(R"({"type":"set_club_conversation","conversation":{"id":900},"messages":[)" + text(3) + "]}");
  Tell(R"({"type":"render_messages","messages":[)" + text(1) + "," + text(2) + "]}");
  std::vector<std::string> first = Entries();
  first.resize(3);
  EXPECT_THAT(first, ElementsAre("1", "2", "3"));
}

TEST_F(ClubFeedTest, TheLogTellsTheNamesOfThen) {
  const std::vector<std::string> told = Entries();
  As(Me(), fmt::format("PUT users/{}", Me()), {{"nickname", "Heron"}});
  // Everything is fetched again after the new nickname, and the entries must still read as before.
  SignIn();
  Pass(0.5);
  EXPECT_EQ(Entries(), told);
}

// Nobody repeats the log's entries, and the conversation comes as a new one.
TEST_F(ClubFeedTest, ABreakOfTheLineLeavesNoGapInTheLogAndNoTextUnsent) {
  // Asked anew on each use, since the break replaces the conversation and a kept one would be the
  // old.
  auto talk = [this] { return Get<ClubGroupChatManager>().CurrentChat().Current(); };
  Server().Add({.on = "messages", .answer = 502});
  talk()->PostMessage("mine");
  Pass(1);
  // First a small gap and then one of 20 entries, for which the log has to be read further back.
  for (int missed : {1, 20}) {
    if (missed == 20) {  // an older page that is on its way then no longer joins
      Server().Add({.on = "club_activity_logs", .late = 12});
      Get<ClubLogManager>().LoadMore();
      Pass(1);
    }
    // Taken before the break, so that the wait below ends with a request that the break has
    // caused.
    const size_t before = Get<ClubLogManager>().Logs().Current().size(),
                 asked = Calls("club_activity_logs").size();
    BreakLine();
    // Happens while the line is down, so no event brings these entries.
    Server().Act(felix, [missed](server::Casino& casino) {
      for (int i = 0; i < missed; ++i) server::LogInClub(casino, server::ClubOf(casino), "donate", i);
    });
    ASSERT_TRUE(Until([&] { return Calls("club_activity_logs").size() > asked; }, 20));
    Pass(1);
    if (missed == 20) {
      // Lets the late page arrive, which must add nothing, and then asks for the older page again.
      // The sum of before + 20 shows neither a gap nor a double.
      Pass(12);
      Get<ClubLogManager>().LoadMore();
      Pass(1);
    }
    EXPECT_EQ(Get<ClubLogManager>().Logs().Current().size(), before + missed);
  }
  // The failed text has moved into the new conversation. It is sent again through the one it
  // belongs to now, and must end up there once, with a confirmed number.
  const social::SharedMessage unsent = talk()->Messages().Current().back();
  EXPECT_EQ(unsent->Status.Current(), social::ChatMessageStatus::SendFail);
  unsent->BelongsTo->PostMessage(unsent);
  Pass(1);
  EXPECT_NE(talk()->Messages().Current().back()->Id, social::ChatMessage::unconfirmed);
  EXPECT_THAT(Entries(), testing::Contains("mine").Times(1));
}

TEST_F(ClubFeedTest, LogAndTalkAreAskedForAfterABreakWhereNothingIsToldUnasked) {
  WriteContent("server/strict.json", "true");
  SignIn();
  Pass(1);
  const size_t before = Get<ClubLogManager>().Logs().Current().size();
  BreakLine();
  // Both this entry and the text below are made while the line is down, so each has to be fetched
  // afterwards.
  Server().Act(
      felix, [](server::Casino& casino) { server::LogInClub(casino, server::ClubOf(casino), "donate", 1); });
  FelixSays("hello");
  EXPECT_TRUE(Until([&] { return Get<ClubLogManager>().Logs().Current().size() == before + 1; }, 20));
  Pass(1);
  EXPECT_THAT(Entries(), testing::Contains("hello"));
}

TEST_F(ClubFeedTest, OnlyHisOwnNewTextTakesThePlayerToTheEnd) {
  Server().Act(felix, [](server::Casino& casino) {
    for (int i = 0; i < 30; ++i) server::LogInClub(casino, server::ClubOf(casino), "donate", i);
  });
  // Together with the 30 log entries this is more than one page of either source, so that older
  // pages remain to be loaded.
  for (int i = 0; i < 30; ++i) FelixSays(std::to_string(i));
  SignIn();
  Pass(0.5);
  Press("Clubs");
  RecyclingList& list = ListAt("Entries/List");
  EXPECT_EQ(list.LastShown(), list.CellCount() - 1);
  EXPECT_EQ(Get<ClubGroupChatManager>().TotalUnreadCount().Current(), 0);

  // Reads at the top: a text of Felix leaves the list there, while one of the player's own takes
  // it to the end.
  list.SetPosition(0);
  FelixSays("hello");
  Pass(1);
  EXPECT_EQ(list.FirstShown(), 0);
  Type("Post/Field", "mine");
  Press("Post/Send");
  EXPECT_EQ(list.LastShown(), list.CellCount() - 1);

  const int before = list.CellCount();
  const size_t logCalls = Calls("club_activity_logs").size(), textCalls = Calls("messages").size();
  list.SetPosition(0);
  Pass(0.1);
  // The second pull comes while the first is still loading and must not ask again: one more call
  // for each source.
  for (int i = 0; i < 2; ++i) list.PulledBeyond().Send(ScrollEnd::Start);
  Pass(1);
  EXPECT_EQ(Calls("club_activity_logs").size(), logCalls + 1);
  EXPECT_THAT(Calls("club_activity_logs").back(), HasSubstr(R"("page":"2")"));
  EXPECT_EQ(Calls("messages").size(), textCalls + 1);
  EXPECT_GE(list.CellCount(), before + 20);
  // The older entries went in above, and the list did not jump to its end.
  EXPECT_LT(list.LastShown(), list.CellCount() - 10);
}

TEST_F(ClubFeedTest, NothingOfTheLastClubIsLeftAlsoWhenItsPageComesLate) {
  FelixSays("old talk");
  // This page is asked for in the old club and arrives three seconds later, when the player is
  // already in another.
  Server().Add(
      {.on = "club_activity_logs",
       .delay = 3,
       .body =
           R"({"events":[{"type":"sync_club_activity_logs","current_page":2,"club_activity_logs":[{"id":900,"message":"old log"}]}]})"});
  Get<ClubMessageManager>().LoadMore();
  Press("Clubs");
  Club().Quit();
  Pass(1);
  EXPECT_FALSE(Find("ClubFeed/Panel"));
  Server().Act(felix, [](server::Casino& casino) { server::FindClub(casino, "4").Set("join_type", 0); });
  ASSERT_TRUE(Await(Get<ClubService>().JoinAsync(4)));
  // Longer than the delay, so the old page has come by now and been thrown away.
  Pass(4);
  // The new club's log begins at its first page, not where the old one had been read to.
  EXPECT_THAT(Calls("club_activity_logs").back(), HasSubstr(R"("page":"1")"));
  EXPECT_THAT(Entries(), testing::Each(testing::Not(testing::AnyOf(HasSubstr("old "), HasSubstr("Felix")))));
  // The new club's log has one entry for each member.
  EXPECT_EQ(Get<ClubLogManager>().Logs().Current().size(), Club().Members().Current().size());
  EXPECT_EQ(Entries().size(),
            Club().Members().Current().size() + 2);  // the day's gift, and one territory's loot
}

}  // namespace

}  // namespace tidewheel::club
