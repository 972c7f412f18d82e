/*
 * Plays the jackpot picks one after the other and then turns all seals into another symbol.
 * PerformJackpot shows the seals of the picked reels alone and awaits PerformSelectPrize for each
 * result, which lets the player tap a seal and ends with the prize panel. The tap decides only
 * which seal shows the prize; the prize itself comes from the result.
 */
#include "slots/titles/inkbrush_panda/stacked_panda_jackpot.h"

#include "core/text/localize_manager.h"
#include "core/text/localized_components.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/decided_pick.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"
#include "slots/titles/common/panels/put_back.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::inkbrush_panda {

using legacy::Symbol;

namespace {

// One that we have no word for reads as the server calls it.
std::string TermOf(const std::string& prize) {
  const std::string term = "Bonus/" + prize;
  return core::Localized(term) == term ? prize : term;
}

void Reveal(Symbol& seal, const std::string& prize, const char* look) {
  seal.GetObject().GetInChildren<core::LocalizedText>(true)->SetTerm(TermOf(prize));
  seal.RenderEffect(look);
}

}  // namespace

std::vector<Symbol*> StackedPandaJackpot::SealsOn(int reel) const {
  // A result without "reel" is read as -1 and ends up here, so callers get an empty list instead
  // of a bad index.
  if (reel < 0 || reel >= std::ssize(_slots->Reels())) return {};
  std::vector<Symbol*> seals = _slots->Reels()[reel]->GetVisibleSymbols();
  std::erase_if(seals, [this](Symbol* each) { return each->Name() != seal; });
  return seals;
}

Task<> StackedPandaJackpot::PerformJackpot(Json results, std::string backSymbol) {
  const slots::PutBack after(*this, [this] {
    _reelJackpotFrame->SetActive(false);
    _slots->StopWinRendering();
  });
  // Gathered over all results first, so that the seals of later picks are shown as well during the
  // first.
  std::vector<Symbol*> seals;
  for (const Json& each : results)
    std::ranges::copy(SealsOn(core::GetInt(each, "reel", -1)), std::back_inserter(seals));
  _slots->ShowAlone(seals);
  for (const Json& each : results) {
    legacy::FireAudioEventSafely("select_prize");
    co_await PerformSelectPrize(each);
  }
  // Goes over all reels, including those without a pick, so no seal is left behind.
  for (const Ref<legacy::Reel>& reel : _slots->Reels()) {
    for (Symbol* each : SealsOn(reel->Index())) Replace(*each, backSymbol);
  }
  co_await Seconds(1);
}

void StackedPandaJackpot::Replace(Symbol& seal, const std::string& backSymbol) {
  // Runs 0.05 seconds into the sequence, when this function has long returned. It therefore holds
  // the cell and the name by value and not the reference to the seal.
  auto swap = [this, cell = core::IntVector2(seal.FirstCol, seal.FirstRow), backSymbol] {
    legacy::SwapSymbol(*_slots, cell, backSymbol, 0);
  };
  const Ref<Object> object = &seal.GetObject();
  fading.Fly(object, object->Position()).Insert(0.05, {*this, swap});
}

Task<> StackedPandaJackpot::PerformSelectPrize(Json info) {
  const int reel = core::GetInt(info, "reel", -1);
  const std::vector<Symbol*> seals = SealsOn(reel);
  if (seals.empty()) {
    LogError("StackedPandaJackpot", "there is nothing to pick on reel {}", reel);
    co_return;
  }
  _reelJackpotFrame->SetActive(false);  // its animation begins anew
  _reelJackpotFrame->SetActive(true);
  const legacy::Reel& place = *_slots->Reels()[reel];
  _reelJackpotFrame->SetPosition((place.CellCenter(0) + place.CellCenter(place.VisibleRows() - 1)) * 0.5f);

  _pickHint->SetActive(true);
  std::vector<Ref<Button>> buttons;
  for (Symbol* each : seals) {
    buttons.emplace_back(each->GetObject().GetInChildren<Button>(true));
    each->RenderEffect("ready");
  }
  // The buttons were added in the order of the seals, so this index fits both lists.
  const size_t picked = (co_await slots::TapOrTimeOutAsync(buttons)).value();
  _pickHint->SetActive(false);
  const Json others = info["other_prizes"];
  // Deals the other prizes to the seals that weren't picked, in order. With three seals, the
  // middle one picked and prizes A and B, the first shows A and the last B. If the prizes run out,
  // the remaining seals stay unrevealed.
  for (size_t i = 0, other = 0; i < seals.size(); ++i) {
    if (i != picked && other < others.Size()) Reveal(*seals[i], others[other++].Text(), "left");
  }
  const std::string prize = info["select_prize"].Text();
  Reveal(*seals[picked], prize, "picked");
  co_await PerformJackpotPanel(prize, _game->GetRealWin(core::GetLong(info, "pays", 0)));
  _reelJackpotFrame->SetActive(false);
}

Task<> StackedPandaJackpot::PerformJackpotPanel(std::string prize, int64_t win) {
  legacy::FireAudioEventSafely("jackpot_win");
  // Leaves the revealed seals in view before the panel comes up.
  co_await Seconds(2);
  // An unknown prize is logged and gets no panel, but the pick ends normally and the next one can
  // follow.
  if (!legacy::JackpotNumber(prize)) {
    LogError("StackedPandaJackpot", "there is no prize \"{}\"", prize);
    co_return;
  }
  _jackpotPanel.panel->GetObject().GetInChildren<core::LocalizedText>(true)->SetTerm(TermOf(prize));
  co_await _jackpotPanel.Show(win);
}

}  // namespace tidewheel::inkbrush_panda
