/*
 * Tests the part of the menus behind a password: the entry of digits, the windows of the two
 * levels, the identifiers and the change of passwords. Most tests log in through the menu, work in
 * the window that opens and go back by Leave, since the helpers expect to start from the main
 * menu. Where it matters, they also look at the files on the disk. The last test installs a
 * cabinet from the scene printed in the readme.
 */
#include "core/data/cipher.h"
#include "fishing/backstage/number_entry.h"
#include "fishing/backstage/passwords.h"
#include "tests/fishing/backstage/backstage.h"

namespace tidewheel::fishing {
namespace {

class SystemSettings : public BackstageTest {
 protected:
  void SetUp() override {
    // The menus have to be open first, as the passwords belong to an object of the running scene.
    OpenMenus();
    Passwords().AdminFactoryPassword = admin;
    Passwords().ArenaFactoryPassword = arena;
  }
  static OperatorPasswords& Passwords() { return First<OperatorPasswords>(); }
  const Folder& Data() { return Get<AppFolders>().data; }

  // Digits also confirms what it has typed, so this ends either in a window or in the entry that
  // refused.
  void LogIn(const char* password) {
    Choose("System");
    Digits(password);
  }
  // The window that it opens; the menu is back afterwards.
  std::string OpenedBy(const char* password) {
    LogIn(password);
    // A window is left by its own row, a refused entry by n; both lead back to the menu, so calls
    // can follow each other.
    for (const char* window : {"AdminWindow", "ArenaWindow"}) {
      if (!Find(window)) continue;
      Choose("Leave");
      return window;
    }
    EXPECT_TRUE(Find("PasswordEntry"));
    Keys("n");
    return "";
  }
  // The new password is asked for twice, and each entry is confirmed by itself.
  void SetPassword(const char* row, const char* password) {
    Choose(row);
    Digits(password);
    Digits(password);
  }
  // The three texts of the entry and its dash, with _ for a blank.
  std::string Entry() {
    std::string all;
    for (const char* text : {"Places/Front", "Places/Current", "Places/Back", "Places/Dash"})
      all += Find(text)->Get<Text>()->GetText() + "|";
    // The blank is a figure space, three bytes long in UTF-8, hence the 3 that are replaced.
    for (size_t at; (at = all.find("\u2007")) != std::string::npos;) all.replace(at, 3, "_");
    return all;
  }

  static constexpr const char *admin = "010101", *arena = "000020";
};

TEST_F(SystemSettings, DigitsAreEnteredPlaceByPlace) {
  Backstage().Ctrl_SystemSettingPswInput().IsSecret = false;
  Choose("System");
  // An empty place starts at 0 with u and at 9 with d. r does nothing on an empty place, as the
  // second r of "rr" shows, and y nothing while digits are missing. On a place that has a digit,
  // the first u only picks it up: after "urll" it shows the 9 again.
  const std::pair<const char*, const char*> steps[] = {
      {"r", "|||-|"},        {"u", "|0|_||"},     {"d", "|9|_||"},
      {"uu", "|1|_||"},      {"rr", "1|||_-|"},   {"dry", "19|||__-|"},
      {"urll", "190|||_-|"}, {"u", "1|_9|__0||"}, {"rrurururr", "190000|||_____-|"}};
  for (auto [keys, shown] : steps) {
    Keys(keys);
    EXPECT_EQ(Entry(), shown) << keys;
  }
  // While u is held, l doesn't move to another place. The last digit is picked up as 0 and goes on
  // to 2.
  Hold('u');
  Keys("l");
  Pass(1.05);
  LetGo('u');
  Pass(0.2);
  EXPECT_EQ(Entry(), "19000|_____2|______||");
  // The digit blinks once the key is up: seen after 0.2 seconds, gone 0.4 later.
  EXPECT_TRUE(Find("Places/Current")->Get<Text>()->IsOn());
  Pass(0.4);
  EXPECT_FALSE(Find("Places/Current")->Get<Text>()->IsOn());

  // y offers a wrong password and n closes the entry; opened again, it begins empty.
  Keys("yn");
  EXPECT_EQ(Chosen(), "System");
  Keys("y");
  EXPECT_EQ(Entry(), "|||-|");
}

TEST_F(SystemSettings, OfAPasswordOnlyTheDigitThatIsChangedShows) {
  // Enters 1, 9 and 0, goes back to the second place and picks up its 9. In a password the others
  // show as dots; the table's number further down shows them all.
  const char* keys = "uurdrurllu";
  Choose("System");
  Keys(keys);
  EXPECT_EQ(Entry(), "•|_9|__•||");
  Keys("rn");

  LogIn(arena);
  Choose("ArenaPassword");
  Keys(keys);
  Keys("r");
  EXPECT_EQ(Entry(), "•••|||__-|");
  Keys("n");
  Choose("Table");
  Keys(keys);
  EXPECT_EQ(Entry(), "1|_9|__0||");
}

TEST_F(SystemSettings, AnIdentifierThatCannotBeStoredStaysInItsEntry) {
  LogIn(admin);
  Keys("y");
  SetDiskRefuses(true);
  Digits("007");
  EXPECT_TRUE(Find("NumberEntry"));
  EXPECT_FALSE(Find("SystemSettings/Hint"));
  // The setting keeps its old number as long as the disk hasn't taken the new one.
  EXPECT_EQ(Setting().Dat_IdLine.Val(), 388);
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("not saved")));

