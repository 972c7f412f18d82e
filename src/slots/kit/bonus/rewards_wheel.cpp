/*
 * Plays rounds with a known outcome on a prize wheel. The game looks up a segment for each reward
 * beforehand and sends each spin to the segment of the current round. When the wheel reports its
 * end, the effect on that segment shows the reward, and only then is the next spin opened.
 * Segments must therefore be in place before Initial, and Initial must come before Enter. The
 * wheel's flag for spinning ties both together: it goes down when a spin starts and comes up again
 * through SetRespinAble.
 */
#include "slots/kit/bonus/rewards_wheel.h"

#include "core/data/collections.h"
#include "core/text/localize_manager.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/task/waits.h"
#include "engine/tween/sequence.h"
#include "engine/ui/canvas.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/legacy/scenery/showing.h"
#include "slots/legacy/scenery/small_behaviours.h"

namespace tidewheel::legacy {
namespace {

// The three tweens run side by side, so the whole move takes `seconds` once. The pose is relative
// to the parent; a pose in the world has to be converted first.
TweenSequence MoveToPose(Object& object, Vector3 position, Quaternion rotation, float scale, double seconds) {
  return MakeSequence()
      .Append(TweenLocalPosition(object, position, seconds).SetEase(Ease::Linear))
      .Join(TweenRotation(object, rotation, seconds).SetEase(Ease::Linear))
      .Join(TweenScale(object, Vector3(scale, scale, scale), seconds).SetEase(Ease::Linear));
}

}  // namespace

bool RewardCollectEffect::IsCoinWin(std::string_view name) {
  return name == "A1_additional" || name == "A4_additional" || name == "A7_additional" ||
         name == "S&P_additional";
}

void RewardCollectEffect::Created() { SetActive({_collectEffect, _resultPanel}, false); }

Task<> RewardCollectEffect::ShowResult(std::string name, int64_t count) {
  Object& segment = GetObject();
  auto& canvas = segment.GetOrAdd<Canvas>();
  // The sorting and the pose are kept before anything changes, because the segment has to return
  // to exactly this place among its neighbours.
  const bool hadOwnOrder = canvas.HasOwnOrder();
  const int order = canvas.GetOrder();
  const Vector3 position = segment.LocalPosition();
  const Quaternion rotation = segment.LocalRotation();

  SetActive(_mask, true);
  co_await Seconds(_collectInterval / 2);
  SetActive(_collectEffect, true);
  FireAudioEventSafely("wheel_win_hint");
  // Without an order of its own, the segment counts from the root canvas. An own order of 5
  // becomes 8; with none, and the root at 0, it becomes 3.
  canvas.SetOrder((hadOwnOrder ? order : RootCanvas(segment)->GetOrder()) + 3);
  canvas.SetOwnOrder(true);
  co_await Seconds(_collectInterval);
  SetActive(_collectEffect, false);

  const Object& board = *segment.Parent();
  // The board may rest at any angle after a spin. Taking its rotation out makes the segment arrive
  // at the same pose on the screen, whichever one has won.
  co_await MoveToPose(segment, board.PointToLocal(_collectPosition),
                      board.Rotation().Inverse() * Quaternion::FromAngles(_collectEulerAngle), _bigScale,
                      _moveOutInterval);
  co_await AwardResult(std::move(name), count);
  // The way back ends at _normalScale, not at a scale read from the segment, so that value has to
  // match how it sits on the wheel.
  co_await MoveToPose(segment, position, rotation, _normalScale, _moveOutInterval);
  // The order is put back only after the flight, so the segment stays raised until it is home.
  canvas.SetOrder(order);
  canvas.SetOwnOrder(hadOwnOrder);
  SetActive(_mask, false);
}

Task<> RewardCollectEffect::AwardResult(std::string name, int64_t count) {
  _countText->SetText(core::Localized("Widgets/wheel_win", {{"{N}", core::ToThousandFormatString(count)}}));
  // Both texts are filled, but the one for the amount shows only for coins. Other rewards have
  // their count in the result text, without separators: 12000 stays "12000".
  _countText->GetObject().SetActive(IsCoinWin(name));
  _resultText->SetText(core::Localized("Widgets/" + name, {{"{N}", std::to_string(count)}}));
  SetActive({_collectEffect, _resultPanel}, true);
  TweenSequence fade = MakeSequence();
  // Both fades are inserted at 0, so they overlap and take 1.5 seconds together, not 3.
  for (const Ref<Text>& each : {_countText, _resultText}) {
    each->SetAlpha(0);
    fade.Insert(0, TweenColor(each, Color(), 1.5));
  }
  co_await fade;
  // The name of the reward is also the name of its sound, so a new reward needs an audio event
  // called the same.
  FireAudioEventSafely(name);
  co_await Seconds(_awardInterval);
  SetActive({_collectEffect, _resultPanel}, false);
}

void RewardsWheel::Created() {
  auto started = [this] {
    // From here SpinOnce does nothing, until MakeUsable(true) or SetRespinAble lifts the flag
    // again.
    _spinable = false;
    StopAudioEventSafely("spin_wheel_hint");
    FireAudioEventSafely("wheel_spin_sounds");
  };
  auto finished = [this] {
    StopAudioEventSafely("wheel_spin_sounds");
    OnSpinFinished.Send();
  };
  _prizeWheel->SpinStarted().Subscribe(started).EndWith(*this);
  _prizeWheel->SpinFinished().Subscribe(finished).EndWith(*this);
  MakeUsable(false);
  SetActive(_rollHint, false);
  // The names go in as a copy, so Initialize can replace the member with them.
  Initialize(_rewardNames);
}

void RewardsWheel::Initialize(std::vector<std::string> rewardNames, const std::vector<int>& probability) {
  // This comes before anything is destroyed: a call with the wrong number of weights leaves the
  // old segments and names as they were.
  if (!probability.empty() && probability.size() != rewardNames.size()) return;
  // The old segments go at once, so that the layout at the end deals with the new ones alone.
  for (auto* each : _elementBoxTransform->GetAllInChildren<PrizeWheelElement>(true))
    each->GetObject().DestroyNow();
  _rewardNames = std::move(rewardNames);
  // The copies are made in the order of the names, which is what lets an index into _rewardNames
  // serve as the index of a segment.
  for (size_t i = 0; i < _rewardNames.size(); ++i) {
    // Each name needs a template, since at() throws for one that isn't in the map.
    Object& segment = World::Get().Copy(*_elementPrefabs.at(_rewardNames[i]), _elementBoxTransform.Get());
    segment.GetOrAdd<PrizeWheelElement>().weight = probability.empty() ? 1 : probability[i];
    segment.SetActive(true);
  }
  _prizeWheel->ApplyLayout();
}

std::optional<int> RewardsWheel::GetIndexWithReward(std::string_view rewardName) const {
  // All matches are gathered before one is drawn. With the names A, B, A, a search for A gives 0
  // or 2, so repeated calls may differ.
  std::vector<int> indices;
  for (int i = 0; i < std::ssize(_rewardNames); ++i) {
    if (_rewardNames[i] == rewardName) indices.push_back(i);
  }
  return indices.empty() ? std::nullopt : std::optional(core::RandomItem(indices));
}

void RewardsWheel::Spin(std::optional<int> forceReward, bool clockWise) {
  _prizeWheel->SetClockwise(clockWise);
  _prizeWheel->Spin(forceReward);
}

void RewardsWheel::MakeUsable(bool usable) {
  _spinable = usable;
  SetActive(_pointer, usable);
  // Switching off leaves the wheel standing where it is; only switching on resets it and shows the
  // hint.
  if (!usable) return;
  _prizeWheel->Reset();
  SetRespinAble();
}

void RewardsWheel::SetRespinAble() {
  // Spinning is allowed at once, while the hint is still to come. The game is told at the end of
  // the hint, if there is one bound.
  _spinable = true;
  MakeSequence()
      .Append(Showing(_rollHint))
      .Wait(_rollHintShowDuration)
      .Append(Hiding(_rollHint))
      .Append({*this, [this] {
                 if (_game) _game->UpdateFreeFromSpinResult();
               }});
}

void ResultsSetUppedWheelGame::Initial(const std::vector<std::string>& resultInfos,
                                       const std::vector<int64_t>& resultNumbers) {
  _rounds.clear();
  for (size_t i = 0; i < resultInfos.size(); ++i) {
    // The segment is drawn once and kept with the round. If the wheel gets new segments
    // afterwards, these indices no longer fit, and Initial has to run again.
    std::optional<int> segment = _wheel->GetIndexWithReward(resultInfos[i]);
    // Rewards and amounts pair up by position: with three rewards and two amounts, the third is
    // dropped even if it is on the wheel.
    if (segment && i < resultNumbers.size()) {
      _rounds.push_back({resultInfos[i], resultNumbers[i], *segment});
    } else {
      LogError("ResultsSetUppedWheelGame", "\"{}\" is not on the wheel, or has no amount", resultInfos[i]);
    }
  }
}

Task<> ResultsSetUppedWheelGame::Enter() {
  FireAudioEventSafely("wheel_game_bgm");
  for (Ref<SwitchAnimation> each : GetObject().GetAll<SwitchAnimation>()) co_await each->TurnOn();
  _curRound = 0;
  // Without rounds the wheel stays locked and the loop is skipped, so the game comes in and goes
  // straight out again.
  _wheel->MakeUsable(!_rounds.empty());
  OnEntered.Raise();
  while (_curRound < _rounds.size()) {
    co_await _wheel->OnSpinFinished.First();
    // The round is copied and the counter moved on before the effect plays, so the check below
    // already asks about the next round.
    Round round = _rounds[_curRound++];
    if (auto* effect = _wheel->GetElement(round.segment).Get<RewardCollectEffect>()) {
      co_await effect->ShowResult(round.name, round.count).WhenEnded();
    }
    // After the last round the flag stays down from the start of that spin, so no further spin can
    // begin while the wheel leaves.
    if (_curRound < _rounds.size()) _wheel->SetRespinAble();
  }
  _wheel->MakeUsable(false);
  for (Ref<SwitchAnimation> each : GetObject().GetAll<SwitchAnimation>()) co_await each->TurnOff();
  StopAudioEventSafely("wheel_game_bgm");
  OnExited.Raise();
}

void ResultsSetUppedWheelGame::SpinOnce(bool clockwise) {
  // While Enter runs, the wheel is spinable only as long as a round is left, which is why at()
  // finds one. The counter moves only after a spin has finished.
  if (_wheel->Spinable()) _wheel->Spin(_rounds.at(_curRound).segment, clockwise);
}

}  // namespace tidewheel::legacy
