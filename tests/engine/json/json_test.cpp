/*
 * Checks the Json type in reading, writing, looking up, changing and comparing. A Json is a
 * handle: a part taken from a tree refers to the same data, shows what is changed through other
 * handles and stays alive without the rest, while Copy makes a separate tree. Several tables pair
 * a source text with what should come of it. ErrorOf turns a JsonError into its message, so that
 * the place or the kinds it names can be compared.
 */
#include "engine/json/json.h"

#include <gtest/gtest.h>

#include <bit>
#include <cmath>
#include <random>
#include <thread>
#include <vector>

namespace tidewheel {
namespace {

std::string ErrorOf(auto action) {
  try {
    action();
  } catch (const JsonError& error) {
    return error.what();
  }
  return "no error";
}

TEST(Json, ValuesHaveAKindATextFormAndAWrittenForm) {
  struct {
    const char* source;
    JsonKind kind;
    // `text` is the result of Text(), `written` that of Write(). Integers reach up to 2^64 - 1;
    // 18446744073709551616 is one more and becomes a Real. A whole Real is written with ".0", so
    // that 2.0 does not come back as an integer.
    const char *text, *written;
  } cases[] = {
      {"null", JsonKind::Null, "", "null"},
      {"true", JsonKind::Boolean, "True", "true"},
      {"false", JsonKind::Boolean, "False", "false"},
      {"-0", JsonKind::Integer, "0", "0"},
      {"-9223372036854775808", JsonKind::Integer, "-9223372036854775808", "-9223372036854775808"},
      {"9223372036854775808", JsonKind::Integer, "9223372036854775808", "9223372036854775808"},
      {"18446744073709551615", JsonKind::Integer, "18446744073709551615", "18446744073709551615"},
      {"18446744073709551616", JsonKind::Real, "18446744073709551616", "18446744073709551616.0"},
      {"2.0", JsonKind::Real, "2", "2.0"},
      {"1E5", JsonKind::Real, "100000", "100000.0"},
      {"0.1", JsonKind::Real, "0.1", "0.1"},
      {"-1.5e-9", JsonKind::Real, "-1.5e-09", "-1.5e-09"},
      {"1e300", JsonKind::Real, "1e+300", "1e+300"},
      {R"("")", JsonKind::Text, "", R"("")"},
      {R"("fourteen bytes")", JsonKind::Text, "fourteen bytes", R"("fourteen bytes")"},
      {R"("fifteen bytes !")", JsonKind::Text, "fifteen bytes !", R"("fifteen bytes !")"},
      {R"("\"\\\/\b\n\u001f\u00e9\ud83c\udf52")", JsonKind::Text, "\"\\/\b\n\x1f\u00e9\U0001F352",
       "\"\\\"\\\\/\\b\\n\\u001f\u00e9\U0001F352\""},
      {" [ ] ", JsonKind::Array, "[]", "[]"},
      {R"({"b" : [1, {}], "a": "x"})", JsonKind::Object, R"({"b":[1,{}],"a":"x"})",
       R"({"b":[1,{}],"a":"x"})"},
  };
  for (auto& c : cases) {
    Json value = Json::Parse(c.source);
    EXPECT_EQ(value.Kind(), c.kind) << c.source;
    EXPECT_EQ(value.Text(), c.text) << c.source;
    EXPECT_EQ(value.Write(), c.written) << c.source;
  }
  // Shown with the digits of a double, 1.1f would be 1.100000023841858.
  EXPECT_EQ(Json(1.1f).Text(), "1.1");
  EXPECT_EQ(Json(std::string_view()), "");
  EXPECT_EQ(Json(std::nan("")).Write(), "null");
  EXPECT_EQ(Json::Parse(R"({"a":[1,{}],"b":[]})").WriteIndented(),
            "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b\": []\n}");
}

TEST(Json, RealsReadBackAsTheyWere) {
  std::mt19937_64 random(1);
  for (int i = 0; i < 20'000; ++i) {
    // Random bits, unlike evenly spread numbers, reach tiny and huge exponents alike. They can
    // also form NaN or infinity, which have no JSON form and are skipped.
    double value = std::bit_cast<double>(random());
    if (!std::isfinite(value)) continue;
    std::string written = Json(value).Write();
    ASSERT_EQ(Json::Parse(written).Real(), value) << written;
    ASSERT_EQ(std::strtod(Json(value).Text().c_str(), nullptr), value) << written;
  }
}

TEST(Json, WhatIsNoJsonIsRefusedWithItsPlace) {
  // 500 levels are allowed. One more is refused at column 502, just past the 501st bracket, and a
  // million brackets stop at the same place instead of going deeper.
  std::string deep(500, '['), good = deep + std::string(500, ']');
  EXPECT_EQ(Json::Parse(good).Write(), good);

  struct {
    std::string source;
    // Lines and columns count from 1. A number out of range is reported where it begins, so 1e999
    // behind {"a": gives column 6.
    const char* place;
  } cases[] = {
      {"", "line 1, column 1:"},
      {"[1] 2", "line 1, column 5:"},
      {"{\"a\":1,\n \"b\" 2}", "line 2, column 6:"},
      {"[1,\n2,\n\nx]", "line 4, column 1:"},
      {"[1,]", "line 1, column 4:"},
      {"[01]", "line 1, column 3:"},
      {"{\"a\":1e999}", "line 1, column 6:"},
      {"[NaN]", "line 1, column 2:"},
      {"[\"a\nb\"]", "line 1, column 4:"},
      {std::string("[1]\0[2]", 7), "line 1, column 4:"},
      {"[" + good + "]", "line 1, column 502:"},
      {std::string(1'000'000, '['), "line 1, column 502:"},
  };
  for (auto& c : cases) {
    std::string error = ErrorOf([&] { Json::Parse(c.source); });
    EXPECT_NE(error.find(c.place), error.npos) << c.source.substr(0, 30) << " gave: " << error;
  }

  std::string whole =
      R"({"id":12,"x":[true,null,-1.5e3,"a\u00e9\ud83c\udf52"],"o":{"k":"a rather long text"}})";
  // The object closes with its last byte, so no shorter piece of it is complete.
  for (size_t size = 0; size < whole.size(); ++size) {
    EXPECT_THROW(Json::Parse(whole.substr(0, size)), JsonError) << size;
  }
}

TEST(Json, BrokenCharactersDoNotCostTheWholeText) {
  struct {
    // A byte that is part of no valid UTF-8 character becomes a question mark, so ED A0 80 gives
    // three. Half of an escaped pair becomes U+FFFD instead.
    const char *source, *text;
  } cases[] = {
      {"\xE4\xBD\xA0\xE5\xA5", "\u4f60??"},        // a name cut within its second character
      {"\xC0\xAF \xED\xA0\x80 \xF5", "?? ??? ?"},  // too long a form, half of a pair, beyond the last one
      {"12345678\xFF", "12345678?"},
      {"a\\ud83d", "a\ufffd"},
      {"\\udf52\\ud83c", "\ufffd\ufffd"},
      {"\\\\ud83d", "\\ud83d"},  // an escaped backslash and letters
  };
  for (auto& c : cases) {
    // The 1 after the text shows that reading goes on at the right place.
    Json value = Json::Parse("[\"" + std::string(c.source) + "\",1]");
    EXPECT_EQ(value, Json::Array({c.text, 1})) << c.source;
  }
  EXPECT_EQ(Json::Parse("\xEF\xBB\xBF[1]"), Json::Array({1}));  // a byte order mark
}

TEST(Json, LookingUpNeverFailsNorAdds) {
  Json value = Json::Parse(R"({"a":[1,2],"a rather long name":3,"n":null,"a":[4]})");
  EXPECT_EQ(value["a"][0], 4) << "of members with one name, the last counts";
  EXPECT_EQ(value["a rather long name"], 3);
  EXPECT_TRUE(value["n"].IsNone());
  // A missing name, an index outside the array, a name on an array and an index on an object all
  // give Absent, so lookups can be chained without checks. Asking for a value of the wrong kind
  // does throw, as the last line shows.
  for (const Json& nothing : {value["b"], value["b"]["c"][7], value["a"][1], value["a"][-1], value["a"]["b"],
                              value[0], Json()["a"], Json("a")["a"]}) {
    EXPECT_EQ(nothing.Kind(), JsonKind::Absent);
    EXPECT_EQ(nothing.Size(), 0u);
  }
  EXPECT_EQ(ErrorOf([&] { value["a"].Integer(); }), "expected an integer, got an array");
}

TEST(Json, HandlesShareWhatIsWritten) {
  Json answer = Json::Parse(R"({"batch":[{"id":1,"win":100},{"id":2,"events":[{"type":"spin"}]}]})");
  // result and spin point into answer, so what is set through them appears there. Copy takes the
  // whole tree, and other stays as it was parsed.
  Json result = answer["batch"][1], spin = result["events"][0], other = answer.Copy();
  result.Set("win", 250);
  // An existing name keeps its position and may change its kind; a new one such as "win" goes to
  // the end.
  result.Set("id", "two");
  spin.Set("win", Json());
  EXPECT_EQ(answer.Write(),
            R"({"batch":[{"id":1,"win":100},{"id":"two","events":[{"type":"spin","win":null}],"win":250}]})");
  EXPECT_EQ(other["batch"][1].Write(), R"({"id":2,"events":[{"type":"spin"}]})");

  answer = Json();
  EXPECT_EQ(spin["type"], "spin") << "a part keeps itself alive";

  Json list = Json::Array({1, 2});
  list.Insert(0, "first");
  // The list is ["first",1,2] here and gets a copy, since it may not hold itself. Then 1 becomes
  // null and 2 is removed.
  list.Append(list.Copy());
  list.Set(1, nullptr);
  list.RemoveAt(2);
  EXPECT_EQ(list.Write(), R"(["first",null,["first",1,2]])");
  EXPECT_TRUE(result.RemoveMember("id"));
  EXPECT_FALSE(result.RemoveMember("id"));
  // Set does not lengthen a list: with three elements, index 3 is already outside.
  EXPECT_THROW(list.Set(3, 0), JsonError);
  EXPECT_THROW(list.Insert(4, 0), JsonError);
  EXPECT_THROW(list.RemoveAt(3), JsonError);
  EXPECT_THROW(list.Set("name", 0), JsonError);
  EXPECT_THROW(result.Append(0), JsonError);
  EXPECT_THROW(Json().Set("name", 0), JsonError);
}

TEST(Json, RecordsLeaveTheirListByIdentity) {
  Json first = Json::Object({{"id", 1}}), twin = first.Copy();
  Json pending = Json::Array({first, twin, 7});
  EXPECT_EQ(first, twin);
  EXPECT_TRUE(pending.RemoveElement(twin));
  // first is still in the list and equal to twin, but it is another object.
  EXPECT_FALSE(pending.RemoveElement(twin));
  EXPECT_TRUE(pending[0].IsSame(first));
  EXPECT_TRUE(pending.RemoveElement(7)) << "plain values are the same when they are equal";
  EXPECT_EQ(pending.Size(), 1u);
}

TEST(Json, PartsMoveBetweenTexts) {
  Json queue = Json::Array(), last;
  for (int i = 0; i < 50; ++i) {
    Json answer = Json::Parse(R"({"game":{"state":"a state with a long name"},"result":{"id":)" +
                              std::to_string(i) + "}}");
    Json result = answer["result"];
    result.Set("game", answer["game"]);
    // Links the game of the result before, not that result itself, so no chain back through all
    // rounds builds up.
    if (!last.IsNone()) result.Set("last", last["game"]);
    queue.Append(result);
    if (queue.Size() > 3) queue.RemoveAt(0);
    last = result;
  }
  // last and queue[2] are the same object, so the change shows there. The "last" inside it is the
  // game of round 48 and keeps its state.
  last["game"].Set("state", "changed");
  EXPECT_EQ(queue.Size(), 3u);
  EXPECT_EQ(queue[2].Write(),
            R"({"id":49,"game":{"state":"changed"},"last":{"state":"a state with a long name"}})");

  // What would hold itself could neither be written nor ever be freed.
  EXPECT_THROW(last["game"].Set("loop", queue), JsonError);
  EXPECT_THROW(queue.Append(queue), JsonError);
}

TEST(Json, LoopsBearChanges) {
  Json list = Json::Parse(R"([{"a":1,"a rather long name":2,"c":3}, 5, 6])");
  std::string seen;
  for (Json element : list) {
    for (auto [name, value] : element.Members()) {
      // Twenty members are added while the loop stands on "a". name and value are used afterwards
      // and have to remain valid, and the loop goes on to reach the new members.
      for (int i = 0; i < 20 && name == "a"; ++i) element.Set("new " + std::to_string(i), i);
      seen += std::string(name) + "=" + value.Text() + " ";
      if (name == "new 1") break;
    }
    if (!element.IsObject()) seen += element.Text();
    // Lets go of the list during the first round; 5 and 6 still have to follow.
    list = Json();
  }
  EXPECT_EQ(seen, "a=1 a rather long name=2 c=3 new 0=0 new 1=1 56");
}

TEST(Json, EqualityIsDeepAndKnowsKinds) {
  Json value = Json::Parse(R"({"a":[1,2.0,{"b":null}],"c":"a rather long text"})");
  struct {
    const char* other;
    bool equal;
  } cases[] = {
      {R"({"c":"a rather long text","a":[1,2.0,{"b":null}]})", true},
      {R"({"a":[1,2,{"b":null}],"c":"a rather long text"})", false},
      {R"({"a":[1,2.0,{"d":null}],"c":"a rather long text"})", false},
      {R"({"a":[1,2.0],"c":"a rather long text"})", false},
      {R"({"a":[1,2.0,{"b":null}],"c":"a rather long test"})", false},
  };
  for (auto& c : cases) EXPECT_EQ(value == Json::Parse(c.other), c.equal) << c.other;
  // Both have the same 64 bits, but one is 2^63 and the other -2^63.
  EXPECT_NE(Json(uint64_t{1} << 63), Json(INT64_MIN));
}

TEST(Json, ATreeIsHandedOverByItsThread) {
  // Sized beforehand, so that the references given to the threads stay valid. Each thread writes
  // only its own tree, and the comparison waits for all of them to be joined.
  std::vector<Json> trees(8);
  std::vector<std::thread> threads;
  for (Json& tree : trees) {
    threads.emplace_back([&tree] {
      std::string text = "[";
      for (int i = 0; i < 2'000; ++i) text += R"({"name":"a rather long text","n":[1,2]},)";
      // The records end with a comma, so a 0 closes the array. Each later round replaces the tree
      // of the one before within the same thread.
      for (int round = 0; round < 3; ++round) tree = Json::Parse(text + "0]");
    });
  }
  for (std::thread& thread : threads) thread.join();
  for (Json& tree : trees) EXPECT_EQ(tree, trees[0]);
}

}  // namespace
}  // namespace tidewheel
