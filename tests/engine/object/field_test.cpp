/*
 * Reads fields of components from JSON, and checks what they and their copies hold and which
 * faults are reported under which path. The fixture is itself the reader: Read looks up a
 * described field of a Board and hands its address and the JSON to the field's kind, which comes
 * back to FindObject for names and to Fail for faults. Operations of Board write to its log, so
 * that links and calls by name can be followed there.
 */
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/object/curve.h"
#include "engine/object/scene_event.h"
#include "engine/object/world.h"

namespace tidewheel {
namespace {

enum class Mood { Calm, Wild };
BOOST_DESCRIBE_ENUM(Mood, Calm, Wild)

struct Prize {
  Ref<Object> shown;
  int64_t coins = 0;
};
BOOST_DESCRIBE_STRUCT(Prize, (), (shown, coins))

class Board : public Component {
 public:
  std::vector<Prize> prizes;
  std::map<Mood, Ref<Board>> boards;
  std::vector<std::pair<std::string, Color>> colors;
  Property<int64_t> balance;
  Json rules;
  SceneEvent<int> won;
  SceneEvent<> closed;
  std::string log;

  void Win(int coins) { log += "win" + std::to_string(coins) + " "; }
  void Say(std::string_view text) const { const_cast<Board*>(this)->log.append(text).append(" "); }
  void Show(const Ref<Object>& prize) { log += prize->Name() + " "; }
  void Close() {
    log += "close ";
    // Ends the object that holds this very board, so nothing may follow it here.
    GetObject().DestroyNow();
  }

  BOOST_DESCRIBE_CLASS(Board, (Component),
                       (prizes, boards, colors, balance, rules, won, closed, Win, Say, Show, Close), (), ())
};

class Fields : public testing::Test, protected FieldReader {
 protected:
  void Read(Board& board, std::string_view name, std::string_view json) {
    // The name must be that of a described field, as the result is used without a test. While at
    // lives, the name is part of the path that faults are reported with.
    const FieldInfo& field = *board.Type().Field(name);
    At at(*this, name);
    field.kind->read(field.address(board), Json::Parse(json), *this);
  }
  void Fail(std::string_view problem) override { faults += Path() + ": " + std::string(problem) + "\n"; }
  Object* FindObject(std::string_view name) override {
    Object* found = name == "." ? root : root->FindChild(name);
    if (!found) Fail("no " + std::string(name));
    return found;
  }
  bool ReadAsset(TypeMark, const Json&, void*) override { return false; }

