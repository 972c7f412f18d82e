/*
 * Plays a bonus in which balls fall from turning wheels through a swinging blocker into three
 * buckets. PerformSkyBallBonus resets the stage and drops the first balls; CloseLid then covers it
 * with a title. PerformBonusMoney closes the lid, swaps the balls behind it for ones with
 * multipliers, drops again and counts up the win. It doesn't reset the stage, so it goes on from
 * what the first part has left. Both parts share DropBallsRoutine and the blocker's position and
 * direction.
 */
#include "slots/titles/marble_vault/bonus_game.h"

#include "core/data/json_fields.h"
#include "core/scene/running_number.h"
#include "core/text/number_text.h"
#include "engine/base/log.h"
#include "engine/task/waits.h"
#include "slots/kit/bonus/bonus_game.h"
#include "slots/legacy/scenery/audio_helper.h"
#include "slots/titles/marble_vault/stepwise_turn.h"

namespace tidewheel::marble_vault {

namespace {

// Light states 0 to 2 are the indexes of the wheels, so these two follow them.
constexpr int bucketCount = 3, bonusStart = 3, moneyWin = 4;  // the last two are lights

// On the balls of each wheel, by every other slot.
const std::vector<std::vector<double>> ballMultipliers = {
    {1.5, 1.5, 1.5, 1.5, 3, 2.5, 2, 2}, {2, 2, 8, 3, 2}, {3, 15, 5}};

std::string MultiplierOf(int wheel, int slot) {
  const auto& ofWheel = ballMultipliers.at(wheel);
  // Two slots share an entry: on wheel 0, slots 8 and 9 both give entry 4, which is 3. On wheel 2,
  // slot 6 gives entry 3, past its three, so the name is empty.
  const size_t ball = static_cast<size_t>(slot) / 2;
  return ball < ofWheel.size() ? fmt::format("{}", ofWheel[ball]) : "";
}

Quaternion Turned(float degrees) { return Quaternion::FromAngles({0, 0, degrees}); }

}  // namespace

void DurizOdirOdozevaBonusGame::Created() {
  for (Trigger* each : _blocker->GetAllInChildren<Trigger>(true))
    _collisions.push_back(each->Hit.Subscribe([this] { OnBlockerCollisionEnter(); }));
  for (const auto& each : _wheels) each->HideLight();
}

std::vector<DurizOdirOdozevaBonusGame::BallDropInfo> DurizOdirOdozevaBonusGame::ReadDrops(
    const Json& drops) const {
  std::vector<BallDropInfo> read;
  for (const Json& each : drops) {
    const std::vector<int> drop = core::ToIntegerList(each);
    auto has = [&](int part, size_t count) {
      return drop[part] >= 0 && static_cast<size_t>(drop[part]) < count;
    };
    // The order matters: the size is checked before `has` reads a part, and the wheel's index
    // before its balls are counted. A bad drop is logged and left out, and the others still fall.
    if (drop.size() == 3 && has(0, _wheels.size()) && has(1, _wheels[drop[0]]->Balls().size()) &&
        has(2, bucketCount)) {
      read.push_back({drop[0], drop[1], drop[2]});
    } else {
      LogError("DurizOdirOdozevaBonusGame", "no ball can fall as {}", each.Write());
    }
  }
  return read;
}

void DurizOdirOdozevaBonusGame::ResetAll() {
  for (const auto& each : _wheels) each->ResetBalls();
  _blocker->SetLocalRotation(Turned(90));
  _blocker->SetLocalPosition({blockerOffset, _blocker->LocalPosition().y, 0});
  _buckets->SetLocalPosition({0, _buckets->LocalPosition().y, 0});
  _lid->SetLocalPosition({-lidOffset, 0, 0});
  // The middle bucket, which fits the upright blocker from which the first swing starts; the first
  // step goes to bucket 0.
  _currentBucketIndex = 1;
  _step = -1;
  _bottomNormal->SetAnchoredPosition({});
  _bottomNormal->SetActive(true);
  _bottomJackpot->SetAnchoredPosition({0, -_bottomJackpot->Size().y});
  _bottomJackpot->SetActive(false);
  _winPanelRawImage->SetAnchoredPosition({0, -1280});
}

void DurizOdirOdozevaBonusGame::SetBet(int64_t bet) {
  // Multiples of the bet: a bet of 100 shows 30000, 5000 and 800.
  const std::pair<const Ref<Text>&, int> jackpots[] = {{_megaText, 300}, {_majorText, 50}, {_miniText, 8}};
  for (const auto& [label, times] : jackpots) label->SetText(core::ToThousandFormatString(bet * times));
}

void DurizOdirOdozevaBonusGame::SetLightBandAnimation(int state) {
  _lightBand->SetSprite(_lightTextures.at(state));
  // Even states run the band one way, odd ones the other, so going on to the next wheel turns it
  // round.
  _circleLightBand->SetValue("SpeedMultiplier", state % 2 == 0 ? 1 : -1);
}

void DurizOdirOdozevaBonusGame::SetLidTitle(std::string_view name, int freeTimes) {
  for (const char* each : {"Main", "Cash", "Line"}) {
    Object* title = _lid->FindChild(std::string("Content/") + each);
    title->SetActive(each == name);
    // Not each title has a text for the times, so a missing one is passed over.
    if (Object* times = title->FindChild("Text")) times->Get<Text>()->SetText(std::to_string(freeTimes));
  }
}

void DurizOdirOdozevaBonusGame::SetFaces(const std::function<std::string(int, int)>& nameOf) {
  for (int wheel = 0; wheel < std::ssize(_wheels); ++wheel) {
    const auto& balls = _wheels[wheel]->Balls();
    for (int slot = 0; slot < std::ssize(balls); ++slot) {
      // Slots may be empty. A name without a texture gives an empty sprite, which leaves the ball
      // plain.
      if (!balls[slot]) continue;
      auto face = _ballTextures.find(nameOf(wheel, slot));
      balls[slot]->SetFace(face == _ballTextures.end() ? Sprite() : face->second);
    }
  }
}

float DurizOdirOdozevaBonusGame::TurnBlockerToNext() {
  constexpr float angles[bucketCount] = {-22, 0, 22};
  _currentBucketIndex += _step;
  // Turns round at both ends, so the index stays within 0 to 2. After a reset it goes 0, 1, 2, 1,
  // 0, with angles -22, 0, 22, 0, -22.
  if (_currentBucketIndex == 0 || _currentBucketIndex == bucketCount - 1) _step = -_step;
  return angles[_currentBucketIndex];
}

// It swings from one to the next until it has come there, two steps at the least.
TweenSequence DurizOdirOdozevaBonusGame::RotateBlockerToBucket(int target) {
  return StepwiseTurn{_blocker, 0.3, [this] { return TurnBlockerToNext(); },
                      [this, target] { return _currentBucketIndex == target; }}
      .Play();
}

void DurizOdirOdozevaBonusGame::OnBlockerCollisionEnter() {
  // The first hit takes the flag down, so a ball that touches several triggers punches the blocker
  // once. DropBallsRoutine raises it again for each ball.
  if (std::exchange(_canBlockerPunch, false)) TweenPunchPosition(_blocker, {{0, -10, 0}}, 0.2);
}

Task<> DurizOdirOdozevaBonusGame::DropBallsRoutine(std::vector<BallDropInfo> drops) {
  co_await TweenLocalX(_blocker, 0, 0.5);
  co_await TweenRotation(_blocker, Turned(0), 0.5);
  Ref<DurizOdirOdozevaWheel> wheel;
  for (const BallDropInfo& drop : drops) {
    // Holds for the first ball, and later whenever all wheels have come to a stop.
    if (std::ranges::none_of(_wheels, [](const auto& each) { return each->IsRotating(); })) {
      for (const auto& each : _wheels) each->StartRotating();
    }
    LogInfo("DurizOdirOdozevaBonusGame", "ballDropInfo {} {} {}", drop.WheelIndex, drop.BallIndex,
            drop.BucketIndex);
    SetLightBandAnimation(drop.WheelIndex);
    // Out before the next goes on: if the same wheel drops twice in a row, it ends up lit.
    if (wheel) wheel->HideLight();
    wheel = _wheels[drop.WheelIndex];
    wheel->ShowLight();
    co_await RotateBlockerToBucket(drop.BucketIndex);
    legacy::RaiseBonusOrFreeSelected();
    _canBlockerPunch = true;
    co_await wheel->StopRotatingAndDropBall(drop.BallIndex, _buckets->Children()[drop.BucketIndex]);
    legacy::RaiseBonusOrFreeSelected();
  }
  for (const auto& each : _wheels) each->StopRotating();
  // No wheel has been lit when there were no drops to perform.
  if (wheel) wheel->HideLight();
  co_await Seconds(1);
}

Task<> DurizOdirOdozevaBonusGame::MoveOutBlockerRoutine() {
  co_await TweenRotation(_blocker, Turned(90), 0.5);
  co_await TweenLocalX(_blocker, blockerOffset, 0.5);
}

Task<> DurizOdirOdozevaBonusGame::PerformSkyBallBonus(Json drops) {
  ResetAll();
  SetLightBandAnimation(bonusStart);
  SetFaces([](int, int) { return "$"; });
  co_await DropBallsRoutine(ReadDrops(drops));
}

Task<> DurizOdirOdozevaBonusGame::CloseLid(std::string title, int freeTimes, Vector3 from) {
  SetLightBandAnimation(bonusStart);
  SetLidTitle(title, freeTimes);
  _lid->SetLocalPosition(from);
  // Not awaited: the lid takes 1 s, just as long as the blocker's two moves of 0.5 s below, so
  // both are done together.
  TweenLocalPosition(_lid, Vector3(), 1);
  co_await MoveOutBlockerRoutine();
}

Task<> DurizOdirOdozevaBonusGame::PerformBonusMoney(Json drops, int64_t win) {
  co_await CloseLid("Main", 0, {0, lidOffset, 0});
  co_await ChangeToMoney();
  co_await DropBallsRoutine(ReadDrops(drops));
  _lid->SetLocalPosition({0, lidOffset, 0});
  TweenLocalY(_lid, 0, 2);
  // Left to run by itself, so that the win panel comes in while the blocker moves out.
  MoveOutBlockerRoutine().Forget();
  SetLightBandAnimation(moneyWin);
  co_await MoveInWinText(win);
}

// Behind the lid, the buckets are emptied, and the balls return with multipliers.
Task<> DurizOdirOdozevaBonusGame::ChangeToMoney() {
  TweenAnchoredY(_bucketsBg, -_bucketsBg->Size().y, 0.5);
  TweenAnchoredY(_bottomNormal, -_bottomNormal->Size().y, 0.5);
  co_await TweenLocalZ(_buckets, -1000, 0.3);
  _bottomNormal->SetActive(false);
  _bottomJackpot->SetActive(true);
  TweenAnchoredY(_bottomJackpot, 0, 0.5);
  // Done while the lid still covers the wheels. The balls have to be back on them before they get
  // their faces, since empty slots are skipped.
  for (const auto& each : _wheels) each->ResetBalls();
  SetFaces(MultiplierOf);
  co_await TweenLocalY(_lid, lidOffset, 0.5);
  TweenAnchoredY(_bucketsBg, 0, 1);
  co_await TweenLocalZ(_buckets, 0, 0.5);
}

Task<> DurizOdirOdozevaBonusGame::MoveInWinText(int64_t win) {
  // Emptied first, or the number of an earlier win would slide in with the panel.
  _winText->SetText("");
  co_await TweenAnchoredY(_winPanelRawImage, 0, 1);
  _gold->Play();
  TweenSequence rocking = MakeSequence();
  for (auto [angles, z] : {std::pair(Vector3(20, 30, 0), -1150.f),
                           {Vector3(), -1000.f},
                           {Vector3(-20, -30, 0), -1150.f},
                           {Vector3(), -1000.f}}) {
    // Each turn and its shift in depth run together. Four poses of 0.75 s make 3 s, and three
    // loops 9 s.
    rocking.Append(TweenRotation(_winPanelCanvas, Quaternion::FromAngles(angles), 0.75))
        .Join(TweenLocalZ(_winPanelCanvas, z, 0.75));
  }
  rocking.SetLoops(3);
  legacy::FireAudioEventSafely("start_running_number");
  co_await core::TwThousandNumber(_winText, win, 9, 0);
  legacy::FireAudioEventSafely("stop_running_number");
  co_await Seconds(1.5);
  // Back to where ResetAll puts it, so the next win can slide in from there.
  _winPanelRawImage->SetAnchoredPosition({0, -1280});
  _gold->Stop();
}

}  // namespace tidewheel::marble_vault
