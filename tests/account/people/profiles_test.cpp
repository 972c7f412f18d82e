/*
 * Opens players' profiles in the lobby and follows what can be done from there, such as blocking,
 * reporting, rating help, looking for others and watching replays. The sample server answers, and
 * server->Add() puts a refusal or a delay in the way where a test needs one. Comes() waits for
 * what an answer brings, while loop.Advance() lets a known time pass. Events that are run while a
 * window is open check that it follows them.
 */
#include "account/levels/vip_grade_view.h"
#include "account/people/current_user_block_list_manager.h"
#include "account/people/profile_parts.h"
#include "engine/controls/tab_bar.h"
#include "engine/controls/typing/input_field.h"
#include "engine/lists/recycling_list.h"
#include "tests/account/people/people.h"

namespace tidewheel::account {
namespace {

using testing::ElementsAre;

class ProfilesTest : public PeopleTest {
 protected:
  void OpenProfile(int64_t userId) {
    // Waits until no request is under way either, so that the tests find the profile filled.
    Get<UserProfileWindowFactory>().Create(userId);
    ASSERT_TRUE(Comes([&] { return Shows("UID:" + std::to_string(userId)) && !IsBusy(); }));
    loop.Advance(0.5);
  }
  // Null both for what isn't there and for what is hidden, itself or by a parent, so it serves as
  // a check and as a way to the object.
  Object* Shown(std::string_view window, std::string_view path) {
    Object* found = Find(window).FindChild(path);
    return found && found->IsActiveInTree() ? found : nullptr;
  }
};

// The way of a player who meets somebody and doesn't like him.
TEST_F(ProfilesTest, SomebodyIsLookedAtAndBlocked) {
  Begin();
  UserProfileEntrance& avatar = AddAvatar();
  avatar.SetData("u1");
  // Until this is here, the picture has a uuid but no user id.
  ASSERT_TRUE(Comes([&] { return avatar.UuidInfo().Current().has_value(); }));
  Tap("Somebody");
  ASSERT_TRUE(Comes([&] { return Shows("竹子先生"); }));
  EXPECT_TRUE(Shows("UID:42"));
  EXPECT_TRUE(Shows("15.5M"));
  loop.Advance(0.5);

  Tap("More");
  loop.Advance(0.5);
  EXPECT_FALSE(Find("Unfriend").Get<Button>()->IsInteractable());  // he is no friend
  TapText("Block");
  loop.Advance(0.5);
  TapText("Cancel");
  EXPECT_TRUE(Shows("Copy UID"));
  TapText("Block");
  loop.Advance(0.5);
  EXPECT_TRUE(Shows("You will no longer hear from UID:42. Block this player?"));
  TapText("OK");
  ASSERT_TRUE(Comes([&] { return Get<CurrentUserBlockListManager>().IsBlocked(42); }));
  EXPECT_FALSE(Shows("Copy UID"));
  // One call only: the cancelled try sent nothing.
  EXPECT_THAT(Calls("block"), ElementsAre("POST users/42/block {}"));

  Tap("Close");
  Tap("Somebody");
  loop.Advance(0.5);
  // Still the one request of the first opening; the second makes none.
  EXPECT_EQ(Calls("users/42").size(), 1u);
  Tap("More");
  loop.Advance(0.5);
  // The open menu follows the list when the server changes it.
  Run(R"({"type":"remove_blocked_user","id":42})");
  EXPECT_FALSE(Shows("Unblock"));
  Run(R"({"type":"add_blocked_user","id":42})");
  TapText("Unblock");
  ASSERT_TRUE(Comes([&] { return !Get<CurrentUserBlockListManager>().IsBlocked(42); }));
}

TEST_F(ProfilesTest, OneProfileIsOpenAtATime) {
  Begin();
  OpenProfile(42);
  OpenProfile(8);
  EXPECT_FALSE(Shows("UID:42"));
  // 7 is the player himself, for whom another window opens.
  OpenProfile(7);
  EXPECT_FALSE(Shows("UID:8"));
  EXPECT_TRUE(world.FindByName("OwnProfile"));
  // Not waited for, so 42 is still being opened when 8 takes its place.
  Get<UserProfileWindowFactory>().Create(42);
  OpenProfile(8);
  EXPECT_FALSE(Shows("UID:42"));
}

// What is asked for and no longer wanted is neither shown nor waited for.
TEST_F(ProfilesTest, AClosedProfileGivesItsRequestUp) {
  Begin();
  // Far longer than the test goes on, so only closing can end the wait.
  server->Add({.on = "users/42", .delay = 60});
  Get<UserProfileWindowFactory>().Create(42);
  ASSERT_TRUE(Comes("Profile"));
  loop.Frame(0.01);
  EXPECT_TRUE(IsBusy());
  Find("Profile").Get<widgets::CloseAble>()->Close();
  loop.Frame(0.01);
  EXPECT_FALSE(IsBusy());
}

TEST_F(ProfilesTest, AvatarsAskUntilTheyKnow) {
  Begin();
  UserProfileEntrance& avatar = AddAvatar();
  avatar.SetData("");
  loop.Advance(1);
  EXPECT_TRUE(Calls("brief_info").empty());

  // Two refusals, so the third try gets the answer, 6 seconds after the first.
  server->Add({.on = "brief_info", .times = 2, .answer = 403});
  avatar.SetData("u1");
  ASSERT_TRUE(Comes([&] { return avatar.UuidInfo().Current().has_value(); }));
  auto calls = server->Received("brief_info");
  ASSERT_EQ(calls.size(), 3u);
  EXPECT_NEAR(calls[2].time - calls[0].time, 6, 0.1);

  server->Add({.on = "brief_info", .delay = 1});
  // The answer for u2 takes a second. By then the picture is another player's, so it must be
  // dropped.
  avatar.SetData("u2");
  avatar.SetData("9", 9);
  loop.Advance(3);
  EXPECT_FALSE(avatar.UuidInfo().Current());
  // The id that came with the data is enough to open the profile.
  Tap("Somebody");
  EXPECT_TRUE(Comes([&] { return Shows("UID:9"); }));
}

TEST_F(ProfilesTest, AnEndlessSloganLeavesTheWindowOnTheScreen) {
  Begin();
  std::string lines;
  // The JSON gets a backslash and an n, which its parser makes a line break; a real one isn't
  // allowed inside a JSON string.
  for (int i = 0; i < 50; ++i) lines += "spin\\n";
  Run(R"({"type":"update_user_infos","infos":[{"id":5,"slogan":")" + lines + R"("}]})");
  OpenProfile(5);
  Tap("Close");
  loop.Frame(0.01);
  EXPECT_FALSE(Shows("UID:5"));
}

TEST_F(ProfilesTest, TheOwnProfileFollowsThePlayer) {
  Begin();
  Run(R"({"type":"sync_balance_values","coin":1500,"gem":3,"box":2,"chip":4})");
  // Sub-levels count from 0, so 1 is the II.
  Run(R"({"type":"sync_self_vip_info","vip_level":2,"vip_sub_level":1})");
  OpenProfile(7);
  EXPECT_TRUE(Shows("1.5K"));
  EXPECT_TRUE(Shows("Silver II"));
  // 1500 + 1000, which has to show without opening the window again.
  Run(R"({"type":"change_balance","coin":1000})");
  Run(R"({"type":"sync_videos_data","uploaded_replays":[{"id":1,"win":500,"ratio":2.5,"date":"2026-01-02"}]})");
  Run(R"({"type":"sync_self_profile","id":7,"nickname":"<b>Neo","slogan":"There is no wheel."})");
  EXPECT_TRUE(Shows("2.5K"));
  EXPECT_TRUE(Shows("<b>Neo"));
  EXPECT_TRUE(Shows("There is no wheel."));
  // Gives the list time to make the cell that is clicked below.
  loop.Advance(0.1);
  Shown("OwnProfile", "Panel/Player/Column/Replays")
      ->GetInChildren<RecyclingList>()
      ->CellAt(0)
      ->GetInChildren<Button>()
      ->Clicked()
      .Raise();
  ASSERT_TRUE(Comes([&] { return world.FindByName("VideoWindow"); }));
  EXPECT_EQ(Shown("VideoWindow", "Panel/Owner/Name")->Get<Text>()->GetText(), "<b>Neo");
}

TEST_F(ProfilesTest, TheVipBadgeShowsTheStepOfItsLevel) {
  Begin();
  OpenProfile(7);
  VipGradeView& grade = *Find("Vip").Get<VipGradeView>();
  std::vector<Sprite> seen;
  for (int step = 0; step < 3; ++step) {
    grade.Set({.Level = 2, .SubLevel = step});
    ASSERT_TRUE(Shown("Vip", "Badge/Step"));
    // Each step must have a picture that no earlier one had.
    EXPECT_EQ(std::ranges::count(seen, grade.step->GetSprite()), 0) << step;
    seen.push_back(grade.step->GetSprite());
  }
  // No level, and a sub-level without a picture: the badge stays, the step goes.
  for (Vip without : {Vip{.Level = 0}, Vip{.Level = 2, .SubLevel = 99}}) {
    grade.Set(without);
    EXPECT_TRUE(Shown("Vip", "Badge"));
    EXPECT_FALSE(Shown("Vip", "Badge/Step"));
  }
}

TEST_F(ProfilesTest, PlayersAreFoundByTheirId) {
  Begin();
  OpenProfile(7);
  InputField& field = *Find("Finder").GetInChildren<InputField>();
  // Nothing, a sign alone, and more than an int64_t holds: the own profile has to stay open after
  // each.
  for (const char* text : {"", "-", "99999999999999999999"}) {
    field.SetText(text);
    Tap("Find");
    loop.Advance(0.5);
    EXPECT_TRUE(Shows("UID:7")) << text;
  }
  // The comma is passed over: 2001 is asked for.
  field.SetText("2,001");
  Tap("Find");
  ASSERT_TRUE(Comes([&] { return Shows("There is no player with this UID."); }));
  EXPECT_EQ(Calls("users/2001").size(), 1u);
}

TEST_F(ProfilesTest, HelpIsRated) {
  Begin();
  OpenProfile(90);
  auto tapStar = [&](const char* star) {
    Find("Stars").FindChild(star)->Get<Button>()->Clicked().Raise();
    loop.Frame(0.01);
  };
  tapStar("3");
  TapText("Send");
  loop.Advance(1.5);
  // Sending again starts the hint's time anew: it is still there 3 seconds after the first tap and
  // gone 2.1 seconds after the second.
  TapText("Send");
  loop.Advance(1.5);
  EXPECT_TRUE(Shows("Choose the stars or write something first."));
  loop.Advance(0.6);
  EXPECT_FALSE(Shows("Choose the stars or write something first."));
  EXPECT_TRUE(Calls("comments").empty());

  tapStar("5");
  EXPECT_TRUE(Shows("Very happy"));
  server->Add({.on = "comments", .answer = 500});
  TapText("Send");
  ASSERT_TRUE(Comes([&] { return Shows("That could not be sent. Please try again."); }));
  loop.Advance(0.5);
  TapText("OK");
  // The window has stayed open with what was chosen, so sending again is enough.
  TapText("Send");
  ASSERT_TRUE(Comes([&] { return Shows("Thank you for your feedback!"); }));
  loop.Frame(0.01);
  EXPECT_FALSE(Shows("UID:90"));
}

TEST_F(ProfilesTest, AReportSaysWhatAndWhere) {
  Begin();
  OpenProfile(42);
  Tap("More");
  loop.Advance(0.5);
  TapText("Report");
  loop.Advance(0.5);
  EXPECT_FALSE(Shows("Next"));
  TapText("Spam");
  EXPECT_TRUE(Shows("Next"));
  // A second tap takes the choice back, and Next goes with it.
  TapText("Spam");
  EXPECT_FALSE(Shows("Next"));
  TapText("Spam");
  // Takes the place of Spam: the report below holds only this one, joined with the place by a
  // dash.
  TapText("Cheating");
  TapText("Next");
  loop.Advance(0.6);
  EXPECT_FALSE(Shows("Send"));
  TapText("In a game");
  TapText("Send");
  ASSERT_TRUE(Comes([&] { return Shows("Thank you. We will look into it."); }));
  loop.Frame(0.01);
  EXPECT_FALSE(world.FindByName("Report"));
  EXPECT_THAT(Calls("report"), ElementsAre(R"(POST users/42/report {"content":"Cheating-In a game"})"));
}

// Leaves each question open until the test sets the answer, and notes for whom it was asked.
struct Clubs : IClubService, Scoped {
  Task<std::optional<ClubDescription>> PullClubDescriptionByUserIdAsync(int64_t userId) override {
    asked += std::to_string(userId) + ' ';
    // A fresh completion for each question, as the one before has its answer already when the club
    // is asked for again.
    answer = {};
    return answer.GetTask();
  }
  std::string asked;
  Completion<std::optional<ClubDescription>> answer;
};
// Writes down what the profile hands to the club's place.
struct ClubEntrance : Component, IClubDetailEntrance {
  void Set(int64_t clubId, const Json& crest) override { shown = std::to_string(clubId) + crest.Write(); }
  std::string shown;
  BOOST_DESCRIBE_CLASS(ClubEntrance, (Component), (), (), ())
};

TEST_F(ProfilesTest, TheClubIsAskedForAgainAfterAFailure) {
  // Set before Begin(), which opens the game that needs this binding.
  installMore = [](Container& game) { game.Bind<Clubs>().As<IClubService>(); };
  Begin();
  OpenProfile(42);
  auto& clubs = Get<Clubs>();
  Object& place = *Find("Profile").FindChild("Panel/Player/Club/Entrance");
  // The part that is there has to go, so that a search for the interface finds the one that
  // records. The cast is needed because the interface isn't a Component by its type.
  if (auto* own = dynamic_cast<Component*>(place.Get<IClubDetailEntrance>())) place.Remove(*own);
  auto& entrance = place.Add<ClubEntrance>();
  // Names those of the three parts that are on the screen, so that one too many fails as well.
  auto parts = [&] {
    std::string shown;
    for (const char* part : {"Busy", "Requery", "Entrance"}) {
      if (Shown("Club", part)) shown += part;
    }
    return shown;
  };
  EXPECT_EQ(parts(), "Busy");
  // An empty answer counts as a failure, after which the player can ask again.
  clubs.answer.Set(std::nullopt);
  EXPECT_EQ(parts(), "Requery");
  loop.Frame(0.01);
  Tap("Requery");
  EXPECT_EQ(parts(), "Busy");
  clubs.answer.Set(ClubDescription{5, "shell"});
  EXPECT_EQ(parts(), "Entrance");
  // The crest is written as JSON, hence the quotes.
  EXPECT_EQ(entrance.shown, R"(5"shell")");
  EXPECT_EQ(clubs.asked, "42 42 ");
}

// The tabs sort by win, by ratio and by date, each with the highest or newest first: the ratios
// 30, 2.5 and 1.5 belong to the wins 600, 500 and 10K. Numbers may also come as strings, such as
// "600".
TEST_F(ProfilesTest, ReplaysLieInThreeOrders) {
  Begin();
  Run(R"({"type":"update_user_infos","infos":[{"id":1,"uuid":"a","nickname":"A"}, {"id":2,"uuid":"b","nickname":"B","replays":[
      {"id":1,"win":500,"ratio":2.5,"date":"2026-01-02"}, {"id":2,"win":10000,"ratio":"1.5","date":"2025-12-31"},
      {"id":3,"win":"600","ratio":30,"date":"2026-01-01"}]}]})");
  OpenProfile(2);
  std::string shown;
  const Object& replays = *Shown("Profile", "Panel/Player/Column/Replays");
  for (int tab : {0, 1, 2}) {
    replays.Get<TabBar>()->Select(tab);
    loop.Advance(0.1);
    const RecyclingList& list = *replays.GetInChildren<RecyclingList>();
    for (int i : {0, 1, 2}) shown += list.CellAt(i)->FindChild("Win")->Get<Text>()->GetText() + " ";
  }
  EXPECT_EQ(shown, "10K 600 500 600 500 10K 500 600 10K ");
  replays.GetInChildren<RecyclingList>()->CellAt(0)->GetInChildren<Button>()->Clicked().Raise();
  ASSERT_TRUE(Comes([&] { return world.FindByName("VideoWindow"); }));
  EXPECT_EQ(Shown("VideoWindow", "Panel/Owner/Name")->Get<Text>()->GetText(), "B");
  // This player has no replays, so the list must not show.
  OpenProfile(1);
  EXPECT_FALSE(Shown("Profile", "Panel/Player/Column/Replays"));
}

}  // namespace
}  // namespace tidewheel::account
