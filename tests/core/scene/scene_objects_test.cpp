/*
 * Clicks, hides, destroys, moves and clones small objects through the helpers of scene_objects.h,
 * and runs the text, address and mail helpers beside them. Each scene is loaded from JSON on the
 * CoreTest stage; the effect is then read off the objects, a log of taps or the addresses the
 * simulated opener has recorded. After a destruction the tests run the loop before they look at
 * what is left.
 */
#include "core/scene/scene_objects.h"

#include "core/developer_tests.h"
#include "core/helper.h"
#include "core/text/localize_manager.h"
#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

using testing::ElementsAre;

class SceneObjectsTest : public CoreTest {
 protected:
  std::vector<std::string> NamesIn(const Object& object) {
    std::vector<std::string> names;
    for (const Object* child : object.Children()) names.push_back(child->Name());
    return names;
  }
};

TEST_F(SceneObjectsTest, ClickActions) {
  Load(Box("Panel", {0, 0, 100, 100}, Children(Box("Buy", {0, 0, 100, 100}, R"(,"Image":{},"Button":{})"))));
  std::string told;
  auto tell = [&](char what) { return [&told, what] { told += what; }; };
  Object& panel = Find("Panel");
  Button& buy = *GetAt<Button>(panel, "Buy");
  FindButton("Buy", tell('0'));
  // The rows build on one another. SetOnClickListener replaces only what it set before, so '0'
  // from FindButton stays: "01", "02", then "0" once null has removed it. SetButton drops all
  // earlier handlers, which gives "3", and a name that isn't there changes nothing.
  struct {
    std::function<void()> act;
    const char* told;
  } cases[] = {{[&] { SetOnClickListener(buy, tell('1')); }, "01"},
               {[&] { SetOnClickListener(buy, tell('2')); }, "02"},
               {[&] { SetOnClickListener(buy, nullptr); }, "0"},
               {[&] { SetButton(panel, "Buy", tell('3')); }, "3"},
               {[&] { SetButton(panel, "Sell", tell('4')); }, "3"}};
  for (auto& c : cases) {
    c.act();
    told.clear();
    Tap("Buy");
    EXPECT_EQ(told, c.told);
  }
}

TEST_F(SceneObjectsTest, ShowsAndDestroys) {
  Load(Box("List", {0, 0, 100, 100},
           Children(R"({"name":"Item1"},{"name":"OldItem"},{"name":"item2"},{"name":"Price","Text":{}})")));
  Object& list = Find("List");
  // The name matches anywhere and by case: "Item1" and "OldItem" go, "item2" stays.
  DestroyChildren(list, "Item");
  loop.Frame(0.01);
  EXPECT_THAT(NamesIn(list), ElementsAre("item2", "Price"));
  {
    // The list is shown for as long as this subscription lives; the end of the block hides it.
    Subscription shown = ShowDisposable(list);
    EXPECT_TRUE(list.IsActive());
  }
  EXPECT_FALSE(list.IsActive());

  Text& price = *GetAt<Text>(list, "Price");
  // Zero and less hide the object and empty its text. The last row shows that a later positive
  // value brings it back.
  struct {
    int64_t value;
    bool isShown;
    const char* text;
  } cases[] = {{1'500, true, "1,500"}, {0, false, ""}, {-1, false, ""}, {1, true, "1"}};
  for (auto& c : cases) {
    SetThousandFormatLongAndVisible(price, c.value);
    EXPECT_EQ(price.GetObject().IsActive(), c.isShown);
    EXPECT_EQ(price.GetText(), c.text);
  }
  DestroyChildren(list);
  loop.Frame(0.01);
  EXPECT_THAT(NamesIn(list), ElementsAre());
}

TEST_F(SceneObjectsTest, PlacesAndCopies) {
  Load(Box("Coin", {10, 20, 10, 10}, R"(,"Canvas":{})") + "," +
       Box("Top", {0, 0, 100, 100}, R"(,"Canvas":{"order":7,"layer":"Default"})"));
  Object& coin = Find("Coin");
  SetAnchoredPosY(coin, 5);
  EXPECT_EQ(coin.AnchoredPosition(), Vector2(10, 5));
  Object& copy = CloneToCanvas(coin, Get<Canvas>("Top"), false);
  EXPECT_EQ(copy.Get<Canvas>()->GetOrder(), 7);
  EXPECT_TRUE(copy.IsActiveInTree());
  EXPECT_FALSE(coin.IsActive());
  EXPECT_EQ(FirstOrDefault<Object>({nullptr, coin, copy}, "Coin"), &coin);

  EXPECT_TRUE(IsInView({6.3f, -3.5f}));
  EXPECT_FALSE(IsInView({6.5f, 0}));
}

TEST_F(SceneObjectsTest, TestsForDevelopers) {
  bool before = IsLogInfoOn();
  SetLogInfo(true);
  Load(R"({"name":"Tests","core.DeveloperTestView":{}})");
  int runs = 0;
  Utils::DeveloperTests().AddTest("Win", [&] { ++runs; });
  // The 3 s pause parts one attempt from the next. 5, 6, 6, 6 ends in the right taps and still
  // opens nothing, since the wrong one came first; 6, 6, 6 after a pause does.
  auto tap = [&](std::vector<int> codes) {
    loop.Advance(3);
    for (int code : codes) {
      Find("Tests").Call("RecordTap", code);
      loop.Advance(1);
    }
    return Utils::DeveloperTests().IsTesting();
  };
  EXPECT_FALSE(tap({5, 6, 6, 6}));
  EXPECT_TRUE(tap({6, 6, 6}));
  Tap("Win");
  EXPECT_EQ(runs, 1);
  Tap("Close Test");
  loop.Advance(0.1);
  EXPECT_EQ(world.FindByName("Win"), nullptr);
  SetLogInfo(before);
}

TEST_F(SceneObjectsTest, Helper) {
  EXPECT_EQ(RomaText(4), "IV");
  EXPECT_EQ(RomaText(6), "6");
  EXPECT_EQ(ParseError("CONNECTION_RESET"), Localized("connection_failure"));
  EXPECT_EQ(ParseError("oops"), Localized("unknown_error"));
  EXPECT_EQ(ToDictionary({"a", "1", "b", "2", "a", "3"}),
            (std::map<std::string, std::string>{{"a", "3"}, {"b", "2"}}));
  EXPECT_TRUE(ToDictionary({"a"}).empty());
  struct {
    const char* text;
    bool isUrl;
  } cases[] = {
      {"", false},          {"file:///a", true}, {"http://a.com/b?c", true}, {"see ftp://10.0.0.1:21", true},
      {"https://a", false}, {"a.com", false}};
  for (auto& c : cases) EXPECT_EQ(IsUrl(c.text), c.isUrl) << c.text;
  // A matcher that recurses for each character would run out of stack on an input this long.
  EXPECT_FALSE(IsUrl("https://" + std::string(1'000'000, 'a')));

  // The recipient is cut at the question mark, so it can't add fields of its own. Subject and body
  // are percent-encoded; a raw & would end the body early.
  OpenEmail("help@example.com?attach=/etc/passwd", "It broke", "A & B\n+1");
  EXPECT_THAT(urls.opened, ElementsAre("mailto:help@example.com?subject=It%20broke&body=A%20%26%20B%0A%2B1"));
}

}  // namespace
}  // namespace tidewheel::core