  Loop loop;
  Container app;
  World world{loop, app};
  Object* root = nullptr;
  std::string faults;
};

TEST_F(Fields, AreReadCheckedAndCopied) {
  root = &world.MakeTemplate("Root");
  Object& row = world.MakeTemplate("Row", root);
  Board& board = root->Add<Board>();
  row.Add<Board>();
  // A number may come as a text: "12" gives 12. Null and an empty name are no faults, and the
  // empty name gives no object.
  Read(board, "prizes", R"([{"shown": "Row", "coins": "12"}, {"coins": null, "shown": ""}])");
  Read(board, "boards", R"({"Wild": "Row", "Calm": null})");
  Read(board, "colors", R"({"win": "#ff0000", "lose": [0, 0, 1, 0.5]})");
  Read(board, "balance", "7");
  Read(board, "rules", R"({"lines": [1, 2]})");
  EXPECT_EQ(faults, "");

  Board& copy = *world.Copy(*root).Get<Board>();
  Object* ownRow = copy.GetObject().FindChild("Row");
  ASSERT_EQ(copy.prizes.size(), 2u);
  EXPECT_EQ(copy.prizes[0].shown, ownRow);
  EXPECT_EQ(copy.prizes[0].coins, 12);
  EXPECT_FALSE(copy.prizes[1].shown);
  EXPECT_EQ(copy.boards[Mood::Wild], ownRow->Get<Board>());
  EXPECT_EQ(copy.colors[1], std::make_pair(std::string("lose"), Color(0, 0, 1, 0.5f)));
  EXPECT_EQ(copy.balance.Current(), 7);
  // Appending to the copy must leave two lines in the template, so the two may not share their
  // Json.
  copy.rules["lines"].Append(3);
  EXPECT_EQ(board.rules["lines"].Size(), 2u);

  // Each wrong value is reported with its own path and reading goes on with the next, so this one
  // call gives four faults.
  Read(board, "prizes", R"([{"shown": "Rwo"}, {"coin": 1}, {"coins": {}}, 5])");
  Read(board, "boards", R"({"Mild": "Row"})");
  Read(board, "colors", R"({"a b": "red"})");
  EXPECT_EQ(faults,
            "prizes[0].shown: no Rwo\n"
            "prizes[1].coin: there is no such field\n"
            "prizes[2].coins: expected a number, got an object\n"
            "prizes[3]: needs an object with named fields\n"
            "boards.Mild: there is no \"Mild\"\n"
            "colors[\"a b\"]: \"red\" is no colour: #rrggbb or #rrggbbaa\n");
}

TEST_F(Fields, LinksOfTheSceneStayBesideHandlersOfTheCode) {
  root = &world.MakeTemplate("Root");
  Board& original = root->Add<Board>();
  world.MakeTemplate("Other", root).Add<Board>();
  Read(original, "won", R"(["Win", {"call": "Other.Say", "with": "hurray"}])");
  Read(original, "closed", R"(["Close", "Other.Close", {"call": "Other.Win", "with": 3}])");
  // Each read replaces the links of the one before, so the good ones are read once more below.
  // They don't add up either: raising 5 logs "win5" once.
  Read(original, "won",
       R"([{"call": "Win", "with": []}, "Say", {"call": "Close", "with": 1}, "Other.Lose"])");
  EXPECT_EQ(faults,
            "won[0].with: expected a number, got an array\n"
            "won[1]: \"Say\" takes a value of another type than the event has\n"
            "won[2]: \"Close\" takes no value\n"
            "won[3]: there is no operation \"Other.Lose\"\n");
  Read(original, "won", R"(["Win", {"call": "Other.Say", "with": "hurray"}])");

  Board& board = *world.Copy(*root).Get<Board>();
  Board& other = *board.GetObject().FindChild("Other")->Get<Board>();
  int handled = 0;
  auto first = board.won.Subscribe([&](int coins) { handled += coins; });
  board.won.Raise(5);
  // Clear drops the handlers subscribed by code and keeps the links of the scene: the 6 reaches
  // Win and Say, but handled stays 5.
  board.won.Clear();
  board.won.Raise(6);
  EXPECT_EQ(handled, 5);
  EXPECT_EQ(board.log, "win5 win6 ");
  EXPECT_EQ(other.log, "hurray hurray ");

  // The first link ends the event's own object, with the other one in it.
  auto second = board.closed.Subscribe([&] { ++handled; });
  Ref<Board> watched = board;
  // Close destroys the object while its event is being raised. The two links to Other, which goes
  // with it, are then passed over, while the handler of the code is called and brings handled to
  // 6.
  board.closed.Raise();
  EXPECT_FALSE(watched);
  EXPECT_EQ(board.log, "win5 win6 close ");
  EXPECT_EQ(other.log, "hurray hurray ");
  EXPECT_EQ(handled, 6);
}

TEST_F(Fields, WhatLinksPassRefersToTheCopy) {
  root = &world.MakeTemplate("Root");
  world.MakeTemplate("Coin", root);
  Read(root->Add<Board>(), "closed", R"({"call": "Show", "with": "Coin"})");
  Board& board = *world.Copy(*root).Get<Board>();
  // Only the coin of the copy gets this name, so the log would read "Coin " if the link still led
  // to the template.
  board.GetObject().FindChild("Coin")->SetName("own coin");
  board.closed.Raise();
  EXPECT_EQ(board.log, "own coin ");
}

TEST_F(Fields, OperationsAreCalledByName) {
  Object& object = world.Make("Phone");
  Board& board = object.Add<Board>();
  std::string logged;
  auto before = SetLogListener([&](LogLevel, std::string_view who, std::string_view text) {
    logged.append(who).append(": ").append(text).append("\n");
  });
  EXPECT_TRUE(object.Call("Win", 3));
  EXPECT_TRUE(object.Call("Win", std::string("4")));
  EXPECT_TRUE(object.Call("Win"));
  EXPECT_TRUE(object.Call("Say", 2.5));
  EXPECT_TRUE(object.Call("Show", Ref(object)));
  // True means that there is such an operation, not that it ran: "many" is no number, so Win is
  // not called and the reason is logged.
  EXPECT_TRUE(object.Call("Win", "many"));
  EXPECT_TRUE(object.Call("Show", "Phone"));
  EXPECT_FALSE(object.Call("Lose"));
  EXPECT_TRUE(object.Call("Close", 1));
  // The listener refers to a local of this test and must not outlast it.
  SetLogListener(before);
  EXPECT_EQ(board.log, "win3 win4 win0 2.5 Phone close ");
  EXPECT_EQ(logged,
            "Phone Board: Win can't be called: expected a number, got a text that is none\n"
            "Phone Board: Show can't be called: it takes an object, not its name\n");
}

TEST_F(Fields, CurvesPassSmoothlyThroughTheirPoints) {
  auto read = [&](std::string_view json) {
    Curve curve;
    Field<Curve>::Read(curve, Json::Parse(json), *this);
    return curve;
  };
  Curve line = read("[[0, 0], [2, 4]]"), hill = read("[[0, 0], [1, 1], [3, 0]]");
  Curve saw = read(R"({"points": [[1, 0], [2, 10]], "repeats": true})");
  // A curve that repeats wraps the time into the range of its points, here 1 to 2: 2.25 and -0.75
  // both become 1.25, which gives 2.5, and 2 becomes 1, which gives 0.
  struct {
    const Curve& curve;
    float time, value;
  } cases[] = {{line, -1, 0},      {line, 0.5f, 1},    {line, 2, 4},        {line, 9, 4}, {hill, 1, 1},
               {saw, 1.25f, 2.5f}, {saw, 2.25f, 2.5f}, {saw, -0.75f, 2.5f}, {saw, 2, 0},  {Curve(), 1, 0}};
  for (auto& c : cases) EXPECT_NEAR(c.curve.At(c.time), c.value, 1e-5) << c.time;
  // Between its points the curve may neither rise above the highest one nor jump: a step of 0.01
  // in time may change it by 0.02 at most.
  for (float time = 0, last = 0; time <= 3; time += 0.01f) {
    float value = hill.At(time);
    EXPECT_LE(value, 1);
    EXPECT_NEAR(value, last, 0.02);
    last = value;
  }
  read("[[1, 0], [0, 1]]");
  EXPECT_EQ(faults, ": needs points in the order of time\n");
}

struct Wallet {
  Property<int64_t> coins{5};
  Property<std::string> name;
};
BOOST_DESCRIBE_STRUCT(Wallet, (), (coins, name))

TEST_F(Fields, ObservableOnesAreReadAndWrittenAsJson) {
  Wallet wallet;
  std::vector<int64_t> told;
  auto subscription = wallet.coins.Values().Subscribe([&](int64_t coins) { told.push_back(coins); });
  ReadInto(wallet, Json::Parse(R"({"coins": "9", "name": null})"));
  ReadInto(wallet, Json::Parse(R"({"coins": 9})"));
  // The 5 is told at subscribing. The second read brings the same 9 again, which is no change and
  // isn't told.
  EXPECT_EQ(told, (std::vector<int64_t>{5, 9}));
  EXPECT_EQ(ToJson(wallet).Write(), R"({"coins":9,"name":""})");
}

}  // namespace
}  // namespace tidewheel
