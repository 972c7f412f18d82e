#pragma once

#include <gmock/gmock.h>

#include "engine/content/catalog.h"
#include "engine/ui/graphic_types.h"
#include "engine/ui/stage.h"
#include "tests/engine/platform/temporary_folder.h"
#include "tests/engine/text/fonts.h"

namespace tidewheel {

// A small game without content: tests write the files that they need.
class ContentTest : public testing::Test {
 protected:
  ContentTest() { AddGraphicTypes(types); }

  // Runs frames until the task has ended, however long the outside takes.
  template <class T>
  T Await(const Task<T>& task) {
    EXPECT_TRUE(loop.RunUntil([&] { return !task.IsRunning(); }, 30));
    if (task.Status() == TaskStatus::Failed) std::rethrow_exception(task.Failure());
    if constexpr (!std::is_void_v<T>) return task.Value();
  }

  Loop loop;
  Container app;
  World world{loop, app};
  Display display{{.width = 320, .height = 180, .window = false}};
  Stage stage{loop, world, display, Fonts()};
  Types types;
  TemporaryFolder folder;
};

}  // namespace tidewheel
