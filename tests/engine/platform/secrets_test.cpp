#include "engine/platform/secrets.h"

#include <gtest/gtest.h>
#include <sys/stat.h>

#include <atomic>

#include "engine/platform/process.h"
#include "engine/task/loop.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel {
namespace {

TEST(Secrets, OnlyTheirOwnerCanReadTheFile) {
  TemporaryFolder folder;
  // With no mask, the mode found below is the one the code asked for and not one the system has
  // narrowed.
  umask(0);
  {
    Secrets secrets(folder);
    EXPECT_EQ(secrets.Get("token"), "");
    // There is no loop here: without a keyring the task is done when the call returns.
    EXPECT_TRUE(secrets.SetAsync("token", "t\"1").Value());
    EXPECT_TRUE(secrets.SetAsync("password", "p").Value());
    EXPECT_TRUE(secrets.DeleteAsync("password").Value());
  }
  struct stat status;
  ASSERT_EQ(stat(folder.PathOf("secrets.json").c_str(), &status), 0);
  EXPECT_EQ(status.st_mode & 0777, 0600u);
  Secrets next(folder);
  EXPECT_EQ(next.Get("token"), "t\"1");
  EXPECT_EQ(next.Get("password"), "");
}

// What the player's keyring holds, for all that open it; it can be locked.
struct Kept {
  std::optional<std::string> text;
  bool isLocked = false;
  // While false, Read blocks its thread; it is atomic since the test or Hurry sets it from another
  // one.
  std::atomic<bool> answers = true;
};
class TestKeyring : public IKeyring {
 public:
  explicit TestKeyring(Kept& kept) : _kept(kept) {}
  std::optional<std::string> Read() override {
    _kept.answers.wait(false);
    // No value means locked, while an open keyring that holds nothing yet gives an empty text.
    return _kept.isLocked ? std::nullopt : std::optional(_kept.text.value_or(""));
  }
  bool Write(const std::string& text) override {
    if (!_kept.isLocked) _kept.text = text;
    return !_kept.isLocked;
  }
  void Hurry() override {
    // The value has to be set before the wake-up, or the waiting Read would see false and sleep
    // on.
    _kept.answers = true;
    _kept.answers.notify_all();
  }

 private:
  Kept& _kept;
};

class KeyringTest : public testing::Test {
 protected:
  // Is ready for use once constructed, as the constructor runs the loop until the keyring has
  // answered or refused.
  struct Opened : Secrets {
    explicit Opened(KeyringTest& test) : Secrets(test.data, std::make_unique<TestKeyring>(test.kept)) {
      test.Await(OpenAsync());
    }
  };
  template <class T>
  T Await(Task<T> task) {
    EXPECT_TRUE(loop.RunUntil([&] { return !task.IsRunning(); }, 1));
    if constexpr (!std::is_void_v<T>) return task.Value();
  }

  // The members outlive the secrets, which are locals of the tests, so a keyring may use what is
  // kept until its end.
  Loop loop;
  TemporaryFolder data;
  Kept kept;
};

TEST_F(KeyringTest, HoldsThemInsteadOfTheFile) {
  EXPECT_TRUE(Await(Opened(*this).SetAsync("token", "t1")));
  EXPECT_FALSE(data.Has("secrets.json"));
  EXPECT_EQ(Opened(*this).Get("token"), "t1");
  // The game ends at once.
  Opened(*this).SetAsync("token", "t2").Forget();
  // The object before was destroyed with its write perhaps still under way, so its end must wait
  // for that.
  EXPECT_EQ(Opened(*this).Get("token"), "t2");
}

TEST_F(KeyringTest, FileStandsInWhileItIsLocked) {
  Opened first(*this);
  for (const char* key : {"token", "password", "device"}) EXPECT_TRUE(Await(first.SetAsync(key, "1")));
  kept.isLocked = true;
  // From here on the file takes what changes: token 2 and the fact that the password was deleted.
  // The device is known to the keyring alone, so joining the two gives "2,,1"; without a note of
  // the deletion the old password would return.
  Opened locked(*this);
  EXPECT_TRUE(locked.IsLocked());
  EXPECT_TRUE(Await(locked.SetAsync("token", "2")));
  EXPECT_TRUE(Await(locked.DeleteAsync("password")));
  EXPECT_EQ(locked.Get("password"), "");
  loop.RunUntil([&] { return !loop.IsHeld(); }, 1);
  kept.isLocked = false;
  auto all = [](const Secrets& secrets) {
    return secrets.Get("token") + "," + secrets.Get("password") + "," + secrets.Get("device");
  };
  EXPECT_EQ(all(Opened(*this)), "2,,1");
  // It is opened while the game runs.
  EXPECT_TRUE(Await(locked.SetAsync("token", "3")));
  // The file goes once the keyring has taken over its content, or its values would stand in the
  // way of newer ones later.
  EXPECT_TRUE(loop.RunUntil([&] { return !data.Has("secrets.json"); }, 1));
  EXPECT_EQ(all(locked), "3,,1");
  EXPECT_EQ(all(Opened(*this)), "3,,1");
}

TEST_F(KeyringTest, NobodyWaitsForItsAnswerButWhoOpensIt) {
  kept.text = R"({"token":"old","device":"1"})";
  kept.answers = false;
  Secrets secrets(data, std::make_unique<TestKeyring>(kept));
  Task<> opening = secrets.OpenAsync();
  Task<bool> setting = secrets.SetAsync("token", "new");
  EXPECT_EQ(setting.Status(), TaskStatus::Done);
  EXPECT_TRUE(opening.IsRunning());
  // Opened without a keyring, this sees the file alone, so the new token was safely stored before
  // any answer.
  EXPECT_EQ(Secrets(data).Get("token"), "new");
  kept.answers = true;
  kept.answers.notify_all();
  Await(opening);
  // The keyring's "old" must not replace what was set while it was opening, but its device is
  // added.
  EXPECT_EQ(secrets.Get("token") + secrets.Get("device"), "new1");
}

TEST_F(KeyringTest, TheEndOfTheGameHurriesIt) {
  kept.answers = false;
  // Nothing is compared: if the destructor didn't hurry the keyring, Read would block and the test
  // never end.
  Secrets(data, std::make_unique<TestKeyring>(kept)).OpenAsync().Forget();
}

TEST(RunProgram, GivesWhatItWrites) {
  // More than a pipe holds, so input and output must be served at the same time, or both programs
  // would wait for each other. The second program never reads it, which is no failure.
  std::string text(1'000'000, 'x');
  EXPECT_EQ(RunProgram({"cat"}, text, 10), text);
  EXPECT_EQ(RunProgram({"true"}, text, 10), "");
  EXPECT_EQ(RunProgram({"false"}, "", 10), std::nullopt);
  EXPECT_EQ(RunProgram({"no-such-program"}, "", 10), std::nullopt);
  EXPECT_EQ(RunProgram({"sleep", "60"}, "", 0), std::nullopt);
}

}  // namespace
}  // namespace tidewheel
