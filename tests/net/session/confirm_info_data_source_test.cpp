#include "net/session/confirm_info_data_source.h"

#include <gmock/gmock.h>

#include "core/data/cipher.h"
#include "engine/task/loop.h"
#include "net/events/event_queue_runner.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/net/logged.h"

namespace tidewheel::net {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::MatchesRegex;
using testing::Not;

const CipherKeys keys = {.key = core::ToBase64(std::string(32, 'k')),
                         .iv = core::ToBase64(std::string(16, 'i'))};
const std::string url = "https://game";

class ConfirmInfoDataSourceTest : public testing::Test {
 protected:
  ConfirmInfoDataSourceTest() { store.SetServer(url); }

  static Json Record(int id) { return Json::Object({{"id", id}}); }
  // What the next run finds if this one is killed now.
  std::string Kept(const std::string& server = url) {
    auto onDisk = MakeOwned<Preferences>(folder);
    EventHandleMethodMap none;
    ConfirmInfoDataSource next(none, *onDisk, keys);
    next.SetServer(server);
    EXPECT_EQ(next.HasPendingConfirmInfos(), !next.GetPendingInfoJson().empty());
    return next.GetPendingInfoJson();
  }

  Loop loop;
  TemporaryFolder folder;
  Owned<Preferences> preferences = MakeOwned<Preferences>(folder);
  EventHandleMethodMap events;
  ConfirmInfoDataSource store{events, *preferences, keys};
};

TEST_F(ConfirmInfoDataSourceTest, EachChangeOutlivesAKill) {
  EXPECT_EQ(Kept(), "");
  Json first = Record(7), second = Record(7);  // equal, and yet two
  store.AddPending("s1", first);
  store.AddPending("s1", second);
  second.Set("bet", 5);
  store.AddPending("s1", Record(8));
  EXPECT_EQ(Kept(), R"({"session_id":"s1","confirm_infos":[{"id":7},{"id":7,"bet":5},{"id":8}]})");
  EXPECT_THAT(preferences->GetText(url + "__pending_confirm_infos"), MatchesRegex("[A-Za-z0-9+/]+=*"));

  store.RemovePending("s2", Json::Array({second, Record(8)}));
  EXPECT_EQ(Kept(), R"({"session_id":"s2","confirm_infos":[{"id":7},{"id":8}]})");
  EXPECT_EQ(Kept(), store.GetPendingInfoJson());

  EventQueueRunner(events).RunAsync(Json::Parse(R"([{"type":"clear_pending_confirm_infos"}])")).Forget();
  EXPECT_EQ(Kept(), "");
  EXPECT_FALSE(store.HasPendingConfirmInfos());
  EXPECT_EQ(*folder.Read("preferences.json"), "{}");
}

TEST_F(ConfirmInfoDataSourceTest, EachServerHasItsOwn) {
  store.AddPending("s1", Record(1));
  store.SetServer("https://other");
  EXPECT_EQ(store.GetPendingInfoJson(), "");
  store.AddPending("s2", Record(2));
  store.AddPending("s2", Record(3));
  store.RemovePending("s2", store.GetPendingConfirmInfos());
  EXPECT_EQ(Kept("https://other"), "");
  EXPECT_EQ(Kept(), R"({"session_id":"s1","confirm_infos":[{"id":1}]})");
}

TEST_F(ConfirmInfoDataSourceTest, LogsNoCredentials) {
  Logged logged;
  store.AddPending("s1", Json::Object({{"id", 1}, {"token", "S"}}));
  store.SetServer(url);
  EXPECT_THAT(logged.lines, AllOf(HasSubstr(R"("id":1)"), Not(HasSubstr(R"("S")"))));
}

// It would be sent with each sign-in, and each would be refused.
TEST_F(ConfirmInfoDataSourceTest, WhatCannotBeReadCountsAsNothing) {
  auto hide = [](std::string text, char key = 'k') {
    return core::ToBase64(core::Encrypt(text, std::string(32, key), std::string(16, 'i')));
  };
  const std::string texts[] = {"not Base64", "YWJj", hide("{}", 'x'), hide("\xff{"),
                               hide(R"({"confirm_infos":7})")};
  for (const std::string& text : texts) {
    preferences->SetText(url + "__pending_confirm_infos", text);
    preferences->Save();
    EXPECT_EQ(Kept(), "") << text;
    store.SetServer(url);
    store.AddPending("s1", Record(1));
    EXPECT_EQ(Kept(), R"({"session_id":"s1","confirm_infos":[{"id":1}]})");
  }
}

}  // namespace
}  // namespace tidewheel::net
