/*
 * Builds the tasks that a reel set plays for cascading wins. Render only puts steps together; the
 * lambdas do the work later, when the task runs. One node sets the round indicator before a spin.
 * The other chains every round of the event into one sequence, in which a win is lit, put out and
 * dropped before the next begins. The steps share the reels: each round looks up its symbols only
 * when it plays, and so finds those that earlier rounds let fall.
 */
#include "slots/reel_set/round_nodes.h"

#include "core/data/json_fields.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "slots/reels/win_positions.h"

namespace tidewheel::slots {
namespace {

// A round with cells to drop takes 1 + 0.3 + 0.5 = 1.8 s, one without takes 1 + 0.5 = 1.5 s.
constexpr double winSeconds = 1, vanishSeconds = 0.3, fallSeconds = 0.5;

// The column indexes the reels unchecked, so positions must have come through SeenPositions, which
// drops those without a reel.
void ShowOnCells(SingleSlots& slots, const Positions& positions, std::string_view effect, bool isShown) {
  for (auto [column, row] : positions) {
    Reel& reel = *slots.Reels()[column];
    isShown ? reel.RenderCellEffect(row, effect) : reel.StopCellEffect(row, effect);
  }
}

void ShowWin(SingleSlots& slots, const Positions& positions, bool isShown) {
  ShowOnCells(slots, positions, "winning", isShown);
  for (Symbol* each : GetUniqueSymbols(positions, slots.Reels())) {
    isShown ? each->RenderEffect("winning") : each->StopEffect("winning");
  }
}

// Ends the "dropping" look before the symbols go. `rows` is indexed by reel; a reel that loses
// nothing is left alone.
void DropWin(SingleSlots& slots, const Positions& positions) {
  ShowOnCells(slots, positions, "dropping", false);
  core::Utils::AudioManager().FireCustomEvent("round_drop");
  const auto rows = GetOrderedReelRowData(positions, slots.Reels().size());
  for (size_t i = 0; i < rows.size(); ++i) {
    if (!rows[i].empty()) slots.Reels()[i]->DropSymbols(rows[i]);
  }
}

}  // namespace

RenderTaskRef SingleSlotsResetRoundIndicatorRenderNode::Render(SingleSlots&, const Json&) {
  if (!roundIndicator) return nullptr;
  return render_task::Create({*this, [this] {
                                // Without a data source, or with no rounds played, this is a plain
                                // reset.
                                int played =
                                    _gameDataSource ? _gameDataSource->SpinResult().ReSpinLastRounds() : 0;
                                played != 0 ? roundIndicator->Set(played) : roundIndicator->Reset();
                              }});
}

RenderTaskRef SingleSlotsRoundWinningRenderNode::Render(SingleSlots& slots, const Json& data) {
  if (data["rounds"].Size() == 0) return nullptr;
  TweenSequence sequence = MakeSequence();
  for (const Json& round : data["rounds"]) AppendRound(sequence, slots, round);
  return render_task::Create(sequence);
}

void SingleSlotsRoundWinningRenderNode::AppendRound(const TweenSequence& sequence, SingleSlots& slots,
                                                    const Json& round) {
  // Found while the sequence is built, and copied into each step, because the steps run after this
  // method has returned.
  const Positions positions = slots.SeenPositions(round["lines"]);
  auto win = [this, &slots, positions, pay = core::GetDouble(round, "pay", 0)] {
    core::Utils::AudioManager().FireCustomEvent("round_win");
    ShowWin(slots, positions, true);
    // A round without "pay" counts as 0 and leaves the meter alone.
    if (pay > 0 && _gameDataSource) _gameDataSource->AddRealWinFromPays(pay);
  };
  auto vanish = [this, &slots, positions] {
    ShowWin(slots, positions, false);
    // The round is counted as its win goes out, even if it has no cells to drop.
    if (roundIndicator) roundIndicator->Render(1);
    ShowOnCells(slots, positions, "dropping", true);
  };
  sequence.Append({*this, win}).Wait(winSeconds).Append({*this, vanish});
  if (!positions.empty()) {
    sequence.Wait(vanishSeconds).Append({slots, [&slots, positions] { DropWin(slots, positions); }});
  }
  // Holds back the next round, and the end of the task, until the symbols have had time to fall.
  sequence.Wait(fallSeconds);
}

}  // namespace tidewheel::slots
