/*
 * Shows a win beside the symbols: reel backgrounds that blink, and lines that light up in turn or
 * together. Each ShowWin first calls EndWin, so a new win replaces the one still running. EndWin
 * hides everything itself and doesn't count on the killed sequence to do so.
 */
#include "slots/legacy/machine/win_parts.h"

#include "core/data/json_fields.h"
#include "core/text/number_text.h"
#include "engine/ui/show_tweens.h"

namespace tidewheel::legacy {
namespace {

std::vector<WinLines::Line> NumberedLines(const Json& lines) {
  std::vector<WinLines::Line> found;
  int number = 0;
  for (const Json& line : lines) found.push_back({++number, core::ToIntVector2List(line)});
  for (auto [name, line] : lines.Members())
    found.push_back({core::ToInteger(std::string(name)), core::ToIntVector2List(line)});
  return found;
}

}  // namespace

void ReelBlink::ShowWin(const Json&) {
  EndWin();
  TweenSequence blink = MakeSequence().SetLoops(Tween::endless);
  for (const Ref<Image>& each : ReelBGS) {
    if (!each) continue;
    each->GetObject().SetActive(true);
    blink.Insert(0, MakeSequence().Append(TweenAlpha(each, 0.0f, 0.2)).Append(TweenAlpha(each, 0.7f, 0.2)));
  }
  _blink = blink;
}

void ReelBlink::EndWin() {
  _blink.Kill();
  for (const Ref<Image>& each : ReelBGS) {
    if (each) each->GetObject().SetActive(false);
  }
}

void WinLines::ShowWin(const Json& lines) {
  EndWin();
  std::vector<Line> won = NumberedLines(lines);
  // With 5 drawn lines, number 6 is dropped; with none drawn all stay, for those who listen to
  // LineShown.
  if (!winLines.empty()) std::erase_if(won, [this](const Line& each) { return !Drawn(each); });
  // Otherwise an endless sequence with nothing in it would start.
  if (won.empty()) return;
  TweenSequence show = MakeSequence().SetLoops(areRepeated ? Tween::endless : 1);
  for (const Line& each : won) {
    show.Append({*this, [this, each] { Light(each); }});
    // With BlinkPeriodic 2 and no pause, 3 lines take 6 seconds a round in turn, but 2 together.
    if (!areTogether) show.Wait(BlinkPeriodic).Append(Hiding(Drawn(each))).Wait(pause);
  }
  if (areTogether) show.Wait(BlinkPeriodic);
  _show = show.OnComplete({*this, [this] { SetActive(winLines, false); }});
}

void WinLines::EndWin() {
  _show.Kill();
  SetActive(winLines, false);
}

void WinLines::Light(const Line& line) {
  SetActive(Drawn(line), true);
  LineShown.Send(line);
}

// None for a line that the scene doesn't have.
Ref<Object> WinLines::Drawn(const Line& line) const {
  return line.number > 0 && line.number <= std::ssize(winLines) ? winLines[line.number - 1] : Ref<Object>();
}

}  // namespace tidewheel::legacy
