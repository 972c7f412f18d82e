/*
 * Runs the reels of this title and its wheel bonus. CashCatchSlots lights up one winning line
 * after another and looks up what it won; CashCatchGame answers the events, lets the wheel play,
 * shows the win and then books it.
 */
#include "core/data/json_fields.h"
#include "engine/task/waits.h"
#include "engine/tween/tweens.h"
#include "net/events/event_handle_method_map.h"
#include "slots/framework/common_popups.h"
#include "slots/legacy/machine/slots.h"
#include "slots/legacy/machine/win_parts.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/windfall_fair/sky_wheel.h"
#include "slots/titles/windfall_fair/win_line.h"

namespace tidewheel::windfall_fair {

namespace {

// Its lines have numbers, and show one after the other what each has won.
class CashCatchSlots : public legacy::Slots {
  void Started() override {
    GetObject()
        .Get<legacy::WinLines>()
        ->LineShown.Subscribe([this](const legacy::WinLines::Line& line) { ShowLine(line); })
        .EndWith(*this);
  }

  Steps CreateSpinRenderTasks() override {
    return {Step(&CashCatchSlots::Next_RenderResult), Step(&CashCatchSlots::Next_RenderWin),
            Step(&CashCatchSlots::Next_RenderScatter)};
  }
  // Nobody waits for the scatters.
  slots::RenderTaskRef Next_RenderScatter() {
    // From three bonus symbols on they are shown; the null result leaves the spin no task to wait
    // for.
    if (Data()["bonus"].Size() > 2) RenderScatter(Data()["bonus"]);
    return nullptr;
  }

  void RenderWinning(const Json& lines) override { ShowWinParts(lines); }

  void ShowLine(const legacy::WinLines::Line& line) {
    if (winStage) winStage->Show(GetSymbols(line.cells), {}, lineWin);
    LineParent->Children()[line.number - 1]->Get<CashCatchLine>()->ShowLine(
        WinOf(line.number), static_cast<int>(line.cells.size()));
  }
  // The wins stand in the order of the lines.
  int64_t WinOf(int number) const {
    // Walks both objects in step and goes by position, not by the names in win_per_line. With
    // lines "3" and "7", WinOf(7) takes the second win. If the wins run out first, or the number
    // is not there, the result is 0.
    auto win = Data()["win_per_line"].Members();
    for (auto [name, cells] : Data()["lines"].Members()) {
      if (win == nullptr) break;
      if (name == std::to_string(number)) return core::ToLong((*win).value);
      ++win;
    }
    return 0;
  }

  Ref<Object> LineParent;  // of the line shapes, from that of line 1

  BOOST_DESCRIBE_CLASS(CashCatchSlots, (legacy::Slots), (), (), (LineParent))
};

// Three big wheels on the reels bring the one that stands at the fair.
class CashCatchGame : public Component {
  void Started() override {
    _events->Register("bonus_game", {*this, [this](const Json& event) { return RenderBonusGame(event); }});
    _events->Register("show_lines", {*this, [this](const Json& event) { return RenderLines(event); }});
  }

  // Draws nothing itself; it holds the events up for 1 s when there are lines.
  Task<> RenderLines(Json event) {
    if (event["lines"].Size() > 0) co_await Seconds(1);
  }

  Task<> RenderBonusGame(Json event) {
    const Json bonus = event["data"];
    const int64_t win = core::GetLongAttr(bonus, "win");
    core::Utils::AudioManager().PlaySound("dingding");
    co_await Seconds(2);
    {
      // Hides the wheel when the block is left, which is before the win is added below.
      const slots::PutBack away(*this, [this] { SkyWheel->Hide(); });
      legacy::FireAudioEventSafely("bonus_start");
      // Ends the symbol tweens that still run before the wheel takes over.
      Tweens::Complete(legacy::symbolRendering);
      co_await SkyWheel->RenderAsync(bonus).WhenEnded();
      co_await Seconds(0.8);
      legacy::FireAudioEventSafely("last_win");
      co_await _factory->Create(win).WhenEnded();
      co_await Seconds(4.3);
      legacy::FireAudioEventSafely("bonus_end");
    }
    _game->AddWin(win);
  }

  Ref<CashCatchWheel> SkyWheel;
  Injected<slots::FreeSpinOrBonusGameEndCommonUI::Factory> _factory;
  Injected<slots::GameDataSource> _game;
  Injected<net::EventHandleMethodMap> _events;

  BOOST_DESCRIBE_CLASS(CashCatchGame, (Component), (), (), (SkyWheel, _factory, _game, _events))
};

}  // namespace

// Registers the types of this title here, where the two classes of the unnamed namespace can be
// named.
void AddTypes(Types& types) {
  types.Add<CashCatchGame, CashCatchLine, CashCatchSlots, CashCatchWheel, FlyingMoney, Gondola, MoneyCatch>();
}

}  // namespace tidewheel::windfall_fair
