/*
 * Checks that records outlast restarts, power cuts, an unplugged board and a board from another
 * cabinet. A mirrored record lives twice: FlushWrite puts it into the database and WriteToFRAM
 * into the board's memory, from address 16 on. The tests bring the two copies apart and then look
 * at which one Read believes and what Memory shows. Writes to the board take time to be confirmed,
 * so whether a Pass stands between a write and a cut decides what is tested.
 */
#include "cabinet/records/record_store.h"

#include <filesystem>

#include "cabinet/control/simulated_control_board.h"
#include "cabinet/records/deferred_writer.h"
#include "tests/whole_game.h"

namespace tidewheel::cabinet {
namespace {

class RecordStoreTest : public WholeGameTest {
 protected:
  void SetUp() override {
    WriteContent("board.scene.json", R"({"children":[{"name":"Board","cabinet.SimulatedControlBoard":{}}]})");
    Restart();
  }
  // The board belongs to the run that has just started, so the reference is fetched anew each
  // time.
  void Restart() {
    Start("board");
    ASSERT_TRUE(Comes("Board"));
    Pass(0.05);
    board = Find("Board")->Get<SimulatedControlBoard>();
  }
  // The next start finds the files as they are now: nothing is closed in order.
  void CutPowerAndRestart() {
    namespace fs = std::filesystem;
    // The copy is taken before the old run ends, as its orderly end may still change the files,
    // and is put back afterwards. Stores are therefore made after this call: an open database
    // would go on with the removed files.
    const std::string files = Get<AppFolders>().data.PathOf("DataFiles"), kept = files + ".kept";
    fs::copy(files, kept, fs::copy_options::recursive);
    Restart();
    fs::remove_all(files);
    fs::rename(kept, files);
  }
  void Plug(bool plugged) { board->Handle({.plugged = plugged}); }
  Bytes Memory(uint32_t address, uint8_t length) {
    Bytes bytes;
    board->Read_Block(address, length, bytes);
    return bytes;
  }
  void MakeItAnotherCabinets() {
    // Covers the identifier in front of address 16 as well as the first records.
    board->RequestReadWrite(true, 0, 64, Bytes(64, 0x77));
    Pass(0.1);
  }
  template <class T>
  void Store(HotFileDbFRAMIO<T>& store, T value) {
    store.FlushWrite(value);
    store.WriteToFRAM(value);
  }

