/*
 * Builds the show of a win out of an event "lines". RenderWin returns a sequence that comes to an
 * end: it calls BeginWin, starts the turns with ShowInTurn and adds the win. The turns are a
 * sequence of their own, _showing, which goes on after the returned one is over, until
 * StopWinRendering kills it.
 */
#include "slots/titles/cloud_terraces/heaven_earth_slots.h"

#include <algorithm>

#include "core/data/json_fields.h"
#include "engine/base/log.h"
#include "engine/tween/tweens.h"

namespace tidewheel::cloud_terraces {

namespace {

constexpr const char* lineRendering = "line_rendering";  // the tag of what the symbols of one line play
constexpr float secondsForLine = 2, pauseAfterLine = 0.1f;

}  // namespace

TweenSequence HeavenEarthSlots::RenderWin(const Json& event) {
  const std::vector<slots::Positions> lines = slots::LinesOf(event["lines"]);
  std::vector<int> cards;  // those of the reels that scatters have brought
  for (const Json& each : event["scatter_reels"]) {
    const int reel = FromJson<int>(each);
    // ShowInTurn uses these numbers as indices into _wildCards, so a reel without a card is left
    // out here.
    if (reel >= 0 && reel < std::ssize(_wildCards)) {
      cards.push_back(reel);
    } else {
      LogError("HeavenEarthSlots", "there is no card for reel {}", reel);
    }
  }
  TweenSequence show = MakeSequence().Append({*this, [this, lines] { BeginWin(lines); }});
  // This is the second in which BeginWin shows all lines together, with its ShowInterval of 1. A
  // single line goes straight to its turn.
  if (lines.size() > 1) show.Wait(1);
  show.Append({*this, [this, lines, cards] { ShowInTurn(lines, cards); }});
  if (const int64_t win = core::GetLong(event, "slots_win", 0); win > 0)
    show.Wait(1.5).Append({*this, [this, win] { AddWin(win); }}).Wait(0.1);
  return show;
}

// Several lines are seen together first.
void HeavenEarthSlots::BeginWin(const std::vector<slots::Positions>& lines) {
  // The turns of an earlier win may still be looping, so they end before the lines are set up
  // anew.
  StopWinRendering();
  ShowOnStage(GetSymbols(slots::GetUniquePositions(lines)));
  legacy::WinLineUI::Setup setup{
      .playLayout = std::make_shared<legacy::CellGrid>(static_cast<int>(reels.size()), 3, Vector2(160, 150)),
      .sortingOrder = 10};
  std::vector<int> all;
  for (const slots::Positions& line : lines) {
    all.push_back(static_cast<int>(all.size()));
    // A pattern keeps only the rows: the cells (0,1), (1,1), (2,0) become 1, 1, 0. Its key is the
    // index of the line, the same number that ShowLine asks for later.
    for (core::IntVector2 each : line) setup.patterns[all.back()].push_back(each.y);
  }
  _winLineUI->Init(std::move(setup));
  _winLineUI->ShowInterval = 1;
  if (lines.size() > 1) _winLineUI->ShowAllOnce(all);
}

void HeavenEarthSlots::ShowInTurn(const std::vector<slots::Positions>& lines, const std::vector<int>& cards) {
  TweenSequence show = MakeSequence();
  if (!cards.empty()) {
    auto cover = [this, cards] {
      for (int each : cards) legacy::SetActive(_wildCards.at(each), true);
    };
    show.Append({*this, cover}).Wait(0.5);
  }
  for (int i = 0; i < std::ssize(lines); ++i) {
    show.Append({*this, [this, i, line = lines[i], cards] { ShowLine(i, line, cards); }})
        .Wait(secondsForLine)
        .Append({*this, [this] { EndLine(); }})
        .Wait(pauseAfterLine);
  }
  // Without lines there is at most the covering to play, so once is enough. Three lines without
  // cards make a round of 6.3 seconds.
  _showing = show.SetLoops(lines.empty() ? 1 : Tween::endless);
}

void HeavenEarthSlots::ShowLine(int number, const slots::Positions& line, const std::vector<int>& cards) {
  _winLineUI->ShowInterval = secondsForLine;
  _winLineUI->Show(number);
  // The tag lets EndLine complete these tweens together, whichever symbols they are on.
  for (legacy::Symbol* each : GetSymbols(line)) each->RenderWinning(2, lineRendering);
  for (core::IntVector2 each : line) {
    // Only cells on a covered reel need a mark.
    if (std::ranges::count(cards, each.x) == 0) continue;
    const Ref<Object>& card = _scatterCards.at(each.x);
    card->SetPosition(reels[each.x]->CellCenter(each.y));
    card->SetActive(true);
  }
}

void HeavenEarthSlots::EndLine() {
  _winLineUI->StopShow();
  Tweens::Complete(lineRendering);
  legacy::SetActive(_scatterCards, false);
}

void HeavenEarthSlots::StopWinRendering() {
  // Killed first, so that no further turn lights a line after EndLine has cleared it.
  _showing.Kill();
  EndLine();
  legacy::SetActive(_wildCards, false);
  ScatterCountSlots::StopWinRendering();
}

}  // namespace tidewheel::cloud_terraces
