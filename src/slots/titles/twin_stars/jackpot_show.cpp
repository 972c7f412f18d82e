/*
 * Turns one jackpot event into a single tween sequence: curtain, prizes one after another, a
 * counter that grows with each, and the curtain again. The lists are read and checked before
 * anything is built. Reveal and Collect start animations of their own, which the sequence doesn't
 * know of, so its waits must leave them enough time.
 */
#include "slots/titles/twin_stars/jackpot_show.h"

#include "core/data/amounts.h"
#include "core/data/json_fields.h"
#include "core/text/number_text.h"
#include "engine/tween/tweens.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/motion/flight.h"

namespace tidewheel::twin_stars {

using namespace legacy;

namespace {

auto Sounding(const char* sound) {
  // Keeps the pointer and not a copy of the text, so it is meant for string literals.
  return [sound] { core::Utils::AudioManager().PlaySound(sound); };
}

}  // namespace

TweenSequence TwinStarJackpotShow::RenderJackpot(const Json& theEvent) {
  const Json result = theEvent["result"];
  // "jackpot_wins" isn't asked for here: a prize without a win is still revealed and collected,
  // but adds nothing to the counter.
  for (const char* list : {"jackpot_pos", "jackpot_symbols", "jackpot_show_delays"}) {
    if (result[list].IsNone()) throw std::runtime_error(std::string("the jackpot has no ") + list);
  }
  const slots::Positions cells = core::ToIntVector2List(result["jackpot_pos"]);
  const std::vector<int64_t> wins = core::ToLongList(result["jackpot_wins"]);
  const std::vector<int64_t> delays = core::ToLongList(result["jackpot_show_delays"]);
  const auto names = FromJson<std::vector<std::string>>(result["jackpot_symbols"]);
  // The names set the number of prizes. Cells beyond them are allowed, and are only lifted with
  // the rest.
  if (cells.size() < names.size() || delays.size() < names.size())
    throw std::runtime_error("the jackpot has more symbols than cells or delays");

  auto write = [this](std::string text) -> Handler<void()> {
    return {*this, [this, text] { _jackpotWinResult->SetText(text); }};
  };
  const Ref<Object> panel = _jackpotWinResult->GetObject().Parent();
  Tweens::Complete(symbolRendering);
  FireAudioEventSafely("jackpot_start");
  TweenSequence show = MakeSequence().Append(RenderTransition(cells, true)).Wait(1);
  for (size_t i = 0; i < names.size(); ++i) {
    show.Append({*this, [this, cell = cells[i], name = names[i]] { Reveal(cell, name); }});
    // A delay only tells whether to wait, not how long. With 0, 1 and 3 the first two prizes are
    // revealed together, the third 2.5 seconds later.
    if (delays[i] > 0) show.Wait(2.5);
  }
  show.Append(write("")).Append(Showing(panel));
  int64_t pays = 0;
  for (size_t i = 0; i < names.size(); ++i) {
    // The counter shows a running total: wins of 100 and 50 are written as the real win for 100
    // pays, then for 150.
    if (i < wins.size()) pays = core::Sum(pays, wins[i]);
    show.Append({*this, [this, cell = cells[i]] { Collect(cell); }})
        .Wait(1.5)
        .Append(
            write(core::ToThousandFormatString(DataSource->GetRealWinFromPays(static_cast<double>(pays)))))
        .Wait(0.5);
  }
  return show.Wait(2).Append(Hiding(panel)).Append(RenderTransition(cells, false)).Append([] {
    FireAudioEventSafely("jackpot_end");
  });
}

TweenSequence TwinStarJackpotShow::RenderTransition(const slots::Positions& cells, bool isBeginning) {
  // Runs while the panel covers the reels, so that nobody sees the mask and the symbols jump.
  auto change = [this, cells, isBeginning] {
    SetActive(_jackpotMask, isBeginning);
    for (core::IntVector2 each : cells) LiftSymbol(*_slots, each, isBeginning);
  };
  return MakeSequence()
      .Append(Showing(_transitionPanel))
      .Append(Sounding("Transitions"))
      .Wait(1.5)
      .Append({*this, change})
      .Wait(1)
      .Append(Hiding(_transitionPanel));
}

void TwinStarJackpotShow::Reveal(core::IntVector2 cell, const std::string& name) {
  Symbol* shown = _slots->GetSymbol(cell.x, cell.y);
  if (!shown) return;
  // The cell already holds its prize, so nothing is swapped.
  if (shown->Name() == name) {
    shown->RenderEffect("jackpot");
    return;
  }
  auto swap = [this, cell, name] {
    if (Symbol* prize = SwapSymbol(*_slots, cell, name)) prize->RenderEffect("jackpot");
    // RenderTransition lifted the symbol that stood here before, so after the swap the cell is
    // lifted again.
    LiftSymbol(*_slots, cell, true);
    Sounding(std::ranges::count(jackpots, name) ? "jackpot_cheer" : "small_jackpot")();
  };
  AnimateSymbol(*_slots, cell, "jackpot");
  // Must stay below the 2.5 seconds that RenderJackpot waits, or the swap would run into the next
  // step.
  core::Delay(1.2, {*this, swap});
}

void TwinStarJackpotShow::Collect(core::IntVector2 cell) {
  Reel* reel = _slots->FindReel(cell);
  if (!reel) return;
  const Flight flight{.stay = 0.5f};
  // Both inserts are set at the flight's length, so the effect and its sound come as the spark
  // reaches the counter.
  flight.Fly(_jackpotEffect, reel->CellCenter(cell.y), _jackpotWinResult->GetObject().Position())
      .Prepend(Sounding("collect_jackpot"))
      .Insert(flight.seconds, Showing(_jackpotCollectEffect))
      .Insert(flight.seconds, Sounding("collect_jackpot_end"))
      .Append(Hiding(_jackpotCollectEffect));
}

}  // namespace tidewheel::twin_stars