  SetDiskRefuses(false);
  // The entry still holds the digits, so confirming once more is enough.
  Keys("y");
  EXPECT_EQ(TextOf("AdminWindow/Line/Value"), "007");
}

TEST_F(SystemSettings, IdentifiersAreStoredWhenTheyAreConfirmed) {
  LogIn(admin);
  Keys("y");
  Digits("007");
  EXPECT_EQ(TextOf("AdminWindow/Line/Value"), "007");
  EXPECT_EQ(TextOf("SystemSettings/Hint"), "The identifier is stored");
  Choose("Table");
  // One digit is too few, so nothing is stored. n closes the entry but not the window behind it,
  // which is left by its Leave row.
  Digits("1");
  Keys("nn");
  EXPECT_FALSE(Find("MainMenu") || Find("NumberEntry"));
  EXPECT_EQ(Setting().Dat_IdTable.Val(), 88111111);
  Choose("Leave");

  LogIn(arena);
  EXPECT_FALSE(Find("SystemSettings/Hint"));
  Keys("y");
  Digits("00000123");
  EXPECT_EQ(TextOf("ArenaWindow/Table/Value"), "00000123");
  // The hint stays for about 3 seconds after the identifier was stored.
  Pass(2.8);
  EXPECT_TRUE(Find("SystemSettings/Hint"));
  EXPECT_TRUE(Goes("SystemSettings/Hint", 0.3));
  Choose("Leave");
  Choose("Books");
  // Identifiers are kept as numbers: the windows fill them up with zeros, the accounts don't.
  EXPECT_EQ(TextOf("Accounts/Line/Value"), "7");
  EXPECT_EQ(TextOf("Accounts/Table/Value"), "123");
}

TEST_F(SystemSettings, TheAdminTakesTheLanguageOffTheParameterPage) {
  LogIn(admin);
  // r does nothing on the first row. Two steps up go round past Leave to the language, where l, r
  // and l switch it three times, from Yes to No.
  Keys("ruulrl");
  EXPECT_EQ(TextOf("OffersLanguage/Value"), "No");
  Choose("Leave");
  Choose("Settings");
  EXPECT_FALSE(Find("Parameters/Language"));
  // Up from the first row goes round through the last three to the highest bet. The cursor doesn't
  // stop where the hidden row would be.
  Keys("uuuu");
  EXPECT_EQ(Chosen(), "MaxBet");
  Keys("d");
  EXPECT_EQ(Chosen(), "Defaults");
}

TEST_F(SystemSettings, APasswordReplacesThatOfTheFactoryForGood) {
  ASSERT_FALSE(Data().Has("DataFiles"));
  EXPECT_EQ(OpenedBy(arena), "ArenaWindow");
  LogIn(admin);
  SetPassword("ArenaPassword", "001234");
  Choose("Leave");
  const std::string file = Data().Read("DataFiles/arenaPsw").value();
  // Pins the file byte for byte, so a change in how it is made, which would lock out cabinets with
  // stored passwords, fails here.
  EXPECT_EQ(file, std::string("\x10\x48\x41\x3f\x23\x3f\x30\x3f\x1a\x30\x3f\x7f\x66\x06\x3f\x3f\x3f", 17));
  EXPECT_EQ(OpenedBy("001234"), "ArenaWindow");
  EXPECT_EQ(OpenedBy(arena), "");

  // A file cut short, emptied or zeroed opens nothing. It doesn't bring the factory's password
  // back either, so spoiling the file is no way in.
  for (const std::string& damaged : {file.substr(0, 5), std::string(), std::string(file.size(), '\0')}) {
    Data().Write("DataFiles/arenaPsw", damaged);
    EXPECT_EQ(OpenedBy("001234"), "");
    EXPECT_EQ(OpenedBy(arena), "");
  }
  LogIn(admin);
  EXPECT_THAT(TakeErrors(),
              testing::AllOf(testing::SizeIs(7), testing::Each(testing::HasSubstr("arenaPsw"))));
  SetPassword("ArenaPassword", "000001");
  SetPassword("AdminPassword", "000002");
  Choose("Leave");
  EXPECT_EQ(OpenedBy("000001"), "ArenaWindow");
  EXPECT_EQ(OpenedBy("000002"), "AdminWindow");
  EXPECT_EQ(OpenedBy(admin), "");
}

