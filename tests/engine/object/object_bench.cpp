/*
 * Measures how long it takes to copy a tree of 300 objects, and how many bytes a small object
 * costs. MakeRows builds the template for the first; the second puts 100,000 objects under one
 * parent and compares malloc's count before and after. The aims are only printed as labels, so
 * missing one fails nothing.
 */
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "engine/object/world.h"

namespace tidewheel {
namespace {

class Small : public Component {
 public:
  int amount = 7;
  std::string text = "seven";
  Ref<Object> next;
  BOOST_DESCRIBE_CLASS(Small, (Component), (), (amount, text, next), ())
};

// 300 objects: 13 rows of 22 cells, each with a component that refers to its row.
Object& MakeRows(World& world) {
  Object& root = world.MakeTemplate("Rows");
  for (int i = 0; i < 13; ++i) {
    Object& row = world.MakeTemplate("Row", &root);
    for (int j = 0; j < 22; ++j) {
      Object& cell = world.MakeTemplate("Cell", &row);
      cell.SetBox({.size = {10, 10}});
      cell.Add<Small>().next = row;
    }
  }
  return root;
}

void CopyTemplate(benchmark::State& state) {
  Loop loop;
  Container app;
  World world(loop, app);
  world.AddScene("Scene");
  Object& original = MakeRows(world);
  for (auto _ : state) {
    Object& copy = world.Copy(original);
    // Destroying the copy and running a frame stay out of the measured time, but keep copies from
    // piling up.
    state.PauseTiming();
    copy.DestroyNow();
    loop.Frame(1 / 60.);
    state.ResumeTiming();
  }
  state.SetLabel("of 300 objects; aim: under 1 ms");
}
BENCHMARK(CopyTemplate)->Unit(benchmark::kMillisecond);

void ObjectMemory(benchmark::State& state) {
  constexpr int count = 100'000;
  Loop loop;
  Container app;
  World world(loop, app);
  world.AddScene("Scene");
  Object& parent = world.Make("Parent");
  size_t before = mallinfo2().uordblks;
  for (auto _ : state) {
    for (int i = 0; i < count; ++i) world.Make("Object", &parent).Add<Small>();
  }
  state.counters["bytes"] = static_cast<double>(mallinfo2().uordblks - before) / count;
  state.SetLabel("of one with a place and a small component; aim: under 600 bytes");
}
// Before is taken once and the difference divided by count, so a second iteration would double the
// result.
BENCHMARK(ObjectMemory)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace tidewheel
