/*
 * Drives a scroll area with simulated fingers, wheel notches and calls from code, and checks where
 * it comes to rest and what it tells its subscribers. The fixture loads a vertical area whose end
 * is at 1000 - 100 = 900, with a horizontal one inside it. A typical test sets a position, sends
 * input and calls Settle, so that gliding or going back is over before it compares. Positions grow
 * as the finger moves up.
 */
#include "engine/lists/scroll_area.h"

#include "engine/controls/button.h"
#include "tests/engine/lists/lists.h"

namespace tidewheel {
namespace {

class ScrollAreaTest : public ListsTest {
 protected:
  // 1000 units of rules in a view of 100, and in them at 300 a strip as wide, with a button.
  ScrollAreaTest() {
    // Y counts upward, so a strip from 600 to 700 in a content 1000 high lies 300 to 400 below its
    // top. At position 300 it exactly fills the view.
    Load(Box(
        "Rules", {0, 0, 320, 100},
        R"(,"Image":{},"Mask":{},"ScrollArea":{"content":"Text"})" +
            Children(Box("Text", {0, 0, 320, 1000},
                         Children(Box("Strip", {0, 600, 320, 100},
                                      R"(,"Image":{},"ScrollArea":{"content":"Tiles","horizontal":true})" +
                                          Children(Box("Tiles", {0, 0, 900, 100},
                                                       Children(Box("Buy", {0, 0, 100, 100},
                                                                    R"(,"Image":{},"Button":{})"))))))))));
    area = Get<ScrollArea>("Rules");
    strip = Get<ScrollArea>("Strip");
    area->Scrolled().Subscribe([this](float position) { told.push_back(position); }).EndWith(all);
  }

