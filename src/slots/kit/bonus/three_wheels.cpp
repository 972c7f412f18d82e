/*
 * Plays a bonus in which several wheels turn to given results and a shared ladder climbs after
 * each. A button starts its wheel, the ladder waits for it to rest, and the buttons stay locked
 * until both are done, so two steps can't overlap. Wheels and ladder remember where they stand, so
 * each move starts from the last one. When the last wheel is done, the amount comes from the same
 * list that labelled the ladder.
 */
#include "slots/kit/bonus/three_wheels.h"

#include "core/data/json_fields.h"
#include "engine/ui/show_tweens.h"
#include "slots/legacy/scenery/audio_helper.h"

namespace tidewheel::legacy {

Tween TurnWheel(const Ref<Object>& disk, float degrees, double seconds) {
  return TweenAngles(disk, By{Vector3(0, 0, degrees)}, seconds).SetEase(Ease::InOutExpo);
}

void Wheel::Initialize() {
  // The board is straightened before the copies are placed, as they take the sample's position in
  // the world.
  board->SetLocalRotation({});
  // The sample is shown while it is copied, so that the copies are shown too, and hidden again at
  // the end.
  sample->SetActive(true);
  for (size_t i = 0; i < choices.size(); ++i) {
    Object& item = World::Get().Copy(*sample, board.Get());
    item.SetPosition(sample->Position());
    item.SetLocalScale({1, 1, 1});
    // This is a division of whole numbers: eight choices stand at 0, 45, 90 and so on, seven at 0,
    // 51, 102.
    size_t degrees = i * 360 / choices.size();
    item.SetLocalAngles({0, 0, static_cast<float>(degrees)});
    RenderItem(i, item);
  }
  sample->SetActive(false);
}

void Wheel::RenderItem(size_t index, Object& clone) {
  Ref<Text>(clone.GetInChildren<Text>())->SetText(std::to_string(choices[index]));
}

Tween Wheel::Rotate(int index) {
  float own = static_cast<float>(index) * 360 / static_cast<float>(choices.size());
  // With eight choices and both angles at 90, index 2 lies 90 degrees on, so the turn is 1890 -
  // 180 = 1710 and the first choice ends at 0. Index 0 then needs 1890 - 0 = 1890, which brings it
  // back to 90.
  float turn = indexNTargetDegree + 1800 - (index0Degree + own);
  // The new angle is noted when the tween is made, not when it ends. There must be at least one
  // choice to divide by.
  index0Degree = indexNTargetDegree - own;
  return TurnWheel(board, turn, 6);
}

void BonusPaytable::SetRewards(const std::vector<int64_t>& rewards) {
  // The shorter list decides: five amounts on three steps make three rows. Each of these rows
  // needs a label.
  _rows = std::min(std::ssize(rewards), std::ssize(steps));
  _current = 0;
  for (int64_t i = 0; i < std::ssize(steps); ++i) {
    steps[i]->SetIsOn(false);
    steps[i]->GetObject().SetActive(i < _rows);
    if (i < _rows) rewardLabels.at(i)->SetText(core::ToThousandFormatString(rewards[i]));
  }
}

TweenSequence BonusPaytable::Render(int64_t rows) {
  // With five rows and three lit, a call for four asks for row 7: that is logged, and only the
  // last two light up.
  int64_t top = _current + rows;
  if (top > _rows) LogError("BonusPaytable", "the ladder has {} rows, not {}", _rows, top);
  TweenSequence climb = MakeSequence();
  for (; _current < std::min(top, _rows); ++_current) {
    // The step is captured by itself, because _current has moved on by the time the tween gets
    // here. A later call thus continues above these rows, even before they are lit.
    auto light = [step = steps[_current]] {
      step->SetIsOn(true);
      core::Utils::AudioManager().PlaySound("ding");
    };
    climb.Append({*this, light}).Wait(0.5);
  }
  return climb;
}

void ThreeWeelBonusGame::Setup() {
  paytable->SetRewards(core::ToLongList(resultData["paytable"]));
  std::vector<int> results = core::ToIntegerList(resultData["result"]);
  // With too few results no button is connected, and the game goes to its end without a spin.
  if (results.size() < wheels.size()) {
    LogError("ThreeWeelBonusGame", "the bonus has results for {} of {} wheels", results.size(),
             wheels.size());
    return Finish();
  }
  for (size_t i = 0; i < wheels.size(); ++i) {
    spinButtons.at(i)
        ->Clicked()
        .Subscribe([this, i, result = results[i]] { SpinWheel(i, result).Forget(); })
        .EndWith(*this);
  }
}

Task<> ThreeWeelBonusGame::SpinWheel(size_t wheel, int result) {
  // A used button is hidden, so each wheel counts once in _step. Making the buttons interactable
  // again doesn't bring it back.
  spinButtons[wheel]->GetObject().SetActive(false);
  SetSpinButtonsInteractable(false);
  co_await wheels[wheel]->Rotate(result);
  // Results count from 0, so a result of 0 still climbs one row. Results of 1, 0 and 2 climb 2 + 1
  // + 3 = 6 rows.
  co_await paytable->Render(int64_t{result} + 1);
  SetSpinButtonsInteractable(true);
  if (++_step == wheels.size()) Finish();
}

void ThreeWeelBonusGame::SetSpinButtonsInteractable(bool active) {
  for (const Ref<Button>& each : spinButtons) each->SetInteractable(active);
}

void ThreeWeelBonusGame::Finish() {
  RenderEnd(3);
  int index = core::GetInt(resultData, "reward_index", -1);
  // A missing or negative index gives an empty value, which ends in the log without a window.
  Json amount = index < 0 ? Json() : resultData["paytable"][static_cast<size_t>(index)];
  if (amount.IsNone()) return LogError("ThreeWeelBonusGame", "the paytable has no amount at {}", index);
  _endWindow->Create(core::ToLong(amount)).Forget();
}

}  // namespace tidewheel::legacy
