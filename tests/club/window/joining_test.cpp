/*
 * Plays a member's life through the windows of the whole game: asking, joining, founding, leading,
 * being removed and leaving. What the player does goes through presses, what others do goes
 * straight to the server with As, and the tests compare the calls sent, what is shown and what the
 * managers hold. Several tests delay, cut or script an answer to see that the game ends up where
 * the server has him. The last ones check the server's own rules for roles and how the game takes
 * spoiled answers.
 */
#include "account/people/user_profile_window_factory.h"
#include "club/widgets/club_crest_select_view.h"
#include "engine/controls/typing/input_field.h"
#include "engine/ui/graphics/alpha_group.h"
#include "tests/club/window/club.h"
#include "tests/spoiled_answers.h"

namespace tidewheel::club {
namespace {

TEST_F(ClubTest, JoiningBeingPromotedAndRemoved) {
  SignIn();
  OpenWindow();
  EXPECT_EQ(Get<ClubManager>().TotalUnhandledDataCount().Current(), 1);
  Press(R"({"text":"Harbor Lights"})");
  EXPECT_THAT(Calls("clubs/7"), ElementsAre(HasSubstr("GET")));
  EXPECT_EQ(TextOf("Join/Label"), "Join club");
  Press("Main/Join");
  EXPECT_THAT(Calls("club_memberships"), ElementsAre(HasSubstr("POST clubs/7/")));
  ASSERT_TRUE(!Find("ClubDetailWindow") && Find("InClubPanel"));
  // The members' shares are parts of one prize, so they have to make 100 again whenever someone
  // joins, here him and later frog.
  EXPECT_EQ(AllShares(), 100);
  EXPECT_THAT(Editable(), IsEmpty());
  EXPECT_FALSE(Shows("Requests"));

  PressTab("Bank");
  // Frog asks while the player is still a plain member, so the promotion has to bring him the
  // requests that are already there. It adds the tab but leaves him on the bank's page.
  As(frog, "POST clubs/7/club_requests");
  As(felix, On(Me(), "PUT", "promote"));
  Pass(1);
  EXPECT_TRUE(Shows("Requests") && Find("Pages/Bank"));
  // A request, a gift, and the loot of each level that the club holds.
  EXPECT_GT(Get<ClubManager>().TotalUnhandledDataCount().Current(), 2);
  PressTab("Members");
  // Promoted, he may edit plain members but neither the leader nor others of his own rank.
  EXPECT_THAT(Editable(), testing::AllOf(testing::Not(IsEmpty()), testing::Each("Member")));
  PressTab("Requests");
  Press("Row/Accept");
  EXPECT_TRUE(Club().Members().Find(frog) && Find("Requests/Status/Empty"));
  EXPECT_EQ(AllShares(), 100);

  PressTab("Club life");
  // The talk is left open on purpose: being kicked has to close it along with the club's panel.
  Press("Life/Talk");
  ASSERT_TRUE(Find("ChatAndLog/Panel"));
  As(felix, On(Me(), "DELETE", "kick"));
  Pass(1);
  EXPECT_TRUE(Shows("You have been removed from the club.") && Find("NotInClubPanel"));
  EXPECT_FALSE(Find("ChatAndLog/Panel")) << "it has that club's talk";
  EXPECT_THAT(TakeErrors(), IsEmpty());
}

TEST_F(ClubTest, WhoHasAskedAClubIsShownThat) {
  SignIn();
  SetAccess(ClubJoinType::Private);
  OpenWindow();
  EXPECT_FALSE(Shows("Request sent"));
  Press("ClubWindow/Panel/Close");
  // The list is made before he asks but arrives 3.5 seconds after it was called for. The four
  // presses and openings up to the first check take about 2.4, and with 2 more the old list is in.
  // It knows nothing of his request and must not wipe it out.
  Server().Add({.on = "clubs", .late = 3.5});
  OpenWindow();
  OpenClub(7);
  Press("Main/Join");
  PressOk();
  EXPECT_TRUE(Shows("Request sent")) << "its row";
  Pass(2);
  EXPECT_TRUE(Shows("Request sent")) << "the clubs are listed anew by now";
  OpenClub(7);
  EXPECT_EQ(TextOf("Join/Label"), "Request sent");
}

TEST_F(ClubTest, ARequestCountsWhileItsClubIsPrivateAndHeIsInNone) {
  SignIn();
  SetAccess(ClubJoinType::Private);
  As(Me(), "POST clubs/7/club_requests");
  // Now that anyone can join, the old request means nothing, and the button has to offer joining
  // and not stay blocked.
  SetAccess(ClubJoinType::Public);
  OpenWindow();
  EXPECT_FALSE(Shows("Request sent"));
  OpenClub(7);
  EXPECT_EQ(TextOf("Join/Label"), "Join club");
  EXPECT_TRUE(Find("Main/Join")->Get<Button>()->IsInteractable());

  // Asks a second club and then joins Felix's. Once he has quit that one he is in none again, and
  // the request must not come back.
  OpenClub(6);
  Press("Main/Join");
  PressOk();
  EXPECT_TRUE(Shows("Request sent"));
  JoinFelix();
  Club().Quit();
  Pass(1);
  ASSERT_TRUE(Find("NotInClubPanel"));
  EXPECT_FALSE(Shows("Request sent")) << "joining another has ended it";

  // The list on the screen still has the club as public, so the row must go by the request he has
  // just made.
  SetAccess(ClubJoinType::Private);
  OpenClub(7);
  Press("Main/Join");
  PressOk();
  EXPECT_TRUE(Shows("Request sent")) << "it was public when it was listed";
}

TEST_F(ClubTest, WhoLooksThroughTheClubsStaysWhereHeIsWhenTheyAreListedAnew) {
  SignIn();
  OpenWindow();
  auto& list = *Find("Rows/List")->Get<RecyclingList>();
  // With nothing to scroll, the position and the range would both be 0, and the last check would
  // hold whatever the game did.
  ASSERT_GT(list.Range(), 0);
  list.SetPosition(list.Range());
  // Stands for pulling the list past its end, which has the clubs listed anew.
  list.PulledBeyond().Send(ScrollEnd::End);
  Pass(1);
  EXPECT_EQ(list.Position(), list.Range());
}

TEST_F(ClubTest, FoundingAndLeading) {
  SignIn();
  OpenWindow();
  PressTab("Start a club");
  auto write = [&](const char* field, const char* text) { Find(field)->Get<InputField>()->SetText(text); };
  // A name of blanks counts as empty, the wide one (U+3000) included, so the tap sends nothing and
  // shows a hint. The hint is still full after 4.8 seconds and gone 1 second later.
  write("Words/Name", " \u3000 ");
  write("Words/Description", " Ahoy ");
  Tap("Rules/Create");
  for (auto [seconds, alpha] : {std::pair(4.8, 1), {1, 0}}) {
    Pass(seconds);
    EXPECT_EQ(Find("NameHint")->Get<AlphaGroup>()->GetAlpha(), alpha);
  }
  // The blanks around it are cut off, but the markup stays part of the name and is shown as it was
  // written.
  write("Words/Name", " <b>Gulls ");
  Press("Words/Badge");
  Press("Signs/Plus");
  Press("Sheet/Buttons/Ok");
  const Json crest = ToJson(Find("Badge/Crest")->Get<ClubCrestView>()->CurrentCrest());
  Press("Rules/Create");
  // Numbers go out as text, and the crest as JSON written into a string. Only one POST may have
  // been made, so the tap with the blank name sent none.
  const Json sent = Json::Object({{"name", "<b>Gulls"},
                                  {"description", "Ahoy"},
                                  {"icon", crest.Write()},
                                  {"guard_day", "7"},
                                  {"join_type", "0"},
                                  {"join_level", "1"}});
  EXPECT_THAT(Calls("clubs"), testing::Contains(HasSubstr("POST")).Times(1));
  EXPECT_EQ(Calls("clubs").back(), "POST clubs " + sent.Write());
  EXPECT_TRUE(Shows("<b>Gulls"));
  // Founding costs 200,000 of the 1,000,000 he starts with.
  EXPECT_EQ(Coins(), 800'000);

  // Settings that aren't among the options are shown and sent as they are.
  As(Me(), "PUT clubs/101",
     {{"description", "x"}, {"icon", crest}, {"guard_day", 3}, {"join_type", 0}, {"join_level", 4}});
  Pass(0.5);
  Press("Actions/EditClub");
  EXPECT_EQ(TextOf("Rules/Guard/Value"), "3 days");
  // The level of 4 lies between the options, and a step down from it leads to 200. The guard days,
  // which he doesn't touch, go out as the 3 they were.
  Press("JoinLevel/Minus");
  Press("Rules/Save");
  EXPECT_THAT(Calls("clubs/101"),
              testing::Contains(HasSubstr(R"("guard_day":"3","join_type":"0","join_level":"200")")));
  ASSERT_TRUE(Find("InClubPanel"));

  // Puts the level back from 200 to 1, so that it can't keep frog out.
  As(Me(), "PUT clubs/101",
     {{"description", "x"}, {"icon", crest}, {"guard_day", 3}, {"join_type", 0}, {"join_level", 1}});
  As(frog, "POST clubs/101/club_memberships");
  Pass(0.5);
  Press(R"({"path":"Row/Edit","index":1})");
  // The server promotes frog, but the answer is lost. The game shows an error and must still show
  // the new role.
  Server().Add({.on = "promote", .cut = server::Cut::after});
  Press("Actions/Promote");
  PressOk();
  PressOk();  // the error
  EXPECT_EQ(TextOf("Side/Person/Role"), "Co-leader");
  Press("Actions/SetLimit");
  Press("Coin/Allow");
  // The slider's 12,345 is taken as 12,300.
  Find("Coin/Slider")->Get<Slider>()->SetValue(12'345);
  Press("Content/Buttons/Ok");
  EXPECT_EQ(Club().Members().Find(frog)->WithdrawCoinLimit, 12'300);
  Press("Actions/Kick");
  PressOk();
  EXPECT_FALSE(Find("ClubMemberDetailWindow") || Club().Members().Find(frog));

  // The upgrade costs 500,000. With 499,999 in the bank Ok can't be pressed, and the 1 coin of the
  // second round makes it enough.
  for (auto [deposit, isEnough] : {std::pair(499'999, false), {1, true}}) {
    Get<ClubBankManager>().Deposit({.coin = deposit});
    Pass(0.5);
    Press("Actions/Upgrade");
    EXPECT_EQ(Find("Content/Buttons/Ok")->Get<Button>()->IsInteractable(), isEnough);
    Press(isEnough ? "Content/Buttons/Ok" : "Content/Buttons/Cancel");
  }
  EXPECT_EQ(TextOf("Facts/MemberCount/Value"), "1/20");

  // The last one takes the bank with him.
  Get<ClubBankManager>().Deposit({.coin = 70});
  Pass(0.5);
  Press("Actions/Settings");
  Press("Sheet/Quit");
  EXPECT_TRUE(Shows("You are its last member: the club ends, and you get all that is in its bank."));
  PressOk();
  EXPECT_TRUE(Find("NotInClubPanel"));
  // Of 800,000 the upgrade took 500,000. The 70 he paid in afterwards come back when the club
  // ends, which makes 300,000.
  EXPECT_EQ(Coins(), 300'000);
}

TEST_F(ClubTest, HisOwnRowShowsWhatHeHasNow) {
  SignIn();
  JoinFelix();
  OpenWindow();
  PressTab("Members");
  // The first round changes nothing and checks the row as it was built; the second adds 500,000
  // while it is on the screen. Only the row marked as his own is compared.
  for (auto [gain, shown] : {std::pair(0, "1M"), {500'000, "1.5M"}}) {
    Await(Play(fmt::format(R"({{"type":"change_balance","coin":{}}})", gain)));
    Pass(0.1);
    for (Object* row : Find("Rows/List/Content")->Children()) {
      if (row->FindChild("Own")->IsActiveInTree())
        EXPECT_EQ(row->FindChild("Assets")->GetAllInChildren<Text>().front()->GetText(), shown);
    }
  }
}

TEST_F(ClubTest, ANewNameIsSeenAtOnce) {
  SignIn();
  JoinFelix();
  As(frog, "POST clubs/7/club_requests");
  As(felix, On(Me(), "PUT", "promote"));
  OpenWindow();
  // Three places that show a name: a request, another member's row and his own. The promotion
  // above is what lets him see the requests.
  for (auto [tab, player, name] :
       {std::tuple("Requests", frog, "Newt"), {"Members", felix, "Otter"}, {"Members", Me(), "Heron"}}) {
    PressTab(tab);
    As(player, fmt::format("PUT users/{}", player), {{"nickname", name}});
    Pass(0.5);
    EXPECT_TRUE(Shows(name)) << name;
  }
}

TEST_F(ClubTest, ADescriptionMayStayThoughItIsLongerThanHeCouldWrite) {
  SignIn();
  FoundClub();
  // FoundClub goes straight to the server, so he signs in again to have the game start with the
  // club.
  SignIn();
  // A copy, so the description that the game holds changes only through the event played below.
  ClubDescription longer = *Club().Description().Current();
  longer.Announcement = std::string(300, 'x');
  Await(Play(
      Json::Object({{"type", "update_club_description"}, {"club_description", ToJson(longer)}}).Write()));
  OpenWindow();
  Press("Actions/EditClub");
  Answer("clubs/101", "");
  Press("Rules/Save");
  // He saves without touching the text, and all 300 characters have to go out, not a shortened
  // form.
  EXPECT_THAT(Calls("clubs/101").back(), HasSubstr(longer.Announcement));
}

TEST_F(ClubTest, AFounderWhoseAnswerWasLostFindsHisClub) {
  WriteContent("server/strict.json", "true");
  // The club is founded and paid for, but the answer is lost, so the game has to look up where he
  // is. In the second round the server's balance script runs while that look-up is still waiting.
  // Both must end in the club with the price taken once and no error shown.
  for (const bool isTold : {false, true}) {
    ForgetAll();
    SignIn();
    OpenWindow();
    PressTab("Start a club");
    for (const char* field : {"Words/Name", "Words/Description"})
      Find(field)->Get<InputField>()->SetText("Gulls");
    Server().Add({.on = "clubs", .cut = server::Cut::after});
    Server().Add({.on = "club_description", .delay = 1});
    Press("Rules/Create");
    Pass(0.5);
    if (isTold) Server().Script(Json::Parse(R"({"on":"balance"})"));
    Pass(2);
    EXPECT_TRUE(Find("InClubPanel") && !Find("DialogWindow"));
    EXPECT_EQ(Coins(), 800'000);
  }
}

TEST_F(ClubTest, AnAnswerFromBeforeHeJoinedDoesNotPutHimOut) {
  SignIn();
  Server().Add({.on = "club_description",
                .delay = 2,
                .answer = 200,
                .body = Json::Parse(R"({"events":[{"type":"render_club_description"}]})")});
  // The scripted answer names no club and takes 2 seconds, while he joins after 0.5. It is out of
  // date when it arrives, so the look-up has to give 7 and leave him in the club.
  const auto asked = Club().LookUpAsync();
  Pass(0.5);
  JoinFelix();
  EXPECT_EQ(Await(asked), 7);
  EXPECT_TRUE(IsInClub());
}

TEST_F(ClubTest, ALookUpWithoutAnAnswerIsNoNews) {
  SignIn();
  Json joined = As(Me(), "POST clubs/7/club_memberships");
  // The dialog comes first, so the news that he has joined waits behind it while the look-up is
  // refused. An empty result means that nothing was learnt, not that he is in no club; once Ok is
  // pressed the news goes through.
  joined.Insert(0, Json::Parse(R"({"type":"render_dialog","content":"Ahoy"})"));
  Get<net::EventQueueRunner>().RunAsync(joined).Forget();
  Server().Add({.on = "club_description", .answer = 422});
  EXPECT_EQ(Await(Club().LookUpAsync()), std::nullopt);
  PressOk();
  EXPECT_TRUE(IsInClub());
}

TEST_F(ClubTest, HeIsWhereHeIsThoughOnlyTheRepeatWasAnsweredAndRefused) {
  WriteContent("server/strict.json", "true");
  SignIn();
  OpenClub(7);
  // The first call puts him in the club, but only the repeat is answered, and it is refused
  // because he is already in. The game must go by where he is and show no error. Leaving is
  // checked in the same way.
  Server().Add({.on = "club_memberships", .cut = server::Cut::after});
  Press("Main/Join");
  Pass(2);
  EXPECT_TRUE(IsInClub() && Club().Myself().Current());
  EXPECT_FALSE(Find("ClubDetailWindow") || Find("DialogWindow"));
  Server().Add({.on = "leave", .cut = server::Cut::after});
  Club().Quit();
  Pass(2);
  EXPECT_FALSE(IsInClub() || Find("DialogWindow"));
}

TEST_F(ClubTest, TheDetailWindowShowsAndJoinsOnlyTheClubLastAskedFor) {
  SignIn();
  // The answer for club 7 comes after 2 seconds, when the window has already moved on to 6 and
  // failed. It must not fill the window, or Join would be for a club he no longer looks at.
  Server().Add({.on = "clubs/7", .delay = 2});
  OpenClub(7);
  Server().Add({.on = "clubs/6", .answer = 404});
  OpenClub(6);
  Pass(3);
  EXPECT_TRUE(Find("Status/Failed") && !Find("Main/Join"));
  // The first of these asks again because the last answer was a failure; the second finds the club
  // known and makes no call. With the failed one that makes 2.
  for (int i = 0; i < 2; ++i) OpenClub(6);
  EXPECT_EQ(Calls("clubs/6").size(), 2);
  EXPECT_EQ(TextOf("Head/Name"), "Hot Streak");
  EXPECT_EQ(TextOf("Join/Label"), "Ask to join");
  Press("Main/Join");
  EXPECT_TRUE(Find("DialogWindow") && !Find("ClubDetailWindow"));
  // This club has to be asked, so he gets in only when the server lets him, for which there are 10
  // seconds.
  ASSERT_TRUE(Until([&] { return IsInClub(); }, 10));
  EXPECT_EQ(Club().Description().Current()->ClubId, 6);
}

TEST_F(ClubTest, SearchesAndInvitations) {
  SignIn();
  OpenWindow();
  Press("Find/Filter");
  Press("Sheet/Go");
  // The filter is sent with the values it opens with. Join type 0 is for clubs that anyone can
  // enter, so Night Owls isn't found.
  EXPECT_THAT(
      Calls("search").back(),
      HasSubstr(
          R"({"min_member_count":"1","max_member_count":"100","join_level":"1","min_level":"1","join_type":"0"})"));
  EXPECT_TRUE(Shows("Harbor Lights") && !Shows("Night Owls"));

  // One handle stops at the other, and can be taken back from there.
  Press("Find/Filter");
  Do(R"({"do":"drag","on":{"path":"Room/Lower"},"to":[1270,240]})");
  EXPECT_EQ(TextOf("Lower/Text") + TextOf("Upper/Text"), "100100");
  // Both handles now stand at 100, one on top of the other. Dragging to the left from there has to
  // move the lower one, or they would be stuck: it goes back to 1 and the upper one stays, which
  // reads 1 and 100.
  Do(R"({"do":"drag","on":{"path":"Room/Upper"},"to":[10,240]})");
  EXPECT_EQ(TextOf("Lower/Text") + TextOf("Upper/Text"), "1100");

  PressTab("Invitations");
  const char* other =
      R"({"type":"sync_club_invitations","club_invitations":[{"id":9,"club_description":{"id":3,"name":"Other"}}]})";
  EXPECT_TRUE(Shows("Night Owls"));
  // A sync replaces the whole list, so the invitation shown before has to go.
  Await(Play(other));
  Pass(0.2);
  EXPECT_FALSE(Shows("Night Owls"));
  EXPECT_EQ(TextOf("Row/Number"), "1");
  Press(R"({"text":"Other"})");
  Press("Main/Join");
  EXPECT_THAT(Calls("club_memberships"), ElementsAre(HasSubstr("clubs/3/")));
  EXPECT_FALSE(IsInClub());  // the server knows of no such invitation
}

TEST_F(ClubTest, AProfileWhoseClubCannotBeReadOffersToAskAgain) {
  SignIn();
  // The club comes as a list where an object is expected. That must count as a failure he can
  // retry, and not as a player without a club.
  Answer("club_description", R"({"type":"render_club_description","club_description":[7]})");
  Get<account::UserProfileWindowFactory>().Create(felix);
  Press("Club/Requery");
  EXPECT_TRUE(Find("Club/Entrance/Crest"));
}

TEST_F(ClubTest, AProfileLeadsToTheClubIfThereIsOne) {
  SignIn();
  for (auto [player, hasClub] : {std::pair(frog, false), {felix, true}}) {
    Get<account::UserProfileWindowFactory>().Create(player);
    Pass(1);
    EXPECT_EQ(Find("Entrance/Crest/Unknown") == nullptr, hasClub);
    Press("Club/Entrance");
    EXPECT_EQ(Find("ClubDetailWindow") != nullptr, hasClub);
    // Closed, so that the next round doesn't press the entrance in frog's profile.
    if (!hasClub) Press("Panel/Close");
  }
}

TEST_F(ClubTest, ACrestChooserWithoutPicturesChoosesNone) {
  SignIn();
  auto& chooser = *Await(Get<shell::GameObjectFactory>().CreateTaskAsync<ClubCrestSelectView>(
      "club/crest_selector", net::SystemStatus::Type::None));
  // Leaves the spinners nothing to choose from. Selecting a crest by name must then end in an
  // empty name and not reach into an empty list.
  for (auto* each : chooser.GetObject().GetAllInChildren<SpriteOptionsSpinner>(true)) each->Options.clear();
  chooser.SelectCrest({"ruby", "star"});
  EXPECT_EQ(chooser.GetSelectedCrest().Background, "");
}

TEST_F(ClubTest, TheServerDecidesWhatARoleMayDo) {
  SignIn();
  JoinFelix();
  constexpr int64_t coLeader = 212, member = 213, stranger = 9;
  // Who calls, and what he may not do. On finds the membership through the game's own list, so
  // those acted upon have to be members that the player can see, while the caller needn't be one.
  // Nobody may act on the leader, and the leader can't demote himself.
  const std::pair<int64_t, std::string> refused[] = {{member, On(Me(), "DELETE", "kick")},
                                                     {coLeader, On(felix, "DELETE", "kick")},
                                                     {coLeader, On(member, "PUT", "promote")},
                                                     {felix, On(felix, "PUT", "demote")},
                                                     {coLeader, On(member, "PUT", "set_permission")},
                                                     {member, On(felix, "DELETE", "leave")},
                                                     {stranger, On(member, "PUT", "promote")},
                                                     {coLeader, "POST club_transactions/construct"},
                                                     {member, "PUT club_requests/1/approve"},
                                                     {frog, "POST clubs/6/club_memberships"},
                                                     {frog, "POST clubs/5/club_memberships"},
                                                     {member, "POST clubs/5/club_memberships"},
                                                     {member, "POST club_transactions/withdraw"},
                                                     {frog, "POST club_transactions/deposit"}};
  for (auto& [player, call] : refused) {
    // The same body goes with each call. Its 20,001 coins are one more than the 20,000 that a
    // member is allowed to withdraw in the bank's tests.
    EXPECT_THROW(As(player, call, {{"type", "none"}, {"coin", 20'001}}), server::Refusal)
        << player << ' ' << call;
  }
  // The leader himself may leave, and the club must not stay without one: the co-leader takes his
  // place.
  As(felix, On(felix, "DELETE", "leave"));
  Pass(0.5);
  EXPECT_EQ(Club().Members().Find(coLeader)->Role, RoleInClub::Leader);
}

// Tries the detail window, joining and a deposit against spoiled answers. Only the deposit asks
// for a sign-in first, as it takes coins from a balance.
TEST_F(SpoiledAnswersTest, OfClubs) {
  Try({.path = "clubs/7", .act = [this] { ClubDetailWindow::Open(Get<shell::GameObjectFactory>(), 7); }});
  Try({.path = "club_memberships", .act = [this] { Get<ClubService>().JoinAsync(7).Forget(); }});
  Try({.path = "deposit",
       .act = [this] { Get<ClubBankManager>().Deposit({.coin = 10}); },
       .needsSignIn = true});
}

}  // namespace

}  // namespace tidewheel::club
