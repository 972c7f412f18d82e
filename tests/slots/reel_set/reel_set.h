/*
 * Builds a five-reel machine out of JSON for tests of the reel set, and reads back what it shows.
 * Load puts it alone into a scene and fills it with "F"; a test then starts a spin, renders a
 * result made with Spin, and compares Shown with the text it began from. Columns and Shown use the
 * same notation, so a result can serve as its own expectation. NotedRounds and CountedEffect stand
 * in for real displays and merely record their calls.
 */
#pragma once

#include <fmt/core.h>

#include <sstream>

#include "engine/inject/container.h"
#include "slots/reel_set/round_nodes.h"
#include "tests/whole_game.h"

namespace tidewheel::slots {

// Writes down what it is asked for.
class NotedRounds : public RoundIndicator {
 public:
  // Steps are noted as "+1 " and absolute rounds as "=1 ", so the order and kind of the calls can
  // be read from one string.
  void Render(int delta) override { noted += fmt::format("+{} ", delta); }
  void Set(int round) override { noted += fmt::format("={} ", round); }
  void Reset() override { noted += "reset "; }
  std::string noted;

  BOOST_DESCRIBE_CLASS(NotedRounds, (RoundIndicator), (), (), ())
};

// The count starts again at each Stop: 1 means lit once since then, 2 that it was lit twice
// without a stop between.
class CountedEffect : public SymbolEffect {
 public:
  void Render() override { ++lit; }
  void Stop() override { lit = 0; }
  int lit = 0;

  BOOST_DESCRIBE_CLASS(CountedEffect, (SymbolEffect), (), (), ())
};

// A reel set at half its size, with five reels and the pool's defaults. Its symbols are "A" to "F", "tall"
// (two cells) and "big[2x2]".
class ReelSetTest : public WholeGameTest {
 protected:
  // Set in the constructor, so the types are known before any test starts a scene.
  ReelSetTest() {
    addTypes = [](Types& types) { types.Add<NotedRounds, CountedEffect>(); };
  }

