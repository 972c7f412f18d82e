/*
 * Runs the content checker on the `content` folder with the app's types added, and expects it to
 * return 0.
 */
#include <gtest/gtest.h>

#include "app/app.h"
#include "engine/content/check.h"

namespace tidewheel {
namespace {

TEST(Content, HasNoFaults) {
  char program[] = "tidewheel_check", folder[] = "content";
  char* arguments[] = {program, folder};
  EXPECT_EQ(RunCheck(2, arguments, app::AddAllTypes), 0) << "see the lines above";
}

}  // namespace
}  // namespace tidewheel
