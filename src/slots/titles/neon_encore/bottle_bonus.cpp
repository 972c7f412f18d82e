/*
 * Plays a pick of bottles whose contents the event has fixed beforehand, until its rounds run out
 * or three red ones have been counted. Play() waits for a bottle, and OpenAsync() flips it, adds
 * its credit to the meter and counts it; a special one goes on to AutoOpenAsync(), which calls
 * OpenAsync() again. These methods share the counts of green and red bottles, and only Restore()
 * sets them back to zero, so it has to run between two games.
 */
#include "slots/titles/neon_encore/bottle_bonus.h"

#include <fmt/core.h>

#include "core/data/collections.h"
#include "core/data/json_fields.h"
#include "core/utils.h"
#include "engine/platform/audio_manager.h"
#include "engine/task/waits.h"
#include "engine/ui/show_tweens.h"
#include "slots/titles/common/panels/tap_or_time_out.h"

namespace tidewheel::neon_encore {

using namespace legacy;

namespace {

constexpr int lastRed = 3;

Tween Fade(const Ref<Text>& label, float alpha, double seconds) {
  return TweenAlpha(Ref<Graphic>(label), alpha, seconds);
}

void PlaySound(std::string_view name) { core::Utils::AudioManager().PlaySound(name); }

}  // namespace

// Has to come before RenderFlip(), which plays its state on the look chosen here.
void WealthBottle::Spawn() {
  _currentBottle = core::RandomItem(_bottleItems);
  _currentBottle->GetObject().SetActive(true);
}

void WealthBottle::Restore() {
  // Killed first: a label sequence still running would fade the texts in again after they were
  // cleared.
  _labels.Kill();
  for (const Ref<Text>& each : {_creditTxt, _multiperTxt}) Fade(each, 0, 0).Complete();
  // ShowCredit() raises this label by 32, while a green bottle shows it where it stands, so the
  // raise has to be undone.
  _multiperTxt->GetObject().SetLocalPosition({});
  SetActive(_redChip, false);
  for (const Ref<Animator>& each : _bottleItems) each->GetObject().SetActive(false);
}

TweenSequence WealthBottle::RenderFlip(std::string type, int64_t credit, int multiplier, bool isExtra) {
  auto reveal = [this, type, credit, multiplier, isExtra] {
    _currentBottle->GetObject().SetActive(false);
    if (type == "green") {
      _multiperTxt->SetText(fmt::format("×{}", multiplier));
      _labels = Fade(_multiperTxt, 1, 0.1);
    } else {
      SetActive(_redChip, isExtra);
      ShowCredit(credit, multiplier);
    }
  };
  return MakeSequence()
      .Append({*this, [this, type] { _currentBottle->Play(type); }})
      .Wait(2)
      .Append({*this, reveal});
}

void WealthBottle::ShowCredit(int64_t credit, int multiplier) {
  auto write = [this](int64_t amount) {
    _creditTxt->SetText(core::ToShortNumber(static_cast<double>(amount)));
  };
  write(credit);
  const TweenSequence labels = MakeSequence().Append(Fade(_creditTxt, 1, 0.2));
  // Kept for Restore(). The flip doesn't wait for this sequence, so the next bottle can be opened
  // while the labels still change.
  _labels = labels;
  if (multiplier <= 1) return;
  auto multiply = [this, multiplier] {
    _multiperTxt->SetText(fmt::format("×{}", multiplier));
    _multiperTxt->GetObject().SetLocalPosition({0, 32, 0});
  };
  // With credit 500 and multiplier 3, the text shows 500, then ×3 appears 32 higher, and 500 fades
  // out and comes back as 1500.
  labels.Wait(0.8)
      .Append({*this, multiply})
      .Append(Fade(_multiperTxt, 1, 0.1))
      .Join(Fade(_creditTxt, 0, 0.5))
      .Append({*this, [write, all = credit * multiplier] { write(all); }})
      .Append(Fade(_creditTxt, 1, 0.5))
      .Wait(1)
      .Append(Fade(_multiperTxt, 0, 0.1));
}

Task<> ZandrellesBottleBonusGame::Play(Json event) {
  _stepsMultipliers = core::ToIntegerList(event["config"]);
  const Json rounds = event["rounds"].Copy();  // the third red bottle may leave some of them out
  while (rounds.Size() > _wealthBottles.size()) rounds.RemoveAt(rounds.Size() - 1);
  _pick.Begin(rounds, _wealthBottles.size());
  for (const Ref<WealthBottle>& each : _wealthBottles) each->Spawn();
  while (!_pick.IsOver() && _reds < lastRed) {
    const std::vector<int> shut = _pick.Left();
    // The answer is an index into shut, not a bottle: with shut {0, 2, 5}, answer 1 opens bottle
    // 2.
    co_await OpenAsync(shut[*co_await slots::TapOrTimeOutAsync(slots::ButtonsOf(_wealthBottles, shut))],
                       false);
  }
  SetActive(_endEffect, true);
  co_await Seconds(1);
  co_await _superWin->ShowBottleWin(RealWin(event, "win"));
  co_await Seconds(0.2);
}

Task<> ZandrellesBottleBonusGame::OpenAsync(int bottle, bool isExtra) {
  const Json round = *_pick.Take(bottle);
  const std::string type = core::GetStringAttr(round, "bottle_type");
  const int64_t credit = RealWin(round, "credit");
  // Counted before Multiplier() is asked, so a green bottle shows the multiplier it brings, not
  // the one before.
  if (type == "green") ++_greens;
  const int multiplier = Multiplier();
  const auto effect = _screenEffects.find(type);
  const Ref<Object> glow = effect == _screenEffects.end() ? nullptr : effect->second;
  SetActive(glow, true);
  // Not awaited: the glow goes after 1.5 s, half a second before the contents show.
  MakeSequence().Wait(1.5).Append(Hiding(glow));
  co_await _wealthBottles[bottle]->RenderFlip(type, credit, multiplier, isExtra);
  _gameDataSource->AddWin(credit * multiplier);
  // A red one opened as an extra lights no symbol and doesn't bring the end nearer.
  const bool countsAsRed = type == "red" && !isExtra;
  if (countsAsRed && _reds < std::ssize(_endSymbols)) SetActive(_endSymbols[_reds], true);
  if (countsAsRed) ++_reds;
  if (type == "green") PlaySound("bottle_green");
  if (type == "normal") PlaySound("bottle_blue");
  if (countsAsRed) PlaySound("bottle_red");
  if (type == "special") co_await AutoOpenAsync();
}

// Not one more than there are rounds.
Task<> ZandrellesBottleBonusGame::AutoOpenAsync() {
  PlaySound("bottle_special");
  const slots::PutBack ended(*this, Hiding(_special));
  SetActive(_special, true);
  co_await Seconds(1);
  std::vector<Task<>> opens;
  for (int extra = 0; extra < 2 && !_pick.IsOver(); ++extra)
    opens.push_back(OpenAsync(core::RandomItem(_pick.Left()), true));
  co_await Seconds(2);
  SetActive(_special, false);
  for (const Task<>& each : opens) co_await each;
}

int ZandrellesBottleBonusGame::Multiplier() const {
  if (_greens == 0 || _stepsMultipliers.empty()) return 1;
  // With steps {2, 3, 5}, the first green bottle gives 2, the third 5, and a fourth stays at 5.
  return _stepsMultipliers[std::min<size_t>(_greens, _stepsMultipliers.size()) - 1];
}

void ZandrellesBottleBonusGame::Restore() {
  for (const Ref<WealthBottle>& each : _wealthBottles) each->Restore();
  for (const auto& [type, effect] : _screenEffects) SetActive(effect, false);
  SetActive(_endSymbols, false);
  SetActive(_endEffect, false);
  SetActive(_special, false);
  _greens = _reds = 0;
}

}  // namespace tidewheel::neon_encore
