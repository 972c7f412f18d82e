#include "core/data/json_fields.h"

#include <gmock/gmock.h>

#include "core/data/record_values.h"
#include "engine/base/log.h"
#include "tests/core/services.h"

namespace tidewheel::core {
namespace {

using testing::ElementsAre;

TEST(JsonFields, MissingOnesAreLogged) {
  std::vector<std::string> log;
  // The listener refers to the local log, so the former one is kept and put back before the test
  // ends.
  LogListener before =
      SetLogListener([&](LogLevel, std::string_view, std::string_view text) { log.emplace_back(text); });
  Json event = Json::Parse(R"({"coin": null, "token": "a secret", "name": 12})");
  // A null counts as missing here and in the getters below; merely asking logs nothing.
  EXPECT_FALSE(ContainsKey(event, "coin"));
  EXPECT_TRUE(ContainsKey(event, "name"));
  EXPECT_EQ(GetStringAttr(event, "name"), "12");
  EXPECT_TRUE(log.empty());

  EXPECT_EQ(GetLongAttr(event, "coin"), 0);
  EXPECT_EQ(GetIntegerAttr(event, "id"), 0);
  EXPECT_EQ(GetStringAttr(event, "title"), "[title]");
  EXPECT_TRUE(GetAttribute(event, "reels").IsNone());
  EXPECT_FALSE(ContainsAttribute(event, {"reels", "symbols"}));
  EXPECT_THAT(ToStringList(event["name"]), ElementsAre());
  AssetEqual(event, event);
  // The number 12 and the text "12" differ though they print alike, which is why the log reads "12
  // != 12". Comparing the event with itself logs nothing.
  AssetEqual(event["name"], "12");
  SetLogListener(std::move(before));
  // The content is logged with the token masked.
  const std::string text = R"({"coin":null,"token":"***","name":12})";
  EXPECT_THAT(log, ElementsAre("GetLongAttr missing keycoin", "GetIntegerAttr missing keyid",
                               "missing key: title | " + text, "missing key: reels | content: " + text,
                               "no key: reels in content: " + text, "--- json data not array ---: 12",
                               "Jsondata Assert Fail: 12 != 12"));
}

TEST(JsonFields, OptionalOnes) {
  Services services;
  Json data = Json::Parse(R"({"n": 2.9, "none": null, "on": true, "large": 10000000000, "word": "x"})");
  // The fraction is cut off, not rounded: 2.9 gives 2.
  EXPECT_EQ(GetInt(data, "n", 7), 2);
  EXPECT_EQ(GetInt(data, "none", 7), 7);
  EXPECT_EQ(GetLong(data, "large", 7), 10'000'000'000);
  EXPECT_EQ(GetDouble(data, "n", 7), 2.9);
  EXPECT_TRUE(GetBool(data, "on", false));
  EXPECT_TRUE(GetBool(Json(), "on", true));
  EXPECT_EQ(Get(data, "large", ToShortNumber<Json>, "?"), "10B");
  EXPECT_EQ(Get(data, "none", ToShortNumber<Json>, "?"), "?");
  // The default is for absent values only. One that is there but doesn't fit, such as
  // 10,000,000,000 in an int, throws.
  EXPECT_THROW(GetInt(data, "large", 7), JsonError);
  EXPECT_THROW(GetLong(data, "word", 7), JsonError);
  EXPECT_THROW(GetBool(data, "n", false), JsonError);
}

// Numbers are read the same on every device.
TEST(JsonFields, Numbers) {
  // A device that writes the comma as its decimal sign: "1.5" must still be 1.5, and "1,234" is no
  // number.
  Services services({.language = "zh-CN", .numbers = {.decimal = ",", .group = "."}});
  EXPECT_EQ(ToFloat(Json("1.5")), 1.5f);
  EXPECT_EQ(ToFloat(Json(0.25)), 0.25f);
  EXPECT_EQ(ToLong(Json("123")), 123);
  EXPECT_EQ(ToLong(Json(1e10)), 10'000'000'000);
  // Stricter than GetInt, which cuts a fraction off: here 1.5 throws.
  for (const Json& value : {Json(1.5), Json(""), Json("1,234"), Json(), Json(true), Json::Array({1})}) {
    EXPECT_THROW(ToInteger(value), JsonError) << value;
  }
  EXPECT_TRUE(ToBool(true));
  // Only a JSON true counts. Text and numbers give false without an exception, unlike GetBool.
  EXPECT_FALSE(ToBool("true"));
  EXPECT_FALSE(ToBool(1));
}

TEST(JsonFields, Lists) {
  EXPECT_THAT(ToLongList(Json::Parse(R"([1, "2", 10000000000])")), ElementsAre(1, 2, 10'000'000'000));
  EXPECT_THAT(ToStringList(Json::Parse(R"(["a", 2, true])")), ElementsAre("a", "2", "True"));
  EXPECT_THAT(ToIntVector2List(Json::Parse("[[3, 1], [0, 2]]")),
              ElementsAre(IntVector2("3_1"), IntVector2(0, 2)));
  // The second number of the pairs remains: [[0, 1], [1, 2]] becomes 1, 2.
  EXPECT_THAT(ToWinLineList(Json::Parse("[[[0, 1], [1, 2]], [[0, 0]]]")),
              ElementsAre(ElementsAre(1, 2), ElementsAre(0)));
  // Keys come in the order of the text, not sorted.
  EXPECT_THAT(Keys(Json::Parse(R"({"z": 1, "a": 2})")), ElementsAre("z", "a"));
  // What isn't a list throws here, while ToStringList above logs it and returns an empty list.
  EXPECT_THROW(ToIntegerList("12"), JsonError);
  EXPECT_THROW(ToIntVector2List(Json::Parse("[[3]]")), JsonError);
  // The underscore between the two numbers is missing.
  EXPECT_THROW(IntVector2("31"), JsonError);
}

TEST(JsonFields, EventsAndRecords) {
  Json events = Json::Parse(R"([{"type": "a"}, {"type": "b", "n": 1}, {"type": "b", "n": 2}])");
  // Two events have this type; the first is returned.
  EXPECT_EQ(FindEvent(events, "b")["n"], Json(1));
  EXPECT_TRUE(FindEvent(events, "c").IsNone());
  EXPECT_TRUE(Exist(events, std::vector<std::string>{"c", "a"}));
  // One type found is enough, so with no types to look for the answer is false.
  EXPECT_FALSE(Exist(events, std::vector<std::string>()));
  EXPECT_THROW(Exist(Json::Parse("[{}]"), "a"), JsonError);

  Json items = Json::Parse(R"([{"id": 3, "category": "hat"}, {"id": "4"}, {"id": 5, "category": "hat"}])");
  EXPECT_THAT(GetIds(items), ElementsAre(3, 4, 5));
  // The record without a category is passed over and doesn't throw.
  EXPECT_EQ(GetRecordsByCategory(items, "hat").back()["id"], Json(5));

  Json data = Json::Parse(R"({"z": {"y": {"on": true, "x": 1.5}}, "list": [{}], "none": []})");
  EXPECT_TRUE(GetBoolAttr(GetAttribute(data, {"z", "y"}), "on"));
  EXPECT_EQ(GetFloatAttr(GetAttribute(data, {"z", "y"}), "x"), 1.5f);
  // The path breaks off at "a"; the rest of it isn't an error.
  EXPECT_TRUE(GetAttribute(data, {"z", "a", "b"}).IsNone());
  EXPECT_FALSE(ContainsAttribute(data, {"z", "x"}));
  EXPECT_THAT(NestedObjKeys(data), ElementsAre("z"));
  // "none" is an array as well, but an empty one isn't named.
  EXPECT_THAT(NestedArrayKeys(data), ElementsAre("list"));
  EXPECT_EQ(GetString(data, "name", "?"), "?");
  EXPECT_THAT(ToStringLongDictionary(Json::Parse(R"({"b": 1, "a": "2"})")),
              ElementsAre(testing::Pair("b", 1), testing::Pair("a", 2)));
}

struct Account {
  Property<int64_t> coins;
  Property<bool> isOpen;
  LocalizeString title;
};
// Boost.Describe knows only the members listed here, so a new field has to be added to the list
// too.
BOOST_DESCRIBE_STRUCT(Account, (), (coins, isOpen, title))

TEST(RecordValues, ObservableAndLocalised) {
  Services services;
  Account account;
  std::vector<int64_t> coins;
  // Subscribing delivers the present value at once, which is the 0 at the head of the expected
  // list.
  auto subscription = account.coins.Values().Subscribe([&](int64_t value) { coins.push_back(value); });
  ReadInto(account, Json::Parse(R"({"coins": "500", "isOpen": true, "title": "Bank"})"));
  // There is no "isOpen" this time, so the former true stays. The title gains a Chinese text and
  // keeps "Bank" for the language in use until Speak changes it.
  ReadInto(account, Json::Parse(R"({"coins": 2.5, "title": {"Sc": "银行"}})"));
  EXPECT_THAT(coins, ElementsAre(0, 500, 2));
  EXPECT_TRUE(account.isOpen.Current());
  EXPECT_EQ(account.title.Current(), "Bank");
  services.Speak("zh-CN");
  EXPECT_EQ(account.title.Current(), "银行");
  EXPECT_EQ(ToJson(account)["coins"], Json(2));
}

}  // namespace
}  // namespace tidewheel::core
