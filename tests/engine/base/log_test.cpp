#include "engine/base/log.h"

#include <gtest/gtest.h>

#include <vector>

namespace tidewheel {
namespace {

TEST(Log, ListenerMayLogAndReplaceItself) {
  std::vector<std::string> lines;
  SetLogListener([&](LogLevel, std::string_view who, std::string_view text) {
    lines.push_back(fmt::format("{}: {}", who, text));
    SetLogListener(nullptr);
    LogWarning("Listener", "heard {}", text);
  });
  LogInfo("Test", "nobody asked for {}", "this");
  LogError("Test", "{} reels missing", 2);
  LogError("Test", "{} reels missing", 3);
  EXPECT_EQ(lines, std::vector<std::string>{"Test: 2 reels missing"});
}

}  // namespace
}  // namespace tidewheel
