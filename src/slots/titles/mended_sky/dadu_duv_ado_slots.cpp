/*
 * Plays a spin in which whole reels matter: an announcement while they turn, then the result, a
 * jackpot, the replacing of clay, and the win. The steps defined here read the spin's data and
 * return null when it has nothing for them. ReelsOf sifts the reel numbers for the jackpot, the
 * wild bonus and the scatters, and Find turns reel numbers and a symbol's name into cells to
 * animate or swap.
 */
#include "slots/titles/mended_sky/dadu_duv_ado_slots.h"

#include "core/data/json_fields.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/cells/symbols_in_cells.h"

namespace tidewheel::mended_sky {

namespace {

constexpr size_t jackpotReels = 3;  // that it takes
constexpr const char *scatter = "S", *clay = "J";

}  // namespace

legacy::Slots::Steps DaDuDuvAdoSlots::CreateSpinRenderTasks() {
  // The jackpot has to come before the replacing, since it looks for the clay that the replacing
  // swaps away. The announcement precedes the result because it acts on turning strips.
  return {Step(&DaDuDuvAdoSlots::Next_Announce),           Step(&DaDuDuvAdoSlots::Next_RenderResult),
          Step(&DaDuDuvAdoSlots::Next_RenderJackpot),      Step(&DaDuDuvAdoSlots::Next_RenderJackpotWin),
          Step(&DaDuDuvAdoSlots::Next_RenderReplaceReels), Step(&DaDuDuvAdoSlots::Next_RenderWin)};
}

std::vector<int> DaDuDuvAdoSlots::ReelsOf(const Json& numbers) const {
  std::vector<int> found;
  for (const Json& each : numbers) {
    const int number = FromJson<int>(each);
    // A negative number is dropped before any reel is looked up. On five reels, 1, 7, -1, 1
    // becomes 1, 1: order and duplicates stay.
    if (number >= 0 && FindReel({number, 0})) found.push_back(number);
  }
  return found;
}

std::vector<int> DaDuDuvAdoSlots::JackpotReels() const {
  std::vector<int> found = ReelsOf(Data()["jackpot_reels"]);
  // The count is taken after the sifting: four listed reels of which two do not exist leave 2,
  // fewer than 3, and so no jackpot. Both jackpot steps ask here, so they run or stay away
  // together.
  return found.size() < jackpotReels ? std::vector<int>() : found;
}

slots::Positions DaDuDuvAdoSlots::Find(std::string_view symbol, const std::vector<int>& numbers) const {
  slots::Positions cells;
  for (int number : numbers) {
    const legacy::Reel* reel = FindReel({number, 0});
    // A reel that is not there gives no cells, which lets a caller pass a number that ReelsOf has
    // not sifted.
    for (int row = 0; reel && row < reel->VisibleRows(); ++row) {
      const legacy::Symbol* each = reel->GetSymbol(row);
      if (each && each->Name() == symbol) cells.push_back({number, row});
    }
  }
  return cells;
}

// What floods some reels while they turn, and which of them are about to be wild.
legacy::RenderTaskRef DaDuDuvAdoSlots::Next_Announce() {
  const Json floods = Data()["symbol_weight"];
  // Without floods the step ends here, and "wild_bonus" is not looked at.
  if (floods.Size() == 0) return nullptr;
  std::vector<legacy::StripRule> rules;
  for (const Json& each : floods) {
    const std::string name = core::GetStringAttr(each, "name");
    // One rule for one reel: with the defaults, an entry with name "J" and reel 2 gives J the
    // weight 1500 on that reel.
    rules.push_back({.reels = {core::GetIntegerAttr(each, "reel")},
                     .weights = {{name, symbolWeight}},
                     .runs = {{name, {minBlock, maxBlock}}}});
  }
  // This takes effect while the step is being built, so the strips get their hint even if no reel
  // is to be wild and null is returned below.
  _look->HintOnStrips(rules);
  const std::vector<int> wild = ReelsOf(Data()["wild_bonus"]);
  if (wild.empty()) return nullptr;
  auto begin = [this, wild] {
    legacy::SetActive(_wildReelsStartPanel, true);
    core::Utils::AudioManager().PlaySound("wild_start");
    // ReelsOf has left only numbers that exist, so the index holds. OnReelStop takes the mark back
    // reel by reel.
    for (int each : wild) reels[each]->SetIsExpected(true);
  };
  return slots::render_task::CreateSpeedUpByComplete(
      MakeSequence().Append({*this, begin}).Wait(1.5).Append(legacy::Hiding(_wildReelsStartPanel)));
}

void DaDuDuvAdoSlots::OnReelStop(int reel) { reels[reel]->SetIsExpected(false); }

legacy::RenderTaskRef DaDuDuvAdoSlots::Next_RenderJackpot() {
  const std::vector<int> lucky = JackpotReels();
  if (lucky.empty()) return nullptr;
  auto light = [this, lucky] {
    for (core::IntVector2 each : Find(clay, lucky)) legacy::AnimateSymbol(*this, each, "jackpot");
    core::Utils::AudioManager().PlaySound("jackpot_change");
  };
  auto cover = [this, lucky] {
    // The covers are indexed by reel number, so the list needs one at the place of every lucky
    // reel. They stay until the next step hides them.
    for (int each : lucky) legacy::SetActive(_jackPotCover.at(each), true);
  };
  return slots::render_task::Create(MakeSequence().Append({*this, light}).Wait(1).Append({*this, cover}));
}

legacy::RenderTaskRef DaDuDuvAdoSlots::Next_RenderJackpotWin() {
  if (JackpotReels().empty()) return nullptr;
  return slots::render_task::CreateSpeedUpByComplete(
      MakeSequence()
          .Append(_jackpotWin.Show(core::GetLong(Data(), "jackpot_win", 0)))
          .Append(legacy::Hiding(_jackPotCover))
          .Wait(1));
}

legacy::RenderTaskRef DaDuDuvAdoSlots::Next_RenderReplaceReels() {
  const Json numbers = Data()["replace_reels"], names = Data()["replace"];
  if (numbers.Size() == 0) return nullptr;
  auto replace = [this, numbers, names] {
    // Reels and names are paired by index up to the shorter list. With reels 1, 3 and names "W",
    // "A", the clay on reel 1 turns into W and that on reel 3 into A.
    for (size_t i = 0; i < std::min(numbers.Size(), names.Size()); ++i) {
      for (core::IntVector2 each : Find(clay, {FromJson<int>(numbers[i])}))
        legacy::SwapSymbol(*this, each, names[i].Text());
    }
    legacy::FireAudioEventSafely("replace_wild");
  };
  return slots::render_task::CreateSpeedUpByComplete(MakeSequence().Append({*this, replace}).Wait(1));
}

TweenSequence DaDuDuvAdoSlots::RenderScatter(const Json& numbers) {
  // The cells are found when this method is called, but their symbols are fetched when the
  // sequence plays. The animations are not awaited; the 3 seconds stand for them.
  auto play = [this, cells = Find(scatter, ReelsOf(numbers))] {
    for (legacy::Symbol* each : GetSymbols(cells)) each->RenderScatter(legacy::untilCompleted, renderingId);
  };
  return MakeSequence().Append({*this, play}).Wait(3);
}

}  // namespace tidewheel::mended_sky