  Ref<SimulatedControlBoard> board;
};

TEST_F(RecordStoreTest, RecordsLieOneBehindTheOtherAndTheBoardsCopyCounts) {
  HotFileDbFRAMIO<int32_t> a("A");
  HotFileDbFRAMIO<int64_t> b("B");
  // Gives the board time to confirm; without it the writes below would meet a board that is still
  // being filled.
  Pass(1);
  a.WriteToFRAM(-2);
  Store<int64_t>(b, 258);
  b.FlushWrite(9);
  Pass(1);
  Restart();
  // C and D are made before A and B are in this run, yet must lie behind them: places outlast a
  // restart.
  HotFileDbFRAMIO<float> c("C");
  HotFileDbFRAMIO<bool> d("D");
  c.WriteToFRAM(1.5f);
  d.WriteToFRAM(true);
  // Lowest byte first: A has 4 bytes at 16, B 8 at 20 (258 is 2 1), C 4 at 28 and D one at 32, 17
  // in all.
  EXPECT_EQ(ByteArrayToString(Memory(16, 17)), "fe ff ff ff 2 1 0 0 0 0 0 0 0 0 c0 3f 1 ");
  HotFileDbFRAMIO<int64_t> again("B");
  // B has 9 in the database and 258 on the board; the board's counts until UpdateToFRAM carries
  // the 9 over.
  EXPECT_EQ(std::tuple(HotFileDbFRAMIO<int32_t>("A").Read(), again.Read(), c.Read()),
            std::tuple(-2, 258, 1.5f));
  again.UpdateToFRAM();
  EXPECT_EQ(again.Read(), 9);
}

TEST_F(RecordStoreTest, WhatTheBoardHasMissedReachesItAfterAPowerCut) {
  HotFileDbFRAMIO<int32_t> a("A"), b("B");
  // C will get the four bytes at 24, behind A and B. What lay there before must give way to its
  // zero.
  board->RequestReadWrite(true, 24, 4, Bytes(4, 0x77));
  Pass(1);
  Store(a, 7);
  Store(b, 5);  // both unconfirmed
  Plug(false);
  Store(a, 8);
  HotFileDbFRAMIO<int32_t> c("C");
  CutPowerAndRestart();
  EXPECT_EQ(HotFileDbFRAMIO<int32_t>("A").Read(), 8);
  EXPECT_EQ(ByteArrayToString(Memory(16, 12)), "8 0 0 0 5 0 0 0 0 0 0 0 ");

  // Once only: what the board has got since is not undone.
  HotFileDbFRAMIO<int32_t> again("A");
  // The database still has 8 for A, so a second replay of the missed writes would show as 8 below.
  again.WriteToFRAM(9);
  Pass(1);
  Plug(false);
  Plug(true);
  EXPECT_EQ(again.Read(), 9);
}

TEST_F(RecordStoreTest, WhatWasWrittenWhileTheBoardWasAwayComesWithTheFlush) {
  HotFileDbFRAMIO<int32_t> a("A"), b("B");
  Pass(1);
  Plug(false);
  a.WriteToFRAM(7);
  b.WriteToFRAM(7);
  Plug(true);
  b.WriteToFRAM(8);
  RecordFile other("Mirrored/Fishing.db");
  // Takes SQLite's write lock at once, so the next flush fails. That failure must not make the
  // store forget that the board still lacks the 7.
  other.Run("BEGIN IMMEDIATE;");
  a.FlushWrite(7);
  EXPECT_EQ(TakeErrors().size(), 1) << "the database is taken";
  other.Run("ROLLBACK;");
  a.FlushWrite(7);
  b.FlushWrite(7);  // the board has a newer one
  Pass(1);
  EXPECT_EQ(std::pair(a.Read(), b.Read()), std::pair(7, 8));
}

TEST_F(RecordStoreTest, APowerCutBeforeTheBoardHasWrittenTakesNothingBack) {
  HotFileDbFRAMIO<int32_t> a("A");
  Pass(1);
  Store(a, 7);
  Pass(1);
  // No frame follows, so the board may still hold the confirmed 7 when the power goes.
  Store(a, 8);
  CutPowerAndRestart();
  EXPECT_EQ(HotFileDbFRAMIO<int32_t>("A").Read(), 8);
}

TEST_F(RecordStoreTest, AnotherCabinetsBoardIsBelievedOnlyOnceItIsFilled) {
  MakeItAnotherCabinets();
  Plug(false);
  // Takes the 8 bytes at 16 and is not kept as an object, yet must be filled in too: -2 as a
  // double ends in c0.
  HotFileDbFRAMIO<double>("Unused").FlushWrite(-2);
  HotFileDbFRAMIO<int32_t> a("A");
  HotFileDbFRAMIO<uint64_t> b("B");
  Store(a, 8);
  Store(b, UINT64_MAX);
  // The board goes away after 0 to 7 frames of filling, so the break falls on different steps.
  // Until filling is complete, Read must answer from the database and never with the foreign 0x77.
  for (int frames = 0; frames < 8; ++frames) {
    if (frames > 0) MakeItAnotherCabinets();
    Plug(false);
    Plug(true);
    for (int i = 0; i < frames; ++i) {
      EXPECT_EQ(std::pair(a.Read(), b.Read()), std::pair(8, UINT64_MAX)) << frames;
      Loop::Get().Frame(0.01);
    }
    Plug(false);
    Plug(true);
    EXPECT_EQ(std::pair(a.Read(), b.Read()), std::pair(8, UINT64_MAX)) << frames;
    Pass(0.5);
    EXPECT_EQ(ByteArrayToString(Memory(16, 20)), "0 0 0 0 0 0 0 c0 8 0 0 0 ff ff ff ff ff ff ff ff ");
    // A board that still had the foreign bytes would give 7.
    EXPECT_EQ(Memory(7, 1)[0] >> 4, 4);  // our identifier's version
  }
}

TEST_F(RecordStoreTest, PlainStoresKeepTheirValuesUnderAnyKey) {
  const std::string key = "x\"(Val); DROP TABLE \"Count";
  HotFileDatabaseIO<int32_t> count("Count");
  HotFileDatabaseIO<std::string> name(key);
  // Nothing has been written yet, so these are the values of empty stores; for the int32 that is
  // not 0.
  EXPECT_EQ(std::tuple(count.Read(), name.Read(), HotFileDatabaseIO<int64_t>("Long").Read()),
            std::tuple(1898555821, "", 0));
  count.FlushWrite(70000);
  name.FlushWrite("it's 鱼");
  CutPowerAndRestart();
  EXPECT_EQ(HotFileDatabaseIO<std::string>(key).Read(), "it's 鱼");
  EXPECT_EQ(HotFileDatabaseIO<int32_t>("Count").Read(), 70000);
  // 70000 exceeds the 32767 of an int16 and is refused rather than cut off.
  EXPECT_THROW(HotFileDatabaseIO<int16_t>("Count").Read(), std::range_error);
  EXPECT_EQ(HotFileDbFRAMIO<int32_t>("Count").Read(), 0);  // another file
}

TEST_F(RecordStoreTest, EachSceneEndsWithItsDeferredWritesAndThenClosesTheDatabase) {
  for (int64_t scene = 1; scene <= 2; ++scene) {
    HotFileDatabaseIO<int64_t> store("Scenes");
    // The second round finds the 1 that the first scene wrote at its end, although the request
    // before it threw.
    EXPECT_EQ(store.Read(), scene - 1);
    std::string order;
    PersistentDataCoroWriter::CommitWriteRequest([&] { order += "a"; });
    PersistentDataCoroWriter::CommitWriteRequest([&] { order += "b"; });
    // A pause carries out the waiting requests in the order of their arrival.
    World::Get().SendPaused(true);
    World::Get().SendPaused(false);
    EXPECT_EQ(order, "ab");

    PersistentDataCoroWriter::CommitWriteRequest([] { throw std::runtime_error("full"); });
    PersistentDataCoroWriter::CommitWriteRequest([&] { store.FlushWrite(scene); });
    World::Get().LoadAlone("Next", World::Get().MakeTemplate("Next"));
    EXPECT_EQ(TakeErrors().size(), 1);
    // SQLite removes this file when the last connection closes in order, so its absence shows the
    // closing.
    EXPECT_FALSE(Get<AppFolders>().data.Has("DataFiles/Fishing.db-wal"));
  }
}

}  // namespace
}  // namespace tidewheel::cabinet
