/*
 * Plays a bonus in rounds, in which small reels spin while a light runs round a ring of named
 * places. When both have stopped, the place can light up winning symbols on the reels, and the win
 * is counted up. The rounds come ready from the data, and landing on "Exit" takes one from the
 * count of times shown. Effects are looked up by name, and they are hidden before the next spin or
 * when the bonus closes.
 */
#include "slots/titles/fenlight_heroes/bonus_game.h"

#include "core/data/collections.h"
#include "core/data/json_fields.h"
#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/common/panels/put_back.h"

namespace tidewheel::fenlight_heroes {

namespace {

constexpr std::string_view exit = "Exit";

void HideAll(const std::map<std::string, Ref<Object>>& effects) {
  for (const auto& [name, effect] : effects) legacy::SetActive(effect, false);
}

void ShowEffect(const std::map<std::string, Ref<Object>>& effects, const std::string& name) {
  // A name without an effect is no error; nothing is shown for it.
  if (auto found = effects.find(name); found != effects.end()) legacy::SetActive(found->second, true);
}

}  // namespace

// -- The small reels

Task<> MarshHeroesBonusSlots::PlayAsync(Json spin) {
  Spin();
  // The reels turn for 2 s before they are given their result.
  co_await Seconds(2);
  co_await RenderSpin(spin);
}

legacy::Slots::Steps MarshHeroesBonusSlots::CreateSpinRenderTasks() {
  return {Step(&MarshHeroesBonusSlots::Next_RenderResult), Step(&MarshHeroesBonusSlots::Next_RenderWin)};
}

void MarshHeroesBonusSlots::BeforeSpin() {
  // The effects of the last win have to go before the reels move.
  Restore();
  Slots::BeforeSpin();
}

void MarshHeroesBonusSlots::Restore() {
  StopWinRendering();
  HideAll(_effectMap);
}

void MarshHeroesBonusSlots::RenderWinning(const Json& lines) {
  Slots::RenderWinning(lines);
  // Effects belong to a symbol's name, so two winners of the same name share one.
  for (legacy::Symbol* each : GetSymbols(PositionsOf(lines))) ShowEffect(_effectMap, each->Name());
}

Task<> MarshHeroesBonusSlots::RenderMarqueeWinPos(Json lines) {
  // Clears the wins of the spin itself, so that just those of the ring's place are seen. An empty
  // list clears them too, but without the wait.
  Restore();
  RenderWinning(lines);
  if (lines.Size() > 0) co_await Seconds(1);
}

// -- The ring

TweenSequence MarqueeGame::Render(std::string_view target) {
  const int place = _light->Place();
  return _light->Run(legacy::WayAround(_light->PlaceCount(), place, FindTarget(target), RunSteps),
                     [this](int step, int steps) {
                       // StepSeconds takes the number of steps already made, hence one less.
                       return legacy::LightStep{0, StepSeconds(steps, step - 1)};
                     });
}

int MarqueeGame::FindTarget(std::string_view name) const {
  std::vector<int> found;
  for (int place = 0; place < std::ssize(_names); ++place) {
    if (_names[place] == name) found.push_back(place);
  }
  // A name can stand at several places, and one of them is drawn. An unknown name is logged and
  // gives the present place, so the round goes on.
  if (!found.empty()) return core::RandomItem(found);
  LogError("MarqueeGame", "there is no place \"{}\"", name);
  return _light->Place();
}

// Of the step after so many.
double MarqueeGame::StepSeconds(int steps, int step) const {
  // Seconds for one step, in three parts. If RunSteps were 40 and the run 50 steps, steps 0 to 4
  // would shrink from _minSpeed to a fifth of it, 5 to 45 would take _maxSpeed, and 46 to 49 would
  // grow from 0.4375 of _minSpeed to all of it. The divisor stays at 1 or more, as the step is
  // below the number of steps.
  const int few = RunSteps / 10;
  if (step <= few) return _minSpeed / static_cast<float>(step + 1);
  if (step < steps - few) return _maxSpeed;
  return _minSpeed * (0.25f + 0.75f / static_cast<float>(steps - step));
}

// -- The bonus

Task<> MarshHeroesBonusGame::PlayAsync(Json bonus) {
  // Runs however the bonus ends: the music returns to that of free or normal spins, and the ring
  // and the effects are cleared.
  const slots::PutBack closed(*this, [this] {
    core::Utils::AudioManager().StopPlay("bonus_bg");
    legacy::FireAudioEventSafely(_game->IsInFree().Current() ? "free_spin" : "normal_spin");
    _marqueeGame->Reset();
    HideResult();
  });
  _marqueeGame->Reset();
  _betTxt->SetText(core::ToThousandFormatString(_game->Bet()));
  _winTxt->SetText("0");
  legacy::FireAudioEventSafely("bonus_bg");
  co_await Seconds(0.1);
  _remainTimes = core::GetIntegerAttr(bonus, "times");
  _freeTimes->SetText(std::to_string(_remainTimes));
  co_await Seconds(1);
  // The number of rounds played is that of the list; the count of times is for display.
  for (Json round : bonus["rounds"]) co_await PlayRoundAsync(round);
}

Task<> MarshHeroesBonusGame::PlayRoundAsync(Json round) {
  legacy::RaiseBonusOrFreeSelected();
  const std::string item = round["marquee_item"].Text();
  const Json won = round["marquee_win_slots_pos"];
  // The spin is started but not yet awaited, so reels and light run together. The round goes on
  // when the slower of them is done.
  const Task<> spin = SpinAsync(round["slots"]);
  co_await _marqueeGame->Render(item);
  co_await spin.WhenEnded();
  // "Exit" has no effect of its own, and another place shows its effect just when it has won
  // something.
  if (item != exit && won.Size() > 0) {
    ShowEffect(_effectMap, item);
    co_await Seconds(0.5);
  }
  // Without this field the reels keep showing the lines of their own spin, whereas an empty list
  // clears them.
  if (!won.IsNone()) co_await _slots->RenderMarqueeWinPos(won);
  // The amount is taken from the round as it is; nothing is added up here.
  co_await core::TwThousandNumber(_winTxt, core::GetLongAttr(round, "win"), 1);
  co_await Seconds(2);
  HideAll(_effectMap);
  // With 3 times left, "Exit" leaves 2; other places leave the count alone.
  if (item == exit) _freeTimes->SetText(std::to_string(--_remainTimes));
}

Task<> MarshHeroesBonusGame::SpinAsync(Json spin) {
  HideResult();
  co_await _slots->PlayAsync(spin);
  const auto won = legacy::Slots::PositionsOf(spin["lines"]);
  if (won.size() < 3) co_return;
  // Four positions give effect 0. Three give effect 1 if the first lies on reel 0, as with reels 0
  // to 2, and effect 2 otherwise, as with reels 1 to 3. Fewer than three show none.
  const size_t effect = won.size() == 4 ? 0 : won.front().x == 0 ? 1 : 2;
  if (effect < _spinResultEffect.size()) legacy::SetActive(_spinResultEffect[effect], true);
}

void MarshHeroesBonusGame::HideResult() {
  // Covers both the effects of a spin and those of the ring, as either may still be on when a new
  // spin begins.
  legacy::SetActive(_spinResultEffect, false);
  HideAll(_effectMap);
}

}  // namespace tidewheel::fenlight_heroes
