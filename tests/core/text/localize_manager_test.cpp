/*
 * Checks how a language is chosen, kept and announced, how texts are found and merged from files,
 * and how the device's language is read from the environment. Most tests set up Services and then
 * reach the manager through Utils, as the app does. One reads the real texts under content/texts,
 * a relative path, so the tests must run in the folder that contains it.
 */
#include "core/text/localize_manager.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

#include "core/text/localize.h"
#include "engine/base/log.h"
#include "engine/json/record.h"
#include "engine/platform/preferences.h"
#include "tests/core/services.h"

namespace tidewheel::core {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(LocalizeManager, NamesTheLanguage) {
  Services services;
  // A language without texts, such as "de", gets the English acronym, name and message.
  struct {
    const char *code, *acronym, *name, *message;
  } cases[] = {{"en", "en", "English", "Hi"},
               {"zh-CN", "sc", "Chinese (Simplified)", "你们好"},
               {"zh-TW", "tc", "Chinese (Traditional)", "你們好"},
               {"de", "en", "English", "Hi"}};
  for (auto& c : cases) {
    services.Speak(c.code);
    EXPECT_EQ(Utils::LocalizeManager().CurrentLanguageAcronym(), c.acronym);
    EXPECT_EQ(Utils::LocalizeManager().CurrentLanguageName(), c.name);
    EXPECT_EQ(GetMessage({.ZHCN = "你们好", .EN = "Hi", .ZHTW = "你們好"}), c.message);
  }
}

TEST(LocalizeManager, FollowsTheLanguage) {
  Services services;
  LocalizeManager& manager = Utils::LocalizeManager();
  std::vector<std::string> retry;
  std::vector<GameLanguage> languages;
  auto texts = manager.Subscribe("retry", [&](const std::string& text) { retry.push_back(text); });
  auto changes = manager.CurrentLanguageObservable().Subscribe(
      [&](GameLanguage language) { languages.push_back(language); });
  // Subscribing already delivers the English text and language, so the lists begin with them. The
  // second "zh-CN" changes nothing and adds no entry. "zh-HK" is reported as Other and shown in
  // English.
  for (const char* code : {"zh-CN", "zh-CN", "zh-TW", "zh-HK"}) services.Speak(code);
  EXPECT_THAT(retry, ElementsAre("Retry", "重试", "重試", "Retry"));
  EXPECT_THAT(languages, ElementsAre(GameLanguage::English, GameLanguage::ChineseSimplified,
                                     GameLanguage::ChineseTradition, GameLanguage::Other));
  EXPECT_EQ(manager.CurrentLanguageCode(), "zh-HK");
  EXPECT_EQ((Localize<int>{1, 2, 3}.Current()), 1);
  // A term that has no text comes back as it is.
  EXPECT_EQ(Localized("Dialog/unheard_of"), "Dialog/unheard_of");
}

TEST(LocalizeManager, RemembersTheLanguage) {
  Preferences preferences;
  Device device{.language = "zh-TW"};
  // Nothing is stored yet, so the device's language counts. Once "en" has been set, it wins over
  // the device; the managers here are separate and have only the preferences in common.
  EXPECT_EQ(LocalizeManager(device, &preferences).CurrentLanguageCode(), "zh-TW");
  LocalizeManager(device, &preferences).SetCurrentLanguageCode("en");
  EXPECT_EQ(LocalizeManager(device, &preferences).CurrentLanguage(), GameLanguage::English);
}

// Titles bring texts of their own; a damaged file costs only itself.
TEST(LocalizeManager, MergesFiles) {
  std::string folder = testing::TempDir() + "tidewheel_texts";
  std::filesystem::create_directories(folder + "/en");
  std::ofstream(folder + "/en/1.json") << R"({"title": "Lions", "retry": "Again", "empty": ""})";
  std::ofstream(folder + "/en/2.json") << R"({"title": "Lio)";
  std::ofstream(folder + "/en/3.json") << R"({"free_spins": "{N} free spins"})";
  std::vector<std::string> log;
  // The listener is shared by the whole process and writes to a local list, so the former one has
  // to be put back before that list goes.
  LogListener before =
      SetLogListener([&](LogLevel, std::string_view, std::string_view text) { log.emplace_back(text); });
  {
    Services services;
    Utils::LocalizeManager().AddTexts(folder);
    EXPECT_EQ(Localized("title"), "Lions");
    EXPECT_EQ(Localized("free_spins"), "{N} free spins");
    EXPECT_EQ(Localized("free_spins", {{"{N}", "12"}}), "12 free spins");
    // The built-in text wins over an added one of the same name, and the clash is logged.
    EXPECT_EQ(Localized("retry"), "Retry");
    EXPECT_EQ(Localized("empty"), "empty");
  }
  SetLogListener(std::move(before));
  std::filesystem::remove_all(folder);
  EXPECT_THAT(log, ElementsAre(HasSubstr("\"retry\""), HasSubstr("2.json: ")));
}

// A text that is missing in one language, or lacks a placeholder there, shows only to some players.
TEST(Texts, AreCompleteInEveryLanguage) {
  using Placeholders = std::map<std::string, std::multiset<std::string>>;
  // From language to term to the placeholders in its text. Comparing two languages thus finds
  // missing terms as well as missing placeholders; their order may differ between languages, but
  // not how often each occurs.
  std::map<std::string, Placeholders> languages;
  for (auto& entry : std::filesystem::recursive_directory_iterator("content/texts")) {
    if (entry.is_directory()) continue;
    std::ifstream file(entry.path());
    Json texts = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    for (auto [term, text] : texts.Members()) {
      std::string sentence = text.Text();
      // The folder right above a file names its language, so several files add up. The entry is
      // made even for a text without placeholders, or its term would escape the comparison.
      auto& found = languages[entry.path().parent_path().filename()][std::string(term)];
      static const std::regex placeholder("\\{\\w*\\}");
      for (std::sregex_iterator i(sentence.begin(), sentence.end(), placeholder), end; i != end; ++i) {
        found.insert(i->str());
      }
    }
  }
  // Without any texts the maps would all be empty and equal, and the comparisons would pass.
  EXPECT_GT(languages["en"].size(), 0);
  EXPECT_EQ(languages["en"], languages["zh-CN"]);
  EXPECT_EQ(languages["en"], languages["zh-TW"]);
}

TEST(Device, ReadsTheLanguage) {
  // Copied at once, as setenv may invalidate what getenv returned. The variable belongs to the
  // whole process, so it is set back at the end for the tests that follow.
  std::string before = std::getenv("LC_ALL") ? std::getenv("LC_ALL") : "";
  // The encoding after the dot is ignored. Hong Kong is read as "zh-TW" and a language that isn't
  // supported as "en", so this mapping happens before the manager sees a code.
  struct {
    const char *name, *language;
  } cases[] = {{"zh_CN.UTF-8", "zh-CN"}, {"zh_HK.UTF-8", "zh-TW"}, {"zh_TW", "zh-TW"}, {"de_DE.UTF-8", "en"}};
  for (auto& c : cases) {
    setenv("LC_ALL", c.name, 1);
    EXPECT_EQ(Device::Read().language, c.language) << c.name;
  }
  setenv("LC_ALL", before.c_str(), 1);
}

}  // namespace
}  // namespace tidewheel::core
