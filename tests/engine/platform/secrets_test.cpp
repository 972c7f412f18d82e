#include "engine/platform/secrets.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cstdlib>

#include "engine/platform/process.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel {
namespace {

TEST(Secrets, OnlyTheirOwnerCanReadTheFile) {
  TemporaryFolder folder;
  umask(0);
  {
    Secrets secrets(folder, Secrets::Place::File);
    EXPECT_EQ(secrets.Get("token"), "");
    EXPECT_TRUE(secrets.Set("token", "t\"1"));
    EXPECT_TRUE(secrets.Set("password", "p"));
    EXPECT_TRUE(secrets.Delete("password"));
  }
  struct stat status;
  ASSERT_EQ(stat(folder.PathOf("secrets.json").c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 0777, 0600u);
  Secrets next(folder, Secrets::Place::File);
  EXPECT_EQ(next.Get("token"), "t\"1");
  EXPECT_EQ(next.Get("password"), "");
}

// A keyring program that keeps its text in a file beside it, and can be locked.
class KeyringTest : public testing::Test {
 protected:
  KeyringTest() : path(std::getenv("PATH")) {
    folder.Write("secret-tool", R"sh(#!/bin/sh
cd "$(dirname "$0")"
echo "$@" >> arguments
case $1 in search) [ -e kept ] && echo '[/item]'; exit 0;; esac
[ -e locked ] && exit 1
case $1 in store) cat > kept;; lookup) cat kept;; esac
)sh");
    chmod(folder.PathOf("secret-tool").c_str(), 0700);
    setenv("PATH", (folder.path + ":" + path).c_str(), 1);
  }
  ~KeyringTest() override { setenv("PATH", path.c_str(), 1); }

  TemporaryFolder folder;
  Folder data = folder.Within("data");
  std::string path;
};

TEST_F(KeyringTest, HoldsThemInsteadOfTheFile) {
  EXPECT_TRUE(Secrets(data, Secrets::Place::Keyring).Set("token", "t1"));
  EXPECT_FALSE(data.Has("secrets.json"));
  EXPECT_EQ(Secrets(data, Secrets::Place::Keyring).Get("token"), "t1");
  EXPECT_EQ(folder.Read("arguments")->find("t1"), std::string::npos) << "others can read arguments";
}

TEST_F(KeyringTest, FileStandsInWhileItIsLocked) {
  Secrets first(data, Secrets::Place::Keyring);
  for (const char* key : {"token", "password", "device"}) EXPECT_TRUE(first.Set(key, "1"));
  folder.Write("locked", "");
  Secrets locked(data, Secrets::Place::Keyring);
  EXPECT_TRUE(locked.Set("token", "2"));
  EXPECT_TRUE(locked.Delete("password"));
  EXPECT_EQ(locked.Get("password"), "");
  folder.Remove("locked");
  auto all = [](const Secrets& secrets) {
    return secrets.Get("token") + "," + secrets.Get("password") + "," + secrets.Get("device");
  };
  Secrets next(data, Secrets::Place::Keyring);
  EXPECT_EQ(all(next), "2,,1");
  // It is opened while the game runs.
  EXPECT_TRUE(locked.Set("token", "3"));
  EXPECT_EQ(all(locked), "3,,1");
  EXPECT_FALSE(data.Has("secrets.json"));
  EXPECT_EQ(all(Secrets(data, Secrets::Place::Keyring)), "3,,1");
}

TEST(RunProgram, GivesWhatItWrites) {
  std::string text(1'000'000, 'x');
  EXPECT_EQ(RunProgram({"cat"}, text, 10), text);
  EXPECT_EQ(RunProgram({"true"}, text, 10), "");
  EXPECT_EQ(RunProgram({"false"}, "", 10), std::nullopt);
  EXPECT_EQ(RunProgram({"no-such-program"}, "", 10), std::nullopt);
  EXPECT_EQ(RunProgram({"sleep", "60"}, "", 0), std::nullopt);
}

}  // namespace
}  // namespace tidewheel
