/*
 * Measures one frame of the loop while a list of 500 rows scrolls to and fro. The scene, the row
 * template and the source are built once, outside the measured loop. In it the list asks Ranking
 * for cells as rows come into view, and Ranking takes them from the list and sets new texts.
 */
#include <benchmark/benchmark.h>
#include <fmt/core.h>

#include "engine/lists/recycling_list.h"
#include "engine/tween/tweens.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphics/image.h"
#include "engine/ui/stage.h"
#include "tests/engine/text/fonts.h"

namespace tidewheel {
namespace {

// Rows with two texts and a picture.
class Ranking : public Component, public IListSource {
 public:
  Ref<Object> row;

  int GetNumberOfCells(RecyclingList&) override { return 500; }
  float GetCellViewSize(RecyclingList&, int) override { return 90; }
  Object& GetCellView(RecyclingList& list, int index) override {
    // The list hands out a cell made from this template, which may still hold the texts of another
    // row, so both are set anew.
    Object& cell = list.GetCell(*row);
    cell.Children()[0]->Get<Text>()->SetText(fmt::format("Player {}", index));
    cell.Children()[1]->Get<Text>()->SetText(fmt::format("{}", 1'000'000 - index));
    return cell;
  }

 private:
  BOOST_DESCRIBE_CLASS(Ranking, (Component), (), (), ())
};

// A frame of a list that scrolls through all of its rows, without the drawing.
void ScrollList(benchmark::State& state) {
  Loop loop;
  Container app;
  World world(loop, app);
  Tweens tweens(loop);
  Display display({.width = 720, .height = 1280, .window = false});
  Stage stage(loop, world, display, Fonts());
  stage.SetDrawsFrames(false);
  world.AddScene("Scene");
  Object& canvas = world.Make("Canvas");
  canvas.Add<Canvas>().SetReferenceSize({720, 1280});

  Object& row = world.MakeTemplate("Row");
  row.SetBox({.anchorMax = {1, 1}});
  row.Add<Image>();
  for (const char* name : {"Name", "Score"}) {
    // Made as children of the row in this order, which GetCellView relies on: 0 is the name, 1 the
    // score.
    Object& text = world.MakeTemplate(name, &row);
    text.SetBox({.size = {300, 60}});
    text.Add<Text>();
  }
  Object& holder = world.Make("List", &canvas);
  holder.SetBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
  auto& list = holder.Add<RecyclingList>();
  auto& ranking = holder.Add<Ranking>();
  ranking.row = row;
  list.SetSource(&ranking);

  // The first frame, with its initial work, stays out of the measurement.
  loop.Frame(1 / 60.);
  for (auto _ : state) {
    // Turns round whenever the list stands still. 1e9 lies far beyond the 500 * 90 = 45,000 units
    // of rows and so stands for the end; a way of 10 seconds takes about 600 frames.
    if (!list.IsScrolling()) list.ScrollTo(list.Fraction() < 0.5f ? 1e9f : 0, 10);
    loop.Frame(1 / 60.);
  }
}
BENCHMARK(ScrollList)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace tidewheel