TEST_F(SystemSettings, APasswordTakesTwoEqualEntries) {
  LogIn(arena);
  Choose("ArenaPassword");
  Digits("000001");
  Digits("000002");
  EXPECT_EQ(TextOf("SystemSettings/Hint"), "The two entries differ. Begin again.");
  // Six places with 0, the last one not yet confirmed.
  Keys("urururururu");
  Hold('u');
  Keys("y");
  Pass(1);
  LetGo('u');
  EXPECT_EQ(Entry(), "|||-|") << "a key that is held over the confirmation steps no digit";
  EXPECT_EQ(TextOf("NumberEntry/Prompt"), "Enter the new password again");
  Keys("n");
  // Leaving between the two entries writes nothing.
  EXPECT_FALSE(Data().Has("DataFiles/arenaPsw"));
}

TEST_F(SystemSettings, APasswordThatOpensTheOtherLevelIsRefused) {
  LogIn(arena);
  SetPassword("ArenaPassword", admin);
  EXPECT_EQ(TextOf("SystemSettings/Hint"), "This password can't be used. Choose another.");
  // The refused entry stays open and starts over, so a new password can be typed at once.
  Digits("000001");
  Digits("000001");
  Choose("Leave");
  EXPECT_EQ(OpenedBy("000001"), "ArenaWindow");
  // The rule holds both ways: the admin can't take the password of the arena.
  LogIn(admin);
  SetPassword("AdminPassword", "000001");
  EXPECT_TRUE(Find("NumberEntry"));
  EXPECT_FALSE(Data().Has("DataFiles/adminPsw"));
}

TEST_F(SystemSettings, WhatNeedsAMissingSettingIsRefused) {
  Passwords().ArenaFactoryPassword = "";
  EXPECT_EQ(OpenedBy("000000"), "");
  // Stored while the key is still there, so the refusal below is due to the key and not to a
  // missing password.
  Passwords().SetPassword(UIState::Arena, 1);
  Passwords().DigestKey = "";
  EXPECT_EQ(OpenedBy("000001"), "");
  LogIn(admin);
  SetPassword("AdminPassword", "000002");
  EXPECT_TRUE(Find("NumberEntry"));
  EXPECT_FALSE(Find("SystemSettings/Hint"));
  EXPECT_FALSE(Data().Has("DataFiles/adminPsw"));
  EXPECT_THAT(TakeErrors(),
              testing::AllOf(testing::SizeIs(4), testing::Each(testing::HasSubstr("no DigestKey"))));
}

class NewCabinet : public SystemSettings {
 protected:
  // Opens no menus yet: the scene has to be written before the cabinet starts from it.
  void SetUp() override {}
  void Install(const std::string& scene) {
    WriteContent("cabinet/main.scene.json", scene);
    SwitchOn();
    OpenMenus();
  }
};

TEST_F(NewCabinet, OpensToWhomTheReadmeSaysAndToNobodyElse) {
  Install(R"({"template": "cabinet/cabinet"})");
  for (const char* password : {"111111", "000000"}) EXPECT_EQ(OpenedBy(password), "");

  // Takes the first JSON block after the heading, from the folder in which the tests run.
  const std::string readme = Folder(".").Read("README.md").value(), begin = "```json\n";
  std::string scene = readme.substr(readme.find(begin, readme.find("## The cabinet")) + begin.size());
  scene.resize(scene.find("```"));
  for (const auto& [blank, own] : {std::pair<std::string, std::string>("14 SMALL LETTERS", "anownersownkey"),
                                   {"32 LETTERS", "the tool's own key for its files"},
                                   {"16 LETTERS", "its other secret"},
                                   {"6 DIGITS", "246810"},
                                   {"6 OTHER DIGITS", "135791"}}) {
    // Each blank has to be found, so a readme whose wording changes fails here and not later with
    // a puzzling login.
    ASSERT_NE(scene.find(blank), std::string::npos);
    scene.replace(scene.find(blank), blank.size(), own);
  }
  // Has to lie there before the start, which reads the line's number 7 from it.
  Get<AppFolders>().data.Write("config",
                               core::Encrypt(R"(<GameConfig><A IDLine="7"/></GameConfig>)",
                                             "the tool's own key for its files", "its other secret"));
  Install(scene);
  EXPECT_EQ(Setting().Dat_IdLine.Val(), 7);
  for (auto [password, window] :
       {std::pair("246810", "AdminWindow"), {"135791", "ArenaWindow"}, {"111111", ""}, {"000000", ""}})
    EXPECT_EQ(OpenedBy(password), window) << password;
  LogIn("246810");
  SetPassword("AdminPassword", "024680");
  Choose("Leave");
  EXPECT_EQ(OpenedBy("024680"), "AdminWindow");
  EXPECT_EQ(OpenedBy("246810"), "");

  SwitchOn();
  // On this cabinet these two keys leave the current gain at 0.
  Strike({KeyCode::Digit5});
  Strike({KeyCode::RightBracket});
  EXPECT_EQ(Setting().His_GainCurrent.Val(), 0);
}

}  // namespace
}  // namespace tidewheel::fishing
