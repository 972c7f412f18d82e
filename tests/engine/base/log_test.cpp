/*
 * Checks that logging stands up to a listener that logs and removes itself, and to an error output
 * that can't be written.
 */
#include "engine/base/log.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <vector>

namespace tidewheel {
namespace {

TEST(Log, ListenerMayLogAndReplaceItself) {
  std::vector<std::string> lines;
  SetLogListener([&](LogLevel, std::string_view who, std::string_view text) {
    lines.push_back(fmt::format("{}: {}", who, text));
    // This replaces the listener while it runs. Without it, the warning below would call the
    // listener again, without end.
    SetLogListener(nullptr);
    LogWarning("Listener", "heard {}", text);
  });
  LogInfo("Test", "nobody asked for {}", "this");
  LogError("Test", "{} reels missing", 2);
  LogError("Test", "{} reels missing", 3);
  EXPECT_EQ(lines, std::vector<std::string>{"Test: 2 reels missing"});
}

TEST(Log, AFullDiskOnlyCostsTheLine) {
  // Linux fails each write to /dev/full for want of space. The copy of the error output is kept to
  // put it back.
  const int before = dup(STDERR_FILENO), full = open("/dev/full", O_WRONLY);
  ASSERT_GE(full, 0);
  dup2(full, STDERR_FILENO);
  EXPECT_NO_THROW(LogError("Test", "nobody can read this"));
  dup2(before, STDERR_FILENO);
  close(before);
  close(full);
}

}  // namespace
}  // namespace tidewheel
