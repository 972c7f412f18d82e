#include "engine/controls/touch/drag_support.h"
#include "engine/controls/touch/swipe.h"
#include "tests/engine/controls/controls.h"

namespace tidewheel {
namespace {

using testing::ElementsAre;

std::string dragsTold;

class Key : public DragSupport<int> {
 public:
  int number = 0;

 private:
  bool CanDrag() override { return number > 0; }
  void Dropped(bool success) override { dragsTold += success ? "done " : "back "; }
  int GetData() override { return number; }
  void SetDragInfoData(Object& preview, const int& data) override {
    preview.SetName(fmt::format("Key {}", data));
  }
  BOOST_DESCRIBE_CLASS(Key, (DragSupport<int>), (), (number), ())
};

// Takes only its own key.
class Chest : public Component, public IDropTarget<int> {
  bool CanReceiveDrop(const int& key) override {
    dragsTold += fmt::format("{}? ", key);
    return key == number;
  }
  void Drop(const int& key) override { dragsTold += fmt::format("{}! ", key); }
  void DropCanceled(const int&) override { dragsTold += "gone "; }
  int number = 0;
  BOOST_DESCRIBE_CLASS(Chest, (Component), (), (), (number))
};

class DragTest : public ControlsTest {
 protected:
  DragTest() {
    types.Add<Key, Chest>();
    Load(Box("Chest", {100, 0, 50, 50}, R"(,"Image":{},"Chest":{"number":7})") + "," +
         Box("List", {0, 0, 50, 50},
             R"(,"Image":{},"Swipe":{"end":"AtOnce"})" +
                 Children(
                     Box("Key", {0, 0, 20, 20}, R"(,"Image":{},"Key":{"number":7,"preview":"Preview"})"))) +
         "," + Box("Preview", {0, 0, 30, 30}, R"(,"Image":{},"active":false)"));
    dragsTold.clear();
    Get<Swipe>("List").Swiped().Subscribe([] { dragsTold += "scrolled "; }).EndWith(all);
  }
  Subscriptions all;
};

TEST_F(DragTest, DataGoesWhereItIsWelcome) {
  struct {
    const char* what;
    int number;
    std::vector<Vector2> path;
    const char* told;
  } cases[] = {
      {"onto its place", 7, {{10, 10}, {120, 10}}, "7? 7! done "},
      {"over it and away again", 7, {{10, 10}, {120, 10}, {200, 90}}, "7? gone back "},
      {"onto a place for others", 5, {{10, 10}, {120, 10}}, "5? gone back "},
      {"nowhere", 7, {{10, 10}, {200, 90}}, "back "},
      {"it can't be dragged: the list is", 0, {{10, 10}, {120, 10}}, "scrolled "},
  };
  for (auto& c : cases) {
    dragsTold.clear();
    Get<Key>("Key").number = c.number;
    Press(c.path.front());
    for (Vector2 at : c.path) Move(at);
    Release(c.path.back());
    EXPECT_EQ(dragsTold, c.told) << c.what;
  }
}

TEST_F(DragTest, APreviewFollowsTheFinger) {
  size_t objects = world.ObjectCount();
  Press({10, 10});
  Move({60, 90});
  EXPECT_EQ(Middle("Key 7"), Vector2(75, 105)) << "by its pivot, the lower left corner";
  Release({60, 90});
  EXPECT_NE(world.FindByName("Key 7"), nullptr) << "it goes back";
  loop.Advance(0.5);
  EXPECT_EQ(world.ObjectCount(), objects);

  Press({10, 10});
  Move({120, 10});
  Find("Key").DestroyNow();
  loop.Frame(0.01);
  EXPECT_EQ(world.FindByName("Key 7"), nullptr) << "it goes with its owner";
  EXPECT_EQ(dragsTold, "back 7? gone back ");
}

TEST_F(DragTest, ASecondFingerLeavesItToTheFirst) {
  size_t objects = world.ObjectCount();
  Press({10, 10});
  Move({60, 90});
  Press({12, 12}, 1);
  Move({200, 90}, 1);
  Release({200, 90}, 1);
  Move({120, 10});
  Release({120, 10});
  EXPECT_EQ(dragsTold, "scrolled 7? 7! done ");
  loop.Advance(0.5);
  EXPECT_EQ(world.ObjectCount(), objects) << "no preview stays";
}

TEST_F(DragTest, SwipesAreQuickStrokes) {
  struct {
    const char* what;
    int fingers, others;
    SwipeEnd end;
    float seconds;
    std::vector<Vector2> told;
  } cases[] = {
      {"told when the finger is lifted", 1, 0, SwipeEnd::WhenLifted, 0.01f, {{90, 0}}},
      {"at once", 1, 0, SwipeEnd::AtOnce, 0.01f, {{30, 0}}},
      {"each time when it has gone on as far",
       1,
       0,
       SwipeEnd::Continuously,
       0.01f,
       {{30, 0}, {30, 0}, {30, 0}}},
      {"a slow move is none", 1, 0, SwipeEnd::AtOnce, 1, {}},
      {"one finger of two", 2, 0, SwipeEnd::AtOnce, 0.01f, {}},
      {"the second of two", 2, 1, SwipeEnd::AtOnce, 0.01f, {{30, 0}}},
  };
  std::vector<Vector2> ways;
  for (auto& c : cases) {
    Load(Box("Wheel", {0, 0, 320, 180}, R"(,"Image":{},"Swipe":{})"));
    ways.clear();
    Swipe& swipe = Get<Swipe>("Wheel");
    swipe.SetFingers(c.fingers);
    swipe.SetEnd(c.end);
    swipe.Swiped().Subscribe([&](Vector2 way) { ways.push_back(way); }).EndWith(all);
    for (int other = 1; other <= c.others; ++other) {
      Press({10, 90}, other);
      Move({15, 90}, other);
    }
    Press({10, 10});
    for (float x : {40.f, 70.f, 100.f}) {
      loop.Frame(c.seconds);
      Move({x, 10});
    }
    Release({100, 10});
    EXPECT_EQ(ways, c.told) << c.what;
  }
}

}  // namespace
}  // namespace tidewheel
