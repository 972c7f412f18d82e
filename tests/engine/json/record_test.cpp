/*
 * Turns JSON into described structs and back, and compares the written text, single values or the
 * message of the error. Nearly all of it goes through one struct with fields of many kinds:
 * FromJson fills it from parsed text and ToJson writes it again, so that one comparison of texts
 * covers all described fields at once. The last test reads a type that has its own JsonValue
 * specialisation, which must stand before the code that uses it.
 */
#include "engine/json/record.h"

#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

namespace tidewheel {
namespace {

enum class Ease { Linear, OutQuad };
// Ease has described names and is written as "Linear"; Status has none and is written as its
// number, 0 or 1.
BOOST_DESCRIBE_ENUM(Ease, Linear, OutQuad)
enum class Status : uint8_t { Open, Claimed };

struct Entry {
  int64_t id = -1;
  // Pairs a member with its key in JSON. A member without a pair, such as small, goes by its own
  // name.
  static constexpr JsonKey JsonKeys[] = {{"id", "entry_id"}};
};
BOOST_DESCRIBE_STRUCT(Entry, (), (id))

struct Everything : Entry {
  // The numbers and switches below start at values other than zero and false, so that a field
  // reset by a null or a missing key shows in the written text.
  int64_t totalWin = 5;
  int small = 5;
  uint8_t byte = 5;
  uint64_t big = 5;
  double ratio = 5;
  float boost = 5;
  bool on = true;
  std::string name = "before";
  Json raw;
  Ease ease = Ease::OutQuad;
  Status status = Status::Claimed;
  Entry entry;
  std::vector<std::vector<int>> reels = {{1}};
  std::vector<Json> events;
  std::vector<bool> flags;
  std::optional<int> maybe;
  std::shared_ptr<Entry> shared;
  std::map<std::string, int64_t> cost;
  std::unordered_map<int, Entry> levels;
  std::vector<std::pair<std::string, int>> ordered;
  // Left out of the description below, so it does not appear in the written text.
  int untold = 5;
  // This table hides that of Entry by name, yet the inherited id still has to go as entry_id: a
  // base's keys hold for the base's own members.
  static constexpr JsonKey JsonKeys[] = {{"totalWin", "total_win"}};
};
BOOST_DESCRIBE_STRUCT(Everything, (Entry),
                      (totalWin, small, byte, big, ratio, boost, on, name, raw, ease, status, entry, reels,
                       events, flags, maybe, shared, cost, levels, ordered))

TEST(Record, GoesThereAndBack) {
  // The order is that of the fields, the base's first.
  std::string text =
      R"({"entry_id":7,"total_win":9007199254740993,"small":-3,"byte":255,"big":18446744073709551615,"ratio":0.25,)"
      R"("boost":1.1,"on":false,"name":"n","raw":{"z":[1]},"ease":"Linear","status":0,"entry":{"entry_id":8},)"
      R"("reels":[[1,2],[]],"events":[{"type":"a"},null],"flags":[true,false],"maybe":1,"shared":{"entry_id":9},)"
      R"("cost":{"coin":5,"gem":6},"levels":{"12":{"entry_id":3}},"ordered":{"z":1,"a":2}})";
  // The values are chosen to break on a detour. 9007199254740993 is 2^53 + 1, which a double
  // cannot hold, and 1.1 must not come back with the extra digits of a float made a double.
  // "ordered" keeps z before a, where a map would sort them, and "levels" has one entry because an
  // unordered_map promises no order.
  EXPECT_EQ(ToJson(FromJson<Everything>(Json::Parse(text))).Write(), text);
}

TEST(Record, KeepsWhatIsAbsentOrNullAndIgnoresWhatItDoesNotKnow) {
  std::string before = ToJson(Everything()).Write();
  Json nulls = Json::Parse(before);
  for (auto [name, value] : nulls.Members()) nulls.Set(name, nullptr);
  // Gives raw the same Json() that the field starts with, so the text matches whether raw is read
  // or kept.
  nulls.Set("raw", Json());
  // In the last object totalWin and id are names of members, not their keys total_win and
  // entry_id, so they count as unknown.
  for (const Json& from : {Json(), Json(nullptr), Json::Object(), nulls,
                           Json::Object({{"untold", 1}, {"totalWin", 1}, {"id", 1}, {"type", "event"}})}) {
    EXPECT_EQ(ToJson(FromJson<Everything>(from)).Write(), before) << from;
  }
}

TEST(Record, ReadsNumbersAndTextsForEachOther) {
  // Halves go to the even neighbour: 2.5 gives 2, 3.5 gives 4 and -2.5 gives -2. 2147483647.4
  // rounds down to the largest int and still fits.
  struct {
    const char *source, *field, *value;
  } cases[] = {
      {R"({"small":"42"})", "small", "42"},
      {R"({"small":" +42 "})", "small", "42"},
      {R"({"small":2.5})", "small", "2"},
      {R"({"small":3.5})", "small", "4"},
      {R"({"small":-2.5})", "small", "-2"},
      {R"({"small":2147483647.4})", "small", "2147483647"},
      {R"({"big":"18446744073709551615"})", "big", "18446744073709551615"},
      {R"({"ratio":"1.5"})", "ratio", "1.5"},
      {R"({"ratio":3})", "ratio", "3"},
      {R"({"name":10000000000})", "name", "10000000000"},
      {R"({"name":1.50})", "name", "1.5"},
      {R"({"on":0})", "on", "False"},
      {R"({"ease":1})", "ease", "OutQuad"},
      {R"({"status":"1"})", "status", "1"},
  };
  for (auto& c : cases) {
    // Text() makes all kinds comparable as strings; for a boolean it gives "False", not the false
    // of JSON.
    EXPECT_EQ(ToJson(FromJson<Everything>(Json::Parse(c.source)))[c.field].Text(), c.value) << c.source;
  }
}

TEST(Record, NamesWhatDoesNotFit) {
  // A message starts with the path to the value, made of JSON keys and indices: reels[1][2] is the
  // third number of the second reel. Numbers are rounded before the range is checked, so
  // 2147483647.5 becomes 2147483648 and fails, as does -0.6, which becomes -1, for an unsigned
  // field. A text for a whole number must be whole itself: "1.5" is refused where the number 2.5
  // is taken.
  struct {
    const char *source, *error;
  } cases[] = {
      {R"([])", "expected an object, got an array"},
      {R"({"small":{}})", "small: expected a number, got an object"},
      {R"({"small":true})", "small: expected a number, got a boolean"},
      {R"({"small":"1.5"})", "small: expected a number, got a text that is none"},
      {R"({"small":""})", "small: expected a number, got a text that is none"},
      {R"({"small":2147483648})", "small: 2147483648 is out of range"},
      {R"({"small":"-2147483649"})", "small: -2147483649 is out of range"},
      {R"({"small":2147483647.5})", "small: 2147483647.5 is out of range"},
      {R"({"byte":-1})", "byte: -1 is out of range"},
      {R"({"byte":256})", "byte: 256 is out of range"},
      {R"({"total_win":9223372036854775808})", "total_win: 9223372036854775808 is out of range"},
      {R"({"total_win":9223372036854775808.0})", "total_win: 9223372036854775808 is out of range"},
      {R"({"big":-0.6})", "big: -0.6 is out of range"},
      {R"({"boost":1e39})", "boost: 1e+39 is out of range"},
      {R"({"ratio":"nan"})", "ratio: nan is out of range"},
      {R"({"on":"yes"})", "on: expected a boolean, got a text"},
      {R"({"name":[]})", "name: expected a text, got an array"},
      {R"({"ease":"outquad"})", "ease: there is no \"outquad\""},
      {R"({"status":256})", "status: 256 is out of range"},
      {R"({"entry":{"entry_id":[]}})", "entry.entry_id: expected a number, got an array"},
      {R"({"reels":[[1],[2,3,{}]]})", "reels[1][2]: expected a number, got an object"},
      {R"({"reels":{}})", "reels: expected an array, got an object"},
      {R"({"shared":{"entry_id":"x"}})", "shared.entry_id: expected a number, got a text that is none"},
      {R"({"cost":{"coin":"x"}})", "cost.coin: expected a number, got a text that is none"},
      {R"({"levels":{"x":{}}})", "levels.x: expected a number, got a text that is none"},
  };
  for (auto& c : cases) {
    try {
      FromJson<Everything>(Json::Parse(c.source));
      // Reached only if nothing was thrown; the loop then goes on with the other cases.
      ADD_FAILURE() << c.source;
    } catch (const JsonError& error) {
      EXPECT_STREQ(error.what(), c.error);
    }
  }
}

// A type of another module, filled in place: who watches it must not lose it.
struct Watched {
  explicit Watched(int value = 0) : value(value) {}
  // This also keeps the compiler from declaring a move constructor, so a Watched cannot be built
  // from another one.
  Watched(const Watched&) = delete;
  int value, changes = 0;
};

struct Balance {
  Watched coins;
};
BOOST_DESCRIBE_STRUCT(Balance, (), (coins))

}  // namespace

// A specialisation may not stand in the unnamed namespace, which is therefore closed before it and
// opened again after it.
template <>
struct JsonValue<Watched> {
  static void Read(Watched& into, const Json& from) {
    ReadInto(into.value, from);
    // Counts the calls of Read, which tells a field that was left alone from one that was read
    // again with the same value.
    ++into.changes;
  }
  static Json Write(const Watched& value) { return value.value; }
};

namespace {

TEST(Record, FillsTypesOfOtherModulesInPlace) {
  Balance balance;
  ReadInto(balance, Json::Object({{"coins", 12}}));
  // The null must not reach Read at all: the value stays 12 and changes stays 1.
  ReadInto(balance, Json::Object({{"coins", nullptr}}));
  EXPECT_EQ(balance.coins.value, 12);
  EXPECT_EQ(balance.coins.changes, 1);
  EXPECT_EQ(ToJson(balance), Json::Object({{"coins", 12}}));
  // Balance cannot be copied because of its member, so the object behind the pointer has to be
  // made first and then filled.
  auto shared = FromJson<std::shared_ptr<Balance>>(Json::Object({{"coins", 3}}));
  EXPECT_EQ(shared->coins.value, 3);
}

}  // namespace
}  // namespace tidewheel
