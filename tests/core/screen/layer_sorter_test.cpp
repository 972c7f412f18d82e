/*
 * Opens overlapping windows and checks that the latest one gets the highest canvas order and is
 * drawn in front. Orders rise in steps of 50 above the present top, so they depend on what is open
 * and not on how many windows there have been.
 */
#include "core/screen/layer_sorter.h"

#include "core/screen/drawing_order.h"
#include "tests/core/stage.h"

namespace tidewheel::core {
namespace {

class LayerSorterTest : public CoreTest {
 protected:
  LayerSorterTest() {
    std::string windows;
    for (const char* name : {"A", "B", "C"}) {
      if (!windows.empty()) windows += ',';
      windows +=
          Box(name, {0, 0, 100, 100}, R"(,"active":false,"Image":{},"Canvas":{},"core.SortableLayer":{})");
    }
    Load(windows);
    for (Object* window : Find("Canvas").Children()) this->windows.push_back(window);
  }
  std::string Front() {
    // Every window covers the point, so among the active ones the order alone decides which is in
    // front; it is drawn anew to take in the latest orders.
    stage.Draw();
    return stage.ObjectsAt({50, 50}).front()->Name();
  }
  int OrderOf(int window) { return windows[window]->Get<Canvas>()->GetOrder(); }

  std::vector<Ref<Object>> windows;
};

TEST_F(LayerSorterTest, TheLatestWindowLiesOnTop) {
  LayerSorter& sorter = Utils::LayerSorter();
  windows[0]->SetActive(true);
  windows[1]->SetActive(true);
  EXPECT_EQ(OrderOf(0), 50);
  EXPECT_EQ(OrderOf(1), 100);
  EXPECT_EQ(Front(), "B");

  sorter.Push(*windows[1]);  // is the top already
  EXPECT_EQ(OrderOf(1), 100);
  sorter.Push(*windows[0]);
  EXPECT_EQ(OrderOf(0), 150);
  EXPECT_EQ(Front(), "A");
  EXPECT_EQ(sorter.CanvasCount(), 2);

  windows[0]->Destroy();
  loop.Frame(0.01);
  EXPECT_EQ(sorter.CanvasCount(), 1);
  {
    // A is gone, so the top is B with 100 and C gets 150. The end of the block takes C out again,
    // and with B removed the count below starts over at 50.
    Subscription open = sorter.Set(*windows[2]);
    EXPECT_EQ(OrderOf(2), 150);
  }
  sorter.Remove(*windows[1]);
  EXPECT_EQ(sorter.CanvasCount(), 0);
  sorter.Push(*windows[2]);
  EXPECT_EQ(OrderOf(2), 50);
}

}  // namespace
}  // namespace tidewheel::core
