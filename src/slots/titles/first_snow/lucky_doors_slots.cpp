/*
 * Adds two steps of its own to a spin: doors that open on a symbol, and a nudge of the middle
 * reel. Both read the spin's data and return no task when it has nothing for them. They stand
 * between the result and the win, so the win is rendered after the doors and the reel have had
 * their time.
 */
#include "slots/titles/first_snow/lucky_doors_slots.h"

#include "core/data/json_fields.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/first_snow/change_symbol.h"

namespace tidewheel::first_snow {

using namespace legacy;

namespace {

constexpr int middleReel = 2, farthestNudge = 2;  // cells

}  // namespace

// Who comes back finds the tall wild where it was moved to.
void LuckyDoorsSlots::RenderInitial(const Layout& layout) {
  Layout shown = layout;
  if (shown.size() > middleReel) {
    std::vector<std::string>& column = shown[middleReel];
    const bool hasWild =
        std::ranges::any_of(column, [](auto& name) { return name == "W" || name.starts_with("W_"); });
    // The pieces are laid out from the first row whatever part was seen: a column of "A", "W",
    // "W_1" becomes "W", "W_1", "W_2".
    if (hasWild) column = {"W", "W_1", "W_2"};
  }
  Slots::RenderInitial(shown);
}

TweenSequence LuckyDoorsSlots::RenderBeforeResult() {
  return Data()["luck"].Text() == "True" ? _luckyForecast.Show() : TweenSequence();
}

Slots::Steps LuckyDoorsSlots::CreateSpinRenderTasks() {
  return {Step(&LuckyDoorsSlots::Next_RenderResult), Step(&LuckyDoorsSlots::Next_RenderMystery),
          Step(&LuckyDoorsSlots::Next_RenderMove), Step(&LuckyDoorsSlots::Next_RenderWin)};
}

RenderTaskRef LuckyDoorsSlots::Next_RenderMystery() {
  const slots::Positions cells = core::ToIntVector2List(Data()["mystery_pos"]);
  if (cells.empty()) return nullptr;
  auto open = [this, cells] {
    FireAudioEventSafely("open_door");
    for (Symbol* each : GetSymbols(cells)) {
      // Cells whose symbol has no doors are passed over.
      if (auto* doors = each->GetObject().Get<ChangeSymbol>()) doors->Open(Data()["mystery_symbol"].Text());
    }
  };
  return slots::render_task::CreateSpeedUpByComplete(MakeSequence().Append({*this, open}).Wait(0.5));
}

// The player can't hurry it: the reel would stand between its rows.
RenderTaskRef LuckyDoorsSlots::Next_RenderMove() {
  const int cells = core::GetInt(Data(), "expanding", 0);
  // Zero means no nudge, and anything beyond two cells either way is ignored.
  if (cells == 0 || std::abs(cells) > farthestNudge) return nullptr;
  reels.at(middleReel)->MoveSteps(cells, 1);
  // The wait grows with the distance, whatever the direction: for -2 cells it is 2 + 0.5 = 2.5
  // seconds.
  return slots::render_task::Create(MakeSequence().Wait(std::abs(cells) + 0.5), [] {});
}

}  // namespace tidewheel::first_snow
