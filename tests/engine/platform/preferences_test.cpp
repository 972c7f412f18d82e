/*
 * Checks that values survive the end of a run, a kill and a damaged file. Changes live in memory
 * first and reach the disk after a while, on a save or when the object is destroyed, so the tests
 * open a second object on the same folder to see what the file holds. Keys for a player are worked
 * out on top of this, from who has signed in before.
 */
#include "engine/platform/preferences.h"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <csignal>
#include <cstdint>
#include <tuple>

#include "engine/base/log.h"
#include "engine/platform/own_key.h"
#include "engine/task/loop.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel {
namespace {

TEST(Preferences, StayFromRunToRun) {
  Loop loop;
  TemporaryFolder folder;
  {
    auto first = MakeOwned<Preferences>(folder);
    // Awkward values on purpose: the lowest 64-bit number has no positive counterpart, 0.1 must
    // come back as the very same float, and a float of 2 may look like an integer in the file.
    first->SetInteger("score", INT64_MIN);
    first->SetFloat("volume", 0.1f);
    first->SetFloat("whole", 2);
    first->SetText("名\n\"", "a\\\n贏");
    first->SetInteger("gone", 1);
    first->Delete("gone");
  }
  auto next = MakeOwned<Preferences>(folder);
  EXPECT_EQ(next->GetInteger("score"), INT64_MIN);
  EXPECT_EQ(next->GetFloat("volume"), 0.1f);
  EXPECT_EQ(next->GetFloat("whole"), 2);
  EXPECT_EQ(next->GetText("名\n\""), "a\\\n贏");
  EXPECT_FALSE(next->Has("gone"));
  EXPECT_EQ(next->GetInteger("gone", 7), 7);
  EXPECT_EQ(next->GetInteger("volume", 7), 7) << "a value of another kind";
  EXPECT_FALSE(next->Has("nothing"));
}

TEST(Preferences, ChangesReachTheDiskSoonOrAtOnce) {
  Loop loop;
  TemporaryFolder folder;
  auto preferences = MakeOwned<Preferences>(folder);
  // A fresh object knows nothing of the first one's memory, so this reads what has been written so
  // far, or 0.
  auto onDisk = [&](const char* key) { return MakeOwned<Preferences>(folder)->GetInteger(key); };

  preferences->SetInteger("soon", 1);
  EXPECT_EQ(onDisk("soon"), 0);
  loop.Advance(1.1);
  // Advancing moves the loop's clock, but the bytes are written in real time and not by the loop,
  // which stands still here. So the file is polled, for about a second at least before giving up.
  for (int i = 0; i < 1000 && onDisk("soon") != 1; ++i) usleep(1000);
  EXPECT_EQ(onDisk("soon"), 1);

  preferences->SetInteger("soon", 2);
  preferences->SetInteger("now", 3);
  EXPECT_TRUE(preferences->Save());
  EXPECT_EQ(onDisk("soon"), 2);
  EXPECT_EQ(onDisk("now"), 3);

  preferences->SetInteger("now", 4);
  Task<bool> saving = preferences->SaveAsync();
  preferences->SetInteger("soon", 5);
  loop.RunUntil([&] { return !saving.IsRunning(); }, 1);
  EXPECT_TRUE(saving.Value());
  EXPECT_EQ(onDisk("now"), 4);
  saving = preferences->SaveAsync();
  // This change comes after the save has begun. The end of the object must write it, and after the
  // older save: 5 + 6 = 11, whereas an older save landing last would leave 4 and a sum of 9.
  preferences->SetInteger("now", 6);
  preferences = {};  // the game ends meanwhile
  EXPECT_EQ(onDisk("soon") + onDisk("now"), 11);
}

TEST(Preferences, WhatWasKeptForAllIsHisWhoSignsInFirst) {
  Preferences preferences;
  // The first to sign in, house/1, takes over the plain key and still has it when he comes back in
  // the last case. Those who come later get their name in front of it.
  for (auto [player, key] : {std::pair("", "price"),
                             {"house/1", "price"},
                             {"", "price"},
                             {"house/2", "house/2/price"},
                             {"elsewhere/1", "elsewhere/1/price"},
                             {"house/1", "price"}}) {
    SetPlayer(preferences, player);
    EXPECT_EQ(OwnKey(preferences, "price"), key) << player;
  }
  // Another gate leads there.
  SetPlayer(preferences, "gate/1", "house/1");
  EXPECT_EQ(OwnKey(preferences, "price"), "price");
  // With a value kept under house/2, gate/2 goes on using that key. For "films" nothing is kept
  // there, so gate/2 gets a key of its own.
  preferences.SetInteger("house/2/price", 5);
  SetPlayer(preferences, "gate/2", "house/2");
  EXPECT_EQ(OwnKey(preferences, "price"), "house/2/price");
  EXPECT_EQ(OwnKey(preferences, "films"), "gate/2/films");
}

TEST(Preferences, SurviveKillAtAnyMoment) {
  TemporaryFolder folder;
  int64_t last = 0;
  for (int round = 1; round <= 10; ++round) {
    int begun[2];
    ASSERT_EQ(pipe(begun), 0);
    // No loop exists in the parent at this point, as that of a round is made further down and ends
    // with it. The child makes its own and never leaves its endless loop; it ends by the kill.
    pid_t writer = fork();
    if (writer == 0) {
      Loop loop;
      Preferences preferences(folder);
      for (int64_t i = last + 1;; ++i) {
        preferences.SetInteger("count", i);
        // The length follows from the count, 10,005 letters for 5, so a file mixed from two saves
        // would give itself away.
        preferences.SetText("text", std::string(static_cast<size_t>(10'000 + i), 'x'));
        preferences.Save();
        // Tells the parent that one save is complete. From then on the count on disk is above the
        // last one, however soon the kill comes.
        if (i == last + 1) std::ignore = write(begun[1], "", 1);
      }
    }
    char mark;
    EXPECT_EQ(read(begun[0], &mark, 1), 1);
    // From 0.7 to 7 milliseconds, so that the kills fall at different moments of a save.
    usleep(static_cast<useconds_t>(700 * round));
    kill(writer, SIGKILL);
    waitpid(writer, nullptr, 0);
    close(begun[0]);
    close(begun[1]);

    Loop loop;
    auto preferences = MakeOwned<Preferences>(folder);
    EXPECT_GT(preferences->GetInteger("count"), last);
    last = preferences->GetInteger("count");
    EXPECT_EQ(preferences->GetText("text").size(), static_cast<size_t>(10'000 + last));
  }
  EXPECT_FALSE(folder.Has("preferences.json.damaged"));
}

TEST(Preferences, DamagedFileIsKeptAside) {
  Loop loop;
  TemporaryFolder folder;
  // The first is cut off but has a readable score in it, which must not be taken over. The second
  // is proper JSON, but no object. Each round overwrites the copy kept aside by the one before.
  for (std::string damaged : {"{\"score\": 5, \"na", "[1]", "", "\xff\xfe"}) {
    folder.Write("preferences.json", damaged);
    int errors = 0;
    auto before = SetLogListener([&](LogLevel level, auto...) { errors += level == LogLevel::Error; });
    auto preferences = MakeOwned<Preferences>(folder);
    SetLogListener(before);
    EXPECT_EQ(errors, 1);
    EXPECT_FALSE(preferences->Has("score"));
    EXPECT_EQ(folder.Read("preferences.json.damaged"), damaged);
    preferences->SetInteger("score", 6);
    EXPECT_TRUE(preferences->Save());
    EXPECT_EQ(MakeOwned<Preferences>(folder)->GetInteger("score"), 6);
  }
}

TEST(Preferences, TellWhenTheyCanNotBeSaved) {
  Loop loop;
  TemporaryFolder folder;
  folder.Write("file", "");
  // A folder can't be made below a plain file, so every save fails here, while the value stays in
  // memory.
  auto preferences = MakeOwned<Preferences>(folder.Within("file"));
  preferences->SetInteger("score", 1);
  EXPECT_FALSE(preferences->Save());
  Task<bool> saving = preferences->SaveAsync();
  loop.RunUntil([&] { return !saving.IsRunning(); }, 1);
  EXPECT_FALSE(saving.Value());
  EXPECT_EQ(preferences->GetInteger("score"), 1);
}

}  // namespace
}  // namespace tidewheel