  // With `isLocked`, the reels 1 and 2 share a locker.
  static std::string Machine(std::string_view kind, bool isLocked) {
    std::string symbols, reels;
    for (std::string_view name : {"A", "B", "C", "D", "E", "F", "tall", "big[2x2]"}) {
      // Names of more than one letter take two cells, which fits "tall" and "big[2x2]". Each
      // symbol has a counter that answers to "winning".
      symbols += fmt::format(
          R"({}{{"name":"{}","slots.Symbol":{{"length":{}}},"slots.CountedEffect":{{"Tags":["winning"]}}}})",
          symbols.empty() ? "" : ",", name, name.size() > 1 ? 2 : 1);
    }
    // Each reel begins with a comma because it follows the pool in the list of children. Only
    // dropping reels get a result holder, which lies 300 up, three cells of the pool's height.
    for (int i = 0; i < 5; ++i) {
      reels += fmt::format(R"(,{{"name":"Reel{}","slots.{}":{{"movable":"Strip","floating":"Floating"{}{}}},
                                 "children":[{{"name":"Strip"}},{{"name":"Floating"}},{{"name":"Holder","at":[0,300]}}]}})",
                           i, kind, isLocked && (i == 1 || i == 2) ? R"(,"locker":"Machine")" : "",
                           kind == "DroppingReel" ? R"(,"resultHolder":"Holder")" : "");
    }
    return R"({"name":"Machine","scale":0.5,"slots.ReelLocker":{},"slots.NotedRounds":{},
               "slots.SingleSlots":{"stoppingDelay":0.5,"stoppingInterval":0.2},
               "slots.SingleSlotsBeforeSpinRenderNode":{},
               "slots.SingleSlotsResetRoundIndicatorRenderNode":{"roundIndicator":"."},
               "slots.SingleSlotsSetResultNode":{},"slots.SingleSlotsStopRenderNode":{},
               "slots.SingleSlotsRoundWinningRenderNode":{"roundIndicator":"."},
               "slots.SingleSlotsWinningRenderNode":{},
               "children":[
                 {"name":"Cell","active":false,"children":[{"name":"Frame"},{"name":"Burst"}],"slots.CellEffect":{"effects":[
                   {"name":"winning","effect":"Frame"},{"name":"dropping","effect":"Burst"}]}},
                 {"name":"Pool","slots.SymbolPool":{"cellHeight":100,"cellEffect":"Cell"},"children":[)" +
           symbols + "]}" + reels + "]}";
  }
  // Alone in a scene.
  void Load(std::string_view kind = "RollingReel", bool isLocked = false) {
    // The binding and the scene have to be there before Start. The reels then get "F F F", so that
    // a result without an "F" can't be mistaken for what lay there before.
    installMore = [](Container& game) { game.Bind<Fast>().As<IFastSpinManager>(); };
    WriteContent("reels.scene.json", R"({"children":[)" + Machine(kind, isLocked) + "]}");
    Start("reels");
    ASSERT_TRUE(Comes("Machine"));
    Set().RenderInitial(Columns("F F F"));
  }
  // The cast relies on the binding made in Load, so call this after it.
  void SetFastMode(FastMode mode) { static_cast<Fast&>(Get<IFastSpinManager>()).mode.Set(mode); }

  SingleSlots& Set() { return *World::Get().ActiveScene().FindFirst<SingleSlots>(); }
  Reel& ReelAt(int index) { return *Set().Reels()[index]; }

  // Five of them: "A B C|A A A", the last one for all that follow.
  static Json Columns(std::string_view text) {
    Json columns = Json::Array();
    for (int i = 0; i < 5; ++i) {
      Json column = Json::Array();
      // Without a "|" left, find gives npos: substr takes all the rest, and npos + 1 wraps to 0,
      // so remove_prefix takes nothing. "A B C|A A A" thus gives "A A A" to reels 1 to 4.
      std::istringstream names{std::string(text.substr(0, text.find('|')))};
      for (std::string name; names >> name;) column.Append(name);
      columns.Append(column);
      text.remove_prefix(text.find('|') + 1);
    }
    return columns;
  }
  static Json Spin(std::string_view columns, const std::string& more = "") {
    // Takes the further members without a leading comma. The result is set last and would replace
    // one given among them.
    Json spin = Json::Parse("{" + more + "}");
    spin.Set("result", Columns(columns));
    return spin;
  }
  // What is seen, as Columns takes it. A symbol that doesn't lie on its cell has a "!".
  std::string Shown() {
    std::string text;
    for (const Ref<Reel>& reel : Set().Reels()) {
      // Looks at the three lowest rows at most. A symbol must lie on each of them, so call this
      // when the reels are at rest.
      std::vector<std::string> names = reel->GetInitialData();
      for (int row = 0; row < std::min<int>(3, names.size()); ++row) {
        const Symbol& symbol = *reel->GetSymbol(row);
        // Measured in the reel's own space, so the machine's scale of 0.5 doesn't matter. A tall
        // symbol is found from both of its rows, and FirstRow gives the one it really lies on.
        float off = reel->GetObject().PointToLocal(symbol.GetObject().Position()).y - 100.f * symbol.FirstRow;
        text += names[row] + (std::abs(off) > 0.1 ? "!" : "") + (row < 2 ? " " : "|");
      }
    }
    return text.substr(0, text.size() - 1);
  }
  int Lit(int reel, int row) { return ReelAt(reel).GetSymbol(row)->GetObject().Get<CountedEffect>()->lit; }

 private:
  // Holds whatever mode the test sets and renders tasks directly. Its own speed-up does nothing; a
  // test hurries the task itself.
  struct Fast : IFastSpinManager, Scoped {
    Stream<FastMode> FastModeObservable() const override { return mode.Values(); }
    void ChangeFastMode() override {}
    Task<> RunAsync(RenderTaskRef task) override { return task->Render(); }
    void SpeedUpCurrentStep() override {}
    Property<FastMode> mode;
  };
};

}  // namespace tidewheel::slots
