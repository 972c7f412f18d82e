/*
 * Opens the editor by way of the player's own picture, types into its fields and saves, then looks
 * at the messages and at what reached the server. Faulty input is stopped before any request. A
 * refused save leaves the window open for another try, a good one closes it.
 */
#include "engine/controls/typing/input_field.h"
#include "tests/account/people/people.h"

namespace tidewheel::account {
namespace {

class EditorTest : public PeopleTest {
 protected:
  void Edit(const std::string& player) {
    Begin();
    Run(player);
    Tap("Avatar");
    loop.Advance(0.5);
    Tap("Edit");
    loop.Advance(0.5);
  }
  void Type(const char* field, const std::string& text) {
    Find("Editor").FindChild(std::string("Panel/Content/") + field)->Get<InputField>()->SetText(text);
  }
};

TEST_F(EditorTest, ChecksWhatThePlayerTypes) {
  Edit(R"({"type":"sync_self_profile","id":1001,"nickname":"Marina","user_type":"NewUser"})");
  auto times = [](int count, const char* text) {
    std::string all;
    while (count-- > 0) all += text;
    return all;
  };
  // Blanks at the ends don't count, wide ones included, so the second nickname has 1 character;
  // its slogan is too long as well, but the nickname's fault is told first. An octopus counts as
  // 2, as in UTF-16, so 16 of them make 32, and the 15 further down just fit.
  struct {
    std::string nickname, slogan;
    const char* fault;
  } cases[] = {
      {" a ", "", "A nickname needs at least 2 characters."},
      {"　海\u2003", times(41, "x"), "A nickname needs at least 2 characters."},
      {times(31, "海"), "", "A nickname can have 30 characters at most."},
      {times(16, "🐙"), "", "A nickname can have 30 characters at most."},
      {"ab", times(41, "x"), "A slogan can have 40 characters at most."},
  };
  for (auto& c : cases) {
    Type("Nickname", c.nickname);
    Type("Slogan", c.slogan);
    Tap("Save");
    loop.Advance(0.5);
    EXPECT_TRUE(Shows(c.fault)) << c.nickname;
    TapText("OK");
  }
  EXPECT_TRUE(Calls("users/1001").empty());

  Type("Nickname", " " + times(15, "🐙") + " ");
  Type("Slogan", times(40, "海"));
  // Refuses one call, so the second Save gets through.
  server->Add({.on = "users/1001", .answer = 403});
  Tap("Save");
  ASSERT_TRUE(Comes([&] { return !IsBusy(); }));
  EXPECT_EQ(Calls("users/1001").size(), 1u);
  EXPECT_TRUE(world.FindByName("Editor"));
  loop.Advance(0.5);
  TapText("OK");
  loop.Advance(0.5);
  Tap("Save");
  ASSERT_TRUE(Comes([&] { return Shows("Saved"); }));
  loop.Frame(0.01);
  EXPECT_FALSE(world.FindByName("Editor"));
  EXPECT_TRUE(Shows(times(15, "🐙")));
}

// Those that come from another network stay.
TEST_F(EditorTest, GuestsChooseTheirPicture) {
  struct {
    const char *type, *sent;
  } cases[] = {{"DeviceUser", R"("avatar":"4",)"}, {"FbUser", ""}};
  for (auto& c : cases) {
    Edit(fmt::format(R"({{"type":"sync_self_profile","id":1001,"nickname":"Marina","user_type":"{}"}})",
                     c.type));
    Find("Editor").FindChild("Panel/Content/Avatar")->Get<Button>()->Clicked().Raise();
    loop.Frame(0.01);
    // The chooser opens for the guest only; for the other the save has to go without an avatar.
    if (world.FindByName("AvatarChooser")) Tap("4");
    Tap("Save");
    ASSERT_TRUE(Comes([&] { return Shows("Saved"); }));
    EXPECT_EQ(Calls("users/1001").back(),
              fmt::format(R"(PUT users/1001 {{"slogan":"","nickname":"Marina",{}"_method":"PUT"}})", c.sent));
  }
}

}  // namespace
}  // namespace tidewheel::account