  Ref<ScrollArea> area, strip;
  std::vector<float> told;
};

TEST_F(ScrollAreaTest, FollowsAThumb) {
  // The glide goes on for roughly 30 frames' worth of the speed at lifting: 60 units in 5 frames
  // are 12 a frame and lead 360 further, to 420; 80 in 3 frames are 26.7 a frame and lead about
  // 795 further. Resting before lifting takes that speed away.
  struct {
    const char* what;
    float start;
    Vector2 way;
    int frames, rest;
    float whenLifted, atRest;
  } cases[] = {
      {"a slow move ends where the finger does", 0, {0, 80}, 40, 10, 80, 80},
      {"a flick goes on", 0, {0, 60}, 5, 0, 60, 420},
      {"a harder one much further", 0, {0, 80}, 3, 0, 80, 875},
      {"one that stops before it is lifted doesn't", 0, {0, 60}, 5, 5, 60, 60},
      {"back", 500, {0, -60}, 5, 0, 440, 80},
      {"beyond the start it yields less, and comes back", 0, {0, -80}, 20, 5, -30.6f, 0},
      {"and so beyond the end", 900, {0, 80}, 20, 5, 930.6f, 900},
      {"moves across it are for others", 200, {80, 10}, 10, 0, 200, 200},
  };
  for (auto& c : cases) {
    area->SetPosition(c.start);
    Frames(1);
    Swipe({200, c.way.y > 0 ? 10.f : 90.f}, c.way, c.frames, c.rest);
    EXPECT_NEAR(area->Position(), c.whenLifted, 3) << c.what;
    Settle(*area);
    EXPECT_NEAR(area->Position(), c.atRest, 12) << c.what;
    EXPECT_EQ(told.back(), area->Position()) << c.what;
  }
}

TEST_F(ScrollAreaTest, AFingerStopsIt) {
  int bought = 0;
  area->SetPosition(300);
  Frames(1);
  Get<Button>("Buy").Clicked().Subscribe([&] { ++bought; }).EndWith(all);
  Tap({50, 50});
  EXPECT_EQ(bought, 1);

  Swipe({200, 60}, {0, 30}, 3);
  Frames(2);
  float stopped = area->Position();
  Tap({50, 40});
  Settle(*area);
  EXPECT_NEAR(area->Position(), stopped, 0.01) << "held by the finger";
  EXPECT_EQ(bought, 1) << "that was no click";
  // The lower edge of Buy lies at y = position - 300, so this tap finds it only if the glide was
  // stopped at 350 or before.
  Tap({50, 50});
  EXPECT_EQ(bought, 2);

  // Once it has nearly come to rest, a tap means what lies there.
  area->SetPosition(70);
  Frames(1);
  Swipe({200, 60}, {0, 30}, 3);
  // Buy lies under y 50 only from position 250 to 350, so the start at 70 and these 33 frames have
  // to bring the glide there while it still moves.
  Frames(33);
  EXPECT_TRUE(area->IsScrolling());
  Tap({50, 50});
  EXPECT_EQ(bought, 3);

  area->SetPosition(-40);
  Tap({50, 50});
  EXPECT_LT(area->Position(), 0) << "a pull goes back whatever touches it";
  Settle(*area);
  EXPECT_EQ(area->Position(), 0);
}

TEST_F(ScrollAreaTest, ThumbsTakeTurns) {
  Send(Type::PointerDown, {200, 10});
  Send(Type::PointerMove, {200, 50});
  // The second finger takes over when it is pressed. Of the first one only the 40 units before
  // that count; its later move to 60 and its lifting change nothing. The second then adds 60 - 10
  // = 50.
  Send(Type::PointerDown, {250, 10}, 1);
  Send(Type::PointerMove, {250, 40}, 1);
  Send(Type::PointerMove, {200, 60});
  Send(Type::PointerUp, {200, 60});
  EXPECT_TRUE(area->IsDragged());
  Send(Type::PointerMove, {250, 60}, 1);
  EXPECT_NEAR(area->Position(), 40 + 50, 0.1);
}

TEST_F(ScrollAreaTest, TheInnerOneTakesItsOwnDirection) {
  // The strip fills the view, so each gesture starts on the inner area, and what runs across it
  // goes to the outer one. A wheel notch is worth 100 units: one down leads from 300 to 400, two
  // up lead to 100.
  struct {
    const char* what;
    std::function<void()> act;
    float rules, strip;
  } cases[] = {
      {"along the strip",
       [this] {
         Swipe({200, 50}, {-40, 10}, 10, 10);
       },
       300, 40},
      {"across it",
       [this] {
         Swipe({200, 50}, {10, 40}, 10, 10);
       },
       340, 0},
      {"the wheel",
       [this] {
         Do({.type = Type::Wheel, .position = {200, 50}, .wheel = {0, -1}});
       },
       400, 0},
      {"the wheel sideways",
       [this] {
         Do({.type = Type::Wheel, .position = {200, 50}, .wheel = {1, 0}});
       },
       300, 100},
      {"two notches",
       [this] {
         for (int i = 0; i < 2; ++i) Do({.type = Type::Wheel, .position = {200, 50}, .wheel = {0, 1}});
       },
       100, 0},
  };
  for (auto& c : cases) {
    area->SetPosition(300);
    strip->SetPosition(0);
    Frames(1);
    c.act();
    Settle(*area);
    Settle(*strip);
    EXPECT_NEAR(area->Position(), c.rules, 1) << c.what;
    EXPECT_NEAR(strip->Position(), c.strip, 1) << c.what;
  }
}

TEST_F(ScrollAreaTest, MayBeTurned) {
  area->GetObject().SetLocalAngles({0, 0, 90});
  area->GetObject().SetAnchoredPosition({200, 0});
  Swipe({190, 50}, {-80, 0}, 40, 10);
  EXPECT_NEAR(area->Position(), 80, 3);
}

TEST_F(ScrollAreaTest, CodeMovesItToo) {
  area->SetFraction(0.5f);
  EXPECT_EQ(area->Position(), 450);
  EXPECT_EQ(Middle("Strip").y, 200) << "150 units above its place in the middle of the view";

  std::string log;
  auto go = [](ScrollArea& area, float to, std::string& log) -> Task<> {
    co_await area.ScrollTo(to, 0.5);
    log += "there ";
  };
  Task<> task = go(*area, 5000, log);
  Frames(20);
  EXPECT_GT(area->Position(), 600);
  EXPECT_EQ(log, "");
  Frames(11);
  EXPECT_EQ(log, "there ");
  EXPECT_EQ(area->Position(), 900) << "no further than it goes";

  task = go(*area, 0, log);
  Frames(5);
  Swipe({200, 50}, {0, 20}, 10, 10);
  EXPECT_EQ(log, "there there ") << "the player's hand ends it";
  EXPECT_GT(area->Position(), 500);

  area->SetPosition(950);
  Settle(*area);
  EXPECT_EQ(area->Position(), 900);

  // The content has become shorter.
  area->Content()->SetSize({320, 400});
  Settle(*area);
  EXPECT_EQ(area->Position(), 300);
}

TEST_F(ScrollAreaTest, GoesToWhatWasAddedJustNow) {
  Load(Box(
      "Chat", {0, 0, 320, 100},
      R"(,"ScrollArea":{"content":"Lines"})" +
          Children(Box("Lines", {0, 0, 320, 0},
                       R"(,"VerticalLayout":{"fitHeight":true})" + Children(Box("Line", {0, 0, 320, 80}))))));
  auto& chat = Get<ScrollArea>("Chat");
  // No frame runs between the copy and SetFraction, so the new height must already count within
  // that call. Two lines of 80 give 160 - 100 = 60, the next ones 140 and 220.
  for (int i = 2; i <= 4; ++i) {
    world.Copy(Find("Line"), chat.Content());
    chat.SetFraction(1);
    EXPECT_EQ(chat.Position(), static_cast<float>(80 * i - 100));
  }
}

TEST_F(ScrollAreaTest, TellsOfPulls) {
  std::string log;
  area->DragStarted().Subscribe([&] { log += "taken "; }).EndWith(all);
  area->DragFinished().Subscribe([&] { log += "let go "; }).EndWith(all);
  area->PulledBeyond()
      .Subscribe([&](ScrollEnd end) { log += end == ScrollEnd::Start ? "start" : "end"; })
      .EndWith(all);
  // A pull beyond an end counts from some length between 170 and 200, and is told after the
  // letting go. A move of 2 is no drag at all, and as the last row it leaves the log empty for the
  // wheel below.
  struct {
    float start, way;
    const char* log;
  } cases[] = {
      {0, -170, "taken let go "},
      {0, -200, "taken let go start"},
      {900, 200, "taken let go end"},
      {500, 170, "taken let go "},
      {0, -2, ""},
  };
  for (auto& c : cases) {
    log.clear();
    area->SetPosition(c.start);
    Swipe({200, c.way > 0 ? 5.f : 95.f}, {0, c.way}, 20, 5);
    EXPECT_EQ(log, c.log) << c.start << " " << c.way;
    Settle(*area);
  }

  // The wheel can only go on at an end; it wants more once a turn.
  area->SetPosition(50);
  // The first turn spends its notches on getting from 50 to 0 and tells nothing. The next two
  // begin at the end, where three notches together tell once.
  for (const char* after : {"", "start", "startstart"}) {
    for (int i = 0; i < 3; ++i) Do({.type = Type::Wheel, .position = {200, 50}, .wheel = {0, 1}});
    Settle(*area);
    EXPECT_EQ(log, after);
  }

  log.clear();
  // A pull of 240 would count if the finger were lifted, but hiding the object ends the drag
  // without telling of it.
  Send(Type::PointerDown, {200, 90});
  Send(Type::PointerMove, {200, -150});
  area->GetObject().SetActive(false);
  Frames(1);
  EXPECT_EQ(log, "taken let go ") << "hidden under the finger";
  EXPECT_EQ(area->Position(), 0);
}

}  // namespace
}  // namespace tidewheel
