/*
 * Checks file access below a given folder, replacing a file as a whole, and where the program's
 * own folders lie. Names are relative to a folder, and one that leads out of it or names the
 * folder itself is refused before anything is touched. Writing goes to a file beside the target,
 * which takes the target's name at the end, so readers see either the old or the new content. Each
 * test has a folder of its own that goes with it.
 */
#include "engine/platform/folder.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <fstream>
#include <stdexcept>

#include "engine/platform/aside_file.h"
#include "engine/platform/room.h"
#include "tests/engine/platform/temporary_folder.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Folder, KeepsFiles) {
  TemporaryFolder folder;
  Folder cache = folder.Within("cache");
  EXPECT_EQ(cache.Read("a"), std::nullopt);
  EXPECT_THAT(cache.List(), IsEmpty());

  // The length is given since the text starts with a zero byte, at which it would otherwise end.
  // The second write replaces the first, so the size is 2 * 6 = 12 and not 18.
  std::string picture("\0PNG\xff\n", 6);
  cache.Write("pictures/1.png", picture);
  cache.Write("pictures/1.png", picture + picture);
  cache.Write("a", "");
  EXPECT_EQ(cache.Read("pictures/1.png"), picture + picture);
  EXPECT_EQ(cache.Read("a"), "");
  EXPECT_THAT(cache.List(), ElementsAre("a", "pictures/1.png"));
  EXPECT_EQ(cache.Size("pictures/1.png"), 12);
  EXPECT_EQ(folder.Size(), 12);

  cache.Remove("pictures");
  cache.Remove("never there");
  EXPECT_THAT(cache.List(), ElementsAre("a"));
  cache.Clear();
  EXPECT_FALSE(folder.Has("cache"));
}

TEST(Folder, OutsideNamesStayWithin) {
  TemporaryFolder folder;
  folder.Write("inner/file", "kept");
  Folder inner = folder.Within("inner");
  using namespace std::string_view_literals;
  // The literals carry their length, or the last name would end at its zero byte and pass as a
  // plain one. "a/.." stays inside but leads back to the folder itself, which Remove would then
  // delete.
  for (auto name :
       {""sv, "."sv, "./"sv, ".."sv, "../x"sv, "a/../../x"sv, "a/.."sv, "/etc/passwd"sv, "a\0b"sv}) {
    EXPECT_THROW(inner.Write(name, "x"), std::invalid_argument) << name;
    EXPECT_THROW(inner.Remove(name), std::invalid_argument) << name;
  }
  EXPECT_THAT(folder.List(), ElementsAre("inner/file"));
}

TEST(Folder, WhatCanNotBeReadIsNoMissingFile) {
  TemporaryFolder folder;
  folder.Write("folder/file", "x");
  EXPECT_THROW(folder.Read("folder"), std::system_error);
  EXPECT_THROW(folder.Write("folder", "x"), std::system_error);
  EXPECT_THAT(folder.List(), ElementsAre("folder/file"));
  // Opening a pipe nobody else has open would wait for good, so it has to be refused. The second
  // one lies where the write of "new" puts its bytes first.
  for (const char* pipe : {"pipe", "new.part"}) ASSERT_EQ(mkfifo(folder.PathOf(pipe).c_str(), 0600), 0);
  EXPECT_THROW(folder.Read("pipe"), std::system_error) << "it would never end";
  EXPECT_THROW(folder.Write("new", "x"), std::system_error);
}

TEST(Folder, KnowsWhetherItsDiskIsFull) {
  // The folder asked about needn't exist yet. The temporary one above it lives until the end of
  // the whole expression.
  EXPECT_TRUE(HasRoom(TemporaryFolder().Within("new/one")));
  EXPECT_FALSE(HasRoom(Folder("/proc/new")));
}

TEST(AsideFile, TakesItsPlaceWhenWhole) {
  TemporaryFolder folder;
  folder.Write("film", "old");
  // Longer than what is written below, so a leftover that was overwritten in place would show at
  // the end of the film.
  std::ofstream(folder.PathOf("film.part")) << "what a killed program left, and more of it";
  {
    // Three writers for one target must not share a file. The last to commit wins, whatever the
    // order they were opened in, and the one that never commits takes its bytes away at the end of
    // the block.
    AsideFile first(folder.PathOf("film")), second(folder.PathOf("film")), given_up(folder.PathOf("film"));
    first.Write("first");
    second.Write("second");
    given_up.Write("x");
    EXPECT_EQ(folder.Read("film"), "old");
    EXPECT_THAT(folder.List(), ElementsAre("film"));
    second.Commit();
    EXPECT_EQ(folder.Read("film"), "second");
    first.Commit();
  }
  EXPECT_EQ(folder.Read("film"), "first");
  // Counts the real entries, since List leaves out unfinished files.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.path), {}), 1);
}

TEST(AppFolders, GivenOrUsual) {
  EXPECT_EQ(AppFolders::Find("/tmp/play").data.PathOf("a"), "/tmp/play/data/a");
  EXPECT_EQ(AppFolders::Find("/tmp/play").cache.PathOf("a"), "/tmp/play/cache/a");
  // A variable of its own goes before the home folder: data follows this one, while cache and
  // pictures, with theirs unset, fall back to places below HOME. The changes last for the rest of
  // the process.
  setenv("XDG_DATA_HOME", "/home/me/own", 1);
  for (const char* variable : {"XDG_CACHE_HOME", "XDG_PICTURES_DIR"}) unsetenv(variable);
  setenv("HOME", "/home/me", 1);
  EXPECT_EQ(AppFolders::Find().data.PathOf("a"), "/home/me/own/tidewheel/a");
  EXPECT_EQ(AppFolders::Find().cache.PathOf("a"), "/home/me/.cache/tidewheel/a");
  EXPECT_EQ(AppFolders::FindPictures().PathOf("a"), "/home/me/Pictures/tidewheel/a");
}

}  // namespace
}  // namespace tidewheel
